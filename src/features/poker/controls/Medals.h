#pragma once

namespace util {

// Progress towards a tournament's medals. Each medal takes more wins than the one before.
struct MedalMeter {
    int medals = 0, progress = 0, need = 0; // need: wins from the last medal to the next
    double share() const { return need > 0 ? double(progress) / need : 0; }
};
constexpr MedalMeter medalMeter(int start, int more, int medals, int wins)
{
    const int before = medals * start + more * (medals - 1) * medals / 2; // wins for the medals already won
    MedalMeter meter{medals, wins - before, start + more * medals};
    while (meter.need > 0 && meter.progress >= meter.need) // count medals that the player's record doesn't have yet
        meter = {meter.medals + 1, meter.progress - meter.need, meter.need + more};
    return meter;
}

}
