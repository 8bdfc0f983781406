-- An example of a window made of a template and a script: template "UI/Notice", table `Notice`.
-- The parts are in the list of its LuaForm: 0 the text, 1 the button.
Notice = {}

local pressed = 0

function Notice.OnStart(self, player)
  self:GetLuaComs(0).Text = "你好，" .. player
  self:GetLuaComs(1).Clicked:Add(function()
    pressed = pressed + 1
    self:GetLuaComs(0).Text = "按了" .. pressed .. "次"
  end)
end
