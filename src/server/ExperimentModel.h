#pragma once
#include "records/Experiment.h"
#include "wiring/Inject.h"

namespace model {

class LoginModel;

// The experiments of which this player is part, each with the player's variant.
class ExperimentModel : public Object {
public:
    using Experiment = dataModel::spec::Experiment;

    const std::vector<std::string>& tags() const { return _tags; } // sorted, without duplicates
    // Each login brings the whole list, which replaces the one before. Tags that were set before any login stay.
    void setTags(const std::vector<std::string>&);

    bool has(std::string_view tag) const { return Experiment::hasVariant(_tags, tag); } // "exp.poker.on"
    bool has(std::string_view experiment, std::string_view variant) const; // "poker", "on"
    std::optional<std::string> variant(std::string_view experiment) const { return Experiment::getVariant(_tags, experiment); }
    bool offersPoker() const; // two experiments do

private:
    Inject<LoginModel> _login;
    std::vector<std::string> _tags, _startTags;
    std::string _userId; // the player to whom the tags belong
};

}
