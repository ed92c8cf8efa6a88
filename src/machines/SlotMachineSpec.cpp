#include "machines/SlotMachineSpec.h"
#include "base/Error.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::spec {

void SlotMachineSpec::setTheme(const std::string& theme)
{
    if (themeName.empty())
        themeName = theme;
    _theme = _writtenTheme = theme;
    std::erase(_theme, ' ');
}

// If the machine is only open at certain times, it is visible only when one of them overlaps the current visibility window.
bool SlotMachineSpec::isVisible() const
{
    if (!whenVisible)
        return true;
    const Date now = processes::ProcessManager::instance().serverNow();
    return std::ranges::any_of(*whenVisible, [&](const DateTimeWindow& window) {
        const auto shown = window.openingAt(now);
        auto meets = [&](const DateTimeWindow& other) {
            const auto open = other.openingAt(now);
            return !shown.end.isSet() || !open.end.isSet()
                || (open.start.milliseconds <= shown.end.milliseconds && open.end.milliseconds >= now.milliseconds);
        };
        return shown.contains(now) && (!whenEnabled || std::ranges::any_of(*whenEnabled, meets));
    });
}

bool SlotMachineSpec::isEnabled(Date now) const
{
    return !whenEnabled
        || std::ranges::any_of(*whenEnabled, [&](const DateTimeWindow& window) { return window.withinRange(now); });
}

namespace {

// The first opening that starts after `now`, searched day by day for a year.
std::optional<DateTimeWindow::Opening> openingAfter(const DateTimeWindow& window, Date now)
{
    constexpr double day = 86'400'000;
    constexpr int year = 366;
    for (int days = 0; days <= year; ++days) {
        const auto opening = window.openingAt({now.milliseconds + days * day});
        if (opening.start.milliseconds > now.milliseconds)
            return opening;
    }
    return {};
}

}

std::optional<DateTimeWindow::Opening> SlotMachineSpec::enabledDateTimeWindow(Date now) const
{
    const bool isOpen = isEnabled(now);
    std::optional<DateTimeWindow::Opening> next;
    for (const DateTimeWindow& window : whenEnabled.value_or(std::vector<DateTimeWindow>())) {
        const auto opening = isOpen ? window.openingAt(now) : openingAfter(window, now);
        if (opening && opening->start.milliseconds >= now.milliseconds
            && (!next || opening->start.milliseconds < next->start.milliseconds))
            next = opening;
        if (opening && opening->contains(now))
            return next ? next : opening;
    }
    return next;
}

bool SlotMachineSpec::lobbyVisible(std::string_view clientVersion) const
{
    return !tournament
        && (minimumClientVersion.empty() || clientVersion.empty()
            || util::VersionUtil::compare(clientVersion, minimumClientVersion) >= 0);
}

const Symbol* SlotMachineSpec::getSymbol(int32_t id) const
{
    auto found = std::ranges::find(symbols, id, [](const auto& each) { return each->id; });
    return found == symbols.end() ? nullptr : found->get();
}

const Symbol* SlotMachineSpec::getSymbolByName(std::string_view name) const
{
    if (_symbolsByName.isEmpty()) {
        for (const auto& symbol : symbols)
            _symbolsByName[symbol->name] = symbol.get();
    }
    const Symbol* const* found = _symbolsByName.find(name);
    return found ? *found : nullptr;
}

int SlotMachineSpec::getSymbolIndex(std::string_view name) const
{
    auto found = std::ranges::find(symbols, name, [](const auto& each) { return std::string_view(each->name); });
    return found == symbols.end() ? -1 : int(found - symbols.begin());
}

const Symbol* SlotMachineSpec::getWildSymbol() const
{
    auto found = std::ranges::find_if(symbols, [](const auto& each) { return each->wild; });
    return found == symbols.end() ? nullptr : found->get();
}

const Symbol* SlotMachineSpec::getBonusSymbol() const
{
    const auto entries = getPaytableEntries<slots::Bonus>();
    if (entries.empty() || !entries.front()->when || entries.front()->when->symbols.empty())
        return nullptr;
    return getSymbolByName(entries.front()->when->symbols.front());
}

