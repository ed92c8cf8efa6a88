#include "blackjack/TableView.h"
#include "server/LoginModel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/showTimeLeft.h"

namespace view {

namespace {

constexpr int playerSeats = 5;
constexpr double emptySeatAlpha = 0.6;
constexpr double roundPart = 0.92; // of pictures that the layout hasn't made round

std::string seatArea(int seat)
{
    return "seatArea" + std::to_string(seat);
}

}

TableView::TableView(const dataModel::spec::TableSpec& spec, bool highVisDeck)
    : BaseView("tableViewLayout.json")
    , hasHighVisDeck(highVisDeck || model::LoginModel::isPhone())
    , _spec(&spec)
{
    trackProgress = trackLoaderProgress = true;
    _showActivity = false;
    setContextText("theme", spec.theme());
    _viewContext.set("numSeats", spec.numSeats); // the layout puts the only player higher, clear of the lesson's arrows
    setContextText(
        "deckAtlasUrl", hasHighVisDeck ? "images2/HighVisDeck.jxr" : "images2/Blackjack/" + spec.theme() + "/Deck.jxr");
}

void TableView::layoutComplete()
{
    for (int seat = 0; seat < getControlGroupLength("playerImage"); ++seat) {
        auto* picture = getFromGroup<ui::controls::ProfilePic>("playerImage", seat);
        if (picture && !picture->circularMask)
            ui::controls::roundOff(*picture, roundPart);
    }
    for (int i = 0; i < getControlGroupLength("changeSeatButton"); ++i) {
        const auto* button = getButtonFromGroup("changeSeatButton", i);
        if (button && button->skin(kit::ButtonSkin::Default))
            button->skin(kit::ButtonSkin::Default)->setAlpha(emptySeatAlpha);
    }
    if (_spec->numSeats != 1)
        return;
    auto *first = getControl(seatArea(1)), *middle = getControl(seatArea(3));
    if (first && middle) {
        first->setX(middle->x());
        first->setY(middle->y());
    }
    for (int seat = 2; seat <= playerSeats; ++seat)
        setShown(seatArea(seat), false);
}

void TableView::setTournamentTime(double milliseconds)
{
    if (auto* clock = getControl<ui::controls::OdometerLabel>("tournamentTimer", true))
        ui::controls::showTimeLeft(*clock, milliseconds);
}

}
