#pragma once
#include "app/VIVizedoRer.h"
#include "support/Hand.h"
#include "support/game/Start.h"
#include "support/game/TestGame.h"
#include "view/ViewLayerManager.h"

// The whole game as a player starts it, in a window that nobody sees.
class Application : public TestGame {
public:
    explicit Application(const TestHome* device = nullptr, Line = InProcess, device::StartOptions = {});
    ~Application();

    void open(); // up to its first picture
    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    BaseSignal& signal(std::string_view name) { return get<BaseSignal>(name); }

    template <class V> V* find(const char* layer = view::Layer::GAME) // the topmost loaded view of this class
    {
        const display::Container& views = get<view::ViewLayerManager>().layer(layer);
        for (int i = views.numChildren(); i-- > 0;) {
            if (auto* view = dynamic_cast<V*>(views.childAt(i)); view && view->isLoaded())
                return view;
        }
        return nullptr;
    }

    // Which of these are dispatched, in their order, from now on. Before the game is open they are heard first of all.
    void watch(std::vector<const char*> signals);
    std::vector<std::string> takeHeard() { return std::exchange(_heard, {}); }
    std::vector<std::string> takeAlerts(); // titles of the system's messages since the last time
    void press(int button); // of the one that is shown

    std::string splashText(std::string_view name); // "loadingText", "barrierText"; empty when there is no splash screen
    void keepPicture(const char* name); // in the folder SCREENS, to look at

private:
    DrawingPause _pause; // only pictures that are kept are drawn
    Ref<app::VIVizedoRer> _application;
    std::vector<std::string> _heard;
    size_t _takenActs = 0;
    Scope _scope;
};
