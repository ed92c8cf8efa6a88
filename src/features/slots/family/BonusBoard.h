#pragma once
#include "slots/classic/BonusScreen.h"

namespace model {
class ZAZSlotsPlayerModel;
}

namespace ui::controls {
class OdometerLabel;
}

namespace view {

// The bonus games of the family are played on boards with the same counters: bet, balance, and what was won so far. That only
// shows; what the game pays the server has said.
class BonusBoard : public BonusScreen {
public:
    double winAmount() const; // that the counter goes to
    void setWinAmount(double, double seconds = 1);
    void setText(const char* label, const std::string&); // of any kind
    void show(const char* control, bool isVisible = true);

    void playSound(std::string_view) const;
    void stopMusic() const;
    // They go on also without the animation.
    void play(const std::string& animation, const Callback<>& complete = {});
    void playOn(display::DisplayObject&, const std::string& animation, const Callback<>& complete = {});
    Ref<display::DisplayObject> add(const std::string& style, display::Container& place); // a new one; none without the style
    void giveBack(); // the machine shows again, and pays
    void finish(); // and the board leaves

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
