#pragma once
#include "poker/table/PokerTableView.h"

namespace dataModel::social {
class SendGiftData;
}
namespace model {
class Gifts;
}
namespace service {
class IStatsService;
}

namespace mediator {

// Opens the profiles of the other players at the table, and sends them gifts.
class Neighbours : public Scoped {
public:
    explicit Neighbours(view::PokerTableView& table)
        : _table(table)
    {
    }

private:
    void postConstruct() override;
    void showProfile(int seat);
    void chooseGift(int seat);
    void chosen(const dataModel::social::SendGiftData&);

    view::PokerTableView& _table;
    Ref<const dataModel::poker::PokerTablePlayer> _recipient;
    Inject<model::Gifts> _gifts;
    Inject<model::PokerTableModel> _model;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IStatsService> _profiles;
};

}
