#include "games/SlotsLobbyModel.h"
#include "machines/SlotMachineSpec.h"
#include "resources/IResourceCache.h"
#include "resources/IUrlBuilder.h"
#include "resources/ResourceManager.h"

namespace model {

// The picture of a machine that is newer than this client is on the server, under the hash in the machine's spec.
std::string SlotsLobbyModel::getLobbyIconUrl(const dataModel::spec::SlotMachineSpec& machine) const
{
    if (machine.theme().empty())
        return {};
    const std::string icon = staticIcon(machine.theme()), &hash = machine.lobbyIconHash;
    const size_t dot = hash.find('.');
    if (hash.empty() || _cache->hasResource(icon, dot == hash.npos ? "" : hash.substr(0, dot)))
        return icon;
    return _resources->assetUrlBuilder().buildUrl(hash, Value::map({{"orig", icon}})); // cached under the path of the icon
}

}
