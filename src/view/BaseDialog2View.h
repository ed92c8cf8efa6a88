#pragma once
#include "view/BaseView.h"

class MediatorMap;

namespace view {

// A dialog. Its mediator is a BaseDialog2ViewMediator, and the PopupManager shows it. See offerDialog.h.
class BaseDialog2View : public BaseView {
public:
    using BaseView::BaseView;
    void paint(display::Painter&) override;

protected:
    void finishLayout() override;

private:
    double _size = 1; // scale during the opening animation; only affects painting
    Inject<MediatorMap> _mediators;
};

}
