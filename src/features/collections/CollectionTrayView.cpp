#include "collections/CollectionTrayView.h"
#include "collections/CollectibleButton.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "sounds/ISoundManager.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace view {

using ui::controls::CollectibleButton;

CollectionTrayView::CollectionTrayView()
    : BaseView("collectionTrayViewLayout.json")
{
    _showActivity = false;
}

void CollectionTrayView::layoutComplete()
{
    whenTouched(getControl("hitarea"), bind([this] {
        if (_specId)
            _popups->open<MakeCollectionsView>("CollectionDialogView", {.queueable = false}, _specId);
    }));
    listen(getControl("thumbTab"), display::EventType::Touch, &CollectionTrayView::refresh); // pieces may have been bought
    whenTouched(getControl("thumbTab"), bind(&CollectionTrayView::toggleTray));
    listen(getButton("closeButton", true), display::EventType::Triggered, [this] { removeFromParent(true); });
    listen(*_obtained, &CollectionTrayView::sparkleCollectible);
    fill();
    if (!_flights.empty())
        next();
}

// The pieces. The first collection that is set stays.

void CollectionTrayView::initCollectionSpec(int32_t specId)
{
    _specId = specId;
    if (isLoaded())
        fill();
}

void CollectionTrayView::fill()
{
    if (_set || !(_set = _specs->getSpec<model::Collected::Spec>(_specId)))
        return;
    writeIfThere("collectionTitle", _set->title());
    std::string logo = _set->logo();
    if (logo.empty() && !_set->iconImage.empty())
        logo = "images2/Collections/" + _set->iconImage;
    if (auto* picture = getZAZImage("collectionMainImage", true); picture && !logo.empty())
        picture->setImageUrl(logo, bind([picture] { picture->setVisible(true); }));
    refresh();
}

void CollectionTrayView::refresh()
{
    if (!_set)
        return;
    CollectibleButton::fill(*this, _collected->getCollectiblesForCollectionSet(_set->id));
    setContextText("count", _collected->progress(*_set));
}

CollectibleButton* CollectionTrayView::placeOf(int32_t collectible) const
{
    for (int i = 0; i < getControlGroupLength("collectibleButton"); ++i) {
        auto* place = getFromGroup<CollectibleButton>("collectibleButton", i);
        if (place->collectible() && place->collectible()->id == collectible)
            return place;
    }
    return nullptr;
}

// Opening and closing

void CollectionTrayView::move(const char* animation, State on, State then, Callback<> done)
{
    if (_moving)
        std::exchange(_moving, nullptr)->kill();
    _state = on;
    _commonSounds->playSoundFromList("UI_Global_Slots_PageChange");
    const Callback<> arrived = bind([this, then, done] {
        _moving = nullptr;
        _state = then;
        done();
        if (then == Closed)
            animationOutCompleteSignal.dispatch();
    });
    _moving = playAnimation(animation, arrived);
    if (!_moving)
        arrived();
}

void CollectionTrayView::toggleTray()
{
    if (_isFlying || _isExplaining)
        return;
    if (_state == Closed)
        move("openTray", Opening, Open);
    else if (_state == Open)
        move("closeTrayInstantly", Closing, Closed);
}

void CollectionTrayView::openTray() // a collectible flies in
{
    if (_state == Open)
        return fly();
    move("openTray", Opening, Open, bind(&CollectionTrayView::fly));
}

void CollectionTrayView::closeTray()
{
    if (_state == Open || _state == Opening)
        move("closeTray", Closing, Closed);
}

// New collectibles

void CollectionTrayView::initAndPlay(int32_t collectible, int32_t collectionSpecId, Point from)
{
    initCollectionSpec(collectionSpecId);
    _flights.push_back({collectible, from});
    if (_flights.size() == 1 && isLoaded())
        next();
}

void CollectionTrayView::next()
{
    _isFlying = true;
    const auto piece = _specs->getSpec<model::Collected::Piece>(_flights.front().collectible);
    auto* picture = getZAZImage("collectibleImage");
    if (!picture || !piece)
        return openTray();
    picture->setImageUrl(""); // otherwise a piece that flies twice would not be loaded again
    picture->setImageUrl(piece->imageUrl(), bind(&CollectionTrayView::openTray));
}

// The layout's animation brings the holder with the picture to the target.
void CollectionTrayView::fly()
{
    const Flight& flight = _flights.front();
    display::DisplayObject* goal = placeOf(flight.collectible);
    if (!goal)
        goal = getControl("contentContainer");
    auto *holder = getControl("collectibleHolder"), *target = getControl("collectibleTarget");
    if (!goal || !holder || !target)
        return landed();
    const auto put = [](display::DisplayObject& control, Point onStage) {
        const Point place = control.parent()->fromStage(onStage);
        control.setX(place.x);
        control.setY(place.y);
    };
    const Rect place = goal->bounds(goal);
    put(*holder, flight.from);
    put(*target, goal->toStage({place.x + place.width / 2, place.y + place.height / 2}));
    if (!playAnimation("animateCollectible", bind(&CollectionTrayView::landed)))
        landed();
    popCollectionItemSignal.dispatch();
}

void CollectionTrayView::landed()
{
    refresh();
    if (auto* place = placeOf(_flights.front().collectible))
        place->playParticleEffect();
    _commonSounds->playSoundFromList("collectionSymbolPops");
    _flights.pop_front();
    if (!_flights.empty())
        return next();
    _isFlying = false;
    if (_isExplaining)
        return; // the tray closes with its help
    if (_owner->hasSeenHelp("collectionTray"))
        return closeTray();
    _isExplaining = true;
    explain();
}

void CollectionTrayView::sparkleCollectible(int32_t collectible)
{
    later(1, [this, collectible] {
        auto* place = _state == Open ? placeOf(collectible) : nullptr;
        if (place && (_flights.empty() || _flights.front().collectible != collectible))
            place->playParticleEffect();
    });
}

// The player may have opened a dialog since the piece began to fly. The help would cover it, and show that instead of the tray.
void CollectionTrayView::explain()
{
    if (_popups->isPopupShown<BaseView>()) { // also a profile, which darkens nothing
        listenOnce(*_popupClosed, [this] { later(0, &CollectionTrayView::explain); }); // another one may open at once
        return;
    }
    if (_owner->showingTutorial) { // another help came first; this one comes with the next prize
        _isExplaining = false;
        return closeTray();
    }
    auto help = make<BaseHelpView>("baseHelpLayout.json",
        std::vector<HelpPage>{{"collectionTrayMain", "totalDialog"}, {"collectionTrayButton", "thumbTab"}}, layout());
    listenOnce(help->closeSignal, [this] {
        _isExplaining = false;
        toggleTray();
    });
    _help = help;
    _layers->layerAddChild(Layer::POPUP, help);
    _owner->sawHelp("collectionTray");
}

// The player has gone on, for example to the new harbour.
void CollectionTrayView::onDispose()
{
    if (const Ref help = _help.get())
        help->removeFromParent(true);
}

void CollectionTrayView::describe(Describe<CollectionTrayView>& c)
{
    c.base<BaseView>();
}

}
