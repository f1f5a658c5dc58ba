#!/usr/bin/env python3
"""Contact sheet of an atlas, to judge by eye: colour and greyscale, names below.

sheet.py ATLAS.json OUT.png [REGEX] [COLUMNS] [BACKGROUND]
"""
import json
import re
import sys

from PIL import Image, ImageDraw

src, out = sys.argv[1:3]
want = re.compile(sys.argv[3] if len(sys.argv) > 3 else '.')
cols = int(sys.argv[4]) if len(sys.argv) > 4 else 12
ground = sys.argv[5] if len(sys.argv) > 5 else '#F9E2B4'
atlas = Image.open(src[:-5] + '.png').convert('RGBA')
sprites, seen = [], set()
for s in json.load(open(src, encoding='utf-8'))['sprites']:
    if want.search(s['name']) and (s['x'], s['y']) not in seen:
        seen.add((s['x'], s['y']))
        sprites.append(s)
w, h = max(s['w'] for s in sprites) + 8, max(s['h'] for s in sprites) + 18
rows = -(-len(sprites) // cols)
sheet = Image.new('RGB', (cols * w, rows * h), ground)
draw = ImageDraw.Draw(sheet)
for i, s in enumerate(sprites):
    x, y = i % cols * w, i // cols * h
    im = atlas.crop((s['x'], s['y'], s['x'] + s['w'], s['y'] + s['h']))
    sheet.paste(im, (x + 4, y + 4), im)
    draw.text((x + 4, y + h - 13), s['name'], fill='#5A2E1A')
grey = sheet.convert('L').convert('RGB')
both = Image.new('RGB', (sheet.width, sheet.height * 2))
both.paste(sheet, (0, 0))
both.paste(grey, (0, sheet.height))
both.save(out)
