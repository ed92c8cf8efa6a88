#pragma once
#include "device/Script.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "records/FriendRequests.h"
#include "server/LoginModel.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

// Robin Harbour, a player of the social network with twelve friends, four of whom don't play yet.
struct AmongFriends : Application {
    explicit AmongFriends(device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen})
    {
        open();
        waitFor([&] { return injector.has<model::LoginModel>(); });
        get<model::LoginModel>().continuesWithNetwork = true;
        answer("social.login", "success");
        EXPECT_TRUE(waitFor([&] { return player().friends().size() >= 11; }, 20));
        seconds(5);
    }
    void answer(const char* act, const char* outcome)
    {
        get<device::Script>().once(act, Value::map({{"answer", outcome}, {"person", "700100"}}));
    }
    dataModel::PlayerSummary& person(const char* id) { return *player().getFriendByNetworkId(id); }

    void press(view::BaseView& dialog, const char* button)
    {
        ASSERT_TRUE(dialog.getButton(button)) << button;
        dialog.getButton(button)->dispatch(display::EventType::Triggered);
        seconds(1);
    }
    std::string text(const view::BaseView& dialog, const char* label) { return dialog.getLocLabel(label)->plainText(); }
    // The friends in the list of a selector; selected ones have a "+".
    static std::string shown(const view::BaseView& dialog)
    {
        std::string names;
        const auto& source = dialog.getList("friendList")->dataProvider();
        for (int i = 0; i < source->length(); ++i) {
            const auto item = source->at(i).as<ui::listItem::MultiSelectListItem>();
            names += item->data.as<dataModel::PlayerSummary>()->firstName() + (item->selected ? "+ " : " ");
        }
        return names;
    }
};
