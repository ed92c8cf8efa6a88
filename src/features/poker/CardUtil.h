#pragma once
#include <string>
#include <string_view>
#include <vector>

// Cards in texts: with the signs of their suits, and in their colours.
namespace util::CardUtil {

std::string symbolCard(std::string_view code); // "As" becomes "A♠"; anything else stays as it is
std::string colorCard(std::string_view card); // in a tag of its colour, for the log on the dark table
std::string colorButtonCard(std::string_view card); // the suit alone, on a bright button
inline std::string symbolCardUnicode(std::string_view code)
{
    return symbolCard(code);
}
inline std::string coolCard(std::string_view code)
{
    return colorCard(symbolCard(code));
}
inline std::string coolButtonCard(std::string_view code)
{
    return colorButtonCard(symbolCard(code));
}

std::vector<std::string> symbolCards(const std::vector<std::string>& codes);
std::vector<std::string> colorCards(const std::vector<std::string>& cards);
std::vector<std::string> coolCards(const std::vector<std::string>& codes);
std::vector<std::string> videoPokerHeldCards(
    const std::vector<std::string>& dealt, const std::vector<std::string>& final); // those that were held in brackets

}
