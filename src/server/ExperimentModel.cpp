#include "server/ExperimentModel.h"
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

}
