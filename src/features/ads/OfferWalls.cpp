#include "ads/OfferWalls.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"

namespace service {

void NativeTrialpayService::postConstruct()
{
    for (const auto& [name, code] : {std::pair(&*_zoltsName, &*_zoltsCode), {&*_chipsName, &*_chipsCode}}) {
        _wall->registerTouchpoint(*name, *code);
        _wall->check(*name);
    }
    listen(_wall->closed, [this] {
        constexpr double untilPaid = 1; // seconds
        later(untilPaid, [this] { _players->checkPlayerEvents(); });
        std::exchange(_closed, {})();
    });
    listen(_player->onLevelChanged, [this](int level) { _wall->setLevel(level); });
}

void NativeTrialpayService::show(const std::string& name, const char* currency, Callback<> closed)
{
    _closed = std::move(closed);
    _wall->setUser(_player->playerId + currency);
    _wall->open(name);
}

}
