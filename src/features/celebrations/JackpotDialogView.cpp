#include "celebrations/JackpotDialogView.h"
#include "celebrations/WinSharing.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"

namespace view {

JackpotDialogView::JackpotDialogView(double amount, const std::string& machine, const std::string& signedData)
    : BaseDialog2View("progressiveJackpotWindow.json")
    , amount(amount)
{
    const std::string shown = util::LocUtil::numberToCurrency(amount, false, false, -1, 0);
    _story = Value::map({{"amount", shown}, {"machinename", machine}});
    if (!signedData.empty())
        _story.set("signeddata", signedData);
    _showActivity = false;
    setContextText("progressiveJackpotBannerLabel", "0"); // the mediator counts up
}

}

namespace mediator {

namespace {

constexpr double fanfareTime = 1.3, countTime = 3.5, fadeTime = 0.5, closingTime = 1; // seconds

}

void JackpotDialogViewMediator::registerListeners()
{
    addButtonListeners("shareOnFacebook", [this] { confirm(true); });
    addButtonListeners("dismissButton", [this] { confirm(false); });
    addButtonListeners("continueButton", [this] { confirm(false); });
}

void JackpotDialogViewMediator::layoutComplete()
{
    if (const auto& sounds = view().localSoundManager())
        sounds->playSoundFromList("start");
    later(fanfareTime, [this] {
        if (!_isClosing)
            view().playMusic("musicLoop");
    });
    _count = Tween::number(0, view().amount, countTime, bind(&JackpotDialogViewMediator::show), {.ease = ease::quadIn});
    _coins = make<view::CoinSpray>(view());
    _coins->playUntilStopped(view().amount, 1);

    _isOffered = _sharing->isOffered();
    for (const char* message : {"messageTextInput", "postFeedGroup_messageTextInput"})
        _sharing->askFor(getTextInput(message, true));
    for (const char* control : {"messageTextInput", "shareOnFacebook", "dismissButton"})
        setShownIfThere(control, _isOffered);
    setShownIfThere("continueButton", !_isOffered);
    for (const char* group : {"openGraphButtonGroup", "shareButtons"}) {
        if (auto* buttons = getLayoutGroup(group, true))
            buttons->invalidate(); // centres the visible buttons
    }
}

void JackpotDialogViewMediator::show(double amount)
{
    setContextText("progressiveJackpotBannerLabel", util::LocUtil::numberToCurrency(amount, false, false, -1, 0));
}

void JackpotDialogViewMediator::onKeyDown(const display::KeyEvent& key)
{
    if (key.code == device::Key::Escape)
        onCloseClick();
}

void JackpotDialogViewMediator::confirm(bool shares)
{
    if (_isClosing)
        return;
    if (_isOffered)
        _sharing->publish({.feedId = JACKPOT_FEED_ID,
                              .amount = view().amount,
                              .story = view().bigWinOpenGraphObject(),
                              .explicitlyShared = shares},
            getTextInput("messageTextInput", true));
    onCloseClick();
}

// The last notes sound on when the view is gone and the machine continues.
void JackpotDialogViewMediator::onCloseClick()
{
    if (std::exchange(_isClosing, true))
        return;
    if (const auto& sounds = view().localSoundManager())
        sounds->stopMusic();
    playSound("Jackpot_End");
    if (_count)
        _count->complete(); // nobody leaves without having read the whole amount
    if (_coins)
        _coins->stop();
    view().setTouchable(false);
    Tween::to(view(), fadeTime, {{"alpha", 0}});
    later(fadeTime, [this] { playSound(sounds::clickSound); });
    later(closingTime, [this] { view().removeFromParent(true); });
}

}
