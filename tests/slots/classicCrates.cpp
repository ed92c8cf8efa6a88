#include "machines/PickBonus.h"
#include "resources/IAssetManifestService.h"
#include "sixSails/Crates.h"
#include "sixSails/ShipTransition.h"
#include "slots/AtMachine.h"
#include "time/MainLoop.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "viewLayout/ILayoutDataService.h"

using namespace dataModel::bonus;

namespace {

Prizes prizes(std::initializer_list<double> amounts)
{
    Prizes made;
    for (double amount : amounts) {
        auto prize = make<PickGamePrize>();
        prize->type = PickGamePrize::PAYOUT_MULTIPLIER;
        prize->setAmount(amount);
        made.push_back(prize);
    }
    return made;
}

Ref<data::betable::SlotsOutcome> outcome(Prizes picks, Prizes choices)
{
    auto stage = make<PickStageOutcome>();
    stage->picks = std::move(picks);
    stage->choices = std::move(choices);
    auto game = make<PickBonusGameOutcome>();
    game->bet = 100;
    game->stages = {stage};
    auto won = make<data::betable::SlotsOutcome>();
    won->bonusResult = game;
    return won;
}

struct Quay : AtMachine {
    Quay()
    {
        features::installSixSails(*this);
        // Normally done on the way to the machine.
        get<service::IAssetManifestService>().loadAssetHashesByFilter("ZazorevoViZevUdedo");
        get<service::ILayoutDataService>().loadLayoutsByFilter("ZazorevoViZevUdedo");
        seconds(1);
        count(ended);
    }
    Ref<view::ZazorevoViZevUdedoBonusGameView> open(const data::betable::SlotsOutcome& won)
    {
        auto crates = make<view::ZazorevoViZevUdedoBonusGameView>(won);
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, crates);
        seconds(2);
        return crates;
    }
    static std::vector<display::DisplayObject*> closed(const view::BaseView& crates)
    {
        std::vector<display::DisplayObject*> found;
        for (int i = 0; i < crates.getControlGroupLength("bonusItem"); ++i) {
            auto* item = crates.getControlFromGroup("bonusItem", i);
            if (item->visible())
                found.push_back(item);
        }
        return found;
    }
    static constexpr const char* ended = "DisplayBonusGameEndTransitionSignal";
    DrawingPause pause = loop.pauseDrawing(); // nothing is drawn except for kept pictures
};

}

TEST(SixSails, HasTenCratesOfWhichThePlayerOpensFour)
{
    Quay game;
    const auto crates = game.open(*outcome(prizes({3, 12, 1, 2}), prizes({3, 12, 1, 2, 1, 2, 3, 4, 5, 6})));
    ASSERT_TRUE(crates->isLoaded());
    game.keepPicture("crates 1");
    EXPECT_EQ(game.closed(*crates).size(), 10u);
    for (const char* won : {"300", "1,200", "100", "200"}) {
        game.tap(game.closed(*crates).back());
        game.seconds(0.3);
        EXPECT_EQ(crates->getControl<ui::controls::AnimatedLabel>("pickAmount")->text(), won);
        game.keepPicture((std::string("crates ") + won).c_str());
    }
    EXPECT_EQ(game.closed(*crates).size(), 6u);
    game.tap(game.closed(*crates).back());
    EXPECT_EQ(game.closed(*crates).size(), 6u) << "no fifth one";
    game.seconds(1.2);
    game.keepPicture("crates others");
    std::multiset<std::string> others;
    for (int i = 0; i < crates->getControlGroupLength("bonusItemLabel"); ++i) {
        const auto* label = crates->getFromGroup<ui::controls::LocLabel>("bonusItemLabel", i);
        if (label->visible())
            others.emplace(label->text());
    }
    EXPECT_EQ(others, (std::multiset<std::string>{"100", "200", "300", "400", "500", "600"}));
    EXPECT_EQ(game.count(Quay::ended), 0);
    game.seconds(2);
    EXPECT_EQ(game.count(Quay::ended), 1);
    game.get<BaseSignal>("HideBonusGameSignal").dispatch();
    EXPECT_TRUE(crates->removed());
}

TEST(SixSails, GoesOnWhenThereIsNothingToOpen)
{
    Quay game;
    const auto nothing = make<data::betable::SlotsOutcome>();
    int ends = 0;
    for (const auto& broken : {nothing, outcome({}, {}), outcome(prizes({1, 2}), {})}) {
        const auto crates = game.open(*broken);
        EXPECT_EQ(game.count(Quay::ended), ++ends);
        game.get<BaseSignal>("RemoveBonusGameSignal").dispatch();
        EXPECT_TRUE(crates->removed());
    }
}

TEST(SixSails, SendsAShipThereAndBack)
{
    Quay game;
    game.count("DisplayBonusGameSignal");
    game.count("HideBonusGameSignal");
    auto there = make<view::ZazorevoViZevUdedoTransitionView>();
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, there);
    game.seconds(2);
    game.keepPicture("ship there");
    EXPECT_EQ(game.count("DisplayBonusGameSignal"), 0);
    game.seconds(2);
    EXPECT_EQ(game.count("DisplayBonusGameSignal"), 1);
    game.get<BaseSignal>("HideBonusGameTransitionSignal").dispatch();
    EXPECT_TRUE(there->removed());

    const auto won = outcome(prizes({1}), prizes({1}));
    auto back = make<view::ZazorevoViZevUdedoTransitionView>(won.get());
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, back);
    game.seconds(0.8);
    game.keepPicture("ship back");
    EXPECT_EQ(game.count("HideBonusGameSignal"), 1);
    game.seconds(1.5);
    EXPECT_TRUE(back->removed());
}
