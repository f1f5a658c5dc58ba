"""The tools that effects and music share: oscillators, noises, filters, levels, files."""
import ctypes
import ctypes.util
import subprocess
import wave

import numpy as np
from scipy import signal

RATE = 44100
SOUNDFONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def hertz(key):
    return 440.0 * 2 ** ((np.asarray(key, float) - 69) / 12)


def decibels(value):
    return 10 ** (value / 20)


def curve(length, *points):
    """A line through (time, value) points, one value a sample."""
    times, values = zip(*points)
    return np.interp(seconds(length), times, values)


def mix(*layers):
    """Layers are (start in seconds, signal, gain)."""
    out = np.zeros(max(int(at * RATE) + len(sound) for at, sound, _ in layers))
    for at, sound, gain in layers:
        start = int(at * RATE)
        out[start:start + len(sound)] += sound * gain
    return out


def band(sound, low=None, high=None, order=2):
    if low:
        sound = signal.sosfilt(signal.butter(order, low, "high", fs=RATE, output="sos"), sound, axis=0)
    if high:
        sound = signal.sosfilt(signal.butter(order, high, "low", fs=RATE, output="sos"), sound, axis=0)
    return sound


# Tones

def tone(length, pitch, decay=6.0, attack=0.003):
    """A sine whose pitch (hertz, a number or one a sample) may glide, dying away."""
    time = seconds(length)
    phase = 2 * np.pi * np.cumsum(np.broadcast_to(pitch, time.shape)) / RATE
    return np.sin(phase) * np.exp(-decay * time) * np.minimum(1, time / attack)


def pop(low, high, length=0.09):
    """A bubble: a short sine that jumps up."""
    time = seconds(length)
    return tone(length, low + (high - low) * (time / length) ** 1.5, decay=28, attack=0.004)


def touch():
    """The first instant of a blow, before the thing finds its own pitch: it brings it near."""
    time = seconds(.012)
    noise = np.random.default_rng(1).standard_normal(len(time))
    return .3 * band(noise * np.exp(-400 * time), 5000) * np.minimum(1, time / .0005)


def struck(length, base, partials):
    """A struck thing: partials are (ratio, gain, decay)."""
    return mix((0, touch(), 1), *((0, tone(length, base * ratio, decay, 0.0015), gain) for ratio, gain, decay in partials))


WOOD = ((1, 1, 26), (2.57, .45, 40), (4.1, .2, 60), (6.3, .08, 80))
STONE = ((1, 1, 34), (1.71, .7, 42), (2.44, .5, 50), (3.9, .25, 70), (5.3, .12, 90))
COIN = ((1, 1, 9), (1.5, .35, 12), (2.76, .28, 16), (4.07, .1, 24), (6.8, .07, 30), (9.3, .05, 38))
GLASS = ((1, 1, 7), (2.32, .3, 11), (4.25, .12, 18))


# Noises

def whoosh(random, length, points, width=0.7, swell=0.4):
    """Air: noise whose colour follows (time, hertz) points, with a bright breath above it; loudest at `swell` of its length."""
    noise = random.standard_normal(int(length * RATE) + 2048)
    freqs, times, bins = signal.stft(noise, RATE, nperseg=1024)
    centre = np.interp(times, *zip(*points))
    octaves = np.log2(np.maximum(freqs, 20))[:, None] - np.log2(centre)[None, :]
    colour = np.exp(-0.5 * (octaves / width) ** 2) + .05 * np.exp(-0.5 * (octaves - 2) ** 2)
    _, out = signal.istft(bins * colour, RATE, nperseg=1024)
    out = out[:int(length * RATE)]
    place = seconds(length)[:len(out)] / length
    shape = np.where(place < swell, np.sin(np.pi / 2 * place / swell),
                     np.cos(np.pi / 2 * (place - swell) / (1 - swell))) ** 2
    return out * shape / (np.abs(out).max() + 1e-9)


def crumble(random, length, count, low, high, grain=0.012, fall=1.6):
    """Crackle of leaves, soil or splinters: many tiny grains, thinning out."""
    out = np.zeros(int((length + 0.1) * RATE))
    for _ in range(count):
        at = int(random.random() ** fall * length * RATE)
        size = int(grain * random.uniform(.5, 1.8) * RATE)
        time = np.arange(size) / size
        sound = random.standard_normal(size) * np.sin(np.pi * time ** .4) ** 2
        out[at:at + size] += sound * random.uniform(.2, 1) * (1 - .7 * at / (length * RATE))
    out = band(out, low, high)
    return out / np.abs(out).max()


def room(random, sound, wet=0.1, length=0.35, dark=4500):
    """A small warm room round a dry sound."""
    time = seconds(length)
    echo = band(random.standard_normal(len(time)) * np.exp(-time * 6.9 / length), 250, dark)
    echo *= np.minimum(1, time / .008)
    tail = signal.fftconvolve(sound, echo / np.sqrt((echo ** 2).sum()))
    out = np.pad(sound, (0, len(tail) - len(sound)))
    return out + wet * tail


# Instruments of the soundfont

