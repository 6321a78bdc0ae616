"""The arena: its grades, what they and a series' boxes bring, and the coaches."""
from table import table, text

GOLD, MOONSTONE, COIN = 15000000, 13000000, 19000000

# --- Grades: where each begins, and what a win and a defeat do to the score.
for number, (name, first, win, lose) in enumerate((("Straw fighter", 0, 20, 5), ("Gate fighter", 100, 20, 10), ("Sand runner", 250, 20, 10), ("Ring captain", 450, 18, 12), ("Darling of the crowd", 700, 16, 14), ("Champion of the ring", 1000, 15, 15)), 1):
    letter = 7100 + number
    last = (99, 249, 449, 699, 999, 999999)[number - 1]
    table("DropData", dropBoxlist=[{"id": 60000000 + letter, "name": text(7000110, "Prize of the arena"), "description": text(7000111, "What your grade is worth."), "Icon": "box_gold", "colorQuality": 4,
                                    "showItem1": COIN, "showNum1": 40 * number, "showItem2": GOLD, "showNum2": 2000 * number, "showItem3": MOONSTONE, "showNum3": 10 * number}])
    table("MailData", mailList=[{"id": letter, "title": "The arena pays", "content": f"{name}: this is for you, until next time.", "validtime": 2592000, "dropboxid": 60000000 + letter}])
    table("PVCClassData", PVCClassList=[{"id": number, "classname": text(5000740 + number, name), "classstart": first, "classend": last, "scorewin": win, "scorelose": lose, "valid": 1,
                                         "classreward": letter, "classicon": f"grade_{number}", "resetclass": max(1, number - 1), "resetpoint": first}])

# --- One box for each win of a series.
for number, items in enumerate((((COIN, 30), (GOLD, 2000)), ((COIN, 50), (46001001, 5)), ((MOONSTONE, 30), (COIN, 80), (GOLD, 5000))), 1):
    box = {"id": 60007200 + number, "name": text(7000120 + number, ("One win", "Two wins", "Three wins")[number - 1]), "description": text(7000124, "From the crowd."), "Icon": ("box_wood", "box_silver", "box_gold")[number - 1], "colorQuality": 2 + number}
    for place, (item, count) in enumerate(items, 1):
        box[f"showItem{place}"], box[f"showNum{place}"] = item, count
    table("DropData", dropBoxlist=[box])

# --- Coaches: each has three stages. The server also reads their names and portraits.
table("PVCTrainData", PVCTrainList=[
    {"id": number, "npcname": text(5000750 + number, name), "npchead": head, "coach": name, "portrait": 64000000 + unit, "unlock": level, "npccd": 1800 * number, "npcreward": COIN, "npcreward_qty": 15 * number,
     "npcreward2": second, "npcreward_qty2": quantity, "PVCTrainCellData": [{"npcleve": level + stage * 5, "battleList": [100 + number], "dropid": 0} for stage in range(3)]}
    for number, (name, head, unit, level, second, quantity) in enumerate((("Old Brom", "brom", 3010, 1, GOLD, 1000), ("Lyra of the ring", "lyra", 6010, 5, 46001001, 5), ("The one in black", "kael", 7010, 10, 0, 0)), 1)])
