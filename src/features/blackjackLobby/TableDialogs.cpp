#include "Kernel.h"
#include "blackjackLobby/BlackjackLobbyModel.h"
#include "doors/Blackjack.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"
#include "view/offerDialog.h"

// Dialogs of the blackjack tables: custom bets, the rules, and the way to another theme.
namespace {

using dataModel::spec::TableSpec;
using dataModel::spec::Theme;

std::string withoutBlanks(std::string name)
{
    std::erase(name, ' ');
    return name;
}

class CustomBetDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        const TableSpec* table = _table->tableSpec();
        if (auto* bounds = getLocLabel("subtitle"); bounds && table)
            bounds->setData({table->minBet, table->maxBet});
    }

    void registerListeners() override
    {
        auto* input = getTextInput("betTextInput");
        if (!input)
            return;
        listen(*input, display::EventType::Change, [this] {
            if (auto* button = getButton("betButton"); button && _table->tableSpec())
                button->setEnabled(isPossible());
        });
        listen(*input, "enter", &CustomBetDialogViewMediator::bet);
        addButtonListeners("betButton", [this] { bet(); });
    }

    void layoutComplete() override
    {
        if (auto* input = getTextInput("betTextInput"))
            input->setFocus();
    }

    double amount() const
    {
        const auto* input = getTextInput("betTextInput");
        return input ? std::trunc(readNumber(input->text())) : 0; // NaN if the text isn't a number
    }

    bool isPossible() const
    {
        constexpr double most = std::numeric_limits<int32_t>::max();
        const TableSpec* table = _table->tableSpec();
        const double bet = amount();
        return table && bet >= table->minBet && bet <= table->maxBet && bet <= most;
    }

    void bet()
    {
        const auto* button = getButton("betButton");
        if (!button || !button->isEnabled() || !isPossible())
            return;
        _customBet->dispatch(amount());
        closeDialog();
    }

    Inject<model::ITableModel> _table;
    Inject<BaseSignal> _customBet{"CustomBetSignal"};
};

// A line of the rules dialog.
struct Rule {
    std::string text;
    std::vector<Value> data = {};
};

std::vector<Rule> rulesOf(const TableSpec& table)
{
    const auto pays = [](double payout) { return payout == 1 ? "1_1}" : payout == 1.2 ? "6_5}" : "3_2}"; };
    std::vector<Rule> rules
        = {{"{UI.Rules_Bet}", {table.minBet, table.maxBet}}, {std::string("{UI.Rules_BJ_Pays_") + pays(table.blackjackPayout)},
            {table.speed == TableSpec::SPEED_SLOW          ? "{UI.Rules_Speed_Slow}"
                    : table.speed == TableSpec::SPEED_FAST ? "{UI.Rules_Speed_Fast}"
                                                           : "{UI.Rules_Speed_Norm}"},
            {table.isShuffledContinuously() ? "{UI.Rules_Decks_Continuous}" : "{UI.Rules_Decks_Shuffle}",
                {table.numberOfDecks, table.reshufflePercent}},
            {table.dealerHitsSoft ? "{UI.Rules_Dealer_soft}" : "{UI.Rules_Dealer_all}", {table.dealerHitBelow}},
            {table.playerDoubleDown == TableSpec::DBLRULE_AT_LEAST_9           ? "{UI.Rules_Double_at_least_9}"
                    : table.playerDoubleDown == TableSpec::DBLRULE_AT_LEAST_10 ? "{UI.Rules_Double_at_least_10}"
                                                                               : "{UI.Rules_Double_any}"}};
    if (table.isDealtFromHand())
        rules.push_back({"{UI.Rules_Deal_Face_Down}"});
    rules.push_back({table.doubleAfterSplit ? "{UI.Rules_Double_Split_OK}" : "{UI.Rules_Double_Split_No}"});
    if (table.maxSplits > 0)
        rules.push_back({"{UI.Rules_Max_Splits}", {table.maxSplits}});
    rules.push_back({std::string("{UI.Rules_Split_BJ_Pays_") + pays(table.splitBlackjackPayout)});
    if (table.maxSplits > 2) {
        rules.push_back({table.allowHitSplitAces ? "{UI.Rules_Split_Aces_Normal}" : "{UI.Rules_Split_Aces_1_Card}"});
        rules.push_back({table.allowSplitAces ? "{UI.Rules_Resplit_Aces_Ok}" : "{UI.Rules_Resplit_Aces_No}"});
    }
    if (table.surrender != TableSpec::SURRENDER_NONE)
        rules.push_back({"{UI.Rules_Surrender}"});
    if (!table.dealerDeltHoleCard)
        rules.push_back({"{UI.Rules_Dealer_Late}"});
    return rules;
}

