#pragma once
#include "support/TestScreen.h"
#include "support/game/Start.h"
#include "support/game/TestGame.h"
#include "view/PopupManager.h"

// The game with its own layouts, art and texts on a tablet, and the house that it plays in.
struct Shown : TestScreen {
    Shown();
    void start(); // specs, texts and barriers are there, and the way in begins

    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    int count(std::string_view signal); // dispatches since this was first asked
    template <class V> V* find(const char* layer = view::Layer::GAME) // on top of a layer
    {
        display::Container& shown = get<view::ViewLayerManager>().layer(layer);
        return dynamic_cast<V*>(shown.childAt(shown.numChildren() - 1));
    }
    void tap(display::DisplayObject* object) { hand.tap(object); }
    void keepPicture(const char* name); // in the folder SCREENS, to look at

    house::Casino casino;
    view::PopupManager* popups;
    Scope scope;

private:
    std::map<std::string, int, std::less<>> _counts;
    std::optional<Start> _start;
};
