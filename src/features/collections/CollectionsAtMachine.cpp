#include "collections/CollectionsAtMachine.h"
#include "animations/AnimationUtil.h"
#include "collections/CollectibleButton.h"
#include "collections/CollectionStoryView.h"
#include "doors/Collections.h"
#include "doors/Slots.h"
#include "kit/ListSource.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "server/DelayedEventsModel.h"
#include "slots/SlotsBankModel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace mediator {

using model::Collected;

namespace {

// A bar with the pieces of one collection. After a find, the new piece flies to its place, and the bar closes by itself. When the
// player has opened the bar, it stays until the player closes it or opens the album.
class CollectionsBar : public view::BaseView {
public:
    // A finished mission or collection waits until the find has been seen: the stage is held until then.
    CollectionsBar(Ref<const Collected::Spec> set, int32_t album, int32_t found, view::Stage stage)
        : BaseView("collectionsBarLayout.json")
        , _set(std::move(set))
        , _album(album)
        , _found(found)
        , _stage(std::move(stage))
    {
        _showActivity = false;
        _viewContext.set("isOpen", found == 0);
    }

private:
    void layoutComplete() override
    {
        const auto items = _collected->items(*_set, _found);
        for (const Value& item : items) {
            if (!item["isNew"].truth())
                continue;
            setContextText("name", item["name"].toText());
            if (auto* picture = getZAZImage("collectedIcon"))
                picture->setImageUrl(item["image"].toText());
        }
        setContextText("collectionTitle", _set->title());
        setContextText("count", _collected->progress(*_set));
        if (auto* list = getTiledRowsList("collectibles"))
            list->setDataProvider(make<kit::ListCollection>(items));
        whenTouched(getControl("collectionsTouch"), bind([this] { close(); }));
        whenTouched(getControl("collectibleButtonHitbox"), bind([this] {
            _popups->open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, _album);
            end();
        }));
        if (!_found)
            playAnimation("openCollectionsBar");
        else if (!playAnimation("collect", bind([this] { end(); })))
            end();
    }
    void close()
    {
        if (_isClosing)
            return;
        _isClosing = !_found && playAnimation("closeCollectionsBar", bind([this] { end(); }));
        if (!_isClosing)
            end();
    }
    void end()
    {
        _stage = nullptr;
        removeFromParent(true);
    }

    const Ref<const Collected::Spec> _set;
    const int32_t _album; // the collection with which the album opens
    const int32_t _found; // 0: opened by the player
    view::Stage _stage;
    bool _isClosing = false;
    Inject<Collected> _collected;
    Inject<view::PopupManager> _popups;
};

}

