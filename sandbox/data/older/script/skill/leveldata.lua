-- Turns "20+8,0,30" into the numbers of a level: 20 at the first one, 8 more with each further one, then 0 and 30.
function GetSkillLevelData(setting, data, level)
  local steps = level - 1
  return gsub(data, "(%d+)%+(%d+)", function(first, step) return first + step * %steps end)
end
