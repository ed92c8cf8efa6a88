#include "reels/SymbolStreakPlayer.h"
#include "core/MathUtil.h"
#include "reels/ReelEngine.h"
#include "reflect/Describe.h"

namespace dataModel {

namespace {

std::vector<int> reelsWith(const std::string& symbol, const spec::ReelSetProvider& set, size_t numReels, util::XORShift& random)
{
    std::vector<int> reels;
    auto add = [&](const spec::Strips& strips) {
        for (size_t reel = 0; reel < std::min(strips.size(), numReels); ++reel) {
            if (util::VectorUtil::has(strips[reel], symbol) && !util::VectorUtil::has(reels, int(reel)))
                reels.push_back(int(reel));
        }
    };
    if (const auto* several = dynamic_cast<const spec::WeightedReelSets*>(&set)) {
        for (const auto& each : several->sets) {
            if (each->element)
                add(each->element->getReelSymbols(random));
        }
    } else {
        add(set.getReelSymbols(random));
    }
    std::ranges::sort(reels);
    return reels;
}

}

void SymbolStreakPlayer::start(util::ReelEngine& reels, const spec::SlotMachineSpec& spec, Play play)
{
    _reels = &reels;
    _spec = &spec;
    _play = std::move(play);
    util::XORShift random(*_random);
    const auto* sets = dynamic_cast<const spec::SpinTypeReelSets*>(spec.reels.get());
    for (const auto& data : symbolsToCheck) {
        const auto* entry = spec.getPaytableEntryBySymbol(data->symbolName);
        if (!entry || !entry->when || !sets)
            continue;
        Streak streak{.data = data, .minWin = int(spec.numReels()), .validReels = {}};
        for (int count : entry->when->counts)
            streak.minWin = std::min(streak.minWin, count);
        for (const auto& [spins, set] : sets->sets) {
            if (set)
                streak.validReels[spins] = reelsWith(data->symbolName, *set, spec.numReels(), random);
        }
        _streaks.push_back(std::move(streak));
    }
    listen(*_answered, &SymbolStreakPlayer::listenFor);
    listen(*_reelStopped, &SymbolStreakPlayer::playFor);
}

void SymbolStreakPlayer::listenFor(const Answer& answer)
{
    _found.assign(_spec->numReels(), {});
    for (Streak& streak : _streaks) {
        streak.soundsPlayed = 0;
        const auto reels = streak.validReels.find(answer.spinType);
        if (reels == streak.validReels.end())
            continue;
        if (streak.data->matchType == SymbolStreakData::SCATTER_MATCH)
            findScatters(streak, reels->second, answer);
        else if (streak.data->matchType == SymbolStreakData::LINE_MATCH)
            followLines(streak, reels->second, answer);
    }
}

// Stops as soon as the remaining reels can't bring enough symbols for a win.
void SymbolStreakPlayer::findScatters(Streak& streak, const std::vector<int>& reels, const Answer& answer)
{
    int found = 0;
    for (size_t at = 0; at < reels.size(); ++at) {
        for (size_t row = 0; row < answer.window.size(); ++row) {
            const auto& names = answer.window[row];
            if (size_t(reels[at]) >= names.size() || names[size_t(reels[at])] != streak.data->symbolName)
                continue;
            ++found;
            _found[size_t(reels[at])] = {&streak, int(row)};
            break;
        }
        if (found + int(reels.size() - at) - 1 < streak.minWin)
            return;
    }
}

void SymbolStreakPlayer::followLines(Streak& streak, const std::vector<int>& reels, const Answer& answer)
{
    const auto& lines = _spec->paylines();
    const size_t played = std::min(lines.size(), size_t(answer.linesPlayed()));
    for (size_t line = 0; line < played; ++line) {
        for (int reel : reels) {
            const int row = size_t(reel) < lines[line].size() ? lines[line][size_t(reel)] : -1;
            const bool isInWindow
                = row >= 0 && size_t(row) < answer.window.size() && size_t(reel) < answer.window[size_t(row)].size();
            const std::string& name = isInWindow ? answer.window[size_t(row)][size_t(reel)] : "";
            if (name.empty() || (name != streak.data->symbolName && name != streak.data->wildName))
                break;
            _found[size_t(reel)] = {&streak, row};
        }
    }
}

void SymbolStreakPlayer::playFor(int reel)
{
    if (reel < 0 || size_t(reel) >= _found.size() || !_found[size_t(reel)].streak || !_reels)
        return;
    const Found& found = _found[size_t(reel)];
    const SymbolStreakData& data = *found.streak->data;
    if (data.soundPlayType == SymbolStreakData::INDEXED_BY_REEL)
        _play(data.soundPrefix + std::to_string(reel));
    else if (data.soundPlayType == SymbolStreakData::INDEXED_BY_COUNT)
        _play(data.soundPrefix + std::to_string(found.streak->soundsPlayed++));
    else if (data.soundPlayType == SymbolStreakData::SOUND_COLLECTION)
        _play(data.soundPrefix);
    if (auto* symbol = _reels->getVisibleSymbolDisplayObject(reel, found.row))
        _reels->animateSymbol(*symbol, "highlight");
}

void SymbolStreakData::describe(Describe<SymbolStreakData>& c)
{
    using T = SymbolStreakData;
    c.fields<&T::symbolName, &T::wildName, &T::matchType, &T::soundPrefix, &T::soundPlayType, &T::stopCount>();
}

void SymbolStreakPlayer::describe(Describe<SymbolStreakPlayer>& c)
{
    c.field<&SymbolStreakPlayer::symbolsToCheck>().family("dataModel");
}

}
