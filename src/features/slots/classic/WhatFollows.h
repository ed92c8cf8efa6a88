#pragma once

namespace mediator {

// All that decides how a machine goes on, once its reels stand or something that it has shown is over. Each thing counts until it
// has been shown or played.
struct AfterSpin {
    enum Since { ReelsStand, ShowIsOver, SeriesIsTold } since = ReelsStand; // what has just ended
    bool pays = false;
    bool hasJackpot = false, hasBigWin = false, hasBonusGame = false;
    bool isInFreeSpins = false; // the series has begun, and its end is still to be shown
    int freeSpins = 0, socialSpins = 0, autoSpins = 0; // left; social ones while they are played
};

struct WhatFollows {
    enum Wins { None, All, AllForEver, WhatBringsFreeSpins, WhatBringsBonusGame } wins = None; // come first
    enum Step { Jackpot, BigWin, BonusGame, StartFreeSpins, FreeSpin, EndFreeSpins, SocialSpin, AutoSpin, Rest } step = Rest;
    enum Pause { AtOnce, Breath, Second } pause = AtOnce; // before spins that come by themselves, so that one sees the last one
    bool isOwed() const { return step < SocialSpin; } // the player gets it before he can spin again
    bool operator==(const WhatFollows&) const = default;
};

WhatFollows whatFollows(const AfterSpin&);

}
