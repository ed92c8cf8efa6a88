#include "poker/CardUtil.h"
#include <algorithm>

namespace util::CardUtil {

std::string coolButtonCard(std::string_view code)
{
    static constexpr struct {
        char letter;
        std::string_view sign, color;
    } suits[] = {{'s', "\u2660", "#000000"}, {'c', "\u2663", "#000000"}, {'d', "\u2666", "#ff0000"}, {'h', "\u2665", "#ff0000"}};
    const auto* suit
        = code.size() == 2 ? std::ranges::find(suits, code[1], [](const auto& each) { return each.letter; }) : std::end(suits);
    if (suit == std::end(suits))
        return std::string(code);
    return std::string(1, code[0]) + "<font color=\"" + std::string(suit->color) + "\">" + std::string(suit->sign) + "</font>";
}

}
