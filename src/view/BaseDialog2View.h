#pragma once
#include "view/BaseView.h"

class MediatorMap;

namespace view {

// A dialog. Its mediator is a BaseDialog2ViewMediator, and the PopupManager shows it. See offerDialog.h.
class BaseDialog2View : public BaseView {
public:
    using BaseView::BaseView;

protected:
    void finishLayout() override;

private:
    Inject<MediatorMap> _mediators;
};

}
