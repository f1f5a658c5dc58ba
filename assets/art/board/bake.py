#!/usr/bin/env python3
"""Turns soft 3D emoji pictures into game pieces: trim, brighten, light, shade, dark rim.

bake.py FOLDER_OF_WEBP OUT   (needs Pillow with webp)
"""
import os
import sys

from PIL import Image, ImageChops, ImageEnhance, ImageFilter

SRC, OUT = sys.argv[1], sys.argv[2]
os.makedirs(OUT, exist_ok=True)


def load(code):
    path = os.path.join(SRC, code + '.webp')
    if not os.path.exists(path):
        path = os.path.join(SRC, code.replace('-fe0f', '') + '.webp')
    return Image.open(path).convert('RGBA')


def ramp(channel, low, high):
    return channel.point([0 if i < low else 255 if i > high else int(255 * (i - low) / (high - low)) for i in range(256)])


def turn_hue(im, degrees):
    if not degrees:
        return im
    alpha = im.getchannel('A')
    h, s, v = im.convert('RGB').convert('HSV').split()
    h = h.point([(i + int(degrees * 255 / 360)) % 256 for i in range(256)])
    out = Image.merge('HSV', (h, s, v)).convert('RGB').convert('RGBA')
    out.putalpha(alpha)
    return out


def bake(code, name, rim, fill=.88, size=256, sat=1.15, bri=1.04, hue=0, rot=0, gloss=.7, w=7, sx=1, flip=False):
    im = turn_hue(load(code), hue)
    if flip:
        im = im.transpose(Image.FLIP_LEFT_RIGHT)
    if rot:
        im = im.rotate(rot, Image.BICUBIC, expand=True)
    im = im.crop(im.getchannel('A').point(lambda v: 255 if v > 24 else 0).getbbox())
    s = size * 2
    k = s * fill / max(im.size)
    im = im.resize((round(im.width * k), round(im.height * k)), Image.LANCZOS)
    alpha = im.getchannel('A')
    im = ImageEnhance.Brightness(ImageEnhance.Color(im.convert('RGB')).enhance(sat)).enhance(bri).convert('RGBA')
    im.putalpha(alpha)
    c = Image.new('RGBA', (s, s), (0, 0, 0, 0))
    c.alpha_composite(im, ((s - im.width) // 2, (s - im.height) // 2))
    a = c.getchannel('A')
    if gloss:  # light from the top left, shade at the lower right, both inside the shape
        inner = a.filter(ImageFilter.GaussianBlur(s * .035))
        shade = ImageChops.subtract(a, ImageChops.offset(inner, -int(s * .03), -int(s * .035)))
        layer = Image.new('RGBA', (s, s), rim + (0,))
        layer.putalpha(ImageChops.multiply(shade.point(lambda v: int(v * .55 * gloss)), a))
        c.alpha_composite(layer)
        light = ImageChops.subtract(a, ImageChops.offset(inner, int(s * .022), int(s * .026)))
        layer = Image.new('RGBA', (s, s), (255, 255, 245, 0))
        layer.putalpha(ImageChops.multiply(light.point(lambda v: int(v * .6 * gloss)), a))
        c.alpha_composite(layer)
        c.putalpha(a)
    edge = a.filter(ImageFilter.MaxFilter(2 * w + 1)) if w < 8 else \
        a.filter(ImageFilter.MaxFilter(9)).filter(ImageFilter.MaxFilter(2 * (w - 4) + 1))
    out = Image.new('RGBA', (s, s), rim + (0,))
    out.putalpha(ramp(edge.filter(ImageFilter.GaussianBlur(w * .8)), 90, 165))
    out.alpha_composite(c)
    out = out.resize((size, size), Image.LANCZOS)
    if sx != 1:
        width = round(size * sx)
        left = (width - size) // 2
        out = out.resize((width, size), Image.LANCZOS).crop((left, 0, left + size, size))
    out.save(os.path.join(OUT, name + '.png'))


CHIP = dict(gloss=1, w=9, bri=1.0)
for code, name, rim, more in [
    ('1f34e', 'chip-red', (122, 14, 34), dict(fill=.88)),
    ('1f955', 'chip-orange', (150, 58, 8), dict(fill=.92)),
    ('1f337', 'chip-pink', (140, 20, 100), dict(fill=.9, sx=1.17, gloss=.45)),
    ('1f4a7', 'chip-blue', (18, 70, 160), dict(fill=.9, sx=1.13)),
    ('1f340', 'chip-green', (8, 84, 50), dict(fill=.92, sx=1.08)),
    ('1f346', 'chip-purple', (60, 14, 130), dict(fill=.9)),
]:
    bake(code, name, rim, **{**CHIP, **more})

for code, name, rim, more in [
    ('2b50', 'star', (150, 76, 6), {}),
    ('2764-fe0f', 'heart', (130, 10, 50), {}),
    ('1f381', 'gift', (130, 50, 10), {}),
    ('1f344', 'mushroom', (120, 20, 40), {}),
    ('1f36f', 'honeypot', (110, 56, 10), {}),
    ('1f9b4', 'bone', (110, 84, 90), {}),
    ('1f9fd', 'sponge', (130, 80, 10), {}),
    ('1f9f8', 'teddy', (90, 40, 16), dict(bri=.86)),
    ('1f3d0', 'ball', (70, 80, 120), {}),
    ('1fa87', 'maracas', (130, 30, 20), {}),
    ('1faae', 'comb', (96, 40, 30), {}),
    ('2702-fe0f', 'secateurs', (100, 20, 40), {}),
    ('1f9fa', 'basket', (120, 60, 20), {}),
    ('1fab7', 'lotus', (120, 30, 90), {}),
]:
    bake(code, name, rim, **more)
