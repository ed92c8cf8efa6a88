#pragma once
#include "data/Json.h"

// A typical answer to a spin, about 10 KB.
inline Value spinAnswer()
{
    Value reels = Value::list(), wins = Value::list(), seats = Value::list(), events = Value::list();
    for (int reel = 0; reel < 5; ++reel) {
        Value stops = Value::list();
        for (int row = 0; row < 12; ++row)
            stops.add((reel * 7 + row * 3) % 13);
        reels.add(Value::map({{"position", reel * 11}, {"symbols", stops}, {"anticipating", reel > 3}}));
    }
    for (int line = 0; line < 40; ++line)
        wins.add(Value::map({{"line", line}, {"symbol", "WILD_" + std::to_string(line % 4)}, {"count", 3 + line % 3},
            {"amount", 1250.5 * line}, {"multiplier", 1}, {"positions", Value::list({1, 2, 0, line % 3})}}));
    for (int seat = 0; seat < 6; ++seat)
        seats.add(Value::map({{"_type", "com.casino.common.slots.SlotsSeat"}, {"playerId", "100000" + std::to_string(seat)},
            {"name", "Player with a longer name " + std::to_string(seat)}, {"chips", 123456789.0 * seat}, {"level", 17 + seat},
            {"pictureUrl", "https://pictures.example/profiles/" + std::to_string(seat) + "/large.jpg"}, {"isBot", seat > 3},
            {"lastSpinTime", 1346840430000 + seat}, {"status", nullptr}}));
    for (int event = 0; event < 25; ++event)
        events.add(Value::map({{"_type", "com.casino.common.events.ExperienceGainedEvent"}, {"timestamp", 1346840430123 + event},
            {"amount", 15 * event}, {"levelProgress", 0.125 * event}, {"collectibleRewards", Value::list()},
            {"message", "You gained \"" + std::to_string(event) + "\" points"}}));
    return Value::map({{"status", "OK"}, {"contextId", "f3a9c2d17b"}, {"sessionVersion", "4.12.1"}, {"playerEvents", events},
        {"spin", Value::map({{"reels", reels}, {"wins", wins}, {"total", 98765.25}, {"freeSpins", 0}, {"bonus", nullptr}})},
        {"game", Value::map({{"revision", 4711}, {"seats", seats}})}});
}

inline const std::string& answerText()
{
    static const std::string text = json::write(spinAnswer());
    return text;
}
