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

// What a game server with the right setting does for its developers. Players hear that they may not.
class CheatService : public BaseService {
public:
    void setReels(const std::string& code); // "3xWolf": of the next spin

    // Tables have no such server yet.
    void stackShoe(const std::string& /*cards*/, int32_t /*tableId*/) { }
    void scenario(const std::string& /*name*/, int32_t /*tableId*/) { }
    void shuffle(int32_t /*tableId*/) { }
    void setPokerTableCards(const std::string& /*specId*/, const std::string& /*tableCards*/, const std::string& /*playerCards*/,
        const std::string& /*playerId*/)
    {
    }
};

// Finds a spin at the open machine that brings what one wants to see.
class SlotCheats : public Object {
public:
    void freeSpins();
    void bonusGame();
    void win(int32_t multiplier); // on one line, at least so much

private:
    using Rows = std::vector<Ref<const dataModel::spec::PaytableEntry>>;
    Ref<const dataModel::spec::SlotMachineSpec> machine() const; // none elsewhere
    void pickOneOf(const Rows&);

    Inject<CheatService> _service;
    Inject<Random> _random;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PlayerModel> _player;
};

}
