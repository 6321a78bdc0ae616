-- Whatever two players can ask of a server, asked once each, so that it has said nearly all that it can say. `shortcomings` names what it
-- refused. Both are logged in, and the first has everything (`veteran`).
local me, guest = roleOf('mira'), roleOf('nils')
local given = {}  -- by message: whether it was the last answer that said yes
settings.roomsWait, settings.news, settings.luck, settings.choosing, settings.matching = true, true, true, 5, 900

-- Hears in a player's place what the answer to him says.
local function ear(line)
    return setmetatable({}, { __newindex = line, __index = function(_, key)
        if key ~= 'send' then return line[key] end
        return function(_, name, fields)
            given[name] = type(fields) ~= 'table' or (fields.result or 0) == 0
            line:send(name, fields)
        end
    end })
end

-- The first of these questions that is granted.
local function ask(who, name, ...)
    local line, question = who.player, 'GameMessage_' .. name
    local id = GameMessageDefine[question]
    for _, fields in ipairs(select('#', ...) > 0 and { ... } or { {} }) do
        local before = given
        given = {}
        on[question](ear(line), NewRecord(question, fields))
        who.player = line
        local granted = next(given) == nil
        for message, fine in pairs(given) do
            before[message] = fine
            if GameMessageDefine[message] == id + 1 then granted = fine end
        end
        given = before
        if granted then return true end
    end
end

local function each(list, make)
    local all = {}
    for i, one in ipairs(list) do all[i] = make(one) end
    return table.unpack(all)
end
local function hero(id, star, level) return newHero(me, id, star, level).guid end
local function loose()
    for _, piece in ipairs(inOrder(me.equips, true)) do if piece.equip_hero_guid == 0 then return piece.guid end end
end
local function rich()
    for id in pairs(currencies) do if id ~= 11000000 then me[currencies[id]] = math.max(me[currencies[id]], 500000) end end
    for _, row in ipairs(tables.MaterialData.materiallist.rows) do me.items[row.id] = math.max(me.items[row.id] or 0, 200) end
    guest.stamina, me.secretareatimes, guest.secretareatimes = 500, 9, 9
end
rich()
-- Heroes who came by an answer, and left since. It mustn't bring them back.
local function passing(work)
    local before = {}
    for guid in pairs(me.heroes) do before[guid] = true end
    work()
    for guid in pairs(me.heroes) do if not before[guid] then me.heroes[guid] = nil end end
end

-- --- What is asked at the entry
for _, name in ipairs({ 'CGFetchHeroInventory', 'FetchScene', 'CGFetchChapter', 'CGFetchTeam', 'CGFetchBag', 'CGSecretAreaInfo', 'CGMissionData', 'CGReqAnnouncement', 'CGActivityInfo',
    'CGFectchHeroCollection', 'CGGetFashionList', 'CGGetMonthCardInfo', 'CGGetAccumulateRechargeInfo', 'CGGetBuffList', 'CGReqRoomInfo', 'CGPlayerInfo' }) do ask(me, name) end
ask(guest, 'CGGetBuffList')

