#include "poker/table/PokerPots.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "base/Text.h"
#include "display/Image.h"
#include "games/Chips.h"
#include "poker/table/SeatView.h"
#include "ui/controls/LocLabel.h"

namespace view {

using display::Container;
using display::DisplayObject;

namespace {

constexpr double CHIP_DENOMINATIONS[]
    = {1, 5, 25, 100, 500, 1000, 5000, 25000, 100000, 500000, 1000000, 5000000, 25000000, 100000000};
constexpr int64_t mostFloats = 20; // chips per stack; the label always shows the full amount

DisplayObject* partOf(Container& parent, std::string_view name)
{
    return BaseView::findChildByNameR(name, parent);
}

void fitPlate(DisplayObject* plate, const kit::Label& label)
{
    constexpr double margin = 55, ofLetter = 10;
    if (!plate)
        return;
    plate->setWidth(margin + ofLetter * double(utf16Length(label.text())));
    animations::AnimationUtil::setPivotPoint(*plate, 0.5, 0);
    plate->setX(margin);
}

}

// Each chip gets a small random offset.
void PokerPots::buildChipStack(double amount, Container* parent, const DisplayObject* marker)
{
    if (!parent)
        return;
    parent->removeChildren();
    if (marker) {
        parent->setX(marker->x());
        parent->setY(marker->y());
    }
    auto* row = dynamic_cast<ui::controls::LayoutGroup*>(_table.instantiateStyle("chipStackRowStyle", parent).get());
    if (!row)
        return;
    row->setAlpha(1); // it may have been faded out after an earlier payout
    double widest = 0;
    const auto kinds = games::chipsFor(amount, CHIP_DENOMINATIONS);
    for (const games::ChipsOf& kind : kinds) {
        auto* stack = dynamic_cast<Container*>(_table.instantiateStyle("chipStackStyle", row).get());
        const Ref<display::Texture> texture = _table.layout().getTexture("Chips/Chip_" + numberText(kind.value));
        for (int64_t i = 0; stack && i < std::min(kind.count, mostFloats); ++i) {
            auto* chip = dynamic_cast<Container*>(_table.instantiateStyle("chipStyle", stack).get());
            auto* image = chip ? dynamic_cast<display::Image*>(partOf(*chip, "chipImage")) : nullptr;
            if (!image)
                continue;
            image->setTexture(texture);
            const double room = std::abs(chip->width() - image->width());
            chip->setX(room - random().uniform() * 2 * room);
            widest = std::max(widest, image->width());
        }
    }
    parent->setWidth(double(kinds.size()) * (std::trunc(widest) + row->gap()));
    animations::AnimationUtil::setPivotPoint(*parent, 0.5, 0);
}

// Bets

void PokerPots::setBet(int seat, double bet)
{
    SeatView* view = _table.seatView(seat);
    if (!view)
        return;
    view->setBet(bet);
    buildChipStack(bet, view->betChips(), view->betChipsMarker());
    _bets[seat] = bet;
    showFirstPot();
}

void PokerPots::clearBets()
{
    for (int seat = 1; seat <= PokerTableView::MAX_SEATS; ++seat)
        setBet(seat, 0);
}

void PokerPots::showFirstPot()
{
    double sum = 0;
    for (const auto& [seat, bet] : _bets)
        sum += bet;
    auto* pot = _table.getControl("preFlopPot", true);
    if (!pot)
        return;
    pot->setVisible(sum > 0 && _table.boardCards().empty());
    auto* label = _table.getLocLabel("preFlopPotValue", true);
    if (!pot->visible() || !label)
        return;
    label->setData({sum});
    fitPlate(_table.getControl("preFlopPotInset", true), *label);
}

void PokerPots::collect(int pot, double total, Callback<> collected)
{
    constexpr double seconds = 1;
    update(pot, total);
    _table.playAnimation("collectBets");
    for (int seat = 1; seat <= PokerTableView::MAX_SEATS; ++seat) {
        if (SeatView* view = _table.seatView(seat))
            view->collectBets(chipsAt(pot), seconds);
    }
    _table.clock().after(seconds, std::move(collected));
}

// Pots

Container* PokerPots::pots() const
{
    return _table.getControl<Container>("pots", true);
}

int PokerPots::count() const
{
    const Container* pots = this->pots();
    return pots ? pots->numChildren() : 0;
}

DisplayObject* PokerPots::potAt(int number) const
{
    return number >= 0 && number < count() ? pots()->childAt(number) : nullptr;
}

DisplayObject* PokerPots::chipsAt(int number) const
{
    DisplayObject* pot = potAt(number);
    auto* parts = dynamic_cast<Container*>(pot); // a layout may also have a mere picture
    DisplayObject* chips = parts ? partOf(*parts, "chips") : nullptr;
    return chips ? chips : pot;
}

void PokerPots::update(int number, double total)
{
    Container* pots = this->pots();
    if (!pots || number < 0 || number >= PokerTableView::MAX_SEATS)
        return;
    _table.setShownIfThere("preFlopPot", false);
    _table.setShownIfThere("potParent", true);
    Ref<DisplayObject> shown = potAt(number);
    if (!shown) {
        shown = _table.instantiateStyle("pot", pots);
        pots->setChildIndex(*shown, number);
        shown->setVisible(true); // it may have been paid in an earlier hand
        if (auto* row = dynamic_cast<kit::Control*>(pots)) { // keep the row centred
            row->invalidate();
            row->validate();
            animations::AnimationUtil::setPivotPoint(*row, 0.5, 0);
        }
    }
    auto* pot = dynamic_cast<Container*>(shown.get());
    if (!pot)
        return;
    buildChipStack(total, dynamic_cast<Container*>(partOf(*pot, "chips")), nullptr);
    if (auto* label = dynamic_cast<kit::Label*>(partOf(*pot, "value"))) {
        label->setPlainText(tableAmount(total));
        fitPlate(partOf(*pot, "potInsetDisplay"), *label);
    }
}

void PokerPots::pay(int number, const Dictionary<int32_t, double>& payouts)
{
    DisplayObject* pot = potAt(number);
    if (!pot || !pot->visible())
        return;
    for (const auto& [seat, chips] : payouts) {
        SeatView* winner = _table.seatView(seat);
        if (!winner || chips <= 0)
            continue;
        winner->setBet(chips);
        buildChipStack(chips, winner->betChips(), winner->betChipsMarker());
        winner->takeFrom(*chipsAt(number));
    }
    _table.playAnimation("payPot");
    pot->setVisible(false);
}

void PokerPots::clear()
{
    if (Container* pots = this->pots())
        pots->removeChildren();
    _table.setShownIfThere("potParent", false);
}

}
