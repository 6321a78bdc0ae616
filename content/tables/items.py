"""What an item's id means, money and materials, what may be bought at once, boxes of rewards, portraits."""
from heroes import BEAST, HERO, SR, units
from table import numbered, rows, table

# An id tells its kind: millions. 41 is asked for by number.
KINDS = [kind for kind in range(10, 27)] + [30, *range(40, 47), 50, 52, *range(60, 66), 70]
table("ConstantData", ItemIdConfiglist=[{"id": kind, "type": kind, "idMin": kind * 1000000, "idMax": kind * 1000000 + 999999} for kind in KINDS])

STAMINA, MOONSTONE, RUBY, GOLD, LIGHT, SPIRIT, FASHION_COIN = (kind * 1000000 for kind in (12, 13, 14, 15, 16, 23, 25))
TICKET, GREAT_TICKET, HORN, HOURGLASS, ARENA_TICKET, TRACE_TICKET, GREAT_KEY, FESTIVAL_TICKET = 20000001, 20000002, 30000001, 30000003, 30000004, 30000005, 30000009, 30000010

words = numbered(2000000)

# --- Money. Kind, icon, quality, name, words, where it comes from.
table("MaterialData", currencylist=[
    {"id": kind * 1000000, "currencyName": words(name), "currencyDes": words(about), "icon": icon, "colorQuality": quality, "access": [words(line) for line in access.split(" / ")], "max": 9999 if kind == 12 else 999999999}
    for kind, icon, quality, name, about, access in (
        (15, "gold", 1, "Gold", "Coins of the realm, for almost everything.", "Battles and tasks"),
        (13, "diamond", 4, "Moonstones", "Rare and bright; the summoning circle asks for them.", "Tasks and the story"),
        (14, "ruby", 5, "Sunstones", "Fell from somewhere. Merchants accept them with a bow.", "Tasks / The merchants from the harbour"),
        (12, "stamina", 1, "Stamina", "What a day of adventures takes.", "Comes back by itself"),
        (10, "leader_exp", 2, "Leader's experience", "Makes a leader's day longer.", "Battles and tasks"),
        (11, "exp", 2, "Experience", "Brings you to the next level.", "Battles and tasks"),
        (16, "light", 3, "Leader's light", "Opens the talents of a leader's weapon.", "Giving up equipment"),
        (17, "tower_coin", 3, "Tower coin", "Has a tower on both sides, as somebody was afraid to lose.", "The endless tower"),
        (18, "activity_coin", 2, "Activity", "Enough of it opens the day's chests.", "Daily tasks"),
        (19, "arena_coin", 3, "Arena coin", "Slightly dented.", "The arena"),
        (21, "secret_coin", 3, "Island shell", "The islands count in shells, and they count well.", "The secret islands"),
        (22, "friendship", 2, "Friendship", "Grows when it is given away.", "Friends"),
        (23, "beast_exp", 3, "Beast's breath", "God beasts grow by it.", "Battles with a god beast"),
        (24, "pvp_coin", 4, "Medal of honour", "For a fair fight, won or lost.", "Matches"),
        (25, "fashion_coin", 4, "Silver thread", "Tailors prefer it to gold.", "Costumes that you have already"),
        (26, "guild_coin", 3, "Guild seal", "Warm wax, a little crooked.", "Your guild"))])


def material(id, name, about, quality, access, icon="", highest=9999, **columns):
    table("MaterialData", materiallist=[{"id": id, "materialName": words(name), "materialDes": words(about), "maxvalue": highest, "colorQuality": quality,
                                         "access": [words(line) for line in access.split(" / ")], "max": highest, "icon": icon or str(id), **columns}])


# --- Tickets.
material(TICKET, "Summoning ticket", "Calls one hero. Says 'please' on the back.", 3, "Tasks / The shop")
material(GREAT_TICKET, "Golden summoning ticket", "Calls one hero from the golden circle.", 5, "The shop")
material(HORN, "Horn", "The whole realm hears what you say, whether it wants to or not.", 2, "The shop")
material(HOURGLASS, "Hourglass", "The expedition begins anew, and nobody remembers but you.", 4, "The expedition", highest=99)
material(ARENA_TICKET, "Arena ticket", "One seat, one fight.", 2, "Comes every day / The shop", highest=99)
material(TRACE_TICKET, "Warm trace", "Leads to where a god has just been.", 3, "Comes every day", highest=99)
material(GREAT_KEY, "Key of awakening", "Opens a trial that is closed today.", 3, "The shop", highest=99)
material(FESTIVAL_TICKET, "Festival ticket", "Admits one team. Confetti included.", 2, "Comes every day / The shop", highest=10)

