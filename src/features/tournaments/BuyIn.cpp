#include "Kernel.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "display/ColorMatrix.h"
#include "display/Filters.h"
#include "display/Touch.h"
#include "doors/Blackjack.h"
#include "doors/Friends.h"
#include "doors/Store.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "games/Travel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CurrencyType.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SharedSpecs.h"
#include "records/TableSpec.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "tournaments/FriendsTournament.h"
#include "tournaments/Payouts.h"
#include "tournaments/SitAtTournament.h"
#include "tournaments/TournamentManager.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"
#include "viewLayout/LayoutGroup.h"

namespace {

using dataModel::FriendsTournament;
using enums::GameType;
using util::LocUtil;
using util::i18n::Translation;

class TournamentBuyInDialogView : public view::BaseDialog2View {
public:
    explicit TournamentBuyInDialogView(const std::string& game, const FriendsTournament* ofFriend = nullptr)
        : BaseDialog2View("tournamentBuyInDialogViewLayout.json")
        , screenType(game == GameType::BLACKJACK || game == GameType::MAPSLOTS ? game : GameType::SLOTS)
        , ofFriend(ofFriend)
    {
    }
    std::string viewName() const override { return "TournamentBuyInDialogView"; }
    const std::string screenType; // "BLACKJACK", "SLOTS" or "MAPSLOTS"
    const Ref<const FriendsTournament> ofFriend; // null: the next one
};

// The dialog for entering the next tournament: for chips, for the premium currency, or with a ticket.
class TournamentBuyInDialogViewMediator : public mediator::DialogMediatorOf<TournamentBuyInDialogView> {
    static constexpr const char *CLASSIC_BTN = "classicPanel", *PREMIUM_BTN = "premiumPanel", *GIFT_BTN = "giftEntryPanel";

    void registerListeners() override
    {
        fill();
        for (BaseSignal* changed : {&*_themeUpdated, &_player->onTournamentTokensChanged})
            listen(*changed, &TournamentBuyInDialogViewMediator::fill);
        if (theme().specId == 0)
            _getTheme->dispatch(isTable());
        if (_friends)
            _friends->getConcurrents();
        addButtonListeners("buyButton", [this] { enterForChips(); });
        addButtonListeners("joinPremium_buyButton", [this] { enterPremium(); });
        addButtonListeners("joinGiftEntry_buyButton", [this] { enterWithTicket(); });
        addButtonListeners("returnButton", [this] { comeBack(); });
        addButtonListeners("backButton", [this] { view().playAnimation("backToMain"); });
        for (const auto& [panel, page] :
            {std::pair(CLASSIC_BTN, "showClasicPage"), {PREMIUM_BTN, "showPremiumPage"}, {GIFT_BTN, "showGiftEntryPage"}}) {
            if (auto* control = getControl(panel))
                listen(*control, display::EventType::Touch,
                    [this, control, page](const display::TouchEvent& event) { touched(event, *control, page); });
        }
        for (int i = 0; i < getControlGroupLength("premiumButton"); ++i) {
            listen(
                getButtonFromGroup("premiumButton", i), display::EventType::Triggered, [this, i] { choosePremium(size_t(i)); });
        }
        every(1, &TournamentBuyInDialogViewMediator::showTime);
    }

    // Prizes

    bool isTable() const { return view().screenType == GameType::BLACKJACK; }
    const dataModel::CurrentBJTournamentTheme& theme() const
    {
        static const Ref<const dataModel::CurrentBJTournamentTheme> none = make<dataModel::CurrentBJTournamentTheme>();
        const dataModel::CurrentBJTournamentTheme* known = isTable() ? _player->currentBJTournamentTheme.get() : atMachine();
        return known ? *known : *none;
    }
    const dataModel::CurrentSlotsTournamentTheme* atMachine() const
    {
        return view().ofFriend ? view().ofFriend.get() : _player->currentSlotsTournamentTheme.get();
    }
    const dataModel::PlayerIdentity* companion() const { return view().ofFriend ? view().ofFriend->companion.get() : nullptr; }
    double buyIn() const { return isSet(theme().buyIn) ? theme().buyIn : 0; }
    double tickets() const { return _player->tournamentEntryTokens(); }
    const std::vector<Ref<const dataModel::settings::PremiumBlackjackTournmentEntry>>& premiumEntries() const
    {
        static const std::vector<Ref<const dataModel::settings::PremiumBlackjackTournmentEntry>> none;
        return _section.premium ? _section.premium->entries : none;
    }

