#include "slots/SlotsPaytableView.h"
#include "Kernel.h"
#include "display/Quad.h"
#include "display/QuadBatch.h"
#include "display/Stage.h"
#include "kit/ListSource.h"
#include "reels/ReelEngine.h"
#include "reflect/Describe.h"
#include "slots/SlotsTemplatePaytableView.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

using namespace dataModel::slots;
using dataModel::spec::PaytableEntry;
using util::i18n::Translation;

namespace ui::controls {

// A small window of reels that shows one payline.
class PaylineIndicator : public kit::Control {
public:
    int32_t rows = 3;
    uint32_t color = 0xFFFFFF, gridColor = 0;
    void setPayline(std::vector<int32_t> payline)
    {
        _payline = std::move(payline);
        invalidate();
    }
    static void describe(Describe<PaylineIndicator>& c)
    {
        using T = PaylineIndicator;
        c.base<Control>();
        c.fields<&T::rows, &T::color, &T::gridColor>();
    }

private:
    void draw() override
    {
        constexpr double filled = 0.87; // fraction of a cell
        _cells->reset();
        addChild(_cells);
        const double pitch
            = std::min(actualWidth() / double(std::max<size_t>(_payline.size(), 1)), actualHeight() / std::max(rows, 1));
        for (size_t reel = 0; reel < _payline.size(); ++reel) {
            for (int row = 0; row < rows; ++row) {
                auto cell = make<display::Quad>(pitch * filled, pitch * filled, row == _payline[reel] ? color : gridColor);
                cell->setX(double(reel) * pitch);
                cell->setY(row * pitch);
                _cells->add(*cell);
            }
        }
    }

    std::vector<int32_t> _payline;
    const Ref<display::QuadBatch> _cells = make<display::QuadBatch>();
};

}

namespace {

// Shows the symbol in the middle of the place, as large as possible.
void show(util::BaseSymbol* symbol, ui::controls::LayoutGroup* place)
{
    if (!place)
        return;
    place->removeChildren();
    if (!symbol)
        return;
    place->addChild(symbol);
    const Rect box = symbol->bounds(place);
    if (box.width <= 0 || box.height <= 0)
        return;
    const double scale = std::min(place->actualWidth() / box.width, place->actualHeight() / box.height);
    symbol->setScaleX(symbol->scaleX() * scale);
    symbol->setScaleY(symbol->scaleY() * scale);
    symbol->setX(place->actualWidth() / 2 - (box.x + box.width / 2 - symbol->x()) * scale);
    symbol->setY(place->actualHeight() / 2 - (box.y + box.height / 2 - symbol->y()) * scale);
}

}

namespace ui::listItemRenderer {

// The data of a row contains each symbol under the id of the control that shows it. The layout reads the other values.
class PaytableRow : public BaseListItemRenderer {
    using BaseListItemRenderer::BaseListItemRenderer;
    void drawDataChange(const Value& item, resources::ResourceBundle&) override
    {
        for (const auto& [id, value] : item.entries()) {
            if (value.kind() == Value::Kind::Object)
                show(value.as<util::BaseSymbol>().get(), getLayoutGroup(std::string_view(id)));
        }
        if (auto* indicator = getControl<controls::PaylineIndicator>("payline", true)) {
            std::vector<int32_t> line;
            for (const Value& row : item["payline"].items())
                line.push_back(row.toInt32());
            indicator->setPayline(std::move(line));
        }
    }
};

struct BonusSymbolListItemRenderer : PaytableRow {
    BonusSymbolListItemRenderer()
        : PaytableRow("bonusSymbolListItemLayout.json")
    {
    }
    static void describe(Describe<BonusSymbolListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }
};
struct GameSymbolListItemRenderer : PaytableRow {
    GameSymbolListItemRenderer()
        : PaytableRow("gameSymbolListItemLayout.json")
    {
    }
    static void describe(Describe<GameSymbolListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }
};
struct PaylineListItemRenderer : PaytableRow {
    PaylineListItemRenderer()
        : PaytableRow("paylineListItemLayout.json")
    {
    }
    static void describe(Describe<PaylineListItemRenderer>& c) { c.base<BaseListItemRenderer>(); }
};

}

