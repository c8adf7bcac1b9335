"""Draws every sample picture: /usr/bin/python3 sandbox/pictures FOLDER"""
import multiprocessing
import pathlib
import sys

import controls  # noqa: F401  (each of these adds its kinds of pictures)
import interface  # noqa: F401
import logo  # noqa: F401
import sheets
import start  # noqa: F401


def jobs(folder):
    """What can be drawn side by side, the longest first."""
    for picture in sheets.read_table(sheets.TABLES / "loose.txt"):
        yield sheets.write_loose, folder, picture
    for table in sorted((sheets.TABLES / "UI").glob("*.txt")):
        yield sheets.write_sheet, folder, table


def run(job):
    work, *arguments = job
    return work(*arguments)


def main():
    if len(sys.argv) != 2:
        raise SystemExit(__doc__)
    with multiprocessing.Pool() as pool:
        count = sum(pool.imap_unordered(run, jobs(pathlib.Path(sys.argv[1]))))
    print(f"{count} pictures in {sys.argv[1]}")


if __name__ == "__main__":
    main()
