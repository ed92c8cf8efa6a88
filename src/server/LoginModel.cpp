#include "server/LoginModel.h"
#include "core/DeviceProfile.h"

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
    isLeaving = false;
    onLogout.dispatch();
}

void LoginModel::expect(const std::string& userId)
{
    if (userId.empty() || userId == _lastPlayer)
        return;
    if (!std::exchange(_lastPlayer, userId).empty())
        onPlayerReplaced.dispatch();
}

bool LoginModel::hasVariant(std::string_view variant)
{
    const util::DeviceProfile* profile = util::DeviceProfile::current;
    return profile && profile->layoutVariants.find(variant) != std::string_view::npos;
}

bool LoginModel::isWeb()
{
    return util::DeviceProfile::current && !isPhone() && !isTouch();
}

void LoginModel::parseSessionIdFromCookie(std::string_view cookie)
{
    constexpr std::string_view name = "jsessionid=";
    const size_t at = std::min(cookie.find(name), cookie.find("JSESSIONID="));
    if (at == cookie.npos)
        return;
    std::string_view value = cookie.substr(at + name.size());
    value = value.substr(0, value.find(';'));
    if (!value.empty() && std::ranges::all_of(value, [](char c) { return c > ' ' && c < 127; })) // it becomes part of a header
        _sessionId = value;
}

void LoginModel::checkCookiePlatform(const std::vector<std::string>& platforms, std::string_view platform)
{
    _addsCookie = std::ranges::find(platforms, platform) != platforms.end();
}

}
