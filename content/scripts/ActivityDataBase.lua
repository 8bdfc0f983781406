-- Builds the record of an activity whose kind the game itself does not know. Nil leaves the activity out.
ActivityDataBase = {}

local classes = {
  [46] = "CDKeyRushValActivityData",
  [131] = "RankingActivityDataBase",
}

function ActivityDataBase.Build(def, data)
  local class = classes[def.m_detailType]
  return class and game[class](def)
end
