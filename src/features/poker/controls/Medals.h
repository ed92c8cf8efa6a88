#pragma once

namespace util {

// Each medal of a tournament takes more wins than the one before.
struct MedalMeter {
    int medals = 0, progress = 0, need = 0; // wins for the next one
    double share() const { return need > 0 ? double(progress) / need : 0; }
};
constexpr MedalMeter medalMeter(int start, int more, int medals, int wins)
{
    const int before = medals * start + more * (medals - 1) * medals / 2; // that the present ones have taken
    MedalMeter meter{medals, wins - before, start + more * medals};
    while (meter.need > 0 && meter.progress >= meter.need) // also those that the player's record doesn't know yet
        meter = {meter.medals + 1, meter.progress - meter.need, meter.need + more};
    return meter;
}

}
