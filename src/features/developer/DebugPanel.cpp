#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "core/FPSTracker.h"
#include "device/MemoryWatch.h"
#include "display/Display.h"
#include "doors/Store.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/EncryptedStorage.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseViewMediator.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataService.h"

namespace {

struct OverlayView : view::BaseView {
    explicit OverlayView(const char* layout)
        : BaseView(layout)
    {
        _showActivity = false;
    }
};

struct MobileDebugView : OverlayView {
    static constexpr const char* NAME = "MobileDebugView";
    MobileDebugView()
        : OverlayView("mobileDebugViewLayout.json")
    {
        setName(NAME);
    }
};

class MobileDebugViewMediator : public mediator::BaseViewMediator {
    static constexpr Size fixedSize{1024, 574};
    static constexpr int32_t testProduct = 1001;

    void registerListeners() override
    {
        addButtonListeners("toggleConsoleButton", [this] { (_console->consoleVisible ? *_hide : *_show).dispatch(); });
        addButtonListeners("reloadLayoutButton", [this] { _layouts->loadLayoutData(); });
        addButtonListeners("logoutButton", [this] { _logout->dispatch(); });
        addButtonListeners("eraseDataButton", [this] { _storage->clearAll(); });
        addButtonListeners("disposeContextButton", [this] {
            _display->stage().setSize(fixedSize);
            _display->setViewport(_display->viewport()); // tells all listeners the new size
        });
        addButtonListeners("testPurchaseButton", [this] {
            if (_store)
                _store->makePurchase(testProduct);
        });
    }

    Inject<display::Display> _display;
    Inject<model::ConsoleModel> _console;
    Inject<model::IEncryptedStorage> _storage;
    Inject<service::ILayoutDataService> _layouts;
    InjectOptional<service::IProductStoreService> _store;
    Inject<BaseSignal> _show{"ShowConsoleSignal"}, _hide{"HideConsoleSignal"}, _logout{"LogoutSignal"};
};

class DisplayMobileDebugCommand : public Command {
public:
    void execute()
    {
        if (auto* open = _layers->layerGetChildByName(view::Layer::OVERLAY, MobileDebugView::NAME))
            open->removeFromParent(true);
        else
            _layers->layerAddChild(view::Layer::OVERLAY, make<MobileDebugView>());
    }

private:
    Inject<view::ViewLayerManager> _layers;
};

// Shows the frame rate and the used memory.
struct StatsView : OverlayView {
    static constexpr const char* NAME = "StatsView";
    StatsView()
        : OverlayView("statsOverlayLayout.json")
    {
        setName(NAME);
    }
};

class StatsViewMediator : public mediator::BaseViewMediator {
    void registerListeners() override
    {
        listen(*_hide, [this] { view().removeFromParent(true); });
        every(1, &StatsViewMediator::show);
        show();
    }
    void show()
    {
        const double rate = _tracker->averageFps();
        setContextText("frames", (std::isfinite(rate) ? std::to_string(std::lround(rate)) : "?") + " FPS");
        setContextText("megabytes", std::to_string(device::MemoryWatch::heldMemory() >> 20) + " MB");
    }

    Inject<util::FPSTracker> _tracker;
    Inject<BaseSignal> _hide{"HideStatsSignal"};
};

class ShowStatsViewCommand : public Command {
public:
    void execute()
    {
        if (!_layers->layerGetChildByName(view::Layer::OVERLAY, StatsView::NAME))
            _layers->layerAddChild(view::Layer::OVERLAY, make<StatsView>());
    }

private:
    Inject<view::ViewLayerManager> _layers;
};

// "`" opens the console, Ctrl+Shift+D the debug panel, Ctrl+Shift+C the cheats.
class DeveloperKeys : public Scoped {
public:
    void start()
    {
        if (!std::exchange(_isStarted, true))
            listen(_display->stage(), display::EventType::KeyUp, &DeveloperKeys::keyUp);
    }

private:
    void keyUp(const display::KeyEvent& key)
    {
        const bool isShortcut = key.ctrl && key.shift;
        if (_console->consoleVisible || _player->enteringChatText)
            return;
        if (key.code == device::Key::Backquote && !key.shift && !key.ctrl && !key.alt)
            _showConsole->dispatch();
        else if (key.code == 'D' && isShortcut)
            _showPanel->dispatch();
        else if (key.code == 'C' && isShortcut)
            _popups->open("CheatsView", {.modal = false});
    }

    bool _isStarted = false;
    Inject<display::Display> _display;
    Inject<model::ConsoleModel> _console;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _showConsole{"ShowConsoleSignal"}, _showPanel{"ShowDebugPanelSignal"};
};

}

namespace features {

void installDebugPanel(Kernel& k)
{
    k.injector.singleton<BaseSignal>("HideStatsSignal");
    k.injector.singleton<DeveloperKeys>();
    k.mediators.map<MobileDebugView, MobileDebugViewMediator>();
    k.mediators.map<StatsView, StatsViewMediator>();
    k.commands.map<BaseSignal, DisplayMobileDebugCommand>("ShowDebugPanelSignal");
    k.commands.map<BaseSignal, ShowStatsViewCommand>("ShowStatsSignal");
    k.commands.map<BaseSignal, CallCommand<&DeveloperKeys::start>>("GameInteractiveSignal");
}

}
