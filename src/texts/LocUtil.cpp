#include "texts/LocUtil.h"
#include "texts/I18NManager.h"
#include "texts/LocaleFormats.h"
#include "texts/Translation.h"
#include <algorithm>
#include <cmath>
#include <cstdio>

namespace util {

namespace {

constexpr int longestBeforeSuffix = 3;
constexpr std::string_view suffixes[] = {"", "K", "M", "B", "T"};
constexpr int highestExponent = 3 * (int(std::size(suffixes)) - 1);

int digits(double number) // including a minus sign
{
    return std::snprintf(nullptr, 0, "%.0f", roundHalfUp(number));
}

constexpr LocUtil::Language languages[] = {{"English", "en"}, {"French", "fr"}, {"Italian", "it"}, {"German", "de"},
    {"Spanish", "es"}, {"Turkish", "tr"}, {"Japanese", "ja"}, {"Korean", "ko"}, {"Danish", "da"}, {"Swedish", "sv"},
    {"Arabic", "ar"}, {"SimplifiedChinese", "zh_CN"}, {"TraditionalChinese", "zh_TW"}, {"Portuguese", "pt_BR"}, {"Russian", "ru"},
    {"Finnish", "fi"}, {"Greek", "el"}, {"Hindi", "hi"}, {"Nederlands", "nl"}, {"Norsk", "nn"}, {"PSEUDO", "xx"}};

}

std::string LocUtil::numberToCurrency(
    double number, bool showDecimal, bool showCurrency, int charLimit, int maxDecimalPlaces, bool showGrouping)
{
    int decimals = showDecimal ? maxDecimalPlaces : 0;
    std::string_view suffix;
    if (charLimit > 0) {
        const Shortened shortened = suffixCurrency(number, charLimit);
        number = shortened.amount;
        if (shortened.exponent > 0) {
            suffix = suffixes[shortened.exponent / 3];
            decimals = std::min(charLimit - digits(number) - 1, maxDecimalPlaces);
        }
    }
    decimals = std::max(decimals, 0);
    std::string text = showCurrency ? i18n::formatDollars(number, decimals, showGrouping)
                                    : i18n::formatDecimal(number, decimals, showGrouping);
    return text.append(suffix);
}

LocUtil::Shortened LocUtil::suffixCurrency(double amount, int limit)
{
    Shortened result{std::floor(amount), 0};
    if (!std::isfinite(amount) || digits(result.amount) <= limit)
        return result;
    while (digits(result.amount) > longestBeforeSuffix && result.exponent < highestExponent) {
        result.amount /= 1000;
        result.exponent += 3;
    }
    return result;
}

std::string LocUtil::numberWithGrouping(double number)
{
    return i18n::formatDecimal(number, 0);
}

double LocUtil::parseFormattedNumber(std::string_view text)
{
    return i18n::parseDecimal(text);
}

std::string LocUtil::numberToOrdinal(int32_t number)
{
    const int last = number % 10, lastTwo = number % 100;
    const char* ending = lastTwo >= 11 && lastTwo <= 19 ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return std::to_string(number) + ending;
}

std::string LocUtil::buildUSDPriceFromCredits(int32_t credits)
{
    char text[32];
    const int64_t cents = std::abs(int64_t(credits)) * 10;
    std::snprintf(
        text, sizeof text, "%s$%lld.%02lld USD", credits < 0 ? "-" : "", (long long)(cents / 100), (long long)(cents % 100));
    return text;
}

const i18n::Translation& LocUtil::NUMBER()
{
    static const i18n::Translation translation("{UI.Number}");
    return translation;
}

const i18n::Translation& LocUtil::SHORT_NUMBER()
{
    static const i18n::Translation translation("{UI.ShortNumber}");
    return translation;
}

const i18n::Translation& LocUtil::SHORT_CURRENCY()
{
    static const i18n::Translation translation("{UI.ShortCurrency}");
    return translation;
}

const i18n::Translation& LocUtil::MEDIUM_CURRENCY()
{
    static const i18n::Translation translation("{UI.MediumCurrency}");
    return translation;
}

std::span<const LocUtil::Language> LocUtil::languageToLocaleMap()
{
    return languages;
}

std::string LocUtil::findLanguageForLocaleId(std::string_view localeId)
{
    const i18n::Locale locale(localeId);
    if (locale.language == "zh")
        return locale.region == "CN" ? "SimplifiedChinese" : locale.region == "TW" ? "TraditionalChinese" : "English";
    auto found = std::ranges::find(languages, locale.language, [](const Language& each) { return each.localeId.substr(0, 2); });
    return std::string(found == std::end(languages) ? languages[0].name : found->name);
}

std::string LocUtil::findLocaleIdForLanguage(std::string_view language)
{
    auto found = std::ranges::find(languages, language, &Language::name);
    return std::string(found == std::end(languages) ? languages[0].localeId : found->localeId);
}

bool LocUtil::LocaleUsesSystemFont(std::string_view localeId)
{
    constexpr std::string_view ids[] = {"ar", "ja", "ko", "zh-CN", "zh-TW", "zh_CN", "zh_TW", "zh__#Hans", "zh__#Hant"};
    return std::ranges::find(ids, localeId) != std::end(ids);
}

}
