#include "celebrations/LevelUp.h"
#include "doors/Rewards.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PendingReward.h"
#include "records/SharedSpecs.h"
#include "records/TableSpec.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

namespace {

using dataModel::PrizeWheelPendingReward;
using util::i18n::Translation;

// Congratulates on a new level: shows the table that it opens, and offers the prize wheel that comes with it.
class LevelUp : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        constexpr double patience = 15; // seconds until the dialog closes by itself; the wheel stays in the inbox
        const int32_t level = _player->level();
        setContextText("level", std::to_string(level));
        setContextText("title", Translation::get("UI", "achievementDialogViewLayout_1", {level}));
        setContextText("news", news(level));
        showWheel();
        listen(*_inboxChanged, &LevelUp::showWheel);
        addButtonListeners("wheelButton", [this] { turnWheel(); });
        for (const char* goOn : {"laterButton", "okButton"})
            addButtonListeners(goOn, [this] { onCloseClick(); });
        playSound("UI_Global_LeaderBoard_PlayerNumberOne");
        later(patience, &LevelUp::onCloseClick);
    }
    void layoutComplete() override { view().playAnimation("arrive"); }

    std::string news(int32_t level) const
    {
        const bool hasTables = std::ranges::find(*_games, "blackjack") != _games->end();
        for (const auto& table : _specs->getSpecs<dataModel::spec::TableSpec>()) {
            const auto theme = _specs->getSpec<dataModel::spec::Theme>(int32_t(table->themeId));
            if (hasTables && theme && !table->tournament && table->minLevel == level)
                return Translation::get("UI", "levelUpDialogViewLayout_2", {table->minBet, theme->name()});
        }
        return Translation::get("UI", "levelUpCheer");
    }

    // The latest prize wheel for a level. It may arrive a moment after the level.
    const PrizeWheelPendingReward* wheel() const
    {
        const PrizeWheelPendingReward* latest = nullptr;
        for (const auto& reward : _player->pendingRewards) {
            const auto* each = dynamic_cast<const PrizeWheelPendingReward*>(reward.get());
            if (each && each->levelUp && each->level > _player->lastLevelUpSpinLevel)
                latest = each;
        }
        return latest;
    }
    void showWheel() { setContextValue("hasWheel", wheel() != nullptr); }
    void turnWheel()
    {
        const Ref<const PrizeWheelPendingReward> reward = wheel();
        view::PopupManager& popups = *_popups;
        onCloseClick();
        if (reward)
            popups.open<view::MakeRewardView>("DailySpinView", {.queueable = false}, *reward);
    }

    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
};

}

void view::offerLevelUp(Kernel& k)
{
    offerDialog<LevelUp>(k, "LevelUpDialogView", "levelUpDialogViewLayout.json");
}
