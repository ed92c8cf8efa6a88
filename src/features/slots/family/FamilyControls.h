#pragma once
#include "slots/machine/SlotsControls.h"
#include "sounds/SoundManager.h"

namespace view {

// How long wins up to a certain size are counted, and with which sounds.
struct Bangup {
    double atMost; // total bets, inclusive
    const char* sounds;
    double seconds;
};
const Bangup& bangupFor(double totalBets);

// The controls of the family's machines. A win counts up for as long as its sound plays. The bars for paid, free and social spins
// replace each other without an animation. Two lines of text describe the wins.
class FamilyControls : public SlotsControls {
public:
    static constexpr const char *LINE_PAYOUT = "{ZoruvuVodaruvo.playbar_message_1}",
                                *TOTAL_PAYOUT = "{ZoruvuVodaruvo.playbar_message_2}",
                                *BONUS_REELS = "{ZoruvuVodaruvo.playbar_message_3}",
                                *BONUS_PAYOUT = "{ZoruvuVodaruvo.playbar_message_4}";

    explicit FamilyControls(SlotMachineView&);

    void setWinAmount(double) override;
    void setFreeSpinWinAmount(double) override;
    void forceSetFreeSpinWinAmount(double); // without counting
    void setTotalWinAmount(double) override;
    void setLineWinAmount(double, int32_t multiplier = 1) override;
    void resetWins() override;
    void setTotalChips(double, bool force = false) override;
    double totalChips() const { return shown(_totalChips); }
    void setBet(double lineBet, double lines) override;
    void stopBangupSound(); // also ends the counting of the balance and, in free spins, of their total
    sounds::BaseSoundManager::Name spinSound; // plays until the next spin, or until the sound of a win
    void stopSpinSound();

    void show(Group) override;
    void hide(Group) override;
    void setFreeSpinsRemaining(double) override;
    void setSocialSpinsRemaining(double value) override { setFreeSpinsRemaining(value); }
    void beginSeries(); // resets the number of played free spins
    virtual void countSpin(); // call it for every spin; counts free and social spins

    void showMessage(int line, const char* text, double amount = unset);
    void doIntro(Callback<> complete) override; // these machines have no intro

protected:
    virtual double playBangupSound(double win, bool isHeard = true); // returns the seconds for which the win is counted
    virtual std::string betText(double) const;
    virtual void showBar(Group, bool isShown);
    virtual void showPlayed(Group series, int spins);
    double _digitTime = 0.01; // seconds
    sounds::BaseSoundManager::Name _bangup; // the sound that is playing

private:
    void count(const Counters&, double value, double seconds) const;
    static void force(const Counters&, double value);
    void bangupEnded();
    void stopCoins() const;

    Call _endOfCoins;
    Counters _totalChips;
    int _played[3] = {}; // spins of the current series, by Group; the count of social spins goes on after free spins
    Group _hidden = Main; // the group that was hidden last
};

// For machines that show bets without abbreviations.
class PlainFamilyControls : public FamilyControls {
public:
    using FamilyControls::FamilyControls;

protected:
    std::string betText(double) const override;
};

}
