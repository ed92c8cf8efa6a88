#include "Kernel.h"
#include "base/Log.h"
#include "base/Random.h"
#include "bingo/BingoService.h"
#include "collections/Collected.h"
#include "doors/Bingo.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "help/BaseHelp2View.h"
#include "help/ShowHelpView.h"
#include "kit/Label.h"
#include "map/WaysToFriends.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "view/BaseViewMediator.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace {

using dataModel::spec::BingoLocationSpec;
using model::MasterControlProgram;
using resources::resourceTypes::TextureResource;
using ui::controls::AnimatedDisplayObjectContainer;
using ui::controls::OdometerLabel;
using ui::controls::VAVIvade;
using util::LocUtil;

// The lobby of bingo: a map with all halls.
class BingoLobbyView : public view::BaseView {
public:
    BingoLobbyView()
        : BaseView("bingoLobbyViewLayout.json")
    {
        _showActivity = false;
        _waitsForPictures = true;
    }
    BaseSignal ftueFinishedSignal{"BingoLobbyView_ftueFinishedSignal"}; // dispatched when the tour is over
};

class BingoLobbyViewMediator : public mediator::ViewMediatorOf<BingoLobbyView> {
    static constexpr int LOCATION_INFO_SLOTS = 8;
    static constexpr int32_t MIN_PLAYERS = 200;
    enum Fact { Collections, Players, CardCost };

    void registerListeners() override
    {
        _scroll = _injector->make<mediator::MapScroll>(layout());
        _friends = _injector->make<mediator::WaysToFriends>(view(), *_scroll);
        for (int i = 0; i < getControlGroupLength("mapButton"); ++i)
            listen(*getControlFromGroup("mapButton", i), display::EventType::Triggered, [this, i] { tapped(i); });
        addButtonListeners("helpButton", [this] { showTour(); });
        listen(_service->lobbyUpdateSignal, [this](const service::IBingoService::Counts& counts) {
            _counts = counts;
            _invented.clear();
            showPlayers();
        });
        listen(*_hideLobby, [this](bool withoutLoadingView) {
            if (withoutLoadingView)
                view().removeFromParent(true);
        });
    }

    void layoutComplete() override
    {
        _hideLoading->dispatch();
        _service->lobby();
        setUp();
        if (!_player->hasSeenHelp("BingoMap")) {
            _popups->addPopup(
                make<view::ShowHelpView>(bind([this] { showTour(); }), util::i18n::Translation::get("Bingo", "welcome")));
            _player->sawHelp("BingoMap");
        }
        _gameInteractive->dispatch();
        _sounds->playMusic("sounds/BingoGlobal/Lobby_Theme.mp3", 0.5, 0.5);
    }

    void onRemoveFromStage() override
    {
        play(getControl("mainContainer", true), "exitLobby");
        _sounds->stopMusic();
        if (_help)
            _help->removeFromParent(true);
        if (_friends)
            std::exchange(_friends, nullptr)->dispose();
        if (auto scroll = std::exchange(_scroll, nullptr)) {
            scroll->killScroll();
            scroll->dispose();
        }
    }

    void onKeyDown(const display::KeyEvent& key) override
    {
        if (_scroll && !_player->enteringChatText)
            _scroll->keyDown(key.code);
    }
    void onKeyUp(const display::KeyEvent& key) override
    {
        if (_scroll)
            _scroll->keyUp(key.code);
    }

    static void play(display::DisplayObject* control, const char* animation)
    {
        auto* container = dynamic_cast<AnimatedDisplayObjectContainer*>(control);
        if (container && container->hasAnimation(animation))
            container->play(animation);
    }

    // Halls

    void setUp()
    {
        _halls = _specs->getSpecs<BingoLocationSpec>();
        std::ranges::sort(_halls, {}, [](const auto& hall) { return hall->id; });
        std::erase_if(_halls, [](const auto& hall) { return hall->tutorial; }); // the tutorial hall isn't on the map
        for (int i = 0; i < int(_halls.size()); ++i) {
            setContextText("fromLevel" + std::to_string(i),
                util::i18n::Translation::get("Bingo", "from_level", {_halls[size_t(i)]->minLevel}));
            write(getLabelFromGroup("cardCost", i, true), LocUtil::numberWithGrouping(_halls[size_t(i)]->cardCost));
            write(getLabelFromGroup("collectionCount", i, true), collected(i));
        }
        openDoors();
        listen(*_playerLoaded, &BingoLobbyViewMediator::openDoors); // a gift of experience may open halls
        _scroll->set({});
        _scroll->refreshScrollValues();
        if (getControlFromGroup("locationInfo", 0, true))
            showFacts();
    }

    void openDoors()
    {
        for (int i = 0; i < int(_halls.size()); ++i) {
            const std::string known = "isOpen" + std::to_string(i);
            const bool isNew = isOpen(i) && !view().getContextValue(known).truth();
            setContextValue(known, isOpen(i));
            if (auto* button = getButtonFromGroup("mapButton", i))
                button->setEnabled(isOpen(i));
            if (!isNew)
                continue;
            playFigure("aperature", i, "open");
            if (i > 0)
                playFigure("vortex", i - 1, "animation");
        }
    }

