"""Reads the text maps of sandbox/data/maps, whose README explains them."""
import pathlib
import shlex
import typing

FOLDER = pathlib.Path(__file__).parents[2] / "data/maps"
MARGIN = 22  # cells round a drawing
GRASS, EARTH, PAVING, WATER = range(4)
GROUND_LETTERS = ".:#~"


class Map(typing.NamedTuple):
    picture: int
    ground: tuple  # of the drawing, row by row
    pieces: tuple  # (name, x, y) in cells

    def ground_at(self, x, row):
        letters = self.ground[min(max(row - MARGIN // 2, 0), len(self.ground) - 1)]
        return letters[min(max(x - MARGIN, 0), len(letters) - 1)]

    def corners(self, x, row):
        """The grounds round a tile of 64 x 64, clockwise from the upper left."""
        return tuple(self.ground_at(x + right, row + down) for right, down in ((0, 0), (1, 0), (1, 1), (0, 1)))

    def size(self):
        """In tiles of 64 x 64, with the margin."""
        return len(self.ground[0]) + 2 * MARGIN, len(self.ground) + MARGIN


def table(name):
    lines = (shlex.split(line, comments=True) for line in (FOLDER / name).read_text(encoding="utf-8").splitlines())
    columns, *rows = filter(None, lines)
    return [dict(zip(columns, row)) | dict(word.split("=") for word in row[len(columns):]) for row in rows]


def read_map(entry):
    kinds = {kind["letter"]: kind for kind in table("pieces.txt")}
    lines = [line[4:] for line in (FOLDER / f"{entry['name']}.drawing").read_text(encoding="utf-8").splitlines()[1:]]
    ground = tuple(tuple(GROUND_LETTERS.index(kinds[letter].get("on", ".") if letter in kinds else letter)
                         for letter in line) for line in lines)
    pieces = [(kinds[letter]["name"], MARGIN + x, MARGIN + 2 * row)
              for row, line in enumerate(lines) for x, letter in enumerate(line) if letter in kinds]
    pieces += [(row["name"], int(row["x"]), int(row["y"]))
               for row in table(f"{entry['name']}.txt") if row["kind"] == "piece"]
    return Map(int(entry["picture"]), ground, tuple(pieces))


def maps():
    return [read_map(entry) for entry in table("maps.txt")]
