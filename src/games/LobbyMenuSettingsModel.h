#pragma once
#include "records/LobbySpecs.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace dataModel {
struct PlayerSummary;
}
namespace dataModel::spec {
struct SlotMachineSpec;
struct TableSpec;
}
namespace model {
class IGameSpecs;
class ZAZSlotsPlayerModel;
}

namespace dataModel {

// A game in the list of all games.
struct CasinoListItemData : Object {
    uint32_t themeId = 0, specId = 0;
    bool isTournament = false, locked = false, needsTickets = false, hasTickets = false;
    std::string codeName, theme, description, lobby;
    int32_t minLevel = 0, sortTop = 0;
    std::vector<Ref<PlayerSummary>> friends; // friends who are playing it
};

// An entry of the menu above all games.
struct TopMenuListItemData : Object {
    std::string codeName;
    bool comingSoon = false, levelLocked = false;
    int32_t sortOrder = 0, minLevel = 0;
    std::string imageUrl() const { return "TopMenu/" + codeName + "Main"; }
    std::string bgImageUrl() const { return "TopMenu/" + codeName + "BGCircle"; }
};

}

namespace model {

// The settings of the lobby menus, and whether the player sees the games for low or high limits.
class LobbyMenuSettingsModel : public Scoped {
public:
    static constexpr const char *MODE_LOW_LIMIT = "low_limit", *MODE_HIGH_LIMIT = "high_limit";
    using Settings = dataModel::spec::LobbyMenuSettings;

    const Settings& settings() const { return *_settings; } // default values if the server sent none
    static std::string getSlotsThemeName(const dataModel::spec::SlotMachineSpec&);
    static std::string getBlackjackThemeName(const dataModel::spec::TableSpec&);
    const std::vector<std::string>& getAnimatedMenuIcons() const { return _settings->animatedMenuIcons; }
    std::vector<std::string> getSlotsMenuComingSoon() const { return _settings->slotsMenuComingSoon; }

    bool isHighLimitPlayer() const; // depends on the player's chips only, not on mode()
    std::string mode() const;
    void setMode(std::string mode) { _mode = std::move(mode); }

protected:
    void postConstruct() override;

private:
    Ref<const Settings> _settings;
    std::string _mode; // empty: chosen by isHighLimitPlayer()
    Inject<IGameSpecs> _specs;
    Inject<ZAZSlotsPlayerModel> _player;
};

}
