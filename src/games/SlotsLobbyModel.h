#pragma once
#include "wiring/Inject.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace resources {
class IResourceCache;
class ResourceManager;
}

namespace model {

// The pictures of slot machines in lobbies.
class SlotsLobbyModel : public Object {
public:
    static std::string staticIcon(const std::string& theme)
    {
        return "images2/LobbyGridIcons2/StaticIcons/Static_" + theme + ".png";
    }
    std::string getLobbyIconUrl(const dataModel::spec::SlotMachineSpec&) const; // empty for a machine without a theme

private:
    Inject<resources::IResourceCache> _cache;
    Inject<resources::ResourceManager> _resources;
};

}
