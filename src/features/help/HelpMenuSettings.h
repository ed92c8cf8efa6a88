#pragma once
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

struct HelpMenuEntry : Record {
    std::string label; // a text, or a reference to a translation
    int32_t page = 0; // page in helpPageLayout.json; 0: opens the url
    std::string url; // "%NAME%", "%KESID%", "%ISBUYER%" and "%VERSION%" are replaced by the player's values
    static void describe(Describe<HelpMenuEntry>&);
};

// The entries of the help menu.
struct HelpMenuSettings : BaseSpec {
    std::vector<Ref<const HelpMenuEntry>> helpEntries;
    static void describe(Describe<HelpMenuSettings>&);
};

}
