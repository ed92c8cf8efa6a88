#pragma once
#include "bonusGames/WaveStageOutcome.h"
#include "slots/family/BonusBoard.h"
#include "view/BaseViewMediator.h"

namespace ui::controls {
class ZAZFrameClip;
}

namespace view {

// The server's result of the bonus game, round by round: what is in the opened crate, and which sleepwalkers it wakes.
struct LanePlan {
    enum Weapon { Bell = 1, Clock = 3, Drum = 5, Horn = 6 };
    struct Wake {
        double chips;
        int multiplier;
    };
    struct Find {
        Weapon weapon;
        int multiplier;
        std::string picture; // style of the picture
    };
    struct Round {
        Find find;
        int entering; // number of sleepwalkers in the new row
        std::vector<Wake> wakes; // the nearest row first
        double award;
    };
    std::vector<Round> rounds;
    std::vector<std::string> others; // pictures for the crates that stay closed
    double total = 0;
    bool isOverrun = false;

    static constexpr int crates = 20, mostInRow = 7;
    static std::optional<LanePlan> read(const data::betable::SlotsOutcome&); // empty: the outcome can't be played as this game
};

// The bonus game in a misty lane: rows of sleepwalkers come nearer, and the crates on both sides contain things that wake them.
class ZoruvuVodaruvoBonusGameView : public BonusBoard {
public:
    ZoruvuVodaruvoBonusGameView(LanePlan, double totalBet);
    const LanePlan& plan() const { return _plan; }

    void addRow(int sleepers);
    void wake(const LanePlan::Round&, const Callback<>& complete);
    void advance(const Callback<>& complete);
    void warnOfTheLast(); // if a row is directly before the lamp

private:
    using Sleeper = Ref<display::DisplayObject>;
    struct Place {
        double y, scale;
    };
    static Place placeOf(size_t row);
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    std::vector<double> spaceOut(size_t count, double scale) const;
    void hop(const Sleeper&, Point to, double scale, int hops);
    void wakeOne(const Sleeper&, const LanePlan::Wake&, const char* animation, const Callback<>& complete);
    bool isLastBeforeTheLamp() const;

    const LanePlan _plan;
    display::Container* _lane = nullptr;
    std::vector<std::vector<Sleeper>> _rows; // the farthest row first
    int _waves = 0;
};

}

namespace mediator {

class ZoruvuVodaruvoBonusGameMediator : public ViewMediatorOf<view::ZoruvuVodaruvoBonusGameView> {
    void layoutComplete() override;

    void start();
    void showHighlight(bool isOn);
    void open(display::DisplayObject& crate);
    void burst(const display::DisplayObject& crate);
    Ref<display::DisplayObject> reveal(display::DisplayObject& crate, const std::string& style);
    void showFind(const view::LanePlan::Find&);
    void fire();
    void moved();
    void end();
    void showOthers();

    std::vector<display::DisplayObject*> _crates;
    Ref<ui::controls::ZAZFrameClip> _burst;
    Ref<Animation> _arrows;
    size_t _round = 0;
    bool _isOpen = false; // a crate may be picked
    double _won = 0;
};

}
