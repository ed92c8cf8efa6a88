#include "bonusGames/SlotsTemplateSimplePickBonusGameView.h"
#include "animations/AnimationUtil.h"
#include "ui/controls/LocLabel.h"

namespace mediator {

using animations::AnimationUtil;
using dataModel::bonus::PickGamePrize;

namespace {

constexpr const char* pickItems = "pickItem";

}

void SlotsTemplateSimplePickBonusGameMediator::onIntroEnd()
{
    tellTotal();
}

void SlotsTemplateSimplePickBonusGameMediator::tellTotal()
{
    setContextText("totalAmount", amountText(_total));
}

void SlotsTemplateSimplePickBonusGameMediator::onStartGame()
{
    _picks = static_cast<const view::SlotsTemplateSimplePickBonusGameView::Outcome&>(game().outcome()).stages[0]->picks;
    _isOpen.resize(size_t(getControlGroupLength(pickItems)));
    if (_isOpen.empty())
        return onShowBonusGameInternalOutro();
    for (int i = 0; i < int(_isOpen.size()); ++i) {
        auto* item = getControlFromGroup(pickItems, i);
        view().whenTouched(item, bind([this, i] { pick(i); }));
        AnimationUtil::animate(item, "idle");
    }
    setTouchable(true);
}

void SlotsTemplateSimplePickBonusGameMediator::setTouchable(bool canPick)
{
    _canPick = canPick;
    for (int i = 0; i < int(_isOpen.size()); ++i)
        getControlFromGroup(pickItems, i)->setTouchable(canPick && !_isOpen[size_t(i)]);
}

void SlotsTemplateSimplePickBonusGameMediator::animateClosed(const char* animation)
{
    for (int i = 0; i < int(_isOpen.size()); ++i) {
        if (!_isOpen[size_t(i)])
            AnimationUtil::animate(getControlFromGroup(pickItems, i), animation);
    }
}

void SlotsTemplateSimplePickBonusGameMediator::pick(int index)
{
    if (!_canPick || _isOpen[size_t(index)])
        return;
    game().playSound("bonusPickSound");
    _picked = index;
    _isOpen[size_t(index)] = true;
    view().playAnimation("anticipation");
    setTouchable(false);
    animateClosed("fadeOut");

    display::DisplayObject* shown = getControlFromGroup(pickItems, index);
    write(getFromGroup<ui::controls::LocLabel>("pickItemValue", index, true),
        amountText(_picks[_pickCount]->amount() * game().bet()));
    if (_picks[_pickCount]->type == PickGamePrize::BUST && layout().hasStyle("pickItemBust")) {
        if (auto* bust = getControl("pickItemBust")) {
            AnimationUtil::moveTo(*bust, *shown, false);
            bust->setVisible(true);
            shown->setVisible(false);
            shown = bust;
        }
    }
    AnimationUtil::animate(shown, "pick", bind(&SlotsTemplateSimplePickBonusGameMediator::reveal));
}

void SlotsTemplateSimplePickBonusGameMediator::reveal()
{
    const auto end = bind([this] { onShowBonusGameInternalOutro(); });
    const PickGamePrize& prize = *_picks[_pickCount];
    if (prize.type == PickGamePrize::BUST) {
        game().playSound("bonusFail");
        return game().play("lose", end);
    }
    game().playSound("bonusSuccess");
    if (isSet(prize.amount())) // some prizes have no amount
        _total += prize.amount() * game().bet();
    tellTotal();
    showPayout(prize);
    animateClosed("fadeIn");
    ++_pickCount;
    const bool goesOn = hasPicksLeft() && std::ranges::count(_isOpen, false) > 0;
    if (!goesOn)
        return game().play("win", end);
    setTouchable(true);
    view().playAnimation("idle");
}

void SlotsTemplateSimplePickBonusGameMediator::showPayout(const PickGamePrize& prize)
{
    auto* message = getControl("pickPayoutMessage", true);
    if (!message)
        return;
    AnimationUtil::moveTo(*message, *getControlFromGroup(pickItems, _picked), false);
    const double amount = prize.amount() * game().bet();
    if (auto* translated = getLocLabel("pickPayoutMessageText", true))
        isSet(amount) ? translated->setData({amount}) : translated->setPlainText("");
    else
        writeIfThere("pickPayoutMessageText", amountText(amount));
    AnimationUtil::animate(message, "display");
    AnimationUtil::animate(message, "picked");
}

}