    double classicPrize(size_t place) const
    {
        const auto* pays = _section.standard ? _section.standard->payouts.get() : nullptr;
        return pays ? buyIn() * tournaments::at(pays->chipMultiplier, place) : 0;
    }
    double ticketPrize(size_t place) const
    {
        const auto* pays = _section.token ? _section.token->payouts.get() : nullptr;
        return pays ? tickets() * tournaments::at(pays->tokenToVTMultipliers, place) + tournaments::at(pays->victoryTokens, place)
                    : 0;
    }
    double premiumPrize(size_t entry, size_t place) const
    {
        const auto& entries = premiumEntries();
        const auto* pays = entry < entries.size() && entries[entry] ? entries[entry]->payouts.get() : nullptr;
        return pays ? tournaments::at(pays->chipReward, place) : 0;
    }

    // Called again when the server has announced another tournament, and for new tickets.
    void fill()
    {
        _section = tournaments::sectionOf(_specs->settings(), isTable());
        const std::string& type = view().screenType;
        const std::string game = isTable() ? "Blackjack" : type == GameType::SLOTS ? "Slots" : "Vesperoll";
        layout().skinControl("tournamentType", "TournamentEntryPopupV03/" + game + "Tournament");
        setContextValue("screenType", type);
        for (const auto& [id, amount] : {std::pair("buyButtonText", buyIn()), {"joinGiftEntry_buyButtonText", tickets()}}) {
            if (auto* label = getLocLabel(id))
                label->setData({amount});
        }
        const auto& entries = premiumEntries();
        for (size_t i = 0; i < entries.size(); ++i) {
            if (entries[i])
                write(getLocLabelFromGroup("premiumCostLabel", int(i), true),
                    LocUtil::numberToCurrency(entries[i]->buyIn, true, false, 3, 1));
            setShown(getButtonFromGroup("premiumButton", int(i), true), true);
        }
        double highest = 0;
        for (size_t i = 0; i < entries.size(); ++i)
            highest = std::max(highest, premiumPrize(i, 0));
        for (const auto& [name, prize] :
            {std::pair("premium", highest), {"classic", classicPrize(0)}, {"gift", ticketPrize(0)}}) {
            setContextValue(std::string(name) + "WinUpTo", amountText(prize));
            if (auto* row = getControl<ui::controls::LayoutGroup>(std::string(name) + "Prize"))
                row->invalidate(kit::Dirty::Size);
        }
        setContextText("classicPrice", Translation::get("UI", "tournament_classic_price", {buyIn()}));
        for (int place = 0; place < 3; ++place) {
            showAmount("classicPlaceAmount", place, classicPrize(size_t(place)));
            showAmount("giftPlaceAmount", place, ticketPrize(size_t(place)));
        }
        explainRules();
        showBookend();

        // Nobody can enter before the tournament is known, or in a way that the server doesn't offer.
        const bool isKnown = theme().specId != 0;
        for (const auto& [id, isOpen] : {std::pair("buyButton", _section.standard != nullptr),
                 {"joinPremium_buyButton", !entries.empty()}, {"joinGiftEntry_buyButton", _section.token != nullptr}}) {
            if (auto* button = getButton(id))
                button->setEnabled(isKnown && isOpen);
        }
        showTime();
        if (!entries.empty() && !std::exchange(_hasChosen, true))
            preselect();
    }
    void showTime()
    {
        const auto* slots = isTable() ? nullptr : atMachine();
        const double now = _time->serverNow().milliseconds;
        const double left = slots ? slots->unfinishedUntil.milliseconds - now : 0,
                     untilStart = slots ? slots->startTime.milliseconds - now : 0,
                     untilEnd = companion() ? untilStart + timeLength() * 1000 : 0;
        const bool isUnfinished = left > 0, hasBegun = untilStart <= 0 && untilEnd > 0;
        setContextValue("isUnfinished", isUnfinished);
        setContextText("unfinishedTime", isUnfinished ? util::TimeUtil::clockFormat(left, false) : "");
        setContextText("startsIn", untilStart > 0 ? util::TimeUtil::clockFormat(untilStart, false) : "");
        setContextValue("hasStart", untilStart > 0 && !isUnfinished);
        setContextText("endsIn", hasBegun ? util::TimeUtil::clockFormat(untilEnd, false) : "");
        setContextValue("hasBegun", hasBegun);
        for (const auto& [id, isShown] : {std::pair(CLASSIC_BTN, _section.standard != nullptr),
                 {PREMIUM_BTN, !premiumEntries().empty()}, {GIFT_BTN, _section.token && tickets() > 0}}) {
            setShown(id, isShown && !isUnfinished);
        }
        if (auto* panels = getLayoutGroup("panels", true))
            panels->invalidate();
        constexpr double betweenQuestions = 5; // seconds
        if (slots && !companion() && slots->startTime.isSet() && untilStart <= 0 && !isUnfinished
            && this->now() - _asked > betweenQuestions) {
            _asked = this->now();
            _getTheme->dispatch(); // this tournament has begun: ask for the next one
        }
    }

