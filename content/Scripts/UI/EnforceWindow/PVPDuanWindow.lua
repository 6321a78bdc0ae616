-- The player's rank in the arena, as the opener hands it over.
local Matches = require 'UI/Matches'
local Rank = {}

function Rank.GetEnforceType() return EnforceWindowPage.PVPDuanWindow end

function Rank.luaIsNeedOpenAnim() return true end

function Rank.OnInit(data)
    local window = data.cself
    window:LuaAddPackage('UIRes/Sample')
    local pane = UIPackage.CreateObject('Sample', 'Rank')
    window.contentPane = pane
    window.curOpContentPane = pane
    pane:GetChild('close'):OnClick(function() UIManager.CloseEnforceWindow(EnforceWindowPage.PVPDuanWindow) end)
end

function Rank.SetData(data, values)
    local rank = values and values.Count > 0 and values[0] or 0
    data.cself.contentPane:GetChild('rank').text = rank > 0 and Matches.Words('PVP_RANK', rank) or Matches.Words('PVP_NO_RANK')
end

return Rank
