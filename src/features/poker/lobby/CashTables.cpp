#include "poker/lobby/CashTables.h"
#include "base/Text.h"
#include "core/ConsoleModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/PlayerProfileDisplay.h"
#include "poker/table/TablePanels.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/StatsService.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/showFace.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"
#include <numeric>

namespace view {

using display::EventType;

// Table

namespace {

constexpr int mostSeats = 9;
constexpr int sixSeats[] = {1, 2, 3, 5, 6, 7}; // of those nine

int32_t smallBlindOf(const dataModel::spec::PokerTableSpec& spec)
{
    return spec.blindSchedule && !spec.blindSchedule->smallBlinds.empty() ? spec.blindSchedule->smallBlinds[0] : 0;
}

}

LobbyTableView::LobbyTableView()
    : BaseView("poker/frontend/lobbyTableLayout.json")
{
    _showActivity = false;
}

// Layouts put the parts of the seats into groups, or give them names within their seat.
template <class T> T* LobbyTableView::part(const char* name, int place) const
{
    display::DisplayObject* found = getControlFromGroup(name, place, true);
    if (auto* seat = found ? nullptr : getFromGroup<display::Container>("profilePics", place))
        found = findChildByNameR(name, *seat);
    return dynamic_cast<T*>(found);
}

void LobbyTableView::layoutComplete()
{
    for (const auto& [id, pressed] : {std::pair("joinButton", &joinButtonSignal), std::pair("viewButton", &joinButtonSignal),
             std::pair("createNewTableButton", &createNewTableButtonSignal)}) {
        if (auto* button = getButton(id))
            listen(*button, EventType::Triggered, [button, pressed] {
                button->setEnabled(false); // until another table is shown
                pressed->dispatch();
            });
    }
    for (int i = 0; i < getControlGroupLength("animatedProfiles"); ++i) {
        auto* seat = getControlFromGroup("animatedProfiles", i);
        listen(*seat, EventType::Touch, [this, seat](const display::TouchEvent& event) { _hover.touched(event, *seat, *seat); });
        if (auto* picture = part<ui::controls::ZAZImage>("playerProfilePic", i))
            ui::controls::roundOff(*picture);
        listen(part<ui::controls::ZAZButton>("sitButton", i), EventType::Triggered, [this, i] {
            const auto place = std::ranges::find(_places, i);
            if (place != _places.end())
                sitButtonSignal.dispatch(int(place - _places.begin()) + 1);
        });
    }
}

void LobbyTableView::showTable(const Spec* spec, const Game* game, bool hasLimits, bool isForChips)
{
    for (int i = 0; i < getControlGroupLength("profilePics"); ++i)
        setShown(getControlFromGroup("profilePics", i), false);
    _places.clear();
    if (spec)
        showSeats(*spec, game, isForChips);
    showActions(spec, game);
    showDescription(spec, game, hasLimits);
    if (spec)
        layout().skinControl("postcard", "Frontend/Postcard_" + spec->theme);
}

void LobbyTableView::showSeats(const Spec& spec, const Game* game, bool isForChips)
{
    if (spec.numSeats == mostSeats) {
        _places.resize(mostSeats);
        std::iota(_places.begin(), _places.end(), 0);
    } else
        _places.assign(std::begin(sixSeats), std::end(sixSeats));
    for (const int place : _places) {
        setShown(getControlFromGroup("profilePics", place), true);
        setShown(part("playerProfile", place), false);
        setShown(part("sitButton", place), true);
    }
    if (!game)
        return;
    const std::string table = numberText(game->gameId) + " (spec " + std::to_string(spec.id) + ")";
    for (const auto& player : game->playerIds) {
        if (!player || player->seatNum < 1)
            continue;
        const std::string name = " (" + player->firstName() + " userId:" + player->userId + ")";
        if (!isSet(player->seatNum))
            log(Level::ERROR, "[POKER] displayTableProfiles with table " + table + " has player" + name + " w/o seat number!");
        else if (player->seatNum > double(_places.size()))
            log(Level::ERROR,
                "[POKER] player seat in invalid index " + numberText(player->seatNum - 1) + " out of "
                    + std::to_string(_places.size()) + " with table " + table + " has player" + name);
        else
            showPlayer(_places[size_t(player->seatNum) - 1], *player, isForChips);
    }
}

void LobbyTableView::showPlayer(int place, const dataModel::GamePlayerIdentity& player, bool isForChips)
{
    constexpr int mostDigits = 5;
    constexpr double letter = 5, iconOffset = 25; // the currency icon is left of the amount
    ui::controls::showFace(layout(), part("playerProfilePic", place), player.imageUrl);
    write(part<ui::controls::LocLabel>("playerName", place), player.firstName());
    if (auto* balance = part<ui::controls::LocLabel>("tableBalance", place)) {
        const std::string amount
            = util::LocUtil::numberToCurrency(isSet(player.tableBalance) ? player.tableBalance : 0, false, false, mostDigits, 1);
        balance->setPlainText(amount);
        for (const auto& [icon, isUsed] : {std::pair("chipsCurrency", isForChips), std::pair("zoltsCurrency", !isForChips)}) {
            if (auto* image = part(icon, place)) {
                image->setVisible(isUsed);
                image->setX(balance->x() - letter * double(utf16Length(amount)) + iconOffset);
            }
        }
    }
    setShown(part("playerProfile", place), true);
    setShown(part("sitButton", place), false);
}

void LobbyTableView::showActions(const Spec* spec, const Game* game)
{
    const bool isFull = spec && game && int32_t(game->playerIds.size()) >= spec->numSeats;
    for (const auto& [id, isOffered] : {std::pair("joinButton", game && !isFull), std::pair("viewButton", isFull),
             std::pair("createNewTableButton", spec && !game)}) {
        if (auto* button = getButton(id)) {
            button->setVisible(isOffered);
            button->setEnabled(isOffered);
        }
    }
}

void LobbyTableView::showDescription(const Spec* spec, const Game* game, bool hasLimits)
{
    const auto setData = [this](const char* id, std::vector<Value> data) {
        if (auto* label = getLocLabel(id))
            label->setData(std::move(data));
    };
    const double small = spec ? smallBlindOf(*spec) : 0;
    setData("playersLabel", {game ? game->playerIds.size() : 0, spec ? spec->numSeats : 0});
    if (hasLimits)
        setData("stakesLabel", {2 * small, 4 * small});
    else
        setData("stakesLabel", {small, spec ? small * spec->blindRatio : 0});
    setData("buyInLabel", {spec ? spec->minFund : 0, spec ? spec->maxFund : 0});
    const std::string speed
        = spec ? util::i18n::Translation::get("Poker", "lobbyTable_speed" + std::to_string(spec->speedLevel)) : "";
    write("speedLabel", speed);
    setContextText("tableName", spec ? mediator::titleOf(spec->theme) : "");
    setShown("tableSpecs", !speed.empty());
    setShown("noTablesText", speed.empty());
}

void LobbyTableView::describe(Describe<LobbyTableView>& c)
{
    c.base<BaseView>();
}

PokerCashGamesView::PokerCashGamesView()
    : BaseView("poker/frontend/lobbyTableViewLayout.json")
{
    _showActivity = false;
}

void PokerCashGamesView::enable(bool isShown)
{
    setVisible(isShown);
    if (isShown)
        getTablesViewSignal.dispatch();
}

void PokerCashGamesView::registerResources(resources::ResourceBundle& bundle)
{
    for (const std::string sheet : {"Generic", "Coinflip"})
        bundle.addTextureAtlas(sheet, "images2/Poker/Common/PokerSheet_" + sheet + ".jxr");
}

// The table has a layout of its own. This one contains it, or just a place for it.
void PokerCashGamesView::layoutComplete()
{
    _table = getControl<LobbyTableView>("lobbyTable", true);
    auto* place = getControl<display::Container>("pokerLobbyTableDisplayParent");
    if (_table || !place)
        return;
    const auto table = make<LobbyTableView>();
    _table = table.get();
    place->addChild(table);
    layout().addToChildViews(*table, *table);
}

void PokerCashGamesView::describe(Describe<PokerCashGamesView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using display::EventType;

// Table carousel

TableCarousel::TableCarousel(view::PokerCashGamesView& view, const CurrencyFilter& currency)
    : ScreenPart(view)
    , _currency(currency)
    , _shown(view.table())
{
    listen(getButton("pokerTableScrollButtonLeft"), EventType::Triggered, [this] { turnTo(_index - 1); });
    listen(getButton("pokerTableScrollButtonRight"), EventType::Triggered, [this] { turnTo(_index + 1); });
}

void TableCarousel::refresh(const std::vector<int32_t>& specIds, const model::PokerLobbyModel::Tables& games, bool withNewTables)
{
    _tables.clear();
    for (const int32_t id : specIds) {
        const auto spec = util::PokerUtil::getSpec(*_specs, id);
        if (!spec)
            continue;
        for (const auto& game : games) {
            if (game->specId() == id)
                _tables.push_back({spec, game});
        }
        if (withNewTables)
            _tables.push_back({spec, nullptr});
    }
    turnTo(_index);
}

void TableCarousel::turnTo(int index)
{
    const int count = int(_tables.size());
    _index = index < 0 ? std::max(0, count - 1) : index >= count ? 0 : index;
    for (const char* arrow : {"pokerTableScrollButtonLeft", "pokerTableScrollButtonRight"}) {
        if (auto* button = getButton(arrow))
            button->setEnabled(count > 1);
    }
    const std::string theme = spec() ? spec()->theme : "", gameId = game() ? numberText(game()->gameId) : "0";
    view().setContextValue("specId", spec() ? spec()->id : 0);
    view().setContextValue("gameId", gameId);
    view().setContextText("theme", theme);
    if (spec())
        _console->logDebug(
            "[POKER] displayTableProfiles specId:" + std::to_string(spec()->id) + " gameId:" + gameId + " theme:" + theme);
    const bool isLimited = spec() ? spec()->limitPoker : _lobby->limitPoker;
    setShown("logoHoldemLimit", isLimited);
    setShown("logoHoldemNoLimit", !isLimited);
    if (_shown)
        _shown->showTable(spec(), game(), _lobby->limitPoker, !_currency.isPremium());
}

// Screen

void PokerCashGamesMediator::registerListeners()
{
    setContextValue("specId", 0);
    _player->setSeatNumber(0); // the buy-in dialog would otherwise treat the player as seated
    registerFilters();
    registerTable();
    listen(view().getTablesViewSignal, [this] {
        _popups->close(); // one may be open since the last visit
        refresh();
    });
    addButtonListeners("getTablesButton", &PokerCashGamesMediator::refresh);
    addButtonListeners("playNowButton", &PokerCashGamesMediator::playNow);
    listen(_lobby->onAvailableTablesUpdate, &PokerCashGamesMediator::tablesArrived);
    listen(*_socialState, &PokerCashGamesMediator::socialStateArrived);
}

void PokerCashGamesMediator::onRemoveFromStage()
{
    for (const auto& part : std::exchange(_parts, {}))
        part->dispose();
}

void PokerCashGamesMediator::registerFilters()
{
    Filter& filter = _lobby->tableFilter = Filter::getDefaultFilter();
    const auto add = [this](auto part) {
        _parts.push_back(part);
        return part.get();
    };
    _popups = add(_injector->make<FilterPopups>(view()));
    _popups->add("currencyFilterPopup", "currencyQuad");
    _popups->add(StakesFilter::popup, "stakesQuad");
    _popups->add("speedFilterPopup", "speedQuad");
    _popups->add("sizeFilterPopup", "sizeQuad");
    _popups->add("advancedFiltersPopup", "advancedFiltersQuad");
    addButtonListeners("advancedFiltersButton", [this] { _popups->toggle("advancedFiltersPopup"); });

    _currency = add(_injector->make<CurrencyFilter>(view(), filter, "currencyToggleButton"));
    _stakes = add(_injector->make<StakesFilter>(view(), filter, *_popups, *_currency));
    auto* speed = add(_injector->make<PairFilter>(view(), filter,
        PairFilter::Settings{.button = "speedButton",
            .requirement = "speedLevel",
            .kinds = {{"normalSpeedButton", "lobbyTable_speed0", 0}, {"fastSpeedButton", "lobbyTable_speed1", 1}},
            .namesBoth = true}));
    auto* size = add(_injector->make<PairFilter>(view(), filter,
        PairFilter::Settings{.button = "sizeButton",
            .requirement = "numSeats",
            .kinds = {{"size6Button", "filter_size_6_num", 6}, {"size9Button", "filter_size_9_num", 9}}}));
    listen(_currency->changed, [this] {
        _stakes->readTables();
        refreshLater();
    });
    listen(_stakes->changed, &PokerCashGamesMediator::refreshLater);
    listen(speed->changed, &PokerCashGamesMediator::refreshLater);
    listen(size->changed, &PokerCashGamesMediator::refreshLater);

    const struct {
        const char *button, *icon;
        bool Filter::*flag;
    } switches[] = {{"hideEmptyButton", nullptr, &Filter::hideEmpty}, {"hideFullButton", nullptr, &Filter::hideFull},
        {"followingButton", "followingIcon", &Filter::followingOnly}, {"friendsButton", "friendsIcon", &Filter::friendsOnly}};
    for (const auto& each : switches) {
        auto* icon = each.icon ? getControl(each.icon) : nullptr;
        setShown(icon, false);
        if (auto* button = getButton(each.button))
            listen(*button, EventType::Change, [this, button, icon, flag = each.flag] {
                _lobby->tableFilter.*flag = button->isSelected();
                setShown(icon, button->isSelected());
                refreshLater();
            });
    }
    // Touching a checkbox restarts the delay of the filter.
    for (const char* box : {"chipsFilterButton", "zoltsFilterButton", "anyStakesButton", "normalSpeedButton", "fastSpeedButton",
             "size6Button", "size9Button"}) {
        if (auto* control = getControl(box))
            listen(*control, EventType::Touch, [this, control](const display::TouchEvent& event) {
                const display::Touch* touch = event.touch(control);
                if (touch && touch->phase() != display::TouchPhase::Hover)
                    refreshLater();
            });
    }
}

void PokerCashGamesMediator::registerTable()
{
    const auto carousel = _injector->make<TableCarousel>(view(), *_currency);
    _parts.push_back(carousel);
    _tables = carousel.get();
    if (auto* table = view().table()) {
        listen(table->layoutCompleteSignal, [this] { // it may load after this screen
            updateFilter();
            tablesArrived();
        });
        listen(table->joinButtonSignal, &PokerCashGamesMediator::join);
        listen(table->createNewTableButtonSignal, &PokerCashGamesMediator::openNewTable);
        listen(table->sitButtonSignal, &PokerCashGamesMediator::sit);
    }
}

// Finding tables

void PokerCashGamesMediator::refresh()
{
    if (auto* strip = getControl<view::PlayerProfileDisplayView>("pokerProfileDisplay"))
        strip->showDrinks();
    _stakes->readTables();
    updateFilter();
    fetch();
}

void PokerCashGamesMediator::refreshLater()
{
    constexpr int afterLastChange = 1000; // milliseconds
    _refresh = timeout(afterLastChange, [this] {
        updateFilter();
        fetch();
    });
}

void PokerCashGamesMediator::updateFilter()
{
    _lobby->tableFilter.clearRequirement("limitPoker");
    _lobby->tableFilter.addRequirement("limitPoker", _lobby->limitPoker);
    auto* table = view().table();
    _stakes->showTitles(table ? table->getLabel("stakesTableLabel") : nullptr);
    _matching = _lobby->getMatchingSpecs();
    if (auto* button = getButton("playNowButton"))
        button->setEnabled(!_matching.empty());
    std::string ids;
    for (const int32_t id : _matching)
        ids += (ids.empty() ? "" : ", ") + std::to_string(id);
    _console->logDebug("[POKER] matching specs: (" + std::to_string(_matching.size()) + "): " + ids);
}

// First requests whom the player follows. If there is no answer, tables are requested without it.
void PokerCashGamesMediator::fetch()
{
    constexpr double patience = 5; // seconds
    if (_patience.isPending())
        return;
    _patience = later(patience, [this] {
        _lobby->followed.clear();
        askForTables();
    });
    _profiles->getSocialState();
}

void PokerCashGamesMediator::socialStateArrived(const dataModel::SocialStateResponse& answer)
{
    const auto& state = answer.socialState;
    const bool isOwn = !state || state->kesId.empty() || state->kesId == _player->playerId;
    if (!_patience.isPending() || !isOwn)
        return;
    _patience.cancel();
    _lobby->followed.clear();
    if (state) {
        for (const auto& [id, relationship] : state->relationships) {
            if (relationship && relationship->followed)
                _lobby->followed.insert(id);
        }
    }
    askForTables();
}

void PokerCashGamesMediator::askForTables()
{
    _getTables->dispatch();
}

void PokerCashGamesMediator::tablesArrived()
{
    const auto tables = _lobby->availableTables();
    std::string names;
    for (const auto& table : tables)
        names += (names.empty() ? "" : ",") + table->toString();
    _console->logDebug("[POKER] onUpdateAvailableTables(): " + (names.empty() ? "NO TABLES AVAILABLE!" : names));
    _tables->refresh(_matching, tables, !_lobby->tableFilter.hideEmpty);
}

// Joining a table

void PokerCashGamesMediator::playNow()
{
    constexpr double untilNextTry = 3; // seconds; by then a free seat has been found or there is none
    if (auto* button = getButton("playNowButton"))
        button->setEnabled(false);
    later(untilNextTry, &PokerCashGamesMediator::updateFilter);
    _lobby->joinRandomTable();
}

void PokerCashGamesMediator::join()
{
    if (const auto* game = _tables->game())
        _lobby->joinTable({.specId = game->specId(), .gameId = int64_t(game->gameId)});
    else
        _console->logWarning("No game available to join");
}

void PokerCashGamesMediator::sit(int seat)
{
    const auto* spec = _tables->spec();
    const auto* game = _tables->game();
    if (spec)
        _dialogs->open<view::MakeBuyInDialog>(
            "BuyInDialogView", {}, game ? int(game->playerIds.size()) : 0, *spec, game ? game->gameId : -1., seat);
}

void PokerCashGamesMediator::openNewTable()
{
    if (!_tables->spec())
        return;
    const int32_t id = _tables->spec()->id;
    updateFilter();
    _console->logDebug("[POKER] Newly created spec id is " + std::to_string(id) + " bAutoSit: false");
    _lobby->requestNewTable({.specId = id});
    refreshLater();
}

}
