#pragma once
#include "records/SharedSpecs.h"

namespace dataModel::spec {

// One possible payout of a drink. The server draws it; the client only uses it to describe the drink.
struct DrinkOutcome : Record {
    using Payout = Dictionary<std::string, double>; // by currency
    virtual std::string description(int32_t /*rounds*/) const { return {}; } // for a drink that lasts so many rounds
    virtual Payout expectedPayout() const { return {}; } // expected payout of one round
    static void describe(Describe<DrinkOutcome>&);
};

struct WeightedCollectionNumberEntry : Record {
    double element = 0, weight = 0; // an amount, and its probability relative to the other entries
    static void describe(Describe<WeightedCollectionNumberEntry>&);
};

struct WeightedRandomGrantOutcome : DrinkOutcome {
    std::string grantType = "CHIPS";
    // Replaces the usual description; its placeholders are the smallest and the largest amount.
    util::i18n::Translation explicitDescription;
    std::vector<Ref<const WeightedCollectionNumberEntry>> entries;

    double largestElement() const;
    double smallestElement() const;
    double averageElement() const;
    std::string description(int32_t rounds) const override;
    Payout expectedPayout() const override;
    static void describe(Describe<WeightedRandomGrantOutcome>&);
};

// A drink that pays something after each round until it is empty.
struct DrinkSpec : CurrencyPurchasableSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation flagText; // text of a banner on the drink; empty: no banner
    int32_t maxActionCount = 0; // number of rounds that it lasts
    std::string defaultKingCurrency = "CHIPS"; // the currency whose winnings decide who is drink king
    std::vector<Ref<const DrinkOutcome>> outcomes;

    DrinkOutcome::Payout expectedPayout() const;
    double expectedChipPayout() const;
    std::string description() const; // text about all possible payouts

    std::string bundleName() const override { return "Drink"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<DrinkSpec>&);
};

}
