#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <string>
#include <vector>

// The rules of video poker. A card is a rank and a suit, "Th"; the joker is "Zj".
namespace house::videopoker {

constexpr size_t handSize = 5;
using Cards = std::vector<std::string>;

Cards shuffle(const Value& spec, const Value& wished, Random&); // all cards of the machine, the wished ones on top

// The first row of the machine's paytable that the hand matches, counted from 1; 0: none.
int judge(const Value& spec, const Cards& hand);

// The place of the last replaced card, counted from 1, if that card can still make a flush or better; else 0.
int anticipateAt(const Value& spec, const Cards& hand, const std::vector<int>& replaced);

}
