#pragma once
#include "records/SharedSpecs.h"

namespace dataModel::spec {

// One thing that a drink may pay. The server draws; the client only tells the player what to hope for.
struct DrinkOutcome : Record {
    using Payout = Dictionary<std::string, double>; // by currency
    virtual std::string description(int32_t /*rounds*/) const { return {}; } // of a drink with so many sips
    virtual Payout expectedPayout() const { return {}; } // of a sip
    static void describe(Describe<DrinkOutcome>&);
};

struct WeightedCollectionNumberEntry : Record {
    double element = 0, weight = 0; // an amount, and how often it comes beside the others
    static void describe(Describe<WeightedCollectionNumberEntry>&);
};

struct WeightedRandomGrantOutcome : DrinkOutcome {
    std::string grantType = "CHIPS";
    util::i18n::Translation explicitDescription; // instead of the usual one, with the smallest and the largest amount
    std::vector<Ref<const WeightedCollectionNumberEntry>> entries;

    double largestElement() const;
    double smallestElement() const;
    double averageElement() const;
    std::string description(int32_t rounds) const override;
    Payout expectedPayout() const override;
    static void describe(Describe<WeightedRandomGrantOutcome>&);
};

// A drink that brings luck for a while.
struct DrinkSpec : CurrencyPurchasableSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation flagText; // a few words on a banner; empty: none
    int32_t maxActionCount = 0; // sips
    std::string defaultKingCurrency = "CHIPS"; // in which its king is found
    std::vector<Ref<const DrinkOutcome>> outcomes;

    DrinkOutcome::Payout expectedPayout() const;
    double expectedChipPayout() const;
    std::string description() const; // of all that it may pay

    std::string bundleName() const override { return "Drink"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<DrinkSpec>&);
};

}
