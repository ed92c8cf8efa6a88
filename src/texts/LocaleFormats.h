#pragma once
#include "base/Date.h"

namespace util::i18n {

// Formats numbers, amounts and dates for the player's locale. Zeros at the end of a fraction are dropped.
std::string formatDecimal(double, int mostDecimals = 3, bool hasGrouping = true);
double parseDecimal(std::string_view); // NaN if it is no number
std::string formatDollars(double, int mostDecimals, bool hasGrouping = true); // always in American format: "$1,234.5"
std::string formatLocalCurrency(double);
std::string formatPrice(double, const std::string& currencyCode); // "USD 4.99", "4,99 USD"
std::string formatDate(Date, bool isDate, bool isShort); // isDate false: the time of day
std::string formatAge(Date, Date now); // "Just now", "5 minutes ago"; a date if that was long ago
std::string inCapitals(const std::string& text); // "LİMAN" in Turkish, "LIMAN" in other languages
std::string asSentence(const std::string& text); // begins with a capital
// A word for the middle of a sentence. An Arabic name must not turn an English sentence around, nor an English one an Arabic one.
std::string isolated(const std::string& word);

}
