#pragma once
#include "server/BaseService.h"

namespace dataModel::spec {
struct PaytableEntry;
struct SlotMachineSpec;
}
namespace model {
class IGameSpecs;
class IMasterControlProgram;
class PlayerModel;
}

namespace service {

// Cheats for developers. Only servers with the right setting execute them; others refuse.
class CheatService : public BaseService {
public:
    void setReels(const std::string& code); // the symbols of the next spin, for example "3xWolf"

    // No server supports these cheats for tables yet.
    void stackShoe(const std::string& /*cards*/, int32_t /*tableId*/) { }
    void scenario(const std::string& /*name*/, int32_t /*tableId*/) { }
    void shuffle(int32_t /*tableId*/) { }
    void setPokerTableCards(const std::string& /*specId*/, const std::string& /*tableCards*/, const std::string& /*playerCards*/,
        const std::string& /*playerId*/)
    {
    }
};

// Chooses the next spin at the current slot machine.
class SlotCheats : public Object {
public:
    void freeSpins();
    void bonusGame();
    void win(int32_t multiplier); // at least this multiple on one line

private:
    using Rows = std::vector<Ref<const dataModel::spec::PaytableEntry>>;
    Ref<const dataModel::spec::SlotMachineSpec> machine() const; // null if the player is at no slot machine
    void pickOneOf(const Rows&);

    Inject<CheatService> _service;
    Inject<Random> _random;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PlayerModel> _player;
};

}
