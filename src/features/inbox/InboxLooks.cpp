#include "inbox/InboxLooks.h"
#include "base/Log.h"
#include "core/StringUtil.h"
#include "doors/Ads.h"
#include "doors/Chat.h"
#include "doors/Drinks.h"
#include "doors/Friends.h"
#include "inbox/InboxRewards.h"
#include "languages/ProfanityFilter.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericFloaterData.h"
#include "records/CollectionSpecs.h"
#include "records/CrossPromoSpecs.h"
#include "records/GiftSpecs.h"
#include "records/IGameSpecs.h"
#include "records/Quest.h"
#include "records/SharedSpecs.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "texts/Translation.h"

namespace model {

using namespace dataModel;
using spec::ViralRequestSpec;

namespace {

std::string ui(const char* key, std::initializer_list<Value> arguments = {})
{
    return util::i18n::Translation::get("UI", key, arguments);
}

std::string social(const char* key, std::initializer_list<Value> arguments = {})
{
    return util::i18n::Translation::get("Social", key, arguments);
}

std::string icon(const std::string& name)
{
    return "images2/LeftHandRailIcons/" + name + ".jxr";
}

const GrantableGeneric* firstOf(const std::vector<Ref<const GrantableGeneric>>& grants)
{
    return grants.empty() ? nullptr : grants[0].get();
}

bool isA(const GrantableGeneric* grant, const char* type)
{
    return grant && grant->_type == type;
}

}

InboxLook InboxLooks::of(const InboxDialogItemData& item) const
{
    return item.reward          ? ofReward(*item.reward)
        : item.campaign         ? ofCampaign(*item.campaign)
        : item.requests.empty() ? InboxLook()
                                : ofRequests(item);
}

InboxLook InboxLooks::ofCampaign(const spec::CrossPromoSpec& campaign) const
{
    const auto variant = _campaigns ? _campaigns->getCampaignVariantSpec(campaign) : nullptr;
    if (!variant)
        return {};
    return {.category = ui("xpromo_category"),
        .title = variant->inboxTitle.get(),
        .subtitle = variant->inboxSubtitle.get(),
        .picture = "images2/Xpromos/" + variant->inboxImage,
        .button = "{UI.mystery_chest_profile_open}"};
}

std::string InboxLooks::drinkName(const GrantableGeneric& grant) const
{
    const auto drink = _drinks ? _drinks->getSpec(int32_t(grant.specId)) : nullptr;
    return drink ? drink->name.get() : "";
}

std::string InboxLooks::createRewardName(const spec::RewardSetSpec& set) const
{
    constexpr struct {
        const char *type, *word;
        int64_t (*count)(const GrantableGeneric&);
    } kinds[] = {
        {"TournamentEntryReward", "tournament", [](const auto& grant) -> int64_t { return grant.quantity; }},
        {"GrantChipReward", "chips", [](const auto& grant) { return grant.amount; }},
        {"GrantZoltsReward", "zolts", [](const auto& grant) { return grant.amount; }},
        {"GrantVictoryTokensReward", "tokens", [](const auto& grant) { return grant.amount; }},
        {"DrinkReward", "drinks", [](const auto& grant) -> int64_t { return grant.quantity; }},
        {"RandomDrinkReward", "randomdrinks", [](const auto& grant) -> int64_t { return grant.quantity; }},
        {"SocialSpinReward", "socialspins", [](const auto& grant) { return grant.spins; }},
        {"RandomSocialSpinReward", "randomsocialspins", [](const auto& grant) { return grant.spins; }},
        {"GrantXPReward", "xp", [](const auto& grant) { return grant.xp; }},
    };
    std::vector<std::string> parts;
    for (const auto& grant : set.rewards) {
        const std::string type = grant ? grant->_type.substr(grant->_type.rfind('.') + 1) : "";
        for (const auto& kind : kinds) {
            if (type == kind.type)
                parts.push_back(util::i18n::Translation::get(
                    "Collectibles", std::string("pending_reward_subtitle_type_") + kind.word, {kind.count(*grant)}));
        }
    }
    if (parts.size() < 2)
        return parts.empty() ? "" : parts[0];
    const std::string last = parts.back();
    parts.pop_back();
    return ui("list_and", {util::StringUtil::join(parts, ", ") + (parts.size() > 1 ? "," : ""), last});
}

std::string InboxLooks::rewardName(int32_t rewardSetSpecId) const
{
    const auto set = _specs->getSpec<spec::RewardSetSpec>(rewardSetSpecId);
    return set ? createRewardName(*set) : ui("gift_any");
}

// Rewards

template <> void InboxLooks::fill(const InviteReward& reward, InboxLook& look) const
{
    const PlayerSummary* invited = _player->getFriendByNetworkId(reward.networkId);
    look.picture = invited && invited->hasImageUrl() ? invited->imageUrl : "images/GenericProfile.jpg";
    look.title = util::i18n::Translation::get(
        "Virals", "inviteRewardTitle", {invited ? invited->fullName() : ui("default_friend_text")});
}

template <> void InboxLooks::fill(const MoversListPendingReward& reward, InboxLook& look) const
{
    look.picture = icon("leaderboard");
    look.title = ui("leaderboardToaster_firstTime", {reward.place});
}

template <> void InboxLooks::fill(const TournamentPendingReward& reward, InboxLook& look) const
{
    look.picture = icon("TourneyRibbon" + std::to_string(reward.place));
    look.category = ui("requestListItemLayout_12");
    const char* title = reward.gameType == "BLACKJACK" ? "bjTournamentInboxBJTitle"
        : reward.gameType == "SLOTS"                   ? "bjTournamentInboxSlotsTitle"
        : reward.gameType == "POKER"                   ? "bjTournamentInboxPokerTitle"
                                                       : nullptr;
    if (title)
        look.title = ui(title, {reward.place});
}

template <> void InboxLooks::fill(const AdminPendingReward& reward, InboxLook& look) const
{
    look = {.category = ui("adminPendingRewardCategory"),
        .title = reward.title,
        .subtitle = reward.subtitle,
        .picture = icon("CollectFreeChips")};
}

template <> void InboxLooks::fill(const IncentivePendingReward& reward, InboxLook& look) const
{
    look = {.category = ui("incentiveRewardCategory"),
        .title = ui("incentiveRewardTitle", {reward.friendlyName()}),
        .subtitle = ui("incentiveRewardSubtitle", {reward.amount, reward.level, reward.friendlyName()}),
        .picture = reward.rewardIcon()};
}

template <> void InboxLooks::fill(const VIPPendingReward& reward, InboxLook& look) const
{
    constexpr std::pair<const char*, const char*> reasons[] = {{"chipsPurchased", "chips_purchase"},
        {"zoltsPurchased", "zolts_purchase"}, {"dayOfPlay", "day_of_play"}, {"friendInviteAccept", "friend_invite"},
        {"friendPlay", "friend_play"}, {"friendChipsPurchased", "purchase_friend_chips_purchase"},
        {"friendZoltsPurchased", "purchase_friend_zolts_purchase"}, {"levelUp", "level_up"}};
    auto detail = [&](const char* key) {
        const std::string* text = reward.reasonData.find(key);
        return text ? *text : "";
    };
    const std::string name = detail("friendName"), picture = detail("friendImage");
    look.picture = picture.empty() ? icon("PlayersClub") : picture;
    look.title = ui("playersClubRewardTitle");
    look.subtitle.clear();
    for (const auto& [reason, key] : reasons) {
        if (reward.earningType != reason)
            continue;
        const bool isMore = reward.earningType == "friendPlay" && reward.points != 1;
        look.subtitle = ui((std::string("vipPendingReward_") + key + (isMore ? "1" : "")).c_str(),
            {reward.points, name.empty() ? ui("default_friend_text") : name, reward.points - 1});
    }
}

template <> void InboxLooks::fill(const TournamentTokenPendingReward&, InboxLook& look) const
{
    look = {.category = ui("requestListItemLayout_1"),
        .title = ui("tournament_entry_reward_title"),
        .subtitle = ui("tournament_entry_reward_subtitle"),
        .picture = icon("SendEntry")};
}

template <> void InboxLooks::fill(const SNGEntryPendingReward&, InboxLook& look) const
{
    look = {.category = ui("requestListItemLayout_1"),
        .title = ui("sngtournament_entry_reward_title"),
        .subtitle = ui("sngtournament_entry_reward_subtitle"),
        .picture = icon("SendSNGEntry")};
}

template <> void InboxLooks::fill(const DailyCCPendingReward& reward, InboxLook& look) const
{
    const auto collection = _specs->getSpec<spec::CompleteCollectionSpec>(reward.collectionId);
    auto text = [](const char* key, std::initializer_list<Value> arguments = {}) {
        return util::i18n::Translation::get("Collectibles", key, arguments);
    };
    look = {.category = text("pending_reward_category"),
        .title = text("pending_reward_title", {collection ? collection->title() : text("pending_reward_collection")}),
        .subtitle = text("pending_reward_subtitle", {rewardName(reward.specId)}),
        .picture = icon("Collections")};
}

template <> void InboxLooks::fill(const PlayerSubscriptionPendingReward& reward, InboxLook& look) const
{
    look = {.category = util::i18n::Translation::get("Collectibles", "pending_reward_category"),
        .title = ui("subscription_reward_title"),
        .subtitle = util::i18n::Translation::get("Collectibles", "pending_reward_subtitle", {rewardName(reward.rewardSpecId)}),
        .picture = icon("Collections")};
}

template <> void InboxLooks::fill(const FreeChipDripPendingReward& reward, InboxLook& look) const
{
    const auto floater = reward.getFloaterData();
    look = {.category = ui("freeChipReward"),
        .title = social("floater_popup_title_receive_1"),
        .subtitle = floater->giftDesc->get(floater->giftDescData),
        .picture = icon("CollectFreeChips")};
}

template <> void InboxLooks::fill(const PrizeWheelPendingReward& reward, InboxLook& look) const
{
    look = {.category = ui("daily_spin_levelup_bonus_title"),
        .title = ui("achievementDialogViewLayout_1", {reward.level}),
        .subtitle = ui("levelUpPrizeWheelSubtitle"),
        .picture = icon("InboxLevelUp"),
        .button = "{UI.daily_spin_lower}"};
}

template <> void InboxLooks::fill(const MysteryBoxPendingReward& reward, InboxLook& look) const
{
    constexpr std::pair<const char*, const char*> suits[]
        = {{"HEARTS", "Heart"}, {"DIAMONDS", "Diamond"}, {"CLUBS", "Clover"}, {"SPADES", "Spade"}};
    look = {.category = ui("mystery_chest_unlocked_category"),
        .title = ui("mystery_chest_unlocked_title"),
        .subtitle = ui("mystery_chest_unlocked_subtitle"),
        .button = "{UI.mystery_chest_profile_open}"};
    for (const auto& [suit, name] : suits) {
        if (reward.suit == suit)
            look.picture = std::string("images2/MysteryChests/MysteryChest_") + name + "_Closed_Large.jxr";
    }
}

template <> void InboxLooks::fill(const MysteryBoxKeyGiverPendingReward& reward, InboxLook& look) const
{
    look = {.category = ui("mystery_chest_key_reward_category"), .title = ui("mystery_chest_key_reward_title")};
    const GrantableGeneric* grant = firstOf(reward.rewards);
    const auto drink = isA(grant, GrantableGeneric::DRINK_CLASS) && _drinks ? _drinks->getSpec(int32_t(grant->specId)) : nullptr;
    if (!drink || !reward.chestOwner)
        return;
    look.picture = drink->iconName;
    look.subtitle = ui("mystery_chest_key_reward_subtitle", {drink->name.get(), reward.chestOwner->abbreviatedName()});
}

template <> void InboxLooks::fill(const SocialGiftPendingReward& reward, InboxLook& look) const
{
    const GrantableGeneric* grant = reward.gift ? firstOf(reward.gift->rewards) : nullptr;
    const std::string sender = reward.sender ? reward.sender->firstName() : ui("default_friend_text");
    const bool isZolts = isA(grant, GrantableGeneric::GET_ZOLTS_GIFT);
    const bool isMoney = isZolts || (grant && grant->_type.find("ChipsGrant") != std::string::npos); // of any game
    const std::string drink = isA(grant, GrantableGeneric::DRINK_CLASS) ? drinkName(*grant) : "";
    const std::string gift = isMoney                           ? social(isZolts ? "gift_zolts" : "gift_chips", {grant->amount})
        : !drink.empty()                                       ? drink
        : isA(grant, GrantableGeneric::SOCIAL_SPIN_CLASS)      ? social("rewardDesc_SocialSpins", {grant->numSpins()})
        : isA(grant, GrantableGeneric::TOURNAMENT_ENTRY_CLASS) ? social("rewardDesc_TournamentEntry", {grant->quantity})
                                                               : ui("gift_any");
    const auto kind = reward.gift ? spec::SocialGiftSpec::find(*_specs, reward.gift->specId) : nullptr;
    look = {.category = social("pending_reward_category"),
        .title = social("pending_reward_title"),
        .subtitle = kind && !kind->receiveDescriptionKey.isEmpty() ? kind->receiveDescriptionKey.get({sender, gift})
            : isMoney ? social("currency_package_in_game_gift_received", {sender, grant->amount, ui(isZolts ? "zolts" : "chips")})
                      : social("custom_gift_received", {sender, gift}),
        .picture = icon("CollectFreeChips"),
        .sender = reward.sender};
    if (!reward.gift || reward.gift->customMessage.empty())
        return;
    // Don't show the message of a muted player. The gift can still be taken.
    if (_muted && reward.sender && _muted->isMuted(reward.sender->userId))
        return;
    look.title = social("inbox_custom_gift_title", {sender, gift});
    look.subtitle = _profanities->readable(reward.gift->customMessage);
}

template <class T> bool InboxLooks::fillAs(const PendingReward& reward, InboxLook& look) const
{
    const auto* known = dynamic_cast<const T*>(&reward);
    if (known)
        fill(*known, look);
    return known;
}

template <> void InboxLooks::fill(const QuestAchievedReward& reward, InboxLook& look) const
{
    if (const auto quest = spec::Quest::find(*_specs, reward.questId)) {
        look.title = ui("requestListItemLayout_9", {quest->name.get()});
        look.picture = quest->iconLHRUrl;
    }
}

// Only some rewards have a story to tell.
bool InboxLooks::mayShare(const PendingReward& reward) const
{
    int32_t feedId = 0;
    if (const auto* place = dynamic_cast<const MoversListPendingReward*>(&reward))
        feedId = int32_t(place->feedId);
    else if (const auto* achieved = dynamic_cast<const QuestAchievedReward*>(&reward)) {
        const auto quest = _specs->getSpec<spec::Quest>(achieved->questId);
        feedId = quest && quest->feedShare ? quest->feedId : 0;
    }
    const auto feed = _specs->getSpec<spec::ViralFeedSpec>(feedId);
    return _login->snSupportsFriends() && feed && !feed->pauseOnFacebook;
}

InboxLook InboxLooks::ofReward(const PendingReward& reward) const
{
    InboxLook look{.category = ui("requestListItemLayout_8"), .subtitle = ui("requestListItemLayout_10")};
    const bool isPlain = fillAs<TournamentPendingReward>(reward, look) || fillAs<AdminPendingReward>(reward, look)
        || fillAs<IncentivePendingReward>(reward, look) || fillAs<VIPPendingReward>(reward, look)
        || fillAs<TournamentTokenPendingReward>(reward, look) || fillAs<SNGEntryPendingReward>(reward, look)
        || fillAs<DailyCCPendingReward>(reward, look) || fillAs<PlayerSubscriptionPendingReward>(reward, look)
        || fillAs<FreeChipDripPendingReward>(reward, look) || fillAs<PrizeWheelPendingReward>(reward, look)
        || fillAs<MysteryBoxPendingReward>(reward, look) || fillAs<MysteryBoxKeyGiverPendingReward>(reward, look)
        || fillAs<SocialGiftPendingReward>(reward, look);
    if (!isPlain) {
        (void)(fillAs<InviteReward>(reward, look) || fillAs<MoversListPendingReward>(reward, look)
            || fillAs<QuestAchievedReward>(reward, look));
        if (mayShare(reward)) {
            look.button = "{UI.requestListItemLayout_6}";
            look.secondButton = "{UI.requestListItemLayout_7}";
        }
    }
    auto orElse = [](std::string& text, const char* key) {
        if (text.empty())
            text = ui(key);
    };
    orElse(look.category, "inbox_category");
    orElse(look.title, "inbox_title");
    orElse(look.subtitle, "inbox_subtitle");
    return look;
}

// Requests

bool InboxLooks::mayThank(const PlayerSummary* sender) const
{
    return sender && _friends && _friends->canSendGiftBack(*sender);
}

bool InboxLooks::maySendKey(const ViralRequestData& request) const
{
    if (!request.from)
        return false;
    const PlayerSummary* sender = _player->getFriendByNetworkId(request.from->id);
    return request.from->id == _player->facebookId || (sender && _friends && _friends->canSendKey(*sender));
}

void InboxLooks::fillRewardRequest(const InboxDialogItemData& item, const std::string& sender, InboxLook& look) const
{
    const auto record = item.requests[0]->viralRecordData();
    const GrantableGeneric* grant = record ? firstOf(record->r) : nullptr;
    const std::string code = grant ? grant->_t : "";
    const int more = int(item.requests.size()) - 1;
    auto say = [&](const char* one, const char* several, const char* picture, std::initializer_list<Value> arguments) {
        look.subtitle = more ? util::i18n::Translation::get("Requests", several, {sender, more})
                             : util::i18n::Translation::get("Requests", one, arguments);
        look.picture = icon(picture);
    };
    if (code == ViralRecordData::SMART_SOCIAL_SPIN || code == ViralRecordData::SOCIAL_SPIN)
        say("request_send_socialSpin_subtitle", "request_send_socialSpins_subtitle", "SendSpin", {sender});
    else if (code == ViralRecordData::DRINK && (more || !drinkName(*grant).empty()))
        say("request_send_freeDrink_subtitle", "request_send_freeDrinks_subtitle", "SendDrink", {sender, drinkName(*grant)});
    else if (code == ViralRecordData::TOURNAMENT_ENTRY)
        say("request_send_tournamentEntry_subtitle", "request_send_tournamentEntries_subtitle", "SendEntry", {});
    else if (code == ViralRecordData::DRINK)
        look.picture = icon("SendDrink");
    else if (code == ViralRecordData::REWARD_SPEC && grant->specId == 12)
        say("sent_torch_subtitle", "sent_torch_subtitle", "TorchIcon", {});
    else if (code == ViralRecordData::REWARD_SPEC)
        look.picture = icon("SendEntry");
    else if (code == ViralRecordData::SOCIAL_BET)
        look.subtitle = util::i18n::Translation::get("Requests", "request_sent_socialBet_subtitle", {sender});
    if (look.title.empty())
        look.title = ui("sent_a_gift");
}

InboxLook InboxLooks::ofRequests(const InboxDialogItemData& item) const
{
    const ViralRequestData& request = *item.requests[0];
    const auto record = request.viralRecordData();
    const std::string senderId = request.from ? request.from->id : record ? record->senderId : "";
    const PlayerSummary* sender = senderId.empty() ? nullptr : _player->getFriendByNetworkId(senderId);
    const std::string name = sender ? sender->fullName() : request.from ? request.from->name : ui("default_friend_text");
    const std::string firstName = sender ? sender->firstName() : name;
    const bool mayThank = this->mayThank(sender);

    InboxLook look{.category = ui("requestListItemLayout_1"),
        .title = request.message,
        .subtitle = ui("RequestListItemRenderer_2", {name}),
        .picture = sender && sender->hasImageUrl() ? sender->imageUrl : "images/RNX_LOGO_128x128.png",
        .button = "{UI.accept}"};
    const std::string& type = request.type;
    if (type == ViralRequestSpec::REQUEST_KEY) {
        look.category = ui("title_key_request");
        if (maySendKey(request)) {
            look.subtitle = ui("SentKeyTo", {name});
            look.button = "{UI.SentKey}";
        }
    } else if (type == ViralRequestSpec::SEND_KEY) {
        look.category = ui("categoryKeyClaim");
        look.subtitle = util::i18n::Translation::get("Virals", "keyRewardMessage");
        look.button = "{UI.claim}";
    } else if (item.isTooMuch) {
        look.subtitle = mayThank ? ui("requestListItemLayout_15", {MAX_FREE_CHIPS_CLAIMS, name}) : ui("requestListItemLayout_16");
        look.button = mayThank ? "{UI.requestListItemLayout_14}" : "{UI.generic_ok}";
    } else if (type == ViralRequestSpec::INVITE_REWARD) {
        look.title = ui("requestListItemLayout_13");
        look.subtitle = request.message;
    } else if (type == ViralRequestSpec::SEND_REWARD) {
        look.subtitle = request.message;
        fillRewardRequest(item, firstName, look);
    } else if (type == ViralRequestSpec::REQUEST_REWARD) {
        look.category = ui("request_category");
        look.subtitle = util::i18n::Translation::get("Requests", "ask_for_reward", {firstName});
        look.button = "{UI.hudViewLayout_4_phone}";
    } else if (type == "d1PokeReward" || !request.from) {
        look.title = ui("incentive_grant_title");
        look.subtitle = request.message;
        look.picture = icon("SendChips");
    } else {
        if (type == ViralRequestSpec::SEND_FREE_CHIPS)
            look.picture = icon("SendChips");
        else if (type != ViralRequestSpec::GIFT_BACK && type != ViralRequestSpec::INVITE)
            log(Level::WARNING, "RequestListItemRenderer::dataRequest - using Default case. req.type = " + type);
        if (mayThank) {
            look.subtitle = ui("RequestListItemRenderer_1", {name});
            look.button = "{UI.requestListItemLayout_4}";
            look.secondButton = "{UI.accept}";
        }
    }
    return look;
}

}
