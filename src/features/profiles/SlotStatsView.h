#pragma once
#include "base/KernelParts.h"
#include "profiles/ProfileTab.h"
#include "records/Concurrents.h"
#include <span>

namespace model {
class ExperimentModel;
class PlayerModel;
}

namespace view {

// A line of a block. Title and value may have different keys.
struct Stat {
    enum Format { Plain, Short, Currency, Percent, Fraction }; // Fraction: value of `key` / value of `of`
    const char *title, *key;
    Format format = Short;
    bool isNew = false; // marked for players who started before it was counted
    bool isGreen = false;
    const char* of = nullptr;
};

// A player's statistics since the first day, in blocks that can be paged. Subclasses choose other blocks.
class StatsView : public ProfileTab {
public:
    StatsView()
        : ProfileTab("statsViewLayout.json")
    {
    }
    static void describe(Describe<StatsView>&);

protected:
    virtual void buildStatBlocks();
    void add(const char* title, std::span<const Stat>);
    bool has(std::string_view game) const; // this build includes the game

    Inject<model::ExperimentModel> _experiments;

private:
    void fill() override;
    std::string valueOf(const Stat&) const;

    std::vector<Value> _blocks;
    Inject<std::vector<std::string>> _availableGames{"availableGames"};
    Inject<model::PlayerModel> _player;
};

class BlackjackStatsView : public StatsView {
public:
    static void describe(Describe<BlackjackStatsView>&);

private:
    void buildStatBlocks() override;
};

class SlotStatsView : public StatsView {
public:
    static void describe(Describe<SlotStatsView>&);

private:
    void buildStatBlocks() override;
};

void offerStats(Registry&);

}
