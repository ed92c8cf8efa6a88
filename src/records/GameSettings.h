#pragma once
#include "base/Dictionary.h"
#include "base/Value.h"
#include "records/TournamentSettings.h"

namespace dataModel {

namespace settings {

// The limits (time, bets, purchases) that players can choose for themselves.
struct RGLimits : Record {
    std::vector<int32_t> sessionTimeLimits, dailyTimeLimits, dailyPurchaseLimits, initialBetLimits;
    static void describe(Describe<RGLimits>&);
};

struct VIPSettings : Record {
    Dictionary<std::string, int32_t> earn; // points of the players club, by activity
    static void describe(Describe<VIPSettings>&);
};

}

namespace spec {

// Global settings. There is only one such spec, with the id 1. Fields that the server leaves out keep these defaults.
struct GameSettings : BaseSpec {
    // Login and start
    Dictionary<std::string, double> startingChips; // "FACEBOOK", "KESTRIMO_GAMES"
    Dictionary<std::string, double> profileBonuses; // "PROFILE_PIC", "EMAIL_ADDRESS", "EMAIL_OPT_IN"
    bool showMobileGuestLoginButton = false;
    std::vector<std::string> setCookiePlatforms; // platforms whose requests carry the session cookie

    // Machines in the lobby, and the levels that open them
    int32_t slotsFeaturedGameMinLevel = 5, slotsTournamentMinLevel = 5, mapSlotsMinLevel = 0, blackJackTournamentMinLevel = 5,
            collectionsMinLevel = 10;
    int32_t slotsFeaturedGameDurationInDays = 3, slotsNewGameDurationInDays = 30, slotsUpdatedGameDurationInDays = 10;
    int32_t unlockThemeZoltsPriceHigh = 500, unlockThemeZoltsPriceMedium = 250, unlockThemeZoltsPriceLow = 50;

    // Gifts, rewards and purchases
    double floaterQueueDelay = 30, floaterDialogTimeout = 10; // seconds
    int32_t dailyChallengeRewardSpecId = 100;
    Dictionary<std::string, Value> packageBaseAmounts; // by package id: amounts by experiment tag
    Dictionary<std::string, int32_t> adServiceLimits;
    int32_t appLovinV4VCQuota = 3; // number of rewarded videos in one period

    Ref<const settings::RGLimits> responsibleGamingLimits; // null: players can't choose limits
    Ref<const settings::TournamentSettings> tournaments = make<settings::TournamentSettings>();
    Ref<const settings::VIPSettings> vip = make<settings::VIPSettings>();

    // Only used by the server
    int32_t invitedFreeChips = 500, incentivizedLikeChips = 2000, iosInstallBonus = 35000, buyerDays = 7, bingoPowerupNotches = 8;
    double requestChipsBetScale = 0.1, bustOutChipScale = 0.75, leaderboardFirstPlaceScale = 0.15,
           leaderboardSecondThirdScale = 0.1, leaderboardPlacedScale = 0.05;
    int32_t slotsBigWinThreshold = 5, slotsBigWinFreeSpinThreshold = 10, slotsBigWinBonusGameThreshold = 20;
    int32_t autoPopInviteFriendsMFSInterval = 28800000, autoPopSendGiftMFSInterval = 28800000; // milliseconds
    std::vector<int32_t> midnightInviteSendCount, midnightInviteReward;
    Dictionary<std::string, int32_t> claimFreeChipsPackageId, inviteRewardBonus;

    static void describe(Describe<GameSettings>&);
};

}

}
