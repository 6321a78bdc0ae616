"""How heroes awaken, and what it takes."""
from items import GOLD
from table import constant, numbered, table

words = numbered(3500000)
PERCENT, FLAT = 1, 2
HEALTH, ATTACK, SPEED, DEFENCE, CRITICAL = range(1, 6)
SUN, MOON = 42000010, 42000020  # materials: + 1 to 3 for the tiers

STEPS = ((HEALTH, PERCENT, 4), (ATTACK, PERCENT, 4), (DEFENCE, PERCENT, 5), (SPEED, FLAT, 3), (CRITICAL, PERCENT, 5), (ATTACK, PERCENT, 8))


def awakening(id, first, second, **skill):
    """Six steps; the last one changes the hero. `first` and `second` are the groups of materials."""
    steps = [id * 100 + part for part in range(1, 7)]
    table("HeroAwakeDatas", heroAwakeList=[{"id": id, "awakeproperty": words("Every attribute rises."), "partList": steps, **skill}])
    for part, (step, (attribute, kind, value)) in enumerate(zip(steps, STEPS), 1):
        tier = (part + 1) // 2
        table("HeroAwakeDatas", heroAwakeContentList=[{
            "id": step, "heroid": id, "part": part, "propertytype": attribute, "addtype": kind, "value": value, "gold": 2000 * part, "awakematerial_1": first + tier, "awakematerialnum_1": 4 + 2 * (part % 2),
            **({"awakematerial_2": second + tier, "awakematerialnum_2": 2 + part % 2} if part > 2 else {})}])


awakening(5011, SUN, MOON, addskin=43005011, newskill=1, awakeskill=5011401)
awakening(6011, MOON, SUN, addskin=43006011, isskillup=1, beforeawakeskill=6010201, awakeskill=6011201)

# Five of a tier make one of the next; taken apart, it gives four. The lowest tier can't be made, the highest isn't left over.
constant("heroawake_material", (1, 2), "the groups of materials, as they are listed")
for group, base in ((1, SUN), (2, MOON)):
    for place, (kind, target, source, needs, gives) in enumerate(((0, 1, 0, 0, 0), (0, 2, 1, 5, 1), (0, 3, 2, 5, 1), (1, 3, 0, 0, 0), (1, 2, 3, 1, 4), (1, 1, 2, 1, 4)), 1):
        table("HeroAwakeDatas", heroAwakeMaterialList=[{
            "id": group * 10 + place, "type": kind, "compmaterial": base + source if source else 0, "compmaterialNum": needs, "targetmaterial": base + target if source else 0, "targetmaterialnum": gives, "paynum": 500 * source,
            "groupid": group, "itemid": base + target}])
