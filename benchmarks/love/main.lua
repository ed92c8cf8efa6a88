-- The scene of MovingPictures in benchmarks/display.cpp: 10,000 turning pictures of 8 x 8 pixels, one draw each.
local sheet, parts, all = nil, {}, {}

function love.load()
    local pixels = love.image.newImageData(64, 64)
    pixels:mapPixel(function(x, y) return x % 8 / 8, y % 8 / 8, math.floor(y / 8) / 8, 1 end)
    sheet = love.graphics.newImage(pixels)
    for i = 0, 63 do
        parts[i] = love.graphics.newQuad(i % 8 * 8, math.floor(i / 8) * 8, 8, 8, 64, 64)
    end
    local random = love.math.random
    for i = 1, 10000 do
        all[i] = {x = random() * 1280, y = random() * 720, angle = random() * 6,
            dx = random() - 0.5, dy = random() - 0.5, turn = random() * 0.1}
    end
end

local function frame()
    for i = 1, #all do
        local one = all[i]
        one.x, one.y, one.angle = one.x + one.dx, one.y + one.dy, one.angle + one.turn
    end
    love.graphics.origin()
    love.graphics.clear(0, 0, 0)
    for i = 1, #all do
        local one = all[i]
        love.graphics.draw(sheet, parts[i % 64], one.x, one.y, one.angle, 1, 1, 4, 4)
    end
    love.graphics.present()
end

-- Prints the milliseconds of each frame after the first ones.
function love.run()
    love.load()
    local count = 0
    return function()
        local start = love.timer.getTime()
        frame()
        count = count + 1
        if count > 30 then
            print(string.format("%.3f", (love.timer.getTime() - start) * 1000))
        end
        return count == 330 and 0 or nil
    end
end
