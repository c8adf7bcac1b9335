"""Draws every sample picture: /usr/bin/python3 sandbox/pictures FOLDER"""
import multiprocessing
import pathlib
import sys

import controls  # noqa: F401  (these four add their kinds of pictures)
import interface  # noqa: F401
import logo  # noqa: F401
import start  # noqa: F401
import catalogue
import groups
import sheets


def run(job):
    work, *arguments = job
    return work(*arguments)


def main():
    if len(sys.argv) != 2:
        raise SystemExit(__doc__)
    folder = pathlib.Path(sys.argv[1])
    singles = [(sheets.write_loose, folder, picture) for picture in sheets.read_table(sheets.TABLES / "loose.txt")]
    atlases = [(sheets.write_sheet, folder, table) for table in sorted((sheets.TABLES / "UI").glob("*.txt"))]
    sprites = [(groups.write_entry, folder, entry) for entry in catalogue.entries()]
    with multiprocessing.Pool() as pool:
        drawn = pool.map(run, singles + atlases + sprites, chunksize=1)
    written = drawn[len(singles) + len(atlases):]
    groups.write_lists(folder, written)
    count = sum(drawn[:len(singles) + len(atlases)]) + sum(len(part["pictures"]) for _, part in written)
    print(f"{count} pictures in {folder}")


if __name__ == "__main__":
    main()
