"""The kinds of pictures that the tables may name."""
KINDS = {}
STATES = {}  # the frames of a kind when it is drawn as a sprite


def kind(name, states=()):
    """Registers a function for one kind of picture: (canvas, width, height, *words after the kind in the table).

    A sprite has one frame for each of `states`, which is added to the words.
    """

    def register(draw):
        if name in KINDS:
            raise SystemExit(f"two kinds of pictures are called {name}")
        KINDS[name] = draw
        if states:
            STATES[name] = states
        return draw

    return register
