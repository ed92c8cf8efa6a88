#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <string>
#include <vector>

// Video poker as plain rules. A card is a rank and a suit, "Th"; the joker is "Zj".
namespace house::videopoker {

constexpr size_t handSize = 5;
using Cards = std::vector<std::string>;

Cards shuffle(const Value& spec, const Value& wished, Random&); // all cards of the machine; those that are wished lie on top

// The first row of the machine's paytable that the hand fits, counted from 1; 0: it pays nothing.
int judge(const Value& spec, const Cards& hand);

// The last replaced card, counted from 1, when the four others need one more for a flush or better; else 0.
int anticipateAt(const Value& spec, const Cards& hand, const std::vector<int>& replaced);

}
