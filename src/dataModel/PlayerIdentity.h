#pragma once
#include "base/Object.h"
#include "dataModel/IDataModel.h"
#include <string>

namespace dataModel {

struct PlayerIdentity : Record, IDataModel {
    std::string userId = "0"; // a bot's begins with "-"
    static void describe(Describe<PlayerIdentity>&);
};

// Who sits at a table.
struct TablePlayer : PlayerIdentity {
    static void describe(Describe<TablePlayer>&);
};

}
