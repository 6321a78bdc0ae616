"""What several players do together: rooms for teams, matches against each other, and what a place in the rankings brings."""
from table import rows, table, text

# A room has the id of its level, and costs what the level costs (levels.py). When it opens stands with the instances (instances.py).
DUNGEON, FOR_TWO, FOR_FOUR = 100, 0, 1
text("ROOM_TOGETHER_LOCKED", "Win the one before first.")
for id, name, picture, difficulties in ((71, "The warlock's hall", 3, (("Together", FOR_TWO), ("All together", FOR_FOUR))),
                                        (34, "The long table", 2, (("Easy", FOR_FOUR), ("Hard", FOR_FOUR), ("Hopeless", FOR_FOUR)))):
    table("TeamData", TeamIndexList=[{"id": id, "preroomtype": DUNGEON, "priority": 1, "instance_des": text(5000700 + id, name), "instancepic": f"level_{picture}", "limitid": id}])
    for number, (difficulty, group) in enumerate(difficulties, 1):
        level = (300 + id) * 100 + number
        table("TeamData", TeamRoomList=[{"id": level, "instanceid": id, "preroomtype": DUNGEON, "difficulty": number, "difficulty_des": text(5010000 + id * 10 + number, difficulty), "grouptype": group, "limitid": id,
                                         "physical": 12, "levelid": level, "lockprompt": "ROOM_TOGETHER_LOCKED"}])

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
