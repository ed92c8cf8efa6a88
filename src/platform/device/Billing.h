#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>
#include <optional>
#include <string>

namespace device {

// A paid product that the game hasn't consumed yet.
struct PurchaseDetails {
    std::string id;
    std::string json; // as written by the store; the game server checks it against the signature
    std::string signature;
};

// The device's store. Each call is answered by one of the signals below it. `purchased` may also come without a call.
class Billing : public Scoped {
public:
    virtual void start(const std::string& publicKey) = 0;
    Signal<> ready;
    Signal<std::string> unavailable;
    std::map<std::string, std::string> offers; // names and prices of the products, for a store without a product list

    virtual void purchase(const std::string& product, const std::string& type = "inapp") = 0;
    Signal<std::string> purchased, purchaseFailed; // purchaseFailed has the reason; it is empty if the player has cancelled
    Signal<std::string> alreadyOwned; // with the product

    virtual void restore() = 0; // asks for the products that the player owns; details() knows them afterwards
    Signal<> restored;
    Signal<std::string> restoreFailed;

    virtual void consume(const std::string& product) = 0;
    Signal<std::string> consumed, consumeFailed;

    virtual std::optional<PurchaseDetails> details(const std::string& product) const = 0;
};

}
