#pragma once
#include "view/BaseView.h"

namespace view {

// One step of the help: a text about one control.
struct HelpPage {
    std::string message; // key in the bundle "Help"
    std::string controlId; // id in the explained layout; "mapButton[0]" is a control of a group
    bool showInvisible = true; // false: the step is skipped while the control is invisible
    bool controlClick = false; // a tap on the control closes the help

    HelpPage(std::string message, std::string controlId)
        : message(std::move(message))
        , controlId(std::move(controlId))
    {
    }
    explicit HelpPage(const Value&); // from an entry of a layout's "help"
};

// Base of the views that explain a screen: they darken everything except one control. Add it above the explained screen; it
// removes itself when the player closes it.
class HelpOverlay : public BaseView {
public:
    HelpOverlay(std::string viewLayoutUrl, viewLayout::ViewLayout& callerLayout);

    viewLayout::ViewLayout* callerLayout() const { return _callerLayout.get(); }
    bool showButtons = true; // buttons for the next and the previous page
    bool overHUD = false; // the help lies above the bar at the top of the screen, so its text may cover the bar
    BaseSignal closeSignal{"BaseHelpView_closeSignal"}; // dispatched when the player closes the help

private:
    const Weak<viewLayout::ViewLayout> _callerLayout;
};

// Explains one control after the other.
class BaseHelpView : public HelpOverlay {
public:
    BaseHelpView(std::string viewLayoutUrl, std::vector<HelpPage> pages, viewLayout::ViewLayout& callerLayout);
    const std::vector<HelpPage>& data() const { return _data; }

private:
    const std::vector<HelpPage> _data;
};

}
