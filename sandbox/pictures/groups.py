"""Writes sprite groups: trimmed pictures with a list beside them.

FOLDER/groups/NAME/GROUP.json tells what belongs into one file of the game's own format:

    {"name": "body", "group": 1, "animated": true,
     "entries": [{"frame": 2, "delay": 90, "pictures": [{"file": "1/2_00.png", "canvas": [256, 256], "at": [101, 88]}]}]}

`animated` groups hold several pictures for each frame number, one direction after the other, beginning in the north;
the others hold one picture for each. `at` is where the trimmed picture lies in its canvas, from the upper left.
"""
import json
import typing

from canvas import Canvas
from sheets import image_of, trimmed


class Entry(typing.NamedTuple):
    """One frame number of a group: `draw(canvas, *each)` draws its pictures."""
    name: str
    group: int
    frame: int
    delay: int  # milliseconds for each picture
    canvas: typing.Tuple[int, int]
    draw: typing.Callable
    pictures: typing.List[tuple]


def write_entry(folder, entry):
    """Draws the pictures of one entry and answers its part of the list."""
    target = folder / "groups" / entry.name
    (target / str(entry.group)).mkdir(parents=True, exist_ok=True)
    pictures = []
    for i, each in enumerate(entry.pictures):
        canvas = Canvas(*entry.canvas)
        entry.draw(canvas, *each)
        image, at = trimmed(image_of(canvas))
        file = f"{entry.group}/{entry.frame}_{i:02}.png"
        image.save(target / file, compress_level=1)
        pictures.append({"file": file, "canvas": entry.canvas, "at": at})
    return entry, {"frame": entry.frame, "delay": entry.delay, "pictures": pictures}


def write_lists(folder, written):
    """One list for each group, from what `write_entry` answered."""
    groups = {}
    for entry, part in written:
        groups.setdefault((entry.name, entry.group), []).append((entry, part))
    for (name, group), parts in groups.items():
        parts.sort(key=lambda both: both[0].frame)
        content = {"name": name, "group": group, "animated": any(entry.delay for entry, _ in parts),
                   "entries": [part for _, part in parts]}
        (folder / "groups" / name / f"{group}.json").write_text(json.dumps(content), encoding="utf-8")
