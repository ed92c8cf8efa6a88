#include "reels/Reels.h"
#include "reels/DropReel.h"
#include "reels/DrumReel.h"
#include "reels/SymbolStreakPlayer.h"

using util::BaseSymbol;
using util::DropSymbol;

namespace {

// The position of each symbol on all reels.
std::map<const BaseSymbol*, double> places(const display::Container& clip)
{
    std::map<const BaseSymbol*, double> all;
    for (int i = 0; i < clip.numChildren(); ++i) {
        if (auto* symbol = dynamic_cast<const BaseSymbol*>(clip.childAt(i)))
            all[symbol] = symbol->y();
        else if (auto* drum = dynamic_cast<const display::Container*>(clip.childAt(i)))
            all.merge(places(*drum));
    }
    return all;
}

}

TEST(Reels, NoSymbolEverJumps)
{
    const struct {
        const char *theme, *result;
    } machines[] = {
        {"HarbourLights", "Rope Crab Rope Crab Rope/Whale Moon Whale Moon Whale/Anchor Ship Anchor Ship Moon"},
        {"ClockworkGarden", "Leaf Can Leaf Can Leaf/Otter Bee Otter Bee Otter/Tulip Key Cog Key Tulip"},
        {"AuroraExpress", "Fox Engine Fox Bell Engine/Lamp Engine Hare Engine Engine/Bell Fox Owl Engine Engine"},
        {"PearlTheatre", "Mask Fan Rose Pearl Clam Mask Fan Rose Mask"},
    };
    for (const auto& each : machines) {
        SCOPED_TRACE(each.theme);
        Reels game(each.theme);
        const auto answer = game.answer(each.result);
        game.reels->spin();
        auto before = places(*game.clip);
        int frames = 0, jumps = 0;
        while (!game.count("SlotsReelsStopped") && ++frames < 600) {
            if (frames == 60)
                game.reels->stop({*answer});
            game.frames(1);
            auto now = places(*game.clip);
            for (const auto& [symbol, y] : now) {
                const auto last = before.find(symbol);
                const bool isInside = y > 0 && y < game.windowHeight;
                jumps += isInside && (last == before.end() || std::abs(last->second - y) > 50);
            }
            before = std::move(now);
        }
        EXPECT_LT(frames, 400);
        EXPECT_EQ(jumps, 0);
        EXPECT_EQ(int(game.stopped.size()), game.reels->numReels());
        for (int reel = 0; reel < game.reels->numReels(); ++reel) {
            for (int row = 0; row < game.spec->windowHeight; ++row) {
                const BaseSymbol* symbol = game.reels->getVisibleSymbolDisplayObject(reel, row);
                EXPECT_TRUE(symbol && symbol->spec->name == answer->window[size_t(row)][size_t(reel)]) << reel << " " << row;
            }
        }
    }
}

TEST(DrumReels, LoseTheirWakeWhereverTheyGoNext)
{
    Reels game("HarbourLights");
    const auto flying = [&] {
        int count = 0;
        for (int i = 0; i < game.clip->numChildren(); ++i) {
            auto* symbol = dynamic_cast<const BaseSymbol*>(game.clip->childAt(i));
            count += symbol && symbol->visible() && symbol->isFlying();
        }
        return count;
    };
    game.reels->spin();
    game.seconds(3);
    EXPECT_GT(flying(), 10);
    game.reels->stop({*game.answer("Rope Crab Rope Crab Rope/Whale Moon Whale Moon Whale/Anchor Ship Anchor Ship Moon")});
    game.seconds(6);
    for (const int night : {1, 0, 1}) {
        game.reels->setReelSet(night);
        EXPECT_EQ(flying(), 0) << night;
    }
}

// A result is written into the strip. Once it has left the window, the machine's own symbols must turn again.
TEST(DrumReels, ForgetTheirLastResult)
{
    AtMachine game;
    const auto machine = game.machine("HarbourLights");
    std::vector<const dataModel::spec::Symbol*> symbols;
    for (const auto& symbol : machine->symbols)
        symbols.push_back(symbol.get());
    const dataModel::spec::Reel strip(symbols);
    util::ReelRenderData reel(*machine, strip, 3, 0);
    Random dice(1);
    for (int spin = 0; spin < 3; ++spin) {
        reel.spin(10, 20);
        for (int frame = 0; frame < 60; ++frame)
            reel.advance(1. / 60, {1, 1});
        for (int index = 0; index < reel.length(); ++index)
            EXPECT_EQ(reel.symbolAt(index), symbols[size_t(index)]) << spin << " " << index;
        reel.stopOn({symbols[0], symbols[0], symbols[0]}, false, nullptr, dice);
        while (!reel.advance(1. / 60, {1, 1})) { }
    }
}

