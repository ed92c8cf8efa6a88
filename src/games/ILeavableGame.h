#pragma once

namespace service {

// What leaving needs from a game's service. Registered under the game's type ("SLOTS", "BLACKJACK" ...).
class ILeavableGame {
public:
    virtual ~ILeavableGame() = default;
    // Tells the server that the player leaves. One frame after the answer, the application enters the game's server-leave state.
    // Returns false if the server needn't be told.
    virtual bool leave() = 0;
    // The key of a text in the bundle "UI" that warns of what the player would lose, for example "leave_table_confirm_message".
    // Null: the player may leave at once. LeaveQuestion shows it.
    virtual const char* questionBeforeLeaving() const { return nullptr; }
};

}
