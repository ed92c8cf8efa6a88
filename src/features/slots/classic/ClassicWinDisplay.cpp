#include "slots/classic/ClassicWinDisplay.h"
#include "slots/machine/SlotMachineView.h"
#include "ui/controls/ZAZButton.h"

namespace view {

using dataModel::spec::Symbol;

ClassicWinDisplay::ClassicWinDisplay(SlotMachineView& view)
    : WinDisplay(view)
{
    _lineAlpha = view.spec().highlightShadowAlpha;
}

void ClassicWinDisplay::onPaylineAnimationStart(const Turn& turn, bool isFirstTime)
{
    WinDisplay::onPaylineAnimationStart(turn, isFirstTime);
    if (isFirstTime && !isQuiet() && turn.cells.size() == _view.spec().numReels())
        _view.playSound("fullLineMatch");
}

// One sound for each win. Wild symbols leave it to the symbols that they replace.
void ClassicWinDisplay::playHighlightSound(const Turn& turn, bool isFirstTime)
{
    for (const Cell& cell : turn.cells) {
        const util::BaseSymbol* shown = symbolAt(cell);
        const Symbol* symbol = shown ? shown->spec : nullptr;
        if (!symbol || symbol->wild || symbol->highlightSound.empty())
            continue;
        const std::string& mode = symbol->highlightSoundMode;
        const bool isDue = mode == Symbol::HIGHLIGHT_SOUND_EVERY || (mode == Symbol::HIGHLIGHT_SOUND_LINE && isFirstTime)
            || (mode == Symbol::HIGHLIGHT_SOUND_ONCE && _sounded.insert(symbol->name).second);
        if (!isDue)
            continue;
        if (mode == Symbol::HIGHLIGHT_SOUND_ONCE)
            _sounded.insert(symbol->sameAs.begin(), symbol->sameAs.end());
        return _view.playSound(symbol->highlightSound);
    }
}

void ClassicWinDisplay::ended()
{
    _sounded.clear();
    for (const char* message : {"bigWinMessage1", "bigWinMessage2"})
        _view.setShownIfThere(message, false);
    for (const char* skip : {"skipButton", "socialSkipButton"}) {
        if (auto* button = _view.getButton(skip, true))
            button->setEnabled(false);
    }
}

}
