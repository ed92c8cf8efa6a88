#include "inbox/Inbox.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "device/Browser.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"
#include "doors/Profiles.h"
#include "doors/Rewards.h"
#include "doors/Sharing.h"
#include "doors/Slots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericFloaterData.h"
#include "popups/GenericFloaterModel.h"
#include "records/CrossPromoSpecs.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/Quest.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/LoginModel.h"
#include "sharing/ViralCommands.h"
#include "view/PopupManager.h"

namespace model {

using namespace dataModel;
using spec::ViralRequestSpec;

namespace {

constexpr const char* torch = "MapTicketSpec";
constexpr std::pair<const char*, const char*> grants[] = {{ViralRecordData::SOCIAL_SPIN, "SOCIAL_SPIN"},
    {ViralRecordData::SOCIAL_BET, "SOCIAL_BET"}, {ViralRecordData::DRINK, "DRINK"},
    {ViralRecordData::TOURNAMENT_ENTRY, "TOURNAMENT_ENTRY"}, {ViralRecordData::REWARD_SPEC, "REWARD_SPEC"}}; // names for the log
constexpr std::pair<const char*, const char*> totals[] = {{"accepted", "acceptChips"}, {"chips", "awardedChips"},
    {"xp", "awardedXp"}, {"vipPoints", "awardedVip"}, {"tournament_entry_token", "awardedTournament"},
    {"tournament_token", "awardedTournament"}, {"sng_entry", "awardedTournament"}, {"inventory", "awardedInventory"},
    {"", "unknownType"}, {"dailycc", "rewardDailyCC"}, {"spins", "sendRewardSpec"}, {"torches", "sendRewardSpec"}};

const GrantableGeneric* firstGrant(const ViralRequestData& request)
{
    const auto record = request.viralRecordData();
    return record && !record->r.empty() ? record->r[0].get() : nullptr;
}

}

void Inbox::postConstruct()
{
    listen(*_requestAccepted, &Inbox::requestAccepted);
    listen(*_changed, &Inbox::update);
    listen(_login->onLogout, &Inbox::forget);
    listen(_login->onPlayerReplaced, [this] {
        forget();
        _paid.clear(); // after a logout the same player may come back, and the notices too
    });
}

void Inbox::forget()
{
    _accepts.clear();
    _claims.clear();
    _taken.clear();
    _gifts.clear();
    _tooMuch.clear();
    _sending.cancel();
    _refreshing.cancel();
    _numSent = 0;
    rows->removeAll();
}

// Content

void Inbox::open()
{
    _isOpen = true;
    _isAnswerDue = false; // an earlier one may have got lost
    _received.clear();
    _listed.clear();
    _taken.clear();
    _players->disablePlayerUpdate(true);
    std::vector<Value> items;
    addRewards(items);
    addCampaign(items);
    addRequests(items);
    _numAtStart = items.size();
    log(Level::DEBUG, "Inbox count: " + std::to_string(items.size()));
    rows->assign(std::move(items));
}

void Inbox::addRewards(std::vector<Value>& items) const
{
    const auto isListed = [this](const PendingReward& reward) {
        return std::ranges::any_of(_taken, [&](const auto& taken) { return taken->isSameAs(reward); })
            || std::ranges::any_of(rows->items(), [&](const Value& row) {
                   const auto& known = row.as<const Item>()->reward;
                   return known && known->isSameAs(reward);
               });
    };
    for (const auto& reward : _player->pendingRewards) {
        if (!reward || PlayerModel::isIgnoredPendingReward(*reward) || isListed(*reward))
            continue;
        auto item = make<Item>();
        item->reward = reward;
        items.push_back(item);
    }
}

void Inbox::addCampaign(std::vector<Value>& items) const
{
    if (!_campaigns)
        return;
    _campaigns->init();
    const auto campaign = _campaigns->nextInboxItem();
    const std::string variant = campaign ? _campaigns->getCampaignVariantName(*campaign) : "";
    if (variant.empty() || !_campaigns->hasTicket(*campaign))
        return;
    auto item = make<Item>();
    item->campaign = campaign;
    items.push_back(item);
    _stats->event({"Marketing", "xpromo_impression", campaign->campaignName, variant});
}

void Inbox::seen(const Item& item)
{
    if (!item.campaign || !_campaigns)
        return;
    _campaigns->recordLastSeenPromotion(item.campaign->campaignName);
    _stats->event({"Marketing", "xpromo_impression", item.campaign->campaignName, "inbox"});
}

// Gifts of the same kind share a row.
void Inbox::addRequests(std::vector<Value>& items)
{
    auto requests = _viral->requests();
    const auto isIn = [](const auto& list, const auto& request) {
        return std::ranges::find(list, request.get(), &Ref<const Request>::get) != list.end();
    };
    std::erase_if(_tooMuch, [&](const auto& marked) { return !isIn(requests, marked); });
    std::ranges::stable_sort(requests, {}, [](const auto& each) { return each->created_time; });
    int32_t numChipGifts = _player->freeChipsClaimedToday;
    std::map<std::string, Ref<Item>> kinds;
    for (const auto& request : requests) {
        const GrantableGeneric* grant = request->type == ViralRequestSpec::SEND_REWARD ? firstGrant(*request) : nullptr;
        std::string kind = grant ? grant->_t : "";
        if (kind == ViralRecordData::SMART_SOCIAL_SPIN || kind == ViralRecordData::SOCIAL_SPIN)
            kind = "spins";
        else if (kind != ViralRecordData::DRINK && kind != ViralRecordData::TOURNAMENT_ENTRY)
            kind.clear();
        if (request->type == ViralRequestSpec::SEND_FREE_CHIPS && !isIn(_tooMuch, request)
            && ++numChipGifts > InboxLooks::MAX_FREE_CHIPS_CLAIMS)
            _tooMuch.push_back(request);
        if (!_listed.insert(request->id).second)
            continue;
        Ref<Item> item = kind.empty() ? nullptr : kinds[kind];
        if (!item) {
            item = make<Item>();
            item->isTooMuch = isIn(_tooMuch, request);
            items.push_back(item);
            if (!kind.empty())
                kinds[kind] = item;
        }
        item->requests.push_back(request);
    }
}

void Inbox::update()
{
    const size_t known = _player->pendingRewards.size();
    for (const auto& reward : _paid)
        _player->removePendingReward(*reward);
    if (_player->pendingRewards.size() < known)
        return _changed->dispatch();
    for (const Value& each : std::vector(rows->items())) {
        const Ref<const Item> item = each.as<const Item>();
        if (item->reward && !_player->hasPendingReward(*item->reward)) { // taken in a dialog above the inbox
            _taken.push_back(item->reward);
            rows->remove(item);
        }
    }
    if (!_isOpen)
        return;
    std::vector<Value> arrived;
    addRewards(arrived);
    addRequests(arrived);
    for (Value& item : arrived)
        rows->add(std::move(item));
}

void Inbox::close()
{
    if (!std::exchange(_isOpen, false))
        return;
    _players->disablePlayerUpdate(false);
    send();
    logRunningTotals();
    if (_numAtStart > 0 && _numAtStart >= _numSent)
        log(Level::DEBUG,
            "Started with " + std::to_string(_numAtStart) + " Inbox items and have sent " + std::to_string(_numSent) + " items");
    if (std::exchange(_numSent, 0) > 0)
        _refreshing = later(2, [this] { _players->forceUpdatePlayerData(); });
    rows->removeAll();
    _changed->dispatch();
}

void Inbox::logRunningTotals() const
{
    Dictionary<std::string, double> sums;
    for (const auto& [kind, name] : totals)
        sums[name] += 0;
    for (const auto& [kind, amount] : _received) {
        const auto* known = std::ranges::find(totals, kind, [](const auto& each) { return std::string_view(each.first); });
        sums[known != std::end(totals) ? known->second : "unknownType"] += amount;
    }
    std::string lines = "Inbox Running Totals:";
    for (const auto& [name, amount] : sums)
        lines += "\n  " + name + "RunningTotal: " + numberText(amount);
    log(Level::DEBUG, lines);
}

// Answers

bool Inbox::remove(const Item& item)
{
    const Ref<const Item> answered = &item; // the list may hold the last reference
    if (!rows->remove(answered))
        return false;
    _lastAnswer = now();
    if (item.reward) {
        _taken.push_back(item.reward);
        _player->removePendingReward(*item.reward);
        _changed->dispatch();
    }
    for (int i = 0; i < rows->length(); ++i) // after a friend was thanked, their other gifts no longer offer it
        rows->updateItemAt(i);
    return true;
}

void Inbox::answer(const Item& answered)
{
    const Ref<const Item> item = &answered;
    if (rows->indexOf(item) < 0)
        return;
    if (item->campaign) {
        constexpr double untilSeen = 1; // seconds
        // It may have moved under the finger: whoever presses on and on to collect the others must not leave the game.
        if (now() - std::exchange(_lastAnswer, now()) < untilSeen)
            return;
        _stats->event({"Marketing", "xpromo_click", item->campaign->campaignName, "inbox"});
        remove(*item);
        _browser->open(_campaigns->replaceClickURL(*item->campaign, "Inbox"), true);
        return;
    }
    if (const auto* wheel = dynamic_cast<const PrizeWheelPendingReward*>(item->reward.get());
        wheel && _player->lastLevelUpSpinLevel == wheel->level) {
        log(Level::ERROR, "*** Received a PrizeWheelPendingReward for the previous level up spin that occurred! ***");
        remove(*item);
        return;
    }
    if (item->reward && openElsewhere(*item->reward))
        return;
    take(*item);
    if (item->reward)
        share(*item->reward);
    for (const auto& request : item->requests)
        thank(*request);
}

void Inbox::take(const Item& answered)
{
    const Ref<const Item> item = &answered;
    if (!remove(*item))
        return;
    if (item->reward)
        claim(*item->reward);
    for (const auto& request : item->requests) {
        log(Level::DEBUG, "Accept request " + request->type);
        if (item->isTooMuch) {
            log(Level::DEBUG,
                "Accept: Dismissing request: " + request->type + " ID: " + request->id + ", beyond the gifts of a day");
            _viral->dismissRequest(request->id);
        } else {
            accept(*request);
        }
    }
}

void Inbox::dismiss(const Item& refused)
{
    const Ref<const Item> item = &refused;
    if (item->requests.empty() || !remove(*item))
        return;
    for (const auto& request : item->requests)
        _viral->dismissRequest(request->id);
}

void Inbox::takeAll()
{
    for (const Value& each : std::vector(rows->items())) {
        const Ref<const Item> item = each.as<const Item>();
        const PendingReward* reward = item->reward.get();
        const bool isElsewhere = item->campaign || dynamic_cast<const PrizeWheelPendingReward*>(reward)
            || dynamic_cast<const MysteryBoxPendingReward*>(reward)
            || dynamic_cast<const PlayerSubscriptionPendingReward*>(reward);
        if (!isElsewhere)
            answer(*item);
    }
}

// Opens the dialog for prize wheels, chests and gifts of the players club. Those dialogs also accept the reward.
bool Inbox::openElsewhere(const PendingReward& reward)
{
    if (const auto* wheel = dynamic_cast<const PrizeWheelPendingReward*>(&reward)) {
        _popups->open<view::MakeRewardView>("DailySpinView", {.queueable = false}, *wheel); // the inbox stays open below
        return true;
    }
    if (dynamic_cast<const MysteryBoxPendingReward*>(&reward)) {
        if (_profiles && _player->identity())
            _profiles->getPlayerProfile(_player->identity()->userId, true, "mysteryChests");
    } else if (const auto* gift = dynamic_cast<const PlayerSubscriptionPendingReward*>(&reward))
        _popups->open<view::MakeSubscriptionView>("DailySubscriptionRewardView", {}, gift->specId, gift->rewardSpecId, false);
    else
        return false;
    onAnsweredElsewhere.dispatch();
    return true;
}

void Inbox::claim(const PendingReward& reward)
{
    const auto& floater = _floaters->currentFloater;
    if (floater && floater->pendingReward && floater->pendingReward->isSameAs(reward))
        _floaters->doFakeTouch();
    _floaters->removeFloater(reward); // otherwise it would drift back into the inbox
    const std::string line = "Claim: " + std::string(reward.rewardType());
    if (std::ranges::any_of(_claims, [&](const auto& claimed) { return claimed->isSameAs(reward) && claimed->equals(reward); }))
        return log(Level::WARNING, line + " is a duplicate. Ignoring...");
    log(Level::DEBUG, line);
    _claims.push_back(&reward);
    sendSoon();
}

void Inbox::share(const PendingReward& reward)
{
    auto feed = make<PublishFeedData>();
    if (const auto* place = dynamic_cast<const MoversListPendingReward*>(&reward)) {
        feed->feedSpecId = int32_t(place->feedId);
        feed->appData = toInt32(place->xp);
    } else if (const auto* achieved = dynamic_cast<const QuestAchievedReward*>(&reward)) {
        if (const auto quest = _specs->getSpec<spec::Quest>(achieved->questId)) {
            feed->feedSpecId = quest->feedId;
            feed->appData = quest->feedTarget();
        }
    }
    feed->explicitlyShared = _login->snSupportsFriends(); // otherwise the player would be asked to log in to a network
    if (feed->feedSpecId > 0)
        _publish->dispatch(*feed);
}

void Inbox::accept(const Request& request)
{
    log(Level::DEBUG, "Accept: Queuing request: " + request.type + " ID: " + request.id);
    _accepts.push_back(&request);
    sendSoon();
}

// Sends the friend what was asked for, or chips.
void Inbox::thank(const Request& request)
{
    PlayerSummary* sender = request.from ? _player->getFriendByNetworkId(request.from->id) : nullptr;
    if (!sender)
        return;
    const auto record = request.viralRecordData();
    const int32_t product = record ? toInt32(record->appData) : 0;
    if (request.type == ViralRequestSpec::REQUEST_KEY)
        _gifts[{util::ViralUtil::SEND_KEY_REQUEST_ID, product}].push_back(sender);
    else if (request.type == ViralRequestSpec::REQUEST_REWARD && request.object_id.empty() && record
        && record->specId == util::ViralUtil::REQUEST_MAP_TICKET_ID)
        _gifts[{util::ViralUtil::SENT_MAP_TICKET_ID, product}].push_back(sender);
    else if (request.type != ViralRequestSpec::SEND_REWARD && _looks->mayThank(sender)) {
        auto& friends = _gifts[{util::ViralUtil::GIFT_BACK_REQUEST_ID, 0}];
        if (std::ranges::find(friends, sender, &Ref<PlayerSummary>::get) == friends.end())
            friends.push_back(sender);
    }
    sendSoon();
}

// Server

void Inbox::sendSoon()
{
    if (!_sending.isPending())
        _sending = later(1, &Inbox::send);
}

void Inbox::send()
{
    _sending.cancel();
    const auto back = _gifts.find({util::ViralUtil::GIFT_BACK_REQUEST_ID, 0});
    const size_t numBack = back != _gifts.end() ? back->second.size() : 0;
    if (!_accepts.empty() || !_claims.empty() || !_gifts.empty())
        log(Level::DEBUG,
            "Trying Batch Send: accepts=" + std::to_string(_accepts.size()) + ", sends=" + std::to_string(numBack)
                + ", claims=" + std::to_string(_claims.size()));
    _numSent
        // Counts each friend who gets chips, and each kind of other gifts.
        += _accepts.size() + _claims.size() + numBack + _gifts.size() - (back != _gifts.end());
    const auto isAnswered = [](const auto& request) { // RequestSignal says nothing of keys
        return request->type != ViralRequestSpec::SEND_KEY && request->type != ViralRequestSpec::REQUEST_KEY;
    };
    _isAnswerDue |= !_claims.empty() || std::ranges::any_of(_accepts, isAnswered);
    if (!_accepts.empty())
        _viral->acceptRequests(std::exchange(_accepts, {}));
    if (!_claims.empty()) {
        service::IViralService::Claims claims;
        for (const auto& reward : std::exchange(_claims, {}))
            claims.emplace_back(*reward);
        _viral->acceptPendingRewardClaims(claims);
    }
    for (const auto& [kind, friends] : std::exchange(_gifts, {})) {
        auto request = make<MFSRequestData>();
        request->requestSpecId = kind.first;
        request->productSpecId = kind.second;
        _sendRequest->dispatch(*request, friends);
    }
}

void Inbox::requestAccepted(const AcceptRequestResult& result)
{
    _isAnswerDue = false;
    if (result.result != AcceptRequestResult::SUCCESS || !result.request)
        return;
    const GrantableGeneric* grant = result.request->type == ViralRequestSpec::SEND_REWARD ? firstGrant(*result.request) : nullptr;
    for (const auto& [code, name] : grants) {
        if (grant && grant->_t == code)
            log(Level::DEBUG, std::string(name) + " viral accepted");
    }
    if (grant && grant->_t == ViralRecordData::SOCIAL_SPIN) {
        receiveSpins(*grant);
    } else if (grant && grant->_t == ViralRecordData::REWARD_SPEC) {
        _player->inventory.addSpec(torch, 1);
        _torchArrived->dispatch();
        receive("torches", 1);
    }
    receive("accepted", result.appData); // chips; the balance includes them already
}

void Inbox::rewardClaimed(const AcceptPendingRewardResult& result)
{
    _isAnswerDue = false;
    if (result.result != AcceptPendingRewardResult::SUCCESS)
        _taken.clear(); // the next record brings back what is still there
    else if (result.reward) {
        _paid.push_back(result.reward);
        receiveSpins(*result.reward);
    }
    if (!_isOpen || result.result != AcceptPendingRewardResult::SUCCESS)
        return;
    for (const auto& [kind, amount] : result.grants.entries()) {
        if (kind == "vipPoints") // at once; the next record contains them
            _player->vipPoints += toInt32(amount.numberOr(0));
        receive(std::string(kind), amount.numberOr(0));
    }
}

void Inbox::receiveSpins(const PendingReward& reward)
{
    const auto* present = dynamic_cast<const SocialGiftPendingReward*>(&reward);
    if (!present || !present->gift)
        return;
    for (const auto& grant : present->gift->rewards) {
        if (grant && grant->grantType() == GrantableGeneric::SOCIAL_SPIN_CLASS)
            receiveSpins(*grant);
    }
}

// The machines read the player's record only after a login, so they must be told.
void Inbox::receiveSpins(const GrantableGeneric& grant)
{
    if (!_bank)
        return;
    constexpr int32_t mostSpins = 100; // requests aren't signed, so limit the number
    const int32_t spins = std::clamp(grant.quantity, 0, mostSpins);
    _bank->incrementSocialSpinCount(toInt32(grant.specId), spins);
    _bank->onUpdateSocialSpinCount.dispatch();
    _refreshLobby->dispatch();
    receive("spins", spins);
}

void Inbox::receive(const std::string& kind, double amount)
{
    if (_isOpen && amount > 0)
        onReceived.dispatch(kind, _received[kind] += amount);
}

}
