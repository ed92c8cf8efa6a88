#include "reels/MultipleDrumReel.h"
#include "display/Container.h"
#include "reflect/Describe.h"

namespace util {

// Without a container for this reel (-1: a style over the whole window) the container of all reels is used.
display::Container& MultipleDrumReel::getClipContainer(int reelSet, int reel) const
{
    display::Container& all = DrumReel::getClipContainer(reelSet, reel);
    auto* drum = reel >= 0 && reel < all.numChildren() ? dynamic_cast<display::Container*>(all.childAt(reel)) : nullptr;
    return drum ? *drum : all;
}

void MultipleDrumReel::setSymbolPosition(BaseSymbol& symbol, Point at, int reel)
{
    DrumReel::setSymbolPosition(symbol, {symbolWidth / 2., at.y}, reel);
}

void MultipleDrumReel::findSymbolNames()
{
    using namespace dataModel::slots;
    for (const auto& entry : _spec->paytable) {
        if (!entry->when || entry->when->symbols.empty())
            continue;
        const std::string& first = entry->when->symbols.front();
        const auto* payout = entry->payouts.empty() ? nullptr : entry->payouts.front().get();
        if (bonusSymbolName.empty()
            && (dynamic_cast<const match::BonusMatch*>(entry->when.get()) || dynamic_cast<const Bonus*>(payout)))
            bonusSymbolName = first;
        if (scatterSymbolName.empty() && dynamic_cast<const MultiPayout*>(payout) && first == "Scatter")
            scatterSymbolName = first;
    }
}

void MultipleDrumReel::describe(Describe<MultipleDrumReel>& c)
{
    c.base<DrumReel>();
}

}