class Sampler:
    """Plays single notes of the soundfont."""

    def __init__(self):
        lib = ctypes.CDLL(ctypes.util.find_library("fluidsynth"))
        for name in ("new_fluid_settings", "new_fluid_synth"):
            getattr(lib, name).restype = ctypes.c_void_p
        settings = ctypes.c_void_p(lib.new_fluid_settings())
        lib.fluid_settings_setnum(settings, b"synth.sample-rate", ctypes.c_double(RATE))
        lib.fluid_settings_setnum(settings, b"synth.gain", ctypes.c_double(1.0))
        lib.fluid_settings_setint(settings, b"synth.reverb.active", 0)
        lib.fluid_settings_setint(settings, b"synth.chorus.active", 0)
        lib.fluid_settings_setint(settings, b"synth.dynamic-sample-loading", 1)
        self.lib, self.synth = lib, ctypes.c_void_p(lib.new_fluid_synth(settings))
        if lib.fluid_synth_sfload(self.synth, SOUNDFONT.encode(), 1) < 0:
            raise SystemExit("sound: cannot load " + SOUNDFONT)

    def __del__(self):
        self.lib.delete_fluid_synth(self.synth)

    def _render(self, length):
        size = int(length * RATE)
        left, right = (np.zeros(size, np.float32) for _ in "lr")
        pointers = [ctypes.c_void_p(side.ctypes.data) for side in (left, right)]
        self.lib.fluid_synth_write_float(self.synth, size, pointers[0], 0, 1, pointers[1], 0, 1)
        return (left.astype(float) + right) / 2

    def note(self, program, key, length=0.3, velocity=90, tail=0.8):
        """One note, its loudest sample at 1; percussion is program -1."""
        channel = 9 if program < 0 else 0
        if program >= 0:
            self.lib.fluid_synth_program_change(self.synth, 0, program)
        self.lib.fluid_synth_noteon(self.synth, channel, int(key), velocity)
        held = self._render(length)
        self.lib.fluid_synth_noteoff(self.synth, channel, int(key))
        sound = np.concatenate([held, self._render(tail)])
        self.lib.fluid_synth_all_sounds_off(self.synth, channel)
        self._render(0.1)
        fade = int(min(.15, tail / 2) * RATE)
        sound[-fade:] *= np.linspace(1, 0, fade)
        return sound / (np.abs(sound).max() + 1e-9)


# Levels

def weighted(sound):
    """The sound as the ear weighs it (ITU-R BS.1770)."""
    def shelf():
        gain, q, centre = 3.999843853973347, 0.7071752369554196, 1681.974450955533
        k, high = np.tan(np.pi * centre / RATE), 10 ** (gain / 20)
        mid = high ** 0.4996667741545416
        a0 = 1 + k / q + k * k
        return ([(high + mid * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - mid * k / q + k * k) / a0],
                [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0])

    def rumble():
        q, centre = 0.5003270373238773, 38.13547087602444
        k = np.tan(np.pi * centre / RATE)
        a0 = 1 + k / q + k * k
        return [1, -2, 1], [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0]

    for numerator, denominator in (shelf(), rumble()):
        sound = signal.lfilter(numerator, denominator, sound, axis=0)
    return sound


def loudness(sound):
    """Integrated loudness in LUFS."""
    power = (weighted(sound) ** 2).reshape(len(sound), -1).sum(axis=1)
    size, step = int(.4 * RATE), int(.1 * RATE)
    total = np.concatenate([[0], np.cumsum(power)])
    blocks = np.array([(total[at + size] - total[at]) / size for at in range(0, len(power) - size, step)])
    blocks = blocks[blocks > 10 ** ((-70 + .691) / 10)]
    blocks = blocks[blocks > blocks.mean() / 10]
    return -.691 + 10 * np.log10(blocks.mean())


def presence(sound):
    """How loud the loudest 50 ms seem, in dB."""
    power = np.convolve(weighted(np.pad(sound, (0, 2205))) ** 2, np.ones(2205) / 2205, "valid")
    return 10 * np.log10(power.max() + 1e-12)


def small_speaker(sound):
    """What a phone leaves of a sound: nothing much below 500 Hz."""
    return band(np.pad(sound, (0, 2205)), 500, order=4)


def edges(sound, start=0.0015, end=0.02):
    """Silence at the first and last sample, reached without a click."""
    sound = sound.copy()
    for size, part in ((int(start * RATE), slice(None, None)), (int(end * RATE), slice(None, None, -1))):
        ramp = .5 - .5 * np.cos(np.pi * np.arange(size) / size)
        view = sound[part]
        view[:size] *= ramp if sound.ndim == 1 else ramp[:, None]
    return sound


def save(sound, path, quality):
    """Ogg Vorbis, the same bytes for the same sound."""
    channels = 1 if sound.ndim == 1 else 2
    raw = path.with_suffix(".wav")
    with wave.open(str(raw), "wb") as file:
        file.setnchannels(channels)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(np.round(np.clip(sound, -1, 1) * 32767).astype("<i2").tobytes())
    subprocess.run(["oggenc", "-Q", "--serial", "1", "-q", str(quality), "-o", path, raw], check=True)
    raw.unlink()
