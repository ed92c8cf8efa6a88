#pragma once
#include "doors/Celebrations.h"
#include "popups/BaseHelpView.h"
#include "popups/HelpHole.h"
#include "view/BaseViewMediator.h"
#include <span>

namespace mediator {

// Shows the pages of a help overlay. While one is open, nothing else appears on the screen by itself.
class HelpOverlayMediator : public BaseViewMediator {
public:
    view::HelpOverlay& view() const { return static_cast<view::HelpOverlay&>(BaseViewMediator::view()); }

protected:
    void viewLoaded() override;
    void registerListeners() override; // only for buttons that the layout has
    void layoutComplete() override;
    void onRemoveFromStage() override { showTutorial(false); }

    virtual std::span<const view::HelpPage> pages() const = 0; // the current pages
    // id of an animated control in the explained layout that plays during this page; it may be missing
    virtual std::string helper() const = 0;
    virtual void say(const std::string& message) = 0;
    virtual void pointAt(const view::HelpPage&, display::DisplayObject& control) = 0;
    virtual void pagesRead() = 0;

    size_t page() const { return _page; }
    void showPage(size_t);
    void playHelper(bool plays) const;
    void exit();

    bool isWanted(const view::HelpPage&) const;
    display::DisplayObject* controlOf(const view::HelpPage&) const; // null if the screen has no such control
    void setNextText(const char* text) const; // without translation

private:
    void turn(int by);
    void showTutorial(bool);

    size_t _page = 0;
    view::Stage _stage;
    Inject<view::ICelebrations> _celebrations;
};

}
