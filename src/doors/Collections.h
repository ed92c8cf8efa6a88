#pragma once
#include "base/Geometry.h"
#include "base/Object.h"
#include "display/Forward.h"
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
    virtual ~ICollectionTray() = default;
    virtual void initCollectionSpec(int32_t specId) = 0;
    // The piece flies into the tray from this point of the stage.
    virtual void initAndPlay(int32_t collectible, int32_t collectionSpecId, Point from) = 0;
};

// Lets other features recognise an open collection dialog.
class ICollectionDialog {
public:
    virtual ~ICollectionDialog() = default;
    virtual int32_t specId() const = 0; // of the collection
};

}
