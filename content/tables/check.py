#!/usr/bin/env python3
"""Says what in the tables leads nowhere: check.py CONTENT... reads them as the client finds them, in the first folder that has a file.

Each line below names a list, the columns of it, and where their values must be found: a list (by its ids), "text" (by
number or key), "item" (anything that an item id can mean), the pictures of a package, or a file whose path has the value in
place of {}. 0 and "" mean nothing, -1 something built in: they are fine.

Whatever players can read of must also be had, and where they are told: GIVES names what hands things out, WAYS what tips call it, DOORS
what asks for the player's level.
"""
import json
import re
import sys
from pathlib import Path

REFERENCES = """
HeroData.heroMainlist: name intro tag > text; awakechange beforechange > HeroData.heroMainlist; Skill_1 Skill_2 Skill_3 Skill_4 > SkillData.skillCatalogList; fashionId > HeroFashionData.HeroFashionMainList; Icon > UIRes/HeroIcon
HeroData.heroMainlist: HiddenSkill > PassiveSkillData.skillList; voice > Audio/ChatVoice; bigicon > UIRes/HeroIcon; picID > UIRes/HeroPicture; prefabName > Avatar/Avatar_{}_0/Avatar_{}_0
HeroData.heroMainlist: animID > Spine/{}/Anim0/skeleton_SkeletonData; animID > Spine/{}/BattleUISpine/skeleton_SkeletonData
HeroData.heroPropertylist: roleID > HeroData.heroMainlist
HeroData.heroCardlist: heroID > HeroData.heroMainlist
HeroData.heroPiecelist: id > MaterialData.materiallist; heroCardID > HeroData.heroCardlist
HeroAwakeDatas.heroAwakeList: id > HeroData.heroMainlist; partList > HeroAwakeDatas.heroAwakeContentList; awakeskill beforeawakeskill > skill; addskin > HeroFashionData.HeroFashionMainList; awakeproperty > text
HeroAwakeDatas.heroAwakeContentList: awakematerial_1 awakematerial_2 awakematerial_3 awakematerial_4 > MaterialData.materiallist
HeroAwakeDatas.heroAwakeMaterialList: compmaterial targetmaterial itemid > MaterialData.materiallist
HeroCombineData.HeroCombineList: targethero_id materialhero1_id materialhero2_id materialhero3_id materialhero4_id > HeroData.heroMainlist; currencyid > MaterialData.currencylist
HeroFashionData.HeroFashionMainList: id > HeroFashionData.HeroFashionCardList; fashionname des > text; picname > UIRes/FashionPicture; herogroupid > group
HeroFashionData.HeroFashionCardList: pagetype > text; icon > UIRes/FashionPicture; returnid > MaterialData.currencylist
StrategyData.HeroStrategyList: id > HeroData.heroMainlist; attackDes viabilityDes skillDes > text; equip1 equip2 equip3 equip4 > EquipData.equipCardList
StrategyData.RecBattleList: battleHero > HeroData.heroMainlist; battleName battleDes > text
HeroAchivesData.HeroAchivesList: id like dislike > group; CV lines intro status job height personality hobby drawer obtain > text; voice > Audio/ChatVoice
GodbeastData.godbeastList: id > HeroData.heroMainlist; godbeastCore > GodbeastCoreData.GodbeastCoreList; godbeastEquip > GodbeastData.GodbeastEquipmentList; unlockprompt > text; showSkillID > skill
GodbeastData.GodbeastEquipmentList: godbeastEquipName > text; icon > UIRes/GodBeastIcon
GodbeastData.GodbeastExpList: equipID > GodbeastData.GodbeastEquipmentList; upMaterial_1 upMaterial_2 upMaterial_3 upMaterial_4 > MaterialData.materiallist
GodbeastData.GodbeastMaterialList: compMaterial targetMaterial > MaterialData.materiallist; materialName materialDes des title > text; icon > UIRes/MaterialIcon
GodbeastData.GodbeastCardList: godbeastID > GodbeastData.godbeastList; des > text
GodbeastCoreData.GodbeastCoreList: godbeastCoreName godbeastCoreDes > text; coreSkillID > skill; icon > UIRes/GodBeastIcon
LeaderMainData.LeaderMainList: id > HeroData.heroMainlist; unlockscene > LevelData.levelInfoList; unlockprompt fabaoname > text; fabaopic > UIRes/TalentPicture; defaultskillid defaultskillid2 defaultskillid3 > skill
LeaderMainData.LeaderFabaoTalentList: leaderid > LeaderMainData.LeaderMainList; talentname_des talentdes > text; link1 link2 link3 link4 link5 link6 > LeaderMainData.LeaderFabaoTalentList; talenticon > UIRes/SkillIcon
LeaderMainData.LeaderSkillUnlockList: leaderid > LeaderMainData.LeaderMainList; skillid > skill; unlocktalentgroupid enhancedtalent > LeaderMainData.LeaderFabaoTalentList
LeaderMainData.LeaderPropertyAdjustList: id > LeaderMainData.LeaderMainList
EquipData.equipMainList: icon > UIRes/EquipIcon; suitid > EquipData.equipSuitList; accessory_talentid accessory_talentid_awake > TalentData.TalentList; accessory_unlockheroid > group; accessory_talentDes accessory_heroname > text
EquipData.equipCardList: equipmainid > EquipData.equipMainList; suitid > EquipData.equipSuitList
EquipData.equipAffixAttrList: namedes > text
EquipData.equipSuitList: suittypedes suitnamedes access suit1_skill_des suit1_skill_des_short suit2_skill_des > text; suiticon > UIRes/EquipIcon; suit1_skillid suit2_skillid > PassiveSkillData.skillList
EquipData.equipLevelUpCostList: costid sellid dischargecostid > item
MaterialData.materiallist: materialName materialDes showname access > text; icon > UIRes/MaterialIcon UIRes/HeroIcon; heroid > HeroData.heroMainlist
MaterialData.currencylist: currencyName currencyDes access > text; icon > UIRes/PublicUI; icon > UIRes/MaterialIcon
StaminaData.StaminaBuyList: materialid currency > item
DropData.dropBoxlist: name description access > text; Icon > UIRes/MaterialIcon; showItem1 showItem2 showItem3 showItem4 showItem5 showItem6 showItem7 showItem8 showItem9 showItem10 > item
MailData.mailList: dropboxid > DropData.dropBoxlist
DropBuffData.DropBuffConfigList: name des > text; pic pic2 > UIRes/PublicUI
PlayerHeadData.playerHeadList: icon > UIRes/PlayerHeadIcon; name describe > text; convert > item; propicon > UIRes/MaterialIcon
PlayerHeadData.playerFrameList: icon > UIRes/PlayerHeadIcon; name describe > text; convert > item; propicon > UIRes/MaterialIcon
ShopData.shopList: shopname shoptag > text; battlelvlimit > LevelData.levelInfoList; showcurrency > item
ShopData.goodsList: goodsname goodsdes > text; materialid moneyid moneyid2 > item
ShopData.randomShopRefreshList: currency > item
ShopData.shopList: icon > UIRes/ShopWindow
RechargeData.RechargeList: title content > text; icon > UIRes/ShopWindow; currencytype > item
RechargeData.RechargeExchangeList: name > text; icon > UIRes/ShopWindow; givecurrencytype costcurrencytype > item
MonthCardData.MonthCardList: title content > text; monthcarddailyitemid seniormonthcarddailyitemid > DropData.dropBoxlist; currencyid currencytype > item
GiftPackData.GiftPackList: content > text; icon itemicon > UIRes/MaterialIcon; currencytype itemid1 itemid2 itemid3 itemid4 itemid5 itemid6 > item
ActivityData.MonthClockList: rwardid > item
ActivityData.CarnivalRewardList: itemid > item
ActivityData.ForeverTotalRechargeList: dropid > DropData.dropBoxlist; title des > text
GachaData.GachaPoolManagerList: name_des explain briefIntroduction > text; showHero > HeroData.heroMainlist; oncecostid repeatedlycostid openitem1 openitem2 > item; heropic namepic extrapic > UIRes/GachaPool; background > Spine/{}/BattleUISpine/skeleton_SkeletonData
GachaData.GachaHeroPoolList: gachapoolid > GachaData.GachaPoolManagerList; herocardid > HeroData.heroCardlist
GachaData.GachaMusicList: name_des > text; music > Audio
GachaData.GachaMusicCommentList: comment_des > text
BagExtendData.BagExtendList: cost_type > item
EntranceUnlockData.EntranceUnlockList: unlocklevel > LevelData.levelInfoList; unlockfunction > EntranceUnlockData.EntranceUnlockList; prompt_des > text
LevelData.chapterList: picture > LargeImage/StoryCover/{}; chapterNum chapterName chapterDescribe > text; story > dialog; unlockStory > LevelData.storyList; dropsuitshow dropitemshow > item
LevelData.storyList: chapterId > LevelData.chapterList; levelId > LevelData.levelInfoList; dynamicComics > Video/{}; backgroundPicture > LargeImage/Story/{}; backgroundMusic > BGM/{}*; rolePicture > UIRes/HeroIcon
LevelData.levelInfoList: icon > UIRes/LevelIcon UIRes/HeroIcon; battleMusic bossMusic victoryMusic failMusic > BGM/{}*; Name chapter resultTips des1 des2 des3 > text; Unlock nextlevel > LevelData.levelInfoList; passbox firsDrop dropId threestardropId raisedropId > DropData.dropBoxlist; sceneEvents > WeatherData.WeatherList; storyhero > HeroData.heroMainlist; storyheroproperty > LevelData.enemyPropertyList
LevelData.levelBattleList: hero_1 hero_2 hero_3 hero_4 hero_5 hero_6 > HeroData.heroMainlist; property_1 property_2 property_3 property_4 property_5 property_6 > LevelData.enemyPropertyList
LevelData.chapterStarList: groupId > LevelData.chapterList; reward1 reward2 reward3 > DropData.dropBoxlist
SkillData.skillList: actionName > Avatar/*/{}; skillGroups > SkillData.skillCatalogList; skillName skillDes battlefieldSkillDes skillPop > text; iconName > UIRes/SkillIcon
SkillData.skillCatalogList: tag1 tag2 tag3 > text
PassiveSkillData.skillList: skillName skillDes battlefieldSkillDes skillPop > text; iconName > UIRes/SkillIcon
TalentData.TalentList: talentname_des talent_des talentskill_des > text; skillGroupId > SkillData.skillCatalogList
BuffData.buffList: effectId > Effect/BattleEffect/{}; buffName buffDes addPop > text; buffIcon > UIRes/BattleUI
BuffFusionData.BuffFusionList: basebuffid addbuffid outputbuffid > BuffData.buffList; fusioneffect > Effect/BattleEffect/{}
AtlasData.atlasData: atlasName > Res/Background_Res/{}
BulletData.bulletList: prefabName > Effect/SkillEffect/Prefab/{}
WeatherData.WeatherList: weatherEffect_1 > Effect/BattleEffect/{}; bgm_1 > Audio; weatherName weatherdes weatherDescription_1 > text; weatherSkillId_1 weatherSkillId_2 > skill; weatherIcon_1 > UIRes/Weather
StoryData.storyList: character character1 character2 > StoryData.storyCharList; voice > Audio/ChatVoice
StoryData.storyCharList: spine > Spine/{}/BattleUISpine/skeleton_SkeletonData; pic > LargeImage/Hero/{}
BattleDialogData.BattleDialogControlList: dialogid > BattleDialogData.BattleDialogList
BattleDialogData.BattleGuideList: levelid > LevelData.levelInfoList; contentList > BattleDialogData.BattleGuideContentList
BattleDialogData.BattleDialogList: heroid > HeroData.heroMainlist; dialog_des > text
GuideData.guideList: contentList > GuideData.guideContentList; nextid > GuideData.guideList
MiniGameData.enemyDatas: avatarname > Avatar/Avatar_{}_0/Avatar_{}_0
MissionData.MissionList: rewarditem1 rewarditem2 rewarditem3 > item; frontmissionid > MissionData.MissionList; missiongroupid > MissionData.GuideMissionTableList ActivityData.CarnivalList; icon > UIRes/MissionWindow
MissionData.ActiveBoxList: dropbox > DropData.dropBoxlist
MissionData.GuideMissionTableList: name_des > text; backpic > UIRes/MissionWindow; unlockmission > MissionData.MissionList; showitem1 showitem2 > item
StoryData.storyCharList: spine > Spine/{}/BattleUISpine/skeleton_SkeletonData; pic > LargeImage/Hero/{}
StoryData.storyList: voice > Audio/ChatVoice
LevelData.storyList: backgroundPicture > LargeImage/Story/{}; rolePicture > UIRes/HeroIcon; backgroundMusic > BGM/{}*
AtlasData.atlasData: atlasName > Res/Background_Res/{}
LoadingData.LoadingTipsList: des > text
TeamData.TeamIndexList: instance_des > text
TeamData.TeamRoomList: instanceid > TeamData.TeamIndexList; difficulty_des lockprompt > text; consumeitem > item; levelid > LevelData.levelInfoList
PVPData.PVPIntegralRuleList: level_icon > UIRes/UserHeadIcon; level_name > text
PVCClassData.PVCClassList: classname > text; classicon > UIRes/UserHeadIcon; classreward > MailData.mailList
PVCTrainData.PVCTrainList: npcname > text; npchead > UIRes/UserHeadIcon; npcreward npcreward2 > item
RankListRewardData.RankListRewardList: rewardmail > MailData.mailList
MailData.mailList: dropboxid > DropData.dropBoxlist
HelpConfigData.HelpConfigList: maintitle subtitle > text
InstanceUnlockData.InstanceUnlockList: unlocklevel > LevelData.levelInfoList; openmaterial > item; lockprompt > text
ChallengeInstanceData.ChallengeInstanceList: name bossname bossdescription buffdes buffinfo > text; icon > UIRes/LevelIcon; limitid > InstanceUnlockData.InstanceUnlockList; levelgroup > levelgroup; bosspicture > LargeImage/ChallengeBoss
ChallengeInstanceData.ChallengeInstanceList: dropmaterial1 dropmaterial2 dropmaterial3 dropmaterial4 dropmaterial5 > item; bufficon > UIRes/AwakeInstanceWindow
ActivityInstanceData.ActivityInstanceList: name info explain opentips > text; limitid > InstanceUnlockData.InstanceUnlockList; levelgroup > levelgroup; picture > UIRes/ActivityInstanceWindow; dropmaterial1 dropmaterial2 dropmaterial3 dropmaterial4 > item
ActivityInstanceData.WatchPositionList: itemid > item
InfiniteTowerData.InfiniteTowerLevelList: levelrewardid > DropData.dropBoxlist; battlegroup_easy battlegroup_hard > LevelData.levelInfoList
InfiniteTowerData.InfiniteTowerHeroList: assistantid > HeroData.heroMainlist; assistantvalueid > LevelData.enemyPropertyList
AnabasisInstanceData.AnabasisInstanceList: name_des > text; chest1 > DropData.dropBoxlist; unlock > AnabasisInstanceData.AnabasisLevelList
AnabasisInstanceData.AnabasisLevelList: levelid > LevelData.levelInfoList
AnabasisInstanceData.AnabasisBuffList: buffid > BuffData.buffList
AnabasisInstanceData.AnabasisBuffPoolList: buffid > AnabasisInstanceData.AnabasisBuffList
SecretareaData.SecretareaItemList: secrectitemname secrectitemtext > text; secrectitemicon > UIRes/MaterialIcon; secrectitemskill > skill
SecretareaData.SecretareaHalidomAndCurseList: halidomname halidomtext > text; halidomicon > UIRes/SecretAreaWindow; effectid > skill
SecretareaData.SecretareaEventList: eventtext option_1_text option_2_text option_3_text > text; event_npc > HeroData.heroMainlist
SecretareaData.SecretareaExpeditionList: ecpeditiontext option_1_text option_2_text option_3_text > text; ecpedition_npc > HeroData.heroMainlist
SecretareaData.SecretareaMapInfoList: contentid > SecretareaData.SecretareaRoomContentList; itemlist > SecretareaData.SecretareaItemList; blesslist > skill; roommusic > BGM/{}*
SecretareaData.SecretareaMapResList: mapname > text; bossid > HeroData.heroMainlist; backid > LargeImage/SecretAreaRoad/{}
SecretareaData.SecretareaMapSymbolList: symbolid description > text; backid > UIRes/SecretAreaWindow
SecretareaData.SecretareaHalidomShopList: keyid > item
SecretareaData.SecretareaHalidomShopDiscList: sector_background > UIRes/SecretPicDisc
SearchGodsData.SearchGodsMainList: weather > WeatherData.WeatherList; regionname oldgodsname oldgodsdes > text; regionpic > LargeImage/SearchGods; oldgodsId > Spine/{}/Anim0/skeleton_SkeletonData; firstlevel > SearchGodsData.SearchGodsLevelList
SearchGodsData.SearchGodsLevelList: areaname levelname > text; nextlevel > SearchGodsData.SearchGodsLevelList; levelid1 levelid2 > LevelData.levelInfoList; rewarditem1 rewarditem2 rewarditem3 rewarditem4 rewarditem5 rewarditem6 > item
"""
# What players get, and where it stands. Letters and boxes stand for what is in them.
GIVES = """
MissionData.MissionList: rewarditem1 rewarditem2 rewarditem3
MissionData.ActiveBoxList: dropbox
LevelData.levelInfoList: passbox firsDrop dropId threestardropId raisedropId
LevelData.chapterStarList: reward1 reward2 reward3
InfiniteTowerData.InfiniteTowerLevelList: levelrewardid
AnabasisInstanceData.AnabasisInstanceList: chest1
SearchGodsData.SearchGodsLevelList: rewarditem1 rewarditem2 rewarditem3 rewarditem4 rewarditem5 rewarditem6
SecretareaData.SecretareaInfoList: level_1_boss_reward level_1_normal_reward level_1_elite_reward level_1_surprise_reward
SecretareaData.SecretareaHalidomShopDropList: goodsid
PVCClassData.PVCClassList: classreward
PVCTrainData.PVCTrainList: npcreward npcreward2
RankListRewardData.RankListRewardList: rewardmail
ActivityData.MonthClockList: rwardid
ActivityData.CarnivalRewardList: itemid
ShopData.goodsList: materialid mailid
StaminaData.StaminaBuyList: materialid
RechargeData.RechargeList: currencytype
GiftPackData.GiftPackList: itemid1 itemid2 itemid3 itemid4 itemid5 itemid6
GachaData.GachaHeroPoolList: herocardid
HeroAwakeDatas.heroAwakeList: addskin
HeroAwakeDatas.heroAwakeMaterialList: targetmaterial
GodbeastData.GodbeastMaterialList: targetMaterial
HeroFashionData.HeroFashionCardList: returnid
"""
# What comes without a row: experience, stamina, light for equipment, coins of the tower, activity points, friendship, medals, seals; hourglasses
# are sold where they are used, and the arena has tickets every morning.
ALWAYS = {10000000, 11000000, 12000000, 16000000, 17000000, 18000000, 22000000, 24000000, 26000000, 30000003, 30000004}
FOUGHT = {10000000, 11000000, 15000000, 23000000}  # what every won battle brings

