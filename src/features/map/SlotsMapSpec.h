#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <vector>

namespace dataModel::spec {

// A map of slot machines. Each machine has a fortress, followed by some checkpoints.
struct SlotsMapSpec : BaseSpec {
    std::string mainLayout;
    int32_t scrollSpeed = 0; // points a second for each unit of a layer's multiplier
    int32_t maxBoundary = 0, minBoundary = 0; // maxBoundary is not used: the right end is calculated from the layout
    int32_t backgroundMultiplier = 0, midgroundMultiplier = 0, foregroundMultiplier = 0;
    int32_t touchSensitivity = 0;
    double friction = 0; // part of its speed that a thrown map keeps each millisecond
    std::vector<int32_t> machineSpecIds; // from left to right
    std::vector<int32_t> collectibleSpecIds; // by machine: the prize for its complete collection
    int32_t mapProgressCheckpoints = 0; // behind each fortress
    int32_t collectionSpecId = 0; // shown in the tray; 0: there is none
    int32_t mapTicketSpecId = 0; // the torches of this map
    static void describe(Describe<SlotsMapSpec>&);
};

// A torch. Machines further along the map need some of them.
struct MapTicketSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    std::string name;
    std::string image; // "{NAME}" in it stands for the name, without blanks
    std::string imageUrl() const;
    std::string preferredCurrency; // the currency in which it is sold
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    double price() const; // in the preferred one; 0: it is not sold
    std::string bundleName() const override { return "MapTicket"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MapTicketSpec>&);
};

}
