"""A canvas with the shading rule that all solid shapes share."""
import contextlib
import functools
import typing

import cairo

from outlines import polygon, rectangle

INK = "#2A1C18"


class Tones(typing.NamedTuple):
    """The three flat tones of a material; without a dark one it is a plain area."""
    base: str
    dark: typing.Optional[str] = None
    light: typing.Optional[str] = None


@functools.lru_cache(maxsize=None)
def parts_of(colour):
    return tuple(int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5))


def mix(first, second, part):
    pairs = zip(parts_of(first), parts_of(second))
    return "#%02X%02X%02X" % tuple(round(255 * (a * (1 - part) + b * part)) for a, b in pairs)


def shade(top, bottom, *stops):
    """A gradient from one point to another; a stop is a color, (position, color) or (position, color, alpha)."""
    gradient = cairo.LinearGradient(*top, *bottom)
    for i, stop in enumerate(stops):
        place, colour, *alpha = stop if isinstance(stop, tuple) else (i / (len(stops) - 1), stop)
        gradient.add_color_stop_rgba(place, *parts_of(colour), *(alpha or [1]))
    return gradient


class Canvas(cairo.Context):
    def __new__(cls, width, height):
        return super().__new__(cls, cairo.ImageSurface(cairo.FORMAT_ARGB32, int(width), int(height)))

    def __init__(self, width, height):
        self.width, self.height = int(width), int(height)
        self.line_scale = 1.0
        self.set_line_join(cairo.LINE_JOIN_ROUND)
        self.set_line_cap(cairo.LINE_CAP_ROUND)

    def colour(self, colour, alpha=1.0):
        """Sets the color or gradient for what is drawn next."""
        if isinstance(colour, str):
            self.set_source_rgba(*parts_of(colour), alpha)
        else:
            self.set_source(colour)

    def area(self, outline, colour, alpha=1.0):
        self.new_path()
        outline(self)
        self.colour(colour, alpha)
        self.fill()

    def line(self, outline, colour, width=1.0, alpha=1.0):
        self.new_path()
        outline(self)
        self.colour(colour, alpha)
        self.set_line_width(width)
        self.stroke()

    def stroke_to(self, start, end, colour, width=1.0, alpha=1.0):
        self.line(polygon(start, end, closed=False), colour, width, alpha)

    def solid(self, outline, tones, step=(2, 1), rim=None, ink=INK, width=1.1, details=None):
        """Draws a shaded shape.

        The order is outline, dark tone, base tone moved up and left by `step`, a light rim, then `details(canvas)`.
        `rim` is the width of the light rim at the upper left; by default it equals the dark one.
        """
        tones = Tones(*tones) if not isinstance(tones, str) else Tones(tones)
        if width:
            self.line(outline, ink, 2 * width * self.line_scale)
        self.area(outline, tones.dark or tones.base)
        if not (tones.dark or tones.light or details):
            return
        with self.clipped(outline):
            if tones.dark:
                with self.moved(-step[0], -step[1]):
                    self.area(outline, tones.base)
            if tones.light:
                with self.layer():
                    self.area(outline, tones.light)
                    with self.moved(*(rim or step)):
                        self.erase(outline)
            if details:
                details(self)
        self.new_path()

    def erase(self, outline, alpha=1.0, width=None):
        """Erases the inside of the outline, or the outline itself when a width is given."""
        self.save()
        self.set_operator(cairo.OPERATOR_DEST_OUT)
        if width is None:
            self.area(outline, "#000000", alpha)
        else:
            self.line(outline, "#000000", width, alpha)
        self.restore()

    def picture(self, surface, x=0, y=0, alpha=1.0):
        self.set_source_surface(surface, x, y)
        self.paint_with_alpha(alpha)

    def text(self, words, x, y, size, colour, font="Roboto Medium", bold=False, align=0.5, outline=None, width=2.4):
        """Draws text with its baseline at y; `align` 0 starts at x, 0.5 centers, 1 ends there."""
        weight = cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL
        self.select_font_face(font, cairo.FONT_SLANT_NORMAL, weight)
        self.set_font_size(size)
        start = round(x - self.text_extents(words).x_advance * align), round(y)
        if outline:
            self.move_to(*start)
            self.text_path(words)
            self.colour(outline)
            self.set_line_width(width)
            self.stroke()
        self.move_to(*start)
        self.colour(colour)
        self.show_text(words)
        self.new_path()

    @contextlib.contextmanager
    def moved(self, x=0.0, y=0.0, scale=1.0, turn=0.0, lines=None):
        """Moves, rotates and scales what is drawn within. Outlines keep their width, multiplied by `lines` if given."""
        before = self.line_scale
        self.save()
        self.translate(x, y)
        if turn:
            self.rotate(turn)
        if scale != 1.0:
            self.scale(scale, scale)
        self.line_scale = before / scale if lines is None else lines / scale
        yield self
        self.line_scale = before
        self.restore()

    @contextlib.contextmanager
    def clipped(self, outline):
        self.save()
        self.new_path()
        outline(self)
        self.clip()
        yield self
        self.restore()

    @contextlib.contextmanager
    def layer(self, alpha=1.0):
        """Draws on a separate layer, so that `erase` doesn't affect what is below."""
        self.push_group()
        yield self
        self.pop_group_to_source()
        self.paint_with_alpha(alpha)

    @contextlib.contextmanager
    def erasing(self):
        """Erases what the drawing within would cover."""
        self.push_group()
        yield self
        self.pop_group_to_source()
        self.set_operator(cairo.OPERATOR_DEST_OUT)
        self.paint()
        self.set_operator(cairo.OPERATOR_OVER)

    @contextlib.contextmanager
    def tinted(self, colour):
        """Multiplies what is drawn within by a colour, as the program does with hair."""
        self.push_group()
        yield self
        drawn = self.pop_group()
        self.push_group()
        self.set_source(drawn)
        self.paint()
        self.set_operator(cairo.OPERATOR_MULTIPLY)
        self.colour(colour)
        self.mask(drawn)
        self.pop_group_to_source()
        self.paint()

    def wash_out(self):
        """Turns all that is drawn to a darker grey."""
        self.save()
        self.set_operator(cairo.OPERATOR_HSL_SATURATION)
        self.colour("#808080")
        self.paint()
        self.set_operator(cairo.OPERATOR_ATOP)
        self.colour("#2A2622", 0.35)
        self.paint()
        self.restore()

    def wipe(self, colour):
        self.area(rectangle(0, 0, self.width, self.height), colour)
