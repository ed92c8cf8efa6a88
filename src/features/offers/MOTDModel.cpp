#include "offers/MOTDModel.h"
#include "base/Log.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "games/SlotsUtil.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"

namespace model {

void MOTDModel::loadMOTDs(bool skipSeen)
{
    log(Level::DEBUG, "RELOADING MOTDS_____________________");
    _motds.clear();
    const auto queue = _specs->getSpec<dataModel::spec::MOTDQueue>(dataModel::spec::MOTDQueue::ID);
    if (!queue)
        return;
    const auto& seen = _player->previouslyViewedMOTDs;
    for (uint32_t id : queue->queue) {
        const bool isSeen = std::ranges::find(seen, id) != seen.end();
        if (auto message = _specs->getSpec<MOTD>(int32_t(id)); message && isFor(*message) && !(skipSeen && isSeen))
            _motds.push_back(message);
    }
}

bool MOTDModel::isFor(const MOTD& message) const
{
    const double now = _processes->serverNow().milliseconds;
    if ((message.startDate != 0 && message.startDate > now) || (message.endDate != 0 && message.endDate < now))
        return false;
    if (_player->level() < message.minLevel || _player->level() > message.maxLevel)
        return false;
    if (message.platform != MOTD::PLATFORM_ALL && !_login->platform.empty() && message.platform != _login->platform)
        return false;
    auto isOpen = [this](int32_t specId) {
        const auto machine = _machines->getStartupDataSlotsSpec(specId);
        return machine && _machines->isAvailable(*machine);
    };
    auto isGranted = [this](const std::string& tag) { return _experiments->has(tag); };
    return isForVersion(message) && (message.experiments.empty() || std::ranges::any_of(message.experiments, isGranted))
        && (message.slotsSpecIds.empty() || std::ranges::any_of(message.slotsSpecIds, isOpen));
}

bool MOTDModel::isForVersion(const MOTD& message) const
{
    if (_appVersion->empty())
        return true;
    auto compare = [this](const std::string& version) { return util::VersionUtil::compare(*_appVersion, version); };
    return !(!message.belowVersion.empty() && compare(message.belowVersion) >= 0)
        && !(!message.aboveVersion.empty() && compare(message.aboveVersion) < 0)
        && !(!message.clientVersion.empty() && compare(message.clientVersion) != 0);
}

}
