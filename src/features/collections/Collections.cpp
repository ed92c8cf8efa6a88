#include "Kernel.h"
#include "collections/Collected.h"
#include "doors/Collections.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PlayerEvents.h"
#include "server/BaseService.h"
#include "server/DelayedEventsModel.h"
#include "server/ExperimentModel.h"
#include "slots/machine/MachinePart.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "view/offerDialog.h"

namespace {

using model::Collected;
using Set = Collected::Spec;

class CollectionsAwardService : public service::BaseService, public service::ICollectionsAwardService {
public:
    CollectionsAwardService() { queuesRequests = true; }
    void collectibleOnCollection(int32_t collectionId) override
    {
        post("common/awardcollectible", {{"collectionId", collectionId}}, &CollectionsAwardService::answered);
    }

private:
    void answered(const Value&)
    {
        afterFrames(2, [this] {
            if (_sounds && _events->getDelayedEvent<dataModel::event::playerEvents::ObtainedCollectible>())
                _sounds->playSound("UI_Global_Buy");
            _events->processDelayedEvents(dataModel::event::FLAG_ONAWARD);
        });
    }

    Inject<model::DelayedEventsModel> _events;
    InjectOptional<sounds::SoundManager> _sounds;
};

std::string countOf(int found, int all)
{
    return std::to_string(found) + " / " + std::to_string(all);
}

// A dialog about one collection.
template <class M> class CollectionView : public view::DialogFor<M>, public view::ICollectionDialog {
public:
    CollectionView(std::string name, std::string layout, int32_t specId)
        : view::DialogFor<M>(std::move(name), std::move(layout))
        , shown(specId)
    {
    }
    int32_t specId() const override { return shown; }
    int32_t shown;
};

// All collections, one on each page.
class CollectionMain : public mediator::DialogMediatorOf<CollectionView<CollectionMain>> {
    void registerListeners() override
    {
        _sets = _collected->all();
        const auto asked = std::ranges::find(_sets, view().shown, &Set::id);
        _page = asked == _sets.end() ? 0 : int(asked - _sets.begin());
        addButtonListeners("backButton", [this] { turn(-1); });
        addButtonListeners("nextButton", [this] { turn(1); });
        listen(*_obtained, [this] { show(); });
        show();
    }
    void turn(int pages)
    {
        playSound("UI_Global_Slots_PageChange");
        _page = std::clamp(_page + pages, 0, int(_sets.size()) - 1);
        show();
    }
    void show()
    {
        if (_sets.empty())
            return;
        const Set& set = *_sets[size_t(_page)];
        view().shown = set.id;
        const int found = _collected->numFound(set), all = int(set.collection.size());
        view().setContextText("collectionTitle", set.title());
        view().setContextText("count", countOf(found, all));
        setContextValue("collectionComplete", found == all);
        setContextValue("progress", all ? double(found) / all : 0);
        view().setContextText("reward", util::LocUtil::numberWithGrouping(_collected->reward(set)));
        if (auto* list = getTiledRowsList("collectibles"))
            list->setDataProvider(make<kit::ListCollection>(_collected->items(set)));
        for (const auto& [id, isThere] : {std::pair{"backButton", _page > 0}, {"nextButton", _page + 1 < int(_sets.size())}}) {
            if (auto* button = getButton(id))
                button->setEnabled(isThere);
        }
    }

    std::vector<Ref<const Set>> _sets;
    int _page = 0;
    Inject<Collected> _collected;
    Inject<BaseSignal> _obtained{"ObtainedCollectible"};
};

// The last piece is found: its story, and what it pays.
class CollectionComplete : public mediator::DialogMediatorOf<CollectionView<CollectionComplete>> {
    void registerListeners() override
    {
        addButtonListeners("okButton", [this] { onCloseClick(); });
        const auto set = _specs->getSpec<Set>(view().shown);
        if (!set)
            return;
        view().setContextText("collectionTitle", set->title());
        view().setContextText("story",
            util::i18n::Translation::forceGet("Collectibles", set->generateKey("story")).value_or(std::string()));
        view().setContextText("reward", "+" + util::LocUtil::numberWithGrouping(_collected->reward(*set)));
        if (auto* list = getTiledRowsList("collectibles"))
            list->setDataProvider(make<kit::ListCollection>(_collected->items(*set)));
        playSound("Collections_Completed_End");
        view().playAnimation("celebrate");
    }

