#!/usr/bin/env python3
"""Turns soft 3D emoji pictures into pieces of the game: trim, brighten, light, dark rim.

Use: bake.py FOLDER_OF_WEBP OUT   (needs Pillow with webp)
"""
import os
import sys
from PIL import Image, ImageChops, ImageEnhance, ImageFilter

SRC, OUT = sys.argv[1], sys.argv[2]
BROWN = (92, 46, 28)


def load(code):
    """The picture of an emoji code point, as Pillow reads it."""
    path = os.path.join(SRC, code + ".webp")
    if not os.path.exists(path):
        path = os.path.join(SRC, code.replace("-fe0f", "") + ".webp")
    return Image.open(path).convert("RGBA")


def levels(alpha, low, high):
    return alpha.point([0 if i < low else 255 if i > high else int(255 * (i - low) / (high - low)) for i in range(256)])


def turn_hue(image, degrees):
    if not degrees:
        return image
    hue, saturation, value = image.convert("RGB").convert("HSV").split()
    hue = hue.point([(i + int(degrees * 255 / 360)) % 256 for i in range(256)])
    turned = Image.merge("HSV", (hue, saturation, value)).convert("RGB").convert("RGBA")
    turned.putalpha(image.getchannel("A"))
    return turned


def bake(code, name, size=160, rim=BROWN, fill=.9, saturation=1.15, brightness=1.04, hue=0, rotate=0, gloss=.7,
         width=7, foot=False, widen=1):
    """`foot` sets the figure on the lower edge of its box instead of its middle."""
    image = turn_hue(load(code), hue)
    if rotate:
        image = image.rotate(rotate, Image.BICUBIC, expand=True)
    image = image.crop(image.getchannel("A").point(lambda v: 255 if v > 24 else 0).getbbox())
    box = size * 2
    width = max(3, round(width * size / 256))
    scale = box * fill / max(image.size)
    image = image.resize((round(image.width * scale), round(image.height * scale)), Image.LANCZOS)
    alpha = image.getchannel("A")
    if foot:
        alpha = levels(alpha, 50, 205)      # the pictures carry a faint ground shadow
    colour = ImageEnhance.Color(image.convert("RGB")).enhance(saturation)
    image = ImageEnhance.Brightness(colour).enhance(brightness).convert("RGBA")
    image.putalpha(alpha)
    canvas = Image.new("RGBA", (box, box), (0, 0, 0, 0))
    canvas.alpha_composite(image, ((box - image.width) // 2, box - image.height - width - 2 if foot else (box - image.height) // 2))
    alpha = canvas.getchannel("A")

    # light from the top left, shade at the lower right, both inside the shape
    inner = alpha.filter(ImageFilter.GaussianBlur(box * .035))
    for offset, tint, strength in (((-.03, -.035), rim, .55), ((.022, .026), (255, 255, 245), .6)):
        edge = ImageChops.offset(inner, int(box * offset[0]), int(box * offset[1]))
        edge = ImageChops.subtract(alpha, edge).point(lambda v, k=strength: int(v * k * gloss))
        layer = Image.new("RGBA", (box, box), tint + (0,))
        layer.putalpha(ImageChops.multiply(edge, alpha))
        canvas.alpha_composite(layer)
    canvas.putalpha(alpha)

    border = alpha.filter(ImageFilter.MaxFilter(2 * width + 1))
    border = levels(border.filter(ImageFilter.GaussianBlur(width * .8)), 90, 165)
    rimmed = Image.new("RGBA", (box, box), rim + (0,))
    rimmed.putalpha(border)
    rimmed.alpha_composite(canvas)
    out = rimmed.resize((size, size), Image.LANCZOS)
    if widen != 1:
        wide = round(size * widen)
        left = (wide - size) // 2
        out = out.resize((wide, size), Image.LANCZOS).crop((left, 0, left + size, size))
    out.save(os.path.join(OUT, name + ".png"))


# The six chips, as they lie on the board.
for code, name, rim, options in [
        ("1f34e", "chip-red", (122, 14, 34), dict(fill=.88)),
        ("1f955", "chip-orange", (150, 58, 8), dict(fill=.92)),
        ("1f337", "chip-pink", (140, 20, 100), dict(widen=1.17, gloss=.45)),
        ("1f4a7", "chip-blue", (18, 70, 160), dict(widen=1.13)),
        ("1f340", "chip-green", (8, 84, 50), dict(widen=1.08, fill=.92)),
        ("1f346", "chip-purple", (60, 14, 130), {})]:
    bake(code, name, rim=rim, width=9, **{"gloss": 1, "brightness": 1, **options})

# Icons: rimmed in the darkest tone of their own colour.
RED, BLUE, GREEN, GREY, GOLD, PLUM = (130, 10, 50), (14, 62, 140), (20, 84, 34), (70, 66, 90), (130, 66, 10), (66, 20, 110)
for code, name, rim, size in [
        ("2b50", "star", (150, 76, 6), 420), ("1f48e", "gem", BLUE, 256), ("2764-fe0f", "heart", RED, 256),
        ("1f381", "gift", (130, 50, 10), 256), ("1f512", "lock", (120, 60, 10), 160), ("1f513", "lock-open", (120, 60, 10), 160),
        ("1f9e4", "glove", PLUM, 160), ("1fa84", "wand", (66, 26, 80), 160), ("1f4d6", "book", (30, 70, 130), 160),
        ("1f6d2", "cart", GREY, 160), ("2699-fe0f", "gear", (80, 74, 100), 160), ("1f9fa", "basket", (120, 60, 20), 160),
        ("1f6c1", "bath", (60, 70, 120), 160), ("1f3c6", "trophy", GOLD, 256), ("1f95b", "milk", (50, 100, 150), 160),
        ("1f33e", "wheat", (90, 80, 20), 160), ("1f95a", "egg", (120, 60, 30), 160), ("1f528", "hammer", BROWN, 160),
        ("1fad0", "blueberry", PLUM, 160), ("1fadb", "pea", GREEN, 160), ("1faae", "comb", PLUM, 160),
        ("1fa87", "maracas", (110, 50, 10), 160), ("26bd", "ball", (16, 60, 130), 160), ("1f9fd", "sponge", (140, 60, 10), 160),
        ("1f9b4", "bone", (96, 78, 120), 160), ("2702-fe0f", "secateurs", RED, 160), ("1f9f0", "toolbox", (120, 10, 40), 160),
        ("1f41f", "fish", BLUE, 160), ("1f41e", "ladybug", (90, 8, 30), 160), ("2744-fe0f", "snowflake", (16, 80, 160), 160),
        ("1f514", "bell", GOLD, 160), ("1f4a1", "bulb", GOLD, 160), ("1f48c", "letter", RED, 160), ("1f451", "crown", GOLD, 160),
        ("23f0", "alarm", RED, 160), ("231b", "hourglass", (110, 60, 20), 160), ("1f4f7", "camera", GREY, 160),
        ("1f4cb", "clipboard", (120, 60, 20), 160), ("1f4c5", "calendar", BLUE, 160), ("1f3af", "target", RED, 160),
        ("1f389", "party", (110, 20, 70), 160), ("1f4e6", "parcel", (110, 60, 20), 160), ("1f6e0-fe0f", "tools", GREY, 160),
        ("1f5fa-fe0f", "map", BLUE, 160), ("1f91d", "handshake", GOLD, 160), ("1f4b0", "purse", GOLD, 160), ("1f380", "bow", RED, 160),
        ("1f494", "heart-broken", RED, 256), ("1f511", "key", GOLD, 160), ("1f3c5", "medal", GOLD, 160),
        ("1f3a8", "palette", (150, 70, 60), 160), ("1f319", "moon", GOLD, 160), ("1f69a", "truck", (120, 40, 20), 160),
        ("1f446", "finger", (140, 70, 6), 256), ("1f33b", "sunflower-icon", (110, 60, 10), 160), ("1f4f6", "signal", BLUE, 160),
        ("1f99c", "face-parrot", (110, 10, 60), 256),
        ("1f98e", "face-lizard", (10, 90, 70), 256), ("1f422", "face-turtle", GREEN, 256),
        ("1f469-200d-1f33e", "face-farmer", BROWN, 160), ("1f467", "face-girl", GOLD, 160), ("1f466", "face-boy", GOLD, 160),
        ("1f475", "face-grandma", GOLD, 160), ("1f474", "face-grandpa", GOLD, 160), ("1f468", "face-man", GOLD, 160), ("1f469", "face-woman", GOLD, 160),
        ("1f452", "sunhat", (120, 50, 40), 160), ("1f9e2", "cap", BLUE, 160), ("1f9e3", "scarf", RED, 160), ("1f576-fe0f", "sunglasses", (30, 16, 60), 160),
        ("1f453", "glasses", (30, 16, 60), 160), ("1f3a9", "top-hat", (30, 20, 40), 160), ("1f4ff", "beads", (130, 60, 50), 160), ("1f490", "bouquet", GREEN, 160),
        ("1f310", "globe", (20, 70, 130), 160), ("1f6df", "lifebuoy", RED, 160), ("1f4dc", "scroll", (120, 70, 20), 160), ("1f50a", "speaker", (70, 60, 90), 160),
        ("1f4f1", "phone", (50, 60, 100), 160), ("270f-fe0f", "pencil", (120, 60, 10), 160), ("1f4a4", "zzz", (40, 50, 120), 160), ("1f6aa", "door", BROWN, 160),
        ("1f6e1-fe0f", "shield", BLUE, 160), ("1f4c4", "page", GREY, 160), ("1f4e5", "inbox", BLUE, 160),
        ("23f0", "clock", RED, 256)]:
    bake(code, name, rim=rim, size=size, fill=.88)

# Figures that stand in a scene: a thinner rim, feet on the lower edge. Sizes as the scenes show them.
for code, name, size, rim in [
        ("2601-fe0f", "cloud", 320, (150, 190, 225)), ("1f33c", "daisy", 96, (90, 84, 140)),
        ("1f338", "blossom", 96, (170, 44, 90)), ("1f344", "mushroom", 96, (120, 20, 40))]:
    bake(code, name, rim=rim, size=size, fill=.955, saturation=1.12, brightness=1.03, gloss=.6, width=4.2, foot=True)

