#pragma once
#include "view/BaseView.h"

namespace view {

// A dialog. Its mediator is a BaseDialog2ViewMediator, and the PopupManager shows it.
class BaseDialog2View : public BaseView {
public:
    using BaseView::BaseView;
};

}
