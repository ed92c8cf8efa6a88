#include "view/BaseDialog2View.h"
#include "base/Error.h"
#include "wiring/MediatorMap.h"

namespace view {

void BaseDialog2View::finishLayout()
{
    if (!_mediators->find(*this))
        report(std::make_exception_ptr(Error("The dialog " + viewName() + " has no mediator, so nothing closes it")), viewLayoutUrl());
    BaseView::finishLayout();
}

}
