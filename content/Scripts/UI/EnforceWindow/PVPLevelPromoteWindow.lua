-- What a match has done to the player's grade. Whoever closes it has seen the match's end.
local Matches = require 'UI/Matches'
local Promotion = {}

function Promotion.GetEnforceType() return EnforceWindowPage.PVPLevelPromoteWindow end
function Promotion.luaIsNeedOpenAnim() return true end

function Promotion.OnInit(data)
    local pane = Matches.Build(data, 'Promotion')
    data.cself.isProtectWindow = true
    pane:GetChild('close'):OnClick(function()
        UIManager.CloseEnforceWindow(EnforceWindowPage.PVPLevelPromoteWindow)
        EventSystem.PostEvent(MessageDefine.OnFetchPVPEndBack)
    end)
end

function Promotion.SetData(data, values)
    local result = values and values[0]
    if not result then return end
    Matches.ShowGrade(data.pane:GetChild('before'), result.oldduan, result.oldscore)
    Matches.ShowGrade(data.pane:GetChild('grade'), result.duanlevel, result.duanscore)
    local key = result.duanlevel > result.oldduan and 'PVP_PROMOTED' or result.duanlevel < result.oldduan and 'PVP_DEMOTED'
        or result.duanscore > result.oldscore and 'PVP_STAR_WON' or result.duanscore < result.oldscore and 'PVP_STAR_LOST' or 'PVP_SAME_GRADE'
    data.pane:GetChild('words').text = LocalizedDataTool.GetString(key)
end

return Promotion
