#pragma once
#include "view/BaseView.h"

namespace view {

// What the player learns about one control.
struct HelpPage {
    std::string message; // its key in the bundle "Help"
    std::string controlId; // in the layout that is explained; "mapButton[0]" is one of a group
    bool showInvisible = true; // false: left out when nobody sees the control
    bool controlClick = false; // a tap on the control ends the help

    HelpPage(std::string message, std::string controlId)
        : message(std::move(message))
        , controlId(std::move(controlId))
    {
    }
    explicit HelpPage(const Value&); // an entry of a layout's "help"
};

// The base of all that explains a screen by pointing at its controls: everything else lies in the shade. It belongs above that
// screen, and removes itself at the end.
class HelpOverlay : public BaseView {
public:
    HelpOverlay(std::string viewLayoutUrl, viewLayout::ViewLayout& callerLayout);

    viewLayout::ViewLayout* callerLayout() const { return _callerLayout.get(); }
    bool showButtons = true; // to the next page and back
    bool overHUD = false; // it lies there
    BaseSignal closeSignal{"BaseHelpView_closeSignal"}; // the player has left it

private:
    const Weak<viewLayout::ViewLayout> _callerLayout;
};

// One control after the other.
class BaseHelpView : public HelpOverlay {
public:
    BaseHelpView(std::string viewLayoutUrl, std::vector<HelpPage> pages, viewLayout::ViewLayout& callerLayout);
    const std::vector<HelpPage>& data() const { return _data; }

private:
    const std::vector<HelpPage> _data;
};

}
