-- Runs when the game starts. Mend a method of a released game with patch.set in GameInit.Init, for example:
--   patch.set("VIPHelper", "VipChange", function(self, level) game.UIMessageNew.AddString("VIP " .. level) end)
-- While the game runs from its sources, "scripts" typed into its terminal begins all scripts anew.
require("ActivityDataBase")

GameInit = {}

function GameInit.Init()
end

function GameInit.Dispose()
end
