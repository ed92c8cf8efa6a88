#include "MapScreen.h"
#include "doors/Tournaments.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/PlayerSettingsData.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace {

int countHelp(display::Container& map)
{
    int count = 0;
    for (int i = 0; i < map.numChildren(); ++i)
        count += bool(dynamic_cast<view::BaseHelpView*>(map.childAt(i)));
    return count;
}

}

TEST(Map, IsExplainedOnce)
{
    MapScreen game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    player.settings = make<dataModel::PlayerSettingsData>();
    game.enter();
    EXPECT_EQ(countHelp(*game.map), 1);
    EXPECT_TRUE(player.hasSeenHelp("SlotsMap"));
    EXPECT_TRUE(player.showingTutorial);
    for (int i = 0; i < game.map->numChildren(); ++i) {
        if (auto* help = dynamic_cast<view::BaseHelpView*>(game.map->childAt(i))) {
            for (int page = 0; page < 6; ++page) {
                if (page == 3) { // the player does what the help says, and sails on
                    const Point arrow = Hand::pixel(*game.map->getControl("scrollRightButtonContainer"));
                    game.hand.press(arrow);
                    game.seconds(0.5);
                    game.hand.release(arrow);
                    EXPECT_LT(game.at("mapMidground"), -100);
                }
                help->getButton("nextButton")->dispatch(display::EventType::Triggered);
                game.seconds(0.5);
                EXPECT_TRUE(page != 3 || game.at("mapMidground") == 0) << "the next page is about the first harbour";
            }
            break;
        }
    }
    game.seconds(1);
    EXPECT_EQ(countHelp(*game.map), 0) << "six pages";
    EXPECT_FALSE(player.showingTutorial);
    game.map->removeFromParent(true);
    game.enter();
    EXPECT_EQ(countHelp(*game.map), 0);
}

TEST(Map, OpensOneCompanyAtATime)
{
    MapScreen game;
    game.enter();
    auto isOpen = [&](int item) {
        return game.map->getFromGroup<display::Container>("socialContainer", item)->childByName("friendSlot0")->scaleX() > 0.9;
    };
    auto tap = [&](int item) {
        game.map->getControlFromGroup("socialButton", item)->dispatch(display::EventType::Triggered);
        game.seconds(0.6);
    };
    tap(0);
    EXPECT_TRUE(isOpen(0));
    tap(1);
    tap(2);
    EXPECT_FALSE(isOpen(0));
    EXPECT_FALSE(isOpen(1));
    EXPECT_TRUE(isOpen(2));
    tap(2);
    EXPECT_FALSE(isOpen(2));
}

TEST(Map, LeadsToTournamentsFromTheSixthLevelOn)
{
    MapScreen game;
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    auto isShown = [&] {
        game.enter();
        const bool shown = game.map->getControl("tournamentButtonHolder")->visible();
        game.map->removeFromParent(true);
        return shown;
    };
    while (player.level() < 6)
        player.setXp(player.xp() + 50);
    EXPECT_FALSE(isShown()) << "nobody holds any";
    game.injector.value(view::MakeTournamentBuyInView(
                            [](const std::string&) -> Ref<display::DisplayObject> { return make<display::Container>(); }),
        "TournamentBuyInDialogView");
    EXPECT_TRUE(isShown());

    game.enter();
    const auto* tickets = game.map->getControl("tournamentTickets");
    EXPECT_FALSE(tickets->visible());
    player.setTournamentEntryTokens(1); // a present from the inbox, which opens over the map
    EXPECT_TRUE(tickets->visible());
    player.setTournamentEntryTokens(0);
    EXPECT_FALSE(tickets->visible());
}
