-- The practice game's servers. on.MESSAGE = function(player, request) answers with player:send(MESSAGE, fields).
-- `player` is the connection: it keeps whatever is stored in it.
on = {}

-- What tests and the practice run may change.
settings = {
    gameversion = '1.0.0',
    bundleversion = 0,
    resurl = {},
    forceupdateurl = 'https://example.org/client',
    announcement = 'The lanterns are lit!\n\nWelcome to the practice server. Any name and password make an account, and all that happens '
        .. 'here is forgotten when the server stops.\n\nThe moon stands full over the lake tonight. The watch at the bridge has seen lights '
        .. 'between the trees; whoever wants to know more should ask Mira at the gate.\n\nNew in this season:\n- the summoning circle in the east tower\n'
        .. '- expeditions to the islands\n- a market on the bridge, every evening',
    announcementUrl = 'https://example.org/news',
    queue = 12, queueSeconds = 5,
    news = true,     -- announcements and activities
    checkpoint = 0,  -- where the story of a new role begins: 1000 is behind the opening
    level = 0,       -- of new accounts: from 1 on, orders of the console are carried out
}

accounts = {}   -- by name
tickets = {}    -- by the proof that a login gives
lastGuid = 1 << 33  -- guids are long numbers, so that nobody keeps them in short ones

-- The scripts share their global names. One that two files give would quietly replace the other's, so that is an error here.
local shared, definedIn, loading = {}, {}, 'main'
setmetatable(_G, {
    __index = shared,
    __newindex = function(_, name, value)
        if loading and definedIn[name] and definedIn[name] ~= loading then
            error(("'%s' is defined by %s.lua and by %s.lua"):format(name, definedIn[name], loading), 2)
        end
        definedIn[name] = loading
        shared[name] = value
    end,
})

for _, file in ipairs({
    'tables', 'requests', 'login', 'game', 'player', 'attributes', 'bag', 'heroes', 'equipment', 'god_beasts', 'leaders', 'teams', 'story', 'instances', 'openings', 'tower', 'trials', 'festivals', 'expedition', 'search_gods', 'shop', 'recharge', 'mail', 'friends', 'chat', 'missions', 'activities',
    'guild', 'comments', 'new_role', 'rooms', 'picking', 'pre_rooms', 'matches', 'arena', 'wounds', 'halidoms', 'secret_area', 'secret_rooms', 'helpers', 'again', 'gm',
}) do
    loading = file
    require(file)
end
loading = nil

-- The large tables are read while the first player still looks at the logo.
after(0.01, function()
    for _, file in ipairs({ 'ConstantData', 'HeroData', 'EquipData', 'LevelData', 'LeaderMainData', 'GodbeastData' }) do local _ = tables[file].rows end
end)
