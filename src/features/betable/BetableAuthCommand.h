#pragma once
#include "betable/OAuthData.h"
#include "wiring/Command.h"

namespace command {

// Nobody can sign in at the real-money service yet. Whoever builds it ends with "BetableAuthCompleteSignal".
class BetableAuthCommand : public Command {
public:
    void execute(const dataModel::OAuthData&) { }
};

}
