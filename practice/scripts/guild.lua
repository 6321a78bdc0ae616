-- Guilds. A member's place stands in guild.members, by the player's guid; role.guildid and role.guildrole repeat the player's own.
guilds = {}

local function value(name) return find(tables.GuildData.GuildConstanList, { name = name }).value end
local function number(name) return math.tointeger(tonumber(value(name))) end
local function rights(rank) return tables.GuildData.GuildPowerConfigList[rank] or {} end
local function size(map)
    local count = 0
    for _ in pairs(map) do count = count + 1 end
    return count
end
local function length(text)  -- in UTF-16 units
    local units = 0
    for _, letter in utf8.codes(text, true) do units = units + (letter > 0xffff and 2 or 1) end
    return units
end

local function roleBy(guid)
    for _, account in pairs(accounts) do
        if account.role and account.role.heroes and account.role.guid == guid then return account.role end
    end
end

local function addGuild(fields)
    local guild = {
        guid = newGuid(), icon = 1, announcement = '', declaration = '', level = 1, fund = 0, applyneedapproval = 1, applyminlv = 0, applyminrank = 0,
        members = {}, applicants = {}, history = {},
    }
    for key, field in pairs(fields) do guild[key] = field end
    guilds[guild.guid] = guild
    return guild
end

-- Others have their guilds already. Their members are only names, but for the presidents.
local others = {
    { 'Moon Ferry', 'We row at night. Bring a lantern and a song.' }, { 'Lantern Watch', 'Somebody has to stay awake. Why not together?' },
    { 'Silver Foxes', 'Small, quick, and always back for supper.' }, { 'The Long Table', 'Whoever is hungry may sit down. Heroes cook.' },
    { 'Star Readers', 'We look up. Sometimes somebody looks back.' }, { 'Winter Keep', 'Old walls, warm halls. Quiet players welcome.' },
}
local leaders = { 'Aldis', 'Berit', 'Corvin', 'Dunja', 'Edda' }  -- whoever writes to them gets an answer
settings.guilds = settings.guilds or 24

