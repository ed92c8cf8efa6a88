#pragma once
#include <string>
#include <string_view>
#include <vector>

// Card codes as text: with the symbols of their suits, in colours.
namespace util::CardUtil {

std::string symbolCard(std::string_view code); // "As" becomes "A♠"; anything else stays as it is
std::string colorCard(std::string_view card); // in a font tag, for the game log on the dark table
std::string colorButtonCard(std::string_view card); // only the suit is coloured, for bright buttons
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
// Held cards are in brackets.
std::vector<std::string> videoPokerHeldCards(const std::vector<std::string>& dealt, const std::vector<std::string>& final);

}
