#include "records/GameSettings.h"
#include "reflect/Describe.h"

namespace dataModel {

void settings::RGLimits::describe(Describe<RGLimits>& c)
{
    using T = RGLimits;
    c.fields<&T::sessionTimeLimits, &T::dailyTimeLimits, &T::dailyPurchaseLimits, &T::initialBetLimits>();
}

void settings::VIPSettings::describe(Describe<VIPSettings>& c)
{
    c.field<&VIPSettings::earn>();
}

void spec::GameSettings::describe(Describe<GameSettings>& c)
{
    using T = GameSettings;
    c.base<BaseSpec>();
    c.fields<&T::startingChips, &T::profileBonuses, &T::showMobileGuestLoginButton, &T::setCookiePlatforms>();
    c.fields<&T::slotsFeaturedGameMinLevel, &T::slotsTournamentMinLevel, &T::mapSlotsMinLevel, &T::blackJackTournamentMinLevel,
        &T::collectionsMinLevel, &T::slotsFeaturedGameDurationInDays, &T::slotsNewGameDurationInDays,
        &T::slotsUpdatedGameDurationInDays, &T::unlockThemeZoltsPriceHigh, &T::unlockThemeZoltsPriceMedium,
        &T::unlockThemeZoltsPriceLow>();
    c.fields<&T::floaterQueueDelay, &T::floaterDialogTimeout, &T::dailyChallengeRewardSpecId, &T::packageBaseAmounts,
        &T::adServiceLimits, &T::appLovinV4VCQuota, &T::responsibleGamingLimits, &T::tournaments>();
    c.property(
        "vip", [](const T& settings) { return settings.vip; },
        [](T& settings, Ref<const settings::VIPSettings> vip) {
            if (vip) // there always are some
                settings.vip = std::move(vip);
        });
    c.fields<&T::invitedFreeChips, &T::incentivizedLikeChips, &T::iosInstallBonus, &T::buyerDays, &T::bingoPowerupNotches,
        &T::requestChipsBetScale, &T::bustOutChipScale, &T::leaderboardFirstPlaceScale, &T::leaderboardSecondThirdScale,
        &T::leaderboardPlacedScale, &T::slotsBigWinThreshold, &T::slotsBigWinFreeSpinThreshold, &T::slotsBigWinBonusGameThreshold,
        &T::autoPopInviteFriendsMFSInterval, &T::autoPopSendGiftMFSInterval, &T::midnightInviteSendCount,
        &T::midnightInviteReward, &T::claimFreeChipsPackageId, &T::inviteRewardBonus>();
}

}
