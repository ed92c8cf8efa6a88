#pragma once
#include "base/Value.h"
#include "records/Response.h"

namespace dataModel {

// The answer to a paid purchase that was sent to the server.
struct PurchaseResponse : Response {
    Dictionary<int32_t, Value> productsPurchased; // credited now, by package id; empty if they were credited earlier
    std::vector<std::string> transactionsCompleted, failedTransactions;
    double newChipBalance = unset, newZoltsBalance = unset;
    static void describe(Describe<PurchaseResponse>&);
};

// The answer to the purchase of a free package.
struct PurchaseFreeResponse : Response {
    Dictionary<std::string, double> currencies; // the new balances
    Dictionary<std::string, Dictionary<std::string, double>> buyNGetMFreeCounter; // see PlayerPaymentInfo
    static void describe(Describe<PurchaseFreeResponse>&);
};

}
