#pragma once
#include "base/Date.h"
#include "records/BaseSpec.h"
#include <optional>
#include <string>
#include <vector>

namespace dataModel::spec {

// The server tries things out on its players. A tag such as "exp.poker.on" grants one variant of an experiment; the tags of this
// player are in model::ExperimentModel.
struct Experiment : BaseSpec {
    static constexpr std::string_view PREFIX = "exp.";
    using Tags = std::vector<std::string>;

    std::string name;
    std::vector<std::string> variants;
    Date minUserCreatedDate;
    static void describe(Describe<Experiment>&);

    static bool hasVariant(const Tags&, std::string_view tag); // the whole of it
    static std::optional<std::string> getVariant(const Tags&, std::string_view experiment); // "on"; none: it takes no part
    static bool removeVariant(Tags&, std::string_view experiment); // and of all whose names begin like it
};

}
