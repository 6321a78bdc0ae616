-- The news page: what the city talks about.
local Activity = {}

local news = {
    { 'icon_speaker', 'The summoning circle in the east tower is open.' },
    { 'icon_quest', 'New tasks every morning at five.' },
    { 'icon_shop', 'The market on the bridge sells moonstones tonight.' },
    { 'icon_friends', 'Friends can lend each other a hero a day.' },
}

function Activity.GetPageType() return WindowPage.ActivityWindow end

function Activity.OnInit(data)
    local window = data.cself
    window:LuaAddPackage('UIRes/MainCityWindow')
    window:LuaAddPackage('UIRes/Sample')
    local pane = UIPackage.CreateObject('Sample', 'News')
    window.contentPane = pane
    window.curOpContentPane = pane
    data.list = pane:GetChild('news')
    pane:GetChild('headline').text = 'News from the lake'
    data.list:SetRenderer(function(index, row)
        row.icon = 'ui://Common/' .. news[index + 1][1]
        row.title = news[index + 1][2]
    end)
    pane:GetChild('back'):OnClick(function() UIManager.OpenBackWindowPage() end)
end

function Activity.InitData(data) Activity.Refresh(data) end

function Activity.Refresh(data) data.list.numItems = #news end

return Activity
