#include "slots/classic/PayoutFrame.h"
#include "animations/AnimationUtil.h"
#include "celebrations/WinSharing.h"
#include "core/IStatsController.h"
#include "display/Touch.h"
#include "doors/Rating.h"
#include "kit/TextInput.h"
#include "slots/machine/SlotMachineView.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZButton.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr const char *shownOrdinary = "showPayoutFrame", *shownFirst = "showFirstPlaceFrame",
                     *shownBig = "showPayoutFrameFeedPost";
constexpr double withoutAnimation = 3, longestPost = 60; // seconds

struct Look {
    const char *title, *counter;
};
constexpr Look looks[] = { // for big wins, by Kind
    {"{Slots.payout_big_win}", "big_win_displayed"}, {"{Slots.payout_big_bonus}", "big_win_displayed_bonus_game"},
    {"{Slots.payout_free_spins}", "big_win_displayed_free_spins_total"}};

}

PayoutFrame::PayoutFrame(SlotMachineView& view)
    : _view(view)
    , _coins(make<CoinSpray>(view))
{
}

FrameClock& PayoutFrame::clock()
{
    return _view.machineClock().clock();
}

void PayoutFrame::postConstruct()
{
    const auto onButton = [this](const char* id, auto pressed) {
        auto* button = _view.getButton(id, true);
        if (!button)
            return;
        listen(*button, display::EventType::Triggered, pressed);
        _hasButtons = true;
    };
    onButton("okFeedCloseButton", [this] {
        if (_sharesWithFriends && _sharing->isOffered())
            share();
        close();
    });
    onButton("shareOnFacebook", [this] {
        share();
        close();
    });
    for (const char* id : {"continueButton", "dismissButton"})
        onButton(id, &PayoutFrame::close);
    listen(_view.getControl("sendFeedTextGroup", true), display::EventType::Touch, &PayoutFrame::toggleCheckMark);
    _sharing->askFor(_view.getTextInput("messageTextInput", true));
    listen(*_posted, &PayoutFrame::postEnded);
    listen(*_postCanceled, &PayoutFrame::postEnded);
}

void PayoutFrame::fade(double alpha) const
{
    for (const char* id : {"payoutFrame", "payoutShade"}) {
        if (auto* control = _view.getControl(id, true))
            control->setAlpha(alpha);
    }
}

void PayoutFrame::setText(const char* label, const std::string& text) const
{
    _view.writeIfThere(label, util::i18n::Translation(text).get()); // layouts may use letters that don't translate by themselves
}

std::string PayoutFrame::payoutAmountFormatter(double amount) const
{
    return util::LocUtil::numberWithGrouping(std::trunc(amount));
}

void PayoutFrame::tell(const Win& win)
{
    setText("payoutCongratsText", win.isBig ? "{Slots.payout_outstanding}" : "{Slots.payout_congratulations}");
    setText("payoutYouWonText", win.isBig ? looks[win.kind].title : "{Slots.payout_you_won}");
    setText("payoutAmount", payoutAmountFormatter(win.amount));
}

void PayoutFrame::show(Win win, Callback<> complete)
{
    if (!(win.amount > 0) || _complete) {
        later(0, [complete] { complete(); });
        return;
    }
    _win = std::move(win);
    _complete = std::move(complete);
    _isClosing = _hasGone = false;
    _view.setShownIfThere("payoutFrameUnderlay", true);
    fade(0);
    if (auto* underlay = _view.getControl("payoutFrameUnderlay", true))
        underlay->setTouchable(_win.isBig); // blocks touches on the machine below
    tell(_win);
    AnimationUtil::animate(_view.getControl("burst", true), "spin");
    if (_win.isBig)
        return showBig();
    _view.setShownIfThere("postFeedGroup", false);
    const char* shown = _win.kind == FirstPlace ? shownFirst : shownOrdinary;
    if (_view.play(shownOrdinary, shown, bind(&PayoutFrame::close)))
        return;
    fade(1);
    later(withoutAnimation, &PayoutFrame::close);
}

void PayoutFrame::showBig()
{
    const bool isOffered = _sharing->isOffered();
    _sharesWithFriends = true;
    _view.setShownIfThere("checkMark", true);
    _view.setShownIfThere("postFeedGroup", isOffered);
    _view.setShownIfThere("continueButton", !isOffered);
    // Layouts in which the player can write a message have no check mark for sharing.
    const bool asksForWords = _view.getControl("openGraphButtonGroup", true);
    for (const char* id : {"openGraphButtonGroup", "messageTextInput"})
        _view.setShownIfThere(id, isOffered);
    for (const char* id : {"okFeedCloseButton", "sendFeedTextGroup"})
        _view.setShownIfThere(id, !asksForWords);
    if (auto* buttons = _view.getLayoutGroup("openGraphButtonGroup", true))
        buttons->invalidate();
    _stats->event({"Viral", "Feed", looks[_win.kind].counter, std::to_string(_view.spec().id)}, toUint32(_win.amount));
    if (!_view.play(shownBig, shownBig))
        fade(1);
    if (!_hasButtons) // the player can't close the frame
        later(withoutAnimation, &PayoutFrame::close);
}

void PayoutFrame::toggleCheckMark(const display::TouchEvent& event)
{
    if (!event.touch(event.currentTarget(), display::TouchPhase::Ended))
        return;
    _sharesWithFriends = !_sharesWithFriends;
    _view.setShownIfThere("checkMark", _sharesWithFriends);
    _view.playSound("buttonClick");
}

void PayoutFrame::share()
{
    if (!_complete || _isClosing)
        return;
    const auto& machine = _view.spec();
    const int32_t feeds[] = {machine.bigWinFeedId, machine.bigWinBonusGameFeedId, machine.bigWinFreeSpinsFeedId};
    Value story = Value::map({{"amount", util::LocUtil::numberToCurrency(_win.amount)}, {"machinename", machine.getThemeName()}});
    if (_win.kind != SingleSpin)
        story.set("bonusname", _win.kind == BonusGame ? machine.getBonusMatchName() : machine.getScatterBonusName());
    if (!_win.signedData.empty())
        story.set("signeddata", _win.signedData);
    _posting = later(longestPost, &PayoutFrame::goOn);
    _sharing->publish(
        {.feedId = feeds[_win.kind], .amount = _win.amount, .story = story}, _view.getTextInput("messageTextInput", true));
}

void PayoutFrame::close()
{
    if (!_complete || std::exchange(_isClosing, true))
        return;
    hide(bind([this] {
        setText("payoutAmount", "");
        if (auto* message = _view.getTextInput("messageTextInput", true))
            message->setText(""); // it was about this win
        _coins->stop();
        if (_win.isBig && _rating)
            _rating->onBigWin(_win.amount);
        _finished->dispatch();
        _hasGone = true;
        goOn();
    }));
}

void PayoutFrame::goOn()
{
    if (!_hasGone || _posting.isPending())
        return;
    if (const Callback<> complete = std::exchange(_complete, {}))
        complete();
}

void PayoutFrame::postEnded()
{
    if (!_posting.isPending())
        return;
    _posting.cancel();
    goOn();
}

void PayoutFrame::hide(Callback<> gone)
{
    for (const char* id : {shownOrdinary, shownBig})
        _view.machineClock().tweens.complete(id);
    for (const char* control : {"payoutFrameUnderlay", "postFeedGroup", "continueButton"})
        _view.setShownIfThere(control, false);
    fade(0);
    AnimationUtil::stop(_view.getControl("burst", true));
    gone();
}

}