# What the words of a tip name as a thing's source: lists of GIVES, levels by the numbers of their groups.
WAYS = """
Tasks: MissionData.MissionList MissionData.ActiveBoxList
Tasks and the story: MissionData.MissionList LevelData.levelInfoList 1 2 3
Battles: LevelData.levelInfoList 1 2 3
The lake at night: LevelData.levelInfoList 1
The silver forest: LevelData.levelInfoList 2
Trials: LevelData.levelInfoList 331 332 333 334
Trials of dawn and noon: LevelData.levelInfoList 341 342
Trials of dusk and midnight: LevelData.levelInfoList 343 344
The expedition: AnabasisInstanceData.AnabasisInstanceList
The search for the gods: SearchGodsData.SearchGodsLevelList
The arena: PVCClassData.PVCClassList
The secret islands: SecretareaData.SecretareaInfoList
The lucky store: SecretareaData.SecretareaHalidomShopDropList
The shop: ShopData.goodsList StaminaData.StaminaBuyList
The traveller: ShopData.goodsList
The shop for medals of honour: ShopData.goodsList
The merchants from the harbour: RechargeData.RechargeList
Costumes that you have already: HeroFashionData.HeroFashionCardList
"""

# The player's level may stand in these columns.
DOORS = """
LevelData.levelInfoList: lvLimit
InstanceUnlockData.InstanceUnlockList: unlocklv
EntranceUnlockData.EntranceUnlockList: unlocklv
MissionData.MissionList: levelunlock
MissionData.ActiveBoxList: unlocklv
MissionData.GuideMissionTableList: unlocklv
ShopData.shopList: playerlvlimit
PVCTrainData.PVCTrainList: unlock
ActivityInstanceData.WatchPositionList: level
ActivityData.GrowthFundList: level
LeaderMainData.LeaderMainList: unlocklevel
LeaderMainData.LeaderSkillUnlockList: unlocklevel
"""

