#pragma once
#include "base/Numbers.h"
#include "base/Object.h"

// The answers of the real-money service about a player.
namespace data::betable {

struct GetAccount : Record {
    std::string id, first_name, last_name;
    static void describe(Describe<GetAccount>&);
};

struct WalletEntry : Record {
    double balance = unset;
    std::string currency, economy;
    static void describe(Describe<WalletEntry>&);
};

struct GetWallet : Record {
    Ref<const WalletEntry> real, sandbox;
    static void describe(Describe<GetWallet>&);
};

}
