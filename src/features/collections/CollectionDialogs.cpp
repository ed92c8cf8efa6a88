#include "collections/CollectionDialogs.h"
#include "collections/Collected.h"
#include "collections/CollectibleButton.h"
#include "collections/CollectionButton.h"
#include "collections/CollectionServices.h"
#include "core/ProcessManager.h"
#include "core/StringUtil.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Store.h"
#include "games/IMasterControlProgram.h"
#include "kit/ListSource.h"
#include "player/CTRLimiterModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "server/ExperimentModel.h"
#include "sounds/SoundManager.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "view/offerDialog.h"

namespace {

using model::Collected;
using ui::controls::CollectibleButton;
using ui::controls::ZAZImage;
using util::i18n::Translation;
using Set = Collected::Spec;
using Piece = Collected::Piece;

constexpr const char* collectibleSpec = "CollectibleSpec";

// A dialog about one collection.
template <class M> class CollectionView : public view::DialogFor<M> {
public:
    CollectionView(std::string name, std::string layout, int32_t specId, std::string signedData = {})
        : view::DialogFor<M>(std::move(name), std::move(layout))
        , set(specId)
        , signedData(std::move(signedData))
    {
    }
    const int32_t set;
    const std::string signedData; // the server's signature for sharing its completion
};

class CollectionDialogView : public CollectionView<class CollectionDialogViewMediator>, public view::ICollectionDialog {
public:
    using CollectionView::CollectionView;
    int32_t specId() const override { return isLoaded() ? set : 0; }
};

// Shows the parts of a reward in the control groups `kind` + "Icon", "Inset" and "Amount".
void showGrants(const view::BaseView& view, const std::string& kind, const std::vector<Collected::Grant>& grants)
{
    for (int i = 0; i < view.getControlGroupLength(kind + "Icon"); ++i) {
        const bool isThere = size_t(i) < grants.size();
        auto* icon = view.getControlFromGroup(kind + "Icon", i);
        auto* amount = view.getLocLabelFromGroup(kind + "Amount", i, true);
        if (isThere)
            view.layout().skinControl(kind + "Icon", grants[size_t(i)].picture, "texture", i);
        if (isThere && amount)
            amount->setPlainText(util::LocUtil::numberToCurrency(grants[size_t(i)].amount, false, false, 3));
        for (display::DisplayObject* each :
            {icon, static_cast<display::DisplayObject*>(amount), view.getControlFromGroup(kind + "Inset", i, true)}) {
            if (each)
                each->setVisible(isThere);
        }
    }
}

void showDailyGrants(const view::BaseView& view, const Set& set, const Collected& collected)
{
    const bool hasDaily = set.dailyRewardSpecId > 0;
    if (hasDaily)
        showGrants(view, "dailyReward", collected.grants(set.dailyRewardSpecId));
    for (const char* id : {"dailyRewardsTitle", "dailyRewardsHolder"})
        view.setShownIfThere(id, hasDaily);
}

// Shows the collection's own picture if the layout has a place for it, or else the logo of its theme.
void showPicture(const view::BaseView& view, const Set& set, Callback<> loaded)
{
    auto* picture = view.getZAZImage("collectionMainImage", true);
    const bool hasPlace = view.hasControl("Collections_icon") && !set.mainImage.empty();
    const std::string file = hasPlace ? "images2/Collections/" + set.mainImage : set.logo();
    if (!picture || file.empty())
        return;
    picture->setVisible(false);
    picture->setImageUrl(file, std::move(loaded));
}

// All collections, four on a page.
class CollectionMainDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    static constexpr int itemsOnPage = 4;

