#pragma once
#include "records/VIPSpec.h"
#include "view/BaseView.h"

namespace model {
class IGameSpecs;
class PlayerModel;
}

namespace ui::controls {

class ZAZButton;

// A page of the players club's dialog.
class ClubTab : public view::BaseView {
public:
    using VIPSpec = dataModel::spec::VIPSpec;
    using Tiers = std::vector<Ref<const VIPSpec>>;
    virtual void init(const Tiers&, const VIPSpec& own) = 0; // the lowest tier first; own: the player's
    static std::string nameOf(const VIPSpec&); // for players; friendlyName is part of the names of textures
    static double multiplier(const VIPSpec&, std::string_view feature); // 1: no bonus

protected:
    explicit ClubTab(std::string layout);
    void write(const char* group, int row, const std::string& text, bool isOwn) const; // isOwn: highlighted
    void setVisible(const char* group, int row, bool isVisible) const;

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
};

// The player's points, and his way to the next tier.
class PCStatusTab : public ClubTab {
public:
    PCStatusTab()
        : ClubTab("pcStatusTabLayout.json")
    {
    }
    void init(const Tiers&, const VIPSpec& own) override;
    static void describe(Describe<PCStatusTab>&);
};

// Ways to earn points.
class PCEarnTab : public ClubTab {
public:
    PCEarnTab()
        : ClubTab("pcEarnTabLayout.json")
    {
    }
    void init(const Tiers&, const VIPSpec& own) override;
    ZAZButton* getRectButton(int way) const { return getButtonFromGroup("rectButton", way, true); }
    static void describe(Describe<PCEarnTab>&);
};

// The points that each tier needs.
class PCTiersTab : public ClubTab {
public:
    PCTiersTab()
        : ClubTab("pcTiersTabLayout.json")
    {
    }
    void init(const Tiers&, const VIPSpec& own) override;
    static void describe(Describe<PCTiersTab>&);
};

// The bonuses of each tier.
class PCRewardsTab : public ClubTab {
public:
    PCRewardsTab()
        : ClubTab("pcRewardsTabLayout.json")
    {
    }
    void init(const Tiers&, const VIPSpec& own) override;
    static void describe(Describe<PCRewardsTab>&);
};

}
