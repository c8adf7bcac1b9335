"""What people wear. A new townsperson is one line here, and his number in the last line of sandbox/data/tables/models.txt."""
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
    plates: typing.Optional[Tones] = None  # of armor
    cap: typing.Optional[tuple] = None  # a kind of headwear.py and its tones
    beard: float = 0  # its length
    hair_color: str = "#1E1C1A"
    holds: typing.Optional[str] = None  # a weapon or tool of weapons.py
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

IRON, GOLD = Tones("#8A929C", "#5A616C", "#C4CCD4"), Tones("#E3B65A", "#A97A2C", "#F6DE9C")
BLACK = Tones("#3A3438", "#241F24", "#5E565C")
LEATHER_ARMOR = Look(coat=CLOTH["ochre"], plates=Tones("#7A4A2C", "#4F2E1C", "#A8744A"), trim="#E3B65A")
DRAGON_ARMOR = Look(coat=Tones("#24607A", "#173F52", "#4E93AC"), plates=Tones("#4FB59A", "#2A7A66", "#A6E8CF"),
                    trim="#F6DE9C", sash=GOLD, band=GOLD, cuffs=GOLD, trousers=CLOTH["slate"], boots=BLACK)
FESTIVE = Look(coat=Tones("#C8402E", "#8A2419", "#EC7A5E"), trim="#F6DE9C", sash=GOLD, band=GOLD, cuffs=GOLD)
BANDIT = Look(coat=BLACK, trim="#8C3B34", trousers=CLOTH["slate"], hair="tail", beard=4, holds="saber", shoulder=9.6,
              skirt=CARRIER.skirt)

ROBE = ((7.5, 6.7, 4.8), (2, 8.4, 6.8), (-8, 9.8, 7.8), (-26, 11.4, 9.0))
WHITE_HAIR, GRAY_HAIR = "#E8E4DC", "#9A958E"


def scholar(cloth, **more):
    return Look(**{"coat": CLOTH[cloth], "skirt": ROBE, "band": None, "hair": "short", "cuffs": CLOTH["cream"], **more})


def worker(cloth, **more):
    return dataclasses.replace(HOST, **{"coat": CLOTH[cloth], "hair": "short", **more})


def woman(cloth, **more):
    return dataclasses.replace(LADY, coat=CLOTH[cloth], **more)


# By their picture numbers in sandbox/data/tables/npcs.txt.
TOWNSPEOPLE = {
    31: scholar("brown", hair_color=WHITE_HAIR, beard=13, cap=("turban", BLACK), holds="cane", sash=CLOTH["ochre"]),
    32: worker("slate", band=SCARLET, beard=3, holds="hammer", shoulder=10.2),
    33: woman("jade", hair="bun", sash=CLOTH["cream"]),
    34: CARRIER,
    35: scholar("ochre", cap=("turban", CLOTH["brown"]), beard=5, sash=CLOTH["brown"]),
    36: worker("blue", hat=11.5, sash=SCARLET),
    37: woman("cream", hair="bun", cap=("turban", CLOTH["red"]), sash=SCARLET, trim="#C0492F"),
    38: woman("plum", hair="loops", sash=GOLD, holds="fan"),
    39: woman("rose", hair="long", hair_color="#7A3F2B"),
    40: worker("green", hat=12.8, holds="cane"),
    41: scholar("blue", cap=("official", BLACK), sash=GOLD, beard=6),
    42: scholar("plum", hair="knot", hair_color=GRAY_HAIR, beard=11, holds="staff"),
    43: scholar("red", cap=("official", BLACK), sash=CLOTH["jade"], trim="#F6DE9C", beard=7),
    44: Look(coat=CLOTH["red"], plates=GOLD, cap=("helmet", GOLD), hair="short", band=None, beard=6, holds="spear",
             boots=BLACK, sash=BLACK, shoulder=10),
    45: scholar("cream", hair="knot", hair_color=WHITE_HAIR, beard=15, sash=CLOTH["ochre"], trim="#B98A45"),
    46: Look(coat=CLOTH["cream"], trim="#3A3438", sash=BLACK, trousers=BLACK, hair_color=GRAY_HAIR, holds="sword"),
    47: worker("green", plates=LEATHER_ARMOR.plates, hair="tail", band=CLOTH["ochre"], holds="bow"),
    48: worker("ochre", hat=12.8, beard=4, sash=CLOTH["green"]),
    49: worker("cream", hair="knot", band=CLOTH["blue"], holds="cane"),
    50: woman("green", hair="long", hat=11.5, sash=CLOTH["ochre"]),
    51: worker("brown", cap=("turban", CLOTH["slate"]), beard=5, holds="hammer", shoulder=10.2),
}
GUARD = Look(coat=CLOTH["blue"], plates=IRON, cap=("helmet", IRON), hair="short", band=None, holds="spear")
