-- The swarm of ../Swarm.cpp in LÖVE: the same window, pictures, places and speeds.
-- For each line that it reads it draws a frame, and says "drawn" once that is on the screen.
local ffi = require("ffi")
ffi.cdef("void* SDL_GL_GetProcAddress(const char*);")

local count, side = 5000, 64

local function picture(kind)
  local pixels = love.image.newImageData(side, side)
  pixels:mapPixel(function(x, y)
    local inside = (x - 31.5) ^ 2 + (y - 31.5) ^ 2 < 32 ^ 2
    return x * 4 / 255, y * 4 / 255, kind * 80 / 255, inside and 220 / 255 or 0
  end)
  return love.graphics.newImage(pixels)
end

function love.run()
  local width, height = tonumber(arg[2]), tonumber(arg[3])
  love.window.setMode(width, height, { vsync = 0 })
  local finish = ffi.cast("void (*)(void)", ffi.C.SDL_GL_GetProcAddress("glFinish"))
  local pictures, sprites = {}, {}
  for kind = 0, 3 do pictures[kind] = picture(kind) end
  for i = 0, count - 1 do
    sprites[i + 1] = { picture = pictures[math.floor(i * 4 / count)],
      x = i * 7919 % width, y = i * 104729 % height, across = i % 7 * 0.37 + 0.2, up = i % 5 * 0.41 + 0.2 }
  end

  for _ in io.lines() do
    love.graphics.clear(0, 0, 0, 1)
    for _, one in ipairs(sprites) do
      one.x, one.y = (one.x + one.across) % width, (one.y + one.up) % height
      love.graphics.draw(one.picture, one.x, height - one.y, 0, 1, 1, side / 2, side / 2)
    end
    love.graphics.present()
    finish()
    print("drawn")
    io.stdout:flush()
  end
  return function() return 0 end
end
