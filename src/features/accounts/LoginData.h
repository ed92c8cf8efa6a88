#pragma once
#include "base/Numbers.h"
#include "records/IDataModel.h"
#include "records/Response.h"

namespace dataModel {

// The server's answer to a login.
struct LoginData : Record, IDataModel {
    std::string status, contextId, userId;
    double sessionStartTime = unset; // epoch milliseconds; the statistics of this session count from here
    std::vector<std::string> tags; // the experiments that the player takes part in
    bool newUser = false;
    double totalPurchaseAmountInUSD = 0;

    bool isOk() const { return status == Response::OK_STATUS; }
    static Ref<const LoginData> read(const Value& answer);
    static void describe(Describe<LoginData>&);
};

struct CreateUserResponse : Response {
    std::string kesId; // id of the new account
    static void describe(Describe<CreateUserResponse>&);
};

}
