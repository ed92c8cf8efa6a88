#pragma once
#include "view/BaseView.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <set>

class Timeline;

namespace view {

class ViewLayerManager;

// An arrow over whatever the player should use next, with a few words beside it.
class TutorialView : public BaseView {
public:
    TutorialView();
    enum Side { Left, Right }; // of the arrow
    void show(const display::DisplayObject& target, const std::string& text, Side); // as soon as it can
    void hide();

private:
    void layoutComplete() override;
    void draw(const display::DisplayObject& target);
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
class TableModel;
class ZAZSlotsPlayerModel;

// Leads new players through their first hands at a table. The arrow goes to the play that the server advises, and says why; after
// a few hands it stays away.
class TutorialModel : public Scoped {
public:
    void activateTutorial();
    void deactivateTutorial();
    bool isNewBlackjackPlayer() const; // who may use only what the arrow shows

    void registerTutorialControl(std::string id, display::DisplayObject&); // "BET", "HIT" ...
    void recommend(const std::string& id); // while it teaches; nothing for an empty one
    void showTutorialArrowOnControl(const std::string& id);
    void refreshCurrentTutorialArrow();
    void clearCurrentTutorialArrow();
    Signal<> arrowHidden;
    bool isCurrentTutorialArrowControl(const display::DisplayObject&) const;
    void blackjackDealt() { _hasBlackjack = true; } // to the player: the next bet is the moment to speak of it

private:
    struct Advice {
        const char* key = nullptr; // of its text; none: nothing to say
        Value first = {}, second = {}; // what it speaks of
    };
    std::string createTooltip(const std::string& id);
    Advice adviceFor(const std::string& id) const;
    Advice adviceForBet() const;

    static constexpr size_t mostAdvice = 9; // of different kinds; what comes again teaches nothing new
    std::set<std::string> _given; // since the game was started
    bool _hasBlackjack = false;
    std::string _current;
    std::map<std::string, Weak<display::DisplayObject>> _controls;
    Ref<view::TutorialView> _view;

    Inject<ActionModel> _actions;
    Inject<TableModel> _table;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<view::ViewLayerManager> _layers;
};

}
