-- Before a match: who fights for the player. The rival chooses at the same time, and neither sees the other's team.
local Matches = require 'UI/Matches'
local Choice = {}
local FIRST, PLACES = 2, 4  -- the places of heroes in a team
local PATIENCE = 15  -- seconds for the battle to begin when the time is over

function Choice.GetPageType() return WindowPage.PVPChooseHeroWindow end

function Choice.OnInit(data)
    local pane = Matches.Build(data, 'ChooseHeroes')
    data.cself.isProtectWindow = true  -- the back key would leave the rival alone
    data.heroes = pane:GetChild('heroes')
    data.heroes:SetVirtual()
    data.heroes:SetRenderer(function(index, head)
        local hero = data.list[index]
        head:Init(hero, false)
        head:OpenSelection()
        head:SetMultSelect(Choice.PlaceOf(data, hero.guid) ~= nil)
    end)
    data.heroes:OnClickItem(function(head)
        Choice.Take(data, data.list[data.heroes:ChildIndexToItemIndex(data.heroes:GetChildIndex(head))])
    end)
    for place = 0, PLACES - 1 do
        pane:GetChild('hero' .. place + 1):OnClick(function()
            if data.team[place] and Choice.MayChange() then ServerPVPData.SelectBattleHero(0, place + FIRST) end
        end)
    end
    pane:GetChild('ready'):OnClick(function()
        if next(data.team) == nil then return UIManager.ShowPopWarning(LocalizedDataTool.GetString('BATTLE_NOT_SELECT_HERO')) end
        if not ServerPVPData.GetSelfReadyStatus() then ServerPVPData.SendSelectBattleHeroReady() end
        Choice.Show(data)
    end)
    data.cself:LuaRegisterEvent(MessageDefine.OnPVPRecvSelectHeroInfo, Choice.OnTeam)
    data.cself:LuaRegisterEvent(MessageDefine.OnRecvPVPReady, Choice.Show)
end

function Choice.InitData(data)
    data.list, data.team, data.offered, data.shown = ServerPVPData.GetNormalHeroList(-1), {}, false, nil
    data.counted = TimeDataTool.GetCurrentTimeAsLong()
    data.heroes.numItems = data.list.Count
    if data.list.Count > 0 then data.heroes:ScrollToView(0) end
    Choice.Show(data)
end

-- A new connection goes on in the same room. What was sent over the old one may never have come there.
function Choice.OnReconnectFinish(data)
    data.offered = false
    ServerPVPData.EnterRoom()
    return true
end

function Choice.MayChange()
    if ServerPVPData.GetSelfReadyStatus() then UIManager.ShowPopWarning(LocalizedDataTool.GetString('PREPARED_NOT_CHANGE_HERO')) end
    return not ServerPVPData.GetSelfReadyStatus()
end

function Choice.PlaceOf(data, guid)
    for place, hero in pairs(data.team) do
        if hero.guid == guid then return place end
    end
end

function Choice.Take(data, hero)
    if not Choice.MayChange() then return end
    local place = Choice.PlaceOf(data, hero.guid)
    if place then return ServerPVPData.SelectBattleHero(0, place + FIRST) end
    for free = 0, PLACES - 1 do
        if not data.team[free] then return ServerPVPData.SelectBattleHero(hero.guid, free + FIRST) end
    end
    UIManager.ShowPopWarning(LocalizedDataTool.GetString('HERO_TEAM_MAX'))
end

-- The room tells each second; only what changed is drawn. Who comes without a team begins with his main one.
function Choice.OnTeam(data)
    local detail, team, words = ServerPVPData.GetSelfTeamDetailInfo(), {}, {}
    for place = 0, detail and math.min(#detail.heroes, PLACES) - 1 or -1 do
        local hero = detail.heroes[place]
        if hero.config_id > 0 then team[place] = hero end
        words[place + 1] = hero.guid
    end
    if next(team) == nil and not data.offered then ServerPVPData.SendAllSelectHero(ServerPVPData.GetDefaultTeam()) end
    data.offered = true
    local shown = table.concat(words, ' ')
    if shown ~= data.shown then
        data.shown, data.team = shown, team
        data.heroes:RefreshVirtualList()
        Choice.Show(data)
    end
    data.pane:GetController('rival').selectedIndex = ServerPVPData.GetEnemyReadyStatus() and 1 or 0
end

function Choice.Show(data)
    local pane, rival, self = data.pane, ServerPVPData.GetEnemyPlayerInfo(), ServerPVPData.GetSelfPlayerInfo()
    for place = 0, PLACES - 1 do
        local head, hero = pane:GetChild('hero' .. place + 1), data.team[place]
        head:GetChild('head').visible = hero ~= nil
        if hero then head:GetChild('head'):Init(hero.config_id, hero.level, hero.star_level, 0) end
    end
    for name, player in pairs({ self = self or false, rival = rival or false }) do
        local side = pane:GetChild(name)
        side.visible = player and true
        if player then
            side:GetChild('name').text = player.playername
            side:GetChild('head'):Init({ portrait = player.portrait, portraitFrame = player.portraitframe, level = player.level })
        end
    end
    pane:GetController('ready').selectedIndex = ServerPVPData.GetSelfReadyStatus() and 1 or 0
end

-- A room that is gone says nothing any more. The city asks where the player belongs.
function Choice.Update(data)
    local left, now = ServerPVPData.GetRemainSecs(), TimeDataTool.GetCurrentTimeAsLong()
    if left > 0 then data.counted = now end
    if now - (data.counted or now) > PATIENCE then
        UIManager.BackMainCity()
        return UIManager.ShowPopWarning(LocalizedDataTool.GetString('BATTLE_NOT_STARTED'))
    end
    local text = data.pane:GetChild('countDown')
    if text.text ~= tostring(left) then text.text = tostring(left) end
end

return Choice
