#pragma once
#include "base/Geometry.h"
#include "base/Object.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace service {

// Claims the reward of a complete collection. The server answers with the event "ObtainedCollectible".
class ICollectionsAwardService {
public:
    virtual ~ICollectionsAwardService() = default;
    virtual void collectibleOnCollection(int32_t collectionId) = 0;
};

}

namespace view {

using MakeCollectionsView = std::function<Ref<display::DisplayObject>(
    int32_t specId)>; // "CollectionMainDialogView" (all collections), "CollectionDialogView" (this one)
using MakeCollectionView
    = std::function<Ref<display::DisplayObject>(int32_t specId, const std::string& signedData)>; // "CollectionCompleteDialogView"
using MakeChestView = std::function<Ref<display::DisplayObject>(const std::string& suit)>; // "MysteryChestDialogView"

// The control "collectionTray" of a lobby.
class ICollectionTray {
public:
    enum State { Closed, Opening, Open, Closing };
    virtual ~ICollectionTray() = default;
    virtual void initCollectionSpec(int32_t specId) = 0;
    // The piece flies into the tray from this point of the stage.
    virtual void initAndPlay(int32_t collectible, int32_t collectionSpecId, Point from) = 0;
    virtual void sparkleCollectible(int32_t collectible) = 0; // a second later
    virtual void toggleTray() = 0; // not while a piece flies
    virtual void closeTray() = 0;
    virtual State dialogState() const = 0;
    BaseSignal popCollectionItemSignal{"CollectionTrayView_popCollectionItem"}; // a piece begins to fly
    BaseSignal animationOutCompleteSignal{"CollectionTrayView_animationOutComplete"}; // the tray is closed
};

// Lets other features recognise an open collection dialog.
class ICollectionDialog {
public:
    virtual ~ICollectionDialog() = default;
    virtual int32_t specId() const = 0; // of the collection; 0 while the dialog loads: it would miss the news of a complete one
};

}