namespace view {

SlotsPaytableView::SlotsPaytableView(
    const dataModel::spec::SlotMachineSpec& machine, util::ReelEngine& reelEngine, const Rect& reels, FirstPage firstPage)
    : BaseDialog2View("slotsPaytableViewLayout.json")
    , firstPage(firstPage)
    , _machine(&machine)
    , _reels(&reelEngine)
{
    setContextValues(machine.plainFields());
    setContextText("theme", machine.theme());
    setContextValue("reels", Value::map({{"x", reels.x}, {"y", reels.y}, {"width", reels.width}, {"height", reels.height}}));
}

void SlotsPaytableView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string& theme = _machine->theme();
    // Contains the colours of the texts.
    bundle.addTextureAtlas("Paytable", "images2/SlotThemes/" + theme + "/Slots_" + theme + "_Paytable.jxr");
}

Ref<BaseDialog2View> makeSlotPaytable(
    const dataModel::spec::SlotMachineSpec& machine, util::ReelEngine& reels, const display::DisplayObject& reelArea)
{
    if (!machine.paytableViewLayout().empty())
        return make<SlotsTemplatePaytableView>(machine);
    return make<SlotsPaytableView>(machine, reels, reelArea.bounds(reelArea.stage()));
}

JackpotRule jackpotRuleOf(const dataModel::spec::SlotMachineSpec& machine)
{
    const auto entry
        = std::ranges::find(machine.paytable, PaytableEntry::PROGRESSIVE_WIN, [](const auto& each) { return each->name; });
    if (entry == machine.paytable.end() || !(*entry)->when || (*entry)->when->counts.empty())
        return {};
    const auto& rule = *(*entry)->when;
    const auto& payouts = (*entry)->payouts;
    const auto several
        = std::ranges::find_if(payouts, [](const auto& each) { return dynamic_cast<const MultiPayout*>(each.get()); });
    const size_t place = size_t(several - payouts.begin());
    const bool wins = several != payouts.end() && place < rule.counts.size()
        && static_cast<const MultiPayout&>(**several).contains<ProgressiveJackpotPayout>();
    return {rule.symbols.empty() ? "" : rule.symbols[0], rule.counts[wins ? place : 0]};
}

Value paylineRows(const dataModel::spec::SlotMachineSpec& machine, const Value& color)
{
    Value rows = Value::list();
    for (const auto& line : machine.paylines()) {
        Value cells = Value::list();
        for (int32_t row : line)
            cells.add(row);
        rows.add(Value::map({{"number", rows.size() + 1}, {"payline", cells}, {"rows", machine.windowHeight}, {"color", color}}));
    }
    return rows;
}

std::string totalBetsOf(const PaytableEntry& entry)
{
    std::string all;
    for (size_t i = entry.payouts.size(); i-- > 0;) {
        for (double money : entry.payouts[i]->getMoneyPayouts())
            all += (all.empty() ? "" : " · ") + numberText(money);
    }
    if (all.empty() || entry.payoutWagerType != dataModel::spec::PayoutWagerType::TOTAL_BET)
        return "";
    return Translation::get("Slots", "total_bet") + " × " + all;
}

void growUnderPointer(display::DisplayObject& button, const display::TouchEvent& event)
{
    const auto* control = dynamic_cast<const kit::Control*>(&button);
    const display::Touch* touch = event.touch(&button);
    const bool isOver = touch && !touch->isOver() && (!control || control->isEnabled());
    if (isOver && touch->phase() != display::TouchPhase::Hover)
        return; // pressed: keep the present size
    const double scale = isOver ? 1.1 : 1;
    button.setScaleX(std::copysign(scale, button.scaleX()));
    button.setScaleY(scale);
}

}

namespace {

class SlotsPaytableViewMediator : public mediator::DialogMediatorOf<view::SlotsPaytableView> {
    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;

    Value bonuses() const;
    Value symbols() const;
    void showJackpot();
    Ref<util::BaseSymbol> symbol(const std::string& name) const
    {
        return view().reelEngine().makeSymbolDisplayObject(name, -1, true);
    }
    Value color(const char* name) const { return layout().getColor(name, 0xFFFFFF); }

    void addSection(const char* holder, const char* list, const Value& items);
    void showPage(int);
    void turnTo(int page);
    void growUnderPointer(const char* button);

