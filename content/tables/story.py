"""The story: its steps, and who says what.

A step begins with "== ID KIND ...": location PICTURE | words, picture PICTURE (a dialog), level ID ("alone": begins by itself), tip PICTURE HERO | words,
movie NAME, end. The lines below a picture are its dialog: "mira: words"; "mira (shakes): words" tells how she comes in; the
narrator's lines begin with "-". Ids rise along the story, as what a player has read is one number.
"""
import re

from table import table, text

CHAPTERS = {
    0: """
== 100 movie opening
== 200 level -1
== 900 end
""",
    1: """
== 1000 picture square
- The captain of the lake watch woke with her hand on the sword.
mira: The same dream again. And again I didn't see who it was.
toren: You fought the wardrobe. It lost.
mira: What time is it?
toren: Time for the lanterns. Put your boots on, the whole city is at the quay.
== 1001 location lake | The quay of Orvane, an hour before midnight.
== 1002 picture lake
- Every evening the people of Orvane set lanterns on the water, one for each who isn't home yet.
- Tonight the lanterns came back by themselves.
mira: Forty-one went out and forty-one are here. Count them again.
toren: I did. Twice. They haven't burnt down, Mira. They are ... empty.
mira: A lantern can't be empty. It burns or it doesn't.
toren: Put your hand into this one.
- It was as cold as the inside of a stone.
mira (shakes): All right. Empty, then.
mira: There is a boat out there without a light. Who rows?
toren: Whoever has the shorter sword.
== 1003 level 101 alone
== 1004 picture lake
grik (shakes): Don't hit! Don't hit! We only carry!
mira: Carry what?
grik: The jars! He gives a fish for each. A whole fish!
toren: Somebody puts the light of lanterns into jars?
grik: Into jars, with a cork. He says that he's saving it.
mira: Saving it for what?
grik: I didn't ask. Would you ask somebody without a face?
toren: I think I would row home and lock the door.
grik: That's what I said! But there was the fish.
== 1005 tip meadow sylva | There is an arrow in your mast, with a note: "You row like a mill. Left bank, third willow. S."
== 1006 picture meadow
sylva: I have heard you since the bridge.
mira: I was told that elves have good ears.
sylva: I was told that the watch has good oars.
toren: I like her.
sylva: They come every night, when the moon is behind the hill. Nine of them, and a heap of jars. I have counted the jars too.
mira: How many?
sylva: More than you have people in your city.
- For a while nobody said anything, and the frogs went on without them.
mira: Then he has been at other lakes before ours.
== 1007 level 102
== 1008 picture meadow
sylva: This one is still warm. Listen.
- Inside the jar somebody was laughing, very far away, and a door fell shut, and there was a smell of bread.
toren: That's my sister's kitchen. That's ... how does it know my sister's kitchen?
mira: You lit a lantern for her.
toren: The winter she went north. Yes.
mira: So it isn't the light that he takes. It's whoever we are waiting for.
sylva: And if nobody is waiting any more?
mira: Then nobody finds the way home. Give me the jar, Toren.
toren: You'll let it out?
mira: I'll let them all out. But first I want to see where it pulls.
== 1009 movie opening
== 1010 level 103
== 1011 picture lake
vesh: You break things, captain. Do you always break what you don't understand?
mira: I understand jars.
vesh: The lake will dry up. The moon will go out. I have seen it, and I'm old enough to have seen it twice. Somebody must put a little aside.
mira: Then ask. People here will give you half of their bread if you ask.
vesh: Nobody gives away what he's waiting for.
- The hood fell to the ground, and there was nobody in it.
sylva: Silver leaves. They don't grow on this side of the water.
toren: Forty-one lights, and they all know where they belong. Look at them go!
mira: Forty. I can count too.
toren: Whose is missing?
mira: Mine.
== 1012 end
""",
    2: """
== 1101 location ruins | The silver forest. Nobody has fetched wood here for a hundred years.
== 1102 picture ruins
sylva: Don't break any twigs. They remember it.
toren: The trees?
sylva: The twigs. The trees have other worries.
mira: How far is it to this gate of yours?
sylva: It isn't mine, and it isn't far. It's only never in the same place as the day before.
toren: I miss the boat.
== 1103 level 201
== 1104 picture ruins
kael (appears): Stop there. One more step and you stand where I should have a shadow.
mira: You don't have one.
kael: That's what I mean. It's rude to stand on what's missing.
toren: Another one without something. The last one had no face.
kael: Vesh. He has my shadow in a jar, beside a great many lanterns. I'd like to have it back before the moon is full.
sylva: What happens when the moon is full?
kael: Without a shadow? Nothing holds the wolf.
- Somewhere a twig broke, and it wasn't one of theirs.
mira: Can you fight, Kael?
kael: Better than I'd like to.
== 1105 level 202
== 1106 picture camp
toren: So you are the wolf.
kael: I'm the one who brings him home in the morning. He doesn't thank me for it.
sylva: My people have a song about you. You die in the third verse.
kael: I know. It has a nice tune.
mira: Who are you waiting for, Kael? You have such a jar face.
kael: For nobody. That's why he took my shadow: there was no lantern to take.
- Mira put another branch on the fire. It was a while before she found the words.
mira: My brother went through that gate when I was nine. He said he would be back for supper.
toren: You never told me.
mira: I lit a lantern every evening. I thought that was telling.
== 1107 tip camp orin | A moth brings a letter. "The gate opens for whoever has lost something, and keeps whoever has found it. Wear a scarf. Orin."
== 1108 picture ruins
morn: Nobody goes through.
mira: Who says that?
morn: I do. I'm the keeper. I keep.
toren: For whom?
morn: He told me his name. I kept it too, but I have kept so many things.
mira (shakes): That's a watchman's knot in your belt. From Orvane. Who tied it?
morn: A boy. He was going home for supper. I told him: nobody goes through.
- The gate was humming very quietly, like somebody who does the dishes.
morn: I'm sorry. I'm very good at this.
== 1109 level 203
== 1110 picture ruins
morn: You are strong. He said that you would be.
mira: He spoke of me?
morn: Every evening. There was a light on the water, he said, and as long as he could see it he knew the way. Then it went out.
mira: When?
morn: Last week.
- Nobody had ever seen Mira run before. Sylva said later that not one twig had broken.
kael: She is through. And the gate is closing.
toren: Then we take the long way. Sylva?
sylva: Over the hills, past the camp in the woods. Three days.
kael: The moon is full in two.
== 1111 end
""",
    3: """
== 1201 location camp | The woods behind the hills. Somebody is frying onions.
== 1202 picture camp
faye: You can put the swords away. We only steal from people who have something.
brom: She steals. I mend what she breaks on the way out.
toren: Have you seen a woman with a crown of silver, in a great hurry?
faye: She gave me her bread and took my map. I still don't know how.
brom: And she left this with me. I'm to keep it burning, she said.
- It was a lantern. It was the smallest that Toren had ever seen, and it was as warm as a hand.
kael: Put it out. Quick. He can see it from anywhere.
brom: I haven't slept for eleven years, boy. I can watch a lamp.
== 1203 level 301
== 1204 picture camp
toren: It's still burning.
brom: Told you.
faye: Listen! Down there, on the road. Two people, and they are quarrelling about who is late for supper.
- The moon rose over the hill. It was full, and Kael looked at the ground before his feet for a long time.
kael: There it is. It's even a little longer than it was.
toren: And the wolf?
kael: He says good evening.
== 1205 end
"""}

