"""Where battles take place: scenes in layers, the seats of both sides, and what flies between them."""
import sys
from pathlib import Path

from table import rows, table

sys.path.append(str(Path(__file__).parent.parent / "art"))
from effects import BULLETS  # noqa: E402

# --- Scenes. The pictures are wider than the screen by 160 on each side, and higher where screens aren't wide; the fighters' middle is at 640.
# They repeat, for the widest screens and for those that a blow shakes.
LAYERS = [  # picture, its width and height, where its lower edge stands, its share of the camera's way, its order
    ("far", 1600, 880, -20, 0.8, -5000), ("middle", 1600, 400, 190, 0.5, -4000), ("ground", 1600, 470, -130, 0.0, -3000), ("near", 1600, 240, -130, -0.15, 2500)]


def scene(id, place, *effects, longer=0):
    """`effects`: names of scene effects, each with its x and y; strong devices alone show them. `longer`: the ground reaches so much further up."""
    layers = [{"sceneSprite": [{"loop": True, "position": [640, bottom + (longer if name in ("far", "middle") else 0), 0], "scale": [1, (height + longer) / height if name == "ground" else 1, 1], "atlasName": f"{place}_{name}", "spriteName": name, "orderInLayer": order}]} for name, _, height, bottom, _, order in LAYERS]
    layers[2]["scenePrefab"] = [{"position": [x, y, 0], "prefabName": name, "isProEffect": True, "ObjLayer": -2900} for name, x, y in effects]
    table("BackGroundData", backGroundData=[{
        "backGroundID": id, "layer": layers, "backGoroundMoveSpeed": [way for *_, way, _ in LAYERS], "sceneSize": [1280, 720], "orthographicSize": 360,
        "leftCenter": [400, 205, -140], "rightCenter": [880, 205, -140], "midCenter": [640, 205, -140]}])


for place in ("meadow", "ruins", "arena"):
    table("AtlasData", atlasData=[{"atlasName": f"{place}_{name}", "spriteData": [{"spriteName": name, "rect": [0, 0, width, height], "pivot": [0.5, 0]}]} for name, width, height, *_ in LAYERS])
scene(1, "meadow", ("fireflies", 640, 300))
scene(2, "ruins", ("embers", 640, 300))
scene(3, "meadow", longer=270)  # three lanes, one above the other
scene(10001, "meadow")  # tests and demonstrations
scene(200001, "ruins", ("embers", 640, 300))  # the secret area
scene(900001, "arena")  # players against players

# --- Seats. Those of the left side; the right one is its mirror.
SEATS = {
    1: {3: (440, 205, -140)},
    2: {3: (360, 205, -330), 4: (510, 205, 10)},
    3: {3: (300, 205, -440), 4: (410, 205, -200), 5: (520, 205, 50)},
    4: {3: (312, 205, -430), 4: (376, 205, -270), 5: (452, 205, -95), 6: (540, 205, 110)},
    1000: {1: (255, 205, 60), 3: (285, 205, -440), 4: (425, 205, -200), 5: (535, 205, 50), 6: (575, 205, 140)},  # no god beast: the leader stands on the ground
}
for count, seats in SEATS.items():
    row = {"actornum": count}
    for place, (x, y, z) in seats.items():
        row[f"position_{place}"], row[f"position_1{place}"] = [x, y, z], [1280 - x, y, z]
    table("ActorPositionData", ActorPositionList=[row])
# A boss in the middle of its people.
table("ActorPositionData", ActorPositionList=[{"actornum": 2001, "position_13": [795, 205, -430], "position_14": [950, 205, -150], "scale_14": 1.3, "position_15": [1056, 205, -330], "position_16": [648, 205, 60]}])

# --- What skills send on its way, as it is drawn.
table("BulletData", bulletList=[{"id": id, "prefabName": name, "prefabType": kind, "speed": speed, "CreateOnTarget": on_target, "hitTimes": blows}
                                for id, (name, _, kind, speed, on_target, blows) in BULLETS.items()])
table("EffectData", effectList=rows("effectID fileType path lifeTime posEnum", (1, 1, "Hit_Normal", 1.0, 2), (2, 1, "Hit_Magic", 1.0, 2)))
