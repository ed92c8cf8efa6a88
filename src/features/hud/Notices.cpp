#include "hud/Notices.h"
#include "core/TimeUtil.h"
#include "doors/Celebrations.h"
#include "doors/Gifts.h"
#include "doors/Help.h"
#include "doors/Sharing.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ViralData.h"
#include "records/ViralSpecs.h"
#include "server/ServiceHub.h"
#include "server/StatsController.h"
#include "texts/Translation.h"

namespace mediator::hud {

namespace {

constexpr const char *blank = " ", *bamTween = "bamAnimationTween";

std::string text(const char* key)
{
    return util::i18n::Translation::get("UI", key);
}

std::string clockText(double milliseconds)
{
    return util::TimeUtil::clockFormat(milliseconds, false);
}

}

void Notices::registerListeners()
{
    every(1, &Notices::updateNetworkIndicator);
    listen(*_requestsLoaded, &Notices::updateInboxCount);
    listen(*_inboxOpens, [this] { hasNewLetters(); });
    listen(*_freeChips, &Notices::showClaimFreeChipsToaster);
    listen(*_bam, &Notices::displayBAMessage);
    listen(*_roundsRemaining, &Notices::updateTournamentRoundsRemaining);
    listen(*_countdown, &Notices::onTournamentCountdown);
    listen(*_timeRemaining, &Notices::onTournamentTimeRemaining);
    for (const char* empty : {"roundsRemaining", "tournamentTimerLabel", "tournamentTimer"})
        setContextValue(empty, blank);
}

// The inbox groups gifts of the same kind, so they count as one.
int32_t Notices::countRequests() const
{
    int32_t count = 0;
    std::vector<std::string> kinds;
    for (const auto& request : _viral ? _viral->requests() : service::IViralService::Requests()) {
        if (request->type == dataModel::spec::ViralRequestSpec::SEND_REWARD) {
            const auto grants = request->viralRecordData()->r;
            const std::string kind = grants.empty() || !grants.front() ? "" : grants.front()->_t;
            if (std::ranges::find(kinds, kind) != kinds.end())
                continue;
            kinds.push_back(kind);
        }
        ++count;
    }
    return count;
}

// Whoever waits for the server sees that it isn't the game that hangs.
void Notices::updateNetworkIndicator()
{
    constexpr double slow = 2000; // milliseconds
    setContextValue("isNetworkSlow", std::max(_stats->latency(), double(_services->getLongestWaitTime())) > slow);
}

void Notices::updateInboxCount()
{
    const int32_t support = _helpshift ? _helpshift->getNotificationCount() : 0;
    const int32_t inbox = int32_t(_player->pendingRewardCount()) + countRequests();
    const bool isMore = inbox > _inboxCount || support > _helpshiftNotificationCount;
    if (isMore && !_celebrations->isGreatDue()) // a new level has its own fanfare
        playSound("UI_Global_Gift_Receive");
    _inboxCount = inbox;
    _helpshiftNotificationCount = support;
    if (isOpen("InboxDialogView"))
        hasNewLetters(); // the player sees them arrive
    setContextValue("notifCount", count());
    later(0.001, [this] { ui::controls::MiniMenuView::anchorBadge(getButton("notif", true)); });
    if (auto* menu = view().miniMenu()) {
        menu->setInboxNotifCount(uint32_t(inbox));
        menu->setSettingsNotifCount(uint32_t(support));
    }
}

// Letters that were there at an earlier call don't count, also if they come back: a gift is away while it floats by as a star.
bool Notices::hasNewLetters()
{
    std::set<std::string> letters;
    for (const auto& reward : _player->pendingRewards) {
        if (reward && reward->countsInInbox())
            letters.insert(std::string(reward->rewardType()) + std::to_string(reward->created.milliseconds));
    }
    for (const auto& request : _viral ? _viral->requests() : service::IViralService::Requests())
        letters.insert("request" + request->id);
    const size_t known = _knownLetters.size();
    _knownLetters.merge(letters);
    return _knownLetters.size() > known;
}

void Notices::showClaimFreeChipsToaster(double chips)
{
    if (chips > 0)
        open<view::MakeFreeChipsView>("CollectFreeChipsCompleteView", {.queueable = false}, chips);
}

void Notices::displayBAMessage(const std::string& text)
{
    auto& tweens = view().processManager().tweens;
    tweens.complete(bamTween);
    view().setContextText("bamString", text);
    if (Ref<Animation> animation = view().playAnimation("bamAnimation"))
        tweens.add(bamTween, animation);
}

void Notices::updateTournamentRoundsRemaining(int32_t rounds)
{
    const bool isLast = rounds <= 1;
    const std::string last = text("bjTournamentLastRound");
    setContextValue("roundsRemaining", isLast ? last : blank);
    setContextValue("tournamentTimerLabel", isLast ? blank : text("bjTournamentRound"));
    setContextValue("tournamentTimer", isLast ? last : blank + std::to_string(rounds - 1));
}

void Notices::onTournamentCountdown(double milliseconds)
{
    const Value label = text("bjTournamentStartsIn");
    if (milliseconds < 1000 && view().getContextValue("tournamentTimerLabel") != label) // it has begun
        return;
    setContextValue("tournamentTimerLabel", label);
    setContextValue("tournamentTimer", clockText(milliseconds));
    setContextValue("roundsRemaining", blank);
}

void Notices::onTournamentTimeRemaining(double milliseconds)
{
    setContextValue("tournamentTimerLabel", text("bjTournamentEndsIn"));
    setContextValue("tournamentTimer", clockText(milliseconds));
}

}
