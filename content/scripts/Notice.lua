-- An example of a window made of a template and a script: template "UI/Notice", table `Notice`.
-- The game sets Notice.self, the window. The parts are in the list of its LuaForm: 0 the text, 1 the button.
Notice = {}

local pressed = 0

function Notice.OnStart(player)
  local text, button = Notice.self:GetLuaComs(0), Notice.self:GetLuaComs(1)
  text.Text = "你好，" .. player
  button.Clicked:Add(function()
    pressed = pressed + 1
    text.Text = "按了" .. pressed .. "次"
  end)
end
