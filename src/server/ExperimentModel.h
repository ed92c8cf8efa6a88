#pragma once
#include "records/Experiment.h"
#include "wiring/Inject.h"

namespace model {

class LoginModel;

// The experiment tags of this player.
class ExperimentModel : public Object {
public:
    using Experiment = dataModel::spec::Experiment;

    const std::vector<std::string>& tags() const { return _tags; } // sorted, each once
    // Adds to them. What another player was granted goes; what came before any login stays.
    void setTags(const std::vector<std::string>&);

    bool has(std::string_view tag) const { return Experiment::hasVariant(_tags, tag); } // "exp.poker.on"
    std::optional<std::string> variant(std::string_view experiment) const { return Experiment::getVariant(_tags, experiment); }

private:
    Inject<LoginModel> _login;
    std::vector<std::string> _tags, _startTags;
    std::string _userId; // whose tags they are
};

}
