#pragma once
#include "base/Date.h"
#include "records/BaseSpec.h"
#include <optional>
#include <string>
#include <vector>

namespace dataModel::spec {

// A/B tests of the server. A tag such as "exp.poker.on" puts the player into the variant "on" of the experiment "poker". The tags
// of this player are in model::ExperimentModel.
struct Experiment : BaseSpec {
    static constexpr std::string_view PREFIX = "exp.";
    using Tags = std::vector<std::string>;

    std::string name;
    std::vector<std::string> variants;
    Date minUserCreatedDate;
    std::string tagPrefix() const { return std::string(PREFIX) + name; } // "exp.poker"
    static void describe(Describe<Experiment>&);

    static bool hasVariant(const Tags&, std::string_view tag); // compares the whole tag
    static std::optional<std::string> getVariant(
        const Tags&, std::string_view experiment); // such as "on"; none: the player isn't in the experiment
    static bool removeVariant(Tags&, std::string_view experiment); // also removes experiments whose names begin with this one
};

}
