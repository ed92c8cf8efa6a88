#include "server/CookieModel.h"
#include "base/Log.h"
#include "data/Json.h"
#include "device/Files.h"

namespace model {

CookieModel::CookieModel(std::string name)
    : _name(std::move(name))
{
}

void CookieModel::postConstruct()
{
    try {
        if (auto text = _files->read(device::Place::Data, path()))
            _data = json::read(text->text());
    } catch (const DataError& error) {
        log(Level::WARNING, path() + ": " + error.message());
    }
    if (_data.kind() != Value::Kind::Map)
        _data = Value::map();
    if (!setCookieDefault("firstVisit", true))
        setCookie("firstVisit", false);
    for (const std::string& id : getCookieIds())
        getCookie(id); // forgets what has expired
}

void CookieModel::setCookie(std::string_view id, const Value& value, int ttlSeconds)
{
    _data.set(id, value);
    if (ttlSeconds != 0) {
        Value ends = _data[COOKIE_EXPIRATION_KEY];
        ends.set(id, epochNow() + ttlSeconds * 1000.0);
        _data.set(COOKIE_EXPIRATION_KEY, ends);
    }
    _deniedAccess = !_files->write(device::Place::Data, path(), Bytes(json::write(_data)));
}

bool CookieModel::setCookieDefault(std::string_view id, const Value& value, int ttlSeconds)
{
    if (hasCookie(id))
        return false;
    setCookie(id, value, ttlSeconds);
    return true;
}

Value CookieModel::getCookie(std::string_view id)
{
    if (epochNow() > _data[COOKIE_EXPIRATION_KEY][id].numberOr(INFINITY))
        deleteCookie(id);
    return _data[id];
}

void CookieModel::deleteCookie(std::string_view id)
{
    _data.remove(id);
    Value ends = _data[COOKIE_EXPIRATION_KEY];
    if (ends.has(id)) {
        ends.remove(id);
        _data.set(COOKIE_EXPIRATION_KEY, ends);
    }
}

void CookieModel::deleteAll()
{
    _data = Value::map();
    _files->remove(device::Place::Data, path());
}

std::vector<std::string> CookieModel::getCookieIds() const
{
    std::vector<std::string> ids;
    for (const auto& [id, value] : _data.entries())
        ids.emplace_back(std::string_view(id));
    return ids;
}

}
