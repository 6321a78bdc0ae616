"""The constants: numbers and texts that tune the game, by name. Those that belong to one table stand in its module."""
from table import constant, table


def constants(words):
    """A constant a line: its name, its value, and what it is for."""
    for line in words.strip().splitlines():
        name, _, rest = line.partition(" = ")
        value, _, comment = rest.partition(" # ")
        constant(name, value.strip(), comment)


# --- The whole client. Times are in seconds.
constants("""
ui_fps = 30 # frames a second in windows
battle_fps = 60 # in battles
maincity_fps = 50 # in the city
send_timeout = 15 # to wait for an answer
login_timeout = 15 # the same before the city
reconnect_timeout = 20 # and for a new connection
manual_overtime = 300 # until stamina comes back
manual_overtime_num = 1 # and how much
initial_novice_end = 900 # the story step that ends the opening
max_player_level = 20
initial_heros_limit = 40 # places for heroes at the beginning
equip_num_max = 60 # and for equipment
item_class = quality_1,quality_1,quality_2,quality_3,quality_4,quality_5,quality_6,quality_6 # the frame of each quality, from 0
item_color_quality = #c5d0f5,#c5d0f5,#8df59a,#a9c4ff,#d9a8ff,#ffc46a,#ff9a8a,#ff9a8a # and the colour of its words
login_loadingpic = 1 # groups of loading pictures and tips
login_loadingtips = 1
common_loadingpic = 1
common_loadingtips = 1,2
push_noon = 12:00 # daily reminders
push_night = 19:30
push_3day = 3 # days of absence until a reminder
push_7day = 7
""")

# --- Battles.
constants("""
battle_preloading_spine_limit = 3000 # megabytes of memory that it takes to load figures ahead
battle_preloading_voice_limit = 3000 # and voices
battle_huilan_time = 0.6 # the way of a gained skill point
battle_speed_length = 1000 # the whole turn bar
battle_icon_show_skill = 0.4 # until a held finger shows what a skill does
battle_pvp_countdown = 30 # to choose in a duel
battle_pvp_countdown_red = 10 # when the rest turns red
battle_pve_rage_alarm_red = 3 # rounds before the enemies lose patience
guide_hide_battle_back = 102 # levels that bring the buttons: leaving,
guide_lock_auto = 102 # automatic play,
guide_lock_accelerate = 103 # speed,
guide_lock_skip_animation = 10103 # no close-ups
godbeast_dragon_effect = 2010 # whose skill covers the whole screen
guide_godbeast_skill = 103 # where the god beast is explained
battle_battle_end_showtime = 1200 # milliseconds until the results
boss_hp_space = 0.4 # until the pale part of a boss's bar follows
boss_hp_show = 0.5 # and how long it takes
gold_boss_hprate = 80,60,40,20,0 # percents at which a golden boss drops gold
auto_return_time = 30 # from the results to the team's room
team_member_spine = traveller # who stands in a team's room for each player
""")

# --- Teams, heroes, equipment, god beasts, leaders.
constants("""
hero_spine_select_scale = 0.85 # how large fighters stand where a hero is chosen
guide_select_heroandgodbeast = 102 # the level from which leader and god beast may change
search_gods = 900 # the number of that team
watch_position_num = 4 # seats for heroes who watch
hero_info_scale = 1.15 # how much larger a figure is on its own page
hero_skill_gap = 60,40,24,12 # between the icons of 1 to 4 skills
hero_piece_spine = a # what a figure does on the page of pieces
equip_display_line = 1,2,3,4,5,6 # the parts on the bag's three shelves, two on each
equipbag_initial_grid = 4 # how long the shelves are at least
guide_lock_awake = 6 # the player's level that brings awakening
compose_ui_time = 900 # milliseconds of a combination: the circle,
compose_ui_light_effect = 500 # the light,
compose_ui_wait_time = 700 # the wait
archives_spine_default = 70 # a figure in the archives, as it comes and as it stands
archives_spine_final = 135
hero_groupphoto_url = photo_{0} # where all heroes of a quality stand together, in LargeImage/HeroPhotoBackground
godbeast_ui_distance = 230 # how far parts make place for an open one, and how fast
godbeast_ui_time = 0.25
guide_lock_artifact = 4 # the player's level that brings the leader's weapon
propertypoint_cost = 1 # points for a step of a property
property_reset_item = 13000000 # what it costs to take them back
property_reset_item_num = 50
""")

