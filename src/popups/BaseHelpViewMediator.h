#pragma once
#include "popups/HelpOverlayMediator.h"
#include <map>

namespace display {
class TouchEvent;
}

namespace mediator {

class BaseHelpViewMediator : public HelpOverlayMediator {
public:
    view::BaseHelpView& view() const { return static_cast<view::BaseHelpView&>(BaseViewMediator::view()); }

private:
    void viewLoaded() override;
    void layoutComplete() override;

    std::span<const view::HelpPage> pages() const override { return _pages; }
    std::string helper() const override { return "helper" + std::to_string(page()); }
    void say(const std::string& message) override;
    void pointAt(const view::HelpPage&, display::DisplayObject& control) override;
    void pagesRead() override { exit(); }
    void controlTouched(const display::TouchEvent&);
    void turnBubble(bool toRight);
    void placeSpeaker(const display::DisplayObject* besideBubble); // null: below it

    std::vector<view::HelpPage> _pages;
    std::map<const display::DisplayObject*, Point> _homes; // of the speakers, below the bubble
    bool _isTurnedRight = false;
};

}
