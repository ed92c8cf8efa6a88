#pragma once

namespace service {

// The service of a game, registered under the game's type ("SLOTS", "BLACKJACK" ...), as far as players leave it.
class ILeavableGame {
public:
    virtual ~ILeavableGame() = default;
    // Tells the server; a frame after its answer the application is in the game's server-leave state. False: there is nothing
    // to tell.
    virtual bool leave() = 0;
    // What he would lose: a text of "UI" that asks him, "leave_table_confirm_message". Null: he may go at once. LeaveQuestion
    // asks.
    virtual const char* questionBeforeLeaving() const { return nullptr; }
};

}
