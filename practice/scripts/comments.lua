-- What players say about heroes, and think at points of the story. It is read over HTTP, one JSON object a line: commentFeed(path) gives it.
local lastId = 0
local heroes, stories = {}, {}  -- by group, by story

local function json(fields)
    local parts = {}
    for key, value in pairs(fields) do
        if type(value) == 'string' then
            if not utf8.len(value) then value = value:gsub('[\x80-\xff]', '?') end
            value = '"' .. value:gsub('[%c"\\]', function(letter) return ('\\u%04x'):format(letter:byte()) end) .. '"'
        end
        parts[#parts + 1] = ('"%s":%s'):format(key, value)
    end
    return '{' .. table.concat(parts, ',') .. '}'
end

local function write(into, fields)
    lastId = lastId + 1
    fields.D, fields.W, fields.I = lastId, fields.W or 1, fields.I or now() * 1000
    into[#into + 1] = fields
    return fields
end

-- Others were here before.
local people = { 'Aldis', 'Berit', 'Corvin', 'Dunja', 'Edda', 'Falk', 'Greta', 'Hale' }
local opinions = {
    'Never leaves the front row, and never complains about it.', 'Give the boots with speed first. Everything else can wait.', 'My grandmother plays with this one. She wins.',
    'Good in the beginning, better in the end, tired in between.', 'Looks harmless. Ask the warlock.', 'Pairs well with anybody who heals.',
    'I came for the hat and stayed for the second skill.', 'Wait with the great skill until the wolf howls.', 'Underrated, and quite happy about it.',
    'The voice alone is worth the pieces.', 'Third try, and still my favourite.', 'Take a shield along. Trust me.',
}
local thoughts = { 'Here it comes!', 'I love this part', 'The lanterns!', 'Who else is here tonight?', 'Oh no', 'That music', 'Mira!!', 'Watch the left side', 'Again!', 'So pretty', 'Hello from the bridge', 'He knew it all along' }

local function commentsOn(group)
    if heroes[group] then return heroes[group] end
    heroes[group] = {}
    for i = 1, 5 + group % 6 do
        write(heroes[group], { G = tostring(i), N = people[(i + group) % #people + 1], W = i % 3 == 0 and 2 or 1, H = group, C = opinions[(i * 5 + group) % #opinions + 1], L = (i * 37 + group * 11) % 90, I = (now() - i * 5400) * 1000 })
    end
    return heroes[group]
end

local function thoughtsOn(story)
    if stories[story] then return stories[story] end
    stories[story] = {}
    local points = {}
    for _, line in ipairs(tables.StoryData.storyList.rows) do
        if line.dialogId == story then points[#points + 1] = line.id end
    end
    local row = tables.LevelData.storyList[story]
    local movie = row and #points == 0 and row.levelId == 0
    for i = 1, math.max(18, #points * 3) do
        write(stories[story], { G = tostring(i), N = people[i % #people + 1], S = story, C = thoughts[(i * 7 + story) % #thoughts + 1], T = #points > 0 and points[i % #points + 1] or movie and i * 700 or 0 })
    end
    return stories[story]
end

function commentFeed(path)
    local kind, id = path:match('^/(%a+)/(%d+)$')
    id = math.tointeger(tonumber(id))
    if not id or settings.feedsFail then return nil end
    local list = {}
    if kind == 'danmu' then list = thoughtsOn(id)
    elseif kind == 'comment' then list = commentsOn(id)
    elseif kind == 'like' then
        for _, line in ipairs(commentsOn(id)) do list[#list + 1] = line end
        table.sort(list, function(a, b) return a.L > b.L or a.L == b.L and a.D < b.D end)
        list = { table.unpack(list, 1, constant('comment_hot_num')) }
    else return nil end
    local lines = {}
    for i, line in ipairs(list) do lines[i] = json(line) end
    return table.concat(lines, '\n')
end

local function length(text) return utf8.len(text) or #text end

answer('CGAddHeroComment', function(role, request)
    need(tables.HeroData.heroMainlist[request.heroId], codes.unknown)
    needLevel(role, constant('comment_send_level_limit'))
    need(request.content:find('%S') and length(request.content) <= 100, codes.limit)
    local group = request.heroId // 10
    write(commentsOn(group), { G = tostring(role.guid), N = role.charname, H = group, C = request.content, L = 0 })
    return { heroId = request.heroId, content = request.content }
end)

answer('CGLikeHeroComment', function(role, request)
    for _, line in ipairs(commentsOn(request.heroId // 10)) do
        if line.D == request.commentId then
            role.liked = role.liked or {}
            need(not role.liked[line.D], codes.taken)
            role.liked[line.D], line.L = true, line.L + 1
            return { commentId = line.D, heroId = request.heroId }
        end
    end
    refuse(codes.unknown)
end)

answer('CGAddDanmu', function(role, request)
    need(request.content ~= '' and length(request.content) <= constant('danmu_input_limit'), codes.limit)
    write(thoughtsOn(request.storyId), { G = tostring(role.guid), N = role.charname, S = request.storyId, C = request.content, T = request.time })
    return { storyId = request.storyId, content = request.content, time = request.time }
end)