    static std::string amountText(double amount) { return LocUtil::numberToCurrency(amount, false, false); }
    void showAmount(const char* group, int place, double amount)
    {
        write(getLocLabelFromGroup(group, place, true), amountText(amount));
    }

    double timeLength() const // at slot machines, in seconds
    {
        const auto& settings = _specs->settings().tournaments;
        return settings && settings->slots ? settings->slots->timeLength : 0;
    }
    void explainRules()
    {
        auto rule = [this](const char* name, const char* key, double amount) {
            setContextText(name, Translation::get("UI", key, {amount}));
        };
        const double chips = isSet(theme().startingChips) ? theme().startingChips : 0;
        if (isTable()) {
            constexpr double players = 5;
            const auto& settings = _specs->settings().tournaments;
            rule("rule1", "bjTournamentRules1", players);
            rule("rule2", "bjTournamentRules2", chips);
            rule("rule3", "bjTournamentRules3", settings && settings->blackjack ? settings->blackjack->rounds : 0);
        } else if (const auto machine = _machines->getStartupDataSlotsSpec(int32_t(theme().specId))) {
            if (companion())
                setContextText("rule1", Translation::get("UI", "tournament_friend", {companion()->abbreviatedName()}));
            else
                rule("rule1", "bjSlotsTournamentRules1", machine->paylineCount);
            rule("rule2", "bjTournamentRules2", chips);
            rule("rule3", "bjSlotsTournamentRules3", std::floor(timeLength() / 60));
        }
    }

    void showBookend()
    {
        std::string path;
        if (isTable()) {
            const auto table = _specs->getSpec<dataModel::spec::TableSpec>(int32_t(theme().specId));
            const auto room = table ? _specs->getSpec<dataModel::spec::Theme>(int32_t(table->themeId)) : nullptr;
            std::string name = room ? room->codeName : "";
            std::erase(name, ' ');
            if (!name.empty())
                path = "images2/Blackjack/" + name + "/Bookend.jxr";
        } else if (const auto machine = _machines->getStartupDataSlotsSpec(int32_t(theme().specId))) {
            path = "images2/Bookends/Slots/" + machine->writtenTheme() + "Bookend.jxr";
        }
        if (auto* picture = getZAZImage("bookEnd"); picture && !path.empty())
            picture->setImageUrl(path);
    }

    // Pages

    void touched(const display::TouchEvent& event, display::DisplayObject& panel, const char* page)
    {
        if (event.touch(&panel, display::TouchPhase::Ended)) {
            playSound(sounds::clickSound);
            view().ignoreTaps(getControl("premiumPage")); // its prices come to the place of the word "Premium"
            if (Ref<Animation> clearing = view().playAnimation("clearPageOne"))
                clearing->onComplete = bind([this, page] { view().playAnimation(page); });
            else
                view().playAnimation(page);
            return;
        }
        if (!_hasPointer)
            return;
        constexpr double light = 0.15;
        const bool isHovered = event.touch(&panel, display::TouchPhase::Hover);
        if (isHovered != bool(panel.filter()))
            panel.setFilter(isHovered ? make<display::ColorMatrixFilter>(display::ColorMatrix::brightness(light)) : nullptr);
    }

    void preselect()
    {
        const auto& entries = premiumEntries();
        const auto affordable
            = std::ranges::find_if(entries, [this](const auto& each) { return each && _player->zolts >= each->buyIn; });
        choosePremium(affordable == entries.end() ? entries.size() - 1 : size_t(affordable - entries.begin()));
    }
    void choosePremium(size_t entry)
    {
        if (entry >= premiumEntries().size())
            return;
        _entry = entry;
        constexpr double dim = 0.5;
        for (int i = 0; i < getControlGroupLength("premiumButton"); ++i) {
            if (auto* button = getButtonFromGroup("premiumButton", i))
                button->setSelected(size_t(i) == entry);
            if (auto* cost = getControlFromGroup("premiumCostLabel", i, true))
                cost->setAlpha(size_t(i) == entry ? 1 : dim);
        }
        for (int place = 0; place < 5; ++place)
            showAmount("premiumPlaceAmount", place, premiumPrize(entry, size_t(place)));
    }

    // Entering

