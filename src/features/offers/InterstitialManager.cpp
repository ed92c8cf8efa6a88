#include "offers/InterstitialManager.h"
#include "base/Log.h"
#include "core/ConsoleModel.h"
#include "core/ProcessManager.h"
#include "doors/Ads.h"
#include "doors/Friends.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "doors/Store.h"
#include "games/IMasterControlProgram.h"
#include "offers/MOTDModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/CrossPromoSpecs.h"
#include "records/FriendRequests.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "sharing/OpenGraphUtil.h"
#include "sharing/ViralCommands.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace view {

namespace {

constexpr int SKIPPED_INTERSTITIAL_THRESHOLD = 10, MIN_INTERSTITIAL_THRESHOLD = 4, MIN_LEVEL_INTERSTITIAL_THRESHOLD = 5,
              MIN_LEVEL_FOR_HOLIDAY_SALE = 5;
constexpr const char *INBOX = "inbox", *BUY_CHIPS = "buyChips", *BUY_ZOLTS = "buyZolts", *BUY_DRINKS = "buyDrinks",
                     *SEND_GIFTS = "sendGifts", *INVITE_FRIENDS = "inviteFriends", *HOLIDAY_SALE = "holidaySale", *MOTD = "motd",
                     *XPROMO = "xpromo", *CROSS_PROMO = "crossPromo", *DAILY_CHALLENGE = "dailyChallenge";
constexpr int32_t invitation = 1, chipGift = 2, chipRequest = 23; // kinds of requests to friends

void warn(const std::string& text)
{
    log(Level::WARNING, "InterstitialManager - " + text);
}

// Dispatches a signal that opens a shop or the inbox. Returns false if that feature isn't installed.
template <class... V> bool tell(BaseSignal& signal, V... values)
{
    const bool isHeard = signal.hasListeners();
    signal.dispatch(values...);
    return isHeard;
}

template <class Make = MakeView, class... A> bool open(PopupManager& popups, const char* dialog, A&&... arguments)
{
    popups.open<Make>(dialog, {}, std::forward<A>(arguments)...);
    return popups.isOpen(dialog);
}

}

// Pace

bool OfferPace::allows(bool isForced)
{
    ++_attempts;
    _hasSkipped = false;
    if (isForced || _skipped >= SKIPPED_INTERSTITIAL_THRESHOLD) {
        _skipped = 0;
        return true;
    }
    if (_shown < MIN_INTERSTITIAL_THRESHOLD || _attempts % (_attempts / 10 + 2) == 0)
        return true;
    _hasSkipped = true;
    ++_skipped;
    warn("Skipping this round " + std::to_string(_skipped));
    return false;
}

std::string OfferPace::toString() const
{
    return " Attempts: " + std::to_string(_attempts) + " Skipped: " + std::to_string(_skipped)
        + " Shown: " + std::to_string(_shown);
}

// Choice of offers

struct InterstitialManager::Offer {
    Name name;
    Name (InterstitialManager::*show)(bool force);
};

const InterstitialManager::Offer InterstitialManager::offers[] = {
    {INBOX, &InterstitialManager::inbox},
    {BUY_CHIPS, &InterstitialManager::buyChips},
    {BUY_ZOLTS, &InterstitialManager::buyZolts},
    {BUY_DRINKS, &InterstitialManager::buyDrinks},
    {SEND_GIFTS, &InterstitialManager::sendGifts},
    {INVITE_FRIENDS, &InterstitialManager::inviteFriends},
    {HOLIDAY_SALE, &InterstitialManager::holidaySale},
    {MOTD, &InterstitialManager::motd},
    {XPROMO, &InterstitialManager::xpromo},
    {CROSS_PROMO, &InterstitialManager::crossPromo},
    {DAILY_CHALLENGE, &InterstitialManager::dailyChallenge},
};

void InterstitialManager::postConstruct()
{
    if (_store)
        listen(_store->purchaseCompletedSignal, [this] { _hasPurchased = true; });
    listen(*_requestSent, &InterstitialManager::requestSent);
}

void InterstitialManager::requestSent(const dataModel::RequestSentInfo& info)
{
    if (info.facebookError || info.recipientIds.empty())
        return;
    _hasSentInvites |= info.requestSpecId == invitation;
    _hasSentGifts |= info.requestSpecId == chipGift;
}

bool InterstitialManager::isBreak() const
{
    return _playingTime && _playingTime->isOver();
}

