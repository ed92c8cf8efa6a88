#include "device/Script.h"
#include "walk/Walk.h"

using house::Mishap;

static const Steps steps([](Walk& walk) {
    static constexpr const char* paths[] = {"user/login", "common/playerData", "user/status", "user/requestotl",
        "user/requestcreate", "user/create", "common/getFriends", "user/logout"};
    static constexpr Mishap::Kind kinds[] = {Mishap::Status, Mishap::Fail, Mishap::Silence, Mishap::HangUp, Mishap::Slow,
        Mishap::Html, Mishap::Reopened, Mishap::Release};
    const int path = walk.pick(std::size(paths)), kind = walk.pick(std::size(kinds)), times = 1 + walk.pick(2);
    const int status = walk.pick(2) ? 401 : 503;
    walk.may(std::string("mishap ") + std::to_string(kind) + " at " + paths[path] + " " + std::to_string(status), [=, &walk] {
        walk.casino().plan().mishap({.path = paths[path], .kind = kinds[kind], .times = times, .status = status});
    });
    walk.may("network goes", [&] { walk.get<device::Script>().raise("network.lost"); });
    walk.may("network comes", [&] { walk.get<device::Script>().raise("network.back"); });
});
