#include "games/LobbyMenuSettingsModel.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/TableSpec.h"

namespace model {

void LobbyMenuSettingsModel::postConstruct()
{
    constexpr int32_t theOne = 3;
    _settings = _specs->getSpec<Settings>(theOne);
    if (!_settings)
        _settings = make<Settings>();
}

std::string LobbyMenuSettingsModel::getSlotsThemeName(const dataModel::spec::SlotMachineSpec& machine)
{
    return machine.theme() + (machine.highLimit ? "HL" : "") + (machine.tournament ? "Tournament" : "");
}

std::string LobbyMenuSettingsModel::getBlackjackThemeName(const dataModel::spec::TableSpec& table)
{
    return table.theme();
}

bool LobbyMenuSettingsModel::isHighLimitPlayer() const
{
    return _player->chips > double(_settings->slotsHLBaseBet) * _settings->slotsHLHandThreshold;
}

std::string LobbyMenuSettingsModel::mode() const
{
    return !_mode.empty() ? _mode : isHighLimitPlayer() ? MODE_HIGH_LIMIT : MODE_LOW_LIMIT;
}

}
