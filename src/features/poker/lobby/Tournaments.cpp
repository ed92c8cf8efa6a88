#include "poker/lobby/Tournaments.h"
#include "animations/AnimationUtil.h"
#include "core/ConsoleModel.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "reflect/Describe.h"
#include "sounds/Presses.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "wiring/Injector.h"

namespace view {

PokerSNGView::PokerSNGView()
    : BaseView("poker/frontend/pokerSNGViewLayout.json")
{
    _showActivity = false;
}

void PokerSNGView::enable(bool isShown)
{
    setVisible(isShown);
    enabledSignal.dispatch(isShown);
}

void PokerSNGView::describe(Describe<PokerSNGView>& c)
{
    c.base<BaseView>();
}

}

namespace mediator {

using display::EventType;
using enums::CurrencyType;
using util::i18n::Translation;

// Filters

void PokerSNGViewMediator::registerListeners()
{
    registerFilters();
    listen(view().enabledSignal, &PokerSNGViewMediator::enabled);
    addButtonListeners("tournamentIconScrollButtonLeft", [this] { turnPage(-1); });
    addButtonListeners("tournamentIconScrollButtonRight", [this] { turnPage(1); });
    addButtonListeners("buyInButton", &PokerSNGViewMediator::buyIn);
    for (int i = 0; i < numIcons; ++i) {
        Icon* postcard = icon(i);
        auto* area = postcard ? postcard->getControl("touchQuad") : nullptr;
        if (!area)
            continue;
        listen(*area, EventType::Touch, [this, postcard, area](const display::TouchEvent& event) {
            if (event.touch(area, display::TouchPhase::Ended)) {
                sounds::Presses::pressed();
                select(postcard);
            }
            _hover.touched(event, *area, *postcard);
        });
    }
    for (const char* image : {"leaderboardPostcard", "bottomLeftPostcardImage", "trophyPopupPostcardImage"})
        setTexture(image, "Frontend/Postcard_Aruba"); // the back of a postcard, until a tournament is selected
    listen(_boards->onLeaderboardsServiceSignal, &PokerSNGViewMediator::boardArrived);
    for (BaseSignal* purse : {&_player->chips.changed, &_player->zolts.changed, &_player->onSngEntryTokensChanged})
        listen(*purse, [this] {
            if (_selected)
                showPrice(*_selected);
        });
    listen(_player->onLevelChanged, [this] { // a gift of experience may open cups
        layOutPage();
        if (_selected)
            showPrice(*_selected);
    });
}

void PokerSNGViewMediator::onRemoveFromStage()
{
    for (const auto& part : std::exchange(_parts, {}))
        part->dispose();
}

void PokerSNGViewMediator::registerFilters()
{
    _filter.clearRequirements();
    _filter.addRequirement("tournament", true);
    const auto popups = _injector->make<FilterPopups>(view());
    popups->add("currencyFilterPopup", "currencyQuad");
    popups->add("sizeFilterPopup", "sizeQuad");
    popups->add("tournamentMedalsPopup", "bottomLeftCornerInfoQuad");
    popups->add("pokerLeaderboardView", "hudQuad");
    const auto currency = _injector->make<CurrencyFilter>(view(), _filter, "toggleCurrencyButton", CurrencyType::SNG_ENTRY);
    const auto size = _injector->make<PairFilter>(view(), _filter,
        PairFilter::Settings{.button = "sizeButton",
            .requirement = "maxPlayers",
            .kinds = {{"size6Button", "filter_size_6_num", 6}, {"size9Button", "filter_size_9_num", 9}}});
    _parts = {popups, currency, size};
    _popups = popups.get();
    listen(currency->changed, [this, &chosen = *currency] {
        filterChanged();
        if (_selected)
            return;
        setShown("chipsBuyInIcon", !chosen.isPremium());
        setShown("zoltsBuyInIcon", chosen.isPremium());
        setShown("tournamentTokenBuyInIcon", false);
    });
    listen(size->changed, &PokerSNGViewMediator::filterChanged);
    addButtonListeners("stakesButton", &PokerSNGViewMediator::nextStakes);
}

void PokerSNGViewMediator::nextStakes()
{
    _filter.clearRequirement("stakeCategory");
    _category = _category < _categories.size() ? _category + 1 : 0;
    if (_category > 0)
        _filter.addRequirement("stakeCategory", _categories[_category - 1]);
    write("stakesButton",
        _category > 0 ? categoryName(_categories[_category - 1]) : Translation::get("Poker", "filter_option_any"));
    filterChanged();
}

void PokerSNGViewMediator::filterChanged()
{
    _page = 0;
    refresh();
    select(icon(0));
}

// List of tournaments

void PokerSNGViewMediator::enabled(bool isShown)
{
    if (!isShown) {
        _hover.leave();
        _popups->close();
        _selected = nullptr;
        return;
    }
    refresh();
    select(icon(0));
    askToReturn();
}

void PokerSNGViewMediator::refresh()
{
    const std::vector<int32_t> matching = _lobby->getMatchingSpecs(_filter);
    std::string ids;
    _tournaments.clear();
    for (const int32_t id : matching) {
        ids += (ids.empty() ? "" : ", ") + std::to_string(id);
        if (const auto spec = _specs->getSpec<view::Tournament>(id))
            _tournaments.push_back(spec);
    }
    std::ranges::stable_sort(_tournaments, {}, [](const auto& spec) { return spec->maxFund; });
    for (const char* what : {"matching specs", "selectTables"})
        _console->logDebug(std::string("[POKER] ") + what + ": (" + std::to_string(matching.size()) + "): " + ids);
    _categories = util::PokerUtil::getAllPossibleValues(*_specs, "stakeCategory");
    _console->logDebug("[POKER] menuValues: " + std::to_string(_categories.size()) + " stake categories");
    for (const char* arrow : {"tournamentIconScrollButtonLeft", "tournamentIconScrollButtonRight"}) {
        if (auto* button = getButton(arrow))
            button->setEnabled(int(_tournaments.size()) > numIcons);
    }
    layOutPage();
    if (auto* board = getControl<view::PokerLeaderboardView>("pokerLeaderboardView"))
        board->updateTournamentSpecs(_tournaments);
}

void PokerSNGViewMediator::turnPage(int pages)
{
    const int count = (int(_tournaments.size()) + numIcons - 1) / numIcons, last = std::max(0, count - 1);
    _page = _page + pages < 0 ? last : _page + pages > last ? 0 : _page + pages;
    layOutPage();
    select(icon(0));
}

void PokerSNGViewMediator::layOutPage()
{
    const size_t first = size_t(_page) * numIcons;
    setContextValue("numPostcards", std::clamp(int(_tournaments.size()) - int(first), 0, numIcons));
    for (int i = 0; i < numIcons; ++i) {
        Icon* postcard = icon(i);
        if (!postcard)
            continue;
        const bool isUsed = first + size_t(i) < _tournaments.size();
        postcard->setVisible(isUsed);
        if (isUsed)
            postcard->updateFromSpec(_tournaments[first + size_t(i)]);
    }
    if (auto* button = getButton("buyInButton"))
        button->setEnabled(!_tournaments.empty());
    if (!_tournaments.empty())
        return;
    for (const char* caption : {"buyInButton", "buyinBaseLabel"}) // the last cup may have been locked
        write(caption, Translation::get("Poker", "sngLobby_buyin"));
    write("buyInAmount", Translation::get("Poker", "sngLobby_null"));
    setContextValue("hasPrice", true);
}

// Selected tournament

PokerSNGViewMediator::Icon* PokerSNGViewMediator::icon(int index) const
{
    return getControl<Icon>("pokerTournamentIconView" + std::to_string(index));
}

void PokerSNGViewMediator::select(Icon* chosen)
{
    constexpr double slideTime = 0.2, room = 30; // on each side of the selected postcard
    _selected = chosen && chosen->visible() && chosen->spec() ? chosen : nullptr;
    double shift = 0;
    for (int i = 0; i < numIcons; ++i) {
        Icon* postcard = icon(i);
        if (!postcard)
            continue;
        const bool isChosen = postcard == _selected;
        if (!isChosen && postcard->fullVisible())
            postcard->showMini();
        if (postcard->parent())
            postcard->parent()->setChildIndex(*postcard, i);
        shift += isChosen ? room : 0;
        auto& tweens = localProcessManager().tweens;
        const std::string slide = "slide" + std::to_string(i);
        tweens.kill(slide);
        tweens.add(slide, Tween::to(*postcard, slideTime, {{"pivotX", -shift}}));
        shift += isChosen ? room : 0;
    }
    if (!_selected)
        return;
    Icon& postcard = *_selected;
    postcard.parent()->setChildIndex(postcard, postcard.parent()->numChildren() - 1); // in front of its neighbours
    showMedals(postcard);
    postcard.showFull();
    animations::AnimationUtil::animate(&postcard, "onShow");
    showPrice(postcard);
    const auto place = std::ranges::find(_tournaments, postcard.spec());
    if (auto* board = getControl<view::PokerLeaderboardView>("pokerLeaderboardView"); board && place != _tournaments.end())
        board->updateSelectedIndex(int(place - _tournaments.begin()));
}

void PokerSNGViewMediator::showPrice(const Icon& postcard)
{
    constexpr uint32_t affordable = 0xFFFFFF, tooMuch = 0xFFD71E;
    const std::string& currency = postcard.spec()->currency;
    const bool isLocked = postcard.isLocked(), isTooDear = postcard.buyIn() > balanceOf(*_player, currency);
    const int32_t unlockCost = isLocked ? postcard.spec()->unlockCost : 0; // 0: only a higher level unlocks it
    const std::string caption = Translation::get("Poker", isLocked ? "sngLobby_unlock" : "sngLobby_buyin");
    if (auto* button = getButton("buyInButton")) {
        button->setPlainText(caption);
        button->setEnabled(!isLocked && !(isTooDear && currency == CurrencyType::SNG_ENTRY)); // tokens aren't sold
    }
    setContextValue("hasPrice", !isLocked || unlockCost > 0);
    write("buyinBaseLabel", caption);
    if (auto* amount = getLocLabel("buyInAmount")) {
        amount->setPlainText(!isLocked ? postcard.buyInText()
                : unlockCost > 0       ? std::to_string(unlockCost)
                                       : Translation::get("Lobby", "lobby_level", {postcard.spec()->levelRequired}));
        amount->setColor(!isLocked && isTooDear ? tooMuch : affordable);
    }
    setShown("chipsBuyInIcon", !isLocked && currency == CurrencyType::CHIPS);
    setShown("zoltsBuyInIcon", isLocked ? unlockCost > 0 : isPremium(currency));
    setShown("tournamentTokenBuyInIcon", !isLocked && currency == CurrencyType::SNG_ENTRY);
}

int PokerSNGViewMediator::sumThresholds(int medals, int start, int more)
{
    return medals < 0 ? 0 : (medals + 1) * start + more * medals * (medals + 1) / 2;
}

void PokerSNGViewMediator::showMedals(const Icon& postcard)
{
    const view::Tournament& spec = *postcard.spec();
    for (const char* image : {"leaderboardPostcard", "bottomLeftPostcardImage", "trophyPopupPostcardImage"})
        setTexture(image, postcard.postcardUrl());
    const double* wins = _player->counters.find("PokerTable.tournament.win." + std::to_string(spec.id));
    const int32_t* won = _player->pokerPlayer ? _player->pokerPlayer->tournamentThemeMedalCounts.find(spec.id) : nullptr;
    const int medals = won ? *won : 0;
    const int before = sumThresholds(medals - 1, spec.medalStart, spec.medalMultiplier);
    const int span = sumThresholds(medals, spec.medalStart, spec.medalMultiplier) - before;
    const double progress = (wins ? *wins : 0) - before, share = span > 0 ? std::clamp(progress / span, 0., 1.) : 0;
    for (const auto& [bar, width] : {std::pair("fill", 260), std::pair("meterFill", 221)}) {
        if (auto* control = getControl(bar)) {
            control->setVisible(share > 0);
            control->setWidth(width * share);
        }
    }
    for (const char* label : {"meterValueLabel", "meterValueCount"})
        setData(label, {progress, span});
    setData("medalWins", {span});
    for (const char* label : {"totalMedals", "totalMedalsCount"})
        setData(label, {medals});
    for (int i = 0; i < getControlGroupLength("totalMedalsSmall"); ++i) {
        if (auto* label = getLocLabelFromGroup("totalMedalsSmall", i))
            label->setData({medals});
    }
}

void PokerSNGViewMediator::setData(const char* id, std::vector<Value> data)
{
    if (auto* label = getLocLabel(id))
        label->setData(std::move(data));
}

void PokerSNGViewMediator::setTexture(const char* image, const std::string& texture)
{
    layout().skinControl(image, texture);
}

// Joining

void PokerSNGViewMediator::openShop(const std::string& currency)
{
    if (_offers && currency != CurrencyType::SNG_ENTRY) // tokens aren't sold
        _offers->showSpecificInterstitial(currency == CurrencyType::CHIPS ? "buyChips" : "buyZolts", true);
}

void PokerSNGViewMediator::buyIn()
{
    if (!_selected || !_selected->spec() || _selected->isLocked())
        return;
    const std::string& currency = _selected->spec()->currency;
    if (_selected->buyIn() > balanceOf(*_player, currency))
        openShop(currency);
    else
        sit(_selected->spec()->id);
}

void PokerSNGViewMediator::sit(int32_t specId)
{
    const auto spec = util::PokerUtil::getSpec(*_specs, specId);
    if (!spec)
        return;
    const double balance = balanceOf(*_player, spec->currency);
    if (balance <= spec->minFund && spec->currency != CurrencyType::SNG_ENTRY) {
        _console->logMessage(
            "Not enough money to buy in. balance:" + numberText(balance) + " buyin:" + numberText(spec->minFund));
        return openShop(spec->currency);
    }
    if (auto* button = getButton("buyInButton"))
        button->setEnabled(false);
    _lobby->sitAtTournamentTable({.specId = specId});
}

// A seat in a tournament is kept even if the game was closed. Asks whether the player wants to return there.
void PokerSNGViewMediator::askToReturn()
{
    const auto game = _player->inGame;
    const bool isPoker = game && game->gameSpecClass == dataModel::GameReference::POKER_TABLE_SPEC;
    const auto spec = isPoker ? _specs->getSpec<view::Tournament>(int32_t(game->gameSpecId)) : nullptr;
    if (!spec || !spec->tournament)
        return;
    const auto sitDown = [this, game] {
        _console->logDebug("[POKER] onRejoinRequest() for spec id: " + std::to_string(game->gameSpecId)
            + " game id: " + std::to_string(game->gameId));
        _lobby->sitAtTournamentTable(
            {.specId = int32_t(game->gameSpecId), .gameId = game->gameId > 0 ? int64_t(game->gameId) : -1});
    };
    _showPopup->ask({.title = Translation::get("Poker", "sngLobby_Rejoin_title"),
        .message = Translation::get("Poker", "sngLobby_Rejoin_body"),
        .yes = "{Poker.sngLobby_Rejoin_OK}",
        .no = "{Poker.sngLobby_Rejoin_cancel}",
        .whenYes = bind(sitDown),
        .closeButton = true});
}

// Leaderboard

void PokerSNGViewMediator::boardArrived(const dataModel::LeaderboardsResponse& answer)
{
    if (auto* board = getControl<view::PokerLeaderboardView>("pokerLeaderboardView"))
        board->updateLeaderboardRankings(answer);
    showLeaders(answer);
    int32_t points = 0;
    for (const auto& place : answer.relative) {
        if (place && place->playerSummary && place->playerSummary->userId == _player->playerId)
            points = place->scoreOrRank;
    }
    setData("sngPointsLabel", {points});
    setShown("sngPointsLabel", true);
}

void PokerSNGViewMediator::showLeaders(const dataModel::LeaderboardsResponse& answer)
{
    constexpr double scale = 0.66;
    for (int i = 0; i < int(std::size(_leaders)); ++i) {
        const auto place = size_t(i) < answer.topHundred.size() ? answer.topHundred[size_t(i)] : nullptr;
        const bool isThere = place && place->playerSummary;
        setShown(getControlFromGroup("leaderProfile", i), isThere);
        auto* holder = getFromGroup<display::Container>("localPlayer", i);
        if (!isThere || !holder)
            continue;
        if (!_leaders[i]) {
            _leaders[i] = make<ui::controls::ProfilePic>("poker/pokerStyles/PokerProfilePicLayout.json");
            _leaders[i]->circularMask = true;
            _leaders[i]->setScaleX(scale);
            _leaders[i]->setScaleY(scale);
            holder->addChild(_leaders[i]);
        }
        _leaders[i]->setPlayerId(place->playerSummary);
        write(getFromGroup<kit::Label>("localPlayerNameLabel", i), place->playerSummary->fullName());
        if (auto* points = getLocLabelFromGroup("totalSNGpoints", i))
            points->setData({place->scoreOrRank});
    }
}

}
