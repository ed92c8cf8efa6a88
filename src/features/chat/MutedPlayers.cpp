#include "chat/MutedPlayers.h"
#include "base/Error.h"
#include "base/Log.h"
#include "data/Json.h"
#include "languages/ProfanityFilter.h"
#include "player/PlayerModel.h"
#include "server/EncryptedStorage.h"

namespace model {

const Value& MutedPlayers::list() const
{
    if (_owner == _player->playerId)
        return _list;
    _owner = _player->playerId;
    _list = Value::map();
    try {
        if (const auto kept = _storage->getString(key()))
            _list = json::read(*kept);
    } catch (const DataError& error) {
        log(Level::WARNING, "Nobody knows any more who was muted: " + error.message());
    }
    if (_list.kind() != Value::Kind::Map)
        _list = Value::map();
    return _list;
}

std::string MutedPlayers::readable(std::string_view userId, const std::string& text) const
{
    return isMuted(userId) ? "" : _profanities->readable(text);
}

void MutedPlayers::mute(const std::string& userId, const std::string& name)
{
    if (userId.empty() || userId == _player->playerId || isMuted(userId))
        return;
    while (list().size() >= most)
        _list.remove(std::string(_list.entries().front().key));
    _list.set(userId, name);
    keep();
}

void MutedPlayers::unmute(const std::string& userId)
{
    if (!isMuted(userId))
        return;
    _list.remove(userId);
    keep();
}

void MutedPlayers::keep()
{
    _storage->setString(key(), json::write(_list));
    changed.dispatch();
}

}
