#include "app/Features.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "machines/BlackjackSlots.h"
#include "machines/GameStats.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

using namespace dataModel::spec;
using namespace dataModel::slots;
using data::betable::SlotsBetResponse;

namespace {

constexpr const char* garden = R"({
    "id": 7, "mainLayout_alt": "slots/{theme}/{x-1}.json", "mainLayout": "other.json", "theme": "Blue Garden", "musicPath": "a{b c}{",
    "symbols": [{"id": 1, "name": "Rose"}, {"id": 2, "name": "Wild", "wild": true},
        {"id": 3, "name": "Tree", "height": 3, "animateMode": "visible|HIGHLIGHT_POP"},
        {"id": 4, "name": "Ivya", "part": "a"}, {"id": 5, "name": "Ivyb", "part": "b", "animateMode": "MATCHED|NONE"}],
    "reels": {"_type": "server.SpinTypeReelSets", "sets": {
        "SOCIAL": {"_type": "DesignedReelSet", "reelSymbolNames": [["Rose"], ["Wild"]]},
        "BET": {"_type": "DesignedReelSet", "reelSymbolNames": [["Rose", "Tree", "Tree", "Tree"], ["Wild", "Rose"]]}}},
    "paylines": [[0, 0], [1, 1]], "minLevel": 4,
    "paytable": [
        {"name": "roses", "when": {"_type": "LineMatch", "symbols": ["Rose"], "counts": [2]}, "pay": [5]},
        {"name": "trees", "when": {"_type": "ScatterMatch", "symbols": ["Tree"], "counts": [2], "spinTypes": ["FREE"]},
            "payouts": [{"_type": "MultiPayout", "payouts": [{"_type": "MoneyPayout", "amount": 5}, {"_type": "Unheard"},
                {"_type": "MultiPayout", "payouts": [{"_type": "MoneyPayout", "amount": 2}, {"_type": "ProgressiveJackpotPayout"}]},
                {"_type": "FreeSpinPayout", "spins": 8}]}, {"_type": "FreeSpinPayout", "spins": 9}]},
        {"name": "game", "when": {"_type": "BonusMatch", "symbols": ["Ivya"]}, "payouts": [{"_type": "Bonus"}]}]})";

class MachineTest : public testing::Test {
protected:
    MachineTest()
    {
        features::installMachines(kernel);
        serializer.defaultPackages = {"dataModel", "dataModel.spec"};
    }
    template <class T> Ref<T> read(std::string_view json) { return serializer.fromObject<T>(json::read(json)); }

    TestKernel kernel;
    util::Serialization serializer{util::Serialization::Lenient};
    util::XORShift chance{1, 2, 3, 4};
};

std::vector<std::string> namesOn(const Reel& reel)
{
    std::vector<std::string> names;
    for (const Symbol* each : reel.symbols)
        names.push_back(each->name);
    return names;
}

}

TEST_F(MachineTest, SpecsTellWhatAMachineIs)
{
    auto machine = read<SlotMachineSpec>(garden);
    EXPECT_EQ(machine->theme(), "BlueGarden");
    EXPECT_EQ(machine->getThemeName(), "Blue Garden");
    EXPECT_EQ(machine->mainLayout(), "slots/BlueGarden/BlueGarden.json") << "the other one counts, wherever it stands";
    EXPECT_EQ(machine->musicPath(), "a{b c}{");

    const Symbol* tree = machine->getSymbolByName("Tree");
    EXPECT_EQ(tree->animFlags, Symbol::ANIMFLAG_VISIBLE | Symbol::ANIMFLAG_HIGHLIGHT);
    EXPECT_TRUE(tree->popsToFront());
    const Symbol* ivy = machine->getSymbolByName("Ivya");
    EXPECT_EQ(ivy->nextSymbolName(), "Ivyb");
    EXPECT_EQ(ivy->previousSymbolName(), "");
    EXPECT_EQ(machine->getSymbolByName(ivy->nextSymbolName())->previousSymbolName(), "Ivya");
    EXPECT_EQ(machine->getSymbolByName("Ivyb")->animFlags, 0u);
    EXPECT_EQ(machine->getSymbolByName(""), nullptr);
    EXPECT_EQ(machine->getWildSymbol()->name, "Wild");
    EXPECT_EQ(machine->getSymbolIndex("Tree"), 2);
    EXPECT_EQ(machine->getSymbolIndex("Oak"), -1);
    EXPECT_EQ(machine->getBonusSymbol(), ivy);

    ASSERT_EQ(machine->paytable.size(), 3u);
    const auto& trees = *machine->paytable[1];
    ASSERT_EQ(trees.payouts.size(), 2u);
    EXPECT_EQ(trees.payouts[0]->getMoneyPayouts(), (std::vector<double>{5, 2}));
    EXPECT_TRUE(trees.hasProgressivePayout());
    EXPECT_TRUE(trees.hasFreeSpins());
    EXPECT_EQ(trees.when->getSymbolId(*machine, "Tree"), 3);
    EXPECT_EQ(trees.when->getSymbolId(*machine, "Rose"), 0) << "not in this rule";
    EXPECT_EQ(machine->getPaytableEntries<FreeSpinPayout>().size(), 2u) << "once for each payout";
    EXPECT_EQ(machine->getFreeSpinPayout(), 8);
    EXPECT_EQ(machine->getPaytableEntryByMatch<match::ScatterMatch>()->name, "game") << "the trees count in free spins only";
    EXPECT_EQ(machine->getPaytableEntryBySymbol("Rose")->name, "roses");

    serializer.copyFields(json::read(R"({"paylines": [[2, 1], [0, 0], [2, 1]]})"), *machine);
    EXPECT_EQ(machine->paylines().size(), 2u) << "two equal lines are refused";
}

