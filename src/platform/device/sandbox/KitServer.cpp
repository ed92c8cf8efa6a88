#include "device/sandbox/KitServer.h"
#include "Kernel.h"

namespace device {

void KitServer::post(const std::string&, const Value&, Callback<const Value&> answered)
{
    Kernel::current().loop.post([answered] { answered({}); });
}

void KitServer::reward(const std::string& user, const std::string& currency, double amount)
{
    post("reward", Value::map({{"user", user}, {"currency", currency}, {"amount", amount}}));
}

}
