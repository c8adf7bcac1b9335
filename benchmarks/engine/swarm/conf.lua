function love.conf(settings)
  settings.window = nil -- main.lua opens it
  settings.modules.audio = false
  settings.modules.joystick = false
end

function love.errorhandler(message) -- ends, where LÖVE would show it in a window that nobody sees
  io.stderr:write(message, "\n")
end
