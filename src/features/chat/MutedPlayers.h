#pragma once
#include "doors/Chat.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace util {
class ProfanityFilter;
}

namespace model {

class IEncryptedStorage;
class PlayerModel;

class MutedPlayers : public Scoped, public IMutedPlayers {
public:
    static constexpr size_t most = 200; // the oldest entry makes room for a new one

    std::string readable(std::string_view userId, const std::string& text) const override;
    bool isMuted(std::string_view userId) const override { return list().has(userId); }
    void mute(const std::string& userId, const std::string& name) override;
    void unmute(const std::string& userId) override;
    const Value& list() const; // names by user id, newest last

private:
    std::string key() const { return "muted_players_" + _owner; }
    void keep();

    mutable std::string _owner; // the player to whom _list belongs
    mutable Value _list = Value::map();
    Inject<IEncryptedStorage> _storage;
    Inject<PlayerModel> _player;
    Inject<util::ProfanityFilter> _profanities;
};

}