// "Stop" is pressed when the reels come to rest anyway, and "Spin" right after it.
TEST(DrumReels, ForgetAStopThatCameTooLate)
{
    int rest = 0; // frames until they rest by themselves
    for (const bool isPressed : {false, true}) {
        Reels game("PearlTheatre");
        const auto first = game.answer("Mask Fan Rose Pearl Clam Mask Fan Rose Mask");
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*first});
        for (int frame = 0; frame < 600 && !game.count("SlotsReelsStopped"); ++frame) {
            rest = std::max(rest, frame);
            if (isPressed && frame == rest - 2)
                game.reels->stop({.spin = *first, .isQuick = true});
            game.frames(1);
        }
        const std::string next = "Fan Mask Pearl Rose Mask Clam Rose Mask Fan";
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*game.answer(next)});
        game.seconds(8);
        EXPECT_EQ(game.seen(), next) << isPressed;
    }
}

// Free spins turn other strips. Nobody may see the exchange, not even where the window cuts a tall symbol.
TEST(DrumReels, ShowTheSameSymbolsOnOtherStrips)
{
    Reels game("AuroraExpress");
    const std::string window = "Engine Engine Owl Fox Engine/Fox Engine Bell Engine Engine/Owl Hare Engine Engine Engine";
    game.reels->spin();
    game.seconds(1);
    game.reels->stop({*game.answer(window)});
    game.seconds(6);
    for (const int set : {1, 0}) {
        game.reels->setReelSet(set);
        EXPECT_EQ(game.seen(), window) << set;
    }
}

TEST(DrumReels, DrawSymbolsAsOthers)
{
    Reels game("HarbourLights");
    auto& drums = static_cast<util::DrumReel&>(*game.reels);
    const auto answer = game.answer("Rope Crab Rope Crab Rope/Whale Moon Whale Moon Whale/Anchor Ship Anchor Ship Moon");
    auto spin = [&] {
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*answer});
        game.seconds(6);
        return game.seen();
    };
    drums.myReplaces["Whale"] = "Ship";
    drums.myReplaces["Ship"] = "Whale";
    drums.myReplaces["Rope"] = "Nobody";
    EXPECT_EQ(spin(), "Rope Crab Rope Crab Rope/Ship Moon Ship Moon Ship/Anchor Whale Anchor Whale Moon");
    drums.myReplaces.clear();
    EXPECT_EQ(spin(), "Rope Crab Rope Crab Rope/Whale Moon Whale Moon Whale/Anchor Ship Anchor Ship Moon");
}

TEST(DrumReels, KeepTheArtThatIsMadeForAReel)
{
    Reels game("HarbourLights");
    for (const auto& symbol : game.spec->symbols)
        const_cast<dataModel::spec::Symbol&>(*symbol).legacy = {{"a", "b", "c", "d", "e"}};
    const char* windows[] = {"Rope Crab Rope Crab Rope/Whale Moon Whale Moon Whale/Anchor Ship Anchor Ship Moon",
        "Crab Rope Crab Rope Crab/Moon Whale Moon Whale Moon/Ship Anchor Ship Anchor Ship"};
    for (const char* window : windows) {
        const auto answer = game.answer(window);
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*answer});
        game.seconds(6);
        for (int reel = 0; reel < 5; ++reel) {
            for (int row = 0; row < 3; ++row)
                EXPECT_EQ(game.reels->getVisibleSymbolDisplayObject(reel, row)->madeForReel, reel) << window << row;
        }
    }
}

