#pragma once
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

struct HelpMenuEntry : Record {
    std::string label; // as it shows, or a translation
    int32_t page = 0; // of helpPageLayout.json; 0: a page of the web
    std::string url; // "%NAME%", "%KESID%", "%ISBUYER%" and "%VERSION%" in it stand for the player's own
    static void describe(Describe<HelpMenuEntry>&);
};

// The help pages that the game leads to.
struct HelpMenuSettings : BaseSpec {
    std::vector<Ref<const HelpMenuEntry>> helpEntries;
    static void describe(Describe<HelpMenuSettings>&);
};

}
