#include "languages/ProfanityFilter.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/StringUtil.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PlayerSettingsData.h"
#include "reflect/Describe.h"

namespace util {

namespace {

constexpr size_t longestMessage = 8192; // bytes; nobody types longer messages

struct Replacement {
    std::string_view written, meant;
};
constexpr Replacement replacements[]
    = {{"@", "a"}, {"|<", "k"}, {"|/|", "m"}, {"||", "n"}, {"ä", "a"}, {"ã", "a"}, {"â", "a"}, {"á", "a"}, {"à", "a"}, {"å", "a"},
        {"é", "e"}, {"è", "e"}, {"ë", "e"}, {"ê", "e"}, {"§", "s"}, {"$", "s"}, {"£", "l"}, {"€", "e"}, {"ü", "u"}, {"û", "u"},
        {"ú", "u"}, {"ù", "u"}, {"î", "i"}, {"ï", "i"}, {"í", "i"}, {"ì", "i"}, {"ÿ", "y"}, {"ý", "y"}, {"ö", "o"}, {"ô", "o"},
        {"õ", "o"}, {"ó", "o"}, {"ò", "o"}, {"Ä", "A"}, {"Ã", "A"}, {"Â", "A"}, {"Á", "A"}, {"À", "A"}, {"Å", "A"}, {"É", "E"},
        {"È", "E"}, {"Ë", "E"}, {"Ê", "E"}, {"Ü", "U"}, {"Û", "U"}, {"Ú", "U"}, {"Ù", "U"}, {"Î", "I"}, {"Ï", "I"}, {"Í", "I"},
        {"Ì", "I"}, {"Ÿ", "Y"}, {"Ý", "Y"}, {"Ö", "O"}, {"Ô", "O"}, {"Õ", "O"}, {"Ó", "O"}, {"Ò", "O"}, {"(.)", "boob"}};

}

void ProfanityFilter::read(const dataModel::spec::ProfanityFilterSpec& spec)
{
    _rules.emplace();
    for (const std::string& expression : spec.filter) {
        try {
            _rules->push_back({Pattern(expression, Pattern::Ignored), std::string(utf16Length(expression), '*')});
        } catch (const DataError& error) {
            log(Level::WARNING, "The profanity filter leaves out " + expression + ": " + error.message());
        }
    }
}

std::string ProfanityFilter::filter(std::string_view message)
{
    if (!_rules) {
        if (auto spec = _gameSpecs->getSpec<dataModel::spec::ProfanityFilterSpec>(1))
            read(*spec);
    }
    std::string text = mendUtf8(message.substr(0, longestMessage)) + " "; // some expressions need a blank after the word
    for (const Replacement& each : replacements) {
        for (size_t at = text.find(each.written); at != text.npos; at = text.find(each.written, at + each.meant.size()))
            text.replace(at, each.written.size(), each.meant);
    }
    if (_rules) {
        for (const Rule& rule : *_rules)
            text = rule.pattern.replacedIn(text, rule.mask);
    }
    return std::string(StringUtil::trim(text));
}

std::string ProfanityFilter::readable(std::string_view message)
{
    if (_player->settings && !_player->settings->profanityFilterEnabled)
        return std::string(message);
    std::string masked = filter(message), written(StringUtil::trim(mendUtf8(message.substr(0, longestMessage))));
    return std::ranges::count(masked, '*') > std::ranges::count(written, '*') ? masked : written;
}

}

void dataModel::spec::ProfanityFilterSpec::describe(Describe<ProfanityFilterSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&ProfanityFilterSpec::filter>();
}
