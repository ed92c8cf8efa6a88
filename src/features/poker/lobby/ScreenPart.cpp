#include "poker/lobby/ScreenPart.h"
#include "animations/AnimationUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CurrencyType.h"
#include "texts/Translation.h"

namespace mediator {

using enums::CurrencyType;

void Hover::touched(const display::TouchEvent& event, const display::DisplayObject& area, display::DisplayObject& animated)
{
    if (!event.touch(&area, display::TouchPhase::Hover)) {
        if (_animated == &animated)
            _animated = nullptr;
        animations::AnimationUtil::animate(&animated, "offHover");
    } else if (_animated != &animated) {
        _animated = &animated;
        animations::AnimationUtil::animate(&animated, "onHover");
    }
}

void Hover::leave()
{
    if (_animated)
        animations::AnimationUtil::animate(_animated.get(), "offHover");
    _animated = nullptr;
}

bool isPremium(std::string_view currency)
{
    return currency == CurrencyType::ZOL_TS || currency == enums::GrantType::ZOLTS;
}

double balanceOf(const model::ZAZSlotsPlayerModel& player, std::string_view currency)
{
    return currency == CurrencyType::CHIPS    ? double(player.chips)
        : currency == CurrencyType::SNG_ENTRY ? player.sngEntryTokens()
        : isPremium(currency)                 ? double(player.zolts)
                                              : 0;
}

std::string titleOf(std::string_view theme)
{
    if (const auto name = util::i18n::Translation::forceGet("Poker", "theme_" + std::string(theme)))
        return *name;
    std::string title;
    for (const char letter : theme) {
        if (letter >= 'A' && letter <= 'Z' && !title.empty())
            title += ' ';
        title += letter;
    }
    return title;
}

std::string categoryName(const Value& stakeCategory)
{
    return util::i18n::Translation::get("Poker", "filter_stakeCategory_" + stakeCategory.toText());
}

}
