#include "slots/family/FamilyPaytable.h"
#include "base/Text.h"
#include "reels/ReelEngine.h"
#include "slots/SlotsPaytableView.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include <set>

using dataModel::spec::SlotMachineSpec;
using util::LocUtil;
using view::FamilyPaytableView;

namespace {

std::string grouped(double amount)
{
    return LocUtil::numberToCurrency(amount, false, false);
}

// Fills the places that the layout of the dialog leaves for pays and symbols.
class Pages {
public:
    explicit Pages(const FamilyPaytableView& view)
        : machine(view.slotMachineSpec())
        , _view(view)
    {
        for (const auto& entry : machine.paytable) {
            for (const std::string& symbol :
                entry->when && !entry->pay.empty() ? entry->when->symbols : std::vector<std::string>())
                _pays[symbol] = entry->pay;
        }
    }
    using Text = std::string (*)(double);
    void addPayout(const char* group, const std::string& symbol, int start, size_t skip = 0, Text text = numberText) const
    {
        const auto pays = _pays.find(symbol);
        for (size_t i = skip; pays != _pays.end() && i < pays->second.size(); ++i)
            view::write(_view.getLabelFromGroup(group, start + int(i), true), text(pays->second[i]));
    }
    void addSymbol(const char* group, int place, const std::string& symbol, double scale = 1) const
    {
        auto* container = _view.getFromGroup<display::Container>(group, place, true);
        if (!container)
            container = dynamic_cast<display::Container*>(_view.layout().getControlById(group, true));
        const Ref<util::BaseSymbol> shown = _view.reelEngine().makeSymbolDisplayObject(symbol);
        if (!container || !shown)
            return;
        shown->setPivotX(0);
        shown->setPivotY(0);
        shown->setScaleX(scale);
        shown->setScaleY(scale);
        container->addChild(shown);
    }
    // id: of one label or of a group
    void write(const std::string& id, double amount, Text text = numberText, bool dontWarn = false) const
    {
        const int labels = _view.getControlGroupLength(id);
        for (int i = 0; i < labels; ++i)
            view::write(_view.getLabelFromGroup(id, i), text(amount));
        if (labels == 0)
            view::write(_view.getLabel(id, dontWarn), text(amount));
    }
    const SlotMachineSpec& machine;

private:
    const FamilyPaytableView& _view;
    std::map<std::string, std::vector<double>> _pays; // by symbol, the highest pay first
};

constexpr const char* cards[] = {"Ace", "King", "Queen", "Jack", "Ten", "Nine"};

void fillPictureHouse(const Pages& pages)
{
    int figure = 0, card = 0;
    for (const char* name : {"Major2a", "Major4a", "Major1a", "Major3a"})
        pages.addPayout("4PayoutLabel", name, 4 * figure++, 0, grouped);
    for (const char* name : cards)
        pages.addPayout("3PayoutLabel", name, 3 * card++, 0, grouped);
}

// Symbols that count together share one label. Three lamps ("Wild2X") double their own pay three times. They have two pays, the
// larger one for free spins.
void fillOldBrass(const Pages& pages)
{
    constexpr double doubled = 2 * 2 * 2;
    std::set<double> lamps;
    for (const auto& entry : pages.machine.paytable) {
        if (!entry->when)
            continue;
        std::string name;
        for (const std::string& symbol : entry->when->symbols)
            name += symbol;
        const bool isLamp = name == "Wild2X" && !entry->pay.empty();
        if (isLamp)
            lamps.insert(std::trunc(entry->pay[0] * doubled));
        const auto money = !entry->pay.empty() ? std::vector{entry->pay[0]}
            : !entry->payouts.empty()          ? entry->payouts[0]->getMoneyPayouts()
                                               : std::vector<double>();
        if (!money.empty())
            pages.write(name + "Value", money.back(), numberText, /*dontWarn=*/isLamp);
    }
    if (!lamps.empty())
        pages.write("Wild2XSmallValue", *lamps.begin());
    if (lamps.size() > 1)
        pages.write("Wild2XLargeValue", *std::next(lamps.begin()), grouped);
}

void fillBunBoat(const Pages& pages)
{
    for (const auto& entry : pages.machine.paytable) {
        for (const std::string& symbol : entry->when && !entry->pay.empty() ? entry->when->symbols : std::vector<std::string>())
            pages.write(lowerCase(symbol) + "Value", entry->pay[0]);
    }
}

void fillLampmothMeadow(const Pages& pages)
{
    int row = 0;
    for (const char* name :
        {"Butterfly1", "Butterfly2", "Butterfly3", "Caterpillar", "Ace", "King", "Queen", "Jack", "Ten", "Nine"}) {
        pages.addSymbol("symbolContainer", row, name);
        pages.addPayout("matchPayoutLabel", name, 3 * row++);
    }
}

void fillSleepwalkers(const Pages& pages)
{
    pages.addSymbol("zombieWildMatch", 0, "Zombie");
    pages.addSymbol("freeSpinMatch", 0, "Freespin");
    pages.addSymbol("bonusMatch", 0, "ZombieEscapeBonus");
    pages.addSymbol("zombieWildPayoutFrameSymbolContainer", 0, "Zombie");
    pages.addPayout("matchPayoutLabel", "Zombie", 0, /*skip=*/1); // the layout itself contains the pay for five of them
    int row = 1, figure = 0, card = 0;
    for (const char* name : {"Scientist", "General", "MP", "Nurse"}) {
        pages.addSymbol("characterPayoutFrameSymbolContainer", figure++, name);
        pages.addPayout("matchPayoutLabel", name, 3 * row++);
    }
    for (const char* name : cards) {
        pages.addSymbol("aussiePayoutFrameSymbolContainer", card++, name);
        pages.addPayout("matchPayoutLabel", name, 3 * row++);
    }
}

struct Theme {
    const char *name, *viewName, *layout;
    std::vector<const char*> atlases;
    void (*fill)(const Pages&);
    bool tellsJackpot = false;
};

const Theme* themeOf(const SlotMachineSpec& machine)
{
    static const Theme themes[] = {
        {"VarodoriRadidiv", "VarodoriRadidivPaytableView", "varodoriRadidiv", {"UI", "Help", "Symbols", "AnimSymbols2"},
            fillPictureHouse, true},
        {"DuzeruVevive", "DuzeruVevivePaytableView", "duzeruVevive", {"Paytable", "Help", "UI"}, fillOldBrass},
        {"ZodizuVadodurezaduZizera", "VirozoZerevuzirerEroduzPaytableView", "zodizuVadodurezaduZizera", {"UI", "Help", "Symbols"},
            fillBunBoat},
        {"RazeRirezavor", "RazeRirezavorPaytableView", "razeRirezavor", {"Background", "UI", "Symbols", "AnimSymbols"},
            fillLampmothMeadow},
        {"ZoruvuVodaruvo", "ZoruvuVodaruvoPaytableView", "zoruvuVodaruvo", {"UI", "Symbols", "AnimSymbols"}, fillSleepwalkers,
            true},
    };
    const auto* found = std::ranges::find(themes, machine.theme(), &Theme::name);
    return found == std::end(themes) ? nullptr : found;
}

}

