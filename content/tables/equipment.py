"""Equipment: two suits of armour, a ring and an amulet. What pieces are worth, cost and become.

A kind has the id suit x 10 + part, its pieces 50000000 + kind x 100 + star x 10 + quality. Ring and amulet are kinds 1 and 2.
"""
from items import GOLD
from skills import effects, passive
from table import constant, numbered, table, text

words = numbered(3000000)
HIGHEST = constant("equip_max_level", 15, "of equipment")
for level, most in ((3, 2), (6, 3), (9, 3), (12, 4)):
    constant(f"equip_levelup_maxsubattr_{level}", most, "attributes that a piece can have at this level; beyond, one grows")

HEALTH, ATTACK, SPEED, DEFENCE, CRITICAL, CRITICAL_DAMAGE, EFFECTS, RESISTANCE = range(1, 9)
PERCENT, FLAT = 1, 2
ARMOUR, ACCESSORY = 1, 2
PARTS = range(1, 7)  # head, shoulder, coat, trousers, gloves, boots

# --- Suits.
passive(80201, "Under silver leaves", "bloom", "Whoever wears four silver leaves begins with tailwind.", "battlestart", "self buff:Tailwind", tags=("free", "help"))
for suit, name, kind, access, pieces, attribute, value, skill, about, short in (
        (1, "Lake watch ", "Lake watch", "The lake at night", 2, HEALTH, 12, 0, "Hit points rise by 12 %.", "Hit points +12 %"),
        (2, "Silver leaf ", "Silver leaf", "The silver forest", 4, ATTACK, 18, 8020101, "Attack rises by 18 %, and every battle begins with tailwind.", "Attack +18 %, tailwind")):
    table("EquipData", equipSuitList=[{
        "id": suit, "suittypedes": words(kind), "suitnamedes": words(name), "suiticon": str(100 + suit), "access": [words(access)], "suittype": suit - 1, "suitnum1": pieces, "suit1propertytype": attribute,
        "suit1addtype": PERCENT, "suit1_value": value, "suit1_skillid": skill, "suit1_skill_des": words(about), "suit1_skill_des_short": words(short)}])
    table("EquipData", equipMainList=[{"id": suit * 10 + part, "icon": str(suit * 10 + part), "equiptype": ARMOUR, "equippart": part, "suitid": suit} for part in PARTS])

# --- The amulet listens to Sylva alone, and better when she has awakened.
for talent, more in ((50101001, 15), (50101101, 30)):
    table("TalentData", TalentList=[{
        "id": talent, "talent_group_id": talent // 100, "talenttype": 1, "talentname_des": words("Leaf of the First Tree"), "talent_des": words(f"Silver arrow strikes for another {more} % attack."), "level": 1, "skillGroupId": 50101,
        **effects([f"target: damage:{more}"], [])}])
table("EquipData", equipMainList=[
    {"id": 1, "icon": "ring", "equiptype": ACCESSORY, "equippart": 1},
    {"id": 2, "icon": "amulet", "equiptype": ACCESSORY, "equippart": 1, "accessory_talentid": 50101001, "accessory_talentid_awake": 50101101, "accessory_unlockheroid": 501,
     "accessory_talentDes": words("Silver arrow strikes harder in Sylva's hands."), "accessory_heroname": 501001}])

kinds = [suit * 10 + part for suit in (1, 2) for part in PARTS] + [1, 2]
table("EquipData", equipCardList=[
    {"id": 50000000 + kind * 100 + star * 10 + quality, "equipmainid": kind, "star": star, "pos": kind % 10 if kind > 10 else 1, "suitid": kind // 10, "indexquality": quality, "level": 1, "quality": quality}
    for kind in kinds for star in range(1, 7) for quality in range(1, 5)])

# --- Main attributes: what they are worth by stars at level 1, and what each level adds to it.
for attribute, kind, worth, step in ((HEALTH, FLAT, 60, 0.22), (DEFENCE, FLAT, 9, 0.22), (HEALTH, PERCENT, 2, 0.2), (DEFENCE, PERCENT, 2, 0.2), (ATTACK, FLAT, 12, 0.22), (SPEED, FLAT, 2, 0.15), (ATTACK, PERCENT, 2, 0.2)):
    table("EquipData", equipMainAttrList=[
        {"id": attribute * 1000 + kind * 100 + level, "propertytype": attribute, "addtype": kind, "level": level, **{f"star{star}": round(worth * (1 + star) / 2 * (1 + step * (level - 1))) for star in range(1, 7)}}
        for level in range(1, HIGHEST + 1)])

for id, (name, attribute, kind, value) in enumerate((("Tough ", HEALTH, PERCENT, 4), ("Sharp ", ATTACK, PERCENT, 4), ("Hasty ", SPEED, FLAT, 3), ("Thick ", DEFENCE, PERCENT, 4), ("Lucky ", CRITICAL, PERCENT, 3), ("Stubborn ", RESISTANCE, PERCENT, 4)), 1):
    table("EquipData", equipAffixAttrList=[{"id": id, "groupid": 1, "propertytype": attribute, "addtype": kind, "value": value, "weight": 10, "namedes": words(name)}])

# --- Levels. Pieces are fed with others or with material; what was put in comes back in part.
table("EquipData", equipLevelUpConfigList=[
    {"id": level, **{f"star{star}": (40 + 30 * level) * (1 + star) // 2 if level < HIGHEST else 0 for star in range(1, 7)}} for level in range(1, HIGHEST + 1)])
slots = [(ARMOUR, part) for part in range(1, 7)] + [(ACCESSORY, 1)]
table("EquipData", equipLevelUpCostList=[
    {"id": kind * 100000 + part * 10000 + star * 100 + level, "star": star, "level": level, "equiptype": kind, "equippart": part, "costid": GOLD, "costnum": 60 * star + 25 * level, "sellid": GOLD,
     "sellnum": 150 * star + 40 * star * (level - 1), "dischargecostid": GOLD, "dischargecostnum": 100 * star, "rate": max(20, 100 - 6 * level), "exp": 20 * star + 12 * star * (level - 1)}
    for kind, part in slots for star in range(1, 7) for level in range(1, HIGHEST + 1)])
table("EquipData", equipLevelUpCostList=[
    {"id": 52000000 + tier, "star": 0, "level": 0, "equiptype": 9, "equippart": tier, "costid": GOLD, "costnum": 30 * 3 ** tier, "exp": 50 * 4 ** tier} for tier in range(3)])