# --- What awakens heroes: three tiers of each. The name up to the dash is the group's.
for group, name, about, access in ((42000010, "Sun splinter", "Warm to the touch", "Trials of dawn and noon"), (42000020, "Moon flower", "Closes when somebody speaks", "Trials of dusk and midnight")):
    for tier, grade in enumerate(("small", "bright", "whole"), 1):
        material(group + tier, f"{name} - {grade}", f"{about}. Heroes awaken by it.", tier + 1, access)

# --- What god beasts eat, and what equipment is fed with.
for tier, (name, about, access) in enumerate((("Spirit drop", "A very small breath of something very large.", "The lake at night / Trials"), ("Spirit flame", "Five drops that got along.", "The expedition / The search for the gods"),
                                              ("Spirit orb", "Hums when a god beast is near.", "The expedition / The search for the gods")), 1):
    material(46001000 + tier, name, about, tier + 1, access)
for tier, (name, about, access) in enumerate((("Whetstone", "Gives a piece of equipment a little experience.", "Battles / The shop"), ("Silver bar", "Gives a piece of equipment experience.", "Trials / The shop"), ("Gold bars", "Give a piece of equipment much experience.", "Trials"))):
    material(52000000 + tier, name, about, tier + 2, access)

# --- Pieces of heroes.
remembered = {id: row for id, row in units.items() if row["heroType"] == HERO and id % 10 == 0 and "specialHerotype" not in row}
for id, row in remembered.items():
    name = row["Icon"].capitalize()
    material(41000000 + id, f"Memory of {name}", f"Enough of them, and {name} remembers the way to you.", row["colorQuality"] - 1, "The traveller" if row["colorQuality"] <= SR else "The shop for medals of honour", icon=row["Icon"], picture=row["Icon"], heroid=id)

# --- Where the player is led when something is short: 2 opens a shop, others the quick purchase.
table("MaterialData", materialBuyList=rows(
    "id buyEntrance param entranceConfirm isgoods", (STAMINA, 0, 0, 0, 0), (GOLD, 0, 0, 0, 0), (TICKET, 0, 0, 0, 0), (GREAT_TICKET, 2, 101, 1, 0), (ARENA_TICKET, 0, 0, 0, 0),
    (GREAT_KEY, 0, 0, 0, 0), (FESTIVAL_TICKET, 0, 0, 0, 0), (MOONSTONE, 2, 402, 1, 0), (RUBY, 2, 401, 1, 0), (43, 2, 201, 0, 1)))
table("StaminaData", StaminaDataList=[{"id": level, "maxstamina": 60 + 2 * level, "buystamina": 50} for level in range(1, 21)])
bands = ((STAMINA, 50, (50, 100, 150), 2, 6), (GOLD, 20000, (30, 50, 80), 3, 0), (TICKET, 1, (150,), 99, 5), (ARENA_TICKET, 1, (40, 60), 2, 4), (GREAT_KEY, 1, (60,), 99, 2), (FESTIVAL_TICKET, 1, (30, 60), 2, 4))
number = 0
for item, amount, prices, width, limit in bands:  # what one purchase brings, and how often each price counts
    for place, price in enumerate(prices):
        number += 1
        last = limit or 9999  # whoever has reached the limit still sees it
        table("StaminaData", StaminaBuyList=[{
            "id": number, "materialid": item, "min": place * width, "max": last if place == len(prices) - 1 else (place + 1) * width - 1, "currency": MOONSTONE, "price": price, "manual_add": amount, "buylimit": limit}])

# --- Boxes: what levels, tasks, mails and shops give. They show all that they hold.
SOUP, SUPPER = 40003920, 40003930


def box(id, name, icon, quality, *items, about="It rattles."):
    row = {"id": id, "name": words(name), "description": words(about), "Icon": icon, "colorQuality": quality, "access": [words("Rewards")]}
    for number, (item, count) in enumerate(items, 1):
        row[f"showItem{number}"], row[f"showNum{number}"] = item, count
    table("DropData", dropBoxlist=[row])