    void registerListeners() override
    {
        _list = getList("collectionsList");
        if (!_list)
            return;
        addButtonListeners("leftPageButton", [this] { turn(-1); });
        addButtonListeners("rightPageButton", [this] { turn(1); });
        addFilter("highLimitButton", _onlyHighLimit);
        addFilter("completedButton", _onlyCompleted);
        view().stage()->gestures().swipe(
            *_list, 1, display::Gestures::Left | display::Gestures::Right, bind([this](Point way) { turn(way.x > 0 ? -1 : 1); }));
        _list->setWheelStep(pageWidth());
        listen(*_list, display::EventType::ScrollComplete, &CollectionMainDialogViewMediator::scrolled);
        for (BaseSignal* changed : {_loaded.get(), _closed.get()}) {
            listen(*changed, [this] {
                for (int i = 0; i < _list->dataProvider()->length(); ++i)
                    _list->dataProvider()->updateItemAt(i);
            });
        }
        fill();
    }
    void addFilter(const char* id, bool& filter)
    {
        if (auto* button = getButton(id, true))
            listen(*button, display::EventType::Triggered, [this, button, &filter] {
                filter = !filter;
                button->setSelected(filter);
                fill();
            });
    }

    void fill()
    {
        auto sets = _collected->getCompleteCollectionSpecsStartUpData(
            _onlyHighLimit, _time->serverNow().milliseconds, _experiments->has(enums::ActiveExperiments::BINGO_ON));
        if (_onlyCompleted) { // complete collections first, then those that were complete before a restart
            std::erase_if(sets, [this](const auto& set) { return !_collected->isFull(*set) && !_collected->numCompleted(*set); });
            std::ranges::stable_partition(sets, [this](const auto& set) { return _collected->isFull(*set); });
        }
        setContextValue("isEmpty", sets.empty());
        if (auto* reason = getLocLabel("emptyText", true))
            reason->setTranslation(Translation(
                _onlyCompleted ? "{Collectibles.collections_none_completed}" : "{Collectibles.collections_none_high}"));
        _numPages = (int(sets.size()) + itemsOnPage - 1) / itemsOnPage;
        _page = 0;
        _list->setDataProvider(make<kit::ListCollection>(std::vector<Value>(sets.begin(), sets.end())));
        _list->scrollList(0, 0, true);

        constexpr double firstDot = 340, firstDotWhenFiltered = 355, halfDot = 12;
        const int numDots = getControlGroupLength("piButton");
        for (int i = 0; i < numDots; ++i)
            getControlFromGroup("piButton", i)->setVisible(i < _numPages);
        if (auto* dots = getControl("pageIndicatorContainer"))
            dots->setX((_onlyCompleted ? firstDotWhenFiltered : firstDot) + halfDot * (numDots - _numPages));
        updatePaging();
    }
    void turn(int pages)
    {
        const int page = _page + pages;
        if (page < 0 || page >= _numPages)
            return;
        playSound("UI_Global_Slots_PageChange");
        _list->scrollList(_list->scrollTweenDuration, page * itemsOnPage);
        _page = page;
        updatePaging();
    }
    double pageWidth() const { return itemsOnPage * (_list->itemWidth() + _list->gap()); }
    void scrolled() // perhaps by the mouse wheel
    {
        constexpr double aLittle = 0.01; // pages
        _page = _list->canPageForward() ? int(std::ceil(_list->horizontalScrollPosition() / pageWidth() - aLittle))
                                        : std::max(0, _numPages - 1);
        _list->scrollList(_list->scrollTweenDuration, _page * itemsOnPage); // the wheel may stop between two pages
        updatePaging();
    }
    void updatePaging()
    {
        for (int i = 0; i < getControlGroupLength("piButton"); ++i) {
            if (auto* dot = getButtonFromGroup("piButton", i))
                dot->setSelected(_numPages > 1 && i == _page);
        }
        for (const auto& [id, isThere] : {std::pair{"leftPageButton", _page > 0}, {"rightPageButton", _page + 1 < _numPages}}) {
            if (auto* button = getButton(id))
                button->setEnabled(isThere);
        }
    }

    ui::controls::ZAZList* _list = nullptr;
    bool _onlyHighLimit = false, _onlyCompleted = false;
    int _page = 0, _numPages = 0;
    Inject<Collected> _collected;
    Inject<model::ExperimentModel> _experiments;
    Inject<processes::ProcessManager> _time;
    Inject<BaseSignal> _loaded{"PlayerDataLoadedSignal"}, _closed{"CollectionDialogView_resetProgressSignal"};
};