    struct Section {
        display::DisplayObject* holder;
        ui::controls::ZAZList* list; // null: the section has one page
    };
    struct Page {
        size_t section;
        int index;
    };
    std::vector<Section> _sections;
    std::vector<Page> _pages;
    int _page = 0;
};

// Combinations that start a feature, and entries that only describe one. Payouts of unknown classes are listed too, since they
// may be bonus games.
Value SlotsPaytableViewMediator::bonuses() const
{
    auto isKnownOtherwise = [](const PaytableEntry& entry) {
        const Payout* first = entry.payouts.empty() ? nullptr : entry.payouts[0].get();
        return !entry.pay.empty()
            || (first && !dynamic_cast<const MultiPayout*>(first) && !dynamic_cast<const FreeSpinPayout*>(first)
                && !dynamic_cast<const Bonus*>(first));
    };
    Value rows = Value::list();
    for (const auto& entry : view().slotMachineSpec().paytable) {
        if (!dynamic_cast<const match::ScatterMatch*>(entry->when.get()) || entry->when->symbols.empty()
            || isKnownOtherwise(*entry))
            continue;
        const auto& names = entry->when->symbols;
        const bool isOnlyTold = entry->when->counts.empty();
        auto shown
            = [&](size_t place) { return isOnlyTold && place != 1 ? nullptr : symbol(names[place < names.size() ? place : 0]); };
        const std::string title = isOnlyTold
            ? entry->when->displayName.get()
            : Translation::get("Slots", entry->contains<FreeSpinPayout>() ? "free_spins" : "bonus_game");
        rows.add(Value::map({{"symbolImage1", shown(0)}, {"symbolImage2", shown(1)}, {"symbolImage3", shown(2)}, {"title", title},
            {"description", entry->when->displayDescription.get()}, {"pays", view::totalBetsOf(*entry)},
            {"color", color("Paytable/FontColor2")}}));
    }
    return rows;
}

Value SlotsPaytableViewMediator::symbols() const
{
    struct Row {
        const dataModel::spec::Symbol* symbol;
        const PaytableEntry* entry;
        double sum;
    };
    std::vector<Row> rows;
    for (const auto& entry : view().slotMachineSpec().paytable) {
        double sum = 0;
        for (double pay : entry->pay)
            sum += std::trunc(pay);
        for (const std::string& name : entry->when && !entry->pay.empty() ? entry->when->symbols : std::vector<std::string>()) {
            if (const auto* symbol = view().slotMachineSpec().getSymbolByName(name); symbol && symbol->showInPaytable)
                rows.push_back({symbol, entry.get(), sum});
        }
    }
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return std::pair(row.symbol->sortOrder, -row.sum); });

    constexpr size_t places = 5;
    Value items = Value::list();
    for (const Row& row : rows) {
        Value item = Value::map({{"symbolContainer", symbol(row.symbol->name)}, {"countColor", color("Paytable/FontColor1")},
            {"payColor", color("Paytable/FontColor2")}});
        const auto& counts = row.entry->when->counts;
        for (size_t i = 0; i < places; ++i) {
            const bool isThere = i < row.entry->pay.size();
            item.set(
                "count" + std::to_string(i), isThere ? Value(i < counts.size() ? counts[i] : int32_t(places - i)) : Value(""));
            item.set("pay" + std::to_string(i), isThere ? Value(row.entry->pay[i]) : Value(""));
        }
        items.add(item);
    }
    return items;
}

void SlotsPaytableViewMediator::showJackpot()
{
    const auto& machine = view().slotMachineSpec();
    const view::JackpotRule jackpot = view::jackpotRuleOf(machine);
    show(symbol(jackpot.symbol).get(), getLayoutGroup("jackpotSymbolImage"));
    if (auto* label = getLocLabel("qualifyingBet"))
        label->setData({std::trunc(machine.progressiveMinimumBet)});
    if (auto* label = getLocLabel("winningSymbolCount"))
        label->setData({jackpot.count});
}

// Pages

