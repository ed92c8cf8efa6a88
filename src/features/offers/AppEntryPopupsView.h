#pragma once
#include "view/BaseView.h"

namespace view {

// Shows nothing. While it is there, offers greet the player one after the other.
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