    void playFigure(const char* group, int index, const char* animation, std::optional<bool> loops = {}) const
    {
        if (auto* figure = getFromGroup<VAVIvade>(group, index, true))
            figure->playAnimation(animation, loops);
    }
    bool isOpen(int index) const
    {
        return index >= 0 && size_t(index) < _halls.size() && _player->isSpecUnlocked(_halls[size_t(index)]->id);
    }
    std::string collected(int index) const
    {
        const auto set = _specs->getSpec<model::Collected::Spec>(_halls[size_t(index)]->collectionSpecId);
        return set ? std::to_string(_collected->numFound(*set)) + "/" + std::to_string(set->collection.size()) : "0/0";
    }
    // Shows a random number for halls with few players. It is kept, so that all labels of a hall show the same.
    int32_t numPlayers(int index)
    {
        const int32_t* count = _counts.find(_halls[size_t(index)]->id);
        if (count && *count >= MIN_PLAYERS)
            return *count;
        return _invented.try_emplace(index, int32_t(random().whole(MIN_PLAYERS, MIN_PLAYERS + 99))).first->second;
    }
    void showPlayers()
    {
        for (int i = 0; i < int(_halls.size()); ++i)
            write(getLabelFromGroup("playerCount", i, true), LocUtil::numberToCurrency(numPlayers(i), false, false, 5, 1));
    }

    // The signs above the halls show the collection, the number of players and the card price in turn.
    void showFacts()
    {
        constexpr double forEach = 6; // seconds per fact
        constexpr const char* icons[] = {"12Jiggy", "11Player", "10Bean"};
        for (int i = 0; i < int(_halls.size()) && (_fact != Players || !_counts.isEmpty()); ++i)
            showFact(i, icons[_fact],
                _fact == Collections   ? collected(i)
                    : _fact == Players ? std::to_string(numPlayers(i))
                                       : numberText(_halls[size_t(i)]->cardCost)); // a counter for each character
        _fact = Fact((_fact + 1) % 3);
        later(forEach, [this] { showFacts(); });
    }

    void showFact(int board, const char* icon, const std::string& text)
    {
        constexpr double transition = 0.5, untilIcon = 1.2, untilText = 1, betweenLetters = 0.2; // seconds
        const int first = LOCATION_INFO_SLOTS * board;
        later(transition, [this, first] { playFigure("locationInfo", first, "Transition", true); });
        later(untilIcon, [this, first, icon] { playFigure("locationInfo", first, icon, false); });
        for (int place = 0; place < LOCATION_INFO_SLOTS - 1; ++place) {
            later(untilText + betweenLetters * place, [this, first, place, text] {
                if (auto* counter = getFromGroup<OdometerLabel>("locationInfo", first + 1 + place, true))
                    showLetter(*counter, size_t(place) < text.size() ? text.substr(size_t(place), 1) : "");
            });
        }
    }

    static void showLetter(OdometerLabel& counter, const std::string& letter)
    {
        counter.setVisible(!letter.empty());
        if (letter.empty())
            return;
        if (letter[0] < '0' || letter[0] > '9') {
            counter.forceValue(0);
            counter.setText(letter);
            return;
        }
        counter.forceValue(0);
        counter.setTargetValue(letter[0] - '0');
    }

    // Entering a hall

    void tapped(int index)
    {
        if (_isEntering || size_t(index) >= _halls.size() || _scroll->isMoving() || _processes->tweens.has("fader"))
            return;
        if (index == _selected) {
            if (isOpen(index))
                enter(index);
            return;
        }
        if (isOpen(_selected))
            play(getControlFromGroup("themeButton", _selected, true), "resetSize");
        _selected = index;
        if (isOpen(index))
            play(getControlFromGroup("themeButton", index, true), "showMoreInfo");
    }

    void enter(int index)
    {
        constexpr double untilDate = 1, untilHall = 2.5; // seconds
        _isEntering = true;
        play(getControl("mainContainer", true), "enterTheme");
        _scroll->killScroll();
        view().setTouchable(false);
        _sounds->stopBackgroundFx();
        _sounds->stopMusic();
        const auto hall = _halls[size_t(index)];
        loadPictures(*hall);
        later(untilDate, [this, hall] {
            showDate(hall->locationDate);
            _sounds->playSoundFromList("collectionSymbolPops");
        });
        later(untilHall, [this, hall] {
            if (_mcp->currentState()
                == MasterControlProgram::STATE_BINGO_GAME) // the player may have gone back to the lobby meanwhile
                _play->dispatch(hall->id);
        });
        _mcp->setState(MasterControlProgram::STATE_BINGO_GAME);
    }

