#include "slots/family/FamilyWinDisplay.h"
#include "animations/AnimationUtil.h"
#include "reels/BaseSymbol.h"
#include "slots/machine/SlotMachineView.h"
#include "slots/machine/SlotsControls.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr const char* wildHighlight = "highlightWild";

}

void FamilyWinDisplay::onPaylineAnimationStart(const Turn& turn, bool isFirstTime)
{
    if (!isQuiet())
        _view.playSound("scoreFlash");
    drawTurn(turn);
    _view.controls().setLineWinAmount(turn.payout);
    animateWinningSymbols(turn, isFirstTime);
}

void FamilyWinDisplay::animateWinningSymbols(const Turn& turn, bool isFirstTime)
{
    ClassicWinDisplay::animateWinningSymbols(turn, isFirstTime);
    if (!_view.layout().hasStyle(wildHighlight))
        return;
    const util::ReelEngine& reels = _view.reelEngine();
    size_t shown = 0;
    for (const Cell& cell : turn.cells) {
        const util::BaseSymbol* symbol = symbolAt(cell);
        if (!symbol || !symbol->spec || !symbol->spec->wild)
            continue;
        if (shown == _wildHighlights.size())
            _wildHighlights.push_back(
                _view.instantiateStyle(wildHighlight, &_view.clip(), /*useCache=*/false, /*autoReturn=*/false));
        display::DisplayObject& frame = *_wildHighlights[shown++];
        frame.setX(cell.reel * (reels.symbolWidth + reels.hGap));
        frame.setY(cell.row * (reels.symbolHeight + reels.vGap));
        frame.setVisible(true);
        _view.clip().addChild(Ref(&frame)); // on top
        AnimationUtil::animate(&frame, "highlight");
    }
}

// Wild symbols leave the sound to the symbols that they replace. At machines that highlight wilds, a line of wilds only plays
// their own sound.
void FamilyWinDisplay::playHighlightSound(const Turn& turn, bool isFirstTime)
{
    for (const Cell& cell : turn.cells) {
        const util::BaseSymbol* symbol = isFirstTime ? symbolAt(cell) : nullptr;
        if (symbol && symbol->spec && !symbol->spec->wild && !symbol->spec->highlightSound.empty())
            return _view.playSound(symbol->spec->highlightSound);
    }
    const util::BaseSymbol* last = isFirstTime && !turn.cells.empty() ? symbolAt(turn.cells.back()) : nullptr;
    if (last && last->spec && !last->spec->highlightSound.empty() && _view.layout().hasStyle(wildHighlight)
        && std::ranges::all_of(turn.cells, [this](const Cell& cell) {
               const util::BaseSymbol* symbol = symbolAt(cell);
               return symbol && symbol->spec && symbol->spec->wild;
           }))
        _view.playSound(last->spec->highlightSound);
}

void FamilyWinDisplay::clearPaylineHighlights()
{
    ClassicWinDisplay::clearPaylineHighlights();
    for (const auto& frame : _wildHighlights) {
        frame->setVisible(false);
        AnimationUtil::stop(frame.get());
    }
}

}
