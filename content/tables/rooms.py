"""What several players do together: rooms for teams, matches against each other, and what a place in the rankings brings."""
from table import rows, table, text

TOGETHER, TRIAL, DUNGEON = 71, 34, 100  # the kind of play, and how the server leads it
text("ROOM_TOGETHER_LOCKED", "Win the one before first.")

# Costs are those of the levels; each names the other (levels.py).
table("TeamData",
      TeamIndexList=rows("id preroomtype priority instance_des instancepic limitid", (TOGETHER, DUNGEON, 1, text(5000710, "The warlock's hall"), "level_3", TOGETHER),
                         (TRIAL, DUNGEON, 2, text(5000713, "The long table"), "level_3", TRIAL)),
      TeamRoomList=rows("id instanceid preroomtype difficulty difficulty_des grouptype limitid physical consumeitem itemnum levelid lockprompt",
                        (7101, TOGETHER, DUNGEON, 1, text(5000711, "For two"), 0, TOGETHER, 12, 0, 0, 37101, "ROOM_TOGETHER_LOCKED"),
                        (7102, TOGETHER, DUNGEON, 2, text(5000712, "For four"), 1, TOGETHER, 12, 0, 0, 37102, "ROOM_TOGETHER_LOCKED"),
                        *((3400 + number, TRIAL, DUNGEON, number, text(5000713 + number, name), 0, TRIAL, 12, 0, 0, 33400 + number, "ROOM_TOGETHER_LOCKED")
                          for number, name in enumerate(("Easy", "Hard", "Hopeless"), 1))))

# --- Matches: six grades of three stars each.
GRADES = ("Ferry hand", "Lantern bearer", "Bridge guard", "Lake captain", "Tower knight", "Moon champion")
table("PVPData",
      PVPConstanList=rows("id name value style", (1, "choose_time", "60", 0), (2, "season_days", "28", 0), (3, "win_coins", "12", 0), (4, "lose_coins", "4", 0)),
      PVPIntegralRuleList=[{
          "id": number, "level": number, "level_icon": f"grade_{number}", "levelnum": 1, "level_name": text(5000720 + number, name), "upgrade_star": 3, "win_add_star": 1,
          "continuous_winning_award": 3, "continuous_winning_add_star": 1, "lose_reduce_star": int(number > 1), "pvpcoin_upper_limit": 60 + 40 * number, "pvpcoin_drop": 10 + 2 * number,
          "losepvpcoindrop": 3 + number, "reset_level": max(1, number - 1), "battle_sence": [900001]} for number, name in enumerate(GRADES, 1)])

# --- Rankings: at the season's end a letter brings what the place is worth.
MATCHES, ARENA = 1, 5
mail = 7001
for kind, name, coin in ((MATCHES, "matches", 24000000), (ARENA, "the arena", 19000000)):
    for first, last, coins, moonstones in ((1, 1, 500, 300), (2, 3, 400, 200), (4, 10, 300, 120), (11, 50, 200, 60), (51, 100, 100, 30)):
        box = 60100000 + mail
        table("DropData", dropBoxlist=[{"id": box, "name": text(7000100, "Prize of the season"), "description": text(7000101, "For a place among the best."), "Icon": "box_gold", "colorQuality": 5,
                                        "showItem1": coin, "showNum1": coins, "showItem2": 13000000, "showNum2": moonstones}])
        table("MailData", mailList=[{"id": mail, "title": "The season is over", "content": f"You were among the best of {name}. This is for you.", "validtime": 2592000, "dropboxid": box}])
        table("RankListRewardData", RankListRewardList=[{"id": mail, "ranktype": kind, "rankdownlimit": first, "rankuplimit": last, "rewardmail": mail}])
        mail += 1
