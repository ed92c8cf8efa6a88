#pragma once
#include "records/Quest.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel::event::playerEvents {
struct QuestUpdate;
}
namespace model {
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

namespace model {

// Tells the player about new and completed quests.
class QuestNews : public Scoped {
public:
    using Quest = dataModel::spec::Quest;
    using QuestUpdate = dataModel::event::playerEvents::QuestUpdate;

    void showUnlocked(const Quest&);
    void showCompleted(const Quest*, const QuestUpdate&); // null: unknown quest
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
    void toast(const Quest&, const QuestUpdate&);

    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<GenericToasterModel> _toasters;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<IGameSpecs> _specs;
    Inject<service::IPlayerService> _players;
    Inject<service::IViralService> _viral;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
    InjectOptional<ITableModel> _table;
};

}
