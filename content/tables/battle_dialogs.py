"""What heroes say in battle, and the first lesson."""
from table import rows, table, text

LINES = (  # id, who, which words, the look: 0 from the left, 1 from the right
    (101, 1010, "The boat is empty. So who is rowing it?", 0), (102, 9010, "Not me! I'm only steering!", 1),
    (103, 1010, "One at a time, and mind the lanterns.", 0),
    (111, 9030, "Ah, the watch. You are late, as always.", 1), (112, 1010, "Then we won't stay long.", 0),
    (121, 9020, "I'm sorry. This will hurt both of us.", 1), (122, 1010, "Only one of us, if I can help it.", 0),
    (131, 1010, "Come, then. All of you!", 0),
    (141, 9030, "So much light ... and all for one evening.", 1),
    (201, 1010, "Two waves, and nobody rests in between. What we spend now is missing later.", 0), (202, 1010, "Good. Skill points come back with every simple blow.", 0),
    (203, 3010, "More of them! I thought that was the tail of it.", 0))
table("BattleDialogData", BattleDialogList=[{"id": id, "heroid": hero, "dialog_des": text(8100000 + id, words), "modetype": look} for id, hero, words, look in LINES])

# 1003: a skill's group, whom it aims at, once only, and the moment (2 as it begins). Those stand first.
table("BattleDialogData", BattleDialogControlList=rows(
    "id dialogid conditionid parameter1 parameter2 parameter3 parameter4",
    (1, [141, 141], 1003, 10103, 9030, 1, 2),
    (2, [101, 102], 1001, 101, 1, 0, 0),
    (3, [111, 112], 1001, 103, 3, 0, 0),
    (4, [121, 122], 1001, 203, 3, 0, 0),
    (5, [131, 131], 1002, 102, 1010, 10103, 0)))

# In the very first battle: a word, the skill, and whom it hits. Later, where to see who is next, and whom to stop first.
table("BattleDialogData", BattleGuideList=rows("id levelid num contentList", (1, 101, 1, [1, 2, 3, 4]), (2, 10101, 1, [5, 6]), (3, 10101, 2, [7, 8, 9])))
table("BattleDialogData", BattleGuideContentList=rows(
    "id contentType param1 param2 param3 param4 param5 param6 param7",
    (1, "DIALOG_STOP", "103", "", "", "", "", "", ""),
    (2, "FORCE_TOUCH_DIALOG", "BattleUIWindow", "Skill01", "0", "mira", str(text(8110001, "Choose a skill.")), "ui_dianji_texiao", ""),
    (3, "FORCE_TOUCH_HERO", "13", "", "1", "mira", str(text(8110002, "And whom it is meant for.")), "ui_dianji_texiao", ""),
    (4, "DIALOG", "202", "", "", "", "", "", ""),
    (5, "DIALOG_STOP", "201", "", "", "", "", "", ""),
    (6, "FORCE_TOUCH_DIALOG", "BattleUIWindow", "TimeLine", "1", "mira", str(text(8110003, "Whoever stands at the front of this line acts next.")), "", ""),
    (7, "DIALOG", "203", "", "", "", "", "", ""),
    (8, "THEWORLD", "1", "", "", "", "", "", ""),
    (9, "FORCE_TOUCH_HERO", "13", "", "0", "brom", str(text(8110004, "This one first, before it strikes.")), "ui_dianji_texiao", "")))
