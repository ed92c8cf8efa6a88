#include "poker/CardUtil.h"
#include <algorithm>

namespace util::CardUtil {

namespace {

const struct Suit {
    char letter;
    std::string_view sign, onTable, onButton;
} suits[] = {{'s', "\u2660", "#A9A9A9", "#000000"}, {'c', "\u2663", "#00ff00", "#000000"}, {'d', "\u2666", "#00ffff", "#ff0000"},
    {'h', "\u2665", "#ff0000", "#ff0000"}};

// Accepts "As" and "A♠".
const Suit* suitOf(std::string_view card)
{
    if (card.size() < 2 || (card[0] & 0x80))
        return nullptr;
    const std::string_view suit = card.substr(1);
    const auto* found = std::ranges::find_if(
        suits, [&](const Suit& each) { return suit == std::string_view(&each.letter, 1) || suit == each.sign; });
    return found == std::end(suits) ? nullptr : found;
}

std::string colored(std::string_view text, std::string_view color)
{
    return "<font color=\"" + std::string(color) + "\">" + std::string(text) + "</font>";
}

template <class F> std::vector<std::string> each(const std::vector<std::string>& cards, F change)
{
    std::vector<std::string> changed;
    for (const std::string& card : cards)
        changed.push_back(change(card));
    return changed;
}

}

std::string symbolCard(std::string_view code)
{
    const Suit* suit = suitOf(code);
    return suit ? std::string(1, code[0]) + std::string(suit->sign) : std::string(code);
}

std::string colorCard(std::string_view card)
{
    const Suit* suit = suitOf(card);
    return suit ? colored(card, suit->onTable) : std::string(card);
}

std::string colorButtonCard(std::string_view card)
{
    const Suit* suit = suitOf(card);
    return suit ? std::string(1, card[0]) + colored(card.substr(1), suit->onButton) : std::string(card);
}

std::vector<std::string> symbolCards(const std::vector<std::string>& codes)
{
    return each(codes, symbolCard);
}

std::vector<std::string> colorCards(const std::vector<std::string>& cards)
{
    return each(cards, colorCard);
}

std::vector<std::string> coolCards(const std::vector<std::string>& codes)
{
    return each(codes, coolCard);
}

std::vector<std::string> videoPokerHeldCards(const std::vector<std::string>& dealt, const std::vector<std::string>& final)
{
    std::vector<std::string> shown = symbolCards(dealt);
    for (size_t at = 0; at < std::min(dealt.size(), final.size()); ++at) {
        if (dealt[at] == final[at])
            shown[at] = "[" + shown[at] + "]";
    }
    return shown;
}

}
