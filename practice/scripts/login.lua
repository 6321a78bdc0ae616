-- The login server: version, notice, accounts, list of game servers.
local status = { offline = 0, free = 1, busy = 2, verybusy = 3, full = 4 }

servers = {
    { id = 1, name = 'Moon Lake', status = status.free, isrecommend = true },
    { id = 2, name = 'Lantern Bridge', status = status.busy, isnew = true, isrecommend = true },
    { id = 3, name = 'Silver Forest', status = status.full },
    { id = 4, name = 'Star Gate', status = status.verybusy },
    { id = 5, name = 'Winter Keep', status = status.offline },
    { id = 6, name = 'Workshop', status = status.free, displaylevel = 1 },
}
for i = 7, 30 do
    servers[#servers + 1] = { id = i, name = 'Realm ' .. i, status = 1 + i % 3 }
end

function on.GameMessage_CLCheckUpdate(player, request)
    player:send('GameMessage_LCCheckUpdateRET', {
        gameversion = settings.gameversion, forceupdateurl = settings.forceupdateurl,
        bundleversion = settings.bundleversion, resurl = settings.resurl,
    })
end

function on.GameMessage_CLAnnouncement(player)
    player:send('GameMessage_LCAnnouncementRET', { result = 0, announcement = settings.announcement, url = settings.announcementUrl })
end

function on.GameMessage_CLLogin(player, request)
    local name = request.uid
    local account = accounts[name]
    if not account then
        account = { name = name, password = request.password, guid = newGuid(), roles = {}, recent = {}, level = settings.level }
        accounts[name] = account
    end
    if account.password ~= request.password then return player:send('GameMessage_LCLoginRET', { result = -1 }) end
    if account.banned then return player:send('GameMessage_LCLoginRET', { result = -18 }) end
    local ticket = math.random(1, 1 << 60)
    tickets[ticket] = account
    player:send('GameMessage_LCLoginRET', {
        result = 0, verifycode = ticket, accountguid = account.guid, last_serverid = account.recent, accounttype = account.level,
    })
end

function on.GameMessage_CLServerList(player)
    local list = {}
    for i, server in ipairs(servers) do
        list[i] = { id = server.id, name = server.name, status = server.status, isnew = server.isnew or false,
            isrecommend = server.isrecommend or false, displaylevel = server.displaylevel or 0, ip = '127.0.0.1', port = gatePort }
    end
    player:send('GameMessage_LCServerListRET', { result = 0, servers = list })
end
