"""The kinds of pictures that the tables may name."""
KINDS = {}


def kind(name):
    """Makes a function draw one kind of picture: (canvas, width, height, *words behind the kind in the table)."""

    def register(draw):
        KINDS[name] = draw
        return draw

    return register
