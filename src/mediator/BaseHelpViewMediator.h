#pragma once
#include "mediator/BaseViewMediator.h"
#include "mediator/HelpHole.h"

namespace display {
class TouchEvent;
}

namespace mediator {

class BaseHelpViewMediator : public ViewMediatorOf<view::BaseHelpView> {
    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override { showTutorial(false); }

    void next();
    void back();
    void exit();
    void showPage(); // its text
    void placePage(); // and where it points
    void controlTouched(const display::TouchEvent&);
    void turnBubble(bool toRight);
    void playHelper(bool plays) const; // whatever the explained screen moves for this page
    void showTutorial(bool);
    void click() const;

    std::vector<view::HelpPage> _pages;
    size_t _page = 0;
    bool _isTurnedRight = false;
    InjectOptional<sounds::ISoundManager> _sounds;
};

}
