"""The mini game: three lanes, an archer, and whoever comes."""
from table import rows, table

CONSTANTS = """
background = 3 # the scene
bgm = BGM_battle
speed_bullet = 900 # units in a second
bullet_interval = 0.6 # seconds between two shots
bullet_out_of_view = 1340
bullet_check_dis = 50 # how near counts as a hit
normal_bullet_hit = 20
super_bullet_hit = 60
super_bullet_time = 6 # seconds of strong shots, after a yellow one has fallen
bomb_check_dis = 260 # how far a red one's bomb reaches
bomb_hit = 80
create_enemy_interval_down = 2 # seconds between two enemies of a lane, at least
create_enemy_interval_up = 5 # and at most
add_speed_interval = 15 # seconds after which a lane becomes faster
add_speed_rate = 10 # by so many percent
"""

for id, line in enumerate(CONSTANTS.strip().splitlines(), 1):
    name, _, rest = line.partition(" = ")
    value, _, comment = rest.partition(" # ")
    table("MiniGameData", constantDatas=[{"id": id, "name": name, "value": value.strip(), "comment": comment}])

table("MiniGameData", enemyDatas=rows(
    "id avatarname avatartype hp speed randomrate score costhp",
    (1, "grik", 2, 40, 120, 10, 10, 10),
    (2, "morn", 2, 120, 70, 4, 30, 25),
    (3, "grik", 3, 60, 100, 3, 20, 15),
    (4, "grik", 4, 60, 140, 3, 20, 15)))
