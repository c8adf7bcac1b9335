"""A whole person: the layers in drawing order."""
from people.body import draw_body, draw_shadow
from people.gear import carrying_pole, leaf_hat
from people.head import draw_hair
from people.headwear import CAPS, draw_beard
from people.skeleton import Joints, View, add
from people.weapons import LEFT_HAND, RIGHT_HAND, draw_trail, draw_weapon


def layers(direction, weapon):
    """Back to front: a weapon lies below the body when its hand is on the far side."""
    behind = (0, 1, 2, 3) if weapon in LEFT_HAND else (0, 5, 6, 7)
    return (weapon, "body", "hair") if direction in behind else ("body", "hair", weapon)


def draw_layer(c, layer, direction, pose, look):
    """The layer is "shadow", "body", "hair" or the name of a weapon."""
    view, joints = View(direction, pose.tipped), Joints(pose, look)
    if layer == "shadow":
        draw_shadow(c, View(direction), pose.tipped)
    elif layer == "body":
        draw_body(c, view, joints, look)
    elif layer == "hair":
        draw_hair(c, view, joints, look)
    elif layer:
        draw_weapon(c, view, joints, layer)
        if pose.swing and layer in RIGHT_HAND:
            draw_trail(c, direction, pose, look)


def draw_person(c, direction, pose, look, shadow=True):
    """Stands with the ground point at (0, 0)."""
    view, joints = View(direction, pose.tipped), Joints(pose, look)
    if shadow:
        draw_layer(c, "shadow", direction, pose, look)
    for layer in layers(direction, look.holds):
        if layer != "hair":
            draw_layer(c, layer, direction, pose, look)
            continue
        with c.tinted(look.hair_color):
            draw_layer(c, layer, direction, pose, look)
        if look.beard:
            draw_beard(c, view, joints.head, look)
        if look.cap:
            CAPS[look.cap[0]](c, view, joints.head, look.cap[1])
    if look.hat:
        leaf_hat(c, view, add(joints.head, (0, -0.8, 3.4)), look.hat, (0, -0.22, 1), look.hat * 0.60)
    if look.pole:
        carrying_pole(c, view, joints, front=True)
