-- The values of a character by its level. The parameters come from its row of "\settings\npcs.txt".
function GetNpcKeyData(series, level, key, first, perLevel, limit)
  local value = first + perLevel * (level - 1)
  if limit > 0 and value > limit then
    return limit
  end
  return value
end

function GetNpcLevelData(series, level, key, text)
  return tonumber(text) or 0
end