std::vector<ReelSet> SlotMachineSpec::makeReels(util::XORShift& random) const
{
    std::vector<ReelSet> sets;
    for (const Strips& strips : reels ? reels->getReels(random) : std::vector<Strips>()) {
        ReelSet& set = sets.emplace_back();
        for (const auto& names : strips) {
            std::vector<const Symbol*> strip;
            for (const std::string& name : names) {
                const Symbol* symbol = getSymbolByName(name);
                if (!symbol)
                    throw DataError("Machine " + std::to_string(id) + " has no symbol " + name);
                strip.push_back(symbol);
            }
            if (strip.empty())
                throw DataError("Machine " + std::to_string(id) + " has an empty reel");
            set.emplace_back(std::move(strip));
        }
        if (set.size() != sets.front().size())
            throw DataError("Machine " + std::to_string(id) + " has sets with different numbers of reels");
    }
    return sets;
}

void SlotMachineSpec::setPaylines(std::vector<std::vector<int32_t>> lines)
{
    auto sorted = lines;
    std::ranges::sort(sorted);
    if (auto twice = std::ranges::adjacent_find(sorted); twice != sorted.end()) {
        std::string rows;
        for (int32_t row : *twice)
            rows += (rows.empty() ? "" : ",") + std::to_string(row);
        throw DataError("Duplicate payline: " + rows);
    }
    _paylines = std::move(lines);
}

int32_t SlotMachineSpec::getMaxBet() const
{
    int32_t most = 0;
    for (const auto& [level, bets] : validLineBetsByLevel)
        most = bets.empty() ? most : std::max(most, bets.back());
    return most;
}

const PaytableEntry* SlotMachineSpec::getPaytableEntryBySymbol(std::string_view symbol) const
{
    auto found = std::ranges::find_if(
        paytable, [&](const auto& entry) { return entry->when && std::ranges::count(entry->when->symbols, symbol) > 0; });
    return found == paytable.end() ? nullptr : found->get();
}

int32_t SlotMachineSpec::getFreeSpinPayout() const
{
    const auto entries = getPaytableEntries<slots::FreeSpinPayout>();
    if (entries.empty())
        return 0;
    const slots::Payout* payout = entries.front()->payouts.front().get();
    if (auto* several = dynamic_cast<const slots::MultiPayout*>(payout)) {
        for (const auto& each : several->payouts) {
            if (auto* spins = dynamic_cast<const slots::FreeSpinPayout*>(each.get()))
                return spins->spins;
        }
    }
    auto* spins = dynamic_cast<const slots::FreeSpinPayout*>(payout);
    return spins ? spins->spins : 0;
}

std::string SlotMachineSpec::getScatterBonusName() const
{
    const PaytableEntry* entry = getPaytableEntryByMatch<slots::match::ScatterMatch>();
    return entry ? entry->when->displayName.get() : "";
}

std::string SlotMachineSpec::getBonusMatchName() const
{
    const PaytableEntry* entry = getPaytableEntryByMatch<slots::match::BonusMatch>();
    return entry ? entry->when->displayName.get() : "";
}

int32_t SlotMachineSpec::scaledThreshold(int32_t threshold, const model::IGameSpecs& specs)
{
    return toInt32(threshold * specs.getLiveConfigNumber("bigWinThresholdMultiplier", 1));
}

// Replaces every name in braces by the theme, not only "{theme}".
std::string SlotMachineSpec::themed(const std::string& text) const
{
    std::string result;
    size_t done = 0;
    for (size_t open; (open = text.find('{', done)) != text.npos;) {
        const size_t close = text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_", open + 1);
        const bool isName = close != text.npos && text[close] == '}' && close > open + 1;
        result.append(text, done, open - done).append(isName ? _theme : "{");
        done = isName ? close + 1 : open + 1;
    }
    return result.append(text, done);
}

std::vector<std::string> SlotMachineSpec::symbolTextures() const
{
    std::vector<std::string> names;
    for (const std::string& name : _symbolTextures)
        names.push_back(themed(name));
    return names;
}

uint32_t SlotMachineSpec::highlightColorOf(int line) const
{
    return line >= 0 && size_t(line) < highlightColors.size() ? uint32_t(highlightColors[size_t(line)]) : highlightColor;
}