// One collection: its pieces, their prices, and the rewards. The player can buy missing pieces, and restart a complete
// collection.
class CollectionDialogViewMediator : public mediator::DialogMediatorOf<CollectionDialogView> {
    void registerListeners() override
    {
        _set = _collected->getCompleteCollectionSpec(view().set);
        if (!_set)
            return;
        addButtonListeners("buyButton", [this] { buy(); });
        addButtonListeners("restartButton", [this] { restart(); });
        listen(*_obtained, &CollectionDialogViewMediator::pieceObtained);
        listen(*_completed, &CollectionDialogViewMediator::completed);
        showTitle();
        showRewards();

        constexpr size_t mostInSmallOnes = 6;
        _pieces = _collected->getCollectiblesForCollectionSet(_set->id);
        const std::string variant = _pieces.size() <= mostInSmallOnes ? "3" : "";
        _group = "collectibleButton" + variant;
        _rows = "collectibleButtonRow" + variant;
        for (int i = 0; i < getControlGroupLength(_group); ++i) {
            if (auto* place = placeOf(i))
                listen(place->onClick, [this, i](const Piece&) {
                    playSound(sounds::clickSound);
                    select(i);
                });
        }
        fill(false);
        if (!_pieces.empty())
            select(0);
    }
    void onCloseClick() override
    {
        _closed->dispatch();
        closeDialog();
    }
    CollectibleButton* placeOf(int index) const { return getFromGroup<CollectibleButton>(_group, index, true); }

    // The theme of "Harbour Lights Collection" is "Harbour Lights".
    void showTitle()
    {
        const std::string title = _set->title(), theme = title.substr(0, title.find(" Collection", 1));
        setContextText("slotTheme", util::i18n::inCapitals(theme));
        setContextText("collectionTitle", title);
        if (util::StringUtil::lowerCase(theme) == "slots tournaments") { // these can't be bought
            for (const char* id : {"buyButton", "purchaseBG"})
                setShown(id, false);
        }
        showPicture(view(), *_set, bind([this] { getControl("collectionMainImage")->setVisible(true); }));
    }

    void showRewards()
    {
        const auto repeated = _specs->getSpec("RewardSetSpec", _set->repeatRewardSpecId);
        setContextValue("collectionComplete", repeated && _collected->numCompleted(*_set) > 0);
        showGrants(view(), "reward", _collected->grants(_set->initalRewardSpecId));
        showGrants(view(), "repeatReward", _collected->grants(_set->repeatRewardSpecId));
        showDailyGrants(view(), *_set, *_collected);
        if (repeated && _collected->isFull(*_set))
            setContextValue("needsReset", true);
    }
    void fill(bool force)
    {
        const int inRow = std::max(1, getControlGroupLength(_group) / std::max(1, getControlGroupLength(_rows)));
        for (int i = 0; i < getControlGroupLength(_group); ++i) {
            if (auto* place = placeOf(i); place && size_t(i) < _pieces.size())
                place->setData(_pieces[size_t(i)], force);
        }
        for (int row = 0; row < getControlGroupLength(_rows); ++row)
            getControlFromGroup(_rows, row)->setVisible(row * inRow < int(_pieces.size()));
        if (auto* times = getLocLabel("completedAmount"))
            times->setData({_collected->numCompleted(*_set)});
    }

    void select(int index)
    {
        if (index != _selected) {
            if (auto* before = placeOf(std::exchange(_selected, index)))
                before->resetSize();
            if (auto* place = placeOf(index))
                place->incSize();
        }
        showSelected();
    }
    void showSelected()
    {
        const Piece& piece = *_pieces[size_t(_selected)];
        const bool isFound = _collected->has(piece), isForSale = !isFound && piece.canBePurchased();
        constexpr double roomForPrice = 140, usual = 5;
        setContextValue("purchaseOption", isForSale ? piece.preferredCurrency : "");
        setShown("purchaseBG", isForSale);
        write("purchaseAmount", util::LocUtil::numberWithGrouping(piece.price()));
        if (auto* button = getButton("buyButton")) {
            button->setLabel(isForSale ? "{UI.Button_Buy}"
                    : isFound          ? "{Collectibles.collection_item_collected}"
                                       : "{Collectibles.collection_item_cannot_purchase}");
            kit::Padding room = button->padding();
            room.right = isForSale ? roomForPrice : usual;
            button->setPadding(room);
            button->setEnabled(isForSale);
        }
        write("collectibleName", piece.title());
    }

