#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace util {

namespace i18n {
class Translation;
}

// Amounts as short as their place needs them, and the languages of the game.
struct LocUtil {
    // 1234567 is "$1.23M" when there is room for six characters; -1: as long as it gets. Amounts with "$" look the same in every
    // language.
    static std::string numberToCurrency(double number, bool showDecimal = false, bool showCurrency = true, int charLimit = -1,
        int maxDecimalPlaces = 2, bool showGrouping = true);
    struct Shortened {
        double amount;
        int exponent; // 3 for thousands, 6 for millions ...
    };
    static Shortened suffixCurrency(double amount, int limit);
    static std::string numberWithGrouping(double);
    static double parseFormattedNumber(std::string_view); // NaN for what is none
    static std::string numberToOrdinal(int32_t); // "22nd", in every language
    static std::string buildUSDPriceFromCredits(int32_t); // ten cents each: "$0.50 USD"

    // Those that a player can choose, in this order.
    static constexpr std::string_view SUPPORTED_LANGUAGES[]
        = {"English", "French", "German", "Spanish", "Turkish", "Portuguese", "Russian", "Japanese", "SimplifiedChinese",
            "TraditionalChinese", "Korean", "Italian", "Nederlands", "Norsk", "Swedish", "Danish", "Greek", "Arabic"};
    static std::string findLanguageForLocaleId(std::string_view localeId); // "Portuguese" for "pt_BR"
    static std::string findLocaleIdForLanguage(std::string_view language); // as the server calls it
    static bool LocaleUsesSystemFont(std::string_view localeId); // the game's own fonts lack its letters
};

}
