#pragma once

namespace mediator {

// Everything that decides how a machine continues when its reels have stopped or it has finished showing something. Each value is
// reset when it has been shown or played.
struct AfterSpin {
    enum Since { ReelsStand, ShowIsOver, SeriesIsTold } since = ReelsStand; // what has just ended
    bool pays = false;
    bool hasJackpot = false, hasBigWin = false, hasBonusGame = false;
    bool isInFreeSpins = false; // from the beginning of the series until its end is shown
    bool isInSocialSpins = false; // until the win of the last one has been shown
    int freeSpins = 0, autoSpins = 0; // number left
};

struct WhatFollows {
    enum Wins { None, All, AllForEver, WhatBringsFreeSpins, WhatBringsBonusGame } wins = None; // which wins are shown first
    enum Step { Jackpot, BigWin, BonusGame, StartFreeSpins, FreeSpin, EndFreeSpins, SocialSpin, AutoSpin, Rest } step = Rest;
    enum Pause { AtOnce, Breath, Second } pause = AtOnce; // before automatic spins, so that the player can see the last result
    bool isOwed() const { return step < SocialSpin; } // the player gets this before the next spin
    bool operator==(const WhatFollows&) const = default;
};

WhatFollows whatFollows(const AfterSpin&);

}
