#include "accounts/MobileLoginView2.h"
#include "doors/Accounts.h"
#include "view/ViewLayerManager.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    if (walk.isIn()) {
        walk.may("logs out", [&] { walk.signal("LogoutSignal").dispatch(); });
        walk.may("session ends", [&] {
            walk.casino().plan().mishap({.path = "common/playerData", .status = 401});
            walk.get<service::IPlayerService>().updatePlayerData();
        });
    } else if (auto* screen = walk.find<view::MobileLoginView2>(view::Layer::GAME))
        walk.may("logs in", [&walk, screen] { walk.pressButton(*screen, "guestLoginButton"); });
});
