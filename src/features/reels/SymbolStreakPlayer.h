#pragma once
#include "doors/Slots.h"
#include "machines/SlotMachineSpec.h"
#include "records/IDataModel.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace util {
class ReelEngine;
}

namespace dataModel {

// A symbol for which SymbolStreakPlayer plays sounds; set by the layout.
struct SymbolStreakData : Record {
    static constexpr const char *SCATTER_MATCH = "scatter", *LINE_MATCH = "line";
    enum SoundPlayType : uint32_t { INDEXED_BY_REEL, INDEXED_BY_COUNT, SOUND_COLLECTION };

    std::string symbolName, wildName; // the wild symbol also continues a line
    std::string matchType = SCATTER_MATCH;
    std::string soundPrefix; // followed by a number, see soundPlayType; for SOUND_COLLECTION the name of the collection
    uint32_t soundPlayType = INDEXED_BY_REEL;
    int32_t stopCount = 0;
    static void describe(Describe<SymbolStreakData>&);
};

// Plays a sound for each symbol that may still become part of a win, when its reel stops. A layout adds it as its data
// "symbolStreakPlayer".
class SymbolStreakPlayer : public Scoped, public IDataModel {
public:
    std::vector<Ref<const SymbolStreakData>> symbolsToCheck;

    using Play = std::function<void(const std::string& sound)>;
    void start(util::ReelEngine&, const spec::SlotMachineSpec&, Play);
    static void describe(Describe<SymbolStreakPlayer>&);

private:
    using Answer = data::betable::SlotsBetResponse;
    struct Streak {
        Ref<const SymbolStreakData> data;
        int minWin; // the fewest symbols that pay
        std::map<std::string, std::vector<int>> validReels; // by type of spin: the reels that can show the symbol
        int soundsPlayed = 0; // in this spin
    };
    struct Found {
        Streak* streak = nullptr;
        int row = -1;
    };
    void listenFor(const Answer&);
    void findScatters(Streak&, const std::vector<int>& reels, const Answer&);
    void followLines(Streak&, const std::vector<int>& reels, const Answer&);
    void playFor(int reel);

    std::vector<Streak> _streaks;
    std::vector<Found> _found; // by reel
    Ref<const spec::SlotMachineSpec> _spec;
    Weak<util::ReelEngine> _reels;
    Play _play;
    Inject<Random> _random;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
};

}
