#include "player/ZAZSlotsPlayerModel.h"
#include "base/Log.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "machines/SlotMachineSpec.h"
#include "records/ActiveExperiments.h"
#include "records/CurrencyType.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "records/VIPSpec.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "server/StartupData.h"

namespace model {

using enums::CurrencyType, enums::GrantType;
using util::VectorUtil::has;

namespace {

constexpr double second = 1000, minute = 60000; // milliseconds

}

void ZAZSlotsPlayerModel::postConstruct()
{
    PlayerModel::postConstruct();
    for (Balance* balance : {&chips, &tournamentChips, &zolts, &bingoBeans, &victoryTokens, &chipStack})
        balance->order = &_hub->order;
}

void ZAZSlotsPlayerModel::clearTournamentChips()
{
    tournamentChips.setQuietly(unset);
    tournamentChips.changed.dispatch(unset);
}

void ZAZSlotsPlayerModel::setTournamentEntryTokens(int32_t count)
{
    _tournamentEntryTokens = count;
    onTournamentTokensChanged.dispatch();
}

void ZAZSlotsPlayerModel::setSngEntryTokens(int32_t count)
{
    _sngEntryTokens = count;
    onSngEntryTokensChanged.dispatch(count);
}

Balance* ZAZSlotsPlayerModel::balanceOf(std::string_view currencyType)
{
    return currencyType == CurrencyType::CHIPS                                     ? &chips
        : currencyType == CurrencyType::BINGO_BEANS                                ? &bingoBeans
        : currencyType == CurrencyType::ZOL_TS || currencyType == GrantType::ZOLTS ? &zolts
        : currencyType == CurrencyType::VICTORY_TOKENS                             ? &victoryTokens
        : currencyType == GrantType::TOURNAMENT_CHIPS                              ? &tournamentChips
                                                                                   : nullptr;
}

bool ZAZSlotsPlayerModel::canPay(std::string_view currencyType, double price)
{
    const Balance* balance = balanceOf(currencyType);
    return !balance || *balance >= price;
}

void ZAZSlotsPlayerModel::spend(std::string_view currencyType, double amount)
{
    if (!(amount > 0))
        return;
    PlayerModel::spend(currencyType, amount);
    if (Balance* balance = balanceOf(currencyType))
        balance->spend(amount);
}

double ZAZSlotsPlayerModel::addCurrency(std::string_view currencyType, double amount)
{
    if (!isSet(amount))
        return 0;
    PlayerModel::addCurrency(currencyType, amount);
    Balance* balance = balanceOf(currencyType);
    if (!balance)
        return 0;
    balance->add(amount);
    balance->changed.dispatch(double(*balance));
    return *balance;
}

double ZAZSlotsPlayerModel::updateCurrency(std::string_view currencyType, double amount)
{
    if (Balance* balance = balanceOf(currencyType)) {
        balance->set(amount);
        balance->changed.dispatch(double(*balance));
    } else if (currencyType == CurrencyType::TOURNAMENT_ENTRY_TOKEN) {
        setTournamentEntryTokens(toInt32(amount));
        onTournamentTokensChanged.dispatch(amount);
    } else if (currencyType == CurrencyType::SNG_ENTRY) {
        setSngEntryTokens(toInt32(amount));
        onSngEntryTokensChanged.dispatch(amount);
    }
    return amount;
}

Balance& ZAZSlotsPlayerModel::tableChips()
{
    Balance* balance = balanceOf(tableCurrency);
    return balance ? *balance : chips;
}

double ZAZSlotsPlayerModel::tableBalance() const
{
    return const_cast<ZAZSlotsPlayerModel*>(this)->tableChips();
}

bool ZAZSlotsPlayerModel::isOverBetLimit(double bet) const
{
    const int32_t limit = settings && settings->rg ? settings->rg->initialBetLimit : -1;
    return limit > 0 && bet > limit;
}

void ZAZSlotsPlayerModel::atTable(uint32_t tableId)
{
    _tableId = tableId;
    firstRoundBet = 0;
}

void ZAZSlotsPlayerModel::leaveTable()
{
    _tableId = 0;
    firstRoundBet = 0;
    pendingSeatNumber = -1;
    tableChips().holdBack(0); // the game can't show these winnings any more, so they are visible now
    if (tableCurrency == GrantType::TOURNAMENT_CHIPS) { // outside of a tournament, normal chips count again
        tableCurrency = CurrencyType::CHIPS;
        clearTournamentChips();
    }
}

void ZAZSlotsPlayerModel::setSeatNumber(int32_t seat)
{
    if (seat == _seatNumber)
        return;
    _seatNumber = seat;
    onSeatChanged.dispatch();
    if (seat == pendingSeatNumber)
        pendingSeatNumber = -1;
}

void ZAZSlotsPlayerModel::setCurrentVIPSpec(uint32_t tier)
{
    log(Level::DEBUG,
        "vipPoints:" + std::to_string(vipPoints) + " old vipSpec:" + std::to_string(_vipSpec)
            + " new vipSpec:" + std::to_string(tier));
    if (tier <= _vipSpec)
        return;
    const uint32_t before = std::exchange(_vipSpec, tier);
    if (!_specs->isReady())
        return;
    if (auto spec = _specs->getSpec<dataModel::spec::VIPSpec>(int32_t(tier)))
        _freeChipTimerMinutes = spec->freeChipTimer;
    if (before > 0) {
        log(Level::DEBUG, "Dispatching a VIP level up signal...");
        _displayVIPLevelUp->dispatchAsync();
    }
}

double ZAZSlotsPlayerModel::msLeftForFreeChips() const
{
    if (!_lastFreeChipsClaim.isSet())
        return std::numeric_limits<double>::max();
    const double claimed = _processes->serverToClientTime(_lastFreeChipsClaim.milliseconds) + second;
    return _freeChipTimerMinutes * minute - (epochNow() - claimed);
}

// Start the timer one frame later: the VIP tier, which sets its duration, may come after this field in the record.
void ZAZSlotsPlayerModel::setLastFreeChipsClaim(Date time)
{
    if (time == _lastFreeChipsClaim)
        return;
    _lastFreeChipsClaim = time;
    _freeChips.cancel();
    if (time.isSet())
        _freeChips = later(0, &ZAZSlotsPlayerModel::waitForFreeChips);
}

void ZAZSlotsPlayerModel::waitForFreeChips()
{
    const double left = msLeftForFreeChips();
    if (left <= 0 && playerId.empty()) {
        _lastFreeChipsClaim = {}; // nobody is logged in: the next record starts the timer again
        return;
    }
    // Looks again each minute: timers stand still while the device sleeps, and a claim gets lost while the session is renewed.
    const double pause = left > 0 ? std::min(left, minute) : minute;
    _freeChips = timeout(clampToInt32(std::ceil(pause)), &ZAZSlotsPlayerModel::waitForFreeChips);
    if (left <= 0)
        onFreeChipsReady.dispatch();
}

void ZAZSlotsPlayerModel::setHighestMinBetPlayed(uint32_t bet)
{
    _highestMinBetPlayed = std::max(_highestMinBetPlayed, bet);
}

bool ZAZSlotsPlayerModel::lowOnChips() const
{
    return _highestMinBetPlayed > 0 && 0.2 * chips < _highestMinBetPlayed;
}

bool ZAZSlotsPlayerModel::isBJTheme(int32_t themeId) const
{
    return bool(_specs->getSpec<dataModel::spec::Theme>(themeId));
}

bool ZAZSlotsPlayerModel::completedBlackjackTutorial() const
{
    return has(playedTutorials, blackjackTutorial);
}

bool ZAZSlotsPlayerModel::isThemeLocked(int32_t themeId, int32_t specMinLevel) const
{
    if (specMinLevel == 0)
        return false;
    if (!completedBlackjackTutorial() && isBJTheme(themeId))
        return true;
    return !has(unlockedThemes, themeId) && specMinLevel > level();
}

bool ZAZSlotsPlayerModel::isSpecLocked(int32_t specId, int32_t specMinLevel) const
{
    if (specMinLevel == 0)
        return false;
    if (!completedBlackjackTutorial() && _specs->getSpec("TableSpec", specId))
        return true;
    return !isSpecUnlocked(specId) && !_experiments->has(enums::ActiveExperiments::UNLOCK_ALL_SLOTS_ON) && specMinLevel > level();
}

bool ZAZSlotsPlayerModel::needsPlaneTicket(int32_t themeId, int32_t themeMinLevel) const
{
    constexpr int32_t firstFree = 1000;
    return themeId < firstFree && !isSpecUnlocked(themeId) && _specs->getSpec("PlaneTicket", themeId) && level() >= themeMinLevel;
}

bool ZAZSlotsPlayerModel::isCollectionsLevelUnlocked() const
{
    return !_experiments->has(enums::ActiveExperiments::LEVEL_LIMIT_COLLECTIBLES_ON)
        || level() >= _specs->settings().collectionsMinLevel;
}

bool ZAZSlotsPlayerModel::dailyPrizeWheelAvailable() const
{
    const Date now = _processes->serverNow();
    const bool isOffered = spinningPrizeWheel && util::TimeUtil::wholeDays(prizeWheelOffer, now) < 1;
    return !_experiments->has(enums::ActiveExperiments::DAILY_PRIZE_WHEEL_DISABLED) && !isOffered && lastPrizeWheelReward.isSet()
        && util::TimeUtil::wholeDays(lastPrizeWheelReward, now) > 1;
}

Ref<const dataModel::spec::SlotMachineSpec> ZAZSlotsPlayerModel::getLastNonTournamentSlot() const
{
    const dataModel::StartupData* startup = _specs->startupData();
    Ref<const dataModel::spec::SlotMachineSpec> last;
    double lastTime = 0;
    for (const auto& [specId, time] : lastSpecPlays) {
        const auto machine = startup ? startup->machine(specId) : nullptr;
        if (!machine || machine->tournament || (last && time <= lastTime))
            continue;
        last = machine;
        lastTime = time;
    }
    return last;
}

int32_t ZAZSlotsPlayerModel::getThemeUnlockPrice()
{
    if (!_themeUnlockPrice) {
        const auto& settings = _specs->settings();
        const std::string variant = _experiments->variant(enums::ActiveExperiments::UNLOCK_THEME_PRICE).value_or("low");
        _themeUnlockPrice = variant == "high" ? settings.unlockThemeZoltsPriceHigh
            : variant == "medium"             ? settings.unlockThemeZoltsPriceMedium
                                              : settings.unlockThemeZoltsPriceLow;
    }
    return *_themeUnlockPrice;
}

void ZAZSlotsPlayerModel::clear()
{
    PlayerModel::clear();
    chips.setQuietly(0);
    pendingSeatNumber = -1;
    _seatNumber = -1;
    _tableId = 0;
}

void ZAZSlotsPlayerModel::forgetFormerPlayer()
{
    PlayerModel::forgetFormerPlayer();
    static_cast<CasinoPlayer&>(*this) = {};
    for (Balance* balance : {&zolts, &bingoBeans, &victoryTokens, &chipStack})
        balance->setQuietly(0);
    tournamentChips.setQuietly(unset);
    _tournamentEntryTokens = _sngEntryTokens = 0;
    _vipSpec = _highestMinBetPlayed = 0;
    _freeChipTimerMinutes = 0;
    _themeUnlockPrice.reset();
    _lastFreeChipsClaim = {};
    _freeChips.cancel();
}

namespace {

template <Balance ZAZSlotsPlayerModel::*balance> void describeBalance(Describe<ZAZSlotsPlayerModel>& c, const char* name)
{
    c.property(
        name, [](const ZAZSlotsPlayerModel& player) { return double(player.*balance); },
        [](ZAZSlotsPlayerModel& player, double amount) { (player.*balance).set(amount); });
}

}

void ZAZSlotsPlayerModel::describe(Describe<ZAZSlotsPlayerModel>& c)
{
    using T = ZAZSlotsPlayerModel;
    c.base<PlayerModel>();
    describeBalance<&T::chips>(c, "chips");
    describeBalance<&T::tournamentChips>(c, "tournamentChips");
    describeBalance<&T::zolts>(c, "zolts");
    describeBalance<&T::bingoBeans>(c, "bingoBeans");
    describeBalance<&T::victoryTokens>(c, "victoryTokens");
    describeBalance<&T::chipStack>(c, "chipStack");
    c.property<&T::tournamentEntryTokens, &T::setTournamentEntryTokens>();
    c.property<&T::sngEntryTokens, &T::setSngEntryTokens>();
    c.property<&T::tableBalance, &T::setTableBalance>();
    c.readOnly<&T::tableId>();
    c.property<&T::seatNumber, &T::setSeatNumber>();
    c.property<&T::lastFreeChipsClaim, &T::setLastFreeChipsClaim>();
    c.property<&T::highestMinBetPlayed, &T::setHighestMinBetPlayed>();
    c.fields<&T::pendingSeatNumber, &T::slotsPlayer, &T::pokerPlayer, &T::tableCurrency, &T::firstRoundBet, &T::lastBetAmount,
        &T::lastTableStartingChips, &T::largestPurchasePrice, &T::forceLeaveTable, &T::standUpAndLeave, &T::tournamentStarted,
        &T::defaultLineBet, &T::bigLineBet, &T::validLineBets, &T::freeChipsClaimedToday, &T::lastFreeChipsClaimAmount,
        &T::spinningPrizeWheel, &T::blackjackRoundCount, &T::slotsSpinCount, &T::pokerRoundCount, &T::showingBlackjackTutorial,
        &T::fundAmount, &T::currentBJTournamentTheme, &T::currentSlotsTournamentTheme>();
}

}
