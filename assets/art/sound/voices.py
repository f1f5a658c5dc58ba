"""Animal voices: a throat (harmonics of a gliding pitch) behind a mouth (moving formants)."""
import numpy as np

from dsp import RATE, band, crumble, curve, mix, seconds, tone, whoosh

WIDTHS = (1.0, 1.3, 1.8)


def call(random, length, pitch, mouth, loud, tremble=(0, 0, 0), breath=0.05, nose=0.0, sharp=1.1):
    """pitch, loud: (time, value) points, with times as parts of the length.

    mouth: (time, (formant, formant, formant)) points; tremble: (rate, of pitch, of loudness);
    sharp: how fast the harmonics fall, larger is softer; nose adds a low hum."""
    def line(points):
        return curve(length, *((at * length, value) for at, value in points))

    time = seconds(length)
    rate, bend, shake = tremble
    wobble = np.sin(2 * np.pi * rate * time + .6 * np.sin(2 * np.pi * 1.7 * time))
    drift = np.interp(time, np.linspace(0, length, 12), random.uniform(-1, 1, 12)) * .012
    f0 = line(pitch) * (1 + bend * wobble + drift)
    phase = 2 * np.pi * np.cumsum(f0) / RATE
    formants = [line([(at, shape[i]) for at, shape in mouth]) for i in range(3)]

    def opening(freq):
        total = 0.012
        for gain, centre, width in zip((1, .62, .28), formants, WIDTHS):
            total = total + gain / (1 + ((freq - centre) / (55 * width + .06 * centre)) ** 2)
        return total + nose / (1 + ((freq - 260) / 120) ** 2)

    out = np.zeros_like(time)
    for number in range(1, int(7500 / f0.min()) + 1):
        freq = number * f0
        out += np.where(freq < 7500, opening(freq), 0) * number ** -sharp * np.sin(number * phase + number * number * .7)
    out /= np.abs(out).max()
    air = band(random.standard_normal(len(time)), formants[0].mean() * .7, min(6000, formants[2].mean() * 1.3))
    out = out + breath * air / air.std() * .35
    return out * line(loud) * (1 - shake * (.5 + .5 * wobble))


SOFT = ((0, 0), (.12, 1), (.7, .8), (1, 0))
QUICK = ((0, 0), (.08, 1), (.45, .6), (1, 0))
AH, EH, OO, EE = (800, 1250, 2600), (600, 1750, 2500), (340, 800, 2300), (330, 2100, 2900)
SHUT = (260, 900, 2200)


def sheep(random, tune=1.0, length=.75, happy=False):
    top = 1.12 if happy else 1
    return call(random, length, [(0, 330 * tune), (.2, 365 * tune * top), (1, 300 * tune)],
                [(0, SHUT), (.12, EH), (1, (680, 1600, 2500))], SOFT, (8.5, .03, .45), .08, .2)


def horse(random, tune=1.0, length=1.15, happy=False):
    neigh = call(random, length, [(0, 520 * tune), (.18, 900 * tune), (.5, 760 * tune), (1, 380 * tune)],
                 [(0, EE), (.3, (600, 1500, 2600)), (1, (480, 1100, 2400))], ((0, 0), (.1, .8), (.5, 1), (1, 0)),
                 (11, .045, .4), .12, .1, 1.2)
    return neigh if happy else mix((0, neigh, .9), (length * .93, snort(random, .3), .3))


def snort(random, length=.45):
    """Air through loose lips."""
    air = whoosh(random, length, [(0, 900), (length, 500)], .9, .2)
    time = seconds(length)[:len(air)]
    return air * (.35 + .65 * np.maximum(0, np.sin(2 * np.pi * (26 - 14 * time / length) * time)) ** 2)


def chicken(random, tune=1.0, length=.8, happy=False):
    def cluck(size, low, high):
        return call(random, size, [(0, low * tune), (.35, high * tune), (1, low * .85 * tune)],
                    [(0, (700, 1300, 2800)), (.4, (950, 1900, 3000)), (1, (700, 1200, 2700))], QUICK, breath=.1)
    layers = [(0, cluck(.09, 400, 480), .6), (.17, cluck(.09, 410, 500), .7)]
    if happy:
        layers += [(.34, cluck(.09, 430, 520), .75), (.5, cluck(.32, 480, 850), 1)]
    elif length > .5:
        layers += [(.36, cluck(.22, 430, 640), .9)]
    return mix(*layers)


def pig(random, tune=1.0, length=.6, happy=False):
    def oink(size, low, high):
        return call(random, size, [(0, low * tune), (.5, high * tune), (1, low * 1.1 * tune)],
                    [(0, OO), (.4, (480, 1250, 2300)), (1, EE)], ((0, 0), (.15, .8), (.6, 1), (1, 0)),
                    (32, .02, .5), .22, .2, .7)
    layers = [(0, oink(.19, 170, 215), .9), (.25, oink(.24, 180, 260), 1)]
    if happy:
        layers += [(.53, oink(.28, 230, 420), .9)]
    return mix(*layers)


def cow(random, tune=1.0, length=1.25, happy=False):
    top = 1.2 if happy else 1.05
    return call(random, length, [(0, 165 * tune), (.3, 205 * tune * top), (.75, 195 * tune), (1, 160 * tune)],
                [(0, SHUT), (.2, (380, 850, 2300)), (.55, (560, 1000, 2400)), (1, (330, 800, 2200))],
                ((0, 0), (.15, .7), (.5, 1), (1, 0)), (5, .008, .08), .06, .2, .75)


