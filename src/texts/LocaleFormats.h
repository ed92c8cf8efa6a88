#pragma once
#include "base/Date.h"

namespace util::i18n {

// Numbers, amounts and dates as the player's country writes them. Zeros at the end of a fraction are left out.
std::string formatDecimal(double, int mostDecimals = 3, bool hasGrouping = true);
double parseDecimal(std::string_view); // NaN for what is no number
std::string formatDollars(double, int mostDecimals, bool hasGrouping = true); // as in the United States: "$1,234.5"
std::string formatLocalCurrency(double);
std::string formatPrice(double, const std::string& currencyCode); // "USD 4.99", "4,99 USD"
std::string formatDate(Date, bool isDate, bool isShort); // or the time of the day

}
