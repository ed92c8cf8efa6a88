#include "app/Features.h"
#include "display/Quad.h"
#include "doors/MakeView.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "offers/AppEntryPopupsView.h"
#include "player/PlayerModel.h"
#include "support/game/Shown.h"

namespace {

// Offers some dialogs, and records which ones are requested.
struct Offers : view::IInterstitialManager {
    void showInterstitial() override { }
    void displaySpecificDrink(int32_t) override { }
    bool holidaySaleAvailable() const override { return false; }
    bool showSpecificInterstitial(std::string_view name, bool) override
    {
        asked += std::string(name) + " ";
        if (!due.contains(name))
            return false;
        auto popup = make<display::Quad>(100, 100, 0x336699);
        shown = popup.get();
        popups->addPopup(popup);
        return true;
    }
    void close() { shown->removeFromParent(true); }

    std::set<std::string, std::less<>> due;
    std::string asked;
    display::DisplayObject* shown = nullptr;
    view::PopupManager* popups = nullptr;
};

}

TEST(AppEntryPopups, GreetOneAfterTheOther)
{
    Offers offers;
    Shown game;
    offers.popups = game.popups;
    features::installOffers(game);
    game.injector.share<view::IInterstitialManager>(offers);
    game.start();
    auto& player = game.get<model::PlayerModel>();
    player.settings = make<dataModel::PlayerSettingsData>();
    auto enter = [&](std::set<std::string, std::less<>> due) {
        offers.due = std::move(due);
        offers.asked.clear();
        game.get<view::ViewLayerManager>().layerAddChild(view::Layer::POPUP, game.get<view::MakeView>("AppEntryPopupsView")());
        game.seconds(0.5);
        return offers.asked;
    };
    auto isOver = [&] {
        game.frames(2);
        return !offers.inAppEntryMode
            && !game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::POPUP, view::AppEntryPopupsView::NAME);
    };
    ASSERT_LT(player.level(), 5);
    EXPECT_EQ(enter({"motd"}), "") << "beginners are left alone";
    EXPECT_TRUE(isOver());

    player.setXp(10'000'000);
    ASSERT_GE(player.level(), 5);
    EXPECT_EQ(enter({}), "motd holidaySale xpromo inbox sendGifts inviteFriends ");
    EXPECT_TRUE(isOver());

    EXPECT_EQ(enter({"motd", "inbox"}), "motd ");
    EXPECT_FALSE(isOver());
    offers.close();
    EXPECT_EQ(offers.asked, "motd holidaySale xpromo inbox ");
    offers.close();
    EXPECT_EQ(offers.asked, "motd holidaySale xpromo inbox sendGifts inviteFriends ");
    EXPECT_TRUE(isOver());

    EXPECT_EQ(enter({"inviteFriends"}), "motd holidaySale xpromo inbox sendGifts inviteFriends ");
    EXPECT_TRUE(isOver()) << "the last one stays up by itself";
    offers.close();

    offers.useAppLink = true;
    EXPECT_EQ(enter({"motd"}), "");
    EXPECT_TRUE(isOver());
    offers.useAppLink = false;
    player.settings->showPopups = false;
    EXPECT_EQ(enter({"motd"}), "");
    EXPECT_TRUE(isOver());

    player.settings->showPopups = true;
    // Whoever begins to play isn't asked for anything at the machine.
    auto& mcp = game.get<model::IMasterControlProgram>();
    mcp.setState(model::MasterControlProgram::STATE_MAP_SLOTS_LOBBY);
    EXPECT_EQ(enter({"motd", "inbox"}), "motd ");
    mcp.setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    offers.close();
    EXPECT_EQ(offers.asked, "motd ");
    EXPECT_TRUE(isOver());
    EXPECT_EQ(enter({"motd"}), "") << "the player was faster than the first one";
    EXPECT_TRUE(isOver());
    mcp.reset();

    // A player who leaves during the dialogs still gets later ones.
    EXPECT_EQ(enter({"motd", "inbox"}), "motd ");
    game.get<BaseSignal>("LogoutSignal").dispatch();
    EXPECT_TRUE(isOver());
    EXPECT_FALSE(game.popups->isModalShown());
}
