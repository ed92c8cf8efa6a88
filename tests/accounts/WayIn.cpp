#include "WayIn.h"
#include "accounts/ILoginService.h"
#include "accounts/IQLVService.h"

WayIn::WayIn(const TestHome* device)
    : TestGame(InProcess, device)
    , _start(*this, {features::installServer, features::installLanguages, features::installLogin, features::installEventQueues})
{
    for (const char* name : {"ZAZLoginSuccessSignal", "ZAZLoginFailedSignal", "LoginSuccessSignal",
             "DisplayMobileLoginViewSignal", "ZAZNoLoginKesIdSignal", "LoadPlayerSignal", "PlayerDataLoadedSignal"})
        watch(signal(name));
    watch(player().onPlayerInfoChanged);
    watch(player().onXpChanged);
    watch(player().chips.changed);
    watch(player().zolts.changed);
}

void WayIn::logOut()
{
    get<service::IQLVService>().clearStoredLogin();
    get<service::ILoginService>().logout();
    player().clear();
    get<model::LoginModel>().logout();
    get<std::function<void()>>("resetInitSignals")();
    seconds(1);
}

void WayIn::watch(BaseSignal& signal)
{
    signal.add(_scope.bind([&count = _counts[signal.name()]] { ++count; }));
}

int WayIn::count(std::string_view signal) const
{
    auto found = _counts.find(signal);
    return found == _counts.end() ? 0 : found->second;
}

std::vector<std::string> WayIn::takeRequests()
{
    std::vector<std::string> requests;
    const auto& visits = casino().visits();
    for (; _takenRequests < visits.size(); ++_takenRequests)
        requests.push_back(visits[_takenRequests].path + " " + visits[_takenRequests].fields);
    return requests;
}
