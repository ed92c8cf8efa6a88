#include "slots/machine/LineBets.h"
#include "games/SlotsUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/MessagePopupContent.h"
#include "slots/machine/SlotMachineView.h"
#include "slots/machine/SlotsControls.h"
#include "texts/Translation.h"
#include "time/Timeline.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include <algorithm>

namespace mediator {

namespace {

ui::controls::ZAZParticleSystem* sparksOf(const view::SlotMachineView& machine)
{
    return machine.getControl<ui::controls::ZAZParticleSystem>("levelUpBetPerLineSparks", true);
}

}

const std::vector<int32_t>& LineBets::all() const
{
    static const std::vector<int32_t> least{1};
    return _player->validLineBets.empty() ? least : _player->validLineBets;
}

size_t LineBets::index() const
{
    return std::min(_index, all().size() - 1);
}

void LineBets::choose(size_t index)
{
    _index = std::min(index, all().size() - 1);
}

void LineBets::chooseDefault()
{
    const auto found = std::ranges::find_if(all(), [this](int32_t bet) { return bet >= _player->defaultLineBet; });
    choose(size_t(found - all().begin()));
    _level = _player->level();
}

bool LineBets::takeLevel(int level)
{
    bool hasNew = false; // checks every level, since the player may have gained several at once
    while (_level < level)
        hasNew |= util::SlotsUtil::hasNewValidLineBets(++_level, _machine.spec());
    if (!hasNew)
        return false;
    const int32_t before = value();
    _player->defaultLineBet = before;
    _player->validLineBets = util::SlotsUtil::getValidLineBetsByLevel(level, _machine.spec());
    chooseDefault();
    show();
    if (auto* sparks = sparksOf(_machine))
        sparks->start();
    _machine.layout().context.broadcast("levelChanged");
    return value() > before;
}

int LineBets::allLines() const
{
    return int(_machine.spec().paylines().size());
}

void LineBets::setLines(int lines)
{
    _lines = std::clamp(lines, std::min(1, allLines()), allLines());
}

std::vector<std::vector<int32_t>> LineBets::paylines() const
{
    const auto& all = _machine.spec().paylines();
    return {all.begin(), all.begin() + std::min<ptrdiff_t>(_lines, ptrdiff_t(all.size()))};
}

// Bets that exceed the player's chips

double LineBets::balance() const
{
    return _player->tableBalance() / _machine.spec().betMultiplier;
}

void LineBets::lowerToBalance()
{
    while (index() > 0 && double(value()) * _lines > balance())
        lower();
    if (double(value()) * _lines > balance())
        setLines(int(balance() / value()));
}

void LineBets::playAllLines()
{
    setLines(allLines());
    show();
}

// With too few chips for all lines the player can still play some of them.
void LineBets::tellWhatIsLeft() const
{
    const bool isOut = balance() < all().front();
    if (!isOut && startTooBigButton())
        return;
    const auto notice
        = _showPopup->tell({.title = util::i18n::Translation::get("UI", isOut ? "tournament_out_title" : "tournament_bet_title"),
            .message = util::i18n::Translation::get("UI", isOut ? "tournament_out_text" : "tournament_bet_text")});
    _tournamentEnded->addOnce(_scope.bind([notice] { notice->withdrawn.dispatch(); })); // the next one begins with new chips
}

bool LineBets::startTooBigButton() const
{
    constexpr double fade = 0.5; // seconds
    auto* button = _machine.getButton("tooBigButton", true);
    if (!button)
        return false;
    _machine.playSound("bonusPickError02");
    button->setVisible(true);
    auto& running = _machine.processManager().tweens;
    running.kill("tooBigButton");
    auto blinks = Timeline::make();
    for (int i = 0; i < 6; ++i)
        blinks->insert(Tween::to(*button, fade, {{"alpha", i % 2 ? 1 : 0.5}}), fade * (i + 1));
    running.add("tooBigButton", blinks);
    return true;
}

void LineBets::killTooBigButton() const
{
    _machine.processManager().tweens.kill("tooBigButton");
    if (auto* button = _machine.getButton("tooBigButton", true)) {
        button->setVisible(false);
        button->setAlpha(1);
    }
}

// Meters

void LineBets::show() const
{
    _machine.controls().setBet(value(), _lines);
}

void LineBets::tellChange() const
{
    show();
    if (auto* sparks = sparksOf(_machine))
        sparks->stop(true);
    _machine.layout().context.broadcast("changeLineBet");
}

}
