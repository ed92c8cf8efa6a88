#pragma once
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

struct HelpMenuEntry : Record {
    std::string label; // as it shows
    std::string url; // "%NAME%", "%KESID%", "%ISBUYER%" and "%VERSION%" in it stand for the player's own
    static void describe(Describe<HelpMenuEntry>&);
};

// The help pages that the game leads to.
struct HelpMenuSettings : BaseSpec {
    std::vector<Ref<const HelpMenuEntry>> helpEntries;
    static void describe(Describe<HelpMenuSettings>&);
};

}
