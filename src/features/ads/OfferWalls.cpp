#include "ads/OfferWalls.h"
#include "doors/Accounts.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "server/ExperimentModel.h"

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

// WebTrialpayService

bool WebTrialpayService::available() const
{
    return _experiments->variant(enums::ActiveExperiments::TRIALPAY_CANVAS).has_value();
}

// An experiment decides how much the tasks pay. The last digits of the touchpoint name the variant.
void WebTrialpayService::show(const std::string& touchpoints, const char* currency, Callback<> closed)
{
    _closed = std::move(closed);
    if (!_page->isThere())
        return;
    const std::string degree = _experiments->variant(enums::ActiveExperiments::TRIALPAY_CANVAS).value_or("");
    const std::string touchpoint = touchpoints + (degree == "high" ? "02" : degree == "mid" ? "01" : "00");
    _page->call("trialPayPopup",
        {*_application, "fbdirect", *_account, *_server + "trialpay", *_server + "products/" + touchpoint,
            _player->playerId + currency, touchpoint});
    _page->offer("onCloseTrialPay", bind([this] { std::exchange(_closed, {})(); }));
}

}
