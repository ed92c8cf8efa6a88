#pragma once
#include "popups/BaseHelpView.h"

namespace view {

// The help pages about one topic.
struct HelpTopic {
    enum Side : uint8_t { Left, Right };

    std::string title; // a text, or a reference like "{Bundle.key}"
    std::vector<HelpPage> pages; // the title is placed over the control of the first page
    Side direction = Left; // the side of the screen with the messages
    double width = unset; // of the messages; unset: as the layout has it
};

// Explains a screen by topics. The player opens them by their titles, in any order, until the help is closed.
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
