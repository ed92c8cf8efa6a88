#pragma once
#include "base/Object.h"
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

struct OpenDirectMessageDialogSignal : Signal<const dataModel::PlayerIdentity&> { }; // to that player

}

namespace view {

using MakeGiftView = std::function<Ref<display::DisplayObject>(
    const dataModel::social::SendGiftData&, const dataModel::PlayerIdentity& recipient)>; // "CustomBuyDialogView"
using MakeGiftOfferView
    = std::function<Ref<display::DisplayObject>(const dataModel::social::GiftOffer&)>; // "GiftOfferDialogView"
using MakeFreeChipsView = std::function<Ref<display::DisplayObject>(double chips)>; // "CollectFreeChipsCompleteView"

}
