-- What the windows of matches and duels have in common.
local Matches = {}

-- Builds a window of the package "PVPWindow".
function Matches.Build(data, component)
    local window = data.cself
    for _, package in ipairs({ 'UIRes/PVPWindow', 'UIRes/HeroIcon', 'UIRes/PlayerHeadIcon', 'UIRes/UserHeadIcon', 'UIRes/PublicUI' }) do window:LuaAddPackage(package) end
    local pane = UIPackage.CreateObject('PVPWindow', component)
    window.contentPane = pane
    window.curOpContentPane = pane
    data.pane = pane
    return pane
end

function Matches.Words(key, ...)
    local words = { ... }
    return (LocalizedDataTool.GetString(key):gsub('{(%d)}', function(number) return tostring(words[tonumber(number) + 1]) end))
end

function Matches.Grade(id) return Tables.Get('PVPData').PVPIntegralRuleList[math.max(1, id)] end

-- When there are matches.
function Matches.Hours()
    local hours = ServerPVPData.GetPVPOpenTime(1)
    return hours ~= '' and hours or LocalizedDataTool.GetString('PVP_ALL_DAY')
end

-- A grade with its stars, in a component "Grade".
function Matches.ShowGrade(component, id, stars)
    local row = Matches.Grade(id)
    component:GetChild('icon').icon = row and UITool.GetDuanIcon(row.level_icon) or ''
    component:GetChild('name').text = row and LocalizedDataTool.GetString(row.level_name) or ''
    component:GetController('stars').selectedIndex = math.min(stars, 3)
end

-- The heroes of a team as heads. Places without a hero leave no gap.
function Matches.ShowTeam(list, team)
    list:RemoveChildrenToPool()
    for i = 0, team and #team.heroes - 1 or -1 do
        local hero = team.heroes[i]
        if hero.config_id > 0 then list:AddItemFromPool():Init(hero.config_id, hero.level, hero.star_level, 0) end
    end
end

return Matches
