"""Writes the sprites of the older runtime: all steps on one strip, with a list beside it.

FOLDER/sprites/NAME.json describes one ".spr" of the older pack, and alone/NAME.json one outside it:

    {"name": "\\\\spr\\\\npcres\\\\man\\\\body1_st.spr", "size": [256, 256], "center": [128, 160], "directions": 8,
     "interval": 90, "frames": [{"box": [0, 0, 34, 82], "at": [101, 88]}]}

`box` is the picture's rectangle on the strip, `at` its position in the sprite, both from the upper left. The steps of one
direction follow each other.
"""
import json
import typing

from PIL import Image

from canvas import Canvas
from kinds import KINDS, STATES
from sheets import arrange, image_of, trimmed


class Sprite(typing.NamedTuple):
    """Draws each frame by draw(canvas, *words)."""
    name: str  # with "/"
    size: typing.Tuple[int, int]
    draw: typing.Callable
    frames: typing.Sequence[tuple]
    center: typing.Tuple[int, int] = (0, 0)
    directions: int = 1
    interval: int = 100  # milliseconds
    trim: bool = True  # windows need frames of the full size


def write_sprite(folder, sprite):
    parts = []
    for words in sprite.frames:
        canvas = Canvas(*sprite.size)
        sprite.draw(canvas, *words)
        image = image_of(canvas)
        parts.append(trimmed(image) if sprite.trim else (image, (0, 0)))
    size, places = arrange([part.size for part, _ in parts], gap=0)
    strip = Image.new("RGBA", size)
    for (part, _), place in zip(parts, places):
        strip.paste(part, place)
    packed = sprite.name.startswith("/")
    target = folder / ("sprites" if packed else "sprites/alone") / sprite.name.strip("/")
    target.parent.mkdir(parents=True, exist_ok=True)
    strip.save(target.with_suffix(".png"), compress_level=1)
    content = {"name": sprite.name.replace("/", "\\") if packed else sprite.name, "size": sprite.size,
               "center": sprite.center, "directions": sprite.directions, "interval": sprite.interval,
               "frames": [{"box": [*place, *part.size], "at": at} for (part, at), place in zip(parts, places)]}
    target.with_suffix(".json").write_text(json.dumps(content), encoding="utf-8")
    return len(parts)


def draw_state(canvas, kind, *words):
    KINDS[kind](canvas, canvas.width, canvas.height, *words)


def write_picture(folder, picture):
    """Draws a line of a table: one frame for each state of its kind, or as many as its option "steps=8" says."""
    words = [word for word in picture.words if "=" not in word]
    options = dict(word.split("=") for word in picture.words if "=" in word)
    states = [()]
    if "steps" in options:
        states = [(step,) for step in range(int(options["steps"]))]
    elif "states" in options:
        states = [(state,) for state in options["states"].split(",")]
    elif picture.kind in STATES:
        states = [(state,) for state in STATES[picture.kind]]
    center = tuple(map(int, options.get("center", "0,0").split(",")))
    return write_sprite(folder, Sprite(picture.name, (picture.width, picture.height), draw_state,
                                       [(picture.kind, *words, *state) for state in states], center,
                                       interval=int(options.get("interval", 100)), trim=False))
