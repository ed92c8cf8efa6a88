#pragma once
#include <map>
#include <string>

namespace house {

using Purses = std::map<std::string, double>; // amounts by currency: "CHIPS", "BINGO_BEANS"; see Guest::purse

}
