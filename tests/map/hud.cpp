#include "MapScreen.h"
#include "model/ZAZSlotsPlayerModel.h"

TEST(HUD, ShowsBalancesAndLevel)
{
    MapScreen game;
    game.enter();
    ASSERT_TRUE(game.hud->isLoaded());
    game.keepPicture("hud");
    game.tap(game.hud->getControl("menuBtn"));
    game.seconds(1);
    game.keepPicture("hud-menu");
    game.tap(game.hud->getControl("playerBtn"));
    game.seconds(1);
    game.keepPicture("hud-players");
}
