#pragma once
#include "doors/Celebrations.h"
#include "popups/BaseHelpView.h"
#include "popups/HelpHole.h"
#include "view/BaseViewMediator.h"
#include <span>

namespace mediator {

// Leads through the pages of help. While an overlay is open, the game opens no other.
class HelpOverlayMediator : public BaseViewMediator {
public:
    view::HelpOverlay& view() const { return static_cast<view::HelpOverlay&>(BaseViewMediator::view()); }

protected:
    void viewLoaded() override;
    void registerListeners() override; // to whichever of its buttons the layout has
    void layoutComplete() override;
    void onRemoveFromStage() override { showTutorial(false); }

    virtual std::span<const view::HelpPage> pages() const = 0; // that the buttons turn now
    virtual std::string helper() const = 0; // what the explained screen moves for this page, if it has that
    virtual void say(const std::string& message) = 0;
    virtual void pointAt(const view::HelpPage&, display::DisplayObject& control) = 0;
    virtual void pagesRead() = 0;

    size_t page() const { return _page; }
    void showPage(size_t);
    void playHelper(bool plays) const;
    void exit();

    bool isWanted(const view::HelpPage&) const;
    display::DisplayObject* controlOf(const view::HelpPage&) const; // none that the screen lacks
    void setNextText(const char* text) const; // as it is

private:
    void turn(int by);
    void showTutorial(bool);

    size_t _page = 0;
    view::Stage _stage;
    Inject<view::ICelebrations> _celebrations;
    InjectOptional<sounds::ISoundManager> _sounds;
};

}
