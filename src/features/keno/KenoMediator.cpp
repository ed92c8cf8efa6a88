#include "keno/KenoMediator.h"
#include "base/Log.h"
#include "core/MathUtil.h"
#include "doors/Drinks.h"
#include "doors/ResponsibleGaming.h"
#include "games/GameMessages.h"
#include "games/MasterControlProgram.h"
#include "kit/Label.h"
#include "lobby/SoloGames.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include <numeric>

namespace view {

KenoView::KenoView(int32_t specId, const std::string& layout)
    : BaseView(layout)
    , _specId(specId)
{
    trackProgress = trackLoaderProgress = true;
}

void KenoView::postConstruct()
{
    _spec = _specs->getSpec<dataModel::spec::KenoSpec>(_specId);
    if (_spec) {
        _viewContext.set("theme", _spec->getThemeName()); // for the names of pictures and sounds
        _viewContext.set("themeTitle", nameOfGame(_specId, _spec->getThemeName()));
    }
    _viewContext.set("numPays", 0);
    BaseView::postConstruct();
}

}

namespace mediator {

using model::KenoBoard;
using model::MasterControlProgram;
using util::i18n::Translation;

namespace {

constexpr const char *notSelected = "UI/Tile", *selected = "UI/Tile_Selected", *matched = "UI/Tile_Match",
                     *missed = "UI/Tile_NoMatch";

template <class T, class List> bool contains(const List& list, const T& value)
{
    return std::ranges::find(list, value) != list.end();
}

}

void KenoMediator::registerListeners()
{
    listen(*_mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_KENO_PLAYER_LEAVE), &KenoMediator::leave);
    if (_mcp->currentState() == MasterControlProgram::STATE_KENO_PLAYER_LEAVE) // the player has gone back at once
        leave();
    if (!view().spec())
        return;
    _board.emplace(view().spec());
    addButtonListeners("wagerButton", [this] { raiseBet(); });
    addButtonListeners("quickPickButton", [this] { pickQuickly(); });
    addButtonListeners("clearButton", [this] {
        if (_board->count())
            playSound("clearTiles");
        clearAll();
    });
    addButtonListeners("playButton", [this] { play(); });
    for (int tile = 0; tile < KenoBoard::numbers; ++tile)
        view().whenTouched(getControlFromGroup("kenoTile", tile), bind([this, tile] { touched(tile + 1); }));
    listen(*_drawn, &KenoMediator::drawn);
    listen(*_failed, &KenoMediator::failed);
    listen(_player->onLevelChanged, [this] {
        _board->chooseBets(_player->level());
        showBet();
        showPaytable();
    });
}

void KenoMediator::layoutComplete()
{
    _hideLoading->dispatch();
    enable(false);
    if (!_board) {
        log(Level::ERROR, "There is no such keno game");
        _leaveTable->dispatch();
        return;
    }
    _quickPicks.resize(KenoBoard::numbers);
    std::iota(_quickPicks.begin(), _quickPicks.end(), 1);
    for (int tile = 0; tile < KenoBoard::numbers; ++tile)
        write(getLabelFromGroup("kenoTileNumber", tile), std::to_string(tile + 1));
    if (auto* hint = getLocLabel("pickHint"))
        hint->setData({_board->spec().minPicks, _board->spec().maxPicks});
    const int32_t first = _board->spec().matchFirstMultiplier, last = _board->spec().matchLastMultiplier;
    if (auto* hint = getLocLabel("goldHint", true); hint && last > 1) {
        hint->setTranslation(util::i18n::Translation(first > 1 ? "{UI.keno_gold_both}" : "{UI.keno_gold_last}"));
        hint->setData({last});
    }
    _board->chooseBets(_player->level());
    showBet();
    showPaytable();
    _frame = make<view::SlotsTemplatePayoutFrameView>(view::SlotsTemplatePayoutFrameView::Game{
        .id = _board->spec().id, .name = _board->spec().getThemeName(), .counter = "big_win_displayed_keno"});
    _layers->layerAddChild(view::Layer::POPUP, _frame);
    view().playMusic("mainMusic");
    if (!view().playAnimation("fadeInGameBoard", bind([this] { enable(true); })))
        enable(true);
}

void KenoMediator::onRemoveFromStage()
{
    if (const auto frame = std::exchange(_frame, nullptr))
        frame->removeFromParent(true);
}

void KenoMediator::playSound(const std::string& name)
{
    view().localSoundManager()->playSoundFromList(name);
}