    void loadPictures(const BingoLocationSpec& hall)
    {
        constexpr size_t shown = 6;
        const auto pieces = _collected->getCollectiblesForCollectionSet(hall.collectionSpecId);
        for (size_t i = 0; i < std::min(pieces.size(), shown); ++i)
            _pictures.push_back(
                _resources->loadResource<TextureResource>(pieces[i]->imageUrl(), bind([this](TextureResource& picture) {
                    constexpr double betweenPictures = 0.2; // seconds
                    const int place = _numPictures++;
                    auto* emitter = getFromGroup<ui::controls::ZAZParticleSystem>("collectionItem", place, true);
                    if (!emitter)
                        return;
                    emitter->setTexture(picture.texture());
                    later(betweenPictures * place, [emitter = Weak(emitter)] {
                        if (emitter)
                            emitter->start();
                    });
                }),
                    bind([](TextureResource&) {
                        log(Level::ERROR, "ERROR: BingoLobbyViewMediator - Failed to load imageUrl before switch");
                    })));
    }

    // Fills the display from the right. "A" is shown as "ad", "B" as "bc".
    void showDate(const std::string& date)
    {
        int place = getControlGroupLength("timeMachineNumbers") - 1;
        const auto put = [&](const std::string& letter) {
            if (auto* counter = getFromGroup<OdometerLabel>("timeMachineNumbers", place, true))
                showLetter(*counter, letter);
            --place;
        };
        for (size_t i = date.size(); i-- > 0 && place >= 0;) {
            if (date[i] == 'A' || date[i] == 'B') {
                put(date[i] == 'A' ? "d" : "c");
                put(date[i] == 'A' ? "a" : "b");
            } else
                put(date.substr(i, 1));
        }
        while (place >= 0)
            put("");
    }

    // Help

    void showTour()
    {
        if (_help) // a double tap on the button
            return;
        _scroll->returnToStart(); // it begins with the first hall
        showHelper(true);
        using view::HelpTopic;
        const std::vector<HelpTopic> topics
            = {{"{Bingo.tour_level}", {{"bingoLevelAndCurrency1", "hudOverlay"}, {"bingoLevelAndCurrency2", "hudOverlay"}},
                   HelpTopic::Right, 350},
                {"{Bingo.tour_game}",
                    {{"bingoLobbyGameIntro1", "theme1"}, {"bingoLobbyGameIntro2", "theme1"}, {"bingoLobbyGameIntro3", "theme1"},
                        {"bingoLobbyGameIntro4", "theme1"}},
                    HelpTopic::Right, 350},
                {"{Bingo.tour_navigation}", {{"bingoNavArrows", "scrollRightButtonContainer"}}, HelpTopic::Left, 300}};
        auto help = make<view::BaseHelp2View>("baseHelp2Layout.json", topics, layout());
        help->overHUD = true;
        listenOnce(help->closeSignal, [this] { view().ftueFinishedSignal.dispatch(); });
        listenOnce(view().ftueFinishedSignal, [this] { showHelper(false); });
        _help = help.get();
        _layers->layerAddChild(view::Layer::HUD, help);
    }
    void showHelper(bool isShown) const
    {
        setShownIfThere("helperContainer", isShown);
        if (_scroll)
            _scroll->setScrollActive(!isShown);
    }

    std::vector<Ref<const BingoLocationSpec>> _halls;
    service::IBingoService::Counts _counts;
    std::map<int, int32_t> _invented; // made-up numbers of players, by index of the hall
    Ref<mediator::MapScroll> _scroll;
    Ref<mediator::WaysToFriends> _friends;
    Weak<view::BaseHelp2View> _help; // above the bar, so not within this view
    int _selected = -1, _numPictures = 0;
    Fact _fact = Collections;
    bool _isEntering = false;
    std::vector<resources::ResourceRef<TextureResource>> _pictures;

    Inject<Injector> _injector;
    Inject<model::Collected> _collected;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
    Inject<resources::ResourceManager> _resources;
    Inject<service::IBingoService> _service;
    Inject<signals::command::PlayBingoCommandSignal> _play{"PlayBingoCommandSignal"};
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<sounds::SoundManager> _sounds;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _hideLoading{"HideLoadingViewSignal"},
        _gameInteractive{"GameInteractiveSignal"}, _playerLoaded{"PlayerDataLoadedSignal"};
};

class PlayBingoCommand : public Command {
public:
    void execute(int specId)
    {
        _sounds->stopMusic();
        _service->setupGame(specId);
    }

private:
    Inject<service::IBingoService> _service;
    Inject<sounds::ISoundManager> _sounds;
};

}

namespace features {

void installBingoLobby(Kernel& k)
{
    k.injector.value(view::MakeView([] { return make<BingoLobbyView>(); }), "BingoLobbyView");
    k.mediators.map<BingoLobbyView, BingoLobbyViewMediator>();
    k.commands.map<signals::command::PlayBingoCommandSignal, PlayBingoCommand>("PlayBingoCommandSignal");
}

}
