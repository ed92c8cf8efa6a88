#include "poker/controls/RaisePanel.h"
#include "animations/AnimationUtil.h"
#include "kit/ChangeEvent.h"
#include "kit/Label.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerEnums.h"
#include "poker/controls/HudCurtain.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZButton.h"
#include <cmath>

namespace mediator {

using display::EventType;
using view::tableAmount;
using namespace constants::poker::PokerEnums;

namespace {

constexpr const char *FIELD = "raiseAmount", *SLIDER = "raiseSlider";

const struct {
    const char* button;
    int32_t code;
    const char* movement;
} presets[] = {{"raiseHalfPotButton", RAISE_1_LEVEL, "half_pot_bet"},
    {"raiseThreeQuarterPotButton", RAISE_2_LEVEL, "three_quarter_pot_bet"}, {"raisePotButton", RAISE_3_LEVEL, "pot_bet"},
    {"raise0Button", RAISE_0_LEVEL, "half_pot_bet"}, {"raise1Button", RAISE_1_LEVEL, "half_pot_bet"},
    {"raise2Button", RAISE_2_LEVEL, "three_quarter_pot_bet"}, {"raise3Button", RAISE_3_LEVEL, "pot_bet"},
    {"raiseMaxButton", RAISE_MAX, "max_bet"}};

}

void RaisePanel::setUp()
{
    for (const auto& preset : presets) {
        listen(getButton(preset.button, true), EventType::Triggered, [this, &preset] {
            _view.playAnimation(preset.movement);
            press(preset.code);
        });
    }
    listen(getControl<kit::Slider>(SLIDER), EventType::Change, &RaisePanel::slide);
    if (auto* field = getTextInput(FIELD)) {
        field->setRestrict("0-9");
        listen(*field, EventType::Change, &RaisePanel::type);
        listen(*field, EventType::Enter, &RaisePanel::enter);
        listen(*field, EventType::FocusIn, [this] { setWriting(true); });
        listen(*field, EventType::FocusOut, [this] { setWriting(false); });
    }
    _view.whenTouched(getControl("raiseOff", true), bind([this] { close(); }));
    show(false);
    _view.setContextText("proposedRaiseAmount", "");
}

void RaisePanel::open(const util::PokerBets::Round& round, double pot)
{
    _round = round;
    _range = util::PokerBets::raises(round);
    _lastPreset = -1;
    placeMarks(pot);
    showButtons();
    if (auto* slider = getControl<kit::Slider>(SLIDER))
        slider->setStep(round.blind());
    if (!std::exchange(_isOpen, true)) {
        _openedAt = now();
        show(true);
        _view.playAnimation("raise_Open");
        _hud->hide(*this, {"burgerMenu", "concurrents"});
    }
    take(_range.least);
}

bool RaisePanel::hasJustOpened() const
{
    constexpr double doubleClick = 0.5; // seconds
    return _isOpen && now() - _openedAt < doubleClick;
}

void RaisePanel::close()
{
    if (!std::exchange(_isOpen, false))
        return;
    if (auto* field = getTextInput(FIELD))
        field->clearFocus();
    show(false);
    _hud->show(*this);
}

void RaisePanel::show(bool isShown)
{
    _view.table.setContextValue("isRaising", isShown); // the panel takes the place of the player's own strip
    for (const char* part : {"raisePanel", FIELD})
        setShownIfThere(part, isShown);
}

// Marks

double RaisePanel::placeOf(double amount) const
{
    return _start + _range.share(amount) * (_end - _start);
}

// The marks stand beside an upright slider, or below a flat one.
void RaisePanel::placeMarks(double pot)
{
    constexpr double lowest = 380;
    const auto* slider = getControl<kit::Slider>(SLIDER);
    const bool isFlat = slider && slider->direction() == kit::Direction::Horizontal;
    const double marksShare = isFlat ? 1 : 0.8; // the parent of the marks of an upright slider is scaled by 1 / 0.8
    if (isFlat) {
        _start = slider->x();
        _end = _start + slider->width();
    } else {
        const auto* area = getControl("raisePanelTouch");
        const auto* amount = getControl("raiseAmountGroup", true);
        _end = std::trunc((amount ? amount->height() : 0) / 2 - 25);
        _start = (area ? area->height() : 0) - _end;
    }

    double last = -HUGE_VAL; // the place of the last mark
    auto mark = [&](const std::string& name, double place, double value, bool isShown) {
        auto* label = getLabel("raisePanel" + name + "Label", true);
        auto* plate = getControl("raisePanel" + name + "Display", true);
        if (!label)
            return;
        const bool isFree = !isFlat || value == _range.most || std::min(place - last, _end - place) >= label->width();
        isShown = isShown && isSet(place) && isFree;
        label->setPlainText(tableAmount(value));
        isFlat ? label->setX(place) : label->setY(place);
        label->setVisible(isShown);
        if (isShown)
            last = place;
        if (plate) {
            plate->setY(label->y());
            plate->setX(label->x() + label->width() - plate->width());
            plate->setVisible(isShown);
        }
    };
    mark("Min", _start, _range.least, true);
    double before = -1;
    for (const int quarter : {1, 2, 3}) {
        const double value = std::round(_range.most * quarter / 4), place = marksShare * placeOf(value);
        mark(std::to_string(25 * quarter), place, value, value < _range.most && value > before && (isFlat || place < lowest));
        before = value;
    }
    mark("Max", _end, _range.most, true);
    if (auto* indicator = getControl("potIndicator", true)) {
        const double place = marksShare * placeOf(pot);
        isFlat ? indicator->setX(place) : indicator->setY(place);
        indicator->setVisible(isSet(place));
    }
}

void RaisePanel::showButtons()
{
    const bool inBlinds = util::PokerBets::countsInBlinds(_round);
    for (const auto& preset : presets) {
        if (preset.code == RAISE_MAX || preset.code == RAISE_0_LEVEL) // layouts decide whether they have these two
            continue;
        setShownIfThere(preset.button, (std::string_view(preset.button).find("Pot") == std::string_view::npos) == inBlinds);
    }
    if (auto* all = getButton("raiseMaxButton", true))
        all->setLabel("{Poker.betControls_AllIn}");
}

// Amounts. Less than the smallest raise can't be chosen: the server would take more than the button says.

void RaisePanel::press(int32_t preset)
{
    if (!_isOpen)
        return;
    if (preset == _lastPreset)
        return confirmed.dispatch();
    _lastPreset = preset;
    take(std::max(_range.least, util::PokerBets::preset(preset, _round, _range.most)));
}

void RaisePanel::slide(const kit::ChangeEvent& event)
{
    if (!event.byPlayer)
        return;
    _lastPreset = -1;
    take(getControl<kit::Slider>(SLIDER)->value());
}

void RaisePanel::type(const kit::ChangeEvent&)
{
    auto* field = getTextInput(FIELD);
    if (!field->hasFocus())
        return;
    const double typed = Value(field->text()).toNumber();
    if (!(typed >= _range.least))
        return;
    if (typed > _range.most)
        field->setText(numberText(_range.most));
    _lastPreset = -1;
    take(std::min(typed, _range.most), true);
}

void RaisePanel::enter()
{
    auto* field = getTextInput(FIELD);
    if (!field->text().empty() && Value(field->text()).toNumber() < _range.least) // not taken, so don't bet another amount
        return field->setText("");
    confirmed.dispatch();
}

void RaisePanel::take(double amount, bool isTyped)
{
    _amount = std::trunc(amount);
    auto* slider = getControl<kit::Slider>(SLIDER);
    if (slider)
        slider->setRange(_range.least, _range.most, amount);
    const int numChips = getControlGroupLength("raiseChip");
    const double share = _range.most > _range.least ? _range.share(amount) : 1;
    for (int i = 0; i < numChips; ++i)
        getControlFromGroup("raiseChip", i)->setVisible(i == 0 || double(i) / numChips <= share);
    constexpr double betweenKnocks = 0.1; // seconds; a finger on the slider changes the amount in each frame
    if (now() >= _lastKnock + betweenKnocks) {
        _lastKnock = now();
        animations::AnimationUtil::animate(getControl("sliderSounds", true), "raise_Slider");
    }
    if (!isTyped)
        showInField();
    _view.setContextText("proposedRaiseAmount", tableAmount(_amount));
    proposed.dispatch(_amount);
}

void RaisePanel::showInField()
{
    auto* field = getTextInput(FIELD);
    if (field && !field->hasFocus())
        field->setText(tableAmount(_amount));
}

void RaisePanel::setWriting(bool isWriting)
{
    if (isWriting)
        getTextInput(FIELD)->setText("");
    else
        showInField();
}

const char* RaisePanel::movement() const
{
    const double pot = util::PokerBets::countsInBlinds(_round) ? 5 * _round.blind() : _round.toMatch + _round.pots;
    if (_amount == _round.allIn())
        return "max_bet";
    if (_amount > std::min({_round.balance, _range.most, pot}))
        return "pot_bet";
    const auto* chosen = std::ranges::find_if(presets, [this](const auto& each) { return each.code == _lastPreset; });
    return chosen == std::end(presets) ? "raise_Close" : chosen->movement;
}

}