void KenoMediator::enable(bool isEnabled)
{
    _isEnabled = isEnabled;
    _celebrations->keep(_stage, !isEnabled);
    for (const char* id : {"wagerButton", "quickPickButton", "clearButton", "playButton"}) {
        if (auto* button = getButton(id))
            button->setEnabled(isEnabled);
    }
}

void KenoMediator::onKeyUp(const display::KeyEvent& key)
{
    const bool isMeant = _player->usesShortcuts() && !_popups->isModalShown() && !key.alt && !key.ctrl;
    if (key.code == device::Key::Space && _isEnabled && isMeant)
        play();
}

// Marks and bets

void KenoMediator::show(int number, const char* look)
{
    layout().skinDisplayObject(getControlFromGroup("kenoTile", number - 1), look);
}

void KenoMediator::touched(int number)
{
    if (!_isEnabled)
        return;
    clearDraw();
    if (!_board->toggle(number))
        return;
    hideCaught();
    show(number, _board->isMarked(number) ? selected : notSelected);
    playSound("pick" + std::to_string(_board->count()));
    showPaytable();
}

void KenoMediator::clearDraw()
{
    constexpr int none = -1;
    if (!_draw)
        return;
    for (const int32_t number : _draw->draws)
        show(number, contains(_draw->picks, number) ? selected : notSelected);
    _draw = nullptr;
    lightLine(none);
    showPaytable();
    for (int ball = 0; ball < getControlGroupLength("kenoBallGroup"); ++ball)
        getControlFromGroup("kenoBallGroup", ball)->setVisible(false);
}

void KenoMediator::clearAll()
{
    clearDraw();
    hideCaught();
    write("hitCount", "0");
    for (const int32_t number : _board->marked())
        show(number, notSelected);
    _board->clear();
    showPaytable();
}

void KenoMediator::pickQuickly()
{
    clearAll();
    util::VectorUtil::shuffle(_quickPicks, random());
    for (int pick = 0; pick < std::min<int>(_board->spec().maxPicks, KenoBoard::numbers); ++pick) {
        _board->toggle(_quickPicks[size_t(pick)]);
        show(_quickPicks[size_t(pick)], selected);
    }
    showPaytable();
    playSound("quickPick");
}

void KenoMediator::raiseBet()
{
    _board->nextBet();
    playSound("betIncrease");
    showBet();
    showPaytable();
}

void KenoMediator::showBet()
{
    if (auto* wager = getButton("wagerButton"))
        wager->setData({_board->bet()});
}

void KenoMediator::showPaytable()
{
    constexpr int longestAmount = 9;
    const auto payouts = _board->payouts();
    setContextValue("numPays", payouts.size());
    write("markedCount", std::to_string(_board->count()));
    for (int line = 0; line < getControlGroupLength("paytableLine"); ++line) {
        const bool isUsed = size_t(line) < payouts.size();
        getControlFromGroup("paytableLine", line)->setVisible(isUsed);
        if (!isUsed)
            continue;
        write(getLabelFromGroup("paytableHit", line), std::to_string(payouts[size_t(line)].catches));
        write(getLabelFromGroup("paytableWin", line),
            util::LocUtil::numberToCurrency(payouts[size_t(line)].win, false, false, longestAmount));
    }
}

// The draw

void KenoMediator::play()
{
    clearDraw();
    if (_board->count() < _board->spec().minPicks) {
        view().playAnimation("askForNumbers");
        return;
    }
    const int32_t wager = _board->wager();
    if (wager > _player->tableBalance())
        _shop->dispatch();
    else if (_player->isOverBetLimit(wager))
        _showLimit->dispatch(
            dataModel::ResponsibleGamingDisplayContent{Translation(dataModel::ResponsibleGamingDisplayContent::RGBetLimit)});
    else {
        enable(false);
        _isAsking = true;
        _service->draw(_board->spec().id, wager, _board->marked());
    }
}

void KenoMediator::drawn(const dataModel::KenoDrawResponse& draw)
{
    if (!std::exchange(_isAsking, false)) // the draw belongs to a keno view that has been closed since
        return book(draw);
    _draw = &draw;
    for (size_t ball = 0; ball < draw.draws.size(); ++ball) {
        write(getLabelFromGroup("kenoBallNumber", int(ball)), std::to_string(draw.draws[ball]));
        layout().skinDisplayObject(getControlFromGroup("kenoBall", int(ball), true), ballTexture(ball));
    }
    showCaught(0);
    dropBall(0);
}