local function settle()
    if next(guilds) then return end
    for i = 1, settings.guilds do
        local again, one = (i - 1) // #others, others[(i - 1) % #others + 1]
        local guild = addGuild({
            name = again > 0 and one[1] .. ' ' .. again + 1 or one[1], declaration = one[2], icon = (i - 1) % #tables.GuildData.GuildIconList.rows + 1, level = 1 + i * 7 % 5,
            applyneedapproval = i % 3 == 0 and 0 or 1, applyminlv = i % 4 == 1 and 10 or 0, applyminrank = i % 5 == 2 and 2 or 0, leader = leaders[(i - 1) % #leaders + 1],
        })
        for place = 1, 3 + i * 5 % 18 do
            guild.members[place] = {
                guid = place, role = place == 1 and number('PresidentID') or number('MemberID'), name = leaders[(i + place - 2) % #leaders + 1], level = 5 + place,
                portrait = portraitOf(place), portraitframe = tables.PlayerHeadData.playerFrameList.rows[1].id,
            }
        end
    end
end

local function most(guild) return rights(number('MemberID'))['num' .. guild.level] or 30 end

-- What `role` may know of a guild.
local function guildRecord(guild, role)
    local me, president = guild.members[role.guid], nil
    local there = 0
    for guid, member in pairs(guild.members) do
        if member.role == number('PresidentID') then president = member end
        if online(guid) then there = there + 1 end
    end
    local leader = president and roleBy(president.guid) or guild.leader and companion(guild.leader)
    local info = {
        guid = guild.guid, name = guild.name, icon = guild.icon, declaration = guild.declaration, level = guild.level, fund = guild.fund, member = size(guild.members),
        memberonline = there, membermax = most(guild), applyneedapproval = guild.applyneedapproval, applyminlv = guild.applyminlv, applyminrank = guild.applyminrank,
        role = me and me.role or guild.applicants[role.guid] and 0 or -1, leader = leader and leader.charname or guild.leader or '', leader_guid = leader and leader.guid or 0,
        leader_level = leader and leader.level or 12, leader_portrait = (leader or role).portrait, leader_portraitframe = (leader or role).portraitframe,
        leader_status = leader and online(leader.guid) and 1 or 0,
    }
    if me then
        info.announcement, info.applicants, info.checkin = guild.announcement, size(guild.applicants), me.checkin == today() and 1 or 0
        info.totalcontribution, info.weekcontribution = me.total, me.week
    end
    return info
end

local function memberRecord(guild, guid)
    local member, role = guild.members[guid] or { role = 0 }, roleBy(guid)
    local who = role or member
    return {
        guid = guid, name = role and role.charname or member.name, portrait = who.portrait, portraitframe = who.portraitframe, level = who.level, role = member.role,
        weekcontribution = member.week or 0, totalcontribution = member.total or 0, entertime = member.entertime, unBanSpeakTime = member.silent or 0,
        last_logout_time = online(guid) and 0 or role and role.lastlogin or now() - 3600 * 5, pvp_duan = role and role.grades and role.grades[1] or 1, status = online(guid) and 1 or 0,
    }
end

local function guildOf(role)
    settle()
    return need(guilds[role.guildid], codes.noGuild)
end

local function standing(role) return rights(guildOf(role).members[role.guid].role) end

local function tellPlayer(guid, message, fields)
    local role = online(guid)
    if role then role.player:send(message, fields) end
end

-- All members but one hear of a change: who changed, and what the guild's chat says of it.
local function tellOthers(guild, guid, event, params)
    if event then table.insert(guild.history, { type = event, parameters = params }) end
    for other in pairs(guild.members) do
        if other ~= guid then tellPlayer(other, 'GameMessage_CGGuildMemberInfoPushRET', { memberinfo = { guild.members[guid] and memberRecord(guild, guid) or { guid = guid, role = -1, name = '' } } }) end
        if event then tellPlayer(other, 'GameMessage_GCGuildHistoryNotifyRET', { result = 0, history = { type = event, parameters = params } }) end
    end
end

-- Into a guild or, without one, out of it. The player's own record comes first.
local function settleIn(role, guild, rank)
    push(role, function()
        role.guildid, role.guildrole = guild and guild.guid or 0, rank
        changed.attr.guildid = true
    end)
    if guild then
        guild.members[role.guid] = { guid = role.guid, role = rank, entertime = now(), week = 0, total = 0 }
        for _, other in pairs(guilds) do other.applicants[role.guid] = nil end
    end
end

local function fits(guild, role)
    return role.level >= guild.applyminlv and (role.grades and role.grades[1] or 1) >= guild.applyminrank and size(guild.members) < most(guild)
end

local function join(role, guild)
    settleIn(role, guild, number('MemberID'))
    tellOthers(guild, role.guid, 1, { role.charname })
end

-- Who has waited for consent is let in.
local function admit(role, guild)
    join(role, guild)
    tellPlayer(role.guid, 'GameMessage_GCGuildInfoPushRET', { result = 0, type = 3, guildinfo = guildRecord(guild, role) })
end

local function checkName(name)
    need(length(name) >= number('MinNameLength') and length(name) <= number('MaxNameLength'), codes.limit)
    for _, guild in pairs(guilds) do need(guild.name ~= name, codes.nameTaken) end
end
local function checkWords(words) need(length(words) <= number('MaxGuildAnnouncement'), codes.limit) end

answer('CGGuildInfo', function(role) return { guildinfo = guildRecord(guildOf(role), role) } end)

answer('CGGuildList', function(role, request)
    settle()
    local reply, all = { page = request.page, guildinfo = {} }, inOrder(guilds, true)
    need(request.page >= 1 and request.page <= #all // 10 + 2, codes.unknown)
    for i = request.page * 10 - 9, math.min(request.page * 10, #all) do table.insert(reply.guildinfo, guildRecord(all[i], role)) end
    return reply
end)

answer('CGSearchGuild', function(role, request)
    settle()
    local found, wanted = {}, (request.name or ''):lower()
    for _, guild in ipairs(inOrder(guilds, true)) do
        if #found < 50 and (guild.guid == request.guid or wanted ~= '' and guild.name:lower():find(wanted, 1, true)) then found[#found + 1] = guildRecord(guild, role) end
    end
    return { guildinfo = found }
end)

answer('CGCreateGuild', function(role, request)
    settle()
    need(role.guildid == 0, codes.inUse)
    local name, declaration = request.name or '', request.declaration or ''
    checkName(name)
    checkWords(declaration)
    need(tables.GuildData.GuildIconList[request.icon], codes.unknown)
    payAside(role, { { number('CreateCostCurrency'), number('CreateCostCurrencyNum') } })
    local guild = addGuild({ name = name, declaration = declaration, icon = request.icon })
    settleIn(role, guild, number('PresidentID'))
    if say then say(3000, role, { role.charname, name }) end
    return { guildinfo = guildRecord(guild, role) }
end)

-- To this guild, to that player's, or to any that is open.
answer('CGApplyGuild', function(role, request)
    settle()
    local guild = guilds[request.guid]
    if request.cancel == 1 then
        need(guild and guild.applicants[role.guid], codes.unknown)
        guild.applicants[role.guid] = nil
        return { result = 2121 }
    end
    need(role.guildid == 0, codes.inUse)
    if not guild and request.playerguid ~= 0 then
        local other = need(roleBy(request.playerguid), codes.unknown)
        guild = need(guilds[other.guildid], codes.noGuild)
    elseif not guild then
        for _, one in ipairs(inOrder(guilds, true)) do
            if one.applyneedapproval == 0 and fits(one, role) then guild = one break end
        end
        need(guild, codes.unknown)
    end
    needLevel(role, guild.applyminlv)
    need(fits(guild, role), codes.tooLow)
    if guild.applyneedapproval == 0 then
        join(role, guild)
        return { guildinfo = guildRecord(guild, role) }
    end
    guild.applicants[role.guid] = now()
    if guild.leader then  -- he says yes to everybody
        after(2, function()
            if guild.applicants[role.guid] and role.guildid == 0 and fits(guild, role) then admit(role, guild) end
        end)
    end
    return { result = 2103 }
end)

local function leave(guild, guid)
    guild.members[guid] = nil
    local role = roleBy(guid)
    if role then settleIn(role, nil, 0) end
end

answer('CGLeaveGuild', function(role)
    local guild = guildOf(role)
    need(guild.members[role.guid].role ~= number('PresidentID') or size(guild.members) == 1, codes.inUse)  -- first somebody else has to lead
    leave(guild, role.guid)
    if not next(guild.members) then guilds[guild.guid] = nil end
    tellOthers(guild, role.guid, 2, { role.charname })
    return {}
end)

answer('CGGuildMemberList', function(role)
    local guild, list = guildOf(role), {}
    for _, guid in ipairs(inOrder(guild.members)) do list[#list + 1] = memberRecord(guild, guid) end
    if rights(guild.members[role.guid].role).allowin == 1 then
        for _, guid in ipairs(inOrder(guild.applicants)) do list[#list + 1] = memberRecord(guild, guid) end
    end
    return { memberinfo = list }
end)

answer('CGGuildApproveApply', function(role, request)
    local guild = guildOf(role)
    need(standing(role).allowin == 1, codes.closed)
    if request.agree == 2 then
        guild.applicants = {}
        return { playerguid = 0 }
    end
    local other = roleBy(request.playerguid)
    local waits = guild.applicants[request.playerguid] and other and other.guildid == 0
    guild.applicants[request.playerguid] = nil
    if not waits then return { result = codes.unknown, playerguid = request.playerguid } end
    if request.agree == 1 then
        if size(guild.members) >= most(guild) then return { result = codes.limit, playerguid = request.playerguid } end
        admit(other, guild)
    end
    return { playerguid = request.playerguid }
end)

local function setRank(guild, guid, rank)
    guild.members[guid].role = rank
    local role = roleBy(guid)
    if role then role.guildrole = rank end
    tellPlayer(guid, 'GameMessage_GCGuildInfoPushRET', { result = 0, type = 2, role = rank })
end

answer('CGSetGuildRole', function(role, request)
    local guild, mine, president = guildOf(role), standing(role), number('PresidentID')
    local other, rank = need(guild.members[request.playerguid], codes.unknown), request.role
    local name = memberRecord(guild, request.playerguid).name
    if request.playerguid == role.guid then  -- who follows an absent president
        need(rank == president and other.role ~= president, codes.closed)
        for guid, member in pairs(guild.members) do
            if member.role == president then
                local away = memberRecord(guild, guid).last_logout_time
                need(away ~= 0 and now() - away > mine.auto * 3600, codes.closed)
                setRank(guild, guid, number('MemberID'))
            end
        end
        setRank(guild, role.guid, rank)
    elseif rank == -1 then
        need(mine.kickout ~= 0 and other.role >= mine.kickout, codes.closed)
        leave(guild, request.playerguid)
        tellPlayer(request.playerguid, 'GameMessage_GCGuildInfoPushRET', { result = 0, type = 4 })
        tellOthers(guild, request.playerguid, 3, { name })
        return { playerguid = request.playerguid, role = rank }
    else
        need(mine.appoint ~= 0 and other.role >= mine.appoint and rank >= mine.appoint and rank ~= other.role and rights(rank).id, codes.closed)
        local holders = 0
        for _, member in pairs(guild.members) do holders = holders + (member.role == rank and 1 or 0) end
        need(rank == president or rank == number('MemberID') or holders < rights(rank)['num' .. guild.level], codes.limit)
        setRank(guild, request.playerguid, rank)
        if rank == president then setRank(guild, role.guid, number('MemberID')) end
    end
    tellOthers(guild, request.playerguid, 4, { name, tostring(rank) })  -- by its number: everybody reads it in his own language
    return { playerguid = request.playerguid, role = rank }
end)

answer('CGSetGuildMemberBanSpeak', function(role, request)
    local mine, member = standing(role), need(guildOf(role).members[request.playerguid], codes.unknown)
    need(mine.banword ~= 0 and member.role >= mine.banword, codes.closed)
    member.silent = request.ban == 1 and now() + 86400 or 0
    return { playerguid = request.playerguid, unBanSpeakTime = member.silent }
end)

-- Only what is there changes, and each by its own right.
local settable = { declaration = 'purpose', announcement = 'an', applyminlv = 'demand', applyminrank = 'demand', applyneedapproval = 'demand', icon = 'appoint', name = 'appoint' }

answer('CGSetGuildInfo', function(role, request)
    local guild, mine, new = guildOf(role), standing(role), need(request.guildinfo, codes.unknown)
    for field, right in pairs(settable) do
        if new[field .. 'Specified'] then need(mine[right] == 1, codes.closed) end
    end
    for _, field in ipairs({ 'declaration', 'announcement' }) do
        if new[field .. 'Specified'] then checkWords(new[field]) end
    end
    if new.iconSpecified then need(tables.GuildData.GuildIconList[new.icon], codes.unknown) end
    if new.nameSpecified then
        checkName(new.name)
        payAside(role, { { number('ChangeCostCurrency'), number('ChangeCostCurrencyNum') } })
    end
    for field in pairs(settable) do
        if new[field .. 'Specified'] then guild[field] = new[field] end
    end
    return { guildinfo = guildRecord(guild, role), namechanged = new.nameSpecified and 1 or 0 }
end)

answer('CGGuildCheckIn', function(role)
    local guild = guildOf(role)
    local member = guild.members[role.guid]
    need(member.checkin ~= today(), codes.taken)
    member.checkin = today()
    member.week, member.total, guild.fund = member.week + 10, member.total + 10, guild.fund + 10
    return { rewards = { normal = gainAll(role, contents(number('OnceSignContribution'))) } }
end)

answer('CGGetGuildHistory', function(role) return { history = guildOf(role).history } end)
