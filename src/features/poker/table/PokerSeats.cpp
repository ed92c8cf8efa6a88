#include "poker/table/PokerSeats.h"
#include "poker/table/SeatView.h"

namespace mediator {

void PokerSeats::addSeat(const Player& player)
{
    const int32_t seat = player.seatNumber;
    if (seat < 1 || seat > view::PokerTableView::MAX_SEATS)
        return _console->logError("[POKER] There is no seat " + std::to_string(seat));
    _console->logDebug("[POKER] addSeat() " + std::to_string(seat) + ":" + player.firstName());
    if (!view().hasSeatView(seat))
        view().addSeatView(seat);
    view().setSeatName(seat, player.firstName());
    view().setSeatBalance(seat, player.balance(), isOwn(seat));
    setSeatProfilePic(seat, player.imageUrl);
}

// Shows a generic picture until the player's own is loaded, or if there is none.
void PokerSeats::setSeatProfilePic(int32_t seat, std::string url)
{
    if (url.starts_with("http:"))
        url.insert(4, "s");
    Picture& picture = _pictures[seat];
    if (url == picture.url && picture.resource && picture.resource->isLoaded() && !picture.resource->didFail())
        return view().setSeatProfilePic(seat, picture.resource->texture());
    picture.url = url;
    view().setSeatProfilePic(seat, view().layout().getTexture("Common/GenericProfile"));
    picture.resource = {};
    if (url.find_first_not_of(' ') == url.npos)
        return;
    const bool isAsset = url.find("://") == url.npos;
    picture.resource = _resources->loadResource<Texture>(
        url, {.priority = net::Priority::Low, .decorate = isAsset}, bind([this, seat](Texture& loaded) {
            if (!loaded.didFail()) // otherwise it is an empty picture
                view().setSeatProfilePic(seat, loaded.texture());
        }));
}

void PokerSeats::removeSeat(int32_t seat, bool isLocal)
{
    if (view().hasSeatView(seat))
        view().hideSeatCards(seat);
    _model->removeSeat(seat);
    view().removeSeatView(seat, isLocal || seat == _player->seatNumber());
    _pictures.erase(seat);
}

void PokerSeats::removeAllSeats()
{
    for (int32_t seat = 1; seat <= view::PokerTableView::MAX_SEATS; ++seat) {
        if (view().hasSeatView(seat))
            removeSeat(seat);
    }
}

}