const char* KenoMediator::ballTexture(size_t ball) const
{
    const bool isCaught = contains(_draw->catches, _draw->draws[ball]);
    const bool isGolden = (ball == 0 && _board->spec().matchFirstMultiplier > 1)
        || (ball + 1 == _draw->draws.size() && _board->spec().matchLastMultiplier > 1);
    return !isCaught ? "UI/Keno_WhiteBall" : isGolden ? "UI/Keno_GoldBall" : "UI/Keno_RedBall";
}

void KenoMediator::dropBall(size_t ball)
{
    if (ball >= _draw->draws.size())
        return finish();
    auto* group = getControlFromGroup("kenoBallGroup", int(ball), true);
    const auto fallen = [this, ball] { landed(ball); };
    if (group)
        group->setVisible(true);
    if (!group || !view().playAnimation("dropKenoBall", *group, bind(fallen)))
        later(0, fallen);
}

void KenoMediator::landed(size_t ball)
{
    const int32_t number = _draw->draws[ball];
    const bool isHit = contains(_draw->picks, number);
    playSound(isHit ? "numberHit" : "ballFall" + std::to_string(ball + 1));
    show(number, isHit ? matched : missed);
    if (isHit)
        showCaught(size_t(std::count_if(_draw->draws.begin(), _draw->draws.begin() + long(ball) + 1,
            [this](int32_t drawn) { return contains(_draw->picks, drawn); })));
    dropBall(ball + 1);
}

void KenoMediator::showCaught(size_t count)
{
    for (const char* id : {"hitCountLabel", "hitCount"})
        setShown(id, true);
    write("hitCount", std::to_string(count));
}

void KenoMediator::hideCaught()
{
    for (const char* id : {"hitCountLabel", "hitCount"})
        setShown(id, false);
}

// Dims all other lines of the paytable. If a golden ball has multiplied the win, the line shows the factor too.
void KenoMediator::lightLine(int caught)
{
    constexpr double dim = 0.35;
    const auto payouts = _board->payouts();
    const auto won = std::ranges::find_if(payouts, [&](const auto& payout) { return payout.catches == caught; });
    for (int line = 0; line < getControlGroupLength("paytableLine"); ++line)
        getControlFromGroup("paytableLine", line)->setAlpha(won == payouts.end() || won - payouts.begin() == line ? 1 : dim);
    if (won == payouts.end() || !_draw || _draw->multiplier <= 1)
        return;
    if (auto* win = getLabelFromGroup("paytableWin", int(won - payouts.begin())))
        win->setPlainText(util::LocUtil::numberWithGrouping(_draw->multiplier) + " × " + win->text());
}

void KenoMediator::finish()
{
    showCaught(_draw->catches.size());
    book(*_draw); // first, because a new level writes the paytable anew
    lightLine(int(_draw->catches.size()));
    celebrate(*_draw);
}

// Small wins bring coins. A great one covers the board until the player goes on.
void KenoMediator::celebrate(const dataModel::KenoDrawResponse& draw)
{
    constexpr double great = 20; // total bets
    if (draw.prizeAmount < great * draw.totalWager || !(draw.totalWager > 0)) {
        _frame->coins().play(draw.prizeAmount, draw.totalWager);
        return enable(true);
    }
    listenOnce(*_frame->finished, [this] { enable(true); });
    _frame->initPayoutFrameAndPlay({.amount = std::trunc(draw.prizeAmount), .isBig = true});
}

void KenoMediator::book(const dataModel::KenoDrawResponse& draw)
{
    _player->tableChips().holdBack(0);
    _player->setXp(draw.endingXp);
    if (draw.xp > 0)
        _xp->dispatch(std::to_string(draw.xp) + " XP");
    if (!draw.drinkData.isEmpty())
        _drinks->playedRound(draw.drinkData, !draw.newDrinks.empty());
}

void KenoMediator::failed(const std::string& message)
{
    log(Level::ERROR, message.empty() ? "Generic Failure reported by KenoService" : message);
    if (!_isAsking)
        return; // it belongs to a game that the player has left
    games::sendAway(*_showPopup, Translation::get("UI", "BaseService_11"),
        message.empty() ? Translation::get("UI", "BaseService_8") : message, *_leaveTable);
}

void KenoMediator::leave()
{
    listenOnce(*_loadingShown, [this] {
        _player->leaveTable();
        _displayLobby->dispatch();
        view().removeFromParent(true);
    });
    _showLoading->dispatch();
}

}
