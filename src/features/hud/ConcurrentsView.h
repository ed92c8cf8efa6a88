#pragma once
#include "view/BaseView.h"

namespace view {

// Who else plays now. The HUD slides it out.
class ConcurrentsView : public BaseView {
public:
    ConcurrentsView()
        : BaseView("concurrentsViewLayout.json")
    {
        _showActivity = false;
    }
    static void describe(Describe<ConcurrentsView>&);
};

}
