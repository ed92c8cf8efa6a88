#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>
#include <optional>
#include <string>

namespace device {

// A product that the player has paid for and the game has not yet used up.
struct PurchaseDetails {
    std::string id;
    std::string json; // as the store wrote it; the game server checks it against the signature
    std::string signature;
};

// The store of the device. Each call ends with one of the signals under it; a purchase may also come unasked.
class Billing : public Scoped {
public:
    virtual void start(const std::string& publicKey) = 0;
    Signal<> ready;
    Signal<std::string> unavailable;
    std::map<std::string, std::string> offers; // what the game calls its products, with their prices: for a store without a list

    virtual void purchase(const std::string& product, const std::string& type = "inapp") = 0;
    Signal<std::string> purchased, purchaseFailed; // with the reason; empty: the player has changed his mind
    Signal<std::string> alreadyOwned; // with the product

    virtual void restore() = 0; // asks for what the player owns; then details() knows it
    Signal<> restored;
    Signal<std::string> restoreFailed;

    virtual void consume(const std::string& product) = 0;
    Signal<std::string> consumed, consumeFailed;

    virtual std::optional<PurchaseDetails> details(const std::string& product) const = 0;
};

}