# To a newcomer in the city, and before a new chapter opens.
LESSONS = {
    2001: """
toren: Up there they have already written down your name, captain, and how far it is to the next level.
mira: They are quick. And where is everybody?
toren: At the quay. The whole city, they say. Shall we have a look?
""",
    2002: """
toren: Silver leaves, all along the shore. Somebody wanted us to find them.
sylva: Or he was in a hurry. The silver forest is open to us now, captain.
""",
    2003: """
sylva: There is smoke above the hills. People who don't hide their smoke are either friends or very strong.
toren: I hope for friends with onions.
"""}

KINDS = {"movie": 0, "picture": 1, "level": 2, "tip": 3, "location": 4, "end": 99}
ENTRIES = {"appears": 1, "comes": 2, "shakes": 3}
BOX = "ui://Common/tip"
VOICES = ("mira", "toren", "sylva", "kael")

# People stand there as figures, strangers as pictures.
characters = {}
for id, (name, kind) in enumerate((("mira", "spine"), ("toren", "spine"), ("sylva", "spine"), ("kael", "spine"), ("orin", "spine"), ("brom", "spine"), ("faye", "spine"), ("grik", "pic"), ("morn", "pic"), ("vesh", "pic")), 1):
    characters[name] = id
    table("StoryData", storyCharList=[{"id": id, kind: name, "scale": 210 if kind == "spine" else 1, "name": name.capitalize(), "frame": BOX}])


def dialog(id, lines):
    places, spoken = {}, set()
    for number, line in enumerate(lines, 1):
        row = {"id": id * 100 + number, "dialogId": id, "textAniIn": 2}
        if line.startswith("- "):
            table("StoryData", storyList=[row | {"x": 390, "y": 250, "text": line[2:], "textAniIn": 1, "textAniOut": 1}])
            continue
        name, entry, words = re.fullmatch(r"(\w+)(?: \((\w+)\))?: (.*)", line).groups()
        place = places.setdefault(name, len(places) % 3)
        row |= {"align": place, "character": characters[name], "characterAniIn": ENTRIES[entry] if entry else 2 if name not in spoken else 0, "spineAni": "b,a" if "!" in words else "a", "frame": BOX, "text": words}
        if name in VOICES and name not in spoken:
            row["voice"] = f"{name}_{id % 3 + 1}"
        spoken.add(name)
        table("StoryData", storyList=[row])


for chapter, words in CHAPTERS.items():
    for step in words.strip().split("== ")[1:]:
        head, *lines = step.strip().splitlines()
        head, _, caption = head.partition(" | ")
        id, kind, *more = head.split()
        row = {"id": int(id), "chapterId": chapter, "storyType": KINDS[kind], "autoEnter": "alone" in more or more == ["-1"], "inscreen": "inScene" if kind in ("picture", "location") else "", "outscreen": "outScene" if kind == "location" else "",
               "backgroundMusic": "BGM_maincity2" if kind in ("picture", "location", "tip") else "", "volume": 0.7, "leveldes": caption}
        if kind == "level":
            row["levelId"] = int(more[0])
        elif kind == "movie":
            row["dynamicComics"] = more[0]
        elif more:
            row["backgroundPicture"] = more[0]
        if kind == "tip":
            row["rolePicture"] = more[1]
        table("LevelData", storyList=[row])
        if lines:
            dialog(int(id), lines)
for id, words in LESSONS.items():
    dialog(id, words.strip().splitlines())
