"""A whole person: the layers in the order in which they hide each other."""
from people.body import draw_body, draw_shadow
from people.gear import carrying_pole, draw_sword, leaf_hat
from people.head import draw_hair
from people.skeleton import Joints, View, add

BLACK_HAIR = "#1E1C1A"


def layers(direction):
    """Back to front: the weapon lies below the body in the views from behind and from the left."""
    return ("sword", "body", "hair") if direction in (0, 5, 6, 7) else ("body", "hair", "sword")


def draw_layer(c, layer, direction, pose, look):
    view, joints = View(direction, pose.tipped), Joints(pose, look)
    if layer == "shadow":
        draw_shadow(c, View(direction), pose.tipped)
    elif layer == "body":
        draw_body(c, view, joints, look)
    elif layer == "hair":
        draw_hair(c, view, joints, look)
    elif layer == "sword":
        draw_sword(c, view, joints)


def draw_person(c, direction, pose, look, hair=BLACK_HAIR, sword=True, shadow=True):
    """Stands with the ground point at (0, 0)."""
    if shadow:
        draw_layer(c, "shadow", direction, pose, look)
    for layer in layers(direction):
        if layer == "hair":
            with c.tinted(hair):
                draw_layer(c, layer, direction, pose, look)
        elif layer != "sword" or sword:
            draw_layer(c, layer, direction, pose, look)
    view, joints = View(direction, pose.tipped), Joints(pose, look)
    if look.hat:
        leaf_hat(c, view, add(joints.head, (0, -0.8, 3.4)), look.hat, (0, -0.22, 1), look.hat * 0.60)
    if look.pole:
        carrying_pole(c, view, joints, front=True)