# --- Towers, trials, expeditions.
constants("""
anabasis_limit_player_level = 8 # for the expedition
anabasis_limit_hero_level = 3 # of each hero who comes along
Infinitetower_hard_stage = 6 # the first floor with a hard way
infinitetower_shop_id = 301
awake_instance_roll = 7 # the weekday on which the trial is drawn by lot
team_invite_refuse_time = 60 # until somebody who said no can be asked again
team_invite_wait_time = 15 # for an answer
dropbuff_level_limit = 3 # the player's level for better drops
searchgods_ticket = 30000005
morning_gifts = 30000005,1,30000010,2 # items and how many of each everybody finds every day
searchgods_rewardshow = 23000000,46001003,13000000
searchgods_spine = wolf
""")

# --- The secret islands.
constants("""
secretarea_instanceid_1 = 201 # team play: the levels,
secretarea_instanceid_2 = 202 # the race
secretarea_class_1 = 4 # levels that add a curse
secretarea_class_2 = 7
secretarea_class_3 = 10
secretarea_battle_moneyid = 21000000
secretarea_battle_money_limit = 99999
secretarea_relaxroom = 3 # what happens in every room for a rest
secretarea_item_bagspace = 4 # things that one can carry
secretarea_item_delay_time = 2 # until the next thing shows that a fight has brought
secretarea_time_currency = 13000000 # another entry
secretarea_time_cost = 60
secretarea_time_limit = 2
secretarea_spine_scale = 130 # figures on the way
secretarea_shoproom_spine = brom # who keeps the shop
secretarea_turn_acceleration = 20 # the wheel gains so many degrees a frame in a second,
secretarea_turn_acce_time = 0.5 # for so long,
secretarea_turn_mid_time = 1 # then it runs,
secretarea_turn_dece_round = 1 # and slows down: the larger, the later
secretarea_waiting_time_bless = 1.5
""")

# --- The arena and duels.
constants("""
pvc_ticket_qty = 1 # tickets for a series, or for a coach's fight
pvc_honor_reward_count = 5 # fights until the daily chest
pvc_honor_reward_drop = 62000004
pvc_shop_id = 302
pvc_wrestle_round_win = 3 # as many wins end a series,
pvc_wrestle_round_lose = 2 # or as many defeats
pvc_train_round_win = 3 # the same with a coach
pvc_train_round_lose = 2
pvc_winreward_level = 1
pvc_show_rank_limit = 100 # places that are listed
PVP_show_rank_limit = 100
compare_wait_time = 15 # for an answer to a challenge
compare_wait_cd = 30 # until the next one
""")

# --- People.
constants("""
chat_level = 3 # the player's level for the realm's channel
chat_record = 50 # lines that are kept
contacts_upper_limit = 20 # people whom one talked to
send_invitation = 30 # between two invitations
world_speak_interval = 10 # between two lines in the realm's channel
person_speak_interval = 1 # and to one person
top_number_of_horn = 80 # twice the longest line of a horn
horn_time_shortest = 4 # how long a horn's line stays
horn_time_longest = 10
horn_id = 30000001
friend_limit = 50
friend_everytime = 10 # points for a greeting
change_recommend_friend = 5 # between two looks for new friends
guild_shop_id = 303
email_upper_limit = 100
marquee_playInterval = 1 # between two announcements
marquee_speed = 90 # units a second
comment_url = /comment/{0} # heroes' comments
like_url = /like/{0}
comment_cd = 30
comment_pull_cd = 5 # minutes until they are fetched again
comment_hot_num = 3
comment_send_level_limit = 3
danmu_url = /danmu/{0} # what others thought at this point of the story
danmu_cd = 10
danmu_pull_cd = 30 # minutes
danmu_input_limit = 30 # letters
danmu_font_size = 24
danmu_rownum = 6
danmu_first_distance = 74 # units from the upper edge to the first line, and between lines
danmu_distance = 40
danmu_alive = 9000 # milliseconds that a line takes across the screen
danmu_battle_time = 40000 # milliseconds over which the thoughts about a battle spread, and the steps between them
danmu_battle_interval_time = 900
danmu_dialog_time = 6000 # the same for a dialog's line without a voice
danmu_dialog_interval_time = 700
danmu_battle_loop = 1 # 1: they begin anew
danmu_dialog_loop = 0
""")

# --- The story, lessons, missions.
constants("""
story_default_wait = 1800 # milliseconds to read a line that shows at once, when the story plays by itself
story_time_interval = 1500 # from its end to the next line
guide_hide_story_skip = 1003 # steps that bring the buttons for skipping and leaving
guide_hide_story_back = 1004
guide_gacha = 99999 # the lesson about summoning
guide_gacha_pool = 1
mission_max = 5 # places on a map of missions
line_max = 5 # and the ways between them
mission_refresh_time = 05:00:00
exp_token = 30000003 # things that a box doesn't give beyond their limit
money_token = 30000004
""")

# A few are asked for by the battle library too, from a list of its own.
table("GameConstData", constDatas=[{"key": "battle_speed_length", "value": "1000"}])
