#include "accounts/MobileLoginView2.h"
#include "device/Script.h"
#include "doors/Sharing.h"
#include "friends/MFSDialogView.h"
#include "ui/controls/ZAZList.h"
#include "view/PopupManager.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    auto& popups = walk.get<view::PopupManager>();
    if (auto* screen = walk.find<view::MobileLoginView2>(view::Layer::GAME); screen && !walk.isIn())
        walk.may("logs in with the network", [&walk, screen] { // no other login may happen meanwhile
            walk.casino().plan().clearMishaps();
            walk.get<device::Script>().raise("network.back");
            walk.get<device::Script>().once("social.login", Value::map({{"answer", "success"}, {"person", "700100"}}));
            walk.pressButton(*screen, "mainFacebookButton");
            walk.waitFor([&] { return walk.isIn(); }, 60);
        });
    if (walk.isInLobby())
        walk.may("looks at friends", [&] { popups.open("GenericView"); });
    if (auto* friends = popups.find("GenericView"))
        walk.may(
            "writes to friends", [&walk, friends] { walk.pressButton(*friends, walk.pick(2) ? "giftButton" : "inviteButton"); });
    if (auto* selector = popups.find("MFSDialogView")) {
        walk.may("chooses a friend", [&walk, selector] {
            if (auto* list = selector->getList("friendList", true); list && list->rowFor(0))
                list->rowFor(0)->setSelected(true);
        });
        walk.may("sends it", [&walk, selector] {
            if (walk.pick(2))
                walk.get<device::Script>().once("social.request", Value::map({{"answer", "never"}}));
            walk.pressButton(*selector, "sendButton");
        });
    }
    auto& viral = walk.get<service::IViralService>();
    if (walk.isIn() && !viral.requests().empty())
        walk.may("takes the letters", [&] { viral.acceptRequests(viral.requests()); });
});