# What pages show of what falls in the levels of a group: the list, the column that names the group, and those that show.
SHOWS = """
ChallengeInstanceData.ChallengeInstanceList: levelgroup dropmaterial1 dropmaterial2 dropmaterial3 dropmaterial4 dropmaterial5
ActivityInstanceData.ActivityInstanceList: levelgroup dropmaterial1 dropmaterial2 dropmaterial3 dropmaterial4
LevelData.chapterList: id dropsuitshow dropitemshow
"""
ITEMS = ("MaterialData.currencylist MaterialData.materiallist HeroData.heroCardlist HeroFashionData.HeroFashionMainList GodbeastData.GodbeastCardList EquipData.equipCardList DropData.dropBoxlist "
         "PlayerHeadData.playerHeadList PlayerHeadData.playerFrameList DropBuffData.DropBuffConfigList").split()
MEANINGS = {"skill": ("SkillData.skillList", "PassiveSkillData.skillList"), "item": ITEMS}

GROUPS = {"group": ("HeroData.heroMainlist", "idgroup"), "dialog": ("StoryData.storyList", "dialogId"), "levelgroup": ("LevelData.levelInfoList", "groupId")}


class Content:
    def __init__(self, folders):
        self.folders, self.tables, self.known = folders, {}, {}

    def rows(self, list):
        file, name = list.split(".")
        if file not in self.tables:
            paths = [path for folder in self.folders if (path := folder / "GameData/Subdir_CN" / f"{file}.json").exists()]
            self.tables[file] = json.loads(paths[0].read_text()) if paths else {}
        return self.tables[file].get(name, [])

    def has(self, place, value):
        if "{}" not in place:
            return value in self.values(place) or str(value) in self.values(place)
        return any(any(folder.glob(place.replace("{}", str(value)) + ".*")) for folder in self.folders)

    def values(self, place):
        """All that a reference there may say."""
        if place not in self.known:
            if place in MEANINGS:
                found = set().union(*map(self.values, MEANINGS[place]))
            elif place == "text":
                found = {row["id"] for name in ("DescriptionList", "clientDescriptionList") for row in self.rows(f"DescriptionData.{name}")}
            elif place in GROUPS:
                list, column = GROUPS[place]
                found = {row.get(column) for row in self.rows(list)}
            elif "/" in place or place == "Audio":
                found = {path.stem for folder in self.folders for path in (folder / place).glob("*.*")}
            else:
                found = {row["id"] for row in self.rows(place)}
            self.known[place] = found
        return self.known[place]