TEST(DropReels, LandFromTheLeftAndFromBelow)
{
    Reels game("ClockworkGarden");
    const Value won = json::read(R"([{"_type": "SlotsWin", "outcome": "win", "payline": [1, 1, 1, 1, 1], "payout": 90,
        "symbols": ["Otter", "Key", "Otter", "Bee", "Can"], "win": {"align": "left", "symbols": ["Otter", "Key", "Otter"]}}])");
    const std::string window = "Leaf Can Leaf Can Leaf/Otter Key Otter Bee Can/Tulip Bee Cog Leaf Tulip";
    const auto answer = game.answer(window, won);
    game.reels->spin();
    game.seconds(2);
    EXPECT_EQ(places(*game.clip).size(), 0u) << "all have fallen out";
    game.reels->stop({*answer});
    ASSERT_TRUE(game.waitForEnd());
    EXPECT_EQ(game.seen(), window);
    EXPECT_EQ(game.stopped, (std::vector<int>{0, 1, 2, 3, 4}));
    ASSERT_EQ(game.landed.size(), 15u) << "bounces are not told";
    for (int reel = 0; reel < 5; ++reel) {
        std::vector<int> rows;
        for (const auto& [at, row] : game.landed) {
            if (at == reel)
                rows.push_back(row);
        }
        EXPECT_EQ(rows, (std::vector<int>{2, 1, 0})) << reel;
    }
    EXPECT_EQ(game.matched, (std::vector<std::pair<int, int>>{{0, 1}, {1, 1}, {2, 1}}));
    game.seconds(0.5);
    for (const auto& [reel, row] : game.landed) {
        EXPECT_EQ(game.reels->getVisibleSymbolDisplayObject(reel, row)->y(), game.reels->centreOf(reel, row).y);
    }

    // A quick stop shows the result at once, even while old symbols still fall.
    game.landed.clear();
    game.reels->spin();
    game.seconds(0.3);
    game.reels->stop({*answer});
    game.seconds(0.3);
    game.reels->stop({*answer, true});
    game.frames(2);
    EXPECT_EQ(game.count("SlotsReelsStopped"), 2);
    EXPECT_EQ(game.landed.size(), 15u);
    EXPECT_EQ(places(*game.clip).size(), 15u) << "none is left over";
    EXPECT_EQ(game.seen(), window);

    // A second stop does nothing.
    game.seconds(0.5);
    game.landed.clear();
    game.reels->stop({*answer, true});
    game.seconds(0.5);
    EXPECT_TRUE(game.landed.empty());
}

TEST(DropReels, WaitWhereSomethingMayCome)
{
    const struct {
        const char *window, *reels; // the reels that stop later to build up suspense
    } cases[] = {
        {"Cog Can Leaf Can Leaf/Otter Bee Cog Bee Can/Tulip Bee Otter Leaf Tulip", "4"}, // cogs are on reels 0, 2 and 4 only
        {"Cog Can Leaf Can Cog/Otter Bee Cog Bee Can/Tulip Bee Otter Leaf Tulip", "4"},
        {"Gift Gift Leaf Can Leaf/Otter Bee Otter Bee Can/Tulip Bee Otter Leaf Tulip", "2 3 4"},
        {"Leaf Gift Leaf Gift Leaf/Otter Gift Otter Bee Can/Tulip Bee Otter Leaf Tulip", "2 3"},
        {"Gift Gift Gift Can Leaf/Otter Bee Otter Bee Can/Tulip Bee Otter Leaf Tulip", "2"},
        {"Leaf Can Leaf Can Leaf/Otter Bee Otter Bee Can/Tulip Gift Otter Leaf Gift", ""},
    };
    Reels game("ClockworkGarden");
    for (const auto& each : cases) {
        SCOPED_TRACE(each.window);
        const auto answer = game.answer(each.window);
        game.reels->spin();
        game.seconds(1.5);
        game.reels->stop({*answer});
        std::string waits;
        for (int reel = 0; reel < 5; ++reel) {
            if (static_cast<DropSymbol*>(game.reels->getVisibleSymbolDisplayObject(reel, 0))->anticipating)
                waits += (waits.empty() ? "" : " ") + std::to_string(reel);
        }
        EXPECT_EQ(waits, each.reels);
        game.seconds(8);
    }
}