-- --- Heroes, equipment, god beasts, leaders
local trained = hero(4010, 1, 1)
ask(me, 'CGHeroLevelUp', { levelupheroid = trained, feedheroes = { hero(3010, 1, 1) }, optequiptype = 2 })
ask(me, 'CGHeroStarUp', { starupheroid = hero(4010, 1, tables.HeroData.heroStarlist[1].lvLimit), feedheroes = { hero(3010, 1, 1) }, optequiptype = 2 })
passing(function() ask(me, 'CGHeroPieceCombine', each(tables.HeroData.heroPiecelist.rows, function(row) return { combineId = row.id } end)) end)
ask(me, 'CGHeroAwake', { heroguid = hero(5010, 6, 10) })
ask(me, 'CGHeroAwakeMaterialSynthesis', each(tables.HeroAwakeDatas.heroAwakeMaterialList.rows, function(row) return { synthesisid = row.id, num = 1 } end))
for _, row in ipairs(tables.HeroCombineData.HeroCombineList.rows) do
    local material = {}
    for i = 1, 4 do
        local id = row['materialhero' .. i .. '_id']
        if id ~= 0 then material[#material + 1] = hero(id, math.max(1, row['materialhero' .. i .. '_star']), math.max(1, row['materialhero' .. i .. '_level'])) end
    end
    local done
    passing(function() done = ask(me, 'CGReqCombineHero', { combineid = row.id, feedheroes = material, optequiptype = 2 }) end)
    if done then break end
end
ask(me, 'CGLockHero', { heroguid = trained, opttype = 1 })
ask(me, 'CGLockHero', { heroguid = trained, opttype = 0 })
ask(me, 'CGChangeAssistHero', { heroGuid = trained })
ask(me, 'CGEquipFashion', { fashionid = me.heroes[trained].fashion_id, heroguid = trained })
me.herobag_extendtimes, me.equipbag_extendtimes = 0, 0
ask(me, 'CGExtendHeroBag')
ask(me, 'CGExtendEquipBag')
local piece = loose()
ask(me, 'CGEquipEquip', { equip_guid = piece, hero_guid = trained })
ask(me, 'CGUnEquipEquip', { equip_guid = piece, hero_guid = trained })
ask(me, 'CGLevelUpEquip', each(tables.MaterialData.materiallist.rows, function(row) return { equip_guid = piece, feeditems = { { id = row.id, num = 3 } } } end))
ask(me, 'CGSellEquip', { equip_guid = { piece } })
ask(me, 'CGSacrificeLeader', { equipguid = { loose() } })
local beast = inOrder(me.beasts)[1]
me.beasts[beast].level, me.beasts[beast].equip_levels = 5, { 1, 1, 1 }
ask(me, 'CGGodBeastLevelUp', { godbeastguid = beast, equipslot = 1 })
ask(me, 'CGOneKeyGodBeastEquipLevelUp', { godbeastguid = beast })
ask(me, 'CGAddGodBeastExp', { godbeastguid = beast })
ask(me, 'CGSelectCore', { godbeastguid = beast, coreid = 1 })
ask(me, 'CGGodBeastMaterialCombine', each({ 1, 2, 3, 4 }, function(kind) return { combinetype = kind, combinenum = 1 } end))
ask(me, 'CGLeaderPropertyAdjust', each({ 1, 2, 3, 4, 5, 6 }, function(kind) return { adjustdata = { { propertytype = kind, addvalue = 1 } } } end))
ask(me, 'CGLeaderResetProperty')
ask(me, 'CGLeaderTalentKaiGuang', each(tables.LeaderMainData.LeaderFabaoTalentList.rows, function(row) return { talentid = row.id * 100 } end))
ask(me, 'CGLeaderChangeSkill', { sourceskillid = mainLeader(me).skills[2], targetskillid = 0 })
ask(me, 'CGChangeLeader', { leaderguid = inOrder(me.leaders)[#inOrder(me.leaders)] })

-- --- The player himself
ask(me, 'CGBuyStamina', { itemid = STAMINA }, { itemid = GOLD })
ask(me, 'CGNewbie', { id = 1 })
ask(me, 'CGCheckPoint', { checkpoint = me.checkpoint })
ask(me, 'CGClientAction')
ask(me, 'CGAlterSummoner', { portrait = me.portrait })
ask(me, 'CGAlterSummonerFrame', { portraitframe = me.portraitframe })
ask(me, 'CGGiftCode', { activecode = 'MOONLIGHT' })
ask(me, 'CGRequireRank', { start = 1, ['end'] = 10, ranktype = 1, needselfrank = true })
ask(me, 'CGSubmitTeam', { team_info = { tag = 1, heroes = me.teams[1].heroes } })
ask(me, 'CGSetMainTeamTag', { tag = 1 })
push(me, function() takePictures(me, { tables.PlayerHeadData.playerHeadList.rows[2].id }) end)

-- --- Shops, summoning, real money
ask(me, 'CGShopInfo', each(tables.ShopData.shopList.rows, function(row) return { id = row.id, refresh = 1 } end))
for _, row in ipairs(tables.ShopData.shopList.rows) do
    if ask(me, 'CGShopBuy', each(tables.ShopData.goodsList.rows, function(good) return { id = row.id, shopitemid = good.id, num = 1, goods_version = 1 } end)) then break end
end
ask(me, 'CGGiftShopInfo')
ask(me, 'CGGiftPackShopBuy', each(tables.GiftPackData.GiftPackList.rows, function(row) return { goodsid = row.id, goodsnum = 1 } end))
passing(function()
    ask(me, 'CGRequestGacha', each(tables.GachaData.GachaPoolManagerList.rows, function(row) return { gachaid = row.id, opt = GachaOpt.GACHAOPT_SINGLE } end))
end)
ask(me, 'CGRequestGachaRecord')
ask(me, 'CGPayOrder', { goodsid = 1, goodsnum = 1 })
payOrder(1)
ask(me, 'CGCurrencyExchange', { tierid = 1 })
ask(me, 'CGBuyMonthCard', { cardid = 1 })
ask(me, 'CGRewardMonthCard', { type = 0 })
me.payment = 10000000
ask(me, 'CGGetAccumulateRechargeReward', each(tables.ActivityData.ForeverTotalRechargeList.rows, function(row) return { rechargeid = row.id } end))
ask(me, 'CGBuyFund')
rich()

-- --- Letters, missions, activities
for i = 1, 3 do mail(me, { title = 'A letter', rewards = i < 3 and { { GOLD, 50 }, { 42000011, 2 } } or nil }) end
local letters = inOrder(me.mails)
ask(me, 'CGRequireMailBox')
ask(me, 'CGReadMail', { mailguid = letters[#letters] })
ask(me, 'CGRequireReward', { mailguid = letters[#letters - 1] })
ask(me, 'CGDelMail', { mailguid = letters[#letters - 2] })
ask(me, 'CGDelAllReadMail')
for _, row in ipairs(tables.MissionData.MissionList.rows) do
    if row.activevalue > 0 and me.missions[row.id] and me.missions[row.id].status == 2 then
        finish(me, row.id)
        if ask(me, 'CGCommitMission', { missionid = row.id }) then break end
    end
end
me.token_3 = 1000
ask(me, 'CGOpenMissionBox', each(tables.MissionData.ActiveBoxList.rows, function(row) return { boxindex = row.id } end))
ask(me, 'CGGetActivityRewards', { activityid = 1, param = 1 })
local numbers = {}
for id = 1, 99 do numbers[id] = id end
ask(me, 'CGAddDanmu', { storyId = tables.LevelData.storyList.rows[1].id, content = 'Hello', time = 1 })
ask(me, 'CGAddHeroComment', { heroId = 5010, content = 'Hello' }, { heroId = 501, content = 'Hello' })
ask(me, 'CGLikeHeroComment', each(numbers, function(id) return { heroId = 5010, commentId = id } end))

-- --- People
ask(me, 'CGRequireRandomPlayer', { ranType = 1 })
ask(me, 'CGOperateFriend', { operation = FriendOperateType.FRO_APPLY, playerguid = guest.guid })
ask(guest, 'CGOperateFriend', { operation = FriendOperateType.FRO_AGREE_APPLY, playerguid = me.guid })
ask(guest, 'CGSendFriendPoint', { friendguid = me.guid })
ask(me, 'CGSendFriendPoint', { friendguid = guest.guid })
ask(me, 'CGRequireFriendPoint', { friendguid = guest.guid })
ask(me, 'CGAskFriendInfo')
ask(me, 'CGSearchFriend', { playername = 'Nils' })
setLevel(guest, 10)
ask(me, 'CGChat', { chattype = ChatType.ChatType_item, content = 'Hello' })
ask(me, 'CGChat', { chattype = ChatType.ChatType_private, content = 'Hello', privateguid = guest.guid })
ask(me, 'CGGetPrivateChatRecord')
ask(me, 'CGGetPrivateRecord')
ask(me, 'CGDeletePrivateRecord', { privateguid = guest.guid })
ask(me, 'CGGuildList', { page = 1 })
ask(me, 'CGCreateGuild', each(tables.GuildData.GuildIconList.rows, function(row) return { name = 'Lanterns', icon = row.id, declaration = 'Light' } end))
ask(guest, 'CGApplyGuild', { guid = me.guildid })
ask(me, 'CGGuildMemberList')
ask(me, 'CGGuildApproveApply', { playerguid = guest.guid, agree = 1 })
for _, name in ipairs({ 'CGGuildInfo', 'CGGuildCheckIn', 'CGGetGuildHistory' }) do ask(me, name) end
ask(me, 'CGSearchGuild', { name = 'Lanterns' })
ask(me, 'CGSetGuildInfo', { guildinfo = { announcement = 'Tonight' } })
ask(me, 'CGSetGuildMemberBanSpeak', { playerguid = guest.guid, ban = 1 })
ask(me, 'CGSetGuildRole', each({ 2, 3, 4, 5, -1 }, function(rank) return { playerguid = guest.guid, role = rank } end))
ask(me, 'CGSetGuildRole', { playerguid = guest.guid, role = -1 })
ask(me, 'CGLeaveGuild')
ask(me, 'CGApplyGuild', {})

-- --- Fights. One at a room server is loaded, goes on for a while, and is won.
local function choose(who)
    for i = #who, 1, -1 do  -- the leader is ready last
        local line = who[i].player
        on.GameMessage_CREnterRoom(line, NewRecord('GameMessage_CREnterRoom', { roomguid = who[i].choice.guid }))
        on.GameMessage_CRSelectBattleHero(line, NewRecord('GameMessage_CRSelectBattleHero', { roomGuid = who[i].choice.guid, team_info = { heroes = who[i].teams[1].heroes } }))
        on.GameMessage_CRCancelSelectHeroReady(line)
        on.GameMessage_CRSelectBattleHeroReady(line)
    end
    for _ = 1, 12 do advanceRooms(1) end
end

local function fight(who, rounds)
    if who[1].choice then choose(who) end
    for _, role in ipairs(who) do ask(role, 'CREnterRoom', { roomguid = role.room.guid }) end
    ask(me, 'CRReEnterRoom', { roomguid = me.room.guid })
    ask(me, 'CRHeartBeat')
    for _, role in ipairs(who) do ask(role, 'CRLoadComplete') end
    local battle = who[1].room.battle
    local function order(name, fields) on['GameBattle_' .. name](who[1].player, NewRecord('GameBattle_' .. name, fields or {})) end
    order('ChangeAI', { aiType = 1 })
    order('ChangeTimeScale', { timeEnum = 1 })
    order('JumpAllMovie', { jumpAll = true })
    order('SetAutoSkill', { heroPos = 3, autoSkillIndex = 1 })
    battle.teams[1].energy = 10000
    order('GodBeastSkill')
    for _ = 1, rounds or 0 do advanceRooms(1) end
    battle:EndFor(1)
    for _ = 1, 5 do advanceRooms(1) end
end

ask(me, 'CGEnterScene', { config_id = 101 })
ask(me, 'CGLeaveScene', { config_id = 101, result = SceneStateEnum.SCENE_STATE_FINISH })
for _, level in ipairs(inOrder(me.levels, true)) do if level.box_state == 1 and ask(me, 'CGReqSceneBox', { levelid = level.config_id }) then break end end
ask(me, 'CGGetChapterStarBoxReward', each(tables.LevelData.chapterStarList.rows, function(row) return { chapterid = row.id, starlvid = 1 } end))

ask(me, 'CGGetInfiniteTowerInfo')
ask(me, 'CGGetInfiniteTowerStatistics', { stage = 1 })
if ask(me, 'CGFightInfiniteTower', { difficulty = 1 }) then fight({ me }, 30) end
ask(me, 'CGAwakeInstanceInfo')
ask(me, 'CGAwakeInstanceBuyTime', each(tables.ChallengeInstanceData.ChallengeInstanceList.rows, function(row) return { mapid = row.id } end))
local function levelsOf(list, more)
    local all = {}
    for _, row in ipairs(list.rows) do
        for _, level in ipairs(tables.LevelData.levelInfoList.rows) do
            if level.groupId == row.levelgroup then all[#all + 1] = { instanceId = row.id, levelInfoId = level.id } end
        end
    end
    return table.unpack(all)
end
if ask(me, 'CGEnterChallengeInstance', levelsOf(tables.ChallengeInstanceData.ChallengeInstanceList)) then fight { me } end
ask(me, 'CGGetActivityInstanceExpInfo')
ask(me, 'CGOpenActivityInstanceExp', each({ 1, 2, 3, 4 }, function(seat) return { index = seat } end))
if ask(me, 'CGEnterActivityInstance', levelsOf(tables.ActivityInstanceData.ActivityInstanceList)) then fight { me } end
ask(me, 'CGGetAnabasisInstanceInfo')
ask(me, 'CGAnabasisInstanceBuy')
ask(me, 'CGAnabasisInstanceGetBuff', { islandid = 1 })
ask(me, 'CGAnabasisInstanceAddBuff', each(tables.AnabasisInstanceData.AnabasisBuffPoolList.rows, function(row) return { islandid = 1, buffid = row.buffid } end))
for _, guid in ipairs(me.teams[1].heroes) do if me.heroes[guid] then me.heroes[guid].level = math.max(me.heroes[guid].level, constant('anabasis_limit_hero_level')) end end
if ask(me, 'CGAnabasisInstanceFight', { islandid = 1, levelid = 11 }) then fight { me } end
me.expedition.levels = { 11, 12, 13, 14 }
ask(me, 'CGAnabasisInstanceGetAward', each(tables.AnabasisInstanceData.AnabasisInstanceList.rows, function(row) return { awardid = row.chest1 } end))
ask(me, 'CGAnabasisInstanceReset')
ask(me, 'CGSearchGodsCtrl', { cmd = 1 })
ask(me, 'CGGetSearchGodsInfo')
if ask(me, 'CGFightSearchGods', each(tables.SearchGodsData.SearchGodsLevelList.rows, function(row) return { levelid = row.levelid1 } end)) then fight { me } end
ask(me, 'CGGetMonopolyData')

-- The arena.
for _, name in ipairs({ 'CGPVCGetBaseInfo', 'CGPVCGetDetailInfo', 'CGPVCGetAllRewardInfo', 'CGPVCChangeEnemy', 'CGPVCGetRecord', 'CGPVCGetTrainInfo' }) do ask(me, name) end
ask(me, 'CGPVCChangeDefenseTeam', { team_info_defense = { tag = 5, heroes = me.teams[1].heroes } })
me.teams[5] = nil
local rival = me.arena.series.rivals[1].role.guid
ask(me, 'CGPVCGetEnemyDetail', { enemyguid = rival })
if ask(me, 'CGPVCFight', { enemyguid = rival }) then fight { me } end
ask(me, 'CGPVCGetBoxReward', { boxid = 1 })
ask(me, 'CGPVCGetAllReward')
me.arena.kills = 99
ask(me, 'CGPVCRewardDailyKill')
if ask(me, 'CGPVCTrainFight', each(tables.PVCTrainData.PVCTrainList.rows, function(row) return { trainid = row.id } end)) then fight { me } end

-- Matches and duels.
for _, name in ipairs({ 'CGRequestMatchingInfo', 'CGConfirmNewSeason', 'CGPVPGetRecord' }) do ask(me, name) end
ask(me, 'CGFriendPVPInvite', { targetguid = guest.guid })
ask(me, 'CGFriendPVPCancel', { targetguid = guest.guid })
ask(guest, 'CGFriendPVPInvite', { targetguid = me.guid })
if ask(me, 'CGFriendPVPAgree', { sourceguid = guest.guid }) then fight { me, guest } end
ask(me, 'CGInvitePVP', { targetguid = guest.guid })
ask(guest, 'CGInvitePVP', { targetguid = me.guid })
if ask(me, 'CGReplyInvitePVP', { sourceguid = guest.guid }) then fight { me, guest } end

-- Rooms.
local room = { lvllimitdown = 1, lvllimitup = constant('max_player_level'), openness = 1 }
local function kind(id)
    local fields = { preroomdataid = id }
    for key, value in pairs(room) do fields[key] = value end
    return fields
end
unlockAll(guest)
ask(me, 'CGPreRoomCreate', kind(7101))
ask(me, 'CGPreRoomLeave')
ask(guest, 'CGPreRoomCreate', kind(7101))
ask(me, 'CGPreRoomInfo')
ask(me, 'CGPreRoomEnter', { preroomid = guest.preRoom.guid })
ask(me, 'CGPreRoomLeave')
ask(me, 'CGPreRoomOneKeyEnter')
ask(guest, 'CGPreRoomKickPlayer', { kickguid = me.guid })
ask(guest, 'CGPreRoomInvitePlayer', { playerguid = me.guid })
ask(me, 'CGPreRoomReplyInvite', { preroomid = guest.preRoom.guid, reply = 1 })
ask(guest, 'CGPreRoomInvitePlayer', { playerguid = me.guid })
ask(me, 'CGPreRoomReplyInvite', { preroomid = guest.preRoom.guid })
ask(me, 'CGPreRoomReady', { ready = true })
ask(me, 'CGPreRoomUpdate', { ready = true })
ask(me, 'CGPreRoomOneMoreTime')
ask(guest, 'CGPreRoomChangeMaster', { targetguid = me.guid })
ask(guest, 'CGPreRoomLeave')
ask(me, 'CGPreRoomInvitePlayer', { playerguid = guest.guid })
ask(guest, 'CGPreRoomReplyInvite', { preroomid = me.preRoom.guid, reply = 1 })
ask(me, 'CGPreRoomInvitePlayer', { playerguid = guest.guid })
ask(guest, 'CGPreRoomReplyInvite', { preroomid = me.preRoom.guid })
ask(me, 'CGPreRoomChangeMaster', { targetguid = guest.guid })
ask(guest, 'CGPreRoomChangeMaster', { targetguid = me.guid })
ask(me, 'CGPreRoomChangePreRoomType', kind(7101))
ask(me, 'CGSendCreateTeamSystemChat')
ask(guest, 'CGPreRoomReady', { ready = true })
if ask(me, 'CGPreRoomStart') then
    ask(me, 'CGReplayReEnterRoom', { reply = 1 })
    fight { me, guest }
end
ask(guest, 'CGPreRoomLeave')
ask(me, 'CGPreRoomInvitePlayer', { playerguid = guest.guid })
ask(guest, 'CGPreRoomReplyInvite', { preroomid = me.preRoom.guid })
ask(me, 'CGPreRoomKickPlayer', { kickguid = guest.guid })
advancePreRooms(10000)
ask(me, 'CGPreRoomEnterGameCancel')
ask(me, 'CGAskRecentFriendInfo')
ask(me, 'CGFightMatching')
ask(me, 'CGFightMatchingCancel')
local usual, later = after, {}
after = function(_, work) later[#later + 1] = work end
ask(guest, 'CGFightMatching')
ask(me, 'CGFightMatching')
after = usual
later[1]()  -- brings them together
fight { me, guest }

-- The secret islands, place by place, twice: at the second fire others go on.
local rested
local rooms = {
    [5] = function(run, member) for i = 1, 3 do ask(me, 'CRSecretEvent', { eventId = member.event, select = i }) end end,
    [6] = function(run) ask(me, 'CRSecretAreaExpedition', { heroguid = hero(3010, 1, 1), expedition = run.expedition, selectparam = 1 }) end,
    [7] = function(run, member)
        ask(me, 'CRSecretAreaBuyHalidom', { itemid = member.shop.items[1] })
        ask(me, 'CRSecretAreaBuyHalidom', { halidomid = member.shop.goods[1] })
        ask(me, 'CRSecretAreaRefreshShop', { shoprefreshcost = member.shop.shoprefreshcost })
    end,
    [9] = function()
        if not rested then ask(me, 'CRSecretAreaHeal') else
            ask(me, 'CGSubmitTeam', { team_info = { heroes = me.teams[1].heroes } })
            ask(me, 'CRSecretAreaChangeHero')
        end
        rested = true
    end,
    [10] = function(_, member)
        ask(me, 'CRSecretAreaOpenBox')
        ask(me, 'CRSecretAreaConfirmEquip', { equipguid = member.found, sellitem = true })
    end,
}
ask(me, 'CGSecretAreaEquipHalidom', { halidombox = {} })
ask(me, 'CGBuySecretAreaTimes')
ask(me, 'CGRandomHalidom', each(tables.SecretareaData.SecretareaHalidomShopList.rows, function(row) return { randomid = row.id } end))
for _ = 1, 2 do
    rich()
    if not ask(me, 'CGEnterSecretArea', { difficulty = 1 }) then break end
    on.GameMessage_CREnterRoom(me.player, NewRecord('GameMessage_CREnterRoom', { roomguid = me.secretRun.guid }))
    for _ = 1, 100 do
        local run = me.secretRun
        if not run then break end
        local member = run.members[1]
        if run.phase == 'load' then ask(me, 'CRLoadComplete')
        elseif run.phase == 'road' and not run.next then ask(me, 'CRSelectRoad', { select = run.room.id + 1 })
        elseif run.fight and not run.fight.over then run.fight:EndFor(1)
        elseif run.phase == 'play' and not member.done then
            if rooms[run.real.roomtype] then rooms[run.real.roomtype](run, member) end
            if member.offer then ask(me, 'CRSecretAreaSelectItem', { selectHero = me.teams[1].heroes[3] }) end
            on.GameMessage_CRSecretAreaLogicReady(me.player)
        end
        advanceRooms(1)
    end
end
-- Together they only begin.
rich()
ask(me, 'CGPreRoomCreate', each(tables.TeamData.TeamRoomList.rows, function(row) return row.preroomtype == 101 and kind(row.id) or {} end))
ask(me, 'CGPreRoomInvitePlayer', { playerguid = guest.guid })
ask(guest, 'CGPreRoomReplyInvite', { preroomid = me.preRoom.guid })
ask(guest, 'CGPreRoomReady', { ready = true })
if ask(me, 'CGPreRoomStart') then
    choose { me, guest }
    ask(me, 'CGSecretAreaEquipHalidom', { inroom = true, halidombox = {} })
    for _, role in ipairs({ me, guest }) do leaveRoom(role, { roomguid = 0, isActiveQuit = true }) end
end
ask(me, 'CGReplayReEnterRoom', { reply = 0 })
push(me, function() changed.leaders = true end)
me.player:send('GameMessage_GCNotificationRET', { result = 0, content = 'The lanterns will be lit.', single = 1 })

-- A night passes: whatever was said is old by now.
evening = {}
for name, bytes in pairs(saidTo(me)) do evening[name] = bytes end
shortcomings = {}
local answers = {}
for name, id in pairs(GameMessageDefine) do answers[id] = name end
for question, id in pairs(GameMessageDefine) do
    local answer = answers[id + 1]
    if on[question] and not question:find('_CL') and (not evening[answer] or given[answer] == false) then table.insert(shortcomings, answer) end
end
table.sort(shortcomings)
if me.preRoom then ask(me, 'CGPreRoomLeave') end
settings.news, settings.choosing, settings.luck = false, nil, nil
for id, number in pairs(me.items) do me.items[id] = number + 7 end
for _, field in pairs(currencies) do if field ~= 'exp' then me[field] = me[field] + 13 end end
for _, one in pairs(me.heroes) do one.exp, one.star_level = one.exp + 1, math.min(6, one.star_level + 1) end
for _, one in pairs(me.equips) do one.exp = one.exp + 1 end
for _, one in pairs(me.beasts) do one.exp, one.equip_levels[1] = one.exp + 1, one.equip_levels[1] + 1 end
for _, one in pairs(me.leaders) do one.fabao_exp = one.fabao_exp + 1 end
