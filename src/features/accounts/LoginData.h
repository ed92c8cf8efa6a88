#pragma once
#include "base/Numbers.h"
#include "records/IDataModel.h"
#include "records/Response.h"

namespace dataModel {

// What the server says to a login.
struct LoginData : Record, IDataModel {
    std::string status, contextId, userId;
    double sessionStartTime = unset; // from which this login's telemetry counts; epoch milliseconds
    std::vector<std::string> tags; // of experiments
    bool newUser = false;
    double totalPurchaseAmountInUSD = 0;

    bool isOk() const { return status == Response::OK_STATUS; }
    static Ref<const LoginData> read(const Value& answer);
    static void describe(Describe<LoginData>&);
};

struct CreateUserResponse : Response {
    std::string kesId; // of the new account
    static void describe(Describe<CreateUserResponse>&);
};

}
