#!/usr/bin/env python3
"""Finishes atlases: repeats each sprite's edge into its padding and lets colour bleed under clear pixels,
so that filtering draws neither seams nor dark fringes.

finish.py BUILD_FOLDER OUT_FOLDER
"""
import glob
import json
import os
import sys

import numpy as np
from PIL import Image

PAD = 4
SCALE = 186.6667  # pixels a unit of the scene: a cell is 112 px and 0.6 units wide
WHOLE = {'fx'}   # drawn by meshes, which need clear sides
build, out = sys.argv[1:3]
os.makedirs(out, exist_ok=True)


def bleed(px, steps=12):
    """Gives clear pixels the mean colour of their coloured neighbours, `steps` pixels deep."""
    rgb = px[..., :3].astype(np.float32)
    known = px[..., 3] > 0
    rgb[~known] = 0
    for _ in range(steps):
        total = np.zeros_like(rgb)
        count = np.zeros(known.shape, np.float32)
        for dy, dx in ((0, 1), (0, -1), (1, 0), (-1, 0)):
            total += np.roll(rgb * known[..., None], (dy, dx), (0, 1))
            count += np.roll(known, (dy, dx), (0, 1))
        fresh = ~known & (count > 0)
        rgb[fresh] = total[fresh] / count[fresh][:, None]
        known |= fresh
    px[..., :3] = np.round(rgb).astype(np.uint8)


for raw in sorted(glob.glob(os.path.join(build, '*.raw.png'))):
    name = os.path.basename(raw)[:-8]
    px = np.array(Image.open(raw).convert('RGBA'))
    with open(os.path.join(build, name + '.json'), encoding='utf-8') as f:
        text = f.read()
    for s in json.loads(text)['sprites']:
        x, y, w, h = s['x'], s['y'], s['w'], s['h']
        px[y - PAD:y + h + PAD, x - PAD:x + w + PAD] = np.pad(px[y:y + h, x:x + w], ((PAD, PAD), (PAD, PAD), (0, 0)), 'edge')
    bleed(px)
    Image.fromarray(px).save(os.path.join(out, name + '.png'), optimize=True)
    with open(os.path.join(out, name + '.json'), 'w', encoding='utf-8') as f:
        whole = '"whole":true,' if name in WHOLE else ''
        f.write(text.replace('{"sprites"', f'{{"pixelsPerUnit":{SCALE},{whole}"sprites"', 1))
