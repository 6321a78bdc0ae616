"""Heroes made of heroes, advice on how to play them, and who they are when nobody fights."""
from heroes import heroes
from items import GOLD, MOONSTONE
from table import numbered, table

words = numbered(3600000)


def combine(id, target, stars, money, price, *materials, top=0):
    """`materials`: hero, stars, level, and whether a recipe of this group makes that hero."""
    row = {"id": id, "istopcombine": top, "combinegroup": 1, "targethero_id": target, "targethero_star": stars, "targethero_level": 1, "currencyid": money, "currencynum": price, "requirednum": len(materials)}
    for place, (hero, needs, level, made) in enumerate(materials, 1):
        # The client looks for the recipe of the hero whose id is one higher.
        row |= {f"materialhero{place}_id": hero, f"materialhero{place}_ua_id": hero - 1 if made else 0, f"materialhero{place}_star": needs, f"materialhero{place}_level": level}
    table("HeroCombineData", HeroCombineList=[row])


combine(1, 7010, 5, MOONSTONE, 300, (5010, 3, 10, True), (5020, 3, 10, True), (6010, 4, 10, True), (4010, 2, 8, False), top=1)
combine(2, 5010, 3, GOLD, 20000, (4010, 2, 5, False), (3010, 1, 5, False), (3020, 1, 5, False))
combine(3, 5020, 3, GOLD, 20000, (4020, 2, 5, False), (3010, 1, 5, False), (3020, 1, 5, False))
combine(4, 6010, 4, GOLD, 60000, (5010, 3, 8, False), (4010, 2, 8, False), (4020, 2, 8, False))

# --- Advice.
STRATEGY = (
    (5010, 5, 3, 4, ("Three volleys on everybody, every second turn.", "Thin leather. Keep somebody big before her.", "Roots hold what the arrows didn't reach."), (21, 23, 25, 2), 1),
    (6010, 5, 3, 5, ("Nobody stands dry when Lyra has sung.", "The ice keeps enemies away from her, mostly.", "Wet enemies freeze. Rain is her friend."), (21, 13, 26, 1), 1),
    (7010, 5, 4, 5, ("One enemy or all of them: Kael doesn't mind.", "The wolf has many more hit points than the man.", "Save the wolf for the second wave."), (11, 23, 25), 2))
# `gear`: suit and part of what fits the hero, at its best.
for hero, attack, survival, skill, about, gear, formation in STRATEGY:
    table("StrategyData", HeroStrategyList=[{
        "id": hero, "attackScore": attack, "viabilityScore": survival, "skillScore": skill, "attackDes": words(about[0]), "viabilityDes": words(about[1]), "skillDes": words(about[2]), **{f"equip{place}": 50000054 + kind * 100 for place, kind in enumerate(gear, 1)},
        "formation": formation, "background": "", "more": "https://example.org/orvane/heroes"}])
for id, formation, team, name, about, test in (
        (1, 1, [1010, 2020, 5010, 6010, 4010, 3020], "Rain and arrows", "Lyra makes them wet, Frostmane makes them cold, and Sylva has all the time in the world.", "demo_sylva"),
        (2, 1, [1030, 2020, 6010, 5020, 4010, 3010], "Steam", "Water first, fire second. Nobody sees anything, and Nessa heals by ear.", ""),
        (3, 2, [1020, 2010, 7010, 6020, 4010, 3010], "Two wolves and a boat", "Toren takes the blows, Runa drinks them, and Kael waits for his moon.", "")):
    table("StrategyData", RecBattleList=[{"id": id, "formation": formation, "battleHero": team, "battleName": words(name), "battleDes": words(about), "testBattle": test}])

# --- The archives. Who likes whom goes by groups.
BROM, DAIN, NESSA, IVO, SYLVA, FAYE, LYRA, RUNA, KAEL = 301, 302, 401, 402, 501, 502, 601, 602, 701
SUMMONS, COMBINES, TOWER = "Moon circle", "Combining heroes", "The tower's shop"
for group, job, status, height, character, hobby, line, about, likes, dislikes, ways in (
        (BROM, "Smith", "Awake", "1.66 m", "Patient with iron", "Counting sheep. He has reached four million.", "Sit down. It will be ready when it's ready.",
         "Eleven years ago a lord ordered a lock that nobody could open, and died with the key. Brom has been thinking about that lock ever since.", [FAYE, DAIN], [RUNA], [SUMMONS]),
        (DAIN, "Guard of the bridge", "Owed money", "1.88 m", "Exact", "Keeping receipts", "That makes two pence each. The horse pays double.",
         "When the river army came, the other guards had gone for supper. Dain asked each soldier for the toll. It took a night and a day.", [BROM], [IVO, FAYE], [SUMMONS]),
        (NESSA, "Gardener", "Between two springs", "1.58 m", "Kind, and hard to hurry", "Waiting", "Don't step there. It's thinking.",
         "She planted a seed that her grandmother had from hers. Nobody remembers what it will be. It has two leaves now.", [SYLVA, LYRA], [], [SUMMONS, "The market"]),
        (IVO, "Not here", "Unknown", "1.74 m, seen from behind", "Discreet", "Closing doors without a sound", "You never saw me. Good. Neither did I.",
         "The guild of thieves has a chair for him. It has been empty for years, and every morning it is warm.", [FAYE], [DAIN], [SUMMONS]),
        (SYLVA, "Keeper of the silver forest", "On the left bank, third willow", "1.71 m", "Says what she sees", "Counting", "You row like a mill.",
         "Elves don't count years, they say. Sylva does. She counts everything: arrows, boats, jars, and since last winter the people whom she would miss.", [NESSA, KAEL], [], [SUMMONS, COMBINES]),
        (FAYE, "Map-maker, she says", "By the fire", "1.63 m", "Quick", "Finding things before they are lost", "I only borrowed it. Ask anybody who is still asleep.",
         "Her maps are very good, because she has been in every house that is on them. At night, through the window.", [BROM, IVO], [DAIN], [SUMMONS, COMBINES, TOWER]),
        (LYRA, "Singer", "Born in a well", "1.69 m", "Quiet, until she isn't", "Teaching the tide", "Listen. No, not to me. To the water.",
         "When the lake froze in the middle of summer, people found a child on the ice, asleep, and around her a ring of open water in the shape of the moon.", [NESSA, RUNA], [], [SUMMONS, COMBINES]),
        (RUNA, "Countess of a house without mirrors", "Politely hungry", "1.75 m", "Good manners, long teeth", "Writing thank-you letters", "May I? It won't take long.",
         "Her family has lived in the same castle for nine hundred years. Some of them still do. She prefers the city: people there say hello.", [LYRA], [BROM], [SUMMONS]),
        (KAEL, "He brings the wolf home", "Without a shadow", "1.82 m", "Careful", "Reading by moonlight, as long as it is half", "I know the song. It has a nice tune.",
         "In the third verse the wolf dies. Kael has met everybody who sings it, and asked them to try a fourth.", [SYLVA], [], [COMBINES])):
    icon = heroes[group * 10]["Icon"]
    table("HeroAchivesData", HeroAchivesList=[{
        "id": group, "charID": group, "charIcon": icon, "CV": 0, "lines": words(line), "intro": words(about), "status": words(status), "job": words(job), "height": words(height), "personality": words(character), "hobby": words(hobby), "drawer": 0,
        "voice": f"{icon}_1" if "voice" in heroes[group * 10] else "", "animeList": "skill01|cast|win_end", "like": likes, "dislike": dislikes, "obtain": [words(way) for way in ways]}])
