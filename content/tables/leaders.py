"""Leaders: what opens them, their weapons and the talents in them, their points and skills."""
from heroes import units
from skills import TALENT_LEVELS, groups
from table import numbered, rows, table, text

words = numbered(3300000)
HIGHEST = 10  # of a weapon
text("LEADER_UNLOCK_LEVEL", "Joins you at level {0}")
text("LEADER_UNLOCK_STAGE", "Joins you after {0}")

table("LeaderMainData", LeaderExpList=[{"id": level, "exp": 60 + 70 * level + 12 * level * level if level < 20 else 0} for level in range(1, 21)])


def leader(id, weapon, weapon_name, second, unlock_level=0, unlock_scene=0, prompt=""):
    """`second`: the attribute besides attack that the weapon raises most."""
    figure, fabao = units[id]["Icon"], id // 10
    open_skills = [(id * 10 + slot) * 100 + 1 for slot in (1, 2, 3)]
    table("LeaderMainData", LeaderMainList=[{
        "id": id, "unlockscene": unlock_scene, "unlocklevel": unlock_level, "unlockprompt": prompt, "maxskill": 4, "fabaoid": fabao, "fabaoname": words(weapon_name), "fabaospine": weapon, "fabaopic": weapon,
        "fabaomaxlevel": HIGHEST, "fabaotalentnum": 6, "defaultskillid": open_skills[0], "defaultskillid2": open_skills[1], "defaultskillid3": open_skills[2], "whetherOpen": 1, "talentpic": f"talents_{figure}"}])
    for level in range(1, HIGHEST + 1):
        row = {"id": fabao * 10000 + level, "fabaoid": fabao, "level": level, "exp": 100 * level * level if level < HIGHEST else 0, "hp": 40 * level, "atk": 9 * level, "def": 6 * level}
        row[second] = {"speed": level, "hp": 110 * level, "exceptionrate": 2 * level}[second]
        table("LeaderMainData", LeaderFabaoPropertyList=[row])

    # A small tree: the first node is open, its neighbours follow, and what they lead to. 3, 4 and 6 make a skill stronger, so
    # it begins at level 1 without them; 2 brings one.
    links = {1: (2, 4), 2: (1, 3, 6), 3: (2,), 4: (1, 5), 5: (4,), 6: (2,)}
    icons = {1: "slash", 2: "sunlight", 3: "blessing", 4: "haste", 5: "guard", 6: "whirl"}
    for node, neighbours in links.items():
        number = 6200000 + (fabao - 101) * 1000 + node * 10  # name and words, as the talents have them
        table("LeaderMainData", LeaderFabaoTalentList=[{
            "id": id * 100 + node, "talentname_des": number, "talentdes": number + 1, "talenticon": icons[node], "leaderid": id, "talent_group_id": id * 100 + node, "isstart": int(node == 1), "basecost": 20 + 15 * node,
            "maxpoint": TALENT_LEVELS.get(node, 3), **{f"link{place}": id * 100 + other for place, other in enumerate(neighbours, 1)}, "unlocklv": 1, "isstrength": int(node in (3, 4, 6))}])

    # Skills come with the player's level, the fifth with a talent.
    for place, (slot, level) in enumerate(((1, 1), (2, 1), (3, 2), (4, 5)), 1):
        table("LeaderMainData", LeaderSkillUnlockList=[{
            "id": id * 10 + place, "leaderid": id, "skillid": (id * 10 + slot) * 100 + 1, "skilltype": groups[id * 10 + slot], "unlocklevel": level, "enhancedtalent": {2: [id * 100 + 4], 3: [id * 100 + 3]}.get(slot, [])}])
    table("LeaderMainData", LeaderSkillUnlockList=[{"id": id * 10 + 5, "leaderid": id, "skillid": (id * 10 + 11) * 100 + 1, "unlocklevel": 1, "unlocktalentgroupid": id * 100 + 2, "enhancedtalent": [id * 100 + 6]}])

    table("LeaderMainData", LeaderPropertyAdjustList=rows(
        "id propertyopenlevel hpplus maxhppoint atkplus maxatkpoint speedup maxspeedup speeddown speeddownadd maxspeeddown defplus maxdefpoint crirateplus maxcriratepoint cridamageplus maxcridamagepoint",
        (id, 3, 60, 10, 8, 10, 2, 5, 2, 12, 5, 7, 10, 1, 5, 0, 0)))


leader(1010, "weapon_mira", "Lantern blade", "speed")
leader(1020, "weapon_toren", "The short oar", "hp")
leader(1030, "weapon_orin", "Star staff", "exceptionrate", unlock_level=8, prompt="LEADER_UNLOCK_LEVEL")

table("LeaderMainData", LeaderFabaoSacrificeList=[
    {"id": star * 10 + quality, "star": star, "quality": quality, "exppoint": 15 * star * (quality + 1), "skillpoint": 3 * star * quality} for star in range(1, 7) for quality in range(1, 5)])
table("LeaderMainData", LeaderFabaoTalentCostList=rows("id minitime maxtime cost", (1, 0, 5, 2), (2, 6, 11, 4), (3, 12, 99, 6)))
