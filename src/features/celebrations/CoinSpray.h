#pragma once
#include "wiring/Scoped.h"
#include <vector>

namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

class BaseView;

// Coins that rain over a win: two emitters of a view's layout, either of which it may leave out, and the sounds that go along.
class CoinSpray : public Scoped {
public:
    explicit CoinSpray(BaseView&);

    // Small wins bring none, the greatest also those of the second emitter.
    void play(double amount, double totalBet); // the longer the more is won
    void playUntilStopped(double amount, double totalBet);
    void start(); // whatever is won, until stop()
    void stop(); // those that are in the air still fall
    void stopSound(); // with the next spin
    double fallTime() const; // seconds

    static double duration(double ratio); // seconds, for a win of so many total bets

private:
    FrameClock& clock() override;
    ui::controls::ZAZParticleSystem* emitter(const char* id = "coinSprayEmitter") const;
    bool isWorthIt(double amount, double totalBet) const;
    void playSound(const char* id);
    void playNextSound();

    BaseView& _view;
    std::vector<const char*> _sounds; // that play, the oldest first
    Call _nextSound;
};

}
