"""The kinds of pictures that the tables may name."""
KINDS = {}


def kind(name):
    """Registers a function for one kind of picture: (canvas, width, height, *words after the kind in the table)."""

    def register(draw):
        KINDS[name] = draw
        return draw

    return register
