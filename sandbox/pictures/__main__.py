"""Draws every sample picture: /usr/bin/python3 sandbox/pictures FOLDER"""
import collections
import concurrent.futures
import multiprocessing
import os
import pathlib
import sys

import bags  # noqa: F401
import character  # noqa: F401
import companions  # noqa: F401
import controls  # noqa: F401  (these add their kinds of pictures)
import crafting  # noqa: F401
import hud  # noqa: F401
import interface  # noqa: F401
import logo  # noqa: F401
import skill_trees  # noqa: F401
import slides  # noqa: F401
import start  # noqa: F401
import trade  # noqa: F401
import windows  # noqa: F401
import bitmap_fonts
import catalogue
import groups
import land.older
import sheets
from cache import run
from effects import particles, target_ring  # noqa: F401
from older import effects as older_effects, figures, sprites
from older import hud as older_hud, kit, start as older_start, windows as older_windows  # noqa: F401


def main():
    if len(sys.argv) != 2:
        raise SystemExit(__doc__)
    folder = pathlib.Path(sys.argv[1])
    strips = list(catalogue.strips())
    names = collections.Counter((strip.name, strip.group, strip.pictures[0][0]) for strip in strips)
    if twice := [name for name, count in names.items() if count > 1]:
        raise SystemExit(f"drawn twice (name, group, frame): {twice}")
    singles = [(sheets.write_loose, folder, picture) for picture in sheets.read_table(sheets.TABLES / "loose.txt")]
    older = [picture for table in sorted((sheets.TABLES / "older").glob("*.txt")) for picture in sheets.read_table(table)]
    if twice := [name for name, count in collections.Counter(picture.name.lower() for picture in older).items() if count > 1]:
        raise SystemExit(f"drawn twice in tables/older: {twice}")
    singles += [(sprites.write_picture if picture.name.endswith(".spr") else sheets.write_loose, folder, picture)
                for picture in older]
    singles += [(sprites.write_sprite, folder, sprite)
                for sprite in (*figures.catalogue(), *older_effects.catalogue(), *land.older.sprites())]
    singles += [(bitmap_fonts.write_font, folder, font) for font in bitmap_fonts.FONTS]
    singles.append((target_ring.write, folder))
    atlases = [(sheets.write_sheet, folder, table) for table in sorted(sheets.TABLES.glob("[Uu][Ii]*/*.txt"))]
    # A forked process knows the kinds of pictures. An error in one, even SystemExit, is raised here again.
    workers = int(os.environ.get("JOBS", os.cpu_count()))
    with concurrent.futures.ProcessPoolExecutor(workers, multiprocessing.get_context("fork")) as pool:
        counts = pool.map(run, singles + atlases)
        written = list(pool.map(run, [(groups.write_strip, folder, strip) for strip in strips]))
        count = sum(counts) + sum(map(len, written))
    groups.write_lists(folder, strips, written)
    print(f"{count} pictures in {folder}")


if __name__ == "__main__":
    main()
