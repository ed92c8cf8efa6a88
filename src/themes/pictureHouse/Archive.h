#pragma once
#include "machines/PickBonus.h"
#include "machines/SlotMachineSpec.h"
#include "slots/family/BonusBoard.h"
#include "view/BaseViewMediator.h"

namespace kit {
class TextInput;
}
namespace model {
class IGameSpecs;
class WinSharing;
}
namespace service {
class IStatsController;
}

namespace view {

// The server's result of the bonus game: the prizes in the film tins that the player opens, in order, and in the others.
struct TinsPlan {
    enum Kind { Payout, Multiplier, Picks, Nothing };
    struct Prize {
        Kind kind;
        double amount;
    };
    std::vector<Prize> picks, others;
    double payout = 0; // chips, as the server says
    // Empty if the outcome can't be played as this game.
    static std::optional<TinsPlan> read(const data::betable::SlotsOutcome&, double payout);
};

// The bonus game in the film archive. Its counters add up the prizes while the player opens tins.
class VarodoriRadidivBonusGameView : public BonusBoard {
public:
    using SlotMachineSpec = dataModel::spec::SlotMachineSpec;
    VarodoriRadidivBonusGameView(TinsPlan, double totalBet, const SlotMachineSpec&);
    const TinsPlan& plan() const { return _plan; }
    const SlotMachineSpec& spec() const { return *_spec; }
    double totalBet() const { return _bet; }
    Signal<> prizeShows; // the final prize is visible

    void closeCurtain(const Callback<>& complete);
    void openCurtain(const Callback<>& complete);
    void prompt();
    void open(display::DisplayObject& tin, const TinsPlan::Prize&, const Callback<>& complete);
    void showOther(display::DisplayObject& tin, const TinsPlan::Prize*); // null: there are more tins than prizes

private:
    void layoutComplete() override;
    struct Ghost {
        const char *burst, *circle, *style, *flight, *end;
    };
    void fly(display::DisplayObject& tin, const Ghost&, const Callback<>& shown, const Callback<>& complete);
    Ref<display::DisplayObject> addAt(const char* style, const display::DisplayObject& tin, double burst = 0);
    double chipsFor(const TinsPlan::Prize&) const;
    void showCounters();

    const TinsPlan _plan;
    const double _bet;
    const Ref<const SlotMachineSpec> _spec;
    display::Container* _board = nullptr;
    Ref<display::DisplayObject> _curtain;
    double _won = 0, _multiplier = 1, _picksLeft = 5;
    bool _hasPicked = false;
};

}

namespace mediator {

class VarodoriRadidivBonusGameMediator : public ViewMediatorOf<view::VarodoriRadidivBonusGameView> {
    void layoutComplete() override;

    void tick();
    void pick(display::DisplayObject& tin);
    void showOthers();
    void showPrize();
    void showBigPrize();
    void share(bool isWanted);
    void leave();

    std::vector<display::DisplayObject*> _tins;
    size_t _picked = 0;
    int _idle = 0; // seconds
    bool _isOpen = true, _shares = true, _isLeaving = false;
    Call _ticking;

    Inject<model::WinSharing> _sharing;
    Inject<model::IGameSpecs> _specs;
    Inject<service::IStatsController> _stats;
};

}
