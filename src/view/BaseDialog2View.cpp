#include "view/BaseDialog2View.h"
#include "base/Error.h"
#include "display/Painter.h"
#include "display/Stage.h"
#include "time/Tween.h"
#include "wiring/MediatorMap.h"

namespace view {

void BaseDialog2View::finishLayout()
{
    if (!_mediators->find(*this))
        report(std::make_exception_ptr(Error("The dialog " + viewName() + " has no mediator, so nothing closes it")),
            viewLayoutUrl());
    constexpr double smallest = 0.7, time = 0.3; // layouts that shade the screen themselves have shades of 150 %
    const bool wasLoaded = isLoaded();
    BaseView::finishLayout();
    if (wasLoaded || !isLoaded() || removed())
        return;
    Tween::number(smallest, 1, time, bind([this](double size) {
        _size = size;
        changed();
    }),
        {.ease = ease::backOut});
    _size = smallest;
}

void BaseDialog2View::paint(display::Painter& painter)
{
    if (_size != 1 && stage()) {
        const Size screen = stage()->size();
        painter.place({_size, 0, 0, _size, screen.width / 2 * (1 - _size), screen.height / 2 * (1 - _size)});
    }
    BaseView::paint(painter);
}

}
