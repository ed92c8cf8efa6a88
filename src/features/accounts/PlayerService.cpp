#include "accounts/PlayerService.h"
#include "accounts/User.h"
#include "base/Log.h"
#include "core/ObjectWriter.h"
#include "core/PreloaderProgressTracker.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "doors/ActivityIndicatorSignal.h"
#include "doors/Languages.h"
#include "doors/Tracking.h"
#include "records/PlayerEvents.h"
#include "server/DelayedEventsModel.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/PlayerEventModel.h"
#include "server/ServiceHub.h"
#include "server/StatsController.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "time/Time.h"
#include "view/SharedContext.h"
#include <cmath>

namespace service {

namespace {

constexpr double untilNextUpdate = 3, untilIdle = 5; // seconds
constexpr const char* SAVE_SETTINGS = "common/saveSettings";

double timezoneOffset(const Time& time) // in minutes; positive west of UTC, for example 300 in New York
{
    return -time.zoneMinutes({time.epochMilliseconds()});
}

}

void PlayerService::postConstruct()
{
    BasePlayerService::postConstruct();
    listen(_login->onLogout, &PlayerService::sessionEnded);
    for (BaseSignal* another : {&_login->onLogout, &_login->onPlayerReplaced})
        listen(*another, [this] { _unsaved.clear(); });
    listen(_playerModel->onHelpSeen, [this] { saveSettings({.isSilent = true, .isQuiet = true}); });
    listen(_playerModel->onFreeChipsReady, [this] { claimFreeChips(true); });
}

void PlayerService::start()
{
    if (halt)
        sessionEnded();
    BasePlayerService::start();
}

// In the next one the record may be requested without delay.
void PlayerService::sessionEnded()
{
    if (_lastUpdateTime)
        _lastUpdateTime = -untilNextUpdate;
}

// Requests

void PlayerService::ask(const std::string& path, Fields fields, Manner manner)
{
    repeatsRequests = manner.isAction; // payments and gifts must not be executed twice when an answer gets lost
    _owesRefresh |= std::exchange(_isRefreshing, manner.isRefresh) && isProcessing() && !isAnswering();
    const Terms terms{.isQuiet = manner.isQuiet,
        .mayFail = manner.mayFail,
        .isCarriedThrough = !manner.isRefresh,
        .mayBeReplaced = manner.isRefresh || manner.isSetting};
    if (manner.isSetting && !_login->userId.empty())
        _unsaved[path] = fields.value;
    post(
        path, fields,
        [this, path, sent = fields.value, manner = std::move(manner)](const Value& answer) {
            std::erase_if(_unsaved, [&](const auto& each) { return each.first == path && each.second == sent; });
            handle(answer, manner);
        },
        terms);
}

void PlayerService::saveAgain()
{
    for (const auto& [path, fields] : std::exchange(_unsaved, {}))
        ask(path, fields, {.isSilent = true, .isQuiet = true, .mayFail = true});
}

void PlayerService::handle(const Value& answer, const Manner& manner)
{
    const bool hasPlayer = apply(answer), isRefused = answer["status"].textOr("") == dataModel::Response::FAIL_STATUS;
    if (hasPlayer) {
        const double order = hub->order.answering.value_or(hub->order.lastRequest);
        _owesRefresh = order < _recordOrder; // a slow answer has brought back what was there before
        _recordOrder = std::max(_recordOrder, order);
        _recordAskedAt = now() - currentRequestLoadTime();
    }
    if (manner.own)
        manner.own(answer);
    if (const Value& associations = answer["player"]["appAssociations"]; manner.knowsUser && !associations.isNone())
        _user->appAssociations = associations;
    _initializeSettings->dispatch();
    if (!isReady())
        log(Level::DEBUG, std::string(exactClass().simpleName()) + ": Dependency ready");
    _lastUpdateTime = now();
    if (manner.end && !isRefused)
        manner.end->dispatch();
    else if (hasPlayer && !halt && !manner.isSilent)
        _playerDataLoaded->dispatch();
    if (std::exchange(_owesRefresh, false) && !halt && !_login->userId.empty())
        forceUpdatePlayerData();
    constexpr int triesForRecord = 5;
    if (isRefused && manner.isRefresh && !manner.isQuiet && refusals("common/playerData") < triesForRecord)
        updatePlayerDataWhenReady(); // somebody waits for what it shows, for example a drink that was just bought
}

void PlayerService::onRefusal(const std::string& path, const dataModel::Response& response)
{
    BasePlayerService::onRefusal(path, response);
    forceUpdatePlayerData(); // corrects settings and amounts that were changed in advance
}

double PlayerService::socialCount(const char* counter) const
{
    const double* count = _playerModel->counters.find(counter);
    return count && isSet(*count) ? *count : 0;
}

bool PlayerService::apply(const Value& answer)
{
    constexpr const char *accepted = "Social.gift_accepted", *sent = "Social.gift_sent";
    const double acceptedBefore = socialCount(accepted), sentBefore = socialCount(sent);
    const bool isFirst = _playerModel->counters.isEmpty(); // the first record since the start brings old gifts, too

    const bool hasPlayer = answer["player"].size() > 0;
    if (hasPlayer) {
        Value record = answer["player"];
        const bool isOlder = hub->order.answering && *hub->order.answering < _lastSave;
        if (isOlder || _unsaved.contains(SAVE_SETTINGS)) // the player has changed them since
            record.remove("settings");
        hub->serializer.copyFields(record, *_playerModel);
    }
    if (_adjust && !isFirst && (socialCount(accepted) == acceptedBefore + 1 || socialCount(sent) == sentBefore + 1))
        _adjust->trackSocialInteraction();

    auto flag = [&](const char* key, bool& target) {
        if (answer.has(key))
            target = answer[key].flagOr(false);
    };
    if (!answer["emailOptedIn"].isNone())
        flag("emailOptedIn", _playerModel->emailOptedIn);
    flag("showXPromo", _playerModel->showXPromo);
    flag("isIpadPlayer", _playerModel->isIpadPlayer);
    if (answer.has("totalPurchasedToday"))
        _playerModel->totalPurchasedToday = answer["totalPurchasedToday"].toNumber();
    if (answer.has("totalPurchaseAmountInUSD"))
        _playerModel->totalPurchaseAmountInUSD = answer["totalPurchaseAmountInUSD"].toNumber();
    if (hasPlayer) {
        if (_layouts && _layouts->values()["buyer"] != Value(_playerModel->buyer))
            _layouts->set("buyer", _playerModel->buyer);
        recordApplied(answer["player"]);
    }
    return hasPlayer;
}

// Player record

bool PlayerService::isFresh() const
{
    return _lastUpdateTime && now() - *_lastUpdateTime < untilNextUpdate;
}

void PlayerService::updatePlayerData(bool includeTimezoneOffset)
{
    if (_login->userId.empty())
        return;
    if (_isUpdateDisabled && !includeTimezoneOffset) { // the lobby waits for the record after a login
        _isUpdateDue = true;
        return;
    }
    if (isFresh()) {
        log(Level::DEBUG,
            "WARNING: Call to updatePlayerData too soon! " + numberText(std::floor((now() - *_lastUpdateTime) * 1000)));
        return;
    }
    Fields fields;
    if (includeTimezoneOffset) // only set after a login
        fields = {{"timezoneOffsetMinutes", timezoneOffset(*_time)}};
    auto arrived = [this, includeTimezoneOffset](const Value& answer) {
        playerDataArrived();
        if (includeTimezoneOffset && !answer["player"].size()) // the lobby can't open without a player record
            hub->show({"{UI.BaseService_7}", "{UI.BaseService_8}", "", "{UI.BaseService_13}", hub->reloadClient.get(), true});
        else if (includeTimezoneOffset) {
            tellLocale();
            saveAgain();
        }
    };
    ask("common/playerData", std::move(fields), {.own = arrived, .isRefresh = !includeTimezoneOffset, .isAction = false});
}

void PlayerService::forceUpdatePlayerData()
{
    if (_login->userId.empty())
        return; // the record would open the lobby behind the login screen
    if (getCurrentRequestBase() == "common/playerData" && currentRequestLoadTime() <= 0)
        return; // it was already requested in this frame
    ask("common/playerData", {}, {.own = [this](const Value&) { playerDataArrived(); }, .isRefresh = true, .isAction = false});
}

void PlayerService::disablePlayerUpdate(bool isDisabled)
{
    _isUpdateDisabled = isDisabled;
    if (!isDisabled && std::exchange(_isUpdateDue, false))
        updatePlayerDataWhenReady();
}

void PlayerService::updatePlayerDataWhenReady()
{
    later(0, [this, time = now()] { updateSince(time); }); // somebody else may ask in this frame
}

// Not needed if the record was requested after this time for another reason.
void PlayerService::updateSince(double time)
{
    if (_recordAskedAt >= time)
        return;
    if (isProcessing() || isFresh() || _isUpdateDisabled)
        later(isProcessing() ? untilIdle : untilNextUpdate, [this, time] { updateSince(time); });
    else
        updatePlayerData();
}

void PlayerService::playerDataArrived()
{
    log(Level::MESSAGE, "--> Player Data Request Recieved");
    _requestsLoaded->dispatch();
    _preloader->incrementProgress();
    _stats->reached(StatsController::LOAD_FUNNEL_PLAYER_DATA);
}

void PlayerService::setPlayerDataFromLogin(const Value& answer)
{
    apply(answer);
    _requestsLoaded->dispatch();
    _preloader->incrementProgress();
    _stats->reached(StatsController::LOAD_FUNNEL_PLAYER_DATA);
    _lastUpdateTime = now();
    _initializeSettings->dispatch();
    _playerDataLoaded->dispatch();
    tellLocale();
}

void PlayerService::checkPlayerEvents()
{
    if (!isProcessing() && !_login->userId.empty())
        ask("common/checkPlayerEvents", {}, {.isRefresh = true, .isQuiet = true, .isAction = false});
}

// Settings

void PlayerService::savePlayerSettings()
{
    saveSettings({.end = _settingsSaved.get(), .isSilent = true});
}

void PlayerService::saveSettings(Manner manner)
{
    if (!_playerModel->settings)
        return;
    manner.isSetting = true;
    ask(SAVE_SETTINGS, {{"settings", json::write(util::toObject(_playerModel->settings))}}, std::move(manner));
    _lastSave = hub->order.lastRequest;
}

// The game changes its language even if the server can't be reached.
void PlayerService::setLocale(const std::string& localeId)
{
    _storage->setString(util::i18n::I18NManager::CHOSEN_LOCALE_KEY, localeId); // used when the texts are loaded the next time
    ask("common/setlocale", {{"locale", localeId}}, {.mayFail = true});
    localeChanged();
}

// If the server has stored another language than this device uses, corrects it there, because the server sends texts too.
void PlayerService::tellLocale()
{
    if (!_texts || !_playerModel->identity())
        return;
    const std::string spoken = util::LocUtil::findLanguageForLocaleId(_texts->getLocale().name());
    if (util::LocUtil::findLanguageForLocaleId(_playerModel->identity()->locale) != spoken)
        ask("common/setlocale", {{"locale", util::LocUtil::findLocaleIdForLanguage(spoken)}},
            {.isSilent = true, .isQuiet = true, .mayFail = true}); // the next login tries it again
}

// Reloads the client, because all screens have to be built again in the new language.
void PlayerService::localeChanged()
{
    if (!_translations) {
        hub->reloadClient->dispatch();
        return;
    }
    auto showWaiting = [this](bool isWaiting) {
        if (_activityIndicator)
            _activityIndicator->dispatch(isWaiting, {});
    };
    showWaiting(true);
    listenOnce(*_translationsLoaded, [this, showWaiting] {
        showWaiting(false);
        hub->reloadClient->dispatch();
    });
    _translations->loadTranslations();
}

void PlayerService::updateCustomProfileFields(const std::string& location, const std::string& birthday, const std::string& status)
{
    ask("common/social/updateProfile", {{"birthday", birthday}, {"location", location}, {"status", status}}, {.isSetting = true});
}

void PlayerService::getEmailOptout()
{
    ask("common/emailoptout");
}

void PlayerService::setEmailOptout(bool optOut)
{
    ask("common/emailoptout", {{"optout", optOut}}, {.isSetting = true});
}

// Inventory

void PlayerService::claimFreeChips(bool asPending)
{
    auto toast = [this](const Value& answer) {
        if (answer.has("player"))
            _freeChipsToaster->dispatch(std::trunc(answer["player"]["lastFreeChipsClaimAmount"].numberOr(0)));
    };
    ask("common/claimFreeChips", {{"asPending", asPending}}, {.own = toast, .isQuiet = asPending});
}

void PlayerService::redeemInventory(const std::string& inventory, int32_t specId, int32_t count, int32_t minInvent)
{
    ask("common/redeemInventory", {{"inventory", inventory}, {"specId", specId}, {"count", count}, {"minInvent", minInvent}},
        {.isQuiet = true});
}

void PlayerService::buyInventory(const std::string& inventory, int32_t specId, const std::string& currencyType)
{
    ask("common/buyInventory", {{"inventory", inventory}, {"specId", specId}, {"currencyType", currencyType}},
        {.end = _mapTicketNextStage.get()});
}

// Other players

void PlayerService::sendGift(const dataModel::social::SendGiftData& gift)
{
    ask("common/social/sendGift", gift.data(), {.own = [this](const Value& answer) { giftSent(answer); }});
}

void PlayerService::giftSent(const Value& answer)
{
    const auto response = hub->serializer.fromObject<dataModel::social::SendGiftResponse>(answer);
    if (!response)
        return;
    if (!response->currency.empty() && std::isfinite(response->newBalance))
        _playerModel->updateCurrency(response->currency, response->newBalance);
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONPURCHASE);
}

