#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "doors/Offers.h"
#include "kit/Slider.h"
#include "kit/TextEditor.h"
#include "kit/TextInput.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/PokerBets.h"
#include "poker/table/TablePanels.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"
#include <cmath>

namespace view {

// Asks how many chips the player takes to a table, or adds to those on the table.
class BuyInDialogView : public DialogFor<class BuyInDialogMediator> {
public:
    BuyInDialogView(int numPeople, const dataModel::spec::PokerTableSpec& spec, double gameId, int seat)
        : DialogFor("BuyInDialogView", "poker/dialogs/buyInDialogLayout.json")
        , spec(&spec)
        , numPeople(numPeople)
        , gameId(gameId)
        , desiredSeat(seat)
    {
    }
    const Ref<const dataModel::spec::PokerTableSpec> spec;
    const int numPeople;
    const double gameId; // -1: a new table
    const int desiredSeat; // -1: any
};

namespace {

using util::i18n::Translation;

constexpr const char* SLIDER = "curFundSlider";
constexpr Color enough = 0xFFFFFF, tooMuch = 0xFFD71E;

}

class BuyInDialogMediator : public mediator::DialogMediatorOf<BuyInDialogView> {
    const dataModel::spec::PokerTableSpec& spec() const { return *view().spec; }
    bool isSeated() const { return _player->seatNumber() > 0; }
    double purse() const { return spec().currency == "CHIPS" ? double(_player->chips) : double(_player->zolts); }

    void registerListeners() override
    {
        const double small
            = spec().blindSchedule && !spec().blindSchedule->smallBlinds.empty() ? spec().blindSchedule->smallBlinds.front() : 1;
        const double big = std::trunc(small * spec().blindRatio), factor = spec().limitPoker ? 2 : 1;
        if (auto* slider = getControl<kit::Slider>(SLIDER)) {
            const double balance = _player->chipStack != 0 ? double(_player->chipStack) : purse();
            slider->setStep(big);
            slider->setRange(spec().minFund, spec().maxFund, std::trunc(std::min(balance, spec().maxFund)));
            listen(*slider, display::EventType::Change, [this] { showAmount(); });
        }
        showAmount();
        for (BaseSignal* purse : {&_player->chips.changed, &_player->zolts.changed})
            listen(*purse, &BuyInDialogMediator::showAmount);
        if (auto* title = getLabel("titleLabel", true)) // layouts may use letters that don't translate by themselves
            title->setPlainText(Translation::get("Poker", isSeated() ? "buyIn_TitleTopOff" : "buyIn_Title"));
        tell("speedLabel", "{Poker.lobbyTable_speed" + std::to_string(spec().speedLevel) + "}", {});
        tell("blindsLabel", spec().limitPoker ? "{Poker.lobbyTable_stakes}" : "{Poker.lobbyTable_blinds}", {});
        tell("minValueLabel", {}, {spec().minFund});
        tell("maxValueLabel", {}, {spec().maxFund});
        tell("playersNumLabel", {}, {view().numPeople, spec().numSeats});
        tell("stakesLabel", {}, {small * factor, big * factor});
        setContextText("gameId", "gameId: " + numberText(view().gameId));
        setContextText("specId", "specId: " + std::to_string(spec().id));
        setContextText("theme", "theme: " + spec().theme);
        setContextText(
            "seats", "seats: " + Translation::get("Poker", "lobbyTable_playersNum", {view().numPeople, spec().numSeats}));
        setContextText("spectateText", Translation::get("Poker", isSeated() ? "buyIn_Return" : "buyIn_Spectate"));
        for (const auto& [icon, isShown] :
            {std::pair("chipIcon", spec().currency == "CHIPS"), {"zoltsIcon", spec().currency != "CHIPS"}}) {
            setShownIfThere(icon, isShown);
        }
        listenToToggles();
        addButtonListeners("confirmButton", &BuyInDialogMediator::confirm);
        listen(_service->onPokerRefusedSignal, [this] { getButton("confirmButton")->setEnabled(true); });
        addButtonListeners("spectateButton", &BuyInDialogMediator::onCloseClick);
        view().whenTouched(getControl("dimQuad", true), bind([this] {
            if (!view().playAnimation("hide", bind([this] { onCloseClick(); })))
                onCloseClick();
        }));
        view().playAnimation("reveal");
    }

