"""Reads the tables of pictures, draws them and lays them out on sheets with a property list beside each."""
import pathlib
import plistlib
import shlex
import typing

from PIL import Image

from canvas import Canvas
from kinds import KINDS

TABLES = pathlib.Path(__file__).parent / "tables"


class Picture(typing.NamedTuple):
    """A line of a table."""
    name: str
    width: int
    height: int
    kind: str
    words: typing.List[str]


def read_table(path):
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        name, *rest = shlex.split(line, comments=True) or [None]
        if name is None:
            continue
        try:
            size, kind, *words = rest
            width, height = map(int, size.split("x"))
            KINDS[kind]
        except (ValueError, KeyError) as fault:
            raise SystemExit(f"{path}:{number}: expected name, size such as 40x20, a known kind: {line}") from fault
        yield Picture(name, width, height, kind, words)


def image_of(canvas):
    """The canvas as an image with straight alpha."""
    surface = canvas.get_target()
    surface.flush()
    return Image.frombuffer("RGBA", (surface.get_width(), surface.get_height()), bytes(surface.get_data()), "raw",
                            "BGRa", surface.get_stride(), 1)


def draw(picture):
    canvas = Canvas(picture.width, picture.height)
    KINDS[picture.kind](canvas, picture.width, picture.height, *picture.words)
    return image_of(canvas)


def trimmed(image):
    """The non-empty part and its position in the image; an empty picture keeps one pixel."""
    box = image.getchannel("A").getbbox() or (0, 0, 1, 1)
    return image.crop(box), box[:2]


def arrange(sizes, gap=2):
    """Packs pictures in rows, the tallest first. Returns the size of the sheet and each picture's position."""
    area = sum((width + gap) * (height + gap) for width, height in sizes)
    across = max([64, *(width + gap for width, _ in sizes)])
    while across * across < area * 1.1:
        across += 64
    places, x, y, row = [None] * len(sizes), 0, 0, 0
    for i in sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0])):
        width, height = sizes[i]
        if x + width > across:
            x, y, row = 0, y + row + gap, 0
        places[i] = x, y
        x, row = x + width + gap, max(row, height)
    return (across, y + row), places


def write_sheet(folder, table):
    """Draws all pictures of a table onto one sheet. In the folder "UI" frames are called after it."""
    folder_name = table.parent.name
    before = f"UI/{table.stem}/" if folder_name == "UI" else ""
    pictures = list(read_table(table))
    parts = [trimmed(draw(picture)) for picture in pictures]
    size, places = arrange([part.size for part, _ in parts])
    sheet, frames = Image.new("RGBA", size), {}
    for picture, (part, (left, top)), (x, y) in zip(pictures, parts, places):
        sheet.paste(part, (x, y))
        across, down = part.size
        frames[f"{before}{picture.name}.png"] = {
            "frame": f"{{{{{x},{y}}},{{{across},{down}}}}}",
            "offset": "{%g,%g}" % (left + across / 2 - picture.width / 2, picture.height / 2 - top - down / 2),
            "rotated": False,
            "sourceSize": f"{{{picture.width},{picture.height}}}",
        }
    target = folder / folder_name
    target.mkdir(parents=True, exist_ok=True)
    sheet.save(target / f"{table.stem}.png", compress_level=3)
    meta = {"format": 2, "textureFileName": f"{table.stem}.png", "size": "{%d,%d}" % size}
    (target / f"{table.stem}.plist").write_bytes(plistlib.dumps({"frames": frames, "metadata": meta}))
    return len(pictures)


def write_loose(folder, picture):
    """A name that begins with "/" goes into the older pack."""
    target = folder / (("older" if picture.name.startswith("/") else "") + picture.name)
    target.parent.mkdir(parents=True, exist_ok=True)
    image = draw(picture)
    if target.suffix == ".jpg":
        image.convert("RGB").save(target, quality=92, subsampling=0)
    else:
        image.save(target, compress_level=6)
    return 1
