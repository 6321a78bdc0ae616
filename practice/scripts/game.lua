-- The game server: entry, roles, and what the client asks for right after it.
local fields = {
    'guid', 'portrait', 'portraitframe', 'level', 'charname', 'currency_1', 'currency_2', 'gold', 'stamina', 'exp', 'laststaminarecover', 'timestamp', 'guildid',
    'currency_exchange', 'createtime', 'newbiecomplete', 'herobag_extendtimes', 'equipbag_extendtimes', 'assist_hero', 'forbid_apply', 'checkpoint',
    'gachatimes', 'secretareatimes', 'buytimeslist', 'payment', 'token_1', 'token_2', 'token_3', 'token_4', 'token_5', 'token_6', 'token_7', 'token_8', 'token_9', 'token_10',
}

-- The player's own record, as it is now.
function record(role)
    complete(role)
    passDay(role)
    recover(role)
    forgetChanges()
    role.timestamp = now()
    local info = { staminauplimit = maxStamina(role) }
    for _, field in ipairs(fields) do info[field] = role[field] end
    return info
end

local function enter(player, account)
    player.account = account
    account.role.player = player
    player:send('GameMessage_GCLoginRET', { result = 0, summonerinfo = record(account.role), worldid = 1, playerguid = account.role.guid, danmu_uri = feedAddress })
end

function on.GameMessage_CGLogin(player, request)
    local account = tickets[request.verifycode]
    if not account or account.guid ~= request.accountguid then return player:send('GameMessage_GCLoginRET', { result = -2 }) end
    player.account = account
    if account.role then account.role.inGame = false end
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
            return player:send('GameMessage_GCCreateSummonerRET', { result = codes.nameTaken })
        end
    end
    account.role = { guid = newGuid(), charname = request.summonername }
    account.recent = { 1 }
    addMail(complete(account.role), { mailid = 1, context_extra = { request.summonername } })  -- a welcome
    player:send('GameMessage_GCCreateSummonerRET', { result = 0, summonerinfo = record(account.role) })
    enter(player, account)
end

function on.GameMessage_CGReConnect(player, request)
    local account = tickets[request.verifycode]
    if not account or not account.role then return player:send('GameMessage_GCReConnectRET', { result = 1 }) end
    if request.gameversion ~= settings.gameversion then return player:send('GameMessage_GCReConnectRET', { result = 2 }) end
    player.account = account
    account.role.player = player
    player:send('GameMessage_GCReConnectRET', { result = 0, summonerdata = record(account.role), worldid = 1 })
    if account.role.inGame then enter(player, account) end  -- it then fetches everything that may have changed
end

-- The last question after the entry.
answer('CGGetBuffList', function(role)
    role.inGame = true
    return { bufflist = inOrder(role.buffs, true) }
end)

function on.GameMessage_CGLagTest(player, request) player:send('GameMessage_GCLagTestRET', { time = request.time }) end
-- Who hasn't logged in since his line was lost hears nothing, and asks.
function on.GameMessage_CRHeartBeat(player)
    if roleAt(player) then player:send('GameMessage_RCHeartBeatRET', { result = 0, timestamp = now() }) end
end
