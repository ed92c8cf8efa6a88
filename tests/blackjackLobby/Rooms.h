#pragma once
#include "blackjack/TableView.h"
#include "blackjackLobby/BlackjackLobbyModel.h"
#include "blackjackLobby/Tickets.h"
#include "device/Input.h"
#include "device/Window.h"
#include "display/Container.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Blackjack.h"
#include "games/IMasterControlProgram.h"
#include "kit/TextInput.h"
#include "lobby/LobbyButton2.h"
#include "lobby/LobbyGridView2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "support/game/Application.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// The whole game with blackjack alone.
struct Rooms : Application {
    explicit Rooms(std::vector<std::string> games = {"blackjack"}, device::Screen screen = {})
        : Application(nullptr, InProcess, {.screen = screen, .games = std::move(games)})
    {
        open();
        seconds(3);
        logIn(*this);
        seconds(6);
    }

    template <class V> V* shown(display::Container* in = nullptr)
    {
        if (!in)
            in = &get<view::ViewLayerManager>().layer(view::Layer::GAME);
        for (int i = in->numChildren() - 1; i >= 0; --i) {
            auto* child = dynamic_cast<display::Container*>(in->childAt(i));
            if (V* found = dynamic_cast<V*>(child); found && found->isLoaded())
                return found;
            if (V* found = child ? shown<V>(child) : nullptr)
                return found;
        }
        return nullptr;
    }
    ui::controls::LobbyButton2* tile(int index)
    {
        auto* lobby = shown<view::LobbyGridView2>();
        return lobby ? lobby->getFromGroup<ui::controls::LobbyButton2>("lobbyButton", index) : nullptr;
    }
    std::string tiles() // all tiles: "BlackjackTutorial, LampRoom (locked)"
    {
        std::string all;
        for (int i = 0; tile(i) && tile(i)->data(); ++i)
            all += (i ? ", " : "") + tile(i)->data()->theme() + (tile(i)->data()->locked ? " (locked)" : "");
        return all;
    }
    void tap(const display::DisplayObject& control)
    {
        hand.tap(&control);
        seconds(0.5);
    }
    display::DisplayObject* find(const char* control, const char* layer = view::Layer::HUD) // a control of any view on this layer
    {
        display::Container& views = get<view::ViewLayerManager>().layer(layer);
        for (int i = 0; i < views.numChildren(); ++i) {
            auto* view = dynamic_cast<view::BaseView*>(views.childAt(i));
            if (auto* found = view ? view->getControl(control, true) : nullptr)
                return found;
        }
        return nullptr;
    }
    model::ITableModel& table() { return get<model::ITableModel>(); }
    const std::string& state() { return get<model::IMasterControlProgram>().currentState(); }
};
