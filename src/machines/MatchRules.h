#pragma once
#include "machines/Reel.h"
#include "texts/Translation.h"

namespace dataModel::slots::match {

// When a combination wins. The server judges; here it says what the paytable shows, and how often it can come.
struct BaseMatch : Record {
    util::i18n::Translation displayName, displayDescription; // of the feature that it starts
    bool anyOf = false, distinct = false;
    std::vector<int32_t> counts; // of symbols; each has its own payout
    std::vector<std::string> symbols, spinTypes; // "BET", "FREE", "SOCIAL"; none: in all spins
    bool isSpinType(std::string_view) const;

    // On how many of all ways in which the reels can stop it wins: a figure for each count, and for line matches for each symbol
    // before that. std::logic_error from rules that cannot be counted.
    virtual std::vector<double> test(const spec::ReelSet&, int windowHeight) const;
    static void describe(Describe<BaseMatch>&);

protected:
    int countSymbolsByName(const spec::Reel&) const; // places with any of the symbols
};

struct LineMatch : BaseMatch { // from the left, each symbol by itself
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<LineMatch>&);
};

struct LineMultiMatch : BaseMatch { // from the left, any mix of the symbols
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<LineMultiMatch>&);
};

struct LineScatterMatch : LineMultiMatch {
    static void describe(Describe<LineScatterMatch>&);
};

struct SequenceMatch : BaseMatch { // from the left, each symbol on its own reel
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<SequenceMatch>&);
};

struct ScatterMatch : BaseMatch { // anywhere, on so many reels
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<ScatterMatch>&);
};

struct BonusMatch : ScatterMatch {
    static void describe(Describe<BonusMatch>&);
};

struct ColumnCountMatch : BaseMatch {
    std::string symbol;
    static void describe(Describe<ColumnCountMatch>&);
};

}
