#include "quests/QuestNews.h"
#include "core/ConsoleModel.h"
#include "doors/Accounts.h"
#include "doors/Blackjack.h"
#include "doors/Celebrations.h"
#include "doors/Sharing.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "quests/QuestDialogs.h"
#include "records/SharedSpecs.h"
#include "texts/LocUtil.h"
#include "view/PopupManager.h"

namespace model {

using dataModel::ToasterLabelData;
using dataModel::spec::MysteryBoxQuest;
using util::i18n::Translation;

// Waits for its turn, so that the dialog doesn't cover a running bet or hand.
void QuestNews::showUnlocked(const dataModel::DisplayDialogData& data)
{
    if (data.questData)
        _celebrations->ask(view::ICelebrations::Mission, bind([this, quest = data.questData] { begin(*quest); }));
}

void QuestNews::begin(const Quest& quest)
{
    constexpr view::PopupSettings settings{.persist = true};
    if (_table && _table->isInTournament())
        _console->logMessage("DisplayQuestDialog::execute() - Skipping because tournament is active");
    else if (dynamic_cast<const MysteryBoxQuest*>(&quest))
        _popups->open<view::MakeQuestView>("MysteryBoxQuestDialogView", settings, quest);
    else if (!quest.isTravelNow())
        _popups->open<view::MakeQuestView>("QuestDialogView", settings, quest);
    else
        travel(quest);
}

void QuestNews::travel(const Quest& quest)
{
    const auto theme = dataModel::spec::Theme::getByName(quest.travelNow, *_specs);
    if (!theme || (_table && _table->currentThemeId() == theme->id))
        return;
    const bool knowsTheGame = _player->completedBlackjackTutorial();
    if (!knowsTheGame)
        _player->playedTutorials.push_back(ZAZSlotsPlayerModel::blackjackTutorial);
    _popups->open<view::MakeTravelView>("TravelNowDialog2View", {.persist = true}, theme->id, knowsTheGame);
}

void QuestNews::showCompleted(const dataModel::DisplayDialogData& data)
{
    const Quest* quest = data.questData.get();
    const QuestUpdate& update = *data.questUpdateData;
    if (update.rewards.has(QuestUpdate::REWARD_DISCOUNT))
        _players->updatePlayerDataWhenReady();
    else if (dynamic_cast<const MysteryBoxQuest*>(quest))
        congratulate(quest, &update);
    else if (quest)
        toast(*quest, update);
}

// The last key may come from the inbox, where the player can take the reward as well.
void QuestNews::congratulate(const Ref<const Quest>& quest, const Ref<const QuestUpdate>& update)
{
    if (!_popups->isOpen("InboxDialogView"))
        return _popups->open<view::MakeQuestCompleteView>("QuestCompleteDialogView", {.modal = false}, *quest, *update);
    listenOnce(_popups->onHideModalPopup, [this, quest, update] {
        if (!update->pendingReward || _player->hasPendingReward(*update->pendingReward))
            congratulate(quest, update);
    });
}

void QuestNews::toast(const Quest& quest, const QuestUpdate& update)
{
    dataModel::GenericToasterData toaster{
        .viewLayoutUrl = "questCompleteToasterLayout.json", .rank = view::ICelebrations::Mission};
    if (quest.feedShare) {
        toaster.ttl = dataModel::GenericToasterData::LONG_TTL;
        toaster.buttons = {{.controlId = "claimOnlyButton", .callback = bind([this, update = Ref(&update)] { claim(*update); })}};
    }
    toaster.icons = {{"questIcon", quest.iconUrl}};
    const auto& words = *quest.complete;
    if (!words.title.empty())
        toaster.labels.push_back({.controlId = "title", .translation = Translation(words.title)});
    if (!words.subtitle.empty())
        toaster.labels.push_back({.controlId = "subtitle", .translation = Translation(words.subtitle)});
    else
        toaster.labels.push_back({.controlId = "subtitle",
            .translation = Translation("{UI.quest_complete_default_subtitle}"),
            .params = {quest.name.source()}});
    if (const RewardLine rewards(update); rewards.count)
        toaster.labels.push_back({.controlId = "questReward", .text = rewards.text});
    _toasters->queueToaster(std::move(toaster));
}

QuestNews::RewardLine::RewardLine(const QuestUpdate& update)
    : text(Translation::get("UI", "QuestCompleteDialogViewMediator_1"))
{
    for (const auto& [kind, amount] : update.rewards) {
        if (kind.find(QuestUpdate::MYSTERY_BOX_KEY) != kind.npos)
            continue;
        const bool hasName = kind == QuestUpdate::REWARD_CHIPS || kind == QuestUpdate::REWARD_XP; // in the player's language
        ++count;
        text += " • " + util::LocUtil::numberToCurrency(amount, false, false, 5, 3) + " "
            + (hasName ? Translation::get("UI", kind) : kind);
    }
}

void QuestNews::claim(const QuestUpdate& update)
{
    if (!update.pendingReward)
        return;
    _viral->acceptPendingReward(*update.pendingReward);
    _player->removePendingReward(*update.pendingReward);
    _inboxChanged->dispatch();
}

}
