#include "help/BrowserView.h"
#include "device/PageView.h"
#include "display/Display.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace view {

void BrowserView::addedToStage()
{
    _page = _injector->make<device::PageView>();
}

void BrowserView::layoutComplete()
{
    place();
    auto placeSoon = [this] { later(0, &BrowserView::place); };
    listen(*stage(), display::EventType::Resize, placeSoon);
    listen(_popups->onShowModalPopup, placeSoon);
    listen(*_popupClosed, placeSoon);
    if (!_url.empty())
        _page->load(_url);
}

// The page is drawn by the device, so its area is in pixels of the window. It would also cover a message that comes meanwhile.
void BrowserView::place()
{
    if (!_popups->isOnTop(*this))
        return _page->setArea({});
    const auto* bar = getControl("headerBarImage");
    const Rect& game = _display->viewport();
    const double top = bar ? bar->height() / stage()->size().height * game.height : 0;
    _page->setArea({game.x, game.y + top, game.width, game.height - top});
}

void BrowserView::removeFromStage()
{
    std::exchange(_page, nullptr)->dispose();
}

}