class TableRulesView : public view::DialogFor<class TableRulesViewMediator> {
public:
    explicit TableRulesView(const TableSpec& table)
        : DialogFor("TableRulesView", "tableRulesViewLayout.json")
        , table(&table)
    {
    }
    const Ref<const TableSpec> table;

private:
    void postConstruct() override
    {
        const auto theme = _specs->getSpec<Theme>(int32_t(table->themeId));
        _viewContext.set("theme", theme ? withoutBlanks(theme->codeName) : table->theme());
        DialogFor::postConstruct();
    }

    Inject<model::IGameSpecs> _specs;
};

class TableRulesViewMediator : public mediator::DialogMediatorOf<TableRulesView> {
    void viewLoaded() override
    {
        layout().colorControl("title", "TableRules/FontColor_2");
        const std::vector<Rule> rules = rulesOf(*view().table);
        for (int line = 0; line < std::min(int(rules.size()), getControlGroupLength("label")); ++line) {
            auto* label = getFromGroup<ui::controls::LocLabel>("label", line);
            setShown(getControlFromGroup("bullet", line), true);
            if (!label)
                continue;
            layout().colorControl("label", "TableRules/FontColor_1", line);
            label->setText(rules[size_t(line)].text);
            label->setData(rules[size_t(line)].data);
            label->setVisible(true);
        }
    }

    void onCloseClick() override
    {
        _closed->dispatch();
        DialogMediatorOf::onCloseClick();
    }

    Inject<BaseSignal> _closed{"TableRulesClosedSignal"};
};

class TravelNowDialog2View : public view::DialogFor<class TravelNowDialog2ViewMediator> {
public:
    TravelNowDialog2View(int32_t themeId, bool hasCloseButton)
        : DialogFor("TravelNowDialog2View", "travelNow.json")
        , hasCloseButton(hasCloseButton)
        , _themeId(themeId)
    {
    }
    const bool hasCloseButton;
    Ref<const Theme> themeSpec;

private:
    void postConstruct() override
    {
        themeSpec = _specs->getSpec<Theme>(_themeId);
        if (themeSpec)
            _viewContext.set("theme", withoutBlanks(themeSpec->codeName));
        DialogFor::postConstruct();
    }

    const int32_t _themeId;
    Inject<model::IGameSpecs> _specs;
};

class TravelNowDialog2ViewMediator : public mediator::DialogMediatorOf<TravelNowDialog2View> {
    void viewLoaded() override
    {
        const Theme* theme = view().themeSpec.get();
        if (!theme)
            return;
        if (auto* title = getLocLabel("title"))
            title->setTranslation(theme->travelTitle);
        if (auto* subtitle = getLocLabel("subtitle"))
            subtitle->setTranslation(theme->travelDescription);
        setShownIfThere("closeButton", view().hasCloseButton);
    }

    void registerListeners() override
    {
        addButtonListeners("travelButton", [this] { travel(); });
    }

    void layoutComplete() override
    {
        const Theme* theme = view().themeSpec.get();
        auto* subtitle = getLocLabel("subtitle");
        if (!theme || !subtitle)
            return;
        subtitle->setColor(toUint32(readNumber(theme->travelTextColor)));
        subtitle->setData({theme->name()});
    }

    void travel()
    {
        if (const Ref<const Theme> theme = view().themeSpec) {
            _lobby->setSelectedTheme(theme->codeName, theme->id);
            _lobby->themeDescription = theme->description.get();
            _sitAtTheme->dispatch(_lobby->selectedTheme());
        }
        view().removeFromParent(true);
    }

    Inject<model::BlackjackLobbyModel> _lobby;
    Inject<signals::command::SitAtThemeCommandSignal> _sitAtTheme;
};

}

namespace features {

void installTableDialogs(Kernel& k)
{
    for (const char* signal : {"CustomBetSignal", "TableRulesClosedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    view::offerDialog<CustomBetDialogViewMediator>(k, "CustomBetDialogView", "customBetDialogViewLayout.json");
    k.mediators.map<TableRulesView, TableRulesViewMediator>();
    k.injector.value(
        view::MakeTableRulesView([](const TableSpec& table) { return make<TableRulesView>(table); }), "TableRulesView");
    k.mediators.map<TravelNowDialog2View, TravelNowDialog2ViewMediator>();
    k.injector.value(view::MakeTravelView([](int32_t themeId, bool hasCloseButton) {
        return make<TravelNowDialog2View>(themeId, hasCloseButton);
    }),
        "TravelNowDialog2View");
}

}