CollectionsAtMachine::CollectionsAtMachine(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void CollectionsAtMachine::setUp()
{
    if (!spec().tournament && _player->isCollectionsLevelUnlocked())
        _set = _specs->getSpec<Collected::Spec>(spec().collectionSpecId);
    view().setContextValue("hasCollection", bool(_set));
    if (spec().dynamicMusic) // the next spin brings it back
        listen(*_completed, [this] { sounds().fadeOutMusic(); });
    listen(_popups->onShowModalPopup, [this] {
        auto* complete = _popups->find("CollectionCompleteDialogView"); // it has music of its own
        if (!complete)
            return;
        sounds().fadeOutMusic();
        if (!spec().dynamicMusic)
            listenOnce(complete->removeFromStageSignal, [this] { sounds().fadeInMusic(); });
    });
    if (!_set) {
        view().setShownIfThere("collectionsTray", false);
        return;
    }
    _album = spec().showCollectionSpecId > 0 ? spec().showCollectionSpecId : _set->id;
    showProgress();
    for (BaseSignal* changed : {_obtained.get(), _albumClosed.get()}) // the collection may have been restarted in the album
        listen(*changed, [this] { showProgress(); });
    _hasOwnTray = view().getControlGroupLength("collectibleButton") > 0;
    if (_hasOwnTray)
        setUpOwnTray();
    else
        listen(view().getButton("collectionsTouch", true), display::EventType::Triggered, [this] { openTray(0); });
    if (const auto* seat = _bank->playerAt(_player->seatNumber()))
        foresee(seat->foreshadowCollectible.get());
    listen(*_answered, [this](const Answer& answer) {
        if (answer.spinType != Answer::SPINTYPE_FREE)
            listenOnce(*_reelsStopped, [this, coming = answer.foreshadowCollectible] {
                hideForeseen();
                foresee(coming.get());
            });
    });
    listen(*_progressStory, &CollectionsAtMachine::progressStory);
    if (!spec().collectionStoryLayout().empty())
        makeStory();
}

void CollectionsAtMachine::disposing()
{
    endStory();
    if (_story)
        _story->removeFromParent(true);
    if (_tray)
        _tray->removeFromParent(true);
    MachinePart::disposing();
}

void CollectionsAtMachine::showProgress()
{
    view().setContextText("collectionProgress", _collected->progress(*_set));
}

void CollectionsAtMachine::openTray(int32_t found)
{
    _commonSounds->playSoundFromList(found ? "collectionSymbolPops" : "UI_Global_Slots_PageChange");
    if (_hasOwnTray)
        return openOwnTray(found);
    auto tray = make<CollectionsBar>(_set, _album, found, found ? _celebrations->take() : nullptr);
    if (_tray)
        _tray->removeFromParent(true); // the player has opened it before the find
    _tray = tray.get();
    _layers->layerAddChild(view::Layer::POPUP, tray);
}

// A machine's layout can have a tray with a place for each piece, instead of the common bar.

void CollectionsAtMachine::setUpOwnTray()
{
    fillOwnTray(0);
    showIcon(0);
    view::BaseView::whenTouched(view().getControl("collectionsTouch", true), bind([this] { openTray(0); }));
    view::BaseView::whenTouched(view().getControl("collectibleButtonHitbox", true),
        bind([this] { _popups->open<view::MakeCollectionsView>("CollectionDialogView", {.queueable = false}, _album); }));
}

void CollectionsAtMachine::fillOwnTray(int32_t found)
{
    ui::controls::CollectibleButton::fill(view(), _collected->getCollectiblesForCollectionSet(_set->id), found);
}

// Or closes it, if it is open and nothing was found. After a find it stays open.
void CollectionsAtMachine::openOwnTray(int32_t found)
{
    if (!found || !_isOwnTrayOpen) {
        _isOwnTrayOpen = !_isOwnTrayOpen;
        play(_isOwnTrayOpen ? "openCollectionsBar" : "closeCollectionsBar");
    }
    if (!found)
        return fillOwnTray(0);
    const auto piece = _specs->getSpec<Collected::Piece>(found);
    if (auto* picture = view().getZAZImage("collectedIcon", true); picture && piece)
        picture->setImageUrl(piece->imageUrl());
    animations::AnimationUtil::animate(view().getControl("collectionsPopUp", true), "intro");
    constexpr double untilInPlace = 3; // seconds
    later(untilInPlace, [this, found, stage = _celebrations->take()] { fillOwnTray(found); });
}

// The piece that may come

void CollectionsAtMachine::foresee(const dataModel::GrantableGeneric* coming)
{
    const auto piece = coming ? _specs->getSpec<dataModel::spec::CollectibleSpec>(coming->specId) : nullptr;
    _foreseen = piece ? piece->id : 0;
    auto* picture = piece && !_hasOwnTray ? view().getZAZImage("collectibleIcon", true) : nullptr;
    if (picture)
        picture->setImageUrl(piece->imageUrl()); // loads until the next spin
}

void CollectionsAtMachine::spinBegins(SpinKind kind)
{
    showLate();
    if (kind != SpinKind::Free)
        showForeseen();
}

void CollectionsAtMachine::showForeseen()
{
    if (!_foreseen || std::exchange(_isForeseenShown, true))
        return;
    _commonSounds->playSoundFromList("collectionSymbolPops");
    if (!_hasOwnTray)
        return play("collectibleIconIn");
    constexpr double untilOut = 0.2; // seconds
    play("collectibleOut");
    later(untilOut, [this] { showIcon(_foreseen); });
}

void CollectionsAtMachine::hideForeseen()
{
    if (!std::exchange(_isForeseenShown, false))
        return;
    if (!_hasOwnTray)
        return play("collectibleIn");
    if (const auto* icon = view().getZAZImage("collectibleIcon", true); icon && icon->alpha() < 1)
        showIcon(0); // a piece that has come in stays until the next one
}

// In the machine's own tray, one picture shows the piece, or an album if there is none.
void CollectionsAtMachine::showIcon(int32_t collectible)
{
    auto* icon = view().getZAZImage("collectibleIcon", true);
    if (!icon)
        return;
    const auto piece = _specs->getSpec<Collected::Piece>(collectible);
    icon->setAlpha(0); // the animation fades it in
    icon->setImageUrl(piece ? piece->imageUrl() : "");
    if (!piece)
        view().layout().skinDisplayObject(icon, "Common/Icon_Collection_NonFocus");
    play(piece ? "collectibleIconIn" : "collectibleIn");
}

void CollectionsAtMachine::play(const char* animation) const
{
    animations::AnimationUtil::animate(view().getControl("collectionsTray", true), animation);
}

// New pieces

std::optional<int32_t> CollectionsAtMachine::showsBeforeWin()
{
    const auto event = _events->getDelayedEventAndProcess<dataModel::event::playerEvents::ObtainedCollectible>();
    const int32_t found = event && event->specId ? event->specId->specId : 0;
    _found = found;
    if (!found || !_set || std::ranges::find(_set->collection, found) == _set->collection.end())
        return std::nullopt;
    if (spec().useStoryCollection && _story) {
        tellStory();
        return found;
    }
    if (machine().answer && machine().answer->payout > 0) { // the tray would cover the win
        constexpr double untilSeen = 4; // seconds
        _foundLate = _celebrations->take();
        _winSeen = later(untilSeen, [this] { machine().comeToRest(); });
        return std::nullopt;
    }
    machine().waitFor("show_collection_tray", [this](const Callback<>& over) {
        openTray(_found);
        over(); // it stays open while the next spin turns
    });
    return found;
}

void CollectionsAtMachine::greatWinShows(bool isShown)
{
    if (!isShown)
        later(0, &CollectionsAtMachine::showLate); // not when the player leaves the machine over it
}

void CollectionsAtMachine::showLate()
{
    _winSeen.cancel();
    if (const view::Stage held = std::exchange(_foundLate, nullptr))
        openTray(_found);
}

// The story

void CollectionsAtMachine::makeStory()
{
    if (_story)
        _story->removeFromParent(true);
    _story = make<view::CollectionStoryView>(spec().collectionStoryLayout(), view());
    listen(_story->storyAnimationComplete, &CollectionsAtMachine::endStory);
    listen(_story->removeFromStageSignal, &CollectionsAtMachine::endStory);
    if (spec().dynamicMusic)
        listen(_story->incrementThemeMusicSignal, [this] { sounds().incrementThemeMusic(); });
    _layers->layerAddChild(view::Layer::POPUP, _story);
}

void CollectionsAtMachine::tellStory()
{
    if (!_story->isLoaded())
        makeStory();
    machine().waitFor("show_collection_story", [this](const Callback<>& over) {
        _storyOver = over;
        _service->startAutoKeepAlive();
        const int32_t found = std::exchange(_found, 0);
        if (found && _hasOwnTray)
            openTray(found);
        if (_story->removed()) // its layout is missing
            return endStory();
        _story->initStoryAndPlay(spec(), found);
    });
}

void CollectionsAtMachine::endStory()
{
    if (!_storyOver)
        return;
    _service->stopAutoKeepAlive();
    std::exchange(_storyOver, {})();
}

// A piece was bought: the story continues when the reels have stopped.
void CollectionsAtMachine::progressStory()
{
    if (!spec().useStoryCollection || !_story)
        return;
    if (_storyOver)
        return _story->initStoryAndPlay(spec());
    _isStoryDue = true;
    machine().comeToRest();
}

void CollectionsAtMachine::rests()
{
    showLate();
    if (std::exchange(_isStoryDue, false))
        tellStory();
}

}
