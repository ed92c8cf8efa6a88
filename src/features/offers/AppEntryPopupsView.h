#pragma once
#include "view/BaseView.h"

namespace view {

// An invisible view. While it exists, the player is greeted with offers, one after the other.
class AppEntryPopupsView : public BaseView {
public:
    static constexpr const char* NAME = "AppEntryPopupsView";
    AppEntryPopupsView()
        : BaseView("appEntryPopupView.json")
    {
        setName(NAME);
    }
};

}