def problems(content):
    for line in REFERENCES.strip().splitlines():
        source, _, references = line.partition(": ")
        for reference in references.split("; "):
            columns, places = (part.split() for part in reference.split(" > "))
            for row in content.rows(source):
                for column in columns:
                    value = row.get(column)
                    for one in value if isinstance(value, list) else [value]:
                        if one not in (0, "", -1, None) and not any(content.has(place, one) for place in places):
                            yield f"{source} {row.get('id')}: {column} {one} isn't in {' or '.join(places)}"
    for source in dict.fromkeys(re.findall(r"^[\w.]+", REFERENCES, re.MULTILINE)):
        ids = [row.get("id") for row in content.rows(source)]
        for id in dict.fromkeys(id for id in ids if id is not None and ids.count(id) > 1):
            yield f"{source} {id}: is there twice"


def costumes(content):
    """A costume is a figure for battles, one for windows, and a unit."""
    heroes = {row["idgroup"]: row for row in content.rows("HeroData.heroMainlist") if not row.get("beforechange")}
    for row in content.rows("HeroFashionData.HeroFashionMainList"):
        hero = heroes[row["herogroupid"]]
        for path in (f"Spine/{hero['animID']}/Anim{row['fashionSort']}/skeleton_SkeletonData", f"Spine/{hero['animID']}/BattleUISpine{row['spineSort'] or ''}/skeleton_SkeletonData", "Avatar/Avatar_{0}_{1}/Avatar_{0}_{1}".format(hero["prefabName"], row["prefabname"])):
            if not content.has("{}", path):
                yield f"HeroFashionData.HeroFashionMainList {row['id']}: there is no {path}"


