#include "blackjack/table/TableSigns.h"
#include "animations/AnimationUtil.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableEffects.h"
#include "blackjack/table/TableSeats.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "core/MathUtil.h"
#include "core/TimeUtil.h"
#include "display/Filters.h"
#include "doors/Chat.h"
#include "games/GameMessages.h"
#include "records/PlayerSettingsData.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/showFace.h"
#include "view/PopupManager.h"

namespace mediator {

using dataModel::TableData;
using display::EventType;
using util::i18n::Translation;

namespace {

constexpr double tipShare = 0.2; // of the smallest bet
constexpr double noticeTime = 6; // seconds; after that only the badge shows that there is a message

}

TableSigns::TableSigns(TableViewMediator& table)
    : TablePart(table)
{
}

void TableSigns::setUp()
{
    if (auto* decks = getLocLabel("deckShoeInfoLabel1", true))
        decks->setData({spec().numberOfDecks});
    if (auto* shoe = getLocLabel("deckShoeInfoLabel2", true); shoe && spec().isShuffledContinuously())
        shoe->setTranslation(Translation("{UI.Deck_Shoe_Continuous_Shuffle}"));
    if (auto* least = getLocLabel("tableBetInfoLabel1", true))
        least->setData({spec().minBet});
    if (auto* most = getLocLabel("tableBetInfoLabel2", true))
        most->setData({spec().maxBet});
    listen(_model->onShoeChange, &TableSigns::showShoe);

    view().whenTouched(getControl("tableRulesQuad", true), bind([this] { showRules(); }));
    const bool isTournament = _model->isInTournament();
    if (!isTournament)
        _tip = util::MathUtil::roundChipsDown(spec().minBet * tipShare);
    if (auto* button = getButton("tipDealerButton", true)) {
        button->setVisible(!isTournament);
        listen(*button, EventType::Triggered, &TableSigns::tip);
    }
    if (auto* hint = getLocLabel("tipDealerButtonHintLabel", true)) {
        hint->setVisible(!isTournament);
        hint->setFilter(make<display::DropShadowFilter>(2, 45, 0, 1, 0, 0));
        hint->setUnlocalizedWarning(false);
        showTipHint();
    }
    setShownIfThere("tournamentTableEmblem", isTournament);

    if (auto* button = getButton("chatButton", true)) {
        button->setVisible(bool(_chat));
        listen(*button, EventType::Triggered, &TableSigns::openChat);
    }
    if (_chat) {
        listen(_chat->onNewChatMessage, &TableSigns::said);
        listen(_chat->onOpened, [this] { view().setContextValue("newChatCount", _unread = 0); });
    }

    _saw = _model->state() == TableData::WAIT_TOURNAMENT_START_STATE; // the player is here before the tournament starts
    listen(*_countdown, &TableSigns::countDown);
    listen(*_started, &TableSigns::tournamentStarted);
    listen(_model->onStateChange, [this](const std::string& state) {
        if (state != TableData::BET_STATE || _model->isInTournament() || !_model->ownSeat())
            return;
        ++_player->blackjackRoundCount;
        _updateImpulseBuy->dispatch();
    });
}

void TableSigns::tableBuilt()
{
    showShoe(_model->shoeCardsRemaining());
    offerTip();
    if (_model->isInTournament() && _model->state() != TableData::WAIT_TOURNAMENT_START_STATE)
        _roundsRemaining->dispatch(_model->tournamentRoundsRemaining);
}

// Shows the percentage of cards left. Below one card, the shoe has just been refilled.
void TableSigns::showShoe(int32_t cards)
{
    auto* label = getLocLabel("deckShoeInfoLabel2", true);
    if (!label || spec().isShuffledContinuously() || spec().fullShoe() <= 0)
        return;
    const double left = cards < 1 ? spec().fullShoe() + cards - 1 : cards;
    const double percent = roundHalfUp(left / spec().fullShoe() * 100);
    label->setVisible(percent > 0);
    label->setData({percent});
}

void TableSigns::showRules()
{
    _popups->open<view::MakeTableRulesView>("TableRulesView", {}, spec());
}

// Tip for the dealer

void TableSigns::offerTip()
{
    if (auto* button = getButton("tipDealerButton", true))
        button->setEnabled(_player->tableBalance() >= _tip);
}

void TableSigns::showTipHint()
{
    if (auto* hint = getLocLabel("tipDealerButtonHintLabel", true); hint && isSet(_tip)) {
        hint->setTranslation(Translation("{UI.TableViewMediator_2}"));
        hint->setData({util::LocUtil::numberToCurrency(_tip, false, false, 4)});
    }
}

void TableSigns::tip()
{
    if (!(_player->tableBalance() >= _tip))
        return;
    _console->logMessage("[Click] TIP_DEALER");
    if (auto* button = getButton("tipDealerButton", true))
        button->setEnabled(false); // until the end of the round
    _tipDealer->dispatch();
    _player->tableChips().spend(_tip); // it can't be bet any more
}

void TableSigns::toggleBots()
{
    if (!_player->settings)
        return;
    _player->settings->botsEnabled = !_player->settings->botsEnabled;
    _saveSettings->dispatch();
}

// Chat

void TableSigns::openChat()
{
    if (_chat)
        _chat->setChatView(true);
}

void TableSigns::said(const dataModel::ChatData& line)
{
    if (_chat->isChatViewVisible() || line.isPlayer)
        return;
    view().setContextText("chatToasterText", line.message);
    view().setContextValue("hasChatToasterText", line.emoji.empty());
    if (auto* emoji = getControl("chatToasterEmoji", true)) {
        emoji->setVisible(!line.emoji.empty());
        if (emoji->visible())
            layout().skinControl("chatToasterEmoji", "Emojis/" + line.emoji);
    }
    ui::controls::showFace(layout(), getControl("chatToasterProfilePic", true), line.playerIconUrl);
    view().setContextValue("newChatCount", ++_unread);
    view().setContextValue("showsChatToaster", true);
    constexpr double drawTime = 0.001; // seconds until the badge has its new size; its right corner stays where it is
    view().clock().after(drawTime, bind([this] {
        if (auto* badge = getControl("chatNotif", true))
            animations::AnimationUtil::setPivotPoint(*badge, 1, 0);
    }));
    _notice = view().clock().after(noticeTime, bind([this] { view().setContextValue("showsChatToaster", false); }));
}

// Tournaments

void TableSigns::countDown(double milliseconds)
{
    constexpr int lastSeconds = 5;
    const int seconds = int(std::floor(milliseconds / 1000));
    view().setContextText("tournamentTimer", util::TimeUtil::clockFormat(milliseconds, false));
    if (seconds > 4 && !std::exchange(_isCounting, true)) {
        _saw = true;
        _popups->open("TournamentCountdownDialogView", {.modal = false});
    }
    view().setTournamentTime(_popups->find("TournamentCountdownDialogView") ? 0 : milliseconds); // the dialog has its own clock
    if (seconds >= 1 && seconds <= lastSeconds && std::exchange(_lastSecond, seconds) != seconds)
        playSound("stand_1");
}

void TableSigns::tournamentStarted()
{
    _console->logMessage("onTournamentStarted");
    _isCounting = false; // for the next tournament
    if (std::exchange(_saw, true)) {
        _table.seats().forgetPlace();
        _table.effects().showMessage(0, 0, signals::DisplayActionMessageSignal::TOURNAMENT_STARTED, false);
    } else {
        tellLate();
    }
    _table.seats().showPlaces(0);
}

void TableSigns::tellLate()
{
    _console->logWarning("Player joined after the tournament started");
    _stats->event({"Load", "funnel", "slow_tournament_load", spec().theme()});
    games::sendAway(
        *_showPopup, Translation::get("UI", "BaseService_11"), Translation::get("UI", "BaseService_14"), *_leaveTable);
}

}
