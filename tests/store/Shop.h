#pragma once
#include "data/Json.h"
#include "device/Input.h"
#include "display/Stage.h"
#include "map/LobbyMapSlotsView.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "server/LoginModel.h"
#include "slots/template/SlotsTemplateView.h"
#include "support/game/Application.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

constexpr double chipsAtStart = 20'000, chipsOfPackage = 120'000;

// The whole game, with a player on the map.
struct Shop : Application {
    explicit Shop(const TestHome* device = nullptr, house::Casino* casino = nullptr, const char* plan = "{}",
        device::StartOptions given = {})
        : Application(device, InProcess, std::move(given))
    {
        if (casino)
            playAt(*casino);
        this->casino().plan().read(json::read(plan));
        open();
        waitFor([this] { return injector.find<model::LoginModel>(); }, 60); // on a busy machine the start takes more frames
        seconds(3);
        if (get<model::LoginModel>().userId.empty())
            logIn(*this);
        seconds(4);
    }
    void closeTour() // the map's tutorial
    {
        auto* map = find<view::LobbyMapSlotsView>();
        for (int i = map ? map->numChildren() : 0; i-- > 0;) {
            if (auto* tour = dynamic_cast<view::BaseHelpView*>(map->childAt(i)))
                tour->removeFromParent(true);
        }
        seconds(1);
    }
    static void tap(display::DisplayObject* button) { button->dispatch(display::EventType::Triggered); }

    double chips() { return player().chips; }
    double chipsAtHouse() { return guest().chips; }

    view::SlotsTemplateView* machine() { return find<view::SlotsTemplateView>(); }
    std::string state() { return machine() ? machine()->getContextValue("CURRENT_STATE").toText() : ""; }
    void sitDown()
    {
        auto* map = find<view::LobbyMapSlotsView>();
        ASSERT_TRUE(map);
        tap(map->getControlFromGroup("mapButton", 0));
        ASSERT_TRUE(waitFor([&] { return state() == "idle"; }, 90)) << state();
    }
    void spin(const Value& wish)
    {
        casino().plan().read(Value::map({{"spins", Value::list({wish})}}));
        tap(machine()->getButton("spinButton"));
    }
};
