#include "accounts/SessionService.h"
#include "accounts/LoginData.h"
#include "core/ProcessManager.h"
#include "core/StringUtil.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "server/StatsController.h"
#include "wiring/Injector.h"

namespace service {

using util::StringUtil::lowerCase;

std::string SessionService::source() const
{
    return "?zaz_source=" + lowerCase(*_platform) + (_subPlatform->empty() ? "" : "&subplatform=" + *_subPlatform);
}

void SessionService::addOnlyGame(Fields& fields) const
{
    if (_games->size() == 1)
        fields.value.set("onlyGame", _games->front());
}

void SessionService::onHttpResponseStatus(const std::vector<net::Header>& headers)
{
    for (const net::Header& header : headers) {
        if (lowerCase(header.name) != "set-cookie" || lowerCase(header.value).find("jsessionid") == std::string::npos)
            continue;
        _login->parseSessionIdFromCookie(header.value);
        return;
    }
}

void SessionService::enter(const dataModel::LoginData& data)
{
    if (_specs->isReady())
        _login->checkCookiePlatform(_specs->settings().setCookiePlatforms, *_platform);
    _login->expect(data.userId);
    _player->playerId = data.userId;
    _login->userId = data.userId;
    _experiments->setTags(data.tags);
    if (!isSet(data.sessionStartTime))
        return;
    _stats->startTime = data.sessionStartTime;
    if (!_time->serverTime().isSet()) // the lobby may open before the server is asked for the time
        _time->setServerTime({data.sessionStartTime});
}

std::string startText(Injector& injector, std::string_view name)
{
    constexpr size_t longest = 4096; // any program may open the game with a link, so limit the length
    const std::string* text = injector.find<std::string>(name);
    return text && text->size() <= longest ? *text : std::string();
}

}