    // The purchase is shown at once. If the server refuses it, the player record is loaded again.
    void buy()
    {
        auto* button = getButton("buyButton");
        button->setEnabled(false);
        if (_selected < 0)
            return;
        const Piece& piece = *_pieces[size_t(_selected)];
        const double price = piece.price();
        if (!piece.canBePurchased() || !(price > 0) || _collected->has(piece))
            return;
        const std::string& currency = piece.preferredCurrency;
        if (!_player->canPay(currency, price)) {
            _insufficientFunds->dispatch(currency);
            setShownIfThere("buyButtonHolder", true);
            button->setEnabled(true);
            return;
        }
        _store->buyCollectible(piece.id, currency);
        _player->spend(currency, price);
        if (auto* place = placeOf(_selected))
            place->onPurchased();
        _player->inventory.addSpec(collectibleSpec, piece.id);
        showSelected();
        _progressStory->dispatch();
    }

    void pieceObtained(int32_t id) // bought here, or brought by reels that still turned
    {
        for (int i = 0; i < int(_pieces.size()); ++i) {
            auto* place = _pieces[size_t(i)]->id == id ? placeOf(i) : nullptr;
            if (!place)
                continue;
            place->onPurchased();
            place->playParticleEffect();
            showSelected();
        }
    }
    void completed(int32_t id, const std::string& signedData)
    {
        if (id != _set->id)
            return;
        _players->updatePlayerDataWhenReady(); // with the reward, also for whoever closes the album before they are congratulated
        later(2, [this, times = _collected->numCompleted(*_set) + 1, signedData] {
            if (_collected->numCompleted(*_set) < times) // otherwise a new player record already contains it
                _player->inventory.addSpec("CompleteCollectionSpec", _set->id);
            _popups->open<view::MakeCollectionView>("CollectionCompleteDialogView", {.queueable = false}, _set->id, signedData);
            showRewards();
            fill(true);
        });
    }

    void restart()
    {
        setContextValue("needsReset", false);
        _reset->restartCollection(_set->id);
        for (int i = 0; i < getControlGroupLength(_group); ++i) {
            if (auto* place = placeOf(i))
                place->doCollectionReset();
        }
        for (int32_t id : _set->collection)
            _player->inventory.removeAll(collectibleSpec, id);
        fill(true);
        showSelected();
        view().ignoreTaps(getControl("buyButtonHolder", true)); // a second press on "Begin anew" must not pay
    }

    Ref<const Set> _set;
    std::vector<Ref<const Piece>> _pieces;
    std::string _group, _rows; // names of control groups
    int _selected = -1;
    Inject<Collected> _collected;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::CollectionResetService> _reset;
    Inject<service::CollectionsStoreService> _store;
    Inject<service::IPlayerService> _players;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _obtained{"ObtainedCollectible"}, _completed{"ObtainedCollection"}, _progressStory{"ProgressStorySignal"},
        _closed{"CollectionDialogView_resetProgressSignal"};
};

