#pragma once

namespace service {

// Asks all friends, on the player's page at the network, for keys to mystery chests.
class IKeyPlea {
public:
    virtual ~IKeyPlea() = default;
    virtual bool isAllowed() const = 0; // false for some hours after the last time
    virtual bool publish() = 0; // false if the player has to log in at the network first; a dialog asks for that
};

}
