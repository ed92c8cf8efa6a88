#include "texts/LocaleFormats.h"
#include "base/Numbers.h"
#include "core/TimeUtil.h"
#include "texts/I18NManager.h"
#include <array>
#include <memory>
#include <unicode/datefmt.h>
#include <unicode/locid.h>
#include <unicode/simpletz.h>
#include <unicode/stringoptions.h>
#include <unicode/uchar.h>
#include <unicode/uloc.h>
#include <unicode/unistr.h>
#include <unicode/unum.h>
#include <unicode/ureldatefmt.h>
#include <unicode/ustring.h>
#include <unicode/utf8.h>
#include <vector>

namespace util::i18n {

namespace {

std::string utf8(const UChar* text, int32_t length)
{
    std::array<char, 256> buffer;
    UErrorCode status = U_ZERO_ERROR;
    int32_t written = 0;
    u_strToUTF8(buffer.data(), int32_t(buffer.size()), &written, text, length, &status);
    return U_SUCCESS(status) ? std::string(buffer.data(), size_t(written)) : std::string();
}

// Creating or changing an ICU formatter takes a hundred times as long as using it, so each combination of options has its own.
struct NumberFormat {
    std::string locale;
    int decimals;
    bool hasGrouping;
    icu::LocalUNumberFormatPointer format;

    NumberFormat(const std::string& locale, int decimals, bool hasGrouping)
        : locale(locale)
        , decimals(decimals)
        , hasGrouping(hasGrouping)
        , format(open(UNUM_DECIMAL, locale))
    {
        unum_setAttribute(format.getAlias(), UNUM_MIN_FRACTION_DIGITS, 0);
        unum_setAttribute(format.getAlias(), UNUM_MAX_FRACTION_DIGITS, decimals);
        unum_setAttribute(format.getAlias(), UNUM_GROUPING_USED, hasGrouping);
        unum_setAttribute(format.getAlias(), UNUM_ROUNDING_MODE, UNUM_ROUND_HALFUP);
    }

