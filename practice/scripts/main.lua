-- The practice game's servers. on.MESSAGE = function(player, request) answers with player:send(MESSAGE, fields).
on = {}
