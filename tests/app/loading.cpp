#include "core/ProgressTrackerModel.h"
#include "device/Script.h"
#include "device/Window.h"
#include "doors/Device.h"
#include "doors/Keno.h"
#include "doors/Map.h"
#include "doors/VideoPoker.h"
#include "games/MasterControlProgram.h"
#include "server/IsInteractive.h"
#include "startup/LoadingView.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "view/ViewLayerManager.h"

using view::Layer;

TEST(LoadingView, FillsItsBarAndStaysOnTop)
{
    Application game;
    game.open();
    game.seconds(2);
    auto& layers = game.get<view::ViewLayerManager>();
    auto& progress = game.get<model::ProgressTrackerModel>();
    auto hud = make<display::Container>();
    hud->setName("HUD");
    layers.layerAddChild(Layer::HUD, hud);

    progress.resetProgress(4, 4);
    game.signal("ShowLoadingViewSignal").dispatch();
    game.signal("ShowLoadingViewSignal").dispatch();
    game.signal("HideLoadingViewSignal").dispatch(); // waits for the second hide signal
    auto& overlay = layers.layer(Layer::OVERLAY);
    ASSERT_EQ(overlay.numChildren(), 1) << "one is enough";
    Ref<view::LoadingView> view = dynamic_cast<view::LoadingView*>(overlay.childAt(0));
    EXPECT_TRUE(game.get<model::IsInteractive>().loading);
    EXPECT_FALSE(hud->visible());
    for (int i = 0; i < 60 && !view->isLoaded(); ++i)
        game.frames(1);
    ASSERT_TRUE(view->isLoaded());
    game.frames(3);
    EXPECT_EQ(overlay.numChildren(), 0);
    EXPECT_FALSE(game.get<model::IsInteractive>().loading);
    EXPECT_TRUE(hud->visible());

    game.signal("ShowLoadingViewSignal").dispatch();
    view = dynamic_cast<view::LoadingView*>(overlay.childAt(0));
    game.seconds(1);
    overlay.addChild(make<display::Container>());
    game.frames(2);
    EXPECT_EQ(overlay.childAt(1), view.get());
    const Size screen = view->stage()->size();
    for (const double share : {0.01, 0.5, 0.99}) {
        const auto* touched = view->stage()->hitTest({screen.width * share, screen.height * share});
        EXPECT_TRUE(touched->isInside(*view)) << "whoever taps the picture doesn't press what lies below it";
    }

    auto *rail = view->getControl("pbRail"), *fill = view->getControl("pbRailFill"), *shadow = view->getControl("pbFillShadow"),
         *left = view->getControl("pbLeftEndFill"), *right = view->getControl("pbRightEndFill");
    const struct {
        double share;
        bool hasLeft, hasFill, hasRight;
        const char* text;
    } cases[] = {{0, false, true, false, "0%"}, {0.5, true, true, false, "50%"}, {0.98, true, true, false, "98%"},
        {1.5, true, true, true, "100%"}, {-1, false, false, false, "100%"}};
    for (const auto& [share, hasLeft, hasFill, hasRight, text] : cases) {
        view->setProgress(share);
        game.seconds(0.2);
        EXPECT_EQ(left->visible(), hasLeft) << share;
        EXPECT_EQ(fill->visible(), hasFill) << share;
        EXPECT_EQ(right->visible(), hasRight) << share;
        EXPECT_TRUE(view->getControl<ui::controls::LocLabel>("loadingText")->plainText().ends_with(text)) << share;
        if (share >= 0) {
            EXPECT_EQ(fill->width(), std::floor(rail->width() * std::min(share, 1.))) << share;
            EXPECT_EQ(shadow->x(), fill->x() + fill->width()) << share;
            EXPECT_LE(shadow->x() + shadow->width(), rail->x() + rail->width()) << share;
            EXPECT_LE(shadow->width(), 40) << share;
        }
        if (share == 0.5)
            game.keepPicture("6 loading view");
    }
    progress.incrementProgress();
    game.frames(1);
    EXPECT_EQ(view->progress(), 1 / 8.);
}

TEST(LoadingView, TellsHowFarEachScreenHasLoaded)
{
    using model::MasterControlProgram;
    const struct {
        const char* name;
        void (*open)(Application&);
    } screens[] = {
        {"the map", [](Application& game) { game.get<signals::command::DisplayMapLobbyCommandSignal>().dispatch(4001); }},
        {"keno",
            [](Application& game) {
                game.get<model::IMasterControlProgram>().travelTo(MasterControlProgram::STATE_KENO_GAME);
                game.get<signals::command::PlayKenoCommandSignal>().dispatch(2100);
            }},
        {"video poker",
            [](Application& game) {
                game.get<model::IMasterControlProgram>().travelTo(MasterControlProgram::STATE_VIDEOPOKER_GAME);
                game.get<signals::command::PlayVideoPokerCommandSignal>().dispatch(2000);
            }},
    };
    for (const auto& [name, open] : screens) {
        Application game;
        game.open();
        game.seconds(2);
        logIn(game);
        game.seconds(3);
        const display::Container& overlay = game.get<view::ViewLayerManager>().layer(Layer::OVERLAY);
        ASSERT_EQ(overlay.numChildren(), 0) << name;
        open(game);
        double progress = 0;
        ASSERT_TRUE(game.waitFor([&] {
            if (overlay.numChildren() > 0)
                progress = std::max(progress, dynamic_cast<const view::LoadingView&>(*overlay.childAt(0)).progress());
            return overlay.numChildren() == 0;
        })) << name;
        EXPECT_GE(progress, 0.5) << name;
    }
}

// On some devices the first renewal of the graphics context is part of the start.
TEST(LostContext, CoversTheScreenUntilThePicturesAreBack)
{
    Application game;
    game.open();
    game.seconds(2);
    game.watch({"ContextLostSignal"});
    auto& stage = *game.get<display::Container>("contextView").parent();
    auto renew = [&] {
        game.get<device::Window>().renewContext();
        game.frames(2);
        return game.takeHeard().size();
    };
    EXPECT_EQ(renew(), 0u);
    EXPECT_EQ(renew(), 1u);
    EXPECT_EQ(stage.numChildren(), 2);
    game.frames(16, 0.2);
    EXPECT_EQ(stage.numChildren(), 1);
    game.keepPicture("7 after a lost context");
}

TEST(NativePopup, TheLastMessageIsTheOneThatIsAnswered)
{
    Application game;
    game.open();
    game.seconds(2);
    auto& show = game.get<signals::DisplayNativePopupCommandSignal>();
    Scope scope;
    std::string told;
    auto button = [&](const char* name) { return scope.bind([&told, name] { told += name; }); };
    show.dispatch({.title = "An old message", .button1callback = button("old")});
    show.dispatch(
        {.title = "A new one", .button1callback = button("first"), .button2Text = "Later", .button2Callback = button("second")});
    game.get<device::Script>().once("alert", Value::map({{"answer", 1}}));
    game.frames(2);
    EXPECT_EQ(told, "second");
}
