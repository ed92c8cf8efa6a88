#include "server/ExperimentModel.h"
#include "records/ActiveExperiments.h"
#include "server/LoginModel.h"

namespace model {

void ExperimentModel::setTags(const std::vector<std::string>& tags)
{
    const std::string& userId = _login->userId;
    if (!userId.empty()) { // each login brings the whole list
        _userId = userId;
        _tags = _startTags;
    }
    _tags.insert(_tags.end(), tags.begin(), tags.end());
    std::ranges::sort(_tags);
    auto again = std::ranges::unique(_tags);
    _tags.erase(again.begin(), again.end());
    if (_userId.empty())
        _startTags = _tags;
}

bool ExperimentModel::has(std::string_view experiment, std::string_view variant) const
{
    return has(std::string(Experiment::PREFIX).append(experiment).append(".").append(variant));
}

bool ExperimentModel::offersPoker() const
{
    return has(enums::ActiveExperiments::POKER_ON) || has(enums::ActiveExperiments::MOBILEPOKER_ON);
}

}