    bool isReady() const { return theme().specId != 0 && !_isEntering; }
    bool mayEnter() // tells beginners the required level, before they wait for a seat
    {
        const int32_t level = _specs->settings().slotsTournamentMinLevel;
        if (!isReady() || isTable() || _player->level() >= level)
            return isReady();
        _showPopup->tell({.title = Translation::get("UI", "tournament_title_" + view().screenType),
            .message = Translation::get("UI", "tournament_from_level", {level})});
        return false;
    }
    signals::command::TournamentSeat seat(int32_t entryId = -1) const
    {
        return {.specId = int32_t(theme().specId),
            .nextSpecId = atMachine() ? int32_t(atMachine()->nextSpecId) : 0,
            .entryId = entryId,
            .friendId = companion() ? companion()->userId : ""};
    }
    // Accepts only one entry. The player pays when the application is in the tournament's state.
    template <class F> void enter(F sit)
    {
        _isEntering = true;
        _travel->go(isTable() ? model::MasterControlProgram::STATE_BLACKJACK_TOURNAMENT
                              : model::MasterControlProgram::STATE_SLOTS_TOURNAMENT,
            bind([this, sit] {
                sit();
                closeDialog();
            }));
    }
    void refuse(const char* currency)
    {
        _isEntering = true;
        _insufficientFunds->dispatch(currency);
        closeDialog();
    }

    void enterForChips()
    {
        if (!mayEnter())
            return;
        if (_player->chips < buyIn())
            return refuse(enums::CurrencyType::CHIPS);
        enter([this] { isTable() ? _sitAtTable->dispatch(false) : _sitForChips->dispatch(seat()); });
    }
    void enterPremium()
    {
        const auto& entries = premiumEntries();
        if (_entry >= entries.size() || !entries[_entry] || !mayEnter())
            return;
        const auto& entry = *entries[_entry];
        if (_player->zolts < entry.buyIn)
            return refuse(enums::CurrencyType::ZOL_TS);
        enter([this, price = entry.buyIn, id = entry.id] {
            _player->spend(enums::CurrencyType::ZOL_TS, price);
            isTable() ? _sitPremiumAtTable->dispatch(id) : _sitPremium->dispatch(seat(id));
        });
    }
    void enterWithTicket()
    {
        if (tickets() <= 0 || !mayEnter())
            return;
        enter([this] {
            if (!isTable())
                _sitWithToken->dispatch(seat());
            else if (_tables)
                _tables->sitAtTokenTournament();
        });
    }
    void comeBack() // to the running tournament that the player has left
    {
        if (!isReady())
            return;
        auto own = seat();
        own.friendId = _player->playerId; // if it ends on the way, the player isn't taken into the next one
        enter([this, own] { _sitForChips->dispatch(own); });
    }

    tournaments::Section _section;
    size_t _entry = 0; // index of the chosen premium entry
    bool _hasChosen = false, _isEntering = false;
    double _asked = 0; // when the server was last asked for the next tournament, in game time
    const bool _hasPointer = !model::LoginModel::isTouch();

    Inject<games::Travel> _travel;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<util::SlotsUtil> _machines;
    InjectOptional<service::IFriendService> _friends;
    InjectOptional<service::ITableService> _tables;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::command::SitAtTournamentTableCommandSignal> _sitAtTable;
    Inject<signals::command::SitAtPremiumTournamentTableCommandSignal> _sitPremiumAtTable;
    Inject<signals::command::SitAtTournamentSlotsCommandSignal> _sitForChips;
    Inject<signals::command::SitAtPremiumTournamentSlotsCommandSignal> _sitPremium;
    Inject<signals::command::SitAtTokenTournamentSlotsCommandSignal> _sitWithToken;
    Inject<BaseSignal> _getTheme{"GetTournamentThemeSignal"}, _themeUpdated{"UpdatedTournamentThemeSignal"};
};

class DisplayTournamentBuyInBJCommand : public Command {
public:
    void execute() { _manager->offerBuyIn(GameType::BLACKJACK); }

private:
    Inject<model::TournamentManager> _manager;
};
class DisplayTournamentBuyInSlotsCommand : public Command {
public:
    void execute(const std::string& friendId) // empty: the next tournament
    {
        friendId.empty() ? _manager->offerBuyIn(GameType::SLOTS) : _friends->follow(friendId);
    }

private:
    Inject<model::TournamentManager> _manager;
    Inject<service::FriendsTournamentService> _friends;
};

}

namespace features {

void installBuyIn(Kernel& k)
{
    k.mediators.map<TournamentBuyInDialogView, TournamentBuyInDialogViewMediator>();
    k.injector.value(view::MakeTournamentBuyInView([](const std::string& game) { return make<TournamentBuyInDialogView>(game); }),
        "TournamentBuyInDialogView");
    k.injector.value(view::MakeFriendsTournamentView([](const FriendsTournament& tournament) {
        return make<TournamentBuyInDialogView>(GameType::SLOTS, &tournament);
    }),
        "TournamentBuyInDialogView");
    k.injector.singleton<service::FriendsTournamentService>();
    k.commands.map<BaseSignal, DisplayTournamentBuyInBJCommand>("DisplayTournamentBuyInBJCommand");
    k.commands.map<BaseSignal, DisplayTournamentBuyInSlotsCommand>("DisplayTournamentBuyInSlotsCommand");
}

}
