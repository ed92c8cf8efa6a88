#pragma once
#include "popups/BaseHelpView.h"

namespace view {

// Pages that belong together.
struct HelpTopic {
    enum Side : uint8_t { Left, Right };

    std::string title; // a text or "{Bundle.key}"
    std::vector<HelpPage> pages; // the title shows over the control of the first one
    Side direction = Left; // where the messages show
    double width = unset; // of the messages; unset: as the layout has it
};

// Explains a screen by topics: the player opens them by their titles, in any order, until he has seen enough.
class BaseHelp2View : public HelpOverlay {
public:
    BaseHelp2View(std::string viewLayoutUrl, std::vector<HelpTopic> topics, viewLayout::ViewLayout& callerLayout)
        : HelpOverlay(std::move(viewLayoutUrl), callerLayout)
        , _data(std::move(topics))
    {
    }
    const std::vector<HelpTopic>& data() const { return _data; }

private:
    const std::vector<HelpTopic> _data;
};

}
