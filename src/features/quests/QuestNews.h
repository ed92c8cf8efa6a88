#pragma once
#include "records/PlayerEvents.h"
#include "records/Quest.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class ConsoleModel;
class GenericToasterModel;
class ITableModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IPlayerService;
class IViralService;
}
namespace view {
class ICelebrations;
class PopupManager;
}

namespace dataModel {

// What a dialog about a quest shows.
struct DisplayDialogData {
    Ref<const spec::Quest> questData; // null: unknown
    Ref<const event::playerEvents::QuestUpdate> questUpdateData; // null for a new quest
    std::string achievementIconUrl, achievementLHRIconUrl; // other pictures than the quest's own
    Ref<const spec::BaseSpec> gameSpec; // the game in which it happens
    int32_t themeId = 0;
    bool fadeOut = false;
};

}

namespace signals {

struct DisplayDialogCommandSignal : Signal<const dataModel::DisplayDialogData&> { };

}

namespace model {

// Tells the player about new and completed quests.
class QuestNews : public Scoped {
public:
    using Quest = dataModel::spec::Quest;
    using QuestUpdate = dataModel::event::playerEvents::QuestUpdate;

    void showUnlocked(const dataModel::DisplayDialogData&);
    void showCompleted(const dataModel::DisplayDialogData&);
    void claim(const QuestUpdate&); // takes the reward; without this it waits in the inbox

    // "Reward: 1,000 chips • 50 xp", without keys.
    struct RewardLine {
        std::string text;
        int count = 0;
        explicit RewardLine(const QuestUpdate&);
    };

private:
    void begin(const Quest&);
    void travel(const Quest&);
    void congratulate(const Ref<const Quest>&, const Ref<const QuestUpdate>&);
    void toast(const Quest&, const QuestUpdate&);

    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<ConsoleModel> _console;
    Inject<GenericToasterModel> _toasters;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<IGameSpecs> _specs;
    Inject<service::IPlayerService> _players;
    Inject<service::IViralService> _viral;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
    InjectOptional<ITableModel> _table;
};

}