    Inject<Collected> _collected;
    Inject<model::IGameSpecs> _specs;
};

// What has just been found flies into its place among the others.
class CollectionTrayView : public view::BaseView {
public:
    CollectionTrayView(Ref<const Set> set, int32_t collectible, Callback<> done)
        : BaseView("collectionTrayViewLayout.json")
        , _set(std::move(set))
        , _collectible(collectible)
        , _done(std::move(done))
    {
        _showActivity = false;
    }

private:
    void layoutComplete() override
    {
        const auto items = _collected->items(*_set, _collectible);
        for (const Value& item : items) {
            if (!item["isNew"].truth())
                continue;
            setContextText("name", item["name"].toText());
            if (auto* picture = getZAZImage("collectedIcon"))
                picture->setImageUrl(item["image"].toText());
        }
        setContextText("collectionTitle", _set->title());
        setContextText("count", countOf(_collected->numFound(*_set), int(_set->collection.size())));
        if (auto* list = getTiledRowsList("collectibles"))
            list->setDataProvider(make<kit::ListCollection>(items));
        if (auto* ground = getControl("collectionsTouch"))
            listen(*ground, display::EventType::Touch, [this, ground](const display::TouchEvent& event) {
                if (event.touch(ground, display::TouchPhase::Ended))
                    end();
            });
        playAnimation("collect", bind([this] { end(); }));
    }
    void removeFromStage() override { std::exchange(_done, {})(); } // also when it could not be shown
    void end() { removeFromParent(true); }

    const Ref<const Set> _set;
    const int32_t _collectible;
    Callback<> _done;
    Inject<Collected> _collected;
};

// A machine shows what a spin has found before it counts what the spin has won.
class CollectionTray : public mediator::MachinePart {
public:
    explicit CollectionTray(mediator::SlotsTemplateMediator& machine)
        : MachinePart(machine)
    {
        onEnter("show_collection_tray", &CollectionTray::show);
    }
    bool showsBeforeWin() override
    {
        const auto found = _events->getDelayedEventAndProcess<dataModel::event::playerEvents::ObtainedCollectible>();
        if (!found || !found->specId)
            return false;
        _found = found->specId->specId;
        _set = _specs->getSpec<Set>(spec().collectionSpecId);
        if (!_set || std::ranges::find(_set->collection, _found) == _set->collection.end())
            return false;
        _machine.changeState("show_collection_tray");
        return true;
    }

private:
    void show()
    {
        if (_sounds)
            _sounds->playSoundFromList("collectionSymbolPops");
        _layers->layerAddChild(
            view::Layer::POPUP, make<CollectionTrayView>(_set, _found, whileHere([this] { _machine.goBack(); })));
    }

    int32_t _found = 0;
    Ref<const Set> _set;
    Inject<model::DelayedEventsModel> _events;
    InjectOptional<sounds::ISoundManager> _sounds; // the machine has only its own
    Inject<model::IGameSpecs> _specs;
    Inject<view::ViewLayerManager> _layers;
};

}

namespace features {

void installCollections(Kernel& k)
{
    k.injector.singleton<Collected>();
    k.injector.bind<service::ICollectionsAwardService, CollectionsAwardService>();
    k.mediators.map<CollectionView<CollectionMain>, CollectionMain>();
    k.mediators.map<CollectionView<CollectionComplete>, CollectionComplete>();
    k.injector.value(view::MakeCollectionsView([](int32_t specId) {
        return make<CollectionView<CollectionMain>>("CollectionMainDialogView", "collectionMainDialogViewLayout.json", specId);
    }),
        "CollectionMainDialogView");
    k.injector.value(view::MakeCollectionView([](int32_t specId, const std::string&) {
        return make<CollectionView<CollectionComplete>>(
            "CollectionCompleteDialogView", "collectionCompleteDialogViewLayout.json", specId);
    }),
        "CollectionCompleteDialogView");
    mediator::addMachinePart<CollectionTray>(k.injector);
}

}