void SlotMachineSpec::describe(Describe<SlotMachineSpec>& c)
{
    using T = SlotMachineSpec;
    c.base<BaseSpec>();
    c.property<&T::theme, &T::setTheme>();
    c.property<&T::minLevel, &T::setMinLevel>();
    c.fields<&T::themeName, &T::name, &T::levelWindow, &T::highLimit, &T::tournament, &T::currency, &T::mapSlot, &T::mapTickets,
        &T::releaseDate, &T::updatedDate, &T::lobbyIconHash, &T::whenVisible, &T::whenEnabled>();
    c.fields<&T::keywords, &T::sortOrder, &T::comingSoonPosition, &T::markerPosition, &T::topMenuFeatured, &T::topMenuMostPopular,
        &T::mysteryReelName, &T::baseRTP, &T::collectibleRewardSetSpecId, &T::collectibleChanceToHit, &T::uiTexturesOverride>();
    c.fields<&T::symbols, &T::windowHeight, &T::paylineCount, &T::scatterSymbolReels, &T::bonusSymbolReels,
        &T::validLineBetsByLevel, &T::betMultiplier, &T::progressiveContributionRatio, &T::progressiveMinimumBet,
        &T::progressiveInitialAmount, &T::paytable>();
    c.readOnly<&T::hasJackpot>();
    c.readOnly<[](const T& machine) { return int32_t(machine.numReels()); }>("numReels");
    c.field<&T::reels>().family("dataModel.spec");
    c.property<&T::paylines, &T::setPaylines>();
    c.fields<&T::bigWinThreshold, &T::bigWinFreeSpinThreshold, &T::bigWinBonusGameThreshold, &T::bigWinFeedId,
        &T::bigWinFreeSpinsFeedId, &T::bigWinBonusGameFeedId, &T::onFireWinThreshold, &T::winCelebrationDelay,
        &T::mysteryBonusDelay, &T::usePayoutFrame>();
    c.fields<&T::collectionSpecId, &T::showCollectionSpecId, &T::tournamentWinCollectionSpecId,
        &T::tournamentWinCollectibleSpecId, &T::useStoryCollection, &T::splashMinDisplayTime, &T::slotMachineStateClass,
        &T::dynamicMusic, &T::playSpinSoundInFreeSpins, &T::freeSpinTransitionInAnimation, &T::freeSpinTransitionOutAnimation>();
    c.field<&T::spinResponseVariables>().family("dataModel.slots");
    c.fields<&T::highlightColor, &T::highlightColors, &T::highlightAlpha, &T::highlightWeight, &T::highlightOverdraw,
        &T::highlightBlendMode, &T::highlightShadowColor, &T::highlightShadowAlpha, &T::highlightShadowDist,
        &T::highlightBoxScale, &T::highlightXOffset, &T::highlightYOffset, &T::highlightHGapOffset, &T::highlightVGapOffset,
        &T::nonMatchingSymbolDim, &T::nonMatchingSymbolDimMethod>();

    c.property<&T::mainClass, &T::set<&T::_mainClass>>("mainClass");
    c.property<&T::mainLayout, &T::setFirst<&T::_mainLayout>>("mainLayout");
    c.writeOnly<&T::set<&T::_mainLayout>>("mainLayout_alt");
    c.property<&T::splashLayout, &T::setFirst<&T::_splashLayout>>("splashLayout");
    c.writeOnly<&T::set<&T::_splashLayout>>("splashLayout_alt");
    c.property<&T::payoutFrameLayout, &T::setFirst<&T::_payoutFrameLayout>>("payoutFrameLayout");
    c.writeOnly<&T::set<&T::_payoutFrameLayout>>("payoutFrameLayout_alt");
    c.property<&T::bonusGameLayout, &T::setFirst<&T::_bonusGameLayout>>("bonusGameLayout");
    c.writeOnly<&T::set<&T::_bonusGameLayout>>("bonusGameLayout_alt");
    c.property<&T::collectionStoryLayout, &T::setFirst<&T::_collectionStoryLayout>>("collectionStoryLayout");
    c.property<&T::bonusGameClass, &T::set<&T::_bonusGameClass>>("bonusGameClass");
    c.property<&T::paytableViewLayout, &T::set<&T::_paytableViewLayout>>("paytableViewLayout");
    c.property<&T::musicPath, &T::set<&T::_musicPath>>("musicPath");
    c.property<&T::launchSound, &T::set<&T::_launchSound>>("launchSound");
    c.property<&T::uiTextures, &T::set<&T::_uiTextures>>("uiTextures");
    c.property<&T::phoneUiTextures, &T::set<&T::_phoneUiTextures>>("phoneUiTextures");
    c.property<&T::symbolTextures, &T::setSymbolTextures>("symbolTextures");
}

}
