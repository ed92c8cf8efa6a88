#include "slots/classic/BetPanel.h"
#include "display/Events.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/classic/Spins.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

BetPanel::BetPanel(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void BetPanel::setUp()
{
    for (const char* name : {"spinButton", "phoneSpinButton"}) {
        if (auto* button = view().getButton(name, true))
            listen(*button, display::EventType::Triggered, &BetPanel::onSpinButton);
    }
}

double BetPanel::lineBet() const
{
    return _player->defaultLineBet;
}

int BetPanel::lines() const
{
    return int(spec().paylines().size());
}

std::vector<std::vector<int32_t>> BetPanel::paylines() const
{
    const auto& all = spec().paylines();
    return {all.begin(), all.begin() + std::min<ptrdiff_t>(lines(), ptrdiff_t(all.size()))};
}

void BetPanel::enable(bool isEnabled)
{
    for (const char* name : {"spinButton", "maxSpinButton", "phoneSpinButton", "phoneMaxSpinButton"}) {
        if (auto* button = view().getButton(name, true))
            button->setEnabled(isEnabled);
    }
}

void BetPanel::onKeyUp(const display::KeyEvent& key)
{
    if (key.code == ' ')
        onSpinButton();
}

void BetPanel::onSpinButton()
{
    machine().stopAutoSpins();
    machine().spins().mainAction();
}

}
