#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace util {

namespace i18n {
class Translation;
}

// Formats amounts of money to fit into little space, and lists the game's languages.
struct LocUtil {
    // 1234567 becomes "$1.23M" with a charLimit of 6; -1: no limit. Amounts with "$" are the same in every language.
    static std::string numberToCurrency(double number, bool showDecimal = false, bool showCurrency = true, int charLimit = -1,
        int maxDecimalPlaces = 2, bool showGrouping = true);
    struct Shortened {
        double amount;
        int exponent; // 3 for thousands, 6 for millions ...
    };
    static Shortened suffixCurrency(double amount, int limit);
    static std::string numberWithGrouping(double);
    static double parseFormattedNumber(std::string_view); // NaN if it is no number
    static std::string numberToOrdinal(int32_t); // "22nd"; always English
    static std::string buildUSDPriceFromCredits(int32_t); // a credit is ten cents: "$0.50 USD"

    // The translators' formats for one number: LocUtil::SHORT_NUMBER().get({price})
    static const i18n::Translation &NUMBER(), &SHORT_NUMBER(), &SHORT_CURRENCY(), &MEDIUM_CURRENCY();

    // The languages that a player can choose, in the order of the list
    static constexpr std::string_view SUPPORTED_LANGUAGES[]
        = {"English", "French", "German", "Spanish", "Turkish", "Portuguese", "Russian", "Japanese", "SimplifiedChinese",
            "TraditionalChinese", "Korean", "Italian", "Nederlands", "Norsk", "Swedish", "Danish", "Greek", "Arabic"};
    struct Language {
        std::string_view name, localeId;
    };
    static std::span<const Language> languageToLocaleMap(); // also contains languages that aren't offered
    static std::string findLanguageForLocaleId(std::string_view localeId); // "Portuguese" for "pt_BR"
    static std::string findLocaleIdForLanguage(std::string_view language); // in the server's spelling
    static bool LocaleUsesSystemFont(std::string_view localeId); // true if the game's own fonts lack the letters
};

}
