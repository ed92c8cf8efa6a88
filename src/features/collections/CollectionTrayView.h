#pragma once
#include "collections/Collected.h"
#include "doors/Collections.h"
#include "view/BaseView.h"
#include <deque>

namespace model {
class ZAZSlotsPlayerModel;
}
namespace ui::controls {
class CollectibleButton;
}

namespace view {

class BaseHelpView;
class PopupManager;
class ViewLayerManager;

// A drawer at the edge of a lobby, with the pieces of one collection.
class CollectionTrayView : public BaseView, public ICollectionTray {
public:
    CollectionTrayView();
    void initCollectionSpec(int32_t specId) override;
    void initAndPlay(int32_t collectible, int32_t collectionSpecId, Point from) override;
    void sparkleCollectible(int32_t collectible) override;
    void toggleTray() override;
    void closeTray() override;
    State dialogState() const override { return _state; }
    static void describe(Describe<CollectionTrayView>&);

private:
    struct Flight {
        int32_t collectible;
        Point from;
    };
    void layoutComplete() override;
    void fill();
    void refresh();

    void openTray();
    void move(const char* animation, State on, State then, Callback<> done = {});

    void next(); // starts the next flight
    void fly();
    void landed();
    ui::controls::CollectibleButton* placeOf(int32_t collectible) const;
    void explain();
    void onDispose() override;

    int32_t _specId = 0; // the collection that a tap opens
    Ref<const model::Collected::Spec> _set; // the collection that is shown
    State _state = Closed;
    Ref<Animation> _moving;
    std::deque<Flight> _flights; // the first is on its way
    bool _isFlying = false, _isExplaining = false;
    Weak<BaseHelpView> _help; // above all layers of the map, so not within this view

    Inject<model::Collected> _collected;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _owner;
    Inject<PopupManager> _popups;
    Inject<ViewLayerManager> _layers;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<BaseSignal> _obtained{"ObtainedCollectible"}, _popupClosed{"PopupClosedSignal"};
};

}
