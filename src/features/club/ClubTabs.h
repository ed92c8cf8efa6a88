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

protected:
    explicit ClubTab(std::string layout);
    // With a row, the name is the one of a group. Missing controls are left out.
    void skin(std::string_view image, const std::string& texture, int row = -1);
    void showBonuses(const VIPSpec& own); // at the foot of the page

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
};

// The player's points, and the way to the next tier.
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

private:
    void highlight(int row) const;
};

}
