-- What the city asks for whenever it opens. There are neither guilds nor rooms to come back to yet.
answer('CGReqRoomInfo', function() return {} end)
answer('CGGuildInfo', function() refuse(codes.noGuild) end)
answer('CGClientAction', function() return {} end)
