#pragma once
#include "blackjack/table/TablePart.h"
#include "doors/Celebrations.h"

namespace ui::controls {
class ZAZParticleSystem;
}
namespace util::i18n {
class I18NManager;
}

namespace mediator {

// The timer of the player whose turn it is, messages over the hands, and particle effects.
class TableEffects : public TablePart {
public:
    explicit TableEffects(TableViewMediator&);

    // "Shuffling", "PartyMode" and "TournamentStarted" appear in the middle of the table, all other messages over a hand at full
    // size.
    void showMessage(int32_t seat, int32_t hand, const std::string& message, bool isOutcome);
    void roundOver(); // the last cards have left the table

    void spray(int32_t seat, const char* style, double seconds = 1);
    void sparkle(int32_t seat, int32_t hand, const char* style = "sparkleEffect"); // only for the hand at full size
    void lightFire(int32_t seat);
    void dampFire(int32_t seat);
    void putOutFire(int32_t seat);
    void rain(int32_t seat, int32_t hand);

private:
    void setUp() override;
    void tableBuilt() override;
    void startTimer(double seconds);
    void stopTimer();
    void tick(double progress);
    void showTableMessage(const std::string& message);
    void endMessage(const std::string& id, Weak<display::DisplayObject>& banner);
    Ref<display::DisplayObject> banner(const std::string& texture) const;

    // These animations continue when the table is drawn again.
    processes::BaseProcessManager& own() const { return view().processManager(); }

    int32_t _timerSeat = -1;
    double _timerSeconds = 0;
    int _ticks = 0;
    Weak<display::DisplayObject> _tableMessage;
    std::array<Weak<display::DisplayObject>, MAX_SEATS> _messages;
    std::array<Ref<ui::controls::ZAZParticleSystem>, MAX_SEATS> _fires;
    void keepStage();
    view::Stage _stage; // held during a round
    bool _hasPlayed = false, _isClear = false;

    InjectOptional<util::i18n::I18NManager> _texts;
    Inject<view::ICelebrations> _celebrations;
};

}
