#include "records/Experiment.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

bool Experiment::hasVariant(const Tags& tags, std::string_view tag)
{
    return std::ranges::find(tags, tag) != tags.end();
}

std::optional<std::string> Experiment::getVariant(const Tags& tags, std::string_view experiment)
{
    const std::string begin = std::string(PREFIX) + std::string(experiment) + ".";
    auto found = std::ranges::find_if(tags, [&](const std::string& tag) { return tag.starts_with(begin); });
    return found == tags.end() ? std::nullopt : std::optional(found->substr(found->rfind('.') + 1));
}

bool Experiment::removeVariant(Tags& tags, std::string_view experiment)
{
    const std::string begin = std::string(PREFIX) + std::string(experiment);
    return std::erase_if(tags, [&](const std::string& tag) { return tag.starts_with(begin); }) > 0;
}

void Experiment::describe(Describe<Experiment>& c)
{
    using T = Experiment;
    c.base<BaseSpec>();
    c.fields<&T::name, &T::variants, &T::minUserCreatedDate>();
}

}
