#include "view/PopupManager.h"
#include "base/Error.h"
#include "display/Quad.h"
#include "display/Stage.h"
#include "server/IsInteractive.h"
#include "time/Tween.h"
#include "view/BaseView.h"

namespace view {

using display::EventType;

void PopupManager::playSound(const char* id)
{
    if (!_isInteractive->isCovered())
        _sounds->playSoundFromList(id);
}

void PopupManager::addPopup(Popup popup, const PopupSettings& settings)
{
    add({std::move(popup), settings});
}

bool PopupManager::isOpen(std::string_view dialog) const
{
    auto isIn = [&](const List& list) { return std::ranges::find(list, dialog, &PopupData::name) != list.end(); };
    return isIn(_shown) || isIn(_queue);
}

BaseView* PopupManager::find(std::string_view dialog) const
{
    const auto found = std::ranges::find(_shown, dialog, &PopupData::name);
    return found == _shown.end() ? nullptr : dynamic_cast<BaseView*>(found->popup.get());
}

void reportMissingView(std::string_view name)
{
    report(std::make_exception_ptr(Error("Nobody offers the view \"" + std::string(name) + "\"")), "opening a view");
}

void PopupManager::add(PopupData data)
{
    // Listeners to the end of a popup may open another one. While all popups are cleared by force, it is queued, because the
    // queue is cleared at the end.
    if (_isClearedByForce || (data.settings.queueable && isModalShown()))
        _queue.push_back(std::move(data));
    else
        show(std::move(data));
}

void PopupManager::show(PopupData data)
{
    const Popup popup = data.popup;
    display::Container& layer = _layers->layer(Layer::POPUP);
    playSound("UI_Global_Window_Open_Default");
    // Add it to the list first: if its layout can't be loaded, the popup is removed immediately.
    const bool isModal = data.settings.modal;
    _shown.push_back(std::move(data));
    listenOnce(*popup, EventType::RemovedFromStage, [this, popup = popup.get()] { removed(*popup); });
    if (isModal) {
        const Size size = layer.stage() ? layer.stage()->size() : Size();
        auto overlay = make<display::Quad>(size.width, size.height, 0x000000);
        overlay->setAlpha(0.6);
        layer.addChild(overlay);
        if (!_hasCleared.isPending()) // otherwise the screen would flash up between two popups
            Tween::from(*overlay, 0.15, {{"alpha", 0}});
        _overlays.push_back(overlay);
        onShowModalPopup.dispatch();
    }
    if (!layer.contains(*popup))
        layer.addChild(popup);
    if (!popup->stage()) // a listener has removed it, or it was disposed before
        removed(*popup);
}

void PopupManager::removeOverlay()
{
    if (_overlays.empty())
        return;
    const Popup overlay = _overlays.back();
    _overlays.pop_back();
    overlay->removeFromParent(true);
    _hasCleared = later(0, [] {});
}

void PopupManager::removed(display::DisplayObject& popup)
{
    const auto data = std::ranges::find(_shown, &popup, [](const PopupData& each) { return each.popup.get(); });
    if (data == _shown.end())
        return;
    const PopupData gone = std::move(*data);
    _shown.erase(data);
    if (gone.settings.modal) {
        removeOverlay();
        onHideModalPopup.dispatch();
        playSound("UI_Global_Window_Close_Default");
        _popupClosed->dispatch();
    } else {
        _popupClosed->dispatch();
        playSound("UI_Global_Window_Close_Default");
    }
    processNextPopup();
}

void PopupManager::withdraw(std::string_view dialog)
{
    std::erase_if(_queue, [&](const PopupData& each) { return each.name == dialog; });
}

void PopupManager::processNextPopup()
{
    if (_queue.empty() || isModalShown() || _isClearedByForce)
        return;
    PopupData next = std::move(_queue.front());
    _queue.pop_front();
    show(std::move(next));
}

void PopupManager::clearAllPopups(bool force)
{
    struct Clearing {
        Clearing(bool& flag, bool value)
            : flag(flag)
            , before(std::exchange(flag, value))
        {
        }
        ~Clearing() { flag = before; }
        bool& flag;
        const bool before;
    } clearing(_isClearedByForce, _isClearedByForce || force);

    std::erase_if(_queue, [&](const PopupData& each) { return force || !each.settings.persist; });
    for (const PopupData& each : List(_shown)) {
        if (force || !each.settings.persist)
            each.popup->removeFromParent(true);
    }
    if (force) {
        while (isModalShown())
            removeOverlay();
        _queue.clear();
    }
}

}
