-- Runs when the game starts. Patch a method of a released game with patch.set in GameInit.Init, for example:
--   patch.set("VIPHelper", "VipChange", function(self, level) game.UIMessageNew.AddString("VIP " .. level) end)
-- While the game runs from its sources, "scripts" typed into its terminal restarts all scripts.
require("ActivityDataBase")

GameInit = {}

function GameInit.Init()
end

function GameInit.Dispose()
end
