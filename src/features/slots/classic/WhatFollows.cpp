#include "slots/classic/WhatFollows.h"

namespace mediator {

namespace {

// Big wins come first, then bonus games. Free spins come before social spins, and social spins before the player's automatic
// spins.
WhatFollows::Step stepAfter(const AfterSpin& now)
{
    if (now.hasJackpot)
        return WhatFollows::Jackpot;
    if (now.hasBigWin)
        return WhatFollows::BigWin;
    if (now.hasBonusGame)
        return WhatFollows::BonusGame;
    if (now.freeSpins > 0)
        return now.isInFreeSpins ? WhatFollows::FreeSpin : WhatFollows::StartFreeSpins;
    if (now.isInFreeSpins)
        return WhatFollows::EndFreeSpins;
    if (now.isInSocialSpins)
        return WhatFollows::SocialSpin;
    return now.autoSpins > 0 ? WhatFollows::AutoSpin : WhatFollows::Rest;
}

WhatFollows::Pause pauseAfter(const AfterSpin& now)
{
    if (now.since == AfterSpin::SeriesIsTold)
        return WhatFollows::Second;
    return now.since == AfterSpin::ReelsStand && !now.pays ? WhatFollows::Breath : WhatFollows::AtOnce;
}

}

WhatFollows whatFollows(const AfterSpin& now)
{
    const WhatFollows::Step step = stepAfter(now);
    switch (step) {
    case WhatFollows::BonusGame:
        return {WhatFollows::WhatBringsBonusGame, step};
    case WhatFollows::StartFreeSpins:
        return {WhatFollows::WhatBringsFreeSpins, step};
    case WhatFollows::Jackpot: // the lines are repeated below its dialog
    case WhatFollows::BigWin:
    case WhatFollows::Rest:
        return {now.pays ? WhatFollows::AllForEver : WhatFollows::None, step};
    case WhatFollows::EndFreeSpins:
        return {now.pays ? WhatFollows::All : WhatFollows::None, step};
    default:
        return {now.pays ? WhatFollows::All : WhatFollows::None, step, pauseAfter(now)};
    }
}

}
