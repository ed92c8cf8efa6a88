#include "player/CTRLimiterModel.h"
#include "base/Random.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"

namespace model {

// Some messages above the limit are sent anyway, chosen at random.
bool CTRLimiterModel::isLimited(double rate, const char* kind, double threshold) const
{
    const std::string key = kind;
    return _experiments->has(enums::ActiveExperiments::CTR_LIMITING_ON)
        && rate < _specs->getLiveConfigNumber(key + "CTRThreshold", threshold)
        && random().uniform() < _specs->getLiveConfigNumber(key + "CTRRedeemThreshold", 0.9);
}

bool CTRLimiterModel::allowSendToRecipient(double outboundCTR) const
{
    return !isLimited(outboundCTR, "request", 0.01);
}

bool CTRLimiterModel::allowFeedPublish() const
{
    return _login->snSupportsFriends() && _specs->allowFeedPublish() && !isLimited(_player->feedCTR, "feed", 1);
}

bool CTRLimiterModel::allowOGPublish() const
{
    return _login->snSupportsFriends() && _specs->allowOpenGraphPublish() && !isLimited(_player->openGraphCTR, "openGraph", 1);
}

}