// A closed machine has the time of its next opening, or none: a countdown to a time in the past would never end.
TEST_F(MachineTest, OpenAgainAfterTheirHours)
{
    const struct {
        const char *windows, *now;
        bool isOpen;
        const char* start; // start of the current or next opening
    } cases[] = {
        {R"([{"time": "10:00", "duration": "2h"}])", "2015-07-14T11:00:00Z", true, "2015-07-14T10:00:00Z"},
        {R"([{"time": "10:00", "duration": "2h"}])", "2015-07-14T13:00:00Z", false, "2015-07-15T10:00:00Z"},
        {R"([{"dow": "mon", "duration": "1d"}, {"time": "8:00", "duration": "1h"}])", "2015-07-14T13:00:00Z", false,
            "2015-07-15T08:00:00Z"},
        {R"([{"month": "dec", "day": "24", "duration": "1d"}])", "2015-07-14T13:00:00Z", false, "2015-12-24T00:00:00Z"},
        {R"([{"date": "2015-07-01", "duration": "3d"}])", "2015-07-14T13:00:00Z", false, nullptr},
    };
    for (const auto& each : cases) {
        auto machine = read<SlotMachineSpec>(R"({"whenEnabled": )" + std::string(each.windows) + "}");
        const Date now = Date::readW3C(each.now);
        EXPECT_EQ(machine->isEnabled(now), each.isOpen) << each.windows;
        const auto opening = machine->enabledDateTimeWindow(now);
        ASSERT_EQ(opening.has_value(), each.start != nullptr) << each.windows;
        if (opening) {
            EXPECT_EQ(opening->start, Date::readW3C(each.start)) << each.windows;
        }
    }
}

TEST_F(MachineTest, OpenByTheServersClock)
{
    features::installCore(kernel);
    kernel.injector.get<processes::ProcessManager>().setServerTime(Date::readW3C("2020-09-15T19:00:00Z")); // two days ahead
    const auto machine = read<SlotMachineSpec>(R"({"minLevel": 41, "whenVisible": [{"date": "2020-09-15", "duration": "1d"}],
        "levelWindow": {"level": 3, "whenEnabled": [{"time": "18:00", "duration": "2h"}]}})");
    EXPECT_TRUE(machine->isVisible());
    EXPECT_EQ(machine->minLevel(), 3);
}

TEST_F(MachineTest, ReelsTurnWithoutEnd)
{
    auto machine = read<SlotMachineSpec>(garden);
    const auto sets = machine->makeReels(chance);
    ASSERT_EQ(sets.size(), 2u) << "paid spins first, social ones behind";
    EXPECT_EQ(machine->numReels(), 2u);
    const Reel& reel = sets[0][0];
    EXPECT_EQ(namesOn(reel), (std::vector<std::string>{"Rose", "Tree", "Tree", "Tree"}));
    const struct {
        double position, within;
    } positions[] = {{2.5, 2.5}, {6.5, 2.5}, {-1, 3}, {-1e-20, 0}, {4e6, 0}};
    for (const auto& each : positions)
        EXPECT_EQ(reel.makeValidReelIndex(each.position), each.within) << each.position;
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(Reel::getTallSymbolSegmentIndex(reel.symbols, i + 1), i);
    EXPECT_EQ(reel.indexOfSymbolName("Tree", 2), 2);
    EXPECT_EQ(reel.indexOfSymbolName("Rose", 1), -1) << "not from there on";
    const Symbol* tree = machine->getSymbolByName("Tree");
    EXPECT_LT(Reel::getTallSymbolSegmentIndex({tree, tree, tree}, 0), 3) << "nothing but one symbol";

    auto generated = read<GeneratedReelSet>(R"({"reelSymbols": {"Rose": [1, 0], "Wild": [3, 2]}})");
    const Strips strips = generated->getReelSymbols(chance);
    ASSERT_EQ(strips.size(), 2u);
    EXPECT_EQ(std::ranges::count(strips[0], "Wild"), 3);
    EXPECT_EQ(strips[0].size(), 4u);
    EXPECT_EQ(strips[1], (std::vector<std::string>{"Wild", "Wild"}));
    EXPECT_EQ(generated->getReelSymbols(chance), strips) << "they stay as they are";
}

