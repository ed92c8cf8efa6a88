#pragma once
#include "slots/machine/SlotsControls.h"
#include "sounds/SoundManager.h"

namespace view {

// How long a win is counted, and to which jingles.
struct Bangup {
    double atMost; // total bets, itself included
    const char* sounds;
    double seconds;
};
const Bangup& bangupFor(double totalBets);

// The meters of a family of machines. A win counts up while its jingle plays, the longer the more it is worth; the bars of paid,
// free and given spins take each other's place at once; and two lines tell what happens.
class FamilyControls : public SlotsControls {
public:
    static constexpr const char *LINE_PAYOUT = "{ZoruvuVodaruvo.playbar_message_1}",
                                *TOTAL_PAYOUT = "{ZoruvuVodaruvo.playbar_message_2}",
                                *BONUS_REELS = "{ZoruvuVodaruvo.playbar_message_3}",
                                *BONUS_PAYOUT = "{ZoruvuVodaruvo.playbar_message_4}";

    explicit FamilyControls(SlotMachineView&);

    void setWinAmount(double) override;
    void setFreeSpinWinAmount(double) override;
    void forceSetFreeSpinWinAmount(double); // there at once
    void setTotalWinAmount(double) override;
    void setLineWinAmount(double, int32_t multiplier = 1) override;
    void resetWins() override { setWinAmount(0); }
    void setTotalChips(double, bool force = false) override;
    void setBet(double lineBet, double lines) override;
    void stopBangupSound(); // and what it counts is there

    void show(Group) override;
    void hide(Group) override;
    void setFreeSpinsRemaining(double) override;
    void setSocialSpinsRemaining(double value) override { setFreeSpinsRemaining(value); }
    void beginSeries(); // of free spins
    virtual void countSpin(); // that is part of one

    void showMessage(int line, const char* text, double amount = unset);
    void doIntro(Callback<> complete) override; // there is none
    void showHotdog() override;
    void stopHotdogs();

protected:
    virtual double playBangupSound(double win, bool isHeard = true); // how long it is counted
    virtual std::string betText(double) const;
    virtual void showBar(Group, bool isShown);
    virtual void showPlayed(Group series, int spins);
    void setText(const char* label, const std::string&) const;
    double _digitTime = 0.01; // seconds
    sounds::BaseSoundManager::Name _bangup; // that is heard

private:
    using Counters = std::vector<ui::controls::OdometerLabel*>;
    void count(const Counters&, double value, double seconds) const;
    static void force(const Counters&, double value);
    static double shown(const Counters&); // or soon
    void bangupEnded();
    void stopCoins() const;

    Counters _totalChips;
    int _played[3] = {}; // spins of the series, by its group; neighbours' ones go on after free spins
    Group _hidden = Main; // the last one
};

// Machines whose bets stand there in full.
class PlainFamilyControls : public FamilyControls {
public:
    using FamilyControls::FamilyControls;

protected:
    std::string betText(double) const override;
};

}