def parrot(random, tune=1.0, length=.7, happy=False):
    squawk = call(random, .24, [(0, 620 * tune), (.4, 900 * tune), (1, 700 * tune)],
                  [(0, (900, 1700, 2900)), (1, (1100, 2100, 3000))], QUICK, (45, .03, .35), .12)
    whistle = tone(.2, curve(.2, (0, 1050 * tune), (.2, 1560 * tune)), 5, .02)
    layers = [(0, squawk, .85), (.3, whistle, .4)]
    if happy:
        layers += [(.5, tone(.28, curve(.28, (0, 1560 * tune), (.09, 1870 * tune), (.28, 1170 * tune)), 5, .02), .4)]
    return mix(*((at, fade(sound), gain) for at, sound, gain in layers))


def lemur(random, tune=1.0, length=.7, happy=False):
    def chirr(size, low, high):
        return call(random, size, [(0, low * tune), (.6, high * tune), (1, high * .9 * tune)],
                    [(0, OO), (.5, (700, 1400, 2600)), (1, EH)], QUICK, (24, .03, .35), .07)
    count = 4 if happy else 3
    return mix(*((i * .15, chirr(.14 + .03 * i, 430 + 50 * i, 560 + 90 * i), .6 + .1 * i) for i in range(count)))


def duckbill(random, tune=1.0, length=.6, happy=False):
    def quack(size, pitch):
        return call(random, size, [(0, pitch * 1.1 * tune), (.3, pitch * tune), (1, pitch * .82 * tune)],
                    [(0, (500, 1100, 2500)), (.25, (850, 1500, 2700)), (1, (650, 1250, 2500))], QUICK,
                    (38, .01, .25), .06, 0, .75)
    layers = [(0, quack(.19, 300), 1), (.23, quack(.16, 275), .8)]
    if happy:
        layers = [(0, quack(.15, 290), .8), (.18, quack(.15, 320), .9), (.36, quack(.26, 365), 1)]
    return mix(*layers)


def lizard(random, tune=1.0, length=.6, happy=False):
    def chirp(size, low, high):
        return call(random, size, [(0, low * tune), (.3, high * tune), (1, low * tune)],
                    [(0, (600, 1400, 2700)), (1, (480, 950, 2500))], QUICK, (30, .05, .3), .05)
    layers = [(0, chirp(.1, 640, 820), .9), (.13, chirp(.18, 500, 560), .8)]
    return mix(*layers, *([(.36, chirp(.1, 700, 900), .9), (.49, chirp(.2, 560, 700), .8)] if happy else []))


def turtle(random, tune=1.0, length=1.0, happy=False):
    end = 250 if happy else 165
    return call(random, length, [(0, 180 * tune), (.4, 225 * tune), (1, end * tune)],
                [(0, SHUT), (.4, (620, 1150, 2300)), (1, (480, 950, 2200))], ((0, 0), (.25, .8), (.6, 1), (1, 0)),
                (4, .02, .15), .15, .1, .8)


def dog(random, tune=1.0, length=.45, happy=False):
    def woof(size, pitch):
        return call(random, size, [(0, pitch * .8 * tune), (.25, pitch * 1.35 * tune), (1, pitch * .7 * tune)],
                    [(0, (400, 900, 2300)), (.25, (820, 1300, 2600)), (1, (450, 850, 2300))],
                    ((0, 0), (.07, 1), (.35, .75), (1, 0)), (50, .01, .15), .2, .2, .9)
    layers = [(0, woof(.17, 300), 1)]
    if happy or length > .4:
        layers += [(.24, woof(.19, 325), .95)]
    if happy:
        layers += [(.5, woof(.2, 370), .9)]
    return mix(*layers)


def big_dog(random, tune=1.0, length=.45, happy=False):
    return dog(random, tune * .62, length, happy)


def small_dog(random, tune=1.0, length=.45, happy=False):
    return dog(random, tune * 1.3, length, happy)


def fade(sound):
    size = min(len(sound) // 3, int(.03 * RATE))
    sound = sound.copy()
    sound[-size:] *= np.linspace(1, 0, size)
    return sound


def asleep(random, pitch):
    """A breath in, and a soft hum out."""
    hum = call(random, .9, [(0, pitch * .85), (.3, pitch), (1, pitch * .7)], [(0, SHUT), (1, OO)],
               ((0, 0), (.3, 1), (1, 0)), (18, .01, .3), .2, .8, 1.5)
    return mix((0, whoosh(random, .6, [(0, 500), (.6, 1100)], .6, .6), .5), (.65, hum, .5))


def munch(random):
    """Three bites of something crisp."""
    bites = [(i * .19, crumble(random, .09, 26, 500, 4200, .008), .8 - .1 * i) for i in range(3)]
    return mix(*bites, *((i * .19, tone(.07, 190 - 20 * i, 40), .35) for i in range(3)))


# name: (voice, pitch of its sleeping hum)
ANIMALS = {"sheep": (sheep, 210), "horse": (horse, 150), "chicken": (chicken, 330), "pig": (pig, 130),
           "cow": (cow, 115), "parrot": (parrot, 360), "lemur": (lemur, 300), "duckbill": (duckbill, 220),
           "lizard": (lizard, 280), "turtle": (turtle, 120), "dog_big": (big_dog, 130), "dog_small": (small_dog, 240)}
