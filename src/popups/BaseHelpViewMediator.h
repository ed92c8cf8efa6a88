#pragma once
#include "popups/HelpOverlayMediator.h"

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

    std::vector<view::HelpPage> _pages;
    bool _isTurnedRight = false;
};

}
