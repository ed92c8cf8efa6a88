#include "player/PlayerModel.h"
#include "core/ErrorManager.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "kit/Services.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/LevelSpec.h"
#include "records/VIPSpec.h"
#include "reflect/Describe.h"
#include "server/LoginModel.h"
#include "texts/Translation.h"

namespace model {

using util::VectorUtil::has;

KeyGuard::operator bool() const
{
    return _held->holders() > 1 || kit::Services::isTyping();
}

PlayerCompany::PlayerCompany()
{
    lastConcurrentsRequest = lastSeenMoversToaster = lastSeenSendGiftMFS = lastTicketFeedPost = lastSeenInviteFriendsMFS
        = util::TimeUtil::longAgo();
}

void PlayerModel::postConstruct()
{
    listen(_login->onPlayerReplaced, [this] { forgetFormerPlayer(); });
}

void PlayerModel::setIdentity(Ref<dataModel::PlayerIdentity> identity)
{
    if (!identity) // a record without one changes nothing
        return;
    _identity = std::move(identity);
    auto take = [](std::string& name, const std::string& given) {
        if (!given.empty())
            name = given;
    };
    take(_firstName, _identity->firstName());
    take(_name, _identity->fullName());
    take(_imageUrl, _identity->imageUrl);
    onPlayerInfoChanged.dispatch();
}

bool PlayerModel::gameInteractive() const
{
    return _errors->isInteractive;
}

void PlayerModel::setFirstName(const std::string& name)
{
    _firstName = name;
    onPlayerInfoChanged.dispatch();
}

void PlayerModel::setName(const std::string& name)
{
    _name = name;
    onPlayerInfoChanged.dispatch();
}

void PlayerModel::setImageUrl(const std::string& address)
{
    _imageUrl = address;
    onPlayerInfoChanged.dispatch();
}

bool PlayerModel::hasPermission(std::string_view permission) const
{
    return has(permissions, permission);
}

bool PlayerModel::hasSeenHelp(const std::string& title) const
{
    return settings && has(settings->seenHelp(), title);
}

void PlayerModel::sawHelp(const std::string& title)
{
    if (hasSeenHelp(title))
        return;
    if (!settings)
        settings = make<dataModel::PlayerSettingsData>();
    std::vector<std::string> seen = settings->seenHelp();
    seen.push_back(title);
    settings->setSeenHelp(std::move(seen));
    onHelpSeen.dispatch();
}

std::string PlayerModel::getFriendlyHouseSuit(std::string_view suit)
{
    return dataModel::HouseSuit::friendlyName(suit);
}

std::string PlayerModel::getHouseName(std::string_view suit)
{
    const auto* found = dataModel::HouseSuit::find(suit);
    return "Houseof" + std::string(found ? found->house : "Spades");
}

void PlayerModel::setXp(uint32_t xp)
{
    const bool isFirst = !std::exchange(_hasXp, true);
    if (xp <= _xp)
        return;
    const int32_t before = level();
    _xp = xp;
    onXpChanged.dispatch(_xp);
    if (isFirst || !_specs->isReady())
        return;
    const int32_t now = level();
    if (before >= now || (before == 1 && now > 2))
        return;
    onLevelChanged.dispatch(now);
    leveledUp();
}

int32_t PlayerModel::levelAt(uint32_t xp) const
{
    if (!_levels)
        _levels = _specs->getSpec<dataModel::spec::LevelSpec>(1);
    return _levels ? _levels->getLevelByXp(xp) : 1;
}

bool PlayerModel::isSpecUnlocked(int32_t specId) const
{
    return has(unlockedSpecs, specId);
}

void PlayerModel::unlockSpec(int32_t specId)
{
    if (!isSpecUnlocked(specId))
        unlockedSpecs.push_back(specId);
}

void PlayerModel::setBigWinAchieved(int32_t specId)
{
    if (!has(_bigWins, specId))
        _bigWins.push_back(specId);
}

void PlayerModel::setConcurrents(Ref<dataModel::Concurrents> concurrents)
{
    _concurrents = std::move(concurrents);
    concurrentsUpdatedSignal.dispatch();
}

dataModel::PlayerCurrency* PlayerModel::getCurrency(std::string_view currencyType) const
{
    const auto* found = currency.find(currencyType);
    return found ? found->get() : nullptr;
}

double PlayerModel::getCurrencyAmount(std::string_view currencyType) const
{
    const auto* record = getCurrency(currencyType);
    return record ? record->amount : 0;
}

void PlayerModel::spend(std::string_view currencyType, double amount)
{
    if (auto* record = getCurrency(currencyType))
        record->amount -= amount;
}

double PlayerModel::addCurrency(std::string_view currencyType, double amount)
{
    auto* record = getCurrency(currencyType);
    return record ? record->amount += amount : 0;
}

double PlayerModel::updateCurrency(std::string_view currencyType, double amount)
{
    auto* record = getCurrency(currencyType);
    return record ? record->amount = amount : 0;
}

void PlayerModel::addPackageBonus(Ref<const PackageBonus> bonus)
{
    if (bonus)
        activePackageBonuses[bonus->packageSpecId][bonus->source] = bonus;
}

void PlayerModel::setPackageBonus(int32_t packageSpecId, double multiplier, Date expiration, const std::string& source)
{
    addPackageBonus(PackageBonus::create(packageSpecId, multiplier, expiration, source));
}

double PlayerModel::getBestPackageBonusMultiplier(int32_t packageSpecId) const
{
    double best = 1;
    const double now = _processes->serverNow().milliseconds;
    if (const auto* bonuses = activePackageBonuses.find(packageSpecId)) {
        for (const auto& [source, bonus] : *bonuses) {
            if (bonus && bonus->expiration.milliseconds > now && bonus->bonusMultiplier > best)
                best = bonus->bonusMultiplier;
        }
    }
    return best;
}

std::vector<Ref<const dataModel::PackageBonus>> PlayerModel::getPackageBonusesBySource(std::string_view source) const
{
    std::vector<Ref<const PackageBonus>> found;
    for (const auto& [packageSpecId, bonuses] : activePackageBonuses) {
        if (const auto* bonus = bonuses.find(source); bonus && *bonus)
            found.push_back(*bonus);
    }
    return found;
}

void PlayerModel::removePackageBonusesBySource(std::string_view source)
{
    for (auto& [packageSpecId, bonuses] : activePackageBonuses)
        bonuses.remove(source);
}

bool PlayerModel::hasPurchasedInLastNDays(int32_t n) const
{
    const double now = epochNow(), start = now - util::TimeUtil::dayToMsec(n);
    return history && std::ranges::any_of(history->days, [&](const auto& entry) {
        // NaN if the key is no date: the comparisons below are false then
        const double time = Date::readW3C(entry.key).milliseconds;
        return time >= start && time <= now && entry.value
            && std::ranges::any_of(entry.value->orders, [](const auto& order) { return order && order->price > 0; });
    });
}

int32_t PlayerModel::timeLeftOnSubscription(int32_t subscriptionId) const
{
    const double* start = subInfo ? subInfo->activeSubscriptions.find(subscriptionId) : nullptr;
    const auto spec = start ? _specs->getSpec<dataModel::spec::PlayerVipTrialPackageSpec>(subscriptionId) : nullptr;
    if (!spec)
        return 0;
    const Date end{*start + util::TimeUtil::dayToMsec(spec->expirationDays)};
    return std::abs(util::TimeUtil::wholeDays(_processes->serverNow(), end));
}

int32_t PlayerModel::countInStatefulInventory(const Class& specClass, int32_t specId) const
{
    return int32_t(getAllFromStatefulInventory(specClass, specId).size());
}

PlayerModel::Instances PlayerModel::getAllFromStatefulInventory(const Class& specClass, int32_t specId, int32_t instanceId) const
{
    Instances found;
    for (const auto& entry : statefulInventory) {
        if (!entry || !entry->isOf(specClass, specId))
            continue;
        for (const auto& [key, instance] : entry->instances) {
            if (instance && (instanceId == -1 || (instance->id != 0 && instance->id == instanceId)))
                found.push_back(instance);
        }
    }
    return found;
}

dataModel::InventoryInstance* PlayerModel::getFromStatefulInventory(
    const Class& specClass, int32_t specId, int32_t instanceId) const
{
    for (const auto& entry : statefulInventory) {
        if (entry && entry->isOf(specClass, specId)) {
            const auto* instance = entry->instances.find(std::to_string(instanceId));
            return instance ? instance->get() : nullptr;
        }
    }
    return nullptr;
}

dataModel::InventoryInstance* PlayerModel::lookup(const dataModel::StatefulInventoryReference& reference) const
{
    return reference.specClass ? getFromStatefulInventory(*reference.specClass, reference.specId, reference.instanceId) : nullptr;
}

uint32_t PlayerModel::pendingRewardCount() const
{
    return uint32_t(
        std::ranges::count_if(pendingRewards, [](const auto& reward) { return reward && !isIgnoredPendingReward(*reward); }));
}

bool PlayerModel::hasPendingReward(const PendingReward& reward) const
{
    return std::ranges::any_of(pendingRewards, [&](const auto& each) { return each && each->isSameAs(reward); });
}

void PlayerModel::removePendingReward(const PendingReward& reward)
{
    auto found = std::ranges::find_if(pendingRewards, [&](const auto& each) { return each && each->isSameAs(reward); });
    if (found != pendingRewards.end())
        pendingRewards.erase(found);
}

bool PlayerModel::hasAppLink() const
{
    return std::ranges::any_of(
        pendingRewards, [](const auto& reward) { return dynamic_cast<const dataModel::AppLinkPendingReward*>(reward.get()); });
}

void PlayerModel::addOpenGraphSentById(int32_t specId)
{
    _openGraphSent[specId] = {epochNow()};
}

Date PlayerModel::getLastOpenGraphSentById(int32_t specId) const
{
    auto sent = _openGraphSent.find(specId);
    return sent == _openGraphSent.end() ? Date() : sent->second;
}

void PlayerModel::clear()
{
    facebookId.clear();
    permissions.clear();
    playerId.clear();
    _firstName.clear();
    _name.clear();
    _imageUrl.clear();
    _friends.clear();
    _identity = nullptr;
    settings = make<dataModel::PlayerSettingsData>();
    inGame = nullptr; // a session may end in the middle of a game
    _xp = 0;
    _hasXp = false;
}

void PlayerModel::forgetFormerPlayer()
{
    // The social network has introduced the next player already; a logout clears these.
    PlayerProfile next{.facebookId = std::move(facebookId), .permissions = std::move(permissions)};
    clear();
    static_cast<PlayerProfile&>(*this) = std::move(next);
    static_cast<PlayerProgress&>(*this) = {};
    static_cast<PlayerPurse&>(*this) = {};
    static_cast<PlayerBelongings&>(*this) = {};
    static_cast<PlayerGames&>(*this) = {};
    auto films = std::move(lastWatchedApplovin); // belongs to the device, not to the player
    static_cast<PlayerCompany&>(*this) = {};
    lastWatchedApplovin = std::move(films);
    _concurrents = make<dataModel::Concurrents>();
    _openGraphSent.clear();
    _bigWins.clear();
}

void PlayerModel::describe(Describe<PlayerModel>& c)
{
    using T = PlayerModel;
    c.property<&T::identity, &T::setIdentity>();
    c.property<&T::firstName, &T::setFirstName>();
    c.property<&T::name, &T::setName>();
    c.property<&T::imageUrl, &T::setImageUrl>();
    c.property<&T::xp, &T::setXp>();
    c.readOnly<&T::level>();
    c.writeOnly<&T::setCurrentVIPSpec>("currentVIPSpec");
    c.property<&T::friends, &T::setFriends>();
    c.property<&T::concurrents, &T::setConcurrents>();

    c.fields<&T::playerId, &T::facebookId, &T::houseSuit, &T::settings, &T::permissions, &T::firstLogin, &T::previousLogin,
        &T::newPlayer, &T::buyer, &T::hasValidEmail, &T::emailOptedIn, &T::inviter>();
    c.fields<&T::lastLevelUpSpinLevel, &T::vipPoints, &T::unlockThemeCredits, &T::playedTutorials, &T::showingTutorial,
        &T::unlockedSpecs, &T::unlockedThemes, &T::unlockedEmojiPacks, &T::lastVSRProgress, &T::missionData, &T::dailyChallenges,
        &T::questsAchievedTime, &T::lastPrizeWheelReward>();
    c.field<&T::mysteryChests>().family("dataModel").elseDeclared();
    c.fields<&T::currency, &T::totalPurchasedToday, &T::totalPurchaseAmountInUSD, &T::history, &T::activePackageBonuses,
        &T::showedProductUpsell, &T::chipsForFriends, &T::counters>();
    c.property(
        "subInfo", [](const T& player) { return player.subInfo; },
        [](T& player, Ref<dataModel::PlayerPaymentInfo> info) {
            if (info) // there always is one
                player.subInfo = std::move(info);
        });
    c.fields<&T::inventory, &T::statefulInventory, &T::activeDrinks, &T::activeDrinkRefs, &T::handOffTickets>();
    c.field<&T::pendingRewards>().family("dataModel").elseDeclared();
    c.fields<&T::inGame, &T::lastGame, &T::lastSpecPlays, &T::inGameWagers, &T::reupActive>();
    c.readOnly<[](const T& player) { return bool(player.enteringChatText); }>("enteringChatText");
    c.fields<&T::lastConcurrentsRequest, &T::inGameFriends, &T::igfInviteBlocks, &T::internalInvitedInGameFriends, &T::feedsSent,
        &T::inboundViralCTR, &T::outboundViralCTR, &T::requestCTR, &T::a2URequestCTR, &T::feedCTR, &T::openGraphCTR,
        &T::lastSeenMoversToaster, &T::lastSeenSendGiftMFS, &T::lastTicketFeedPost, &T::lastSeenInviteFriendsMFS,
        &T::lastSeenCrossPromoVariants, &T::recentEmojisSpecId, &T::lastWatchedApplovin, &T::previouslyViewedMOTDs,
        &T::seenCasinoListScrollAnimate, &T::seenSlotListScrollAnimate, &T::hasSeenGiftShop, &T::showXPromo, &T::isIpadPlayer,
        &T::elligibleForIosInstallBonus, &T::elligibleForRatingPrompt>();
}

}
