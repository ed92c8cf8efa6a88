#include "poker/lobby/Filters.h"
#include "core/ConsoleModel.h"
#include "kit/ChangeEvent.h"
#include "kit/Label.h"
#include "kit/Slider.h"
#include "poker/PokerLobbyModel.h"
#include "sounds/Presses.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using display::EventType;
using util::i18n::Translation;

namespace {

std::string text(const char* key)
{
    return Translation::get("Poker", key);
}

}

// Popups

FilterPopups::FilterPopups(view::BaseView& view)
    : ScreenPart(view)
{
    view.whenTouched(getControl("dimQuad"), bind([this] { close(); }));
    setShown("dimQuad", false);
}

void FilterPopups::add(const char* popup, const char* area)
{
    setShown(popup, false);
    _popups.push_back(popup);
    view().whenTouched(getControl(area), bind([this, popup] {
        sounds::Presses::pressed();
        toggle(popup);
    }));
}

bool FilterPopups::isOpen(const char* popup) const
{
    const auto* control = getControl(popup);
    return control && control->visible();
}

void FilterPopups::toggle(const char* popup)
{
    show(isOpen(popup) ? nullptr : popup);
}

void FilterPopups::show(const char* popup)
{
    for (const char* each : _popups)
        setShown(each, each == popup);
    setShown("dimQuad", popup);
    if (popup)
        opened.dispatch();
}

// Currency

CurrencyFilter::CurrencyFilter(view::BaseView& view, Filter& filter, const char* button, const char* always)
    : ScreenPart(view)
    , _filter(filter)
    , _always(always)
{
    listen(getButton(button), EventType::Triggered, &CurrencyFilter::swap);
    // A checkbox can't be cleared: tapping either one changes the currency.
    for (const char* box : {"chipsFilterButton", "zoltsFilterButton"}) {
        listen(getButton(box), EventType::Change, [this](const kit::ChangeEvent& event) {
            if (event.byPlayer)
                swap();
        });
    }
    apply();
}

void CurrencyFilter::swap()
{
    _isPremium = !_isPremium;
    apply();
    changed.dispatch();
}

void CurrencyFilter::apply()
{
    setShown("currencyIconChips", !_isPremium);
    setShown("currencyIconZolts", _isPremium);
    if (auto* chips = getButton("chipsFilterButton"))
        chips->setSelected(!_isPremium);
    if (auto* zolts = getButton("zoltsFilterButton"))
        zolts->setSelected(_isPremium);
    _filter.clearRequirement("currency");
    if (_always)
        _filter.addRequirement("currency", _always);
    if (_isPremium) {
        _filter.addRequirement("currency", "ZOLTS");
        _filter.addRequirement("currency", "ZOL_TS");
    } else
        _filter.addRequirement("currency", "CHIPS");
}

// Two kinds

PairFilter::PairFilter(view::BaseView& view, Filter& filter, const Settings& settings)
    : ScreenPart(view)
    , _filter(filter)
    , _settings(settings)
{
    listen(getButton(_settings.button), EventType::Triggered, &PairFilter::goRound);
    for (const int kind : {0, 1}) {
        if (!box(kind))
            continue;
        box(kind)->setSelected(true);
        listen(*box(kind), EventType::Change, [this, kind](const kit::ChangeEvent& event) {
            if (event.byPlayer)
                boxChanged(kind);
        });
    }
}

kit::Button* PairFilter::box(int kind) const
{
    return getButton(_settings.kinds[kind].box);
}

void PairFilter::goRound()
{
    _position = (_position + 1) % 3;
    require(_position != 2, _position != 1);
    if (_position == 0 && _settings.namesBoth) {
        for (const Kind& kind : _settings.kinds)
            _filter.addRequirement(_settings.requirement, kind.value);
    }
    changed.dispatch();
}

// When the last checkbox is cleared, the other one is selected.
void PairFilter::boxChanged(int kind)
{
    bool isChosen[] = {!box(0) || box(0)->isSelected(), !box(1) || box(1)->isSelected()};
    if (!isChosen[0] && !isChosen[1])
        isChosen[1 - kind] = true;
    require(isChosen[0], isChosen[1]);
    changed.dispatch();
}

void PairFilter::require(bool first, bool second)
{
    const bool isChosen[] = {first, second};
    _filter.clearRequirement(_settings.requirement);
    for (const int kind : {0, 1}) {
        if (box(kind))
            box(kind)->setSelected(isChosen[kind]);
    }
    const Kind* only = first && second ? nullptr : &_settings.kinds[first ? 0 : 1];
    if (only)
        _filter.addRequirement(_settings.requirement, only->value);
    write(_settings.button, text(only ? only->text : "filter_option_any"));
}

// Stakes

StakesFilter::StakesFilter(view::BaseView& view, Filter& filter, FilterPopups& popups, const CurrencyFilter& currency)
    : ScreenPart(view)
    , _filter(filter)
    , _popups(popups)
    , _currency(currency)
{
    listen(getButton("stakesButton"), EventType::Triggered, &StakesFilter::next);
    view.whenTouched(getControl("anyStakesButton"), bind([this] {
        _popups.close();
        chooseAny();
        changed.dispatch();
    }));
    if (auto* slider = getControl<kit::Slider>("stakesSlider"))
        listen(*slider, EventType::Change, [this, slider](const kit::ChangeEvent& event) {
            if (event.byPlayer && !_stakes.empty())
                choose(std::min(size_t(slider->value()), _stakes.size() - 1));
        });
    listen(_popups.opened, &StakesFilter::showBlinds);
}

