#pragma once
#include "device/Forward.h"
#include "view/BaseView.h"

class Injector;

namespace display {
class Display;
}

namespace view {

class PopupManager;

// Shows a web page within the game, below a bar with a close button.
class BrowserView : public BaseView {
public:
    explicit BrowserView(std::string url)
        : BaseView("BrowserViewLayout.json")
        , _url(std::move(url))
    {
    }

private:
    void addedToStage() override;
    void layoutComplete() override;
    void removeFromStage() override;
    void place();

    const std::string _url;
    Ref<device::PageView> _page;
    Inject<Injector> _injector;
    Inject<display::Display> _display;
    Inject<PopupManager> _popups;
    Inject<BaseSignal> _popupClosed{"PopupClosedSignal"};
};

}
