#pragma once
#include "slots/classic/BonusScreen.h"

namespace model {
class ZAZSlotsPlayerModel;
}

namespace ui::controls {
class OdometerLabel;
}

namespace view {

// A board on which a bonus game of the family's machines is played, with counters for bet, balance and win. The counters only
// show the win; the server has already decided it.
class BonusBoard : public BonusScreen {
public:
    double winAmount() const; // the counter's target
    void setWinAmount(double, double seconds = 1);

    void playSound(std::string_view) const;
    void stopMusic() const;
    // If the animation doesn't exist, `complete` is called in the next frame.
    void play(const std::string& animation, const Callback<>& complete = {});
    void playOn(display::DisplayObject&, const std::string& animation, const Callback<>& complete = {});
    // A new instance of the style; null if the layout doesn't have it.
    Ref<display::DisplayObject> add(const std::string& style, display::Container& place);
    void giveBack(); // returns to the machine, which shows the win
    void finish(); // giveBack(), then removes the board

protected:
    BonusBoard(const std::string& theme, std::string layout, double totalBet);
    void layoutComplete() override;
    ui::controls::OdometerLabel* counter(const char* name) const;

private:
    void setTotalChips(double, bool force);

    const double _totalBet;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _endTransition{"DisplayBonusGameEndTransitionSignal"};
};

}