// Congratulates on a complete collection, with its story and rewards.
class CollectionCompleteDialogViewMediator
    : public mediator::DialogMediatorOf<CollectionView<CollectionCompleteDialogViewMediator>> {
    void registerListeners() override
    {
        addButtonListeners("okButton", [this] { onCloseClick(); });
        addButtonListeners("shareOnFacebook", [this] { share(); });
        setShownIfThere("shareOnFacebook", _limiter->allowOGPublish());
        _set = _collected->getCompleteCollectionSpec(view().set);
        if (!_set)
            return;
        view().setContextText("collectionTitle", _set->title());
        view().setContextText("story", Translation::forceGet("Collectibles", _set->generateKey("story")).value_or(std::string()));
        if (auto* description = getLocLabel("colectionCompleteDescription", true))
            description->setData({_set->title()});
        showPicture(view(), *_set, bind([this] { getControl("collectionMainImage")->setVisible(true); }));
        const bool isFirst = _collected->numCompleted(*_set) <= 1;
        const auto rewards = _collected->grants(isFirst ? _set->initalRewardSpecId : _set->repeatRewardSpecId);
        showGrants(view(), "reward", rewards);
        view().setContextValue("numRewards", int(rewards.size()));
        showDailyGrants(view(), *_set, *_collected);
        if (auto* list = getTiledRowsList("collectibles"))
            list->setDataProvider(make<kit::ListCollection>(_collected->items(*_set)));
        if (auto* disco = getControl<ui::controls::ZAZParticleSystem>("discoParticle", true))
            disco->start();
        playSound("Collections_Completed_End");
        view().playLoopSound("Collections_Completed_Music"); // as long as the dialog is there
        _lobbyMusic->fadeOutMusic();
        if ((_gameMusic = gameMusic()))
            _gameMusic->fadeOutMusic();
        view().playAnimation("celebrate");
        _players->forceUpdatePlayerData(); // for the balance with the reward
    }
    void onDialogRemoveFromStage() override
    {
        _lobbyMusic->fadeInMusic();
        if (_gameMusic)
            _gameMusic->fadeInMusic();
    }
    Ref<sounds::MiniSoundManager> gameMusic() const
    {
        const display::Container& screens = _layers->layer(view::Layer::GAME);
        if (!screens.numChildren() || _mcp->isCurrentStateSlots()) // slot machines see to theirs, see CollectionsAtMachine
            return nullptr;
        auto* game = dynamic_cast<view::BaseView*>(screens.childAt(screens.numChildren() - 1));
        return game ? game->localSoundManager() : nullptr;
    }
    void share()
    {
        if (!_set || !_limiter->allowOGPublish())
            return;
        auto feed = make<dataModel::PublishFeedData>();
        feed->feedSpecId = _set->feedId;
        feed->customData = Value::map({{"collectionname", _set->title()}});
        if (!view().signedData.empty())
            feed->customData.set("signeddata", view().signedData);
        _publish->dispatch(*feed);
        onCloseClick();
    }

    Ref<const Set> _set;
    Inject<Collected> _collected;
    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::IGameSpecs> _specs;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<service::IPlayerService> _players;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<view::ViewLayerManager> _layers;
    Inject<sounds::SoundManager> _lobbyMusic;
    Ref<sounds::MiniSoundManager> _gameMusic;
};

}

namespace features {

void installCollectionDialogs(Kernel& k)
{
    using namespace view;
    k.injector.singleton<BaseSignal>("CollectionDialogView_resetProgressSignal");
    k.mediators.map<DialogFor<CollectionMainDialogViewMediator>, CollectionMainDialogViewMediator>();
    k.mediators.map<CollectionDialogView, CollectionDialogViewMediator>();
    k.mediators.map<CollectionView<CollectionCompleteDialogViewMediator>, CollectionCompleteDialogViewMediator>();
    k.injector.value(MakeCollectionsView([](int32_t) {
        return make<DialogFor<CollectionMainDialogViewMediator>>(
            "CollectionMainDialogView", "collectionMainDialogViewLayout.json");
    }),
        "CollectionMainDialogView");
    k.injector.value(MakeCollectionsView([](int32_t specId) {
        return make<CollectionDialogView>("CollectionDialogView", "collectionDialogViewLayout.json", specId);
    }),
        "CollectionDialogView");
    k.injector.value(MakeCollectionView([](int32_t specId, const std::string& signedData) {
        return make<CollectionView<CollectionCompleteDialogViewMediator>>(
            "CollectionCompleteDialogView", "collectionCompleteDialogViewLayout.json", specId, signedData);
    }),
        "CollectionCompleteDialogView");
}

}
