#include "hud/HUDMediator.h"
#include "core/ConsoleModel.h"
#include "core/Pattern.h"
#include "device/Clipboard.h"
#include "device/Window.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "hud/Balances.h"
#include "hud/Drinks.h"
#include "hud/Notices.h"
#include "hud/Panels.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/MessagePopupContent.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "view/PopupManager.h"

namespace mediator {

using model::MasterControlProgram;

namespace {

template <size_t N> bool isOneOf(const std::string& state, const char* const (&states)[N])
{
    return std::ranges::find(states, state) != std::end(states);
}

}

// Setup

void HUDMediator::viewLoaded()
{
    _balances = _injector->make<hud::Balances>(view());
    _notices = _injector->make<hud::Notices>(view());
    _panels = _injector->make<hud::Panels>(view(), *_balances);
    _drinks = _injector->make<hud::Drinks>(view());
    _parts = {_balances, _notices, _panels, _drinks};
    for (const auto& part : _parts)
        part->viewLoaded();
    setContextValue("isMenuOpen", false);
    setContextValue("dailyChallengeEnabled", _experiments->has(enums::ActiveExperiments::DAILY_CHALLENGES_ON));
}

void HUDMediator::registerListeners()
{
    for (const auto& part : _parts)
        part->registerListeners();
    addButtonListeners("backBtn", [this] { onBackButtonClick(getButton("backBtn")); });
    listen(_player->onXpChanged, &HUDMediator::updateXp);
    listen(_mcp->onChangeStateSignal, &HUDMediator::onChangeState);
    listen(*_hideContent, [this](const std::string& id) { setContentShown(id, false); });
    listen(*_showContent, [this](const std::string& id) { setContentShown(id, true); });
    updateBackButton();
}

void HUDMediator::layoutComplete()
{
    _notices->updateInboxCount();
    updateXp();
    for (const auto& part : _parts)
        part->layoutComplete();
}

void HUDMediator::onRemoveFromStage()
{
    for (const auto& part : std::exchange(_parts, {}))
        part->dispose();
}

void HUDMediator::updateXp()
{
    _balances->updateXp(_player->xp());
    _panels->updateCollectionsButton();
}

// States

void HUDMediator::onChangeState()
{
    const std::string& state = _mcp->currentState();
    const char* const lobbies[] = {MasterControlProgram::STATE_VIDEOPOKER_LOBBY, MasterControlProgram::STATE_KENO_LOBBY,
        MasterControlProgram::STATE_SLOTS_LOBBY, MasterControlProgram::STATE_BLACKJACK_LOBBY,
        MasterControlProgram::STATE_POKER_LOBBY};
    if (isOneOf(state, lobbies) || (state == MasterControlProgram::STATE_BINGO_LOBBY && _player->hasSeenHelp("BingoFTUE")))
        backToLobbyTasks();
    else if (state == MasterControlProgram::STATE_BLACKJACK_TUTORIAL_CONFIRM)
        skipTutorialDialog();
    else if (state == MasterControlProgram::STATE_BLACKJACK_TOURNAMENT)
        setContextValue("roundsRemaining", "");
    updateBackButton();
    setShownIfThere("content", true);
    _panels->closeConcurrents();
}

void HUDMediator::updateBackButton()
{
    const std::string& state = _mcp->currentState();
    const char* const lobbies[] = {MasterControlProgram::STATE_VIDEOPOKER_LOBBY, MasterControlProgram::STATE_KENO_LOBBY,
        MasterControlProgram::STATE_BLACKJACK_LOBBY, MasterControlProgram::STATE_SLOTS_LOBBY,
        MasterControlProgram::STATE_MAP_SLOTS_LOBBY};
    const auto* current = _mcp->getStateByName(state);
    const bool isAllowed
        = isOneOf(state, lobbies) ? _games->size() > 1 : current && current->defines(MasterControlProgram::ACTION_BACK);
    if (auto* button = getButton("backBtn", true))
        button->setEnabled(isAllowed);
    setShownIfThere("backBtnContainer", isAllowed);
}

void HUDMediator::onBackButtonClick(ui::controls::ZAZButton* pressed)
{
    if (auto* button = getButton("backBtn", true))
        button->setEnabled(false);
    _sounds->playSoundFromList(sounds::clickSound);
    _mcp->executeAction(MasterControlProgram::ACTION_BACK);
    if (_parts.empty()) // the action has removed the HUD
        return;
    if (pressed)
        _panels->closeMenuNow(pressed);
    _drinks->closeDropdowns();
}

void HUDMediator::backToLobbyTasks()
{
    _notices->updateInboxCount();
    resetPlayerChips();
    if (!_interstitials)
        return;
    const bool hasNews = _notices->hasNewLetters();
    if (hasNews && _player->settings && _player->settings->showPopups)
        _interstitials->greet("inbox");
    else
        _interstitials->showInterstitial();
}

void HUDMediator::resetPlayerChips()
{
    if (_player->tableCurrency == "TOURNAMENT_CHIPS") {
        _player->tableCurrency = "CHIPS";
        _player->clearTournamentChips();
        _player->chipStack.set(0);
    }
    _players->updatePlayerData();
}

void HUDMediator::skipTutorialDialog()
{
    _showPopup->ask({.title = util::i18n::Translation::get("UI", "skipTutorialDialogViewLayout_1"),
        .message = util::i18n::Translation::get("UI", "skipTutorialDialogViewLayout_2"),
        .whenYes = bind(&HUDMediator::doSkip),
        .whenNo = bind([this] { _mcp->setState(MasterControlProgram::STATE_BLACKJACK_TUTORIAL); })});
}

void HUDMediator::doSkip()
{
    _player->playedTutorials.push_back(model::ZAZSlotsPlayerModel::blackjackTutorial);
    _player->forceLeaveTable = true;
    _mcp->setState(MasterControlProgram::STATE_BLACKJACK_PLAYER_LEAVE);
}

void HUDMediator::setContentShown(const std::string& controlId, bool isShown)
{
    setShownIfThere(controlId.empty() ? "content" : controlId, isShown);
}

// Keys

void HUDMediator::onKeyUp(const display::KeyEvent& key)
{
    if (_parts.empty() || !_player->usesShortcuts())
        return;
    if (key.code == 'F')
        _window->setFullScreen(!_window->isFullScreen());
    else if (key.code == device::Key::Backquote && key.shift && (key.ctrl || key.alt))
        copyDiagnostics();
    else if (key.code == device::Key::KeypadMinus && !_popups->isModalShown()) {
        const auto* container = getControl("backBtnContainer", true);
        if (container && container->visible())
            onBackButtonClick(nullptr);
    }
}

void HUDMediator::copyDiagnostics()
{
    static const util::Pattern fontTags("</?font[^>]*>", util::Pattern::Ignored);
    _clipboard->set(_services->getRecentQueries() + "\n\n\n" + fontTags.replacedIn(_console->currentLog(), ""));
    _sounds->playSoundFromList("UI_Global_LeaderBoard_PlayerOnBoard");
}

}
