"""What people wear. A new townsman is a few lines here."""
import dataclasses
import typing

from canvas import Tones

CLOTH = {
    "blue": Tones("#3E6C86", "#2A4A62", "#6C9BB0"), "red": Tones("#8C3B34", "#612622", "#B5625A"),
    "rose": Tones("#C9788A", "#94505F", "#E6A7B0"), "green": Tones("#5E7F58", "#41603F", "#86A87C"),
    "brown": Tones("#8A6A4A", "#604630", "#AD8C66"), "plum": Tones("#7A5580", "#553A5C", "#A27DA8"),
    "ochre": Tones("#B98A45", "#86602C", "#DDB476"), "jade": Tones("#3D8064", "#24543F", "#7CBB9C"),
    "cream": Tones("#E2D6B8", "#B5A684", "#F8F0DA"), "slate": Tones("#5A5F6E", "#3D414E", "#858B9B"),
}
SCARLET = Tones("#C0492F", "#8A2F20")


@dataclasses.dataclass(frozen=True)
class Look:
    # Measures in pixels for a figure 80 high.
    hip: float = 3.6
    thigh: float = 17
    shin: float = 16
    shoulder: float = 9.0
    neck: float = 23.8
    head: float = 7.9
    # Flat rings of the coat: height over the pelvis, half width, half depth.
    chest: tuple = ((23.5, 3.4, 3.0), (22, 7.6, 4.2), (19.5, 9.6, 5.0), (13.5, 8.6, 5.4), (7, 6.7, 4.8))
    skirt: tuple = ((7.5, 6.7, 4.8), (2, 8.2, 6.6), (-5, 9.4, 7.4), (-12, 10.8, 8.2))
    coat: Tones = CLOTH["blue"]
    trim: str = "#E9DDBB"
    sash: Tones = SCARLET
    trousers: Tones = Tones("#E2D6B8", "#B5A684")
    boots: Tones = Tones("#5B3D2C", "#3C271D")
    cuffs: Tones = Tones("#5B3D2C", "#3C271D")
    skin: Tones = Tones("#F0C79C", "#CF9A70", "#FBE0BE")
    band: typing.Optional[Tones] = SCARLET  # round the forehead
    gentle: bool = False  # higher brows, lashes
    hair: str = "knot"
    hat_on_back: bool = False
    hat: float = 0  # radius of a leaf hat on the head
    pole: bool = False  # with two baskets, over the right shoulder

    def with_hair(self, style):
        return dataclasses.replace(self, hair=style)


HERO = Look(hat_on_back=True)
LADY = Look(
    gentle=True, hair="long", band=None, coat=CLOTH["rose"], trim="#FBEFD6", sash=Tones("#4F8A6C", "#33604A"),
    trousers=Tones("#F4EBD6", "#C4B598"), boots=Tones("#8A4A52", "#5E3038"), cuffs=Tones("#FBEFD6", "#C9B48E"),
    shoulder=7.8, chest=((23.5, 3.0, 2.8), (22, 6.4, 3.8), (19.5, 8.2, 4.8), (13.5, 7.2, 5.4), (8, 5.5, 4.2)),
    skirt=((8.5, 5.5, 4.2), (2, 7.9, 6.6), (-6, 9.2, 7.6), (-20, 10.8, 8.6)))
CARRIER = Look(
    hair="short", band=None, hat=12.8, pole=True, coat=CLOTH["brown"], trim="#6A4E36",
    sash=Tones("#6A4E36", "#4A3424"), trousers=Tones("#5A4A44", "#3C302C"), boots=Tones("#E0B488", "#B58058"),
    cuffs=Tones("#F0C79C", "#CF9A70"), skirt=((7.5, 6.7, 4.8), (2, 8.2, 6.6), (-5, 9.2, 7.4)))
HOST = dataclasses.replace(CARRIER, pole=False, hat=0, hair="knot", coat=CLOTH["green"])
