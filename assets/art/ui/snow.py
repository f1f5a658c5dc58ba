#!/usr/bin/env python3
"""Cuts figures of the winter adventure out of its atlas, for pictures: snow.py BUNDLE_RESOURCES IMAGES

Each stands on the middle of the lower side of its square, as `stand` wants it.
"""
import json
import sys
from pathlib import Path

from PIL import Image

NAMES = ["fir_1", "fir_2", "fir_lit", "peak_1", "peak_2", "snowman", "rock", "lodge_1"]


def main(resources, images):
    atlas = resources / "atlases/event/adventure"
    picture = Image.open(f"{atlas}.png")
    sprites = {s["name"]: s for s in json.load(open(f"{atlas}.json"))["sprites"]}
    for name in NAMES:
        s = sprites[name]
        cut = picture.crop((s["x"], s["y"], s["x"] + s["w"], s["y"] + s["h"]))
        side = max(cut.size)
        square = Image.new("RGBA", (side, side))
        square.paste(cut, ((side - cut.width) // 2, side - cut.height))
        square.save(images / f"snow_{name}.png")


if __name__ == "__main__":
    main(Path(sys.argv[1]), Path(sys.argv[2]))
