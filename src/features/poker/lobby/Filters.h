#pragma once
#include "poker/PokerSpecs.h"
#include "poker/lobby/ScreenPart.h"
#include <optional>

namespace model {
class ConsoleModel;
class PokerLobbyModel;
}

// By what a player finds a table or a tournament.
namespace mediator {

using Filter = dataModel::spec::PokerTableSpecFilter;

// What opens over a screen, one at a time. The rest is dimmed meanwhile, and a touch there closes it.
class FilterPopups : public ScreenPart {
public:
    explicit FilterPopups(view::BaseView&);
    void add(const char* popup, const char* area); // a touch on the area opens or closes it
    void toggle(const char* popup);
    void close() { show(nullptr); }
    bool isOpen(const char* popup) const;
    Signal<> opened;

private:
    void show(const char* popup);
    std::vector<const char*> _popups;
};

// Chips or the premium currency.
class CurrencyFilter : public ScreenPart {
public:
    // One more currency may always do.
    CurrencyFilter(view::BaseView&, Filter&, const char* button, const char* always = nullptr);
    bool isPremium() const { return _isPremium; }
    bool accepts(std::string_view currency) const { return mediator::isPremium(currency) == _isPremium; }
    void apply();
    Signal<> changed;

private:
    void swap();

    Filter& _filter;
    const char* const _always;
    bool _isPremium = false;
};

// Two kinds of tables, of which one or both will do. A button goes round, and each kind has a box of its own.
class PairFilter : public ScreenPart {
public:
    struct Kind {
        const char *box, *text;
        int32_t value;
    };
    struct Settings {
        const char *button, *requirement;
        Kind kinds[2];
        bool namesBoth = false; // when the button comes to both: tables of any third kind won't do then
    };
    PairFilter(view::BaseView&, Filter&, const Settings&);
    Signal<> changed;

private:
    void goRound();
    void boxChanged(int kind);
    void require(bool first, bool second);
    kit::Button* box(int kind) const;

    Filter& _filter;
    const Settings _settings;
    int _position = 0; // of the button; the boxes go their own way
};

// The stakes of cash tables: a category, or the blinds themselves, which one finds with a slider.
class StakesFilter : public ScreenPart {
public:
    StakesFilter(view::BaseView&, Filter&, FilterPopups&, const CurrencyFilter&);
    static constexpr const char* popup = "stakesFilterPopup";
    void showTitles(kit::Label* atTable); // blinds, or bets where they are limited
    void readTables(); // which stakes there are
    Signal<> changed;

private:
    struct Stake {
        int32_t smallBlind;
        double bigBlind;
        std::string label;
    };
    void next();
    void nextCategory();
    void chooseAny();
    void choose(size_t stake);
    void showBlinds();
    std::string textOf(const Stake&) const;
    void clear();

    Filter& _filter;
    FilterPopups& _popups;
    const CurrencyFilter& _currency;
    std::vector<Stake> _stakes;
    std::vector<Value> _categories;
    size_t _category = 0; // that is chosen, from 1; 0: any, or a stake
    bool _hasStake = false;

    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PokerLobbyModel> _lobby;
};

}
