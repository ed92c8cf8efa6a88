#pragma once
#include "blackjack/table/TablePart.h"

namespace display {
class KeyEvent;
}
namespace model {
class IChatModel;
class IGameSpecs;
}
namespace signals {
struct SendChatCommandSignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// Keyboard shortcuts and gestures with two fingers. Those for bets, cards and insurance only work while the button for the same
// action is visible.
class TableKeys : public TablePart {
public:
    explicit TableKeys(TableViewMediator&);
    void released(const display::KeyEvent&);

private:
    void setUp() override;
    bool pressFirst(std::initializer_list<const char*> controls); // the first one that is offered

    void say(const std::string& text); // only once per round
    std::string anyLine(bool isPraise) const;

    int32_t _lastChatRound = 0;
    Inject<model::IGameSpecs> _specs;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IChatModel> _chat;
    InjectOptional<signals::SendChatCommandSignal> _sendChat;
    Inject<BaseSignal> _twoFingerTap{"TableTwoFingerTapSignal"}, _twoFingerSwipe{"TableTwoFingerSwipeSignal"};
};

}
