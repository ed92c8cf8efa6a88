#pragma once
#include "hud/HudPart.h"
#include <set>

namespace model {
class ZAZSlotsPlayerModel;
}
namespace service {
class IHelpshiftService;
class IViralService;
class ServiceHub;
class StatsController;
}
namespace view {
class ICelebrations;
}

namespace mediator::hud {

// The badges for the inbox and a slow network, messages about XP and chips just earned, and the status of a tournament.
class Notices : public HudPart {
public:
    using HudPart::HudPart;
    void registerListeners() override;

    void updateInboxCount();
    bool hasNewLetters(); // since the last call, or since the inbox was open
    int32_t count() const { return _inboxCount + _helpshiftNotificationCount; }

private:
    int32_t countRequests() const;
    void updateNetworkIndicator();
    void showClaimFreeChipsToaster(double chips);
    void displayBAMessage(const std::string& text);
    void updateTournamentRoundsRemaining(int32_t rounds);
    void onTournamentCountdown(double milliseconds);
    void onTournamentTimeRemaining(double milliseconds);

    int32_t _inboxCount = 0, _helpshiftNotificationCount = 0;
    std::set<std::string> _knownLetters;

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ServiceHub> _services;
    Inject<service::StatsController> _stats;
    Inject<view::ICelebrations> _celebrations;
    InjectOptional<service::IViralService> _viral;
    InjectOptional<service::IHelpshiftService> _helpshift;
    Inject<BaseSignal> _requestsLoaded{"viral_requests_loaded"}, _freeChips{"ClaimFreeChipsToasterSignal"}, _bam{"BAMSignal"},
        _inboxOpens{"DisplayInboxViewSignal"}, _roundsRemaining{"TournamentRoundsRemainingSignal"},
        _countdown{"TournamentCountdownSignal"}, _timeRemaining{"SlotsTournamentTimeRemainingSignal"};
};

}
