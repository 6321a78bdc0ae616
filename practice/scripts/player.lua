-- The player himself: pictures, gift codes, places in the rankings.
function everything(role)
    local fields = {
        result = 0, summonerinfo = record(role), leaders = leaderRecords(role), heroes = {}, godbeasts = {}, itemList = bagList(role),
        team_info_list = inOrder(role.teams, true),
    }
    for i, hero in ipairs(inOrder(role.heroes, true)) do fields.heroes[i] = heroRecord(role, hero) end
    for i, beast in ipairs(inOrder(role.beasts, true)) do fields.godbeasts[i] = beastRecord(role, beast) end
    return fields
end
answer('CGPlayerInfo', everything)

local function picture(field, list)
    return function(role, request)
        local row = need(tables.PlayerHeadData[list][request[field]], codes.unknown)
        need((role.items[row.id] or 0) > 0, codes.unknown)
        role[field] = row.id
        changed.attr[field] = true
        return {}
    end
end
answer('CGAlterSummoner', picture('portrait', 'playerHeadList'))
answer('CGAlterSummonerFrame', picture('portraitframe', 'playerFrameList'))

-- Pictures whose time is over leave the bag: the client takes one of each away by itself.
function takePictures(role, ids)
    for _, id in ipairs(ids) do role.items[id] = nil end
    changed.portrait = ids
end

settings.giftCodes = { MOONLIGHT = { { 13000000, 100 }, { 20000001, 1 } } }

answer('CGGiftCode', function(role, request)
    local items = need(settings.giftCodes[request.activecode:upper()], codes.unknown)
    role.codes = role.codes or {}
    need(not role.codes[request.activecode:upper()], codes.taken)
    need(hasRoom(role, items), codes.bagFull)
    role.codes[request.activecode:upper()] = true
    return { rewards = { normal = gainAll(role, items) } }
end)

-- Until enough players are here, others keep them company in the lists.
local company = { 'Aldis', 'Berit', 'Corvin', 'Dunja', 'Edda', 'Falk', 'Greta', 'Hale', 'Ida', 'Joris', 'Kaya', 'Levin' }
settings.company = settings.company or #company

local function ranking(role, kind)
    local places = {}
    for _, account in pairs(accounts) do
        local one = account.role
        if one and one.heroes then places[#places + 1] = { role = one, score = one.scores and one.scores[kind] or 0, grade = one.grades and one.grades[kind] or 1 } end
    end
    for i = 1, settings.company do
        local name, again = company[(i - 1) % #company + 1], (i - 1) // #company
        places[#places + 1] = { score = math.max(10, 2400 - i * 2400 // (settings.company + 6)), grade = math.max(1, 6 - i * 6 // settings.company), role = {
            guid = i, charname = again > 0 and name .. ' ' .. again + 1 or name, level = 8 + i % 12, portrait = portraitOf(i), portraitframe = role.portraitframe } }
    end
    table.sort(places, function(a, b) return a.score > b.score or a.score == b.score and a.role.guid < b.role.guid end)
    return places
end

answer('CGRequireRank', function(role, request)
    local kind = request.ranktype
    local reply = { ranktype = kind, ranklist = {} }
    for rank, place in ipairs(ranking(role, kind)) do
        local who = place.role
        if rank >= request.start and rank <= request['end'] then
            table.insert(reply.ranklist, { rank = rank, rankdata = {
                playerguid = who.guid, score = place.score, name = who.charname, portrait = who.portrait, portraitframe = who.portraitframe, level = who.level,
                worldname = servers[1].name, duan = place.grade,
            } })
        end
        if who == role then reply.selfrank, reply.selfscore, reply.selfduan = rank, place.score, place.grade end
    end
    return reply
end)

-- At a season's end a letter brings what the place among the best is worth.
local SEASON = 28  -- days
function payRankings(role, before)
    if before // SEASON == today() // SEASON then return end
    for kind in pairs(role.scores or {}) do
        for rank, place in ipairs(ranking(role, kind)) do
            for _, row in ipairs(tables.RankListRewardData.RankListRewardList.rows) do
                if place.role == role and row.ranktype == kind and row.rankdownlimit <= rank and rank <= row.rankuplimit then addMail(role, { mailid = row.rewardmail }) end
            end
        end
    end
end
