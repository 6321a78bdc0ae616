-- The last matches.
local Matches = require 'UI/Matches'
local Records = {}

function Records.GetEnforceType() return EnforceWindowPage.PVPRecordWindow end
function Records.luaIsNeedOpenAnim() return true end

function Records.OnInit(data)
    local pane = Matches.Build(data, 'Records')
    pane:GetChild('closeButton'):OnClick(function() UIManager.CloseEnforceWindow(EnforceWindowPage.PVPRecordWindow) end)
    data.cself:LuaRegisterEvent(MessageDefine.OnRecvPVPRecord, Records.Show)
end

function Records.SetData(data)
    Records.Show(data)
    ServerPVPData.SendGetPVPRecord()
end

function Records.Show(data)
    local list, count, all = data.pane:GetChild('records'), 0, ServerPVPData.GetRecordData()
    list:RemoveChildrenToPool()
    for i = 0, all.Count - 1 do
        for k = 0, #all[i].records - 1 do
            local record = all[i].records[k]
            local row, rival = list:AddItemFromPool(), record.fightinfo
            local grade = Matches.Grade(rival.duan)
            count = count + 1
            row:GetController('won').selectedIndex = record.victory and 1 or 0
            row:GetChild('name').text = rival.name
            row:GetChild('head'):Init({ portrait = rival.portrait, portraitFrame = rival.portraitframe, level = rival.level })
            row:GetChild('grade').text = grade and LocalizedDataTool.GetString(grade.level_name) or ''
            row:GetChild('time').text = TimeDataTool.GetTimeStr(math.max(1, TimeDataTool.GetCurrentTimeAsLong() - record.time))
            local heroes = row:GetChild('heroes')
            heroes:RemoveChildrenToPool()
            for h = 0, #rival.heroes - 1 do
                local hero = rival.heroes[h]
                heroes:AddItemFromPool():Init(hero.configid, hero.level, hero.star, 0)
            end
        end
    end
    data.pane:GetChild('none').visible = count == 0
end

return Records
