#pragma once
#include "poker/table/PokerTablePart.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"

namespace mediator {

// Shows players and their pictures at their seats.
class PokerSeats : public PokerTablePart {
public:
    explicit PokerSeats(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    void addSeat(const Player&);
    void removeSeat(int32_t seat, bool isLocal = false);
    void removeAllSeats();

private:
    using Texture = resources::resourceTypes::TextureResource;
    struct Picture {
        std::string url;
        resources::ResourceRef<Texture> resource; // held while the player sits there
    };
    void setSeatProfilePic(int32_t seat, std::string url);

    std::map<int32_t, Picture> _pictures; // by seat
    Inject<resources::ResourceManager> _resources;
};

}
