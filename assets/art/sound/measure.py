"""Measures the finished files, as a player will hear them, and writes the table into the README."""
import io
import re
import subprocess
import wave

import numpy as np

import dsp

BEGIN, END = "<!-- measured -->", "<!-- end -->"


def load(path):
    raw = subprocess.run(["oggdec", "-Q", "-o", "-", path], check=True, stdout=subprocess.PIPE).stdout
    with wave.open(io.BytesIO(raw)) as file:
        channels = file.getnchannels()
    sound = np.frombuffer(raw[44:], "<i2") / 32768
    return sound if channels == 1 else sound.reshape(-1, 2)


def level(value):
    return 20 * np.log10(max(float(value), 1e-5))


def bright(sound):
    """The share of the sound's power above 5 kHz, in percent."""
    power = np.abs(np.fft.rfft(sound)) ** 2
    return 100 * power[int(5000 * len(sound) / dsp.RATE):].sum() / power.sum()


def files(assets, kind):
    """Built-in ones and those of content bundles."""
    return sorted((*assets.glob("resources/%s/*.ogg" % kind), *assets.glob("bundles/**/resources/%s/*.ogg" % kind)), key=lambda path: path.name)


def effects(paths):
    families = {}
    for path in paths:
        name = re.sub(r"(farm_animal_\w+?)_(idle_\d|happy|unhappy|sleep)$", r"\1_…", path.stem)
        families.setdefault(re.sub(r"_\d+$", "_…", name) if name != "combo_12" else name, []).append(load(path))
    yield "| effect | files | seconds | peak dBFS | loudest 50 ms | on a phone | DC | first, last sample | above 5 kHz |"
    yield "|---|---|---|---|---|---|---|---|---|"
    for name, sounds in families.items():
        lengths = [len(sound) / dsp.RATE for sound in sounds]
        edge = max(max(abs(sound[0]), abs(sound[-1])) for sound in sounds)
        yield "| %s | %d | %.2f–%.2f | %.1f | %.1f | %.1f | %.4f | %.4f | %.1f %% |" % (
            name, len(sounds), min(lengths), max(lengths), max(level(np.abs(sound).max()) for sound in sounds),
            max(dsp.presence(sound) for sound in sounds), min(dsp.presence(dsp.small_speaker(sound)) for sound in sounds),
            max(abs(sound.mean()) for sound in sounds), edge,
            max(bright(sound) for sound in sounds))


def music(paths):
    yield "| track | seconds | LUFS | peak dBFS | DC | step at the seam | level round the seam |"
    yield "|---|---|---|---|---|---|---|"
    for path in paths:
        sound = load(path)
        seam = np.concatenate([sound[-441:], sound[:441]])
        yield "| %s | %.1f | %.1f | %.1f | %.5f | %.4f | %.0f dB |" % (
            path.stem, len(sound) / dsp.RATE, dsp.loudness(sound), level(np.abs(sound).max()), np.abs(sound.mean(axis=0)).max(),
            np.abs(sound[0] - sound[-1]).max(), level(np.sqrt((seam ** 2).mean())))


def burst(folder, gap):
    chips = sorted(folder.glob("chip_remove_*.ogg"), key=lambda path: int(path.stem.split("_")[-1]))
    return level(np.abs(dsp.mix(*((i * gap, load(path), 1) for i, path in enumerate(chips)))).max())


def report(assets, readme):
    sounds = assets / "resources" / "sounds"
    lines = [*music(files(assets, "music")), "", *effects(files(assets, "sounds")), "",
             "All 30 `chip_remove` sounds together peak at %.1f dBFS when they start 50 ms apart, and at %.1f dBFS when they start at once."
             % (burst(sounds, .05), burst(sounds, 0))]
    text = readme.read_text()
    before, after = text[:text.index(BEGIN) + len(BEGIN)], text[text.index(END):]
    readme.write_text(before + "\n" + "\n".join(lines) + "\n" + after)