TEST(DropReels, KeepWhatTheServerSticks)
{
    Reels game("ClockworkGarden");
    auto& drops = dynamic_cast<util::DropReel&>(*game.reels);
    const_cast<dataModel::spec::Symbol*>(game.spec->getSymbolByName("Key"))->sticky = true;
    const std::string window = "Leaf Can Leaf Can Leaf/Otter Key Otter Bee Can/Tulip Bee Cog Leaf Tulip";
    drops.stuckSymbols = {{}, {"", "Key"}};
    auto turn = [&](const Value& outcomes = Value::list()) {
        drops.spin();
        game.seconds(2);
        const int stayed = int(places(*game.clip).size());
        const auto answer = game.answer(window, outcomes);
        drops.stop({*answer});
        game.seconds(4);
        EXPECT_EQ(game.seen(), window);
        return stayed;
    };
    EXPECT_EQ(turn(), 0);
    EXPECT_EQ(turn(), 1);
    drops.stuckSymbols.clear();
    const Value won = json::read(R"([{"_type": "SlotsWin", "outcome": "win", "symbols": ["Key"], "payout": 1,
        "win": {"align": "scatter", "symbols": ["Key"]}}])");
    EXPECT_EQ(turn(won), 1) << "it stays until it wins";
    EXPECT_EQ(turn(), 0);

    drops.stuckSymbols = {{}, {"", "Key"}};
    turn();
    drops.clearStickSymbol();
    EXPECT_EQ(turn(), 0);

    drops.stuckSymbols = {{"", "", "Key"}};
    for (const char* when : {"when it falls in", "when it has stayed"}) {
        drops.spin();
        const auto answer = game.answer("Gift Gift Key Can Leaf/Otter Bee Otter Bee Can/Tulip Bee Otter Leaf Tulip");
        drops.stop({*answer});
        const auto* next = static_cast<DropSymbol*>(drops.getVisibleSymbolDisplayObject(3, 2));
        EXPECT_GT(next->delay, 1.5) << "its reel may bring the third gift, " << when;
        game.seconds(8);
    }
}

TEST(Scripts, DoWhatTheResultCallsFor)
{
    Reels game("ClockworkGarden");
    const auto script = game.serializer.fromObject<dataModel::scriptEngine::ScriptEngine>(json::read(R"({
        "_type": "dataModel.scriptEngine.ScriptEngine",
        "reelsStartedEvents": [{"_type": "dataModel.scriptEngine.SEReelsStartedEvent", "what": [
            {"_type": "dataModel.scriptEngine.SESetContextValueAction", "context": {"hits": 0, "end": "none"}}]}],
        "symbolHitEvents": [{"_type": "dataModel.scriptEngine.SESymbolHitEvent", "reelSet": "*", "symbol": "Gift", "reel": [1, 2], "row": "*",
            "what": [{"_type": "dataModel.scriptEngine.SESetContextValueAction", "context": {"hits": 3}}]}],
        "allReelsStoppedEvents": [{"_type": "dataModel.scriptEngine.SEAllReelsStoppedEvent", "when": "hits + 1 > 3", "what": [
            {"_type": "dataModel.scriptEngine.SESetContextValueAction", "context": {"end": "gifts"}}]}],
        "rules": [{"_type": "dataModel.scriptEngine.SERule",
            "when": {"_type": "dataModel.scriptEngine.SESymbolAtCondition", "symbol": ["^Key$"], "reel": "*", "row": "1"},
            "what": [{"_type": "dataModel.scriptEngine.SEFinishAction", "delay": 2}]}]
    })"));
    game.injector.fill(*script);
    game.reels->setScriptEngine(script.get());
    const struct {
        const char *window, *end;
        bool waits;
    } spins[] = {
        {"Leaf Can Leaf Can Leaf/Otter Bee Otter Bee Can/Tulip Gift Otter Leaf Tulip", "gifts", false},
        {"Gift Can Leaf Can Leaf/Otter Bee Otter Bee Can/Tulip Bee Otter Leaf Tulip", "none", false},
        {"Leaf Can Leaf Can Leaf/Otter Key Otter Bee Can/Tulip Bee Otter Leaf Tulip", "none", true},
    };
    int ends = 0;
    for (const auto& each : spins) {
        SCOPED_TRACE(each.window);
        const auto answer = game.answer(each.window);
        game.reels->spin();
        game.seconds(1);
        game.reels->onSymbolsHit(*answer);
        game.reels->stop({*answer});
        game.seconds(2.5);
        EXPECT_EQ(game.view->getContextValue("end"), each.end);
        EXPECT_EQ(game.count("SlotsReelsStopped"), ends + !each.waits) << "a rule may hold the spin";
        game.seconds(2);
        EXPECT_EQ(game.count("SlotsReelsStopped"), ++ends);
    }
}

