#pragma once
#include "help/BaseHelp2View.h"
#include "popups/HelpOverlayMediator.h"

namespace mediator {

class BaseHelp2ViewMediator : public HelpOverlayMediator {
public:
    view::BaseHelp2View& view() const { return static_cast<view::BaseHelp2View&>(BaseViewMediator::view()); }

private:
    void viewLoaded() override;
    void layoutComplete() override;

    void addTitle(size_t topic);
    void open(size_t topic);
    void spreadMessages(const view::HelpTopic&);
    void pagesRead() override; // returns to the titles

    std::span<const view::HelpPage> pages() const override;
    std::string helper() const override;
    void say(const std::string& message) override;
    void pointAt(const view::HelpPage&, display::DisplayObject& control) override;
    void play(const char* animation) const;

    std::vector<view::HelpTopic> _topics;
    std::optional<size_t> _open; // unset: the titles are shown
    const char* _entrance = ""; // the animation that shows the next page
    double _shift = 0; // horizontal shift of the messages on the right side
};

}
