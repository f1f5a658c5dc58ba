#!/usr/bin/env python3
"""Makes the game's files of what shoot.mjs drew: atlases of the NAME-sheets, jpg or png of the single pictures.

Use: pack.py WORK_FOLDER RESOURCES
"""
import json
import sys
from pathlib import Path

import numpy as np
from PIL import Image

PAD, LIMIT = 4, 2048
UNITS = {"abilities": 186.6667, "scenery": 120, "care": 120, "birds": 120}   # pixels a unit of the scene, where it isn't 100
DEFAULTS = {"pivotX": .5, "pivotY": .5, "left": 0, "bottom": 0, "right": 0, "top": 0, "pixelsPerUnit": None}


def trimmed(sprite, pixels):
    """Cuts clear borders off a figure, all but one pixel, and moves its pivot along."""
    pixels = np.pad(pixels, ((1, 1), (1, 1), (0, 0)))
    for key, side in (("pivotX", 1), ("pivotY", 0)):
        size = pixels.shape[side]
        sprite[key] = (sprite.get(key, .5) * (size - 2) + 1) / size
    rows, columns = np.where(pixels[..., 3].any(1))[0], np.where(pixels[..., 3].any(0))[0]
    x0, x1, y0, y1 = columns[0] - 1, columns[-1] + 2, rows[0] - 1, rows[-1] + 2
    height, width = pixels.shape[:2]
    sprite["pivotX"] = round(float((sprite["pivotX"] * width - x0) / (x1 - x0)), 4)
    sprite["pivotY"] = round(float((sprite["pivotY"] * height - (height - y1)) / (y1 - y0)), 4)
    return pixels[y0:y1, x0:x1]


def dyed(picture, colour):
    """A pale layer multiplied with its colour, as the game does."""
    factors = [int(colour[i:i + 2], 16) for i in range(1, len(colour), 2)] + [255] * (4 - len(colour) // 2)
    return Image.fromarray((np.asarray(picture) * (np.array(factors) / 255)).round().astype(np.uint8))


def laid(canvas, picture, sprite, x, y):
    """A canvas with one more picture on it, whose pivot lies at x, y."""
    whole = Image.new("RGBA", canvas.size)
    whole.paste(picture, (round(x - sprite["pivotX"] * picture.width),
                          round(y - (1 - sprite["pivotY"]) * picture.height)))
    return Image.alpha_composite(canvas, whole)


def bled(pixels):
    """The sprite with its padding: edges go on outwards, and clear pixels take the colour of what is next to them."""
    pixels = np.pad(pixels, ((PAD, PAD), (PAD, PAD), (0, 0)), mode="edge").astype(np.float32)
    known = pixels[..., 3] > 0
    colour = pixels[..., :3] * known[..., None]
    for _ in range(PAD * 2):
        total, count = np.zeros_like(colour), np.zeros(known.shape, np.float32)
        for dy in (-1, 0, 1):
            for dx in (-1, 0, 1):
                k = np.roll(known, (dy, dx), (0, 1))
                total += np.roll(colour, (dy, dx), (0, 1)) * k[..., None]
                count += k
        fresh = ~known & (count > 0)
        colour[fresh] = total[fresh] / count[fresh][:, None]
        known |= fresh
    pixels[..., :3] = np.where(known[..., None], colour, 0)
    return pixels.round().astype(np.uint8)


def packed(boxes, width):
    """Places (w, h) boxes, highest first, each as low as the skyline allows. Gives the places and the height used."""
    skyline, places = np.zeros(width, int), {}
    for index in sorted(range(len(boxes)), key=lambda i: (-boxes[i][1], -boxes[i][0], i)):
        w, h = boxes[index]
        windows = np.lib.stride_tricks.sliding_window_view(skyline, w).max(1)
        x = int(windows.argmin())
        places[index] = (x, int(windows[x]))
        skyline[x:x + w] = windows[x] + h
    return places, int(skyline.max())


def atlas_of(source, target):
    sheet = np.asarray(Image.open(source + "-sheet.png").convert("RGBA"))
    sprites, cut = json.load(open(source + "-sheet.json")), []
    for sprite in sprites:
        x, y, w, h = (sprite[k] for k in "xywh")
        pixels = sheet[y:y + h, x:x + w]
        if not pixels[..., 3].any():
            sys.exit("nothing drawn for " + sprite["name"])
        cut.append(bled(trimmed(sprite, pixels) if sprite.pop("trim", False) else pixels))
    boxes = [(c.shape[1], c.shape[0]) for c in cut]
    width, places, height = min(((w, *packed(boxes, w)) for w in range(512, LIMIT + 1, 64) if w >= max(b[0] for b in boxes)),
                                key=lambda t: (max(t[2] - LIMIT, 0), t[0] * t[2]))
    if height > LIMIT:
        sys.exit(f"{target}: {width} x {height} is too large")
    atlas, table = np.zeros((height, width, 4), np.uint8), []
    for index, (sprite, pixels) in enumerate(zip(sprites, cut)):
        x, y = places[index]
        h, w = pixels.shape[:2]
        atlas[y:y + h, x:x + w] = pixels
        entry = {"name": sprite["name"], "x": x + PAD, "y": y + PAD, "w": w - 2 * PAD, "h": h - 2 * PAD}
        entry.update({k: sprite[k] for k, usual in DEFAULTS.items() if sprite.get(k, usual) != usual})
        table += [{**entry, "name": name} for name in [entry["name"], *sprite.get("also", [])]]
    Image.fromarray(atlas).save(target + ".png", optimize=True)
    table.sort(key=lambda s: s["name"])
    with open(target + ".json", "w") as file:
        units = UNITS.get(Path(target).name)
        file.write('{' + (f'"pixelsPerUnit":{units},' if units else '') + '"sprites":[\n' + ",\n".join(json.dumps(s, separators=(",", ":")) for s in table) + "\n]}\n")
    print(f"{target}: {len(table)} sprites, {width} x {height}")



PART = {"victory_back": 0.25, "loading_back": 0.5}  # soft pictures, stored at a part of their size


def save_picture(image, target):
    part = PART.get(Path(target).name, 1)
    image = image.resize((round(image.width * part), round(image.height * part)), Image.LANCZOS)
    if image.getchannel("A").getextrema()[0] == 255:
        image.convert("RGB").save(target + ".jpg", quality=90, optimize=True)
    else:
        image.save(target + ".png", optimize=True)


if __name__ == "__main__":
    work, resources = map(Path, sys.argv[1:])
    for path in sorted(work.glob("*.png")):
        if path.stem.endswith("-sheet"):
            name = path.stem.removesuffix("-sheet")
            atlas_of(str(work / name), str(resources / "atlases" / name))
        else:
            save_picture(Image.open(path).convert("RGBA"), str(resources / "pictures" / path.stem))
