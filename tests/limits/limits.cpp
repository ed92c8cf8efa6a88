#include "doors/Accounts.h"
#include "doors/Keno.h"
#include "doors/Offers.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "keno/KenoView.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace {

constexpr const char* dialogName = "ResponsibleGamingDialogView";

struct Player : Application {
    explicit Player(std::vector<std::string> games = {})
        : Application(nullptr, InProcess, {.games = std::move(games)})
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(4);
    }
    view::BaseView* dialog()
    {
        signal("DisplayResponsibleGamingSettings").dispatch();
        waitFor([&] { return get<view::PopupManager>().find(dialogName); });
        seconds(1);
        return get<view::PopupManager>().find(dialogName);
    }
    dataModel::ResponsibleGamingSettings& own() { return *get<model::ZAZSlotsPlayerModel>().settings->rg; }
};

kit::Button& in(view::BaseView& dialog, const char* control, const char* button)
{
    auto& group = *dialog.getControl<display::Container>(control);
    return dynamic_cast<kit::Button&>(*view::BaseView::findChildByNameR(button, group));
}

}

TEST(Limits, APlayerSetsThemAndTheHouseKeepsThem)
{
    Player game;
    house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
    guest.settings.set("rg", Value::map({{"dailyPurchaseLimit", 5}, {"initialBetLimit", -1}}));
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(1);
    auto* dialog = game.dialog();
    ASSERT_TRUE(dialog);
    in(*dialog, "dailyPurchaseLimitControl", "minus").dispatch(display::EventType::Triggered);
    kit::Button& plus = in(*dialog, "initialBetLimitControl", "plus");
    EXPECT_FALSE(in(*dialog, "initialBetLimitControl", "minus").isEnabled());
    plus.dispatch(display::EventType::Triggered);
    in(*dialog, "sessionTimeLimitControl", "plus").dispatch(display::EventType::Triggered);
    game.seconds(0.5);
    game.keepPicture("limits-1");
    game.casino().plan().mishap({.path = "common/saveSettings", .kind = house::Mishap::Fail});
    dialog->getButton("saveButton")->dispatch(display::EventType::Triggered);
    game.seconds(2);
    EXPECT_EQ(game.own().initialBetLimit, -1);
    ASSERT_EQ(game.get<view::PopupManager>().find(dialogName), dialog) << "a refusal must not lose what was chosen";
    dialog->getButton("saveButton")->dispatch(display::EventType::Triggered);
    game.seconds(2);
    EXPECT_FALSE(game.get<view::PopupManager>().isOpen(dialogName));
    EXPECT_EQ(game.own().initialBetLimit, 100);
    EXPECT_EQ(game.own().sessionTimeLimit, 15);
    EXPECT_EQ(game.own().dailyPurchaseLimit, -1) << "none any more";

    // The changed limits are locked for a day, also on the server.
    dialog = game.dialog();
    ASSERT_TRUE(dialog);
    for (const char* button : {"plus", "minus"})
        EXPECT_FALSE(in(*dialog, "initialBetLimitControl", button).isEnabled()) << button;
    EXPECT_TRUE(in(*dialog, "dailyTimeLimitControl", "plus").isEnabled());
    game.keepPicture("limits-2-locked");
    game.own().initialBetLimit = 25'000;
    game.own().initialBetLimitChangeAt = Date{0};
    dialog->getButton("saveButton")->dispatch(display::EventType::Triggered);
    game.seconds(2);
    EXPECT_EQ(game.own().initialBetLimit, 100);

    using Content = dataModel::ResponsibleGamingDisplayContent;
    game.get<signals::ResponsibleGamingDisplaySignal>().dispatch(Content{util::i18n::Translation(Content::RGSessionTimeLimit)});
    game.seconds(1);
    game.keepPicture("limits-3-reached");
    EXPECT_TRUE(game.get<view::PopupManager>().isModalShown());
}

TEST(Limits, WhoHasPlayedLongEnoughGetsNoSeat)
{
    Player game;
    house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
    guest.settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    guest.playTime = {.last = game.casino().now(), .session = 15 * 60'000.};
    game.get<signals::command::PlaySlotsCommandSignal>("PlaySlotsCommandSignal").dispatch(4101);
    EXPECT_TRUE(game.waitFor([&] { return game.get<view::PopupManager>().isModalShown(); }, 20));
    game.seconds(1);
    game.keepPicture("limits-4-no-seat");
    EXPECT_EQ(guest.slots.machine, 0);
    game.seconds(5);
    game.keepPicture("limits-5-after");
    EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "the player still reads why";
    display::Container& screens = game.get<view::ViewLayerManager>().layer(view::Layer::GAME);
    ASSERT_EQ(screens.numChildren(), 1);
    EXPECT_TRUE(dynamic_cast<view::LobbyMapSlotsView*>(screens.childAt(0))) << "and is back on the map";
}

TEST(Limits, WhoHasPlayedLongEnoughIsToldOnce)
{
    Player game({"keno"});
    game.get<signals::command::PlayKenoCommandSignal>().dispatch(2100);
    ASSERT_TRUE(game.waitFor([&] { return game.find<view::KenoView>(); }, 20));
    game.seconds(2);
    house::Guest& guest = *game.casino().guest(game.get<model::ZAZSlotsPlayerModel>().playerId);
    guest.settings.set("rg", Value::map({{"sessionTimeLimit", 15}}));
    guest.playTime = {.last = game.casino().now(), .session = 15 * 60'000.};
    for (const char* button : {"quickPickButton", "playButton"}) {
        game.find<view::KenoView>()->getButton(button)->dispatch(display::EventType::Triggered);
        game.seconds(1);
    }
    game.seconds(5);
    game.keepPicture("limits-6-keno");
    EXPECT_TRUE(game.get<model::IMasterControlProgram>().isCurrentStateLobby());
    const display::Container& popups = game.get<view::ViewLayerManager>().layer(view::Layer::POPUP);
    int notices = 0;
    for (int i = 0; i < popups.numChildren(); ++i)
        notices += dynamic_cast<view::MessagePopupDialogView*>(popups.childAt(i)) != nullptr;
    EXPECT_EQ(notices, 1);
}

TEST(Limits, NothingIsAdvertisedOnTheWayToABreak)
{
    using Content = dataModel::ResponsibleGamingDisplayContent;
    using model::MasterControlProgram;
    Player game;
    auto& time = game.get<model::IPlayingTime>();
    auto& offers = game.get<view::IInterstitialManager>();
    auto& popups = game.get<view::PopupManager>();
    auto reach = [&](const char* limit) {
        game.get<signals::ResponsibleGamingDisplaySignal>().dispatch(Content{util::i18n::Translation(limit)});
    };
    auto& mcp = game.get<model::IMasterControlProgram>();
    auto go = [&](const char* state) { ASSERT_TRUE(mcp.travelTo(state)); };
    go(MasterControlProgram::STATE_MAP_SLOTS_GAME);
    reach(Content::RGBetLimit);
    EXPECT_FALSE(time.isOver());
    reach(Content::RGSessionTimeLimit);
    mcp.reset();
    go(MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
    ASSERT_TRUE(time.isOver());
    offers.greet("dailyChallenge");
    EXPECT_FALSE(popups.isOpen("DailyChallengeView"));
    EXPECT_TRUE(offers.showSpecificInterstitial("dailyChallenge", true)) << "the player has asked for it";

    go(MasterControlProgram::STATE_MAP_SLOTS_GAME);
    EXPECT_FALSE(time.isOver()) << "the player plays again";
}
