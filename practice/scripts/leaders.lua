-- Leaders, who share the player's level: skills, points, the weapon and its talents.
local data, LIGHT = tables.LeaderMainData, 16000000

local function rowOf(leader) return data.LeaderMainList[leader.config_id] or need(nil, codes.unknown) end

-- Skills open by the player's level or by a talent.
local function skillsOf(role, leader)
    local list = {}
    for _, row in ipairs(data.LeaderSkillUnlockList.rows) do
        local talent = row.unlocktalentgroupid
        if row.leaderid == leader.config_id and row.skillid ~= 0 and role.level >= row.unlocklevel
            and (talent == 0 or (leader.talents[talent] or 0) > 0) then list[#list + 1] = row.skillid end
    end
    return list
end

-- A player's level gives points, which the properties have taken.
local function pointsLeft(role, leader)
    local rule, spent = data.LeaderPropertyAdjustList[leader.config_id], 0
    for _, points in ipairs(leader.attrivutes_levels) do spent = spent + points end
    return (rule and math.max(0, role.level - rule.propertyopenlevel) or 0) - spent * math.max(1, constant('propertypoint_cost'))
end

local function talentIds(leader)
    local list = {}
    for _, node in ipairs(inOrder(leader.talents)) do list[#list + 1] = node * 100 + leader.talents[node] end
    return list
end

function leaderRecord(role, leader)
    local row = tables.HeroData.heroMainlist[leader.config_id]
    return {
        playerguid = role.guid, config_id = leader.config_id, guid = leader.guid, level = role.level, exp = role.exp, faction = row and row.faction,
        fabao_id = leader.fabao_id, fabao_level = leader.fabao_level, fabao_exp = leader.fabao_exp, attrivutes = pointsLeft(role, leader),
        attrivutes_levels = leader.attrivutes_levels, talents = talentIds(leader), skills = leader.skills, skilllist = skillsOf(role, leader),
        ismain = leader.ismain, fashion_id = leader.fashion_id, attr = leaderAttr(role, leader),
    }
end

function leaderRecords(role)
    local list = {}
    for i, leader in ipairs(inOrder(role.leaders, true)) do list[i] = leaderRecord(role, leader) end
    return list
end

function newLeader(role, id)
    for _, leader in pairs(role.leaders) do
        if leader.config_id == id then return leader end
    end
    local row, unit = data.LeaderMainList[id], tables.HeroData.heroMainlist[id]
    local leader = {
        guid = newGuid(), config_id = id, fabao_id = row and row.fabaoid or 0, fabao_level = 1, fabao_exp = 0, attrivutes_levels = { 0, 0, 0, 0, 0, 0, 0 },
        talents = {}, skills = {}, ismain = next(role.leaders) and 0 or 1, fashion_id = unit and unit.fashionId or 0,
    }
    local known = skillsOf(role, leader)
    for slot = 1, math.max(4, row and row.maxskill or 0) do leader.skills[slot] = known[slot] or 0 end
    role.leaders[leader.guid] = leader
    if leader.fashion_id ~= 0 then role.fashions[leader.fashion_id] = true end
    if unit then
        role.groups[unit.idgroup] = true
        bringPortrait(role, unit.idgroup)
    end
    changed.leaders = true
    return leader
end

function mainLeader(role)
    for _, leader in pairs(role.leaders) do
        if leader.ismain == 1 then return leader end
    end
    return need(nil, codes.unknown)
end

-- Those whom the player's level or a won battle of the story brings.
function unlockLeaders(role)
    for _, row in ipairs(data.LeaderMainList.rows) do
        local open
        if row.unlocklevel ~= 0 then open = role.level >= row.unlocklevel else open = row.unlockscene ~= 0 and won(role, row.unlockscene) end
        if open then newLeader(role, row.id) end
    end
end

-- The player's experience. Gives what a battle's result shows, without a unit.
function addExp(role, exp)
    local change = { expold = role.exp, lvold = role.level }
    local most = #data.LeaderExpList.rows
    role.exp = role.exp + exp
    while role.level < most do
        local row = data.LeaderExpList[role.level]
        if row.exp <= 0 or role.exp < row.exp then break end
        role.exp = role.exp - row.exp
        role.level = role.level + 1
    end
    if role.level >= most then role.exp = 0 end
    changed.attr.exp = true
    if role.level > change.lvold then
        changed.attr.level, changed.leaders = true, true
        unlockLeaders(role)
        levelReached(role)
    end
    change.expnew, change.lvnew = role.exp, role.level
    return change
end

answer('CGChangeLeader', function(role, request)
    local chosen = need(role.leaders[request.leaderguid], codes.unknown)
    for _, leader in pairs(role.leaders) do leader.ismain = leader == chosen and 1 or 0 end
    return { leader = leaderRecords(role) }
end)

-- The first slot stays. Nothing for something empties its slot, something for nothing fills the first empty one.
answer('CGLeaderChangeSkill', function(role, request)
    local leader = mainLeader(role)
    local from, to, place = request.sourceskillid, request.targetskillid, nil
    for slot = #leader.skills, 2, -1 do
        if leader.skills[slot] == from then place = slot end
    end
    need(place, codes.inUse)
    if to ~= 0 then
        local known = false
        for _, skill in ipairs(skillsOf(role, leader)) do known = known or skill == to end
        need(known, codes.tooLow)
        for _, skill in ipairs(leader.skills) do need(skill ~= to, codes.inUse) end
    end
    leader.skills[place] = to
    return { skills = leader.skills }
end)

local limits = { 'maxhppoint', 'maxatkpoint', 'maxspeedup', 'maxspeeddown', 'maxdefpoint', 'maxcriratepoint' }

answer('CGLeaderPropertyAdjust', function(role, request)
    local leader = mainLeader(role)
    local rule = need(data.LeaderPropertyAdjustList[leader.config_id], codes.unknown)
    local levels, sum = { table.unpack(leader.attrivutes_levels) }, 0
    for i = 0, #request.adjustdata - 1 do
        local one = request.adjustdata[i]
        local place = need(limits[one.propertytype] and one.propertytype + 1, codes.unknown)
        levels[place] = levels[place] + times(one.addvalue)
        sum = sum + one.addvalue
        need(levels[place] <= rule[limits[one.propertytype]], codes.limit)
    end
    need(sum > 0 and sum * math.max(1, constant('propertypoint_cost')) <= pointsLeft(role, leader), codes.material)
    leader.attrivutes_levels = levels
    return { leader = leaderRecord(role, leader) }
end)

answer('CGLeaderResetProperty', function(role)
    local leader = mainLeader(role)
    payAside(role, { { constant('property_reset_item'), constant('property_reset_item_num') } })
    leader.attrivutes_levels = { 0, 0, 0, 0, 0, 0, 0 }
    return { leader = leaderRecord(role, leader) }
end)

-- Each level lit anywhere makes the next one dearer.
answer('CGLeaderTalentKaiGuang', function(role, request)
    local leader = mainLeader(role)
    local node = need(data.LeaderFabaoTalentList[request.talentid // 100], codes.unknown)
    local level, lit = leader.talents[node.id] or 0, 0
    need(node.leaderid == leader.config_id and request.talentid % 100 == level, codes.unknown)
    need(level < node.maxpoint, codes.limit)
    local open = level > 0 or node.isstart > 0
    for i = 1, 6 do
        local other = data.LeaderFabaoTalentList[node['link' .. i]]
        local its = other and leader.talents[other.id] or 0
        open = open or its > 0 and its >= other.unlocklv
    end
    need(open, codes.tooLow)
    for _, points in pairs(leader.talents) do lit = lit + points end
    local price = node.basecost
    for _, row in ipairs(data.LeaderFabaoTalentCostList.rows) do
        if row.minitime <= lit and lit <= row.maxtime then
            price = price + lit * row.cost
            break
        end
    end
    pay(role, { { LIGHT, price } })
    leader.talents[node.id] = level + 1
    happened(role, 'talents', 1)
    return { leader = leaderRecord(role, leader) }
end)

answer('CGSacrificeLeader', function(role, request)
    local leader = mainLeader(role)
    local pieces = loosePieces(role, request.equipguid)
    need(#pieces > 0, codes.unknown)
    local exp, light = 0, 0
    for _, piece in ipairs(pieces) do
        local row = need(find(data.LeaderFabaoSacrificeList, { star = piece.star, quality = piece.quality }), codes.wrongMaterial)
        exp, light = exp + row.exppoint, light + row.skillpoint
    end
    for _, piece in ipairs(pieces) do role.equips[piece.guid] = nil end
    local change = { heroguid = leader.guid, expold = leader.fabao_exp, lvold = leader.fabao_level }
    leader.fabao_exp = leader.fabao_exp + exp
    local most = rowOf(leader).fabaomaxlevel
    while leader.fabao_level < most do
        local row = data.LeaderFabaoPropertyList[leader.fabao_id * 10000 + leader.fabao_level]
        if not row or row.exp <= 0 or leader.fabao_exp < row.exp then break end
        leader.fabao_exp = leader.fabao_exp - row.exp
        leader.fabao_level = leader.fabao_level + 1
    end
    if leader.fabao_level >= most then leader.fabao_exp = 0 end
    change.expnew, change.lvnew = leader.fabao_exp, leader.fabao_level
    gain(role, LIGHT, light)
    happened(role, 'sacrificed', #pieces)
    return { exp = change, equips = pieces, leader = leaderRecord(role, leader) }
end)
