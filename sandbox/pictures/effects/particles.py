"""The white textures of rain and snow."""
from kinds import kind
from outlines import ellipse


@kind("particle")
def particle(c, width, height, shape):
    outline = ellipse(width / 2, height / 2, width / 2 - 2, height / 2 - 2)
    if shape == "ring":
        c.line(outline, "#FFFFFF", 2)
    else:
        c.area(outline, "#FFFFFF")
