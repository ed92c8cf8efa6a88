#pragma once
#include "profiles/ProfileTab.h"

namespace model {
class ExperimentModel;
}

namespace view {

// What a player has done at the machines, from his first day on.
class SlotStatsView : public ProfileTab {
public:
    SlotStatsView()
        : ProfileTab("statsViewLayout.json")
    {
    }
    static void describe(Describe<SlotStatsView>&);

private:
    void fill() override;

    Inject<std::vector<std::string>> _availableGames{"availableGames"};
    Inject<model::ExperimentModel> _experiments;
};

}
