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
    void pagesRead() override; // back to the titles

    std::span<const view::HelpPage> pages() const override;
    std::string helper() const override;
    void say(const std::string& message) override;
    void pointAt(const view::HelpPage&, display::DisplayObject& control) override;
    void play(const char* animation) const;
    void show(const char* control, bool isShown) const;

    std::vector<view::HelpTopic> _topics;
    std::optional<size_t> _open; // none: the titles show
    const char* _entrance = ""; // how the next page comes in
    double _shift = 0; // of the messages on the right
};

}