bool InterstitialManager::isWelcome() const
{
    if (isBreak())
        return false;
    if (_player->level() < MIN_LEVEL_INTERSTITIAL_THRESHOLD) {
        warn("Skipping because player is below min level: " + std::to_string(MIN_LEVEL_INTERSTITIAL_THRESHOLD));
        return false;
    }
    return !_player->settings || _player->settings->showPopups;
}

bool InterstitialManager::showSpecificInterstitial(std::string_view name, bool force)
{
    if (name == _last && !force) {
        warn("Skipping because last interstitial was the same (" + _last + ")");
        return false;
    }
    if ((!force && !isWelcome()) || !_pace.allows(force))
        return false;
    const auto* offer = std::ranges::find(offers, name, &Offer::name);
    if (offer == std::end(offers)) {
        log(Level::ERROR, "Unknown Interstitial '" + std::string(name) + "'");
        return false;
    }
    const Name shown = (this->*offer->show)(force);
    if (!shown)
        return false;
    _pace.shown();
    _last = shown;
    _hasOfferedSale |= _last == HOLIDAY_SALE;
    log(Level::MESSAGE, "Last Interstitial: " + _last + _pace.toString());
    return true;
}

void InterstitialManager::showInterstitial()
{
    if (inAppEntryMode)
        return;
    _inboxCount = _player->pendingRewardCount() + (_viral ? uint32_t(_viral->requests().size()) : 0);
    // A skipped offer also ends the round.
    auto ends = [this](Name name) { return showSpecificInterstitial(name) || _pace.hasSkipped(); };
    if (_inboxCount > 0 && ends(INBOX))
        return;
    if (_player->lowOnChips() && !_hasPurchased && ends(BUY_CHIPS))
        return;
    if (_login->snSupportsFriends() && ((!_hasSentGifts && ends(SEND_GIFTS)) || (!_hasSentInvites && ends(INVITE_FRIENDS))))
        return;
    if (!_pace.hasSkipped() && _player->lowOnChips())
        showSpecificInterstitial(BUY_CHIPS);
}

// Shops

InterstitialManager::Name InterstitialManager::inbox(bool force)
{
    return (force || _inboxCount > 0) && tell(*_inbox) ? INBOX : nullptr;
}

// The first time, the holiday sale is shown instead if there is one. If not, the shop is counted as the sale nevertheless.
InterstitialManager::Name InterstitialManager::buyChips(bool force)
{
    if (!_hasOfferedSale && holidaySale(force))
        return HOLIDAY_SALE;
    return tell(*_buyChips) ? _hasOfferedSale ? BUY_CHIPS : HOLIDAY_SALE : nullptr;
}

InterstitialManager::Name InterstitialManager::buyZolts(bool)
{
    return tell(*_buyZolts) ? BUY_ZOLTS : nullptr;
}

InterstitialManager::Name InterstitialManager::buyDrinks(bool)
{
    return tell(*_buyDrinks, -1) ? BUY_DRINKS : nullptr;
}

bool InterstitialManager::holidaySaleAvailable() const
{
    constexpr size_t fewestPackages = 6;
    if (!_store || !_store->productsReady() || _experiments->has(enums::ActiveExperiments::SHOW_FACEBOOK_SPECIAL_SALE_ON)
        || _player->level() < MIN_LEVEL_FOR_HOLIDAY_SALE)
        return false;
    using enums::ActiveExperiments;
    const char* bonus
        = _player->buyer ? ActiveExperiments::HOLIDAY_BONUS_AMOUNT_BUYER : ActiveExperiments::HOLIDAY_BONUS_AMOUNT_NONBUYER;
    return std::ranges::any_of(std::array{"p25", "p50", "p75"}, [&](const char* variant) {
        return _experiments->has(bonus, variant);
    }) && getHolidayDiscountPackages().size() >= fewestPackages;
}

std::vector<Ref<dataModel::ProductInfo>> InterstitialManager::getHolidayDiscountPackages() const
{
    const auto sold = _store ? _store->getProductsList() : service::IProductStoreService::Products();
    const double now = _time->serverNow().milliseconds;
    std::vector<Ref<dataModel::ProductInfo>> packages;
    for (const auto& bonus : _player->getPackageBonusesBySource(dataModel::PackageBonus::SOURCE_HOLIDAY_50)) {
        if (bonus->expiration.milliseconds <= now) // the player's record may be older than the end of the sale
            continue;
        const auto product = sold.find(bonus->packageSpecId);
        packages.push_back(product == sold.end() ? nullptr : product->second);
    }
    return packages;
}