// A tall symbol is hidden with its reel, even if the window cuts it.
TEST(Scripts, HideWhatStandsOnAReel)
{
    Reels game("AuroraExpress");
    const auto script = game.serializer.fromObject<dataModel::scriptEngine::ScriptEngine>(json::read(R"({
        "_type": "dataModel.scriptEngine.ScriptEngine",
        "allReelsStoppedEvents": [{"_type": "dataModel.scriptEngine.SEAllReelsStoppedEvent", "what": [
            {"_type": "dataModel.scriptEngine.SEHideAllSymbolsOnReelAction", "reel": "2", "duration": 0.2}]}]
    })"));
    game.injector.fill(*script);
    game.reels->setScriptEngine(script.get());
    for (const char* column : {"Engine Bell Fox", "Engine Engine Fox", "Fox Bell Engine", "Engine Engine Engine"}) {
        SCOPED_TRACE(column);
        std::istringstream names(column);
        std::string window, name;
        while (names >> name)
            window += (window.empty() ? "" : "/") + ("Owl Hare " + name) + " Lamp Cocoa";
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*game.answer(window)});
        game.seconds(6);
        const double middle = game.reels->centreOf(2, 0).x;
        for (int i = 0; i < game.clip->numChildren(); ++i) {
            const display::DisplayObject& symbol = *game.clip->childAt(i);
            const Rect box = symbol.bounds(game.clip);
            EXPECT_FALSE(symbol.visible() && symbol.alpha() > 0 && std::abs(symbol.x() - middle) < 1
                && box.y < game.windowHeight - 1 && box.y + box.height > 1)
                << symbol.name() << " " << box.y;
        }
    }
}

TEST(Scripts, LayAStyleOnACellOfItsDrum)
{
    Reels game("PearlTheatre");
    const auto script = game.serializer.fromObject<dataModel::scriptEngine::ScriptEngine>(json::read(R"({
        "_type": "dataModel.scriptEngine.ScriptEngine",
        "allReelsStoppedEvents": [{"_type": "dataModel.scriptEngine.SEAllReelsStoppedEvent", "what": [
            {"_type": "dataModel.scriptEngine.SEInstantiateStyleAction", "reel": "4", "row": "0", "style": "Pearl"}]}]
    })"));
    game.injector.fill(*script);
    game.reels->setScriptEngine(script.get());
    auto& drum = dynamic_cast<display::Container&>(*game.clip->childAt(4));
    game.reels->spin();
    game.seconds(1);
    game.reels->stop({*game.answer("Rose Rose Rose Rose Rose Rose Rose Rose Rose")});
    game.seconds(8);
    const Point place = game.reels->centreOf(0, 0);
    int found = 0;
    for (int i = 0; i < drum.numChildren(); ++i) {
        const display::DisplayObject* laid = drum.childAt(i);
        if (dynamic_cast<const BaseSymbol*>(laid))
            continue;
        ++found;
        EXPECT_EQ(laid->x(), place.x);
        EXPECT_EQ(laid->y(), place.y);
    }
    EXPECT_EQ(found, 1);
}

// Each reel that can still complete a streak plays its sound.
TEST(Streaks, AreHeardWhileTheyMayWin)
{
    Reels game("HarbourLights");
    const auto streaks = game.serializer.fromObject<dataModel::SymbolStreakPlayer>(json::read(R"({
        "_type": "dataModel.SymbolStreakPlayer", "symbolsToCheck": [
            {"_type": "dataModel.SymbolStreakData", "symbolName": "Moon", "matchType": "scatter", "soundPrefix": "moon", "soundPlayType": 1},
            {"_type": "dataModel.SymbolStreakData", "symbolName": "Whale", "wildName": "Lantern", "matchType": "line", "soundPrefix": "whale"}]
    })"));
    game.injector.fill(*streaks);
    std::vector<std::string> heard;
    streaks->start(*game.reels, *game.spec, [&heard](const std::string& sound) { heard.push_back(sound); });
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"Moon Crab Rope Crab Moon/Rope Ship Rope Ship Rope/Crab Anchor Crab Anchor Crab", {"moon0"}},
        {"Moon Crab Rope Moon Rope/Rope Moon Rope Ship Rope/Crab Anchor Crab Anchor Crab", {"moon0", "moon1", "moon2"}},
        {"Rope Crab Rope Crab Rope/Whale Whale Lantern Ship Whale/Crab Anchor Crab Anchor Crab", {"whale0", "whale1", "whale2"}},
    };
    for (const auto& [window, sounds] : cases) {
        SCOPED_TRACE(window);
        const Value line = json::read(R"([{"_type": "SlotsLoss", "outcome": "loss", "payline": [1, 1, 1, 1, 1], "payout": 0}])");
        const auto answer = game.answer(window, line);
        game.get<signals::BetableSlotsBetResponseSignal>().dispatch(*answer);
        game.reels->spin();
        game.seconds(1);
        game.reels->stop({*answer});
        game.seconds(9);
        EXPECT_EQ(std::exchange(heard, {}), sounds);
    }
}