TEST_F(MachineTest, RulesCountTheWaysToWin)
{
    auto a = make<Symbol>(), b = make<Symbol>();
    a->name = "A";
    b->name = "B";
    std::vector<const Symbol*> strip(10, b.get());
    strip[0] = strip[5] = a.get();
    const ReelSet reels(3, Reel(strip));
    const struct {
        const char *type, *rule;
        std::vector<double> figures;
    } cases[] = {
        {"LineMatch", R"({"symbols": ["A", "B"], "counts": [0, 2, 3]})", {0, 40, 8, 0, 640, 512}},
        {"LineMultiMatch", R"({"symbols": ["A", "B"], "counts": [2, 9]})", {1000, 1000}},
        {"SequenceMatch", R"({"symbols": ["A", "B"], "counts": [2, 3]})", {160, 0}},
        {"ScatterMatch", R"({"symbols": ["A"], "counts": [2, 3, 4]})", {3 * 6 * 6 * 4, 6 * 6 * 6, 0}},
    };
    for (const auto& each : cases) {
        Value rule = json::read(each.rule);
        rule.set("_type", each.type);
        auto match = serializer.fromNamed<match::BaseMatch>(rule, "dataModel.slots.match");
        EXPECT_EQ(match->test(reels, 3), each.figures) << each.type;
    }
    EXPECT_THROW(make<match::ColumnCountMatch>()->test(reels, 3), std::logic_error);
}

// Compared with a count of all stops of three short reels.
TEST_F(MachineTest, PaytablesTellWhatTheyGiveBack)
{
    auto machine = read<SlotMachineSpec>(R"({"windowHeight": 1,
        "symbols": [{"id": 1, "name": "A", "wildable": true}, {"id": 2, "name": "B", "wildable": true}, {"id": 3, "name": "W", "wild": true},
            {"id": 4, "name": "S"}],
        "reels": {"_type": "DesignedReelSet", "reelSymbolNames": [["A", "B", "W", "S", "A"], ["B", "W", "A", "S"], ["A", "A", "W", "B", "S", "S"]]},
        "paytable": [{"match": "left-to-right", "symbols": [1, 1], "multiplier": 2}, {"match": "left-to-right", "symbols": [3, 3, 3], "multiplier": 50},
            {"match": "left-to-right", "symbols": [1, 1, 1], "multiplier": 10}, {"match": "left-to-right", "symbols": [2, 2, 2], "multiplier": 10},
            {"match": "scatter", "symbols": [4, 4], "multiplier": 3}, {"multiplier": 1000}]})");
    std::map<const PaytableEntry*, double> hits;
    double pays = 0;
    const auto reels = machine->makeReels(chance).front();
    for (const Symbol* left : reels[0].symbols) {
        for (const Symbol* middle : reels[1].symbols) {
            for (const Symbol* right : reels[2].symbols) {
                const std::vector<int32_t> line{left->id, middle->id, right->id};
                const PaytableEntry* best = nullptr;
                for (const auto& entry : machine->paytable) {
                    bool fits = entry->match == PaytableEntry::MATCH_LEFT_TO_RIGHT;
                    for (size_t i = 0; i < entry->symbols.size(); ++i)
                        fits &= line[i] == entry->symbols[i] || line[i] == 3;
                    if (fits && (!best || entry->multiplier > best->multiplier))
                        best = entry.get();
                }
                const PaytableEntry* scatters = std::ranges::count(line, 4) == 2 ? machine->paytable[4].get() : nullptr;
                for (const PaytableEntry* won : {best, scatters}) {
                    if (won) {
                        ++hits[won];
                        pays += won->multiplier;
                    }
                }
            }
        }
    }
    const auto counted = util::GameStats::payTableFrequencies(*machine);
    for (const auto& entry : machine->paytable)
        EXPECT_EQ(counted.at(entry.get()), hits[entry.get()]) << entry->multiplier;
    EXPECT_EQ(util::GameStats::totalPermutations(*machine), 120);
    EXPECT_NEAR(util::GameStats::calculateRTP(*machine, counted), pays / 120, 1e-9);
}