InterstitialManager::Name InterstitialManager::holidaySale(bool)
{
    return holidaySaleAvailable() && open(*_popups, "HolidaySaleDialogView") ? HOLIDAY_SALE : nullptr;
}

// Friends

void InterstitialManager::askForNetwork()
{
    _popups->open("FacebookRequiredDialogView", {.queueable = false});
}

InterstitialManager::Name InterstitialManager::sendGifts(bool force)
{
    if (!_login->snSupportsFriends()) {
        if (force)
            askForNetwork();
        return nullptr;
    }
    if (!_friends || (_friends->getGiftableFriends().empty() && _friends->getRequestableFriends("requestChips").empty())) {
        warn("Has No Giftable Friends");
        if (_last == INVITE_FRIENDS)
            return nullptr;
        warn("SEND_GIFTS failed, trying INVITE_FRIENDS");
        return inviteFriends(force);
    }
    const auto kind = _specs->getSpec<dataModel::spec::ViralRequestSpec>(chipRequest);
    auto request = make<dataModel::MFSRequestData>();
    request->requestSpecId = invitation;
    auto dialog = make<dataModel::SendAndReceiveContainerData>();
    dialog->mrd = request;
    if (kind)
        dialog->friends = _friends->getFriendListForRequest(*kind);
    return open<MakeSendAndReceiveView>(*_popups, "SendAndReceiveContainerView", *dialog) ? SEND_GIFTS : nullptr;
}

// The dialog opens later, because the network may have to ask the player for a permission first.
InterstitialManager::Name InterstitialManager::inviteFriends(bool force)
{
    if (!_login->snSupportsFriends()) {
        if (force)
            askForNetwork();
        return nullptr;
    }
    if (!_injector->has<MakeFriendsView>("MFSDialogView"))
        return nullptr;
    _openGraph->checkInvitableFriendsPermission(bind([this, force](bool isGranted) {
        if (isGranted)
            loadInvitableFriends(true, force);
        else
            _openGraph->loginForReadPermissions(bind([this, force](bool isAllowed) { loadInvitableFriends(isAllowed, force); }));
    }));
    return INVITE_FRIENDS;
}

void InterstitialManager::loadInvitableFriends(bool isAllowed, bool force)
{
    auto fail = [this] {
        _console->logError("Facebook OG 'user_friends' read permissions failure");
        _popupClosed->dispatch(); // no dialog opens, but callers wait until it has closed
    };
    if (!isAllowed)
        return fail();
    _network->loadInvitableFriends(bind([this, force, fail](bool isKnown, const service::IFacebookService::Friends& friends) {
        if (!isKnown)
            return fail();
        if (!force && !_mcp->isCurrentStateLobby()) // the player has begun to play meanwhile
            return;
        const auto invitable = _friends ? _friends->invitable(friends) : friends;
        if (!force && invitable.empty()) // all have heard from the player already
            return _popupClosed->dispatch();
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = request->inviteSpecId = invitation;
        _popups->open<MakeFriendsView>("MFSDialogView", {.once = true}, *request, invitable);
    }));
}

// News

InterstitialManager::Name InterstitialManager::motd(bool)
{
    _messages->loadMOTDs();
    if (_messages->motds().empty())
        return nullptr;
    _popups->open("MOTDDialogView");
    return MOTD;
}

InterstitialManager::Name InterstitialManager::xpromo(bool)
{
    return _player->showXPromo && _login->platform != model::LoginModel::PLATFORM_MOBILE && open(*_popups, "xPromoDialogView")
        ? XPROMO
        : nullptr;
}

InterstitialManager::Name InterstitialManager::crossPromo(bool)
{
    const auto campaign = _campaigns ? _campaigns->nextInterstitial() : nullptr;
    if (!campaign || !_campaigns->hasTicket(*campaign)) // the dialog would close at once
        return nullptr;
    _popups->open("XpromoSingleView", {.queueable = false, .persist = true});
    return _popups->isOpen("XpromoSingleView") ? CROSS_PROMO : nullptr;
}

InterstitialManager::Name InterstitialManager::dailyChallenge(bool)
{
    return open(*_popups, "DailyChallengeView") ? DAILY_CHALLENGE : nullptr;
}

}
