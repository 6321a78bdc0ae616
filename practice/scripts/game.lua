-- The game server: entry, roles, and the answers that fill the client's state.
local function now() return os.time() end

local function newRole(account, name)
    lastGuid = lastGuid + 1
    return { guid = lastGuid, charname = name, portrait = 1001, portraitframe = 0, level = 12, exp = 460, gold = 128400, currency_1 = 1250,
        currency_2 = 30, stamina = 58, laststaminarecover = now(), createtime = now(), checkpoint = 1000, buytimeslist = { list = {} } }
end

local function record(role)
    role.timestamp = now()
    return role
end

local function enter(player, account)
    player.account = account
    player:send('GameMessage_GCLoginRET', { result = 0, summonerinfo = record(account.role), worldid = 1, playerguid = account.role.guid })
end

function on.GameMessage_CGLogin(player, request)
    local account = tickets[request.verifycode]
    if not account or account.guid ~= request.accountguid then return player:send('GameMessage_GCLoginRET', { result = -2 }) end
    player.account = account
    if settings.refuse then return player:send('GameMessage_GCLoginRET', { result = settings.refuse }) end
    if settings.full and not request.forceenter then
        return player:send('GameMessage_GCLoginRET', { result = -5, queuelength = settings.queue, queuetime = settings.queueSeconds })
    end
    if not account.role then return player:send('GameMessage_GCLoginRET', { result = -1 }) end
    enter(player, account)
end

function on.GameMessage_CGCreateSummoner(player, request)
    local account = player.account
    if not account then return end
    for _, other in pairs(accounts) do
        if other.role and other.role.charname == request.summonername then
            return player:send('GameMessage_GCCreateSummonerRET', { result = 1002 })
        end
    end
    account.role = newRole(account, request.summonername)
    account.recent = { 1 }
    player:send('GameMessage_GCCreateSummonerRET', { result = 0, summonerinfo = record(account.role) })
    enter(player, account)
end

function on.GameMessage_CGReConnect(player, request)
    local account = tickets[request.verifycode]
    if not account or not account.role then return player:send('GameMessage_GCReConnectRET', { result = 1 }) end
    if request.gameversion ~= settings.gameversion then return player:send('GameMessage_GCReConnectRET', { result = 2 }) end
    player.account = account
    player:send('GameMessage_GCReConnectRET', { result = 0, summonerdata = record(account.role), worldid = 1 })
end

-- The questions after the entry, in the client's order. What a player doesn't have yet is an empty list.
local answers = {
    GameMessage_CGFetchHeroInventory = 'GameMessage_GCFetchHeroInventoryRet',
    GameMessage_FetchScene = 'GameMessage_GCFetchSceneRET',
    GameMessage_CGFetchChapter = 'GameMessage_GCFetchChapterRET',
    GameMessage_CGFetchTeam = 'GameMessage_GCFetchTeamRet',
    GameMessage_CGFetchBag = 'GameMessage_GCFetchBagRET',
    GameMessage_CGSecretAreaInfo = 'GameMessage_GCSecretAreaInfoRET',
    GameMessage_CGMissionData = 'GameMessage_GCMissionDataRET',
    GameMessage_CGReqAnnouncement = 'GameMessage_GCReqAnnouncementRET',
    GameMessage_CGActivityInfo = 'GameMessage_GCActivityInfoRET',
    GameMessage_CGFectchHeroCollection = 'GameMessage_GCFectchHeroCollectionRET',
    GameMessage_CGGetFashionList = 'GameMessage_GCGetFashionListRET',
    GameMessage_CGGetMonthCardInfo = 'GameMessage_GCGetMonthCardInfoRET',
    GameMessage_CGGetAccumulateRechargeInfo = 'GameMessage_GCGetAccumulateRechargeInfoRET',
    GameMessage_CGGetBuffList = 'GameMessage_CGGetBuffListRET',
}
for question, answer in pairs(answers) do
    on[question] = function(player)
        player:send(answer, { result = settings.failing == answer and 7 or 0 })
    end
end

-- For tests and for whoever plays server: everybody learns of it.
function everybody(message, fields)
    for _, player in ipairs(connections()) do player:send(message, fields) end
end
