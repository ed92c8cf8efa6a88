#pragma once
#include "wiring/Scoped.h"
#include <deque>
#include <string>

namespace view {

class PokerTableView;

// Large messages over the table. They appear one after the other and disappear together.
class GameMessages : public Scoped {
public:
    explicit GameMessages(PokerTableView& table)
        : _table(table)
    {
    }
    void add(const std::string& message);
    void cleanUp();

private:
    void showNext();
    void gone();
    FrameClock& clock() override;

    PokerTableView& _table;
    std::deque<std::string> _waiting;
    Call _next, _end; // the next message, and the end of all
    int _leaving = 0;
};

}
