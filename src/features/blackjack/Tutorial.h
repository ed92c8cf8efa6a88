#pragma once
#include "view/BaseView.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <set>

class Timeline;

namespace view {

class ViewLayerManager;

// An arrow above the control that the player should use next, with a short text beside it.
class TutorialView : public BaseView {
public:
    TutorialView();
    enum Side { Left, Right }; // where the text is, seen from the arrow
    void show(const display::DisplayObject& target, const std::string& text, Side); // once the layout has loaded
    void hide();

private:
    void layoutComplete() override;
    void pointAt(const display::DisplayObject& target);
    void bob(display::DisplayObject& arrow, double restY);
    void stopBobbing();

    Weak<display::DisplayObject> _target; // none: nothing is shown
    std::string _text;
    Side _side = Left;
    Ref<Timeline> _bobbing;
    double _restY = 0;
};

}

namespace model {

class ActionModel;
class LoginModel;
class TableModel;
class ZAZSlotsPlayerModel;

// Guides new players through their first hands. An arrow points to the action that the server recommends, and a text explains it.
// The tutorial ends after mostAdvice different texts.
class TutorialModel : public Scoped {
public:
    void activateTutorial();
    void deactivateTutorial();
    bool isNewBlackjackPlayer() const; // who may only press the button with the arrow

    void registerTutorialControl(std::string id, display::DisplayObject&); // "BET", "HIT" ...
    void unregisterAllTutorialControls() { _controls.clear(); }
    void recommend(const std::string& id); // ignored after the tutorial and for an empty id
    void showTutorialArrowOnControl(const std::string& id);
    void refreshCurrentTutorialArrow();
    void clearCurrentTutorialArrow();
    // The control's place on the stage, its width and height, the text, and whether that is on the right.
    Signal<Point, double, double, const std::string&, bool> onShowTutorialArrowSignal;
    Signal<> onHideTutorialArrowSignal;
    bool isCurrentTutorialArrowControl(const display::DisplayObject&) const;
    void blackjackDealt() { _hasBlackjack = true; } // explained with the player's next bet

protected:
    void postConstruct() override;

private:
    struct Advice {
        const char* key = nullptr; // of the text; none: no advice
        Value first = {}, second = {}; // values in the text
    };
    std::string createTooltip(const std::string& id);
    Advice adviceFor(const std::string& id) const;
    Advice adviceForBet() const;

    static constexpr size_t mostAdvice = 9;
    std::set<std::string> _given; // keys of the texts that this player has seen since the game started
    bool _hasBlackjack = false;
    std::string _current;
    std::map<std::string, Weak<display::DisplayObject>> _controls;
    Ref<view::TutorialView> _view;

    Inject<ActionModel> _actions;
    Inject<LoginModel> _login;
    Inject<TableModel> _table;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<view::ViewLayerManager> _layers;
};

}
