#pragma once
#include "blackjack/TableModel.h"
#include "blackjack/TableSettings.h"
#include "blackjack/TableView.h"
#include "core/ProcessManager.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "sounds/SoundManager.h"
#include "view/BaseViewMediator.h"

namespace mediator {

class TableViewMediator;

// Does one job of the blackjack table's mediator. Parts find each other through that mediator.
class TablePart : public Scoped, public view::ControlGetters<TablePart> {
public:
    static constexpr int MAX_SEATS = 6; // on the screen: the dealer, then the players from right to left
    static constexpr int MAX_HANDS = 4; // per seat: one at full size, the others small
    static constexpr int MAX_MINI_HANDS = 3;
    using Shown = model::TableModel::Shown;
    using HandData = dataModel::HandData;
    using SeatData = dataModel::SeatData;

    virtual void setUp() { } // called when all controls of the layout exist
    virtual void tableBuilt() { } // called when the table is drawn, also after a reset
    viewLayout::ViewLayout& layout() const;

protected:
    explicit TablePart(TableViewMediator& table)
        : _table(table)
    {
    }

    view::TableView& view() const;
    const dataModel::spec::TableSpec& spec() const { return view().spec(); }
    // The clock of all animations on the table. When the table is drawn again, waiting calls are dropped.
    FrameClock& clock() override;
    processes::MiniProcessManager& motions() const;

    static bool isDrawn(int32_t seat) { return seat >= 0 && seat < MAX_SEATS; }
    static bool isDealer(int32_t seat) { return seat == model::TableModel::DEALER_SEAT_NUMBER; }
    bool isOwn(int32_t seat) const { return seat > 0 && seat == _player->seatNumber(); }
    void show(std::string_view group, int32_t seat, bool isShown = true) const;
    void playSound(const char* id) const { _sounds->playSoundFromList(id, "game"); }
    void playAnySound(const char* collection) const { _sounds->playSoundFromCollection(collection, "game"); }

    TableViewMediator& _table;
    Inject<model::TableCues> _cues;
    Inject<model::TableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<sounds::SoundManager> _sounds;
};

}
