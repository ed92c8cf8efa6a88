#pragma once
#include "base/Callback.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace dataModel {
struct PlayerIdentity;
}
namespace dataModel::social {
class SendGiftData;
struct GiftOffer;
}

namespace signals {

struct OpenDirectMessageDialogSignal : Signal<const dataModel::PlayerIdentity&> { }; // opens a message to this player
// Opens the choice of a gift (drink or chips, with a message) for this player.
struct ChooseGiftSignal : Signal<const dataModel::PlayerIdentity&> { };

}

namespace view {

using MakeGiftView = std::function<Ref<display::DisplayObject>(
    const dataModel::social::SendGiftData&, const dataModel::PlayerIdentity& recipient)>; // "CustomBuyDialogView"
// The same dialog, but it calls `send` instead of sending the gift itself.
using MakeGiftDialogView = std::function<Ref<display::DisplayObject>(const dataModel::social::SendGiftData&,
    const dataModel::PlayerIdentity& recipient, Callback<const dataModel::social::SendGiftData&> send)>;
using MakeGiftOfferView
    = std::function<Ref<display::DisplayObject>(const dataModel::social::GiftOffer&)>; // "GiftOfferDialogView"
using MakeFreeChipsView = std::function<Ref<display::DisplayObject>(double chips)>; // "CollectFreeChipsCompleteView"
using MakeGiftShopView
    = std::function<Ref<display::DisplayObject>(const dataModel::PlayerIdentity& recipient)>; // "GiftShopDialogView"

// The page of the shop that sells gifts for other players.
class IGiftShelf {
public:
    virtual ~IGiftShelf() = default;
    virtual void offerTo(const dataModel::PlayerIdentity&) = 0;
};

}
