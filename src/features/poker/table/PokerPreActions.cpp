#include "poker/table/PokerPreActions.h"
#include "poker/PokerService.h"
#include "texts/I18NManager.h"
#include "texts/LocaleFormats.h"

namespace mediator {

using namespace constants::poker::PokerEnums;

void PokerPreActions::setUp()
{
    const std::pair<Signal<>*, uint32_t> buttons[] = {{&view().talk.resetPreActionSignal, ACT_NONE},
        {&view().talk.preFoldButtonSignal, ACT_FOLD}, {&view().talk.preCheckButtonSignal, ACT_CHECK},
        {&view().talk.preCheckFoldButtonSignal, ACT_CHECKFOLD}, {&view().talk.preCallAnyButtonSignal, ACT_CALLANY}};
    for (const auto& [signal, action] : buttons)
        listen(*signal, [this, action = action] { choose(action); });
    listen(view().talk.preCallButtonSignal, &PokerPreActions::chooseCall);
}

void PokerPreActions::choose(uint32_t action)
{
    _chosen = action;
    if (action != ACT_CALL)
        _callAmount = 0;
    _console->logDebug("[POKER] preActAction(" + std::to_string(action) + ")");
}

void PokerPreActions::chooseCall()
{
    choose(ACT_CALL);
    if (const Player* player = own())
        _callAmount = _model->currentBet - player->bet;
}

void PokerPreActions::forget()
{
    constexpr int unchanged = -1;
    choose(ACT_NONE);
    view().talk.forgetCards();
    view().talk.preActionControlsUpdateSignal.dispatch(ACT_NONE, unchanged, 0);
    if (const Player* player = own(); player && !_model->getSeatForPlayerId(player->userId))
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE); // the hand was folded while the player looked away
    updatePreActButtons();
}

void PokerPreActions::forgetCheck()
{
    if (_chosen == ACT_CHECK)
        choose(ACT_NONE);
}

bool PokerPreActions::forgetCall()
{
    const Player* player = own();
    if (_chosen != ACT_CALL || !player || _model->currentBet - player->bet >= player->balance())
        return false;
    choose(ACT_NONE);
    return true;
}

void PokerPreActions::updatePreActButtons()
{
    const Player* player = own();
    if (!player || !_model->getSeatForPlayerId(player->userId))
        return;
    uint32_t offered = ACT_CHECK | ACT_CHECKFOLD | ACT_FOLD | ACT_CALL | ACT_CALLANY;
    if (player->bet >= _model->currentBet)
        offered &= hasActed ? ACT_CALLANY : ACT_CHECK | ACT_CHECKFOLD | ACT_CALLANY;
    else {
        offered &= ACT_FOLD | ACT_CALL | ACT_CALLANY;
        const double price = std::min(_model->currentBet - player->bet, player->balance());
        if (_chosen == ACT_CHECK || (_chosen == ACT_CALL && price > _callAmount))
            choose(ACT_NONE);
    }
    view().talk.preActionControlsUpdateSignal.dispatch(_chosen, int(offered), _chosen == ACT_NONE ? 0 : -1);
}

void PokerPreActions::enablePreActButtons()
{
    view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_PREACTION);
    updatePreActButtons();
}

// Strength of the cards

void PokerPreActions::takePrivateData()
{
    _privateData = _service->getLastPrivateData();
}

std::string PokerPreActions::inTitleCase(std::string words)
{
    for (size_t i = 0; i < words.size(); ++i) {
        const bool isFirst = i == 0 || words[i - 1] == ' ' || words[i - 1] == '\n' || words[i - 1] == '\t';
        if (isFirst && words[i] >= 'a' && words[i] <= 'z')
            words[i] = char(words[i] - 'a' + 'A');
    }
    for (const auto& [large, small] : {std::pair("Of A", "of a"), {"Of", "of"}}) {
        if (const size_t at = words.find(large); at != words.npos)
            words.replace(at, std::string_view(large).size(), small);
    }
    return words;
}

void PokerPreActions::updatePlayerHandStrength()
{
    if (!_privateData || peekStatus == NO_PEEK)
        return;
    const auto& hand = _privateData->handDescription;
    if (const std::string category = hand ? hand->category : ""; category != _lastCategory) {
        _lastCategory = category;
        _console->logDebug("  hand strength category: " + category);
    }
    const double chance = isSet(_privateData->winPercentage) ? _privateData->winPercentage : 0;
    const std::string words = hand ? hand->describeHandTerse() : "";
    const bool isEnglish = util::i18n::I18NManager::localeId().starts_with("en");
    view().talk.handStrengthUpdatedSignal.dispatch(
        int(std::lround(chance * 100)), isEnglish ? inTitleCase(words) : util::i18n::asSentence(words));
}

void PokerPreActions::clearPlayerHandStrength()
{
    view().talk.handStrengthUpdatedSignal.dispatch(-1, "");
}

}