def columns_of(lines):
    for line in lines.strip().splitlines():
        list, _, columns = line.partition(": ")
        yield list, columns.split()


def opened(content, things):
    """These, and all that is in them."""
    boxes = {row["id"]: row for row in content.rows("DropData.dropBoxlist")} | {row["id"]: {"showItem1": row.get("dropboxid")} for row in content.rows("MailData.mailList")}
    found, left = set(), [thing for thing in things if thing]
    while left:
        if (thing := left.pop()) not in found:
            found.add(thing)
            left += [item for number in range(1, 11) if (item := boxes.get(thing, {}).get(f"showItem{number}"))]
    return found


def given(content, lists, groups=()):
    """All that comes from these lists; of levels, only from those of these groups."""
    columns = dict(columns_of(GIVES))
    return opened(content, [row.get(column) for list in lists for row in content.rows(list) if not groups or row.get("groupId", groups[0]) in groups for column in columns[list]])


def morning(content):
    constants = {row["name"]: row["value"] for row in content.rows("ConstantData.constantDatas")}
    return {int(item) for item in constants.get("morning_gifts", "").split(",")[::2] if item}


def sources(content):
    """What nobody can ever have, though players read of it."""
    had = ALWAYS | FOUGHT | morning(content) | given(content, dict(columns_of(GIVES)))

    units = {row["id"]: row for row in content.rows("HeroData.heroMainlist")}
    joined = {row["unitID"] for row in content.rows("ConstantData.initialUnitsList")} | {row["targethero_id"] for row in content.rows("HeroCombineData.HeroCombineList")}
    joined |= {card["heroID"] for card in content.rows("HeroData.heroCardlist") if card["id"] in had} | {card["godbeastID"] for card in content.rows("GodbeastData.GodbeastCardList") if card["id"] in had}
    joined |= {row["id"] for row in content.rows("LeaderMainData.LeaderMainList") if row.get("unlocklevel") or row.get("unlockscene")}
    joined |= {unit["awakechange"] for id, unit in units.items() if id in joined and unit.get("awakechange")}
    for id, unit in units.items():
        if unit["heroType"] <= 3 and id not in joined:
            yield f"HeroData.heroMainlist {id}: joins nobody"

    had |= {row["id"] for row in content.rows("PlayerHeadData.playerHeadList") if row["id"] % 1000000 in joined}  # whoever joins brings his own
    for list, needless in (("MaterialData.materiallist", ()), ("MaterialData.currencylist", ()), ("HeroFashionData.HeroFashionMainList", ("obtin", 0)), ("PlayerHeadData.playerHeadList", ("initial", 1)), ("PlayerHeadData.playerFrameList", ("initial", 1))):
        for row in content.rows(list):
            if row["id"] not in had and not (needless and row.get(needless[0], 0) == needless[1]):
                yield f"{list} {row['id']}: has no source"


