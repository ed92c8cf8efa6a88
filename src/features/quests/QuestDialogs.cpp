#include "quests/QuestDialogs.h"
#include "doors/Accounts.h"
#include "quests/QuestModel.h"
#include "quests/QuestNews.h"
#include "records/HouseSuit.h"
#include "records/PlayerEvents.h"
#include "records/PlayerIdentity.h"
#include "records/PublishFeedData.h"
#include "texts/LocUtil.h"
#include "time/Ease.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/ViewLayerManager.h"
#include "view/offerDialog.h"

namespace {

using dataModel::event::playerEvents::QuestUpdate;
using dataModel::spec::Quest;
using util::i18n::Translation;

// Introduces a new quest.

class QuestDialogView : public view::DialogFor<class QuestDialogViewMediator> {
public:
    explicit QuestDialogView(const Quest& quest)
        : DialogFor("QuestDialogView", "questDialogViewLayout.json")
        , questData(&quest)
    {
    }
    const Ref<const Quest> questData;
};

class QuestDialogViewMediator : public mediator::DialogMediatorOf<QuestDialogView> {
    void registerListeners() override
    {
        addButtonListeners("okButton", [this] { onCloseClick(); });
        const Quest& quest = *view().questData;
        if (auto* icon = getZAZImage("questIcon"); icon && quest.hasIconUrl())
            icon->setImageUrl(quest.iconUrl);
        std::string friendName;
        if (quest.randomFriendPix) {
            const auto one = _quests->getRandomFriend(quest);
            friendName = one ? one->firstName() : Translation::get("UI", "QuestDialogFriendNameFallBack");
        }
        const std::string title = named(quest.name.get(), friendName), description = named(quest.description.get(), friendName);
        write("title", title);
        if (description != title)
            write("subtitle", description);
        showTask(quest, {title, description});
    }
    static std::string named(std::string text, const std::string& friendName)
    {
        constexpr std::string_view place = "{friendFirstName}";
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += friendName.size())
            text.replace(at, place.size(), friendName);
        return text;
    }
    // Shows only the first condition whose progress can be tracked.
    void showTask(const Quest& quest, std::initializer_list<std::string_view> said)
    {
        const auto* state = _quests->getQuestState(std::to_string(quest.id));
        for (const auto& [key, condition] : quest.complete->conditions) {
            const auto* progress = state ? state->conditionStates.find(key) : nullptr;
            if (!progress || !*progress || !(*progress)->isTrackable())
                continue;
            const std::string task = condition->taskDescription.get({condition->targetValue()});
            if (std::ranges::find(said, task) == said.end())
                write("questTask", task);
            if (const uint32_t target = (*progress)->targetValue(); target > 1)
                write("questTaskProgress", std::to_string((*progress)->currentValue()) + "/" + std::to_string(target));
            return;
        }
    }

    Inject<model::QuestModel> _quests;
};

// Shows the rewards of a completed quest. They are claimed however the dialog is closed.

class QuestCompleteDialogView : public view::DialogFor<class QuestCompleteDialogViewMediator> {
public:
    QuestCompleteDialogView(const Quest& quest, const QuestUpdate& update)
        : DialogFor("QuestCompleteDialogView", "questCompleteDialogViewLayout.json")
        , questData(&quest)
        , update(&update)
    {
    }
    const Ref<const Quest> questData;
    const Ref<const QuestUpdate> update;
};

class QuestCompleteDialogViewMediator : public mediator::DialogMediatorOf<QuestCompleteDialogView> {
    void registerListeners() override
    {
        const Quest& quest = *view().questData;
        const auto& words = *quest.complete;
        if (auto* icon = getZAZImage("questIcon"); icon && !quest.completeIcon().empty())
            icon->setImageUrl(quest.completeIcon());

        addButtonListeners("okayButton", [this] { onCloseClick(); });
        addButtonListeners("claimOnlyButton", [this] { onCloseClick(); });
        addButtonListeners("claimAndShareButton", [this] { share(); });
        for (const auto& [id, isShown] : {std::pair("okayButton", !quest.feedShare), {"claimAndShareButton", quest.feedShare},
                 {"claimOnlyButton", quest.feedShare && !quest.rewardImmediately}}) {
            setShown(id, isShown);
        }
        layout().invalidateControls();

        if (auto* title = getLocLabel("title"); title && !words.title.empty()) {
            const auto* box = dynamic_cast<const dataModel::spec::MysteryBoxQuest*>(&quest);
            title->setTranslation(Translation(words.title));
            title->setData({dataModel::HouseSuit::friendlyName(box ? box->houseSuit : std::string())});
        }
        if (auto* subtitle = getLocLabel("subtitle"); subtitle && !words.subtitle.empty())
            subtitle->setTranslation(Translation(words.subtitle));
        else if (subtitle)
            subtitle->setData({quest.name.get()});

        const QuestUpdate& update = *view().update;
        write("questReward", model::QuestNews::RewardLine(update).text);
        if (const double* chips = update.rewards.find(QuestUpdate::REWARD_CHIPS))
            displayUpdatedChipsMessage(*chips);
    }
    // The chips fly to the balance in the bar at the top.
    void displayUpdatedChipsMessage(double chips)
    {
        auto* label = getLocLabel("chipsMessage");
        auto* dialog = getControl("dialog");
        auto* hud = dynamic_cast<view::BaseView*>(_layers->layer(view::Layer::HUD).childByName("HUD"));
        const auto* balance = hud ? hud->getControl("chipsLabel", true) : nullptr;
        if (!label || !dialog || !balance)
            return;
        const Rect end = balance->bounds(label->parent());
        label->setData({util::LocUtil::numberWithGrouping(chips)});
        label->setX(dialog->width() / 2);
        label->setY(dialog->height() / 2);
        label->setVisible(true);
        label->setPivotX(label->width() / 2);
        label->setPivotY(label->height() / 2);
        view().processManager().tweens.add("chipsMessage",
            Tween::to(*label, 1.5,
                {{"x", end.x + end.width / 2}, {"y", end.y + end.height / 2}, {"scaleX", 0.1}, {"scaleY", 0.1}},
                {.ease = ease::quintIn, .onComplete = bind([label] { label->setVisible(false); })}));
    }
    void share()
    {
        const Quest& quest = *view().questData;
        if (quest.feedId > 0) {
            auto feed = make<dataModel::PublishFeedData>();
            feed->feedSpecId = quest.feedId;
            feed->appData = quest.feedTarget();
            _publish->dispatch(*feed);
        }
        onCloseClick();
    }
    void onCloseClick() override
    {
        _news->claim(*view().update);
        closeDialog();
    }

    Inject<view::ViewLayerManager> _layers;
    Inject<model::QuestNews> _news;
    Inject<signals::PublishFeedSignal> _publish;
};

}

namespace view {

void offerQuestDialogs(Kernel& k)
{
    k.mediators.map<QuestDialogView, QuestDialogViewMediator>();
    k.mediators.map<QuestCompleteDialogView, QuestCompleteDialogViewMediator>();
    k.injector.value(MakeQuestView([](const Quest& quest) { return make<QuestDialogView>(quest); }), "QuestDialogView");
    k.injector.value(MakeQuestCompleteView([](const Quest& quest, const QuestUpdate& update) {
        return make<QuestCompleteDialogView>(quest, update);
    }),
        "QuestCompleteDialogView");
}

}