box(60000001, "Wooden box", "box_wood", 2, (MOONSTONE, 10), (GOLD, 1000), about="For doing something for the first time.")
box(60000002, "What they left", "box_wood", 1, (52000000, 2), (46001001, 2), (42000011, 1))
box(60000003, "A lord's purse", "box_silver", 3, (50001121, 1), (46001001, 5), (42000021, 2), about="It was heavier before he ran.")
box(60000004, "Chest on the way", "box_blue", 3, (TICKET, 1), (GOLD, 3000), about="Somebody put it there for whoever comes this far.")
box(60000005, "Box of stars", "box_gold", 4, (MOONSTONE, 50), (GOLD, 5000), (SOUP, 1), about="For a chapter full of stars.")
box(60000006, "Box of everything", "box_red", 5, (GOLD, 10000), (MOONSTONE, 100), (TICKET, 2), (42000011, 5), (42000021, 5), (46001001, 10), (52000001, 3), (HORN, 1), (SUPPER, 1), (41005010, 10), about="The shopkeeper sat on it to close it.")
box(60000007, "Sylva's letter", "box_hero", 4, (40005010, 1), about="An arrow, and a note: 'I'm at the door.'")
box(60000008, "A soldier's kit", "box_equip", 3, *[(50001032 + part * 100, 1) for part in range(1, 7)], about="Everything but the soldier.")
box(60000011, "Three horns", "box_wood", 2, (HORN, 3))
box(60000012, "Old Tide's wake", "box_gold", 5, (MOONSTONE, 10), (GOLD, 1000), (45002030, 1), about="Something very old has woken up.")
box(60000013, "Crown", "frame", 6, (65000006, 1), about="Nobody asks where it comes from.")
box(60000009, "Bag of gold", "box_wood", 2, (GOLD, 20000))
box(60000010, "Smith's box", "box_equip", 3, (52000000, 10), (52000001, 3))
box(61000001, "Drops for a god beast", "box_violet", 3, (46001001, 20), (46001002, 2))
box(61000002, "Splinters of the sun", "box_gold", 3, (42000011, 10), (42000012, 2))
box(61000003, "Moon bouquet", "box_violet", 3, (42000021, 10), (42000022, 2))
box(61000004, "Three tickets", "box_blue", 3, (TICKET, 3))
box(61000005, "Golden ticket", "box_gold", 5, (GREAT_TICKET, 1))
box(61000006, "Splinters of the sun", "box_gold", 4, (42000012, 3), (42000013, 1))
box(61000007, "Moon bouquet", "box_violet", 4, (42000022, 3), (42000023, 1))
box(62000001, "Tower chest", "box_silver", 3, (17000000, 300), (52000001, 2))
box(62000002, "Great tower chest", "box_gold", 4, (17000000, 800), (50002142, 1), (65000005, 1))
box(62000005, "The builder's chest", "box_gold", 4, (50002142, 1), (52000002, 2), (46001003, 1), about="He forgot it on the stairs.")
box(62000003, "Island chest", "box_red", 4, (21000000, 200), (42000012, 2), (42000022, 2))
box(62000004, "Arena chest", "box_silver", 3, (19000000, 100), (GOLD, 5000))
box(63000001, "Wrapped equipment", "box_equip", 3, about="A piece of equipment, and nobody knows which.")

# --- What makes battles pay more. 1 ends at an hour of the day, 2 after some seconds, 3 after some battles.
table("DropBuffData", DropBuffConfigList=rows(
    "id name des pic gameplaytype type parameter dislodgetype dislodgeparameter pic2",
    (70000001, words("Golden evening"), words("Battles bring half as much gold again."), "more_gold", [], 1, 1.5, 1, 0, ""),
    (70000002, words("Lessons"), words("Heroes learn twice as much for an hour."), "more_exp", [1], 2, 2.0, 2, 3600, ""),
    (70000003, words("Lucky pocket"), words("The next ten battles leave more behind."), "more_items", [1, 2, 3], 3, 2.0, 3, 10, "")))

# --- Portraits of everybody who can join, and who brings his own, and six frames. Whoever has one gets money for another.
table("PlayerHeadData", playerHeadList=[
    {"id": 64000000 + id, "initial": int(id == 1010), "icon": row["Icon"], "name": words(f"{row['Icon'].capitalize()}'s portrait"), "describe": words("Painted in one evening, by candlelight. Whoever joins you brings his own."),
     "convert": GOLD, "number": 5000, "propicon": "portrait", "propquality": 2}
    for id, row in units.items() if row["heroType"] <= BEAST and id % 10 == 0 and "specialHerotype" not in row])
table("PlayerHeadData", playerFrameList=[
    {"id": 65000000 + number, "initial": int(number == 1), "icon": f"frame_{number}", "name": words(name), "describe": words(about), "convert": MOONSTONE, "number": 20 * number, "propicon": "frame", "propquality": min(6, number + 1)}
    for number, (name, about) in enumerate((("Plain frame", "Wood from the quay."), ("Lantern frame", "For those who light one. Comes when you reach level 5."), ("Silver leaf", "From the other shore. Waits at the end of the journey under the trees."), ("Frame of the watch", "Nine seats, one frame. Comes when you reach level 10."),
                                            ("Moon frame", "Shines a little when it is full. Lies on the tower's tenth stage."), ("Crown", "Nobody asks where it comes from. Matches bring the medals for it.")), 1)])
