#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// A coast with machines along it, each a fortress with a few checkpoints behind it.
struct SlotsMapSpec : BaseSpec {
    std::string mainLayout;
    int32_t scrollSpeed = 0; // points a second for each unit of a layer's multiplier
    int32_t maxBoundary = 0, minBoundary = 0; // the right end follows from the layout
    int32_t backgroundMultiplier = 0, midgroundMultiplier = 0, foregroundMultiplier = 0;
    int32_t touchSensitivity = 0;
    double friction = 0; // what a thrown map keeps of its speed each millisecond
    std::vector<int32_t> machineSpecIds; // from left to right
    std::vector<int32_t> collectibleSpecIds; // what the whole collection of each machine earns
    int32_t mapProgressCheckpoints = 0; // behind each fortress
    int32_t collectionSpecId = 0; // shown in the tray; 0: there is none
    int32_t mapTicketSpecId = 0; // the torches of this map
    static void describe(Describe<SlotsMapSpec>&);
};

// A torch, which opens the way to further machines.
struct MapTicketSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    std::string name;
    std::string image; // "{NAME}" in it stands for the name, without blanks
    std::string imageUrl() const;
    std::string preferredCurrency; // in which the game sells it
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    double price() const; // in the preferred one; 0: it is not sold
    std::string bundleName() const override { return "MapTicket"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MapTicketSpec>&);
};

}
