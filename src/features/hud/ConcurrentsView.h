#pragma once
#include "view/BaseView.h"

namespace view {

// The list of friends and players who are online. The HUD slides it in.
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