    void tell(const char* id, const std::string& text, std::vector<Value> data)
    {
        auto* label = getLocLabel(id, true);
        if (!label)
            return;
        if (!text.empty())
            label->setText(text);
        if (!data.empty())
            label->setData(std::move(data));
    }

    double amount() const
    {
        const auto* slider = getControl<kit::Slider>(SLIDER);
        return slider ? std::trunc(slider->value()) : 0;
    }

    void showAmount()
    {
        constexpr const char* id = "curFundLabel";
        const std::string text = util::LocUtil::NUMBER().get({amount()});
        const Color color = amount() > purse() + _player->chipStack ? tooMuch : enough;
        if (auto* label = getLocLabel(id, true)) {
            label->setPlainText(text);
            label->setColor(color);
        } else if (auto* field = getTextInput(id, true)) {
            field->setIsEditable(false); // only the slider chooses the amount
            field->setText(text);
            field->editor().setColor(color);
        }
    }

    // The player's preferences for all tables.
    void listenToToggles()
    {
        const Ref<dataModel::poker::PokerPlayer> wishes = _player->pokerPlayer;
        for (const auto& [id, wish] : {std::pair("autoBuyInButton", &dataModel::poker::PokerPlayer::bAutoReBuyIn),
                 {"autoTopOffButton", &dataModel::poker::PokerPlayer::bAutoTopOff}}) {
            auto* button = getButton(id, true);
            if (!button || !wishes)
                continue;
            button->setSelected(wishes.get()->*wish);
            // The button changes its selection only after this event, so isSelected() is still the old state.
            listen(*button, display::EventType::Triggered, [this, button, wishes, wish = wish] {
                wishes.get()->*wish = !button->isSelected();
                _service->updatePreferences(wishes->bAutoReBuyIn, wishes->bAutoTopOff);
            });
        }
    }

    void confirm()
    {
        playSound("CashGame_BuyIn"); // an animation of the layout would end with the dialog, before anybody hears it
        const bool hasChips = _player->chipStack > 0; // otherwise the seat may be lost before the next hand ends
        if (isSeated() && hasChips && _player->pokerPlayer && _player->pokerPlayer->bAutoTopOff)
            return closeDialog(); // the table tops up after each hand
        double wanted = amount();
        const auto* own = isSeated() ? _model->getPlayer(_player->playerId) : nullptr;
        if (own) {
            wanted = util::PokerBets::chipsToAdd(wanted, std::max(own->balance(), double(_player->chipStack)), spec().maxFund);
            if (wanted <= 0)
                return _console->logWarning("Nothing to fund. maxFund:" + numberText(spec().maxFund)
                    + " balance:" + numberText(own->balance()) + " desiredFund:" + numberText(amount()));
        }
        _player->fundAmount = std::trunc(wanted);
        if (purse() < wanted) { // the player may bring the whole purse: the slider begins there
            if (_offers)
                _offers->showSpecificInterstitial(spec().currency == "CHIPS" ? "buyChips" : "buyZolts", true);
            return;
        }
        if (!isSeated()) {
            _lobby->sitAtTable({.specId = spec().id, .gameId = int64_t(view().gameId), .seatIndex = view().desiredSeat});
            return closeDialog();
        }
        getButton("confirmButton")->setEnabled(false); // a second tap would bring as many chips again
        _service->fund(int64_t(view().gameId), wanted);
        _player->fundAmount = 0;
        listenOnce(_service->onPokerFundServiceSignal, [this] { closeDialog(); });
    }

    Inject<model::ConsoleModel> _console;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    InjectOptional<IInterstitialManager> _offers;
};

}

namespace features {

void installBuyInDialog(Kernel& k)
{
    using namespace view;
    k.mediators.map<BuyInDialogView, BuyInDialogMediator>();
    k.injector.value(MakeBuyInDialog([](int numPlayers, const dataModel::spec::PokerTableSpec& spec, double gameId, int seat) {
        return make<BuyInDialogView>(numPlayers, spec, gameId, seat);
    }),
        "BuyInDialogView");
}

}