TEST_F(MachineTest, SpinsSumUpTheirOutcomes)
{
    auto spin = read<SlotsBetResponse>(R"({"multiplier": 2, "windowContext": {"-1": ["A"], "3": ["B"]}, "outcomes": [
        {"_type": "SlotsWin", "outcome": "win", "payout": 10, "multiplier": 3, "payline": [0, 0], "win": {"_type": "Odd", "align": "left"}},
        {"_type": "Unheard", "payout": 1000}, {"_type": "SlotsLoss", "outcome": "loss", "payline": [1, 1]},
        {"_type": "SlotsColumnCountWin", "outcome": "win", "payout": 1, "offsets": [[0], []]},
        {"_type": "SlotsWin", "outcome": "win", "payout": 50, "bonusResult": {"_type": "BonusOutcome", "bet": 5}},
        {"_type": "SlotsWin", "outcome": "win", "payout": 70, "mysteryBonus": true},
        {"_type": "SlotsWin", "outcome": "Jackpot", "payout": 9000}]})");
    EXPECT_EQ(spin->outcomes.size(), 6u) << "one of an unknown kind is left out";
    EXPECT_EQ(spin->spinPayout(), 62);
    EXPECT_EQ(spin->bonusPayout(), 50);
    EXPECT_TRUE(spin->progressivePayout());
    EXPECT_TRUE(spin->hasMysteryBonus());
    EXPECT_EQ(spin->linesPlayed(), 2);
    EXPECT_EQ(spin->outcomes[0]->win->align, "left");
    EXPECT_EQ(spin->windowContext.find(-1)->front(), "A");
}

TEST_F(MachineTest, ReelsDealBlackjack)
{
    const struct {
        const char* pays;
        double blackjack, bust;
    } cases[] = {{"[2, 1, 0.5, 0.25]", 2, 0.25}, {"[100, 50, 2, 1, 0.5, 0.25]", 2, 0.25}, {"[2, 1, 0.5]", 2, 0}};
    for (const auto& each : cases) {
        auto machine = read<BJSlotMachineSpec>(R"({"_type": "BJSlotMachineSpec", "symbols": [{"name": "As"}, {"name": "Xx"},
            {"name": "Td"}], "paytable": [{"when": {"_type": "BlackjackMatch", "spinTypes": ["BET"]}, "pay": )"
            + std::string(each.pays) + "}]}");
        EXPECT_EQ(machine->getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_BLACKJACK), each.blackjack) << each.pays;
        EXPECT_EQ(machine->getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_BUST), each.bust) << each.pays;
        EXPECT_EQ(machine->getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_BLACKJACK, "FREE"), 0);
        const auto sets = machine->makeReels(chance);
        ASSERT_EQ(sets.at(0).size(), 5u);
        EXPECT_EQ(namesOn(sets[0][4]), (std::vector<std::string>{"As", "Td"})) << "a card face down never stands on a reel";
    }
    auto spin = read<data::betable::BJSlotsBetResponse>(R"({"dealerCards": ["As", "Td"], "dealerHandValue": 21,
        "machineState": {"_type": "VorevClientState", "stuckSymbols": {"1": {"4": "Idol"}}},
        "outcomes": [{"_type": "BJSlotsLoss", "handCards": ["9s", "8s"], "handValues": [9, 17], "handOutcome": "loss"}]})");
    EXPECT_EQ(spin->dealerHandValue, 21);
    EXPECT_EQ(dynamic_cast<const BJSlotsOutcome&>(*spin->outcomes.at(0)).handValues[1], 17);
    const auto& state = dynamic_cast<const VorevClientState&>(*spin->machineState);
    EXPECT_EQ(*state.stuckSymbols.find(1)->find(4), "Idol");
}

TEST_F(MachineTest, LayoutsHearOfValuesAsTheirWordsSay)
{
    // The calls for the values 0, 7, 7, 0: "-" none, "t" normal, "f" forced.
    const struct {
        const char *words, *told;
    } cases[] = {{"", "-t-t"}, {"oninit|onchange", "ft-t"}, {" OnSame | oninit", "f-f-"}, {"oninit|onchange|onsame", "ftft"},
        {"oninit|default", "-t-t"}, {"never", "----"}};
    for (const auto& each : cases) {
        auto pattern = make<SpinResponseVariable>();
        pattern->clientVar = "meter";
        pattern->triggerFlags = each.words;
        ShownVariable shown(*pattern);
        std::string told;
        for (int value : {0, 7, 7, 0}) {
            const auto telling = shown.refresh(value);
            told += !telling.isDue ? '-' : telling.isForced ? 'f' : 't';
        }
        EXPECT_EQ(told, each.told) << each.words;
    }
}
