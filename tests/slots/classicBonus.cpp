#include "data/Json.h"
#include "games/MasterControlProgram.h"
#include "machines/SlotsBetResponse.h"
#include "slots/PlaySlotsCommand.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/SlotsWindowMediator.h"
#include "store/Shop.h"
#include "viewLayout/ILayoutDataModel.h"

namespace {

// A classic machine behind the picture of Harbour Lights, which has a bonus game.
struct Harbour : view::SlotsWindow {
    Harbour(const SlotMachineSpec& machine, bool skipSplash)
        : SlotsWindow(machine, machine.mainLayout(), skipSplash)
    {
    }
    void registerResources(resources::ResourceBundle& bundle) override
    {
        for (const std::string& name : spec().symbolTextures())
            bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
        bundle.addTextureAtlas("Reels", "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_Reels.jxr");
        bundle.addTextureAtlas("UI", "images2/" + spec().uiTextures() + ".jxr");
    }
    void layoutComplete() override
    {
        auto* clip = getControl<display::Container>("regular_reels_clip");
        setUpReels(getLayoutGroup("regular_reels_window"), {clip, clip});
    }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn) const override
    {
        return getControl("regular_reels_" + std::string(id), dontWarn);
    }
};

struct Game : view::BonusScreen {
    explicit Game(std::string layout)
        : BonusScreen("HarbourLights", std::move(layout))
    {
    }
    void registerResources(resources::ResourceBundle& bundle) override
    {
        if (viewLayoutUrl() == "lateGame.json")
            bundle.addTextureAtlas("Board", "images2/nowhere.jxr", {.deferrable = false});
    }
};

std::string layoutOfGame; // none: the theme has no game
Weak<Game> shownGame;

struct HarbourMediator : mediator::SlotsWindowMediator {
    void displayBonusGame() override
    {
        if (layoutOfGame.empty())
            return SlotsWindowMediator::displayBonusGame();
        auto game = make<Game>(layoutOfGame);
        shownGame = Weak<Game>(game.get());
        bonus().show(game);
    }
};

}

TEST(ClassicBonus, IsPaidOnceHoweverItEnds)
{
    Shop game;
    game.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<Harbour>(machine, skipSplash);
        }),
        view::SlotsTemplateView::NAME);
    game.mediators.map<Harbour, HarbourMediator>();
    const Value layout = json::read(R"({"controls": [{"_type": "display.Quad", "id": "board", "width": 100, "height": 100}]})");
    for (const char* name : {"game.json", "lateGame.json"})
        game.get<model::ILayoutDataModel>().addLayoutData(name, layout);
    game.tap(game.screen<view::LobbyMapSlotsView>()->getControlFromGroup("mapButton", 0));
    ASSERT_TRUE(game.waitFor([&] { return game.screen<Harbour>() && game.player().tableId() > 0; }, 60));
    game.seconds(8);
    Harbour& machine = *game.screen<Harbour>();
    auto& mediator = dynamic_cast<HarbourMediator&>(*game.mediators.find(machine));
    const auto spin = [&](const char* wish) {
        game.casino().plan().read(json::read(std::string(R"({"spins": [)") + wish + "]}"));
        game.tap(machine.getButton("spinButton"));
        ASSERT_TRUE(game.waitFor([&] { return machine.reelEngine().reelState() != util::ReelEngine::REEL_STATE_STOPPED; }, 5))
            << "the press is accepted";
    };

    const struct {
        const char *layout, *signal; // that ends it
    } ends[] = {{"", ""}, {"nowhere.json", ""}, {"lateGame.json", ""}, {"game.json", "DisplayBonusGameEndTransitionSignal"},
        {"game.json", "RemoveBonusGameSignal"}};
    for (const auto& [name, signal] : ends) {
        SCOPED_TRACE(std::string(name) + " " + signal);
        layoutOfGame = name;
        const double before = game.chips();
        spin(R"({"bonus": [3, 5, 1, 2, 8]})");
        ASSERT_TRUE(game.waitFor([&] { return mediator.bonus().isOpen() || game.chips() > before; }, 30));
        if (*signal) {
            ASSERT_TRUE(game.waitFor([&] { return shownGame && shownGame->isLoaded(); }, 30));
            game.seconds(1);
            EXPECT_FALSE(machine.visible()) << "it is behind the game";
            EXPECT_LT(game.chips(), game.chipsAtHouse()) << "nobody knows yet what he has won";
            game.signal(signal).dispatch();
        }
        ASSERT_TRUE(game.waitFor([&] { return !mediator.bonus().isOpen(); }, 60));
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
        EXPECT_TRUE(machine.visible());
        ASSERT_TRUE(game.waitFor([&] { return mediator.gate().isOpen(); }, 30));
        spin(R"({"lose": true})");
        game.seconds(5);
        EXPECT_EQ(game.chips(), game.chipsAtHouse());
    }

    // Left in its middle.
    layoutOfGame = "game.json";
    spin(R"({"bonus": [3, 5, 1, 2, 8]})");
    ASSERT_TRUE(game.waitFor([&] { return shownGame && shownGame->isLoaded(); }, 30));
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return game.screen<view::LobbyMapSlotsView>() && !game.screen<Harbour>(); }, 30));
    EXPECT_FALSE(shownGame);
    EXPECT_EQ(game.chips(), game.chipsAtHouse());
}
