#include "poker/controls/SitButtons.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerTableModel.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

bool SitButtons::isFree(int seat) const
{
    const auto& spec = *_view.table.tableSpec;
    const auto* own = _model->getPlayer(_player->playerId);
    const bool isSeated = own && own->seatNumber != -1;
    const bool isKnown = _model->id > 0; // before the first answer all chairs would look free
    const bool hasAsked
        = _view.table.getContextValue("playerStatus") == "awaited"; // the server was asked for a seat, but hasn't answered yet
    return isKnown && !hasAsked && !spec.tournament && !isSeated && seat <= spec.maxPlayers && !_model->getPlayerAtSeat(seat);
}

void SitButtons::update()
{
    constexpr double cameraTime = 1.1; // seconds until the camera stands still
    auto* parent = _view.getControl<display::Container>("sitButtons");
    for (int seat = 1; parent && seat < int(_buttons.size()); ++seat) {
        auto& shown = _buttons[size_t(seat)];
        if (isFree(seat) == bool(shown))
            continue;
        if (shown) {
            shown->removeFromParent(true);
            shown = nullptr;
            continue;
        }
        shown = _view.instantiateStyle("sitButton", parent, false);
        auto* whole = dynamic_cast<display::Container*>(shown.get());
        listen(whole ? view::BaseView::findChildByNameR("button", *whole) : nullptr, display::EventType::Triggered,
            [this, seat] { _view.table.talk.sitButtonSignal.dispatch(seat); });
    }
    place();
    _placing = every(0, &SitButtons::place);
    _placed = later(cameraTime, [this] { _placing.cancel(); });
}

void SitButtons::place()
{
    const std::string group = "sitButtonPlaceholders" + std::to_string(_view.table.tableSpec->numSeats);
    for (int seat = 1; seat < int(_buttons.size()); ++seat) {
        display::DisplayObject* button = _buttons[size_t(seat)].get();
        const auto* place = button ? _view.table.getPlaceholder(group, seat) : nullptr;
        if (!place || !button->parent())
            continue;
        const Point point = button->parent()->fromStage(place->toStage({}));
        button->setX(point.x);
        button->setY(point.y);
    }
}

}
