#pragma once
#include "wiring/Scoped.h"
#include <vector>

namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

class BaseView;

// A rain of coins for a win, with sounds. It uses two particle emitters of the view's layout, both optional.
class CoinSpray : public Scoped {
public:
    explicit CoinSpray(BaseView&);

    // Small wins bring no coins; for large ones the second emitter joins.
    void play(double amount, double totalBet); // lasts longer for larger wins
    void playUntilStopped(double amount, double totalBet);
    void start(); // for any amount, until stop()
    void stop(); // coins in the air still fall
    void stopSound(); // starts no further sounds
    double fallTime() const; // seconds

    static double duration(double ratio); // seconds; ratio: the win divided by the total bet

private:
    FrameClock& clock() override;
    ui::controls::ZAZParticleSystem* emitter(const char* id = "coinSprayEmitter") const;
    bool isWorthIt(double amount, double totalBet) const;
    void playSound(const char* id);
    void playNextSound();

    BaseView& _view;
    std::vector<const char*> _sounds; // ids of the playing sounds, oldest first
    Call _nextSound;
};

}