    static UNumberFormat* open(UNumberFormatStyle style, const std::string& locale)
    {
        UErrorCode status = U_ZERO_ERROR;
        return unum_open(style, nullptr, 0, locale.c_str(), nullptr, &status);
    }
};

UNumberFormat* numberFormat(const std::string& locale, int decimals, bool hasGrouping)
{
    static thread_local std::vector<NumberFormat> formats;
    for (const NumberFormat& each : formats) {
        if (each.decimals == decimals && each.hasGrouping == hasGrouping && each.locale == locale)
            return each.format.getAlias();
    }
    return formats.emplace_back(locale, decimals, hasGrouping).format.getAlias();
}

std::string format(UNumberFormat* format, double number)
{
    std::array<UChar, 400> buffer;
    UErrorCode status = U_ZERO_ERROR;
    const int32_t length = unum_formatDouble(format, number, buffer.data(), int32_t(buffer.size()), nullptr, &status);
    return U_SUCCESS(status) ? utf8(buffer.data(), length) : numberText(number);
}

}

std::string formatDecimal(double number, int mostDecimals, bool hasGrouping)
{
    return format(numberFormat(I18NManager::localeId(), mostDecimals, hasGrouping), number + 0.); // avoids "-0"
}

double parseDecimal(std::string_view text)
{
    std::array<UChar, 128> buffer;
    UErrorCode status = U_ZERO_ERROR;
    int32_t length = 0, end = 0;
    u_strFromUTF8(buffer.data(), int32_t(buffer.size()), &length, text.data(), int32_t(text.size()), &status);
    if (U_FAILURE(status))
        return unset;
    const double number = unum_parseDouble(numberFormat(I18NManager::localeId(), 3, true), buffer.data(), length, &end, &status);
    return U_SUCCESS(status) && end == length ? number : unset;
}

std::string formatDollars(double number, int mostDecimals, bool hasGrouping)
{
    static const std::string american = "en_US";
    std::string text = format(numberFormat(american, mostDecimals, hasGrouping), number + 0.);
    return text.insert(text.starts_with('-') ? 1 : 0, 1, '$');
}

std::string formatLocalCurrency(double number)
{
    // Without a country there is no currency: use the country with the most speakers of the language.
    std::array<char, ULOC_FULLNAME_CAPACITY> whole{};
    UErrorCode status = U_ZERO_ERROR;
    uloc_addLikelySubtags(I18NManager::localeId().c_str(), whole.data(), int32_t(whole.size()), &status);
    const icu::LocalUNumberFormatPointer currency(NumberFormat::open(UNUM_CURRENCY, whole.data()));
    return format(currency.getAlias(), number);
}

std::string formatPrice(double number, const std::string& currencyCode)
{
    const icu::LocalUNumberFormatPointer form(NumberFormat::open(UNUM_CURRENCY_ISO, I18NManager::localeId()));
    const std::u16string code(currencyCode.begin(), currencyCode.end());
    UErrorCode status = U_ZERO_ERROR;
    unum_setTextAttribute(form.getAlias(), UNUM_CURRENCY_CODE, code.data(), int32_t(code.size()), &status);
    return format(form.getAlias(), number);
}

std::string formatDate(Date date, bool isDate, bool isShort)
{
    const icu::DateFormat::EStyle style = isShort ? icu::DateFormat::kShort : icu::DateFormat::kLong;
    const icu::Locale locale(I18NManager::localeId().c_str());
    const std::unique_ptr<icu::DateFormat> form(
        isDate ? icu::DateFormat::createDateInstance(style, locale) : icu::DateFormat::createTimeInstance(style, locale));
    if (!form)
        return date.text();
    form->adoptTimeZone(new icu::SimpleTimeZone(TimeUtil::zoneMinutes(date) * 60'000, {}));
    icu::UnicodeString text;
    std::string written;
    return form->format(date.milliseconds, text).toUTF8String(written);
}

std::string formatAge(Date date, Date now)
{
    if (I18NManager::localeId().starts_with("en"))
        return TimeUtil::getRelativeDate(date, now, true);
    constexpr double minute = 60, hour = 3600, day = 86400;
    const double passed = (now.milliseconds - date.milliseconds) / 1000, size = std::abs(passed);
    if (!(size < 7 * day))
        return date.isSet() ? formatDate(date, true, false) : "";
    const auto [unit, seconds] = size < minute ? std::pair(UDAT_REL_UNIT_SECOND, day) // "now"
        : size < hour                          ? std::pair(UDAT_REL_UNIT_MINUTE, minute)
        : size < day                           ? std::pair(UDAT_REL_UNIT_HOUR, hour)
                                               : std::pair(UDAT_REL_UNIT_DAY, day);
    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalURelativeDateTimeFormatterPointer form(ureldatefmt_open(
        I18NManager::localeId().c_str(), nullptr, UDAT_STYLE_LONG, UDISPCTX_CAPITALIZATION_FOR_BEGINNING_OF_SENTENCE, &status));
    std::array<UChar, 256> buffer;
    const int32_t length = ureldatefmt_format(
        form.getAlias(), -std::trunc(passed / seconds), unit, buffer.data(), int32_t(buffer.size()), &status);
    return U_SUCCESS(status) ? utf8(buffer.data(), length) : formatDate(date, true, false);
}

std::string inCapitals(const std::string& text)
{
    std::string capitals;
    return icu::UnicodeString::fromUTF8(text).toUpper(icu::Locale(I18NManager::localeId().c_str())).toUTF8String(capitals);
}

std::string asSentence(const std::string& text)
{
    std::string sentence;
    return icu::UnicodeString::fromUTF8(text)
        .toTitle(nullptr, icu::Locale(I18NManager::localeId().c_str()), U_TITLECASE_SENTENCES | U_TITLECASE_NO_LOWERCASE)
        .toUTF8String(sentence);
}

std::string isolated(const std::string& word)
{
    constexpr const char *begin = "\u2068", *end = "\u2069";
    const bool isFromRight = uloc_isRightToLeft(I18NManager::localeId().c_str());
    for (size_t at = 0; at < word.size();) {
        UChar32 letter;
        U8_NEXT(word, at, word.size(), letter);
        const UCharDirection direction = u_charDirection(letter);
        if (isFromRight ? direction == U_LEFT_TO_RIGHT : direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC)
            return begin + word + end;
    }
    return word;
}

}
