-- There are no guilds yet.
answer('CGGuildInfo', function() refuse(codes.noGuild) end)
