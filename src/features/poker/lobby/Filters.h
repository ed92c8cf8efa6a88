#pragma once
#include "poker/PokerSpecs.h"
#include "poker/lobby/ScreenPart.h"
#include <optional>

namespace model {
class ConsoleModel;
class PokerLobbyModel;
}

// Filters for tables and tournaments.
namespace mediator {

using Filter = dataModel::spec::PokerTableSpecFilter;

// Popups over a screen, of which one can be open. The rest of the screen is dimmed; touching it closes the popup.
class FilterPopups : public ScreenPart {
public:
    explicit FilterPopups(view::BaseView&);
    void add(const char* popup, const char* area); // touching the area opens or closes the popup
    void toggle(const char* popup);
    void close() { show(nullptr); }
    bool isOpen(const char* popup) const;
    Signal<> opened;

private:
    void show(const char* popup);
    std::vector<const char*> _popups;
};

// Filters by chips or the premium currency.
class CurrencyFilter : public ScreenPart {
public:
    // `always` is a currency that is accepted in both cases.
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

// Accepts one or both of two kinds of tables. A button cycles through the three choices; each kind also has a checkbox.
class PairFilter : public ScreenPart {
public:
    struct Kind {
        const char *box, *text;
        int32_t value;
    };
    struct Settings {
        const char *button, *requirement;
        Kind kinds[2];
        bool namesBoth = false; // when the button accepts both, tables of a third kind are still excluded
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
    int _position = 0; // in the button's cycle; checkboxes don't change it
};

// Filters cash tables by a category of stakes, or by exact blinds from a slider.
class StakesFilter : public ScreenPart {
public:
    StakesFilter(view::BaseView&, Filter&, FilterPopups&, const CurrencyFilter&);
    static constexpr const char* popup = "stakesFilterPopup";
    void showTitles(kit::Label* atTable); // "blinds", or "bets" for fixed-limit tables
    void readTables(); // collects the available stakes; blinds that only the other kind of tables has are no longer chosen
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
    void show(size_t stake);
    void showBlinds();
    std::string textOf(const Stake&) const;
    void clear();

    Filter& _filter;
    FilterPopups& _popups;
    const CurrencyFilter& _currency;
    std::vector<Stake> _stakes;
    std::vector<Value> _categories;
    size_t _category = 0; // from 1; 0: any, or exact blinds are chosen
    int32_t _smallBlind = 0; // of the exact blinds; 0: none are chosen
    bool _isLimited = false; // they were chosen among fixed-limit tables

    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PokerLobbyModel> _lobby;
};

}
