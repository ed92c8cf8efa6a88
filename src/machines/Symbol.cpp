#include "machines/Symbol.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace dataModel::spec {

bool Symbol::isSameAs(const Symbol* other) const
{
    return other && (other->name == name || std::ranges::find(sameAs, other->name) != sameAs.end());
}

void Symbol::setAnimateMode(const std::string& mode)
{
    _animateMode = mode;
    std::string upper = mode;
    std::ranges::transform(upper, upper.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    static constexpr std::pair<std::string_view, AnimFlags> words[] = {{"MATCHED", ANIMFLAG_MATCHED},
        {"VISIBLE", ANIMFLAG_VISIBLE}, {"HIGHLIGHT", ANIMFLAG_HIGHLIGHT}, {"RESET", ANIMFLAG_RESET}};
    for (const auto& [word, flag] : words) {
        if (upper.find(word) != std::string::npos)
            animFlags |= flag;
    }
    if (upper.find("NONE") != std::string::npos)
        animFlags = ANIMFLAG_NONE;
}

void Symbol::describe(Describe<Symbol>& c)
{
    using T = Symbol;
    c.fields<&T::id, &T::name, &T::sameAs, &T::wild, &T::wildable, &T::sticky, &T::image, &T::spinImage, &T::altImages,
        &T::imageLists, &T::styles, &T::legacy, &T::paytableImage, &T::part, &T::height, &T::clipTop, &T::clipBottom, &T::random,
        &T::specialReplace>();
    c.fields<&T::lineMultiplier, &T::showInPaytable, &T::sortOrder, &T::reelSortOrder, &T::animation, &T::visibleSound,
        &T::matchedSound, &T::highlightSound, &T::highlightSoundMode, &T::tags>();
    c.fields<&T::title, &T::bonus, &T::icon, &T::label, &T::color, &T::multiplier>();
    c.property<&T::animateMode, &T::setAnimateMode>("animateMode");
}

}
