#include "model/LoginModel.h"

namespace model {

void LoginModel::setSn(const std::string& sn)
{
    if (sn == _sn)
        return;
    _sn = sn;
    _mapViralService->dispatchAsync();
}

void LoginModel::logout()
{
    userId.clear();
    _sn.clear();
    _sessionId.clear();
}

void LoginModel::parseSessionIdFromCookie(std::string_view cookie)
{
    constexpr std::string_view name = "jsessionid=";
    const size_t at = std::min(cookie.find(name), cookie.find("JSESSIONID="));
    if (at == cookie.npos)
        return;
    const std::string_view value = cookie.substr(at + name.size());
    if (const size_t end = std::min(value.find(';'), value.size()))
        _sessionId = value.substr(0, end);
}

void LoginModel::checkCookiePlatform(const std::vector<std::string>& platforms, std::string_view platform)
{
    _addsCookie = std::ranges::find(platforms, platform) != platforms.end();
}

}
