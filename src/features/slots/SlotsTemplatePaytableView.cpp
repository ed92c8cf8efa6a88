#include "slots/SlotsTemplatePaytableView.h"
#include "core/GraphicsUtil.h"
#include "core/StringUtil.h"
#include "slots/SlotsPaytableView.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace view {

using dataModel::spec::PaytableEntry;
using dataModel::spec::SlotMachineSpec;
using util::LocUtil;

namespace {

std::vector<double> paysOf(const PaytableEntry& entry)
{
    if (!entry.pay.empty())
        return entry.pay;
    std::vector<double> pays;
    for (const auto& payout : entry.payouts) {
        const std::vector<double> money = payout->getMoneyPayouts();
        pays.insert(pays.end(), money.begin(), money.end());
    }
    return pays;
}

// A symbol with a line multiplier multiplies the pay once for each time that it is on the line.
std::vector<double> multiplied(const std::vector<double>& pays, const PaytableEntry& entry, const SlotMachineSpec& machine)
{
    const auto* symbol = entry.when->symbols.size() == 1 ? machine.getSymbolByName(entry.when->symbols[0]) : nullptr;
    if (!symbol || symbol->lineMultiplier <= 1)
        return pays;
    std::vector<double> all;
    for (int32_t count : entry.when->counts) {
        for (double pay : pays)
            all.push_back(pay * toInt32(std::pow(symbol->lineMultiplier, count)));
    }
    return all;
}

}

SlotsTemplatePaytableView::SlotsTemplatePaytableView(const SlotMachineSpec& machine)
    : BaseDialog2View(machine.paytableViewLayout())
    , _machine(&machine)
{
    setContextText("theme", machine.theme());
    setPays();
}

void SlotsTemplatePaytableView::setPays()
{
    std::map<std::string, int> numPays; // by symbol, over all entries that contain it
    for (const auto& entry : _machine->paytable) {
        if (!entry->when || entry->when->symbols.empty())
            continue;
        const auto& rule = *entry->when;
        if (entry->hasProgressivePayout()) {
            _progressiveSymbol = rule.symbols[0];
            _progressiveSymbolCount = rule.counts.empty() ? 0 : rule.counts.back();
        }
        if (entry->contains<dataModel::slots::FreeSpinPayout>())
            setContextText("freeSpinPays", totalBetsOf(*entry));
        std::vector<std::string> names = rule.symbols;
        if (rule.anyOf || rule.distinct)
            names = {util::StringUtil::join(names, "")};
        for (double pay : multiplied(paysOf(*entry), *entry, *_machine)) {
            for (const std::string& name : names)
                setContextValue(name + "_payout" + std::to_string(numPays[name]++), pay);
        }
    }
    if (_machine->hasJackpot())
        setJackpot();
}

void SlotsTemplatePaytableView::setJackpot()
{
    const auto* lineBets = _machine->validLineBetsByLevel.find(0);
    const double lowest = lineBets && !lineBets->empty() ? double(lineBets->front()) * double(_machine->paylines().size()) : 0;
    const double qualifying = std::max(std::trunc(_machine->progressiveMinimumBet), lowest);
    setContextText("qualifyingBet", LocUtil::numberToCurrency(qualifying, false, false));
    setContextText("winningSymbolCount", std::to_string(_progressiveSymbolCount) + " x");
}

}

namespace mediator {

using display::Bitmap;

void SlotsTemplatePaytableViewMediator::registerListeners()
{
    addButtonListeners("exitButton", &SlotsTemplatePaytableViewMediator::onCloseClick);
    addButtonListeners("leftArrowButton", [this] { turnPage(-1); });
    addButtonListeners("rightArrowButton", [this] { turnPage(1); });
}

void SlotsTemplatePaytableViewMediator::layoutComplete()
{
    if (const std::string& symbol = view().progressiveSymbol(); view().slotMachineSpec().hasJackpot() && !symbol.empty())
        layout().skinControl("jackpotSymbolImage", "Symbols/" + symbol);
    setShown(getControlFromGroup("page", 0, true), true);
    constexpr double untilPaylines = 0.1;
    later(untilPaylines, &SlotsTemplatePaytableViewMediator::drawPaylines);
}

void SlotsTemplatePaytableViewMediator::turnPage(int by)
{
    playSound("UI_Global_Slots_PageChange");
    const int count = getControlGroupLength("page");
    if (count == 0)
        return;
    getControlFromGroup("page", _page)->setVisible(false);
    _page = (_page + by + count) % count;
    getControlFromGroup("page", _page)->setVisible(true);
}

// Draws all paylines into one picture, each as a small grid of squares. A few lines get larger ones.
void SlotsTemplatePaytableViewMediator::drawPaylines()
{
    constexpr int pitch = 15, square = 10;
    constexpr size_t few = 20;
    constexpr size_t gridWidth = 3;
    const auto& machine = view().slotMachineSpec();
    const auto& lines = machine.paylines();
    auto* image = getZAZImage("payLinesImage", true);
    if (!image || lines.empty() || lines[0].empty())
        return;
    const int perRow = lines.size() <= few ? 5 : 10,
              maxRows = lines.size() <= few ? (int(lines.size()) + perRow - 1) / perRow : 5;
    // At machines where each cell is a reel of its own, a payline has a 0 for each of its cells.
    const bool isGrid = machine.windowHeight == 1 && lines[0].size() > gridWidth;
    const int columns = int(isGrid ? gridWidth : lines[0].size());
    const int rows = isGrid ? int(lines[0].size()) / columns : machine.windowHeight;
    const int width = pitch * (columns + 1), height = pitch * (rows + 1);
    auto colorOf = [this](const char* theme, const char* sample, Color otherwise) {
        const auto* quad = getControl<display::Quad>(sample, true);
        return Color(layout().getColor(theme, (quad ? quad->color() : otherwise).rgb));
    };
    const Color pay = colorOf("Paytable/PayColor", "paylineSymbol", 0xFFFFFF);
    const Color grid = colorOf("Paytable/PayGridColor", "paylineBackground", 0x000000);
    try {
        Bitmap picture(perRow * width - square, maxRows * height - square);
        for (int i = 0; i < std::min(int(lines.size()), perRow * maxRows); ++i) {
            const auto& line = lines[size_t(i)];
            for (int column = 0; column < columns; ++column) {
                for (int row = 0; row < rows; ++row) {
                    const bool isOnLine = isGrid ? line[size_t(row * columns + column)] == 0 : line[size_t(column)] == row;
                    picture.fill(Rect(i % perRow * width + column * pitch, i / perRow * height + row * pitch, square, square),
                        isOnLine ? pay : grid);
                }
            }
        }
        image->setTexture(display::Texture::fromBitmap(picture, {.keepBitmap = true}));
    } catch (const display::GpuError& error) {
        util::GraphicsUtil::lowMemoryCheck(error);
    }
}

}