void StakesFilter::showTitles(kit::Label* atTable)
{
    const bool isLimited = _lobby->limitPoker;
    const std::string title = text(isLimited ? "filter_title_stakes" : "filter_title_blinds");
    write("lobbyStakesLabel", title);
    write("lobbySliderStakesLabel", title);
    write(atTable, title);
    write("smallBlind", text(isLimited ? "filter_smallBet" : "filter_smallBlind"));
    write("bigBlind", text(isLimited ? "filter_bigBet" : "filter_bigBlind"));
}

void StakesFilter::readTables()
{
    constexpr int mostDigits = 5;
    const auto amount = [](double chips) { return util::LocUtil::numberToCurrency(chips, false, false, mostDigits, 1); };
    const auto tables = util::PokerUtil::getAllCashGameSpecs(*_specs);
    _categories = util::PokerUtil::getAllPossibleValues(*_specs, "stakeCategory");
    if (tables.empty())
        return _console->logDebug("[POKER] Cannot update menuValues- menuValues==null");
    _stakes.clear();
    for (const auto& table : tables) {
        if (!table->matchable || !_currency.accepts(table->currency) || table->limitPoker != _lobby->limitPoker
            || !table->blindSchedule || table->blindSchedule->smallBlinds.empty())
            continue;
        const int32_t small = table->blindSchedule->smallBlinds[0];
        const double big = small * table->blindRatio;
        if (std::ranges::find(_stakes, small, &Stake::smallBlind) == _stakes.end())
            _stakes.push_back({small, big, amount(small) + "/" + amount(big)});
    }
    std::ranges::sort(_stakes, {}, &Stake::smallBlind);
    std::string menu;
    for (const Stake& stake : _stakes)
        menu += " " + stake.label;
    _console->logDebug("[POKER] menuValues:" + menu);
    if (auto* slider = getControl<kit::Slider>("stakesSlider"))
        slider->setMaximum(std::max(0., double(_stakes.size()) - 1));
    if (!_smallBlind)
        return;
    const auto chosen = std::ranges::find(_stakes, _smallBlind, &Stake::smallBlind);
    if (chosen != _stakes.end())
        show(size_t(chosen - _stakes.begin()));
    else if (_isLimited != _lobby->limitPoker) // their text means other blinds here
        chooseAny();
}

// While the popup with the blinds is open, the button steps through the blinds, otherwise through the categories.
void StakesFilter::next()
{
    const auto* slider = getControl<kit::Slider>("stakesSlider");
    if (!_popups.isOpen(popup))
        nextCategory();
    else if (!_stakes.empty())
        return choose((_smallBlind || _category > 0) && slider ? size_t(slider->value() + 1) % _stakes.size() : 0);
    changed.dispatch();
}

void StakesFilter::nextCategory()
{
    const size_t category = _smallBlind || _category >= _categories.size() ? 0 : _category + 1;
    if (category == 0)
        return chooseAny();
    clear();
    _category = category;
    _filter.addRequirement("stakeCategory", _categories[category - 1]);
    write("stakesButton", categoryName(_categories[category - 1]));
}

void StakesFilter::clear()
{
    _filter.clearRequirement("stakeCategory");
    _filter.clearRequirement("blindSchedule");
    _category = 0;
    _smallBlind = 0;
}

void StakesFilter::chooseAny()
{
    clear();
    if (auto* slider = getControl<kit::Slider>("stakesSlider"))
        slider->setValue(0);
    write("stakesButton", text("filter_option_any"));
}

void StakesFilter::choose(size_t stake)
{
    clear();
    _smallBlind = _stakes[stake].smallBlind;
    _filter.addRequirement(dataModel::poker::BlindSchedule::BlindScheduleFilter({_smallBlind}));
    show(stake);
    changed.dispatch();
}

void StakesFilter::show(size_t stake)
{
    _isLimited = _lobby->limitPoker;
    if (auto* slider = getControl<kit::Slider>("stakesSlider"))
        slider->setValue(double(stake));
    write("stakesButton", textOf(_stakes[stake]));
    showBlinds();
}

// The bets of fixed-limit tables are twice their blinds.
std::string StakesFilter::textOf(const Stake& stake) const
{
    return _lobby->limitPoker ? numberText(2. * stake.smallBlind) + "/" + numberText(2 * stake.bigBlind) : stake.label;
}

void StakesFilter::showBlinds()
{
    const auto* slider = getControl<kit::Slider>("stakesSlider");
    const size_t stake = slider ? size_t(slider->value()) : 0;
    const std::string blinds = stake < _stakes.size() ? textOf(_stakes[stake]) : "/" + text("filter_option_any");
    const size_t middle = blinds.find('/');
    write("smallBlindLabel", blinds.substr(0, middle));
    write("bigBlindLabel", blinds.substr(middle + 1));
}

}