void PlayerService::sendInGameGift(const dataModel::social::SendGiftData& gift)
{
    ask("common/social/sendInGameGift", gift.data());
}

void PlayerService::blockUser(const std::string& kesId)
{
    ask("common/social/ignoreUser", {{"kesId", kesId}, {"ignore", true}});
}

void PlayerService::followUser(const std::string& kesId, bool follow)
{
    ask("common/social/followUser", {{"kesId", kesId}, {"follow", follow}});
}

void PlayerService::directMessage(const std::string& kesId, const std::string& message)
{
    ask("common/social/directMessage", {{"kesId", kesId}, {"message", message}});
}

void PlayerService::useMysteryChestKey(const std::string& recipientId, const std::string& suit, uint32_t keyNumber)
{
    ask("common/social/giveMysteryKey", {{"recipientId", recipientId}, {"suit", suit}, {"keyNumber", keyNumber}},
        {.own = [this](const Value& answer) { (answer["keyGiven"].flagOr(false) ? _keySuccess : _keyFailed)->dispatch(); }});
}

void PlayerService::testBeg()
{
    using namespace dataModel;
    auto chips = make<GrantableGeneric>();
    chips->amount = 500;
    auto plea = make<social::GiftOffer>();
    plea->gifter = _playerModel->identity();
    plea->rewards = {chips};
    auto event = make<event::playerEvents::BegEvent>();
    event->beggar = plea;
    _playerEvents->processPlayerEvents({event});
}

// What the player has seen

void PlayerService::updateViewedMOTDs(const std::vector<uint32_t>& ids)
{
    std::vector<std::string> texts;
    for (uint32_t id : ids)
        texts.push_back(std::to_string(id));
    ask("common/viewedMOTDs", {{"motdList", util::StringUtil::join(texts, ",")}}, {.isQuiet = true});
}

void PlayerService::seenAutoPopInviteMFS()
{
    ask("common/seenAutoPopInviteMFS", {}, {.isQuiet = true});
}

void PlayerService::setAppRatingPromptElligibility(bool elligible)
{
    ask("common/setAppRatingPromptElligibility", {{"elligible", elligible}}, {.isQuiet = true});
}

void PlayerService::requestIpadDownloadLink()
{
    ask("bj/sendXpromoEmail");
}

void PlayerService::appLink(const std::string& appLink, const std::string& sig)
{
    if (appLink.empty() || sig.empty()) {
        _appLinkProcessed->dispatch();
        return;
    }
    ask("common/appLink", {{"appLink", appLink}, {"sig", sig}}, {.own = [this](const Value&) { _appLinkProcessed->dispatch(); }});
}

}
