"""Bitmap fonts: a sheet of outlined letters, and a ".fnt" list of where each one lies."""
import math
import string
import typing
import unicodedata

import cairo
from PIL import Image

from canvas import Canvas, shade
from sheets import arrange, image_of, trimmed

TONE_MARKS = "", "\u0300", "\u0301", "\u0303", "\u0309", "\u0323"
VIETNAMESE = "đ" + "".join(unicodedata.normalize("NFC", vowel + mark) for vowel in "aăâeêioôơuưy" for mark in TONE_MARKS)
TEXT = string.ascii_letters + string.digits + string.punctuation + " …" + VIETNAMESE + VIETNAMESE.upper()
NUMBERS = string.digits + "+-/%:.,() "


class Font(typing.NamedTuple):
    name: str
    letters: str
    size: int
    top: str  # the letters' color runs from this to `bottom`
    bottom: str
    outline: str
    outline_width: float
    bold: bool = False


FONTS = (
    Font("font_vang", TEXT, 33, "#FFF0B8", "#FFD35A", "#1E1208", 2),
    Font("font_do", TEXT, 33, "#FFB4A0", "#FF6A50", "#240A06", 2),
    Font("font_den", TEXT, 33, "#3A2C22", "#1E1610", "#EBE1C3", 2),
    Font("common01_icon_17", NUMBERS, 48, "#FFFFFF", "#D0D0D0", "#140C08", 3, bold=True),  # the program tints it
    *(Font(f"font_{size}", TEXT, size, "#FFFFFF", "#FFFFFF", "#1E1208", 1) for size in (11, 12, 14, 16, 18)),
    Font("number_16_w", NUMBERS, 16, "#FFFFFF", "#FFFFFF", "#140C08", 1, bold=True),
    Font("number_16_r", NUMBERS, 16, "#FF8A60", "#FF4A2C", "#240A06", 1, bold=True),
    Font("common_font_effective_02", NUMBERS, 36, "#FFF6DC", "#E0A030", "#3A1408", 2.4, bold=True),
)


def draw_letter(font, letter, base):
    """Returns the trimmed picture, its offset from the pen and from the line's top, and the advance."""
    margin = font.size // 2
    c = Canvas(3 * font.size, 3 * font.size)
    c.select_font_face("Roboto Medium", cairo.FONT_SLANT_NORMAL,
                       cairo.FONT_WEIGHT_BOLD if font.bold else cairo.FONT_WEIGHT_NORMAL)
    c.set_font_size(font.size)

    def outline(c):
        c.move_to(margin, margin + base)
        c.text_path(letter)

    c.line(outline, font.outline, 2 * font.outline_width)
    c.area(outline, shade((0, margin + base - font.size * 0.7), (0, margin + base), font.top, font.bottom))
    picture, (left, top) = trimmed(image_of(c))
    advance = math.floor(c.text_extents(letter).x_advance + font.outline_width / 2)
    return picture, left - margin, top - margin, advance


def write_font(folder, font):
    base, line_height = math.ceil(font.size * 0.96), math.ceil(font.size * 1.22)
    letters = sorted(set(font.letters))
    drawn = [draw_letter(font, letter, base) for letter in letters]
    size, places = arrange([picture.size for picture, *_ in drawn])
    sheet = Image.new("RGBA", size)
    lines = [f'info face="{font.name}" size={font.size}',
             f"common lineHeight={line_height} base={base} scaleW={size[0]} scaleH={size[1]} pages=1",
             f'page id=0 file="{font.name}.png"', f"chars count={len(letters)}"]
    for letter, (picture, left, top, advance), (x, y) in zip(letters, drawn, places):
        sheet.paste(picture, (x, y))
        lines.append(f"char id={ord(letter)} x={x} y={y} width={picture.width} height={picture.height} "
                     f"xoffset={left} yoffset={top} xadvance={advance} page=0")
    target = folder / "fonts"
    target.mkdir(parents=True, exist_ok=True)
    sheet.save(target / f"{font.name}.png")
    (target / f"{font.name}.fnt").write_text("\n".join(lines) + "\n", encoding="utf-8")
    return 1
