#include "base/Log.h"
#include "doors/Celebrations.h"
#include "doors/Chat.h"
#include "doors/Drinks.h"
#include "doors/Gifts.h"
#include "doors/Sharing.h"
#include "doors/Slots.h"
#include "events/PlayerEventCommands.h"
#include "player/CTRLimiterModel.h"
#include "player/PlayerModel.h"
#include "popups/GenericFloaterData.h"
#include "popups/GenericFloaterModel.h"
#include "popups/GenericToasterModel.h"
#include "records/CollectionSpecs.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "sounds/ISoundManager.h"
#include "view/PopupManager.h"

namespace command::event {

using dataModel::GenericToasterData;
using util::i18n::Translation;

namespace {

constexpr const char* newsLayout = "moversUpdateToasterLayout.json";

}

void LastingCommand::last()
{
    stay();
    listenOnce(_login->onLogout, &LastingCommand::finish);
}

void LastingCommand::queue(GenericToasterData toaster)
{
    last();
    toaster.onHideCallback = bind(&LastingCommand::finish);
    _toasters->queueToaster(std::move(toaster));
}

void BegEventPlayerEventCommand::execute(const events::BegEvent& event)
{
    if (!event.beggar)
        return;
    auto floater = make<dataModel::GenericFloaterData>();
    floater->giftOffer = event.beggar;
    floater->sendGiftData.emplace(event.beggar->id);
    _floaters->queueFloater(floater);
}

void DirectMessagePlayerEventCommand::execute(const events::DirectMessage& event)
{
    const std::string sender = event.sender ? event.sender->userId : "";
    if (_muted && _muted->isMuted(sender))
        return;
    GenericToasterData toaster{.viewLayoutUrl = "directMessageToasterLayout.json",
        .ttl = GenericToasterData::LONG_TTL,
        .labels = {{.controlId = "messageLabel", .text = _muted ? _muted->readable(sender, event.message) : event.message}}};
    if (event.sender) {
        toaster.icons = {{"profileImage", event.sender->imageUrl}};
        if (const std::string name = event.sender->firstName(); !name.empty())
            toaster.labels.push_back({.controlId = "senderLabel", .text = name});
        if (_reply)
            toaster.buttons
                = {{.controlId = "replyButton", .callback = bind([this, sender = event.sender] { _reply->dispatch(*sender); })}};
    }
    queue(std::move(toaster));
}

void DrinkKingEventPlayerEventCommand::execute(const events::DrinkKingEvent& event)
{
    const auto drink = _specs->getSpec<dataModel::spec::DrinkSpec>(int32_t(event.specId));
    if (!drink || !event.king)
        return;
    if (_drinks)
        _drinks->updateDrinkState(*drink, *event.king);
    if (event.king->userId == _login->userId) {
        stay();
        _celebrations->ask(view::ICelebrations::Mission, bind([this, drink, winnings = event.king->winnings] {
            _popups->open<view::MakeDrinkKingView>("DrinkKingShareView", {}, winnings, *drink);
            finish();
        }));
        return;
    }
    GenericToasterData toaster{.viewLayoutUrl = newsLayout,
        .news = "king " + std::to_string(event.specId),
        .ttl = GenericToasterData::LONG_TTL,
        .labels = {{.controlId = "titleLabel", .translation = Translation("{UI.drink_king_toaster_title}")},
            {.controlId = "descriptionLabel",
                .translation = Translation("{UI.drink_king_toaster_description}"),
                .params = {event.king->fullName(), drink->name.source(), event.king->winnings}}}};
    if (event.king->hasImageUrl())
        toaster.icons = {{"leaderboardImage", event.king->imageUrl}};
    _toasters->queueToaster(std::move(toaster));
}

void MoversListChangePlayerEventCommand::execute(const events::MoversListChange& event)
{
    constexpr int lastPlace = 6;
    const int before = event.lastMoversIndex, now = event.nextMoversIndex;
    log(Level::DEBUG,
        "Player's rank in Leaderboard has changed. Previous: " + std::to_string(before) + " Current: " + std::to_string(now));

    const bool isListed = now >= 1 && now <= lastPlace, isNew = isListed && before == 0;
    const bool isRise = isNew || (isListed && now < before);
    const std::string news = !isListed ? "fellOff" : isNew ? "firstTime" : isRise ? "movingUp" : "movingDown";
    const std::string game = event.game == enums::GameType::BLACKJACK ? "_blackjack"
        : event.game == enums::GameType::SLOTS                        ? "_slots"
                                                                      : "";
    GenericToasterData toaster{.viewLayoutUrl = newsLayout,
        .icons = {{"leaderboardImage", "images2/QuestIcons/leaderboard.jxr"}},
        .labels = {{.controlId = "descriptionLabel",
            .translation = Translation("{UI.leaderboardToaster_" + news + game + "}"),
            .params = {now}}}};
    if (!isRise)
        toaster.labels.push_back({.controlId = "titleLabel", .translation = Translation("{UI.leaderboardToaster_fellOffTitle}")});
    if (now == 1) // not while the reels that have brought it still turn
        toaster.onShowCallback = bind([this] { _sounds->playSoundFromList("UI_Global_LeaderBoard_PlayerNumberOne"); });
    if (isRise && mayShare(event.pendingReward.get()))
        addButtons(toaster, event.pendingReward);
    queue(std::move(toaster));
}

bool MoversListChangePlayerEventCommand::mayShare(const dataModel::MoversListPendingReward* reward) const
{
    if (!reward || reward->feedId == 0)
        return false;
    const auto feed = _specs->getSpec<dataModel::spec::ViralFeedSpec>(int32_t(reward->feedId));
    return !(feed && feed->pauseOnFacebook) && _limiter->allowFeedPublish();
}

void MoversListChangePlayerEventCommand::addButtons(
    GenericToasterData& toaster, const Ref<const dataModel::MoversListPendingReward>& reward)
{
    toaster.ttl = GenericToasterData::LONG_TTL;
    if (_login->sn() == model::LoginModel::SN_FACEBOOK)
        toaster.buttons.push_back({.controlId = "claimAndShareButton", .callback = bind([this, reward] {
                                       auto feed = make<dataModel::PublishFeedData>();
                                       feed->feedSpecId = int32_t(reward->feedId);
                                       feed->appData = toInt32(reward->xp);
                                       _publish->dispatch(*feed);
                                       _viral->acceptPendingReward(*reward);
                                   })});
    toaster.buttons.push_back(
        {.controlId = "claimOnlyButton", .callback = bind([this, reward] { _viral->acceptPendingReward(*reward); })});
}

void ObtainedCollectionPlayerEventCommand::execute(const events::ObtainedCollection& event)
{
    if (!event.sender || !event.specId)
        return;
    if (event.sender->userId == _login->userId) { // counted now: later a new player record may contain it
        const int32_t id = event.specId->specId;
        _news->completed[id] = _player->inventory.count<dataModel::spec::CompleteCollectionSpec>(id) + 1;
        return;
    }
    const double now = epochNow();
    const int64_t minutes = clampToInt64((now - _news->lastShown.milliseconds) / 60000);
    if (minutes <= 1) {
        log(Level::TRACE, "MESSAGE: Saw a Collection's toaster less than a minute ago");
        return;
    }
    log(Level::DEBUG, "Collections Toaster Minute Diff: " + std::to_string(minutes));
    _news->lastShown = {now};
    const auto collection = _specs->getSpec<dataModel::spec::CompleteCollectionSpec>(event.specId->specId);
    if (!collection)
        return;
    _toasters->queueToaster({.viewLayoutUrl = newsLayout,
        .icons = {{"leaderboardImage", event.sender->imageUrl}},
        .labels = {{.controlId = "titleLabel", .translation = Translation("{Collectibles.collection_toaster_title}")},
            {.controlId = "descriptionLabel",
                .translation = Translation("{Collectibles.collection_toaster_description}"),
                .params = {event.sender->fullName(), collection->title()}}}});
}

void SocialSpinsCollectionEventCommand::execute(const events::SocialSpinsCollectionEvent& event)
{
    constexpr uint32_t socialSpinGift = 2012;
    if (!_bank)
        return;
    for (const auto& donor : event.socialSpinDonors) {
        if (!donor)
            continue;
        _bank->getSocialSpinDonors(event.specId).push_back(donor);
        auto spin = make<dataModel::GrantableGeneric>();
        spin->_type = dataModel::GrantableGeneric::SOCIAL_SPIN_CLASS;
        spin->specId = event.specId;
        spin->spins = 1;
        auto gift = make<dataModel::social::SocialGift>();
        gift->timestamp = {epochNow()};
        gift->specId = socialSpinGift;
        gift->rewards = {spin};
        auto reward = make<dataModel::SocialGiftPendingReward>();
        reward->sender = donor;
        reward->gift = gift;

        auto floater = reward->getFloaterData();
        floater->whenFinished([bank = _bank.get(), machine = event.specId, userId = donor->userId] {
            auto& donors = bank->getSocialSpinDonors(machine);
            const auto found = std::ranges::find(donors, userId, [](const auto& each) { return each->userId; });
            if (found != donors.end()) {
                donors.erase(found);
                bank->incrementSocialSpinCount(machine);
            }
            bank->onUpdateSocialSpinCount.dispatch();
        });
        log(Level::DEBUG,
            "Queueing social spin floater { spec: " + std::to_string(event.specId) + ", user: " + donor->userId + " }");
        _floaters->queueFloater(floater);
    }
}

}
