-- Turns "20+8,0,30" into the numbers of a level: 20 at the first one, 8 more with each further one, then 0 and 30.
-- "skill_desc" is a text of the level.
function GetSkillLevelData(setting, data, level)
  if setting == "skill_desc" then
    return "<color=Green>Tầng " .. level .. "<color>: lửa cháy lan theo gió, kẻ địch đứng trong vòng lửa mất <color=Red>sinh lực<color> " ..
      "mỗi nửa giây.<enter>Người luyện tới <color=Yellow>tầng 10<color> có thể đốt cháy cả giáp sắt, tới tầng 20 thì nước cũng không dập nổi."
  end
  local steps = level - 1
  return gsub(data, "(%d+)%+(%d+)", function(first, step) return first + step * %steps end)
end