void SlotsPaytableViewMediator::addSection(const char* holder, const char* list, const Value& items)
{
    auto* rows = getControl<ui::controls::ZAZList>(list);
    auto* shown = getControl(holder);
    if (!rows || !shown || items.size() == 0)
        return;
    rows->setSelectable(false);
    rows->setDataProvider(make<kit::ListCollection>(items));
    _sections.push_back({shown, rows});
}

void SlotsPaytableViewMediator::viewLoaded()
{
    if (auto* content = getControl("mainContent", true)) // covers the reels, also in layouts that don't ask where they are
        layout().serializer().copyFields(view().getContextValue("reels"), *content);
    addSection("bonusSymbolList", "bonusSymbolList", bonuses());
    addSection("paylineHolder", "paylineList", view::paylineRows(view().slotMachineSpec(), color("Paytable/FontColor2")));
    addSection("gameSymbolHolder", "gameSymbolList", symbols());
    if (auto* holder = getControl("jackpotHolder"); holder && view().slotMachineSpec().hasJackpot()) {
        showJackpot();
        _sections.push_back({holder, nullptr});
    }
    layout().colorControl("headlineLabel", "Paytable/FontColor1", -1, 0xFFFFFF);
}

void SlotsPaytableViewMediator::registerListeners()
{
    addButtonListeners("leftPageButton", [this] { turnTo(_page - 1); });
    addButtonListeners("rightPageButton", [this] { turnTo(_page + 1); });
    growUnderPointer("leftPageButton");
    growUnderPointer("rightPageButton");
    for (int i = 0; i < getControlGroupLength("piButton"); ++i) {
        listen(getButtonFromGroup("piButton", i), display::EventType::Triggered, [this, i] { showPage(i); });
    }
}

void SlotsPaytableViewMediator::growUnderPointer(const char* id)
{
    if (auto* button = getButton(id))
        listen(*button, display::EventType::Touch,
            [button](const display::TouchEvent& event) { view::growUnderPointer(*button, event); });
}

void SlotsPaytableViewMediator::layoutComplete()
{
    int first = 0;
    for (size_t i = 0; i < _sections.size(); ++i) {
        const Section& section = _sections[i];
        if (view().firstPage == view::SlotsPaytableView::Paylines && section.holder == getControl("paylineHolder"))
            first = int(_pages.size());
        if (section.list)
            section.list->validate();
        const int count = section.list ? std::max(1, section.list->verticalPageCount()) : 1;
        for (int page = 0; page < count; ++page)
            _pages.push_back({i, page});
    }
    for (int i = 0; i < getControlGroupLength("piButton"); ++i)
        getControlFromGroup("piButton", i)->setVisible(_pages.size() > 1 && size_t(i) < _pages.size());
    for (const char* group : {"pageNavGroup", "topPageNavGroup"}) {
        if (auto* buttons = getLayoutGroup(group, true))
            buttons->invalidate();
    }
    showPage(first);
}

void SlotsPaytableViewMediator::turnTo(int page)
{
    playSound("UI_Global_Slots_PageChange");
    showPage(page);
}

void SlotsPaytableViewMediator::showPage(int number)
{
    if (number < 0 || size_t(number) >= _pages.size())
        return;
    _page = number;
    const Page& page = _pages[size_t(number)];
    for (size_t i = 0; i < _sections.size(); ++i)
        _sections[i].holder->setVisible(i == page.section);
    if (auto* list = _sections[page.section].list)
        list->scrollToPageIndex(-1, page.index);
    for (int i = 0; i < getControlGroupLength("piButton"); ++i) {
        if (auto* button = getButtonFromGroup("piButton", i))
            button->setSelected(i == number);
    }
    if (auto* button = getButton("leftPageButton", true))
        button->setEnabled(number > 0);
    if (auto* button = getButton("rightPageButton", true))
        button->setEnabled(size_t(number) + 1 < _pages.size());
}

}

void features::installPaytables(Kernel& k)
{
    using namespace ui::listItemRenderer;
    k.classes.add<ui::controls::PaylineIndicator>();
    k.classes.add<BonusSymbolListItemRenderer, GameSymbolListItemRenderer, PaylineListItemRenderer>();
    k.mediators.map<view::SlotsPaytableView, SlotsPaytableViewMediator>();
    k.mediators.map<view::SlotsTemplatePaytableView, mediator::SlotsTemplatePaytableViewMediator>();
}
