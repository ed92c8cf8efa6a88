#include "core/Serialization.h"
#include "data/Json.h"
#include "resources/IAssetManifestService.h"
#include "slots/AtMachine.h"
#include "slots/classic/PickBonusGameMediator.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "viewLayout/ILayoutDataService.h"

namespace {

using data::betable::SlotsOutcome;

// Two boards with the layout of the crates.
struct TwoQuays : view::BaseView, view::PickBonusGameScreen {
    explicit TwoQuays(Ref<const SlotsOutcome> won)
        : BaseView("slots/ZazorevoViZevUdedo/zazorevoViZevUdedoBonusGameLayout.json")
        , won(std::move(won))
    {
        _viewContext.set("theme", "ZazorevoViZevUdedo");
    }
    const SlotsOutcome& outcome() const override { return *won; }
    const Ref<const SlotsOutcome> won;
};

struct PickTwice : mediator::PickBonusGameMediator {
    using PickBonusGameMediator::winnings;
    void transitionToNextStage() override { ++boards; }
    void showTotalWinnings() override { isOver = true; }
    int boards = 0;
    bool isOver = false;
};

}

TEST(PickTwice, PlaysTheCratesRecordInTwoStages)
{
    AtMachine game;
    game.mediators.map<TwoQuays, PickTwice>();
    game.get<service::IAssetManifestService>().loadAssetHashesByFilter("ZazorevoViZevUdedo");
    game.get<service::ILayoutDataService>().loadLayoutsByFilter("ZazorevoViZevUdedo");
    game.seconds(1);
    util::Serialization serializer{util::Serialization::Lenient};
    auto quay = make<TwoQuays>(serializer.fromObject<SlotsOutcome>(json::read(R"({"bonusResult": {
        "_type": "server.PickBonusGameOutcome", "bet": 10, "stages": [
            {"picks": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "BONUS_MULTIPLIER", "amount": 2}],
             "choices": [{"type": "PAYOUT_MULTIPLIER", "amount": 3}, {"type": "BONUS_MULTIPLIER", "amount": 2},
                         {"type": "PAYOUT_MULTIPLIER", "amount": 4}, {"type": "BUST"}, {"type": "BONUS_MULTIPLIER", "amount": 5}]},
            {"picks": [{"type": "PAYOUT_MULTIPLIER", "amount": 1.52}],
             "choices": [{"type": "PAYOUT_MULTIPLIER", "amount": 1.52}, {"type": "PICKS", "amount": 7}]}]}})")));
    game.get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, quay);
    game.seconds(2);
    auto& played = dynamic_cast<PickTwice&>(*game.mediators.find(*quay));

    auto open = [&] {
        std::vector<int> places;
        for (int i = 0; i < quay->getControlGroupLength("bonusItem"); ++i) {
            const auto* item = quay->getControlFromGroup("bonusItem", i);
            if (item->visible() && item->touchable())
                places.push_back(i);
        }
        return places;
    };
    auto said = [](display::DisplayObject* object) {
        const auto* label = dynamic_cast<const kit::Label*>(object);
        return label ? label->text() : dynamic_cast<const ui::controls::AnimatedLabel&>(*object).text();
    };
    auto pick = [&] { game.tap(quay->getControlFromGroup("bonusItem", open().front())); };

    ASSERT_EQ(open().size(), 5u);
    pick();
    EXPECT_EQ(played.winnings(), 30);
    EXPECT_EQ(said(quay->getControl("pickAmount")), "30");
    const sounds::MiniSoundManager& sounds = *quay->localSoundManager();
    EXPECT_TRUE(sounds.getTrackBySoundId("sounds/Slots/ReelStop1.mp3") || sounds.getTrackBySoundId("sounds/Slots/ReelStop2.mp3"));
    pick();
    EXPECT_EQ(played.winnings(), 60);
    EXPECT_EQ(said(quay->getControl("pickAmount")), "X2");
    EXPECT_TRUE(open().empty()) << "the board is closed";

    game.seconds(1.9);
    std::multiset<std::string> others;
    for (int i = 0; i < quay->getControlGroupLength("bonusItem"); ++i) {
        if (quay->getControlFromGroup("bonusItem", i)->visible())
            others.insert(said(quay->getControlFromGroup("bonusItemLabel", i)));
    }
    EXPECT_EQ(others.size(), 3u);
    EXPECT_TRUE(others.contains("X5") && others.contains("40"));

    game.seconds(1);
    EXPECT_EQ(played.boards, 2);
    ASSERT_EQ(open().size(), 2u);
    pick();
    EXPECT_EQ(played.winnings(), 90) << "whole chips";
    game.seconds(1.8 + 1 + 1.5);
    EXPECT_FALSE(played.isOver);
    game.seconds(0.5);
    EXPECT_TRUE(played.isOver);
    game.get<BaseSignal>("HideBonusGameSignal").dispatch();
    EXPECT_FALSE(quay->stage());
}
