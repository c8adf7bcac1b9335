"""Writes sprite groups: trimmed pictures on strips, with a list beside them.

FOLDER/groups/NAME/GROUP.json describes one file of the game's own format:

    {"name": "body", "group": 1, "animated": true, "pictures": [
        {"frame": 2, "delay": 90, "strip": "1_2.png", "box": [0, 0, 34, 82], "canvas": [256, 256], "at": [101, 88]}
    ]}

`box` is the picture's rectangle on the strip, `at` its position in its canvas, both from the upper left. In an animated
group the pictures of one frame number follow each other, one direction after the other, beginning in the north; in the
others each frame number has one picture.
"""
import json
import typing

from PIL import Image

from canvas import Canvas
from sheets import arrange, image_of, trimmed


class Strip(typing.NamedTuple):
    """Pictures that are drawn together: `draw(canvas, *words)` for each (frame, *words)."""
    name: str
    group: int
    canvas: typing.Tuple[int, int]
    draw: typing.Callable
    pictures: typing.Sequence[tuple]
    delay: int = 0  # milliseconds per picture; 0: not animated


def write_strip(folder, strip):
    """Returns the strip's part of the list."""
    parts = []
    for _, *words in strip.pictures:
        canvas = Canvas(*strip.canvas)
        strip.draw(canvas, *words)
        parts.append(trimmed(image_of(canvas)))
    size, places = arrange([part.size for part, _ in parts])
    image, file = Image.new("RGBA", size), f"{strip.group}_{strip.pictures[0][0]}.png"
    for (part, _), place in zip(parts, places):
        image.paste(part, place)
    target = folder / "groups" / strip.name
    target.mkdir(parents=True, exist_ok=True)
    image.save(target / file, compress_level=1)
    return [{"frame": picture[0], "delay": strip.delay, "strip": file, "box": [*place, *part.size],
             "canvas": strip.canvas, "at": at} for picture, (part, at), place in zip(strip.pictures, parts, places)]


def write_lists(folder, strips, written):
    """Writes one list for each group, from the results of `write_strip`."""
    groups = {}
    for strip, pictures in zip(strips, written):
        groups.setdefault((strip.name, strip.group), []).extend(pictures)
    for (name, group), pictures in groups.items():
        pictures.sort(key=lambda picture: picture["frame"])
        content = {"name": name, "group": group, "animated": pictures[0]["delay"] > 0, "pictures": pictures}
        (folder / "groups" / name / f"{group}.json").write_text(json.dumps(content), encoding="utf-8")
