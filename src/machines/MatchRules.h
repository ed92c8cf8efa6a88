#pragma once
#include "machines/Reel.h"
#include "texts/Translation.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace dataModel::slots::match {

// The condition under which a combination wins. The server decides wins; the client uses the rules for the paytable and for
// statistics.
struct BaseMatch : Record {
    util::i18n::Translation displayName, displayDescription; // for the feature that the combination starts
    bool anyOf = false, distinct = false;
    std::vector<int32_t> counts; // winning numbers of symbols; each has its own payout
    std::vector<std::string> symbols, spinTypes; // spinTypes: "BET", "FREE", "SOCIAL"; empty: all spins
    bool isSpinType(std::string_view) const;
    int32_t getSymbolId(const spec::SlotMachineSpec&, std::string_view symbol) const; // 0: not a symbol of this rule

    // The number of combinations of reel stops in which the rule wins, for each count. Line matches give these figures for each
    // symbol. Rules that can't be calculated throw std::logic_error.
    virtual std::vector<double> test(const spec::ReelSet&, int windowHeight) const;
    static void describe(Describe<BaseMatch>&);

protected:
    int countSymbolsByName(const spec::Reel&) const; // number of places with any of the symbols
};

struct LineMatch : BaseMatch { // a row of the same symbol from the left
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<LineMatch>&);
};

struct LineMultiMatch : BaseMatch { // a row of any of the symbols from the left
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<LineMultiMatch>&);
};

struct LineScatterMatch : LineMultiMatch {
    static void describe(Describe<LineScatterMatch>&);
};

struct SequenceMatch : BaseMatch { // from the left, each reel with its own symbol
    std::vector<double> test(const spec::ReelSet&, int windowHeight) const override;
    static void describe(Describe<SequenceMatch>&);
};

struct ScatterMatch : BaseMatch { // anywhere on the reels, at most once per reel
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