def ways(content):
    """Sources that tips name, and that don't bring the thing."""
    words = {row["id"]: row["DescriptionText"] for row in content.rows("DescriptionData.DescriptionList")}
    brings = {"Comes every day": morning(content)}
    for way, places in columns_of(WAYS):
        brings[way] = given(content, [place for place in places if not place.isdigit()], [int(place) for place in places if place.isdigit()])
    pieces = {}  # of equipment, by suit
    for row in content.rows("EquipData.equipCardList"):
        pieces.setdefault(row["suitid"], set()).add(row["id"])
    for list in ("MaterialData.materiallist", "MaterialData.currencylist", "EquipData.equipSuitList"):
        for row in content.rows(list):
            things = pieces.get(row["id"], {row["id"]})
            for way in row["access"] if not things & (ALWAYS | FOUGHT) else ():
                if not things & brings.get(words.get(way), set()):
                    yield f"{list} {row['id']}: doesn't come from \"{words.get(way)}\""


def falls(content):
    """What pages show and levels never bring."""
    levels = {}
    for row in content.rows("LevelData.levelInfoList"):
        levels.setdefault(row.get("groupId"), []).extend(row.get(column) for column in dict(columns_of(GIVES))["LevelData.levelInfoList"])
    for list, (group, *columns) in columns_of(SHOWS):
        for row in content.rows(list):
            brought = FOUGHT | opened(content, levels.get(row[group], []))
            for column in columns:
                shown = row.get(column) or []
                for item in shown if isinstance(shown, type([])) else [shown]:
                    if item not in brought:
                        yield f"{list} {row['id']}: {column} {item} never falls there"


def doors(content):
    highest = len(content.rows("LeaderMainData.LeaderExpList"))
    for list, columns in columns_of(DOORS):
        for row in content.rows(list):
            for column in columns:
                if row.get(column, 0) > highest:
                    yield f"{list} {row['id']}: {column} {row[column]} is beyond the highest level, {highest}"


content = Content([Path(word) for word in sys.argv[1:]])
found = [*problems(content), *costumes(content), *sources(content), *ways(content), *falls(content), *doors(content)]
print("\n".join(found) or "The tables fit together.")
sys.exit(bool(found))
