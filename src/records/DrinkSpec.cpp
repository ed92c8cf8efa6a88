#include "records/DrinkSpec.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::spec {

using util::i18n::Translation;

double WeightedRandomGrantOutcome::largestElement() const
{
    double largest = entries.empty() ? 0 : entries.front()->element;
    for (const auto& entry : entries)
        largest = std::max(largest, entry->element);
    return largest;
}

double WeightedRandomGrantOutcome::smallestElement() const
{
    double smallest = entries.empty() ? 0 : entries.front()->element;
    for (const auto& entry : entries)
        smallest = std::min(smallest, entry->element);
    return smallest;
}

double WeightedRandomGrantOutcome::averageElement() const
{
    double sum = 0, weights = 0;
    for (const auto& entry : entries) {
        sum += entry->element * entry->weight;
        weights += entry->weight;
    }
    return weights != 0 ? sum / weights : 0;
}

std::string WeightedRandomGrantOutcome::description(int32_t rounds) const
{
    if (!explicitDescription.isEmpty())
        return explicitDescription.get({smallestElement(), largestElement()});
    return Translation::get(
        "Drink", "Description_WeightedRandomGrantOutcome_" + util::StringUtil::lowerCase(grantType), {largestElement() * rounds});
}

DrinkOutcome::Payout WeightedRandomGrantOutcome::expectedPayout() const
{
    Payout payout;
    payout[grantType] = averageElement();
    return payout;
}

DrinkOutcome::Payout DrinkSpec::expectedPayout() const
{
    DrinkOutcome::Payout sum;
    for (const auto& outcome : outcomes) {
        const DrinkOutcome::Payout one = outcome->expectedPayout();
        for (const auto& [currency, amount] : one)
            sum[currency] += amount;
    }
    return sum;
}

double DrinkSpec::expectedChipPayout() const
{
    const DrinkOutcome::Payout all = expectedPayout();
    const double* chips = all.find("CHIPS");
    return chips ? *chips : 0;
}

std::string DrinkSpec::description() const
{
    std::string text;
    for (const auto& outcome : outcomes)
        text += (text.empty() ? "" : " + ") + outcome->description(maxActionCount);
    return text;
}

void DrinkOutcome::describe(Describe<DrinkOutcome>& c)
{
    c.alias("dataModel.drinkOutcomes.DrinkOutcome");
}

void WeightedCollectionNumberEntry::describe(Describe<WeightedCollectionNumberEntry>& c)
{
    using T = WeightedCollectionNumberEntry;
    c.fields<&T::element, &T::weight>();
}

void WeightedRandomGrantOutcome::describe(Describe<WeightedRandomGrantOutcome>& c)
{
    using T = WeightedRandomGrantOutcome;
    c.base<DrinkOutcome>();
    c.alias("dataModel.drinkOutcomes.WeightedRandomGrantOutcome");
    c.fields<&T::grantType, &T::explicitDescription, &T::entries>();
}

void DrinkSpec::describe(Describe<DrinkSpec>& c)
{
    using T = DrinkSpec;
    c.base<CurrencyPurchasableSpec>();
    c.fields<&T::flagText, &T::maxActionCount, &T::defaultKingCurrency>();
    c.field<&T::outcomes>().family("dataModel.spec");
}

}
