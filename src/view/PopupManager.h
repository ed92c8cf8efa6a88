#pragma once
#include "sounds/ISoundManager.h"
#include "view/OfferedViews.h"
#include "view/ViewLayerManager.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <list>

namespace model {
struct IsInteractive;
}

namespace view {

class BaseView;

struct PopupSettings {
    bool modal = true; // darkens everything below; queueable popups wait until it closes
    bool queueable = true; // waits while a modal popup is open
    bool persist = false; // clearAllPopups() closes it only with force
    bool once = false; // open() does nothing while a dialog of the same name is shown or queued
};

// Shows all dialogs, on the layer "popup". To close a popup, remove it from the display tree.
class PopupManager : public Scoped {
public:
    using Popup = Ref<display::DisplayObject>;
    void addPopup(Popup, const PopupSettings& = {});
    // Opens a dialog by the name under which a feature has registered it: open("HelpView"), or with arguments:
    // open<MakePurchaseView>("PurchaseCompleteView", {}, 500, "chips").
    template <class Make = MakeView, class... A>
    void open(std::string_view dialog, const PopupSettings& settings = {}, A&&... arguments)
    {
        if (settings.once && isOpen(dialog))
            return;
        if (Popup popup = makeOffered<Make>(*_injector, dialog, std::forward<A>(arguments)...))
            add({popup, settings, std::string(dialog)});
    }
    bool isOpen(std::string_view dialog) const; // also true while it waits in the queue
    BaseView* find(std::string_view dialog) const; // null if it isn't shown
    void withdraw(std::string_view dialog); // if it still waits in the queue
    void processNextPopup(); // shows the first popup of the queue, unless a modal one is open
    void clearAllPopups(bool force = false);

    bool isModalShown() const { return !_overlays.empty(); }
    bool isOnTop(const display::DisplayObject& popup) const { return !_shown.empty() && _shown.back().popup.get() == &popup; }
    template <class T> T* getPopupByClass() const { return findIn<T>(_shown); }
    template <class T> bool isPopupShown() const { return getPopupByClass<T>(); }
    template <class T> bool isPopupQueued() const { return findIn<T>(_queue); }

    BaseSignal onShowModalPopup{"PopupManager_onShowModalPopup"}, onHideModalPopup{"PopupManager_onHideModalPopup"};

private:
    struct PopupData {
        Popup popup;
        PopupSettings settings;
        std::string name = {}; // the argument of open()
    };
    using List = std::list<PopupData>;

    template <class T> static T* findIn(const List& list)
    {
        for (const PopupData& each : list) {
            if (T* found = dynamic_cast<T*>(each.popup.get()))
                return found;
        }
        return nullptr;
    }
    void add(PopupData);
    void show(PopupData);
    void removed(display::DisplayObject& popup);
    void removeOverlay();
    void playSound(const char* id);

    List _queue, _shown;
    std::vector<Popup> _overlays;
    bool _isClearedByForce = false;

    Inject<Injector> _injector;
    Inject<ViewLayerManager> _layers;
    Inject<model::IsInteractive> _isInteractive;
    Inject<BaseSignal> _popupClosed{"PopupClosedSignal"};
    Inject<sounds::ISoundManager> _sounds;

    Call _hasCleared; // pending for the rest of a frame in which an overlay has gone
};

}
