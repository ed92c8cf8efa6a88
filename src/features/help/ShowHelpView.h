#pragma once
#include "view/BaseDialog2View.h"

namespace view {

// Offers help to a new player. The callback opens it.
class ShowHelpView : public BaseDialog2View {
public:
    ShowHelpView(Callback<> callback, std::string title)
        : BaseDialog2View("showHelpLayout.json")
        , callback(std::move(callback))
        , title(std::move(title))
    {
    }
    Callback<> callback;
    std::string title;
};

}
