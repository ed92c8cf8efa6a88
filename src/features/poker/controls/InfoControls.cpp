#include "poker/controls/InfoControls.h"
#include "animations/AnimationUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/lobby/ChatPanels.h"
#include "poker/table/TablePanels.h"
#include "poker/table/TurnClock.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZProgressBar.h"
#include "ui/controls/ZAZQuad.h"

namespace mediator {

using display::EventType;
using ui::controls::ZAZProgressBar;
using namespace constants::poker::PokerEnums;

namespace {

constexpr Color light = 0xFFFFFF, dark = 0x000000, nameTop = 0x481C72, nameBottom = 0x2F0E46;

constexpr struct {
    uint32_t action;
    const char *text, *look;
} ownActions[] = {{SEATACT_CHECK, "SEATACT_LOCAL_CHECK", "check"}, {SEATACT_FOLD, "SEATACT_LOCAL_FOLD", "fold"},
    {SEATACT_CALL, "SEATACT_LOCAL_CALL", "call"}, {SEATACT_BET, "SEATACT_LOCAL_BET", "raise"},
    {SEATACT_BLINDBIG, "SEATACT_LOCAL_BLINDBIG", "blinds"}, {SEATACT_BLINDSMALL, "SEATACT_LOCAL_BLINDSMALL", "blinds"},
    {SEATACT_RAISE, "SEATACT_LOCAL_RAISE", "raise"}, {SEATACT_ALLIN, "SEATACT_LOCAL_ALLIN", nullptr},
    {SEATACT_JUSTJOINED, "SEATACT_LOCAL_JUSTJOINED", "inactive"}};

constexpr std::pair<uint32_t, const char*> statuses[] = {{GAMESTATUS_DEALING, "gameStatus_Dealing"},
    {GAMESTATUS_SHUFFLING, "gameStatus_Shuffling"}, {GAMESTATUS_WAITINGNXTRND, "gameStatus_WaitNxtRnd"},
    {GAMESTATUS_WAITINGNXTRNDTOURNAMENT, "gameStatus_WaitNxtRndTournament"}, {GAMESTATUS_OBSERVING, "gameStatus_Observing"},
    {GAMESTATUS_LEAVING, "gameStatus_Leaving"}};

}

void InfoControlsMediator::registerListeners()
{
    view::PokerTableView& table = view().table;
    listen(table.talk.onTimerUpdatedSignal, &InfoControlsMediator::startTimer);
    listen(table.talk.handStrengthUpdatedSignal, &InfoControlsMediator::showStrength);
    listen(table.talk.showHandStrengthSignal, &InfoControlsMediator::showStrengthMeter);
    listen(table.talk.playerActionUpdatedSignal, &InfoControlsMediator::showAction);
    listen(table.talk.gameStatusUpdateSignal, &InfoControlsMediator::showStatus);
    listen(table.talk.balanceUpdatedSignal,
        [this](double balance) { writeIfThere("playerBalanceAmount", view::tableAmount(balance)); });
    listen(table.talk.updateSpectatePlaySignal, [this](bool isOpen) {
        if (auto* button = getButton("spectatePlayButton"))
            button->setEnabled(isOpen);
    });
    if (auto* bar = getControl<ZAZProgressBar>(_strength.bar, true))
        bar->setMaximum(100);
    writeIfThere("tableSpecLabel", table.tableSpec->toString());
    if (auto* picture = getZAZImage("playerImage", true)) {
        picture->setImageUrl(_player->imageUrl());
        ui::controls::roundOff(*picture);
        view().whenTouched(picture, bind([this] {
            if (_player->identity() && !_player->identity()->userId.empty())
                view().table.onProfileClick();
        }));
    }
    addButtonListeners("spectatePlayButton", &InfoControlsMediator::takeChair);
    const auto* mini = getControl<view::PokerMiniChatView>("pokerMiniChatView", true);
    listen(mini ? mini->openFullChatButton() : nullptr, EventType::Triggered, [this] { setChatOpen(true); });
    if (auto* chat = getControl<view::PokerFullChatView>("pokerFullChatView", true))
        listen(chat->dimQuadSignal, [this] { setChatOpen(false); });
    showStatus(table.tableSpec->tournament ? GAMESTATUS_WAITINGNXTRNDTOURNAMENT : GAMESTATUS_WAITINGNXTRND);
}

void InfoControlsMediator::layoutComplete()
{
    view().table.talk.pokerTableViewChildLoadedSignal.dispatch();
}

void InfoControlsMediator::onRemoveFromStage()
{
    for (Bar* bar : {&_time, &_strength}) {
        if (bar->movement)
            bar->movement->kill();
    }
}

void InfoControlsMediator::takeChair()
{
    getButton("spectatePlayButton")->setEnabled(false);
    view().table.talk.spectatePlayButtonSignal.dispatch();
}

// Bars

void InfoControlsMediator::play(const char* control, const char* animation, Callback<> done)
{
    animations::AnimationUtil::animate(getControl(control, true), animation, done);
}

void InfoControlsMediator::comeIn(Bar& bar)
{
    play(bar.container, "intro");
    bar.presence = Shown;
}

void InfoControlsMediator::goAway(Bar& bar, const char* movement)
{
    if (bar.presence != Shown)
        return;
    bar.presence = Leaving;
    play(bar.container, movement, bind([&bar] {
        if (bar.presence == Leaving)
            bar.presence = Hidden;
    }));
}

void InfoControlsMediator::move(Bar& bar, double from, double to, double most, double seconds)
{
    if (bar.movement)
        bar.movement->kill();
    auto* shown = getControl<ZAZProgressBar>(bar.bar, true);
    if (!shown)
        return;
    bar.movement = Tween::number(from, to, seconds, bind([shown = Weak(shown), most](double value) {
        if (!shown)
            return;
        shown->setValue(value);
        shown->setColor(view::TurnClock::colorOf(value / most));
    }),
        {.ease = ease::linear, .isClock = true});
    localProcessManager().tweens.addUntracked(bar.movement);
}

void InfoControlsMediator::startTimer(double seconds)
{
    constexpr double hurry = 6; // seconds before the end
    _warning.cancel();
    if (!(seconds > 0)) {
        if (_time.movement)
            _time.movement->kill();
        return goAway(_time, seconds < 0 ? "outro" : "outOfTime");
    }
    comeIn(_time);
    move(_time, 1, 0, 1, seconds);
    if (seconds > hurry)
        _warning = timeout(int((seconds - hurry) * 1000), [this] { play(_time.container, "warning"); });
}

void InfoControlsMediator::showStrength(int percent, const std::string& words)
{
    constexpr double perSecond = 100;
    const auto* bar = getControl<ZAZProgressBar>(_strength.bar, true);
    const double now = bar ? bar->value() : 0;
    move(_strength, now, percent, 100, std::trunc(std::abs(percent - now)) / perSecond);
    if (auto* label = getLocLabel("handStrengthDesc", true)) {
        if (words.empty())
            label->setText("{Poker.infoControl_HandStrength}");
        else
            label->setPlainText(words);
    }
}

void InfoControlsMediator::showStrengthMeter(bool isShown)
{
    constexpr double good = 70;
    if (!isShown)
        return goAway(_strength, "outro");
    comeIn(_strength);
    const auto& known = _service->getLastPrivateData();
    const auto* bar = getControl(_strength.bar, true);
    if (known && bar && bar->visible() && known->winPercentage * 100 > good)
        play(_strength.container, "handStrength_good");
}

// Last action and game status

void InfoControlsMediator::showAction(int action, double chips)
{
    auto* label = getLocLabel("playerActionLabel");
    const auto* known = std::ranges::find(ownActions, uint32_t(action), [](const auto& each) { return each.action; });
    const bool isName = action == int(SEATACT_NONE), isAllIn = action == int(SEATACT_ALLIN);
    const bool isKnown = isName || known != std::end(ownActions);
    setShownIfThere("playerActionParent", isKnown);
    setShownIfThere("allinTitleBar", isAllIn);
    if (auto* plate = getControl<ui::controls::ZAZQuad>("titleBarQuad", true)) {
        for (int corner = 0; corner < 4; ++corner) {
            plate->setCornerColor(corner, corner < 2 ? nameTop : nameBottom);
            plate->setCornerAlpha(corner, isName ? 1 : 0);
        }
    }
    if (!label || !isKnown)
        return;
    label->setColor(isAllIn ? dark : light);
    label->setBold(!isName);
    if (isName)
        return label->setPlainText(_player->firstName());
    label->setText(std::string("{Poker.") + known->text + "}");
    label->setData({view::tableAmount(chips)});
    if (known->look)
        play("titleBar", known->look);
}

void InfoControlsMediator::showStatus(uint32_t status)
{
    const auto* known = std::ranges::find(statuses, status, [](const auto& each) { return each.first; });
    const bool isKnown = known != std::end(statuses);
    for (const char* id : {"gameStatusLabel", "gameStatusInsetDisplay"})
        setShownIfThere(id, isKnown);
    if (auto* label = getLocLabel("gameStatusLabel", true); label && isKnown)
        label->setText(std::string("{Poker.") + known->second + "}");
}

// Chat

void InfoControlsMediator::onKeyUp(const display::KeyEvent& key)
{
    const auto* mini = getControl("pokerMiniChatView", true);
    if (key.code == device::Key::Tab && mini && view().isLoaded())
        setChatOpen(mini->visible());
}

void InfoControlsMediator::setChatOpen(bool isOpen)
{
    // The open chat covers the other panels.
    display::Container* place = view().parent();
    if (display::Container* table = place ? place->parent() : nullptr) {
        if (isOpen)
            _depth = table->childIndex(*place);
        table->setChildIndex(*place, isOpen ? table->numChildren() : _depth);
    }
    if (isOpen) {
        _service->keepAlive();
        setContextValue("newChatCount", 0);
    }
    setShownIfThere("pokerMiniChatView", !isOpen);
    view().table.setContextValue("isChatting", isOpen); // the panel would cover half of the way back
    if (auto* chat = getControl<view::PokerFullChatView>("pokerFullChatView", true))
        chat->setVisibility(isOpen);
    _keys = _player->enteringChatText.hold(isOpen);
    view().playAnimation("UI_Click");
}

}
