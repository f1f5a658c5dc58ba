"""Builds the sounds, the music and the list of both; with names, only the files of these names."""
import pathlib
import sys

import containers
import dsp
import effects
import measure
import music

HERE = pathlib.Path(__file__).parent
ASSETS = HERE.parent.parent


def main(names):
    known = {*effects.recipes, *music.tracks}
    if unknown := set(names) - known:
        raise SystemExit("sound: no such sound or track: " + ", ".join(sorted(unknown)))
    for key in effects.recipes:
        if not names or key in names:
            dsp.save(effects.render(key), containers.folder(ASSETS, "sounds", key) / (key + ".ogg"), 4)
    for key in music.tracks:
        if not names or key in names:
            print("music:", key, flush=True)
            dsp.save(music.render(key), containers.folder(ASSETS, "music", key) / (key + ".ogg"), 3)
    containers.write(ASSETS / "resources")
    measure.report(ASSETS, HERE / "README.md")


main(sys.argv[1:])