namespace view {

bool FamilyPaytableView::isThereFor(const Machine& machine)
{
    return themeOf(machine);
}

FamilyPaytableView::FamilyPaytableView(const Machine& machine, util::ReelEngine& reels)
    : BaseDialog2View(
        "slots/" + machine.theme() + "/" + (themeOf(machine) ? themeOf(machine)->layout : "") + "PaytableViewLayout.json")
    , _machine(&machine)
    , _reels(&reels)
{
    _waitsForPictures = true;
    setContextValues(machine.plainFields());
    setContextText("theme", machine.theme());
}

std::string FamilyPaytableView::viewName() const
{
    return themeOf(*_machine)->viewName;
}

void FamilyPaytableView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string& theme = _machine->theme();
    for (const char* name : themeOf(*_machine)->atlases)
        bundle.addTextureAtlas(name, "images2/SlotThemes/" + theme + "/Slots_" + theme + "_" + name + ".jxr");
}

}

namespace mediator {

void FamilyPaytableViewMediator::registerListeners()
{
    addButtonListeners("exitButton", [this] { view().removeFromParent(true); });
    addButtonListeners("leftArrowButton", [this] { turnPage(-1); });
    addButtonListeners("rightArrowButton", [this] { turnPage(1); });
}

void FamilyPaytableViewMediator::layoutComplete()
{
    turnPage(0);
    const Theme& theme = *themeOf(view().slotMachineSpec());
    theme.fill(Pages(view()));
    const auto* scatters = view().slotMachineSpec().getPaytableEntryByMatch<dataModel::slots::match::ScatterMatch>();
    if (scatters)
        writeIfThere("scatterPays", view::totalBetsOf(*scatters));
    addPaylines();
    if (theme.tellsJackpot && view().slotMachineSpec().hasJackpot())
        updateJackpotList();
}

void FamilyPaytableViewMediator::turnPage(int by)
{
    const int pages = getControlGroupLength("page");
    if (pages == 0)
        return;
    getControlFromGroup("page", _page)->setVisible(false);
    _page = (_page + by + pages) % pages;
    getControlFromGroup("page", _page)->setVisible(true);
}

// Each payline has its own small window, and the cells of all windows are one group. At machines where each cell is a reel of its
// own, a payline has a 0 for each of its cells.
void FamilyPaytableViewMediator::addPaylines()
{
    const SlotMachineSpec& machine = view().slotMachineSpec();
    const bool isGrid = view().reelEngine().isGrid();
    int first = 0, number = 0;
    for (const auto& line : machine.paylines()) {
        const int reels = int(line.size());
        for (int reel = 0; reel < reels; ++reel) {
            const int row = line[size_t(reel)];
            auto* cell = row < 0 ? nullptr : getControlFromGroup("paylineSymbol", first + row * reels + reel, true);
            if (cell)
                cell->setVisible(true);
        }
        first += isGrid ? reels : reels * machine.windowHeight;
        if (auto* label = getLocLabelFromGroup("paylineLabel", number++, true))
            label->setData({number});
    }
}

void FamilyPaytableViewMediator::updateJackpotList()
{
    const SlotMachineSpec& machine = view().slotMachineSpec();
    const view::JackpotRule jackpot = view::jackpotRuleOf(machine);
    constexpr double small = 0.4;
    Pages(view()).addSymbol("jackpotImage", 0, jackpot.symbol, small);
    setContextText("qualifyingBet", grouped(machine.progressiveMinimumBet));
    setContextText("winningSymbolCount", std::to_string(jackpot.count) + " x");
}

}
