#include "animations/AnimationTween.h"
#include "app/Features.h"
#include "data/Json.h"
#include "display/Quad.h"
#include "media/silent/SilentAudioDevice.h"
#include "resources/ResourceBundle.h"
#include "resources/Scene.h"
#include "sounds/Presses.h"
#include "sounds/SoundManager.h"
#include "support/SoundFile.h"
#include "support/game/Shown.h"
#include "ui/controls/ZAZButton.h"
#include "view/BaseView.h"
#include "viewLayout/ILayoutDataModel.h"

using sounds::MiniSoundManager;
using sounds::Sound;
using sounds::SoundManager;
using ui::controls::ZAZButton;

namespace {

// The game's sounds with a recorded output. Each file is a tone of its own frequency, so that the test can recognise it.
struct Studio : Scene {
    Studio()
    {
        injector.share(mixer);
        mixer.setStepped(true);
        features::installSounds(*this);
    }

    SoundManager& root() { return injector.get<SoundManager>(); }
    void addFile(const std::string& path, double frequency, double seconds)
    {
        files["tablet43/" + path] = SoundFile().write(seconds, tone(frequency, 0.1));
    }

    // Records the last frame of so many seconds.
    void hear(double seconds)
    {
        for (int i = 0; i < std::lround(seconds * 60); ++i) {
            frames(1);
            heard.assign(size_t(media::samplesPerSecond / 60) * 2, 0);
            mixer.mix(heard);
            mixer.deliverEnds();
        }
    }
    // The volume of a tone: 1 is the full level of a file. Use multiples of 60 Hz, which fit a frame in whole waves.
    double level(double frequency) const
    {
        double sine = 0, cosine = 0;
        const size_t count = heard.size() / 2;
        for (size_t i = 0; i < count; ++i) {
            const double angle = 2 * M_PI * frequency * double(i) / media::samplesPerSecond;
            sine += heard[2 * i] * std::sin(angle);
            cosine += heard[2 * i] * std::cos(angle);
        }
        return std::hypot(sine, cosine) * 2 / double(count) / 0.1;
    }

    media::Mixer mixer{loop};
    std::vector<float> heard;
};

Value musicList()
{
    Value list = Value::map();
    for (int i = 0; i < 4; ++i)
        list.set("themeMusic" + std::to_string(i), Value::map({{"url", "sounds/theme" + std::to_string(i) + ".wav"}}));
    return Value::map({{"musicList", list}});
}

}

// The four levels of music start together, and only one is audible.
TEST(Music, FadesBetweenItsLevels)
{
    Studio game;
    for (int i = 0; i < 4; ++i)
        game.addFile("sounds/theme" + std::to_string(i) + ".wav", 600 + 300 * i, 2);
    const Ref<MiniSoundManager> machine = game.root().createMiniSoundManager("MachineView");
    machine->applySoundList(musicList());
    auto levels = [&] {
        std::vector<double> all;
        for (int i = 0; i < 4; ++i)
            all.push_back(std::round(game.level(600 + 300 * i) * 100) / 100);
        return all;
    };

    machine->playThemeMusic(2);
    game.hear(2);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0.7, 0}));
    machine->playThemeMusic(3);
    game.hear(0.5);
    const std::vector<double> half = levels();
    EXPECT_NEAR(half[2] + half[3], 0.7, 0.03) << "they cross without a gap";
    EXPECT_GT(half[2], 0.1);
    EXPECT_GT(half[3], 0.1);
    game.hear(1);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0.7}));
    machine->incrementThemeMusic(); // already at the highest level
    machine->decrementThemeMusic(false);
    game.hear(3);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0.7})) << "it repeats";

    machine->duckMusic(1);
    game.hear(0.5);
    EXPECT_LT(game.level(1500), 0.02);
    game.hear(1);
    EXPECT_NEAR(game.level(1500), 0.7, 0.01);
    machine->fadeOutMusic();
    machine->fadeOutMusic(1, 0.2);
    game.hear(0.1);
    EXPECT_GT(game.level(1500), 0.5) << "the second fade begins where the first one is";
    game.hear(1.4);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0.14})) << "quieter, not joined by the other levels";
    machine->fadeInMusic();

    // The volume set by the player applies to all sounds.
    game.root().setMusicVolume(0);
    game.hear(0.1);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0}));
    game.root().setMusicVolume(0.5);
    game.hear(1.5);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0.35})) << "only the present level comes back";
    game.root().stopMusic();
    game.hear(0.1);
    EXPECT_EQ(levels(), (std::vector<double>{0, 0, 0, 0}));
}

// A sound list also sets volume and loops.
TEST(Music, IsPlayedAsItsListSays)
{
    Studio game;
    game.addFile("sounds/theme0.wav", 600, 0.5);
    const Ref<MiniSoundManager> view = game.root().createMiniSoundManager("IntroView");
    Value lists = musicList();
    lists.set("musicRepeat", false);
    lists.set("musicVolume", 0.5);
    view->applySoundList(lists);
    view->playMusicFromList("themeMusic0");
    game.hear(0.3);
    EXPECT_NEAR(game.level(600), 0.5, 0.01);
    game.hear(0.7);
    EXPECT_EQ(game.level(600), 0) << "once";
}

// Start, stop and restart while the music still loads.
TEST(Music, PlaysOnceWhenItHasCome)
{
    for (const char* ending : {".wav", ".m4a"}) {
        SCOPED_TRACE(ending);
        Studio game;
        const std::string url = std::string("sounds/song") + ending;
        game.addFile(url, 600, 2);
        game.delay = 0.5;
        game.root().playMusic(url);
        game.hear(0.1);
        game.root().muteMusic();
        game.hear(0.1);
        game.root().unmuteMusic();
        game.root().playMusic(url, 1, 0, false);
        game.hear(3);
        EXPECT_NEAR(game.level(600), 1, 0.02);
        game.root().playMusic(url, 1, 0, false);
        game.hear(2);
        EXPECT_NEAR(game.level(600), 1, 0.02);
    }
}

TEST(SoundCollections, PickTheirNext)
{
    auto collection = [](const char* access, std::vector<int> weights) {
        auto made = make<sounds::dataModel::SoundCollectionData>();
        made->access = access;
        for (size_t i = 0; i < weights.size(); ++i) {
            auto sound = make<sounds::dataModel::WeightedSoundData>();
            sound->soundId = std::string(1, char('a' + i));
            sound->weight = weights[i];
            made->sounds.push_back(sound);
        }
        return made;
    };
    auto picks = [](const auto& collection, int count) {
        Random random(5);
        std::string all;
        for (int i = 0; i < count; ++i)
            all += collection->pick(random);
        return all;
    };
    EXPECT_EQ(picks(collection("sequential", {0, 0, 0}), 5), "abcab");
    EXPECT_EQ(picks(collection("randomnorepeat", {1, 1}), 4), "baba");
    EXPECT_EQ(picks(collection("random", {0, 5}), 4), "bbbb");
    EXPECT_EQ(picks(collection("random", {0, 0}), 3), "aaa");
    EXPECT_NEAR(double(std::ranges::count(picks(collection("random", {1, 3}), 1000), 'a')), 250, 50);
    EXPECT_EQ(picks(collection("random", {}), 2), "");
    EXPECT_EQ(picks(collection("loudest", {1}), 2), "");
    const std::string rounds = picks(collection("randomroundrobin", {1, 1, 1, 1}), 40);
    for (size_t i = 0; i < rounds.size(); i += 4)
        EXPECT_EQ(std::set<char>(rounds.begin() + long(i), rounds.begin() + long(i) + 4).size(), 4u);
}

TEST(SoundManagers, PlayTheirLists)
{
    constexpr double otherTake = 0.05; // short sounds are played at a slightly different pitch each time
    Studio game;
    game.addFile("sounds/coin.wav", 600, 0.5);
    game.addFile("sounds/card.wav", 900, 0.5);
    const Value list = Value::map({
        {"soundList",
            Value::map({{"coin", Value::map({{"url", "sounds/coin.wav"}, {"volume", 0.8}, {"priority", 5}})},
                {"card", Value::map({{"url", "{theme}card.wav"}, {"delay", 0.5}, {"priority", -1}})},
                {"lost", Value::map({{"url", "sounds/lost.wav"}})}, {"nothing", nullptr}})},
        {"soundCollections",
            Value::map({{"coins",
                Value::map(
                    {{"sounds", Value::list({Value::map({{"soundId", "coin"}})})}, {"minVolume", 0.5}, {"maxVolume", 0.5}})}})},
    });
    const Ref<MiniSoundManager> view = game.root().createMiniSoundManager("LobbyView");
    view->applySoundList(list,
        [](std::string_view text) { return text == "{theme}card.wav" ? std::string("sounds/card.wav") : std::string(text); });
    int ends = 0;
    auto ended = [&] { return game.scope.bind([&] { ++ends; }); };

    EXPECT_EQ(view->play("coin", "game", -1, ended()), "coin");
    game.hear(0.2);
    EXPECT_NEAR(game.level(600), 0.8, 0.01);
    view->setVolume("coin", 0.4);
    game.hear(0.1);
    EXPECT_NEAR(game.level(600), 0.4, 0.01);
    game.hear(0.4);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(view->getTrackBySoundId("sounds/coin.wav")) << "and it is gone";

    EXPECT_EQ(view->play("coins"), "coin");
    game.hear(0.2);
    EXPECT_NEAR(game.level(600), 0.5, 0.01);
    EXPECT_EQ(view->play("sounds/card.wav", "_ALL_", 0), "") << "a path; 0 is no volume";
    game.hear(0.2);
    EXPECT_NEAR(game.level(900), 1, 0.01);
    game.hear(1);

    // After a pause, the sound still ends at its own end.
    view->play("coin", "_ALL_", -1, ended());
    game.hear(0.2);
    view->pauseSoundBySoundId("coin");
    game.hear(1);
    EXPECT_EQ(game.level(600), 0);
    view->pauseSoundBySoundId("coin", false);
    game.hear(0.1);
    EXPECT_NEAR(game.level(600), 0.8, otherTake);
    game.hear(0.4);
    EXPECT_FALSE(view->getTrackBySoundId("sounds/coin.wav"));
    EXPECT_EQ(ends, 1) << "whoever waited does not any more";

    EXPECT_EQ(view->getSoundPriority("coin|card"), -1);
    EXPECT_EQ(view->getSoundPriority("neither"), 2147483647);
    EXPECT_FALSE(view->play("neither"));
    EXPECT_EQ(view->play("nothing"), "nothing") << "silent on purpose";
    view->play("lost", "_ALL_", 1, ended());
    game.seconds(5);
    EXPECT_EQ(ends, 1);
    bool isLogged = false;
    for (const std::string& line : game.logged())
        isLogged |= line.find("SoundManager::Failed to load sound sounds/lost.wav") != line.npos;
    EXPECT_TRUE(isLogged);

    // Muting a category stops its sounds, and applies to all views.
    view->play("coin", "game");
    game.hear(0.1);
    view->muteSound("game");
    EXPECT_TRUE(game.root().isSoundMute("game"));
    EXPECT_FALSE(view->play("coin", "game"));
    game.hear(0.1);
    EXPECT_EQ(game.level(600), 0);
    game.root().unmuteSound("game");
    game.root().setSoundVolume(0.5);
    view->play("coin", "game");
    game.hear(0.2);
    EXPECT_NEAR(game.level(600), 0.4, 0.01);

    // Another view of the same class gets its own manager, and the old manager only ends its own sounds.
    const Ref<MiniSoundManager> next = game.root().createMiniSoundManager("LobbyView");
    next->applySoundList(list);
    EXPECT_EQ(game.root().getMiniSoundManager("LobbyView"), next.get());
    next->play("sounds/coin.wav");
    view->play("card", "_ALL_", -1, ended());
    game.root().killMiniSoundManager(*view);
    game.hear(0.2);
    EXPECT_NEAR(game.level(600), 0.5, otherTake);
    EXPECT_EQ(game.root().getMiniSoundManager("LobbyView"), next.get());
    game.hear(0.6);
    EXPECT_GT(game.level(900), 0);
    game.hear(1);
    EXPECT_EQ(ends, 2);

    next->silenced = true;
    EXPECT_EQ(next->play("coin"), "coin");
    game.hear(0.2);
    EXPECT_EQ(game.level(600), 0);
    next->silenced = false;
    next->play("card"); // the test ends before this sound is loaded
}

// An animation that is stopped also stops its sound; played again, it plays the sound again.
TEST(Timelines, SoundThroughTheirView)
{
    Studio game;
    game.addFile("sounds/coin.wav", 600, 0.5);
    const Ref<MiniSoundManager> view = game.root().createMiniSoundManager("LobbyView");
    view->applySoundList(json::read(R"({"soundList": {"coin": {"url": "sounds/coin.wav"}}})"));
    const auto definition = make<animations::AnimationTween>(json::read(R"({"_type": "Timeline", "tweens": [
        {"_type": "Timeline", "tweens": [{"soundManagerId": "view::LobbyView", "soundId": "coin", "delay": 0.3}]}]})"));
    const Ref<Animation> animation = definition->createTween(game.stage());
    game.hear(0.2);
    animation->complete();
    game.hear(0.3);
    EXPECT_EQ(game.level(600), 0);
    animation->restart();
    game.hear(0.2);
    EXPECT_EQ(game.level(600), 0);
    game.hear(0.3);
    EXPECT_NEAR(game.level(600), 1, 0.01);
}

TEST(Timelines, TurnTheSoundsOfTheirViewDown)
{
    struct Beach : view::BaseView {
        Beach()
            : BaseView("beach.json")
        {
        }
    };
    Studio game;
    game.injector.value("casino", "product");
    game.injector.value(std::vector<std::string>{"slots"}, "availableGames");
    features::installView(game);
    game.addFile("sounds/sea.wav", 600, 2);
    game.injector.get<model::ILayoutDataModel>().addLayoutData("beach.json", json::read(R"({
        "controls": [{"id": "sand", "_type": "display.Quad", "width": 9, "height": 9}],
        "sound": {"soundList": {"sea": {"url": ["sounds/{place}.wav"]}}},
        "animations": {
            "arrive": {"_type": "Timeline", "tweens": [{"function": "playLoopSound", "target": "view", "params": ["sea", 1]}]},
            "rest": {"_type": "Timeline", "tweens": [{"function": "setVolumeOnSound", "target": "view", "params": ["sea", 0.5]}]},
            "leave": {"_type": "Timeline", "tweens": [{"function": "fadeoutSound", "target": "view", "params": ["sea", 1]}]}
        }})"));
    auto beach = make<Beach>();
    beach->setContextValue("place", "sea");
    game.stage().addChild(beach);
    game.hear(0.5);
    for (const auto& [animation, seconds, level] :
        {std::tuple{"arrive", 0.5, 1.}, {"rest", 0.5, 0.5}, {"leave", 0.5, 0.14}, {"nothing more", 1., 0.}}) {
        beach->playAnimation(animation);
        game.hear(seconds);
        EXPECT_NEAR(game.level(600), level, 0.05) << animation;
    }
}

// All sound lists that ship with the game.
TEST(SoundManagers, KnowTheSoundsOfAllScreens)
{
    Shown game;
    media::Mixer mixer(game.loop);
    game.injector.share(mixer);
    features::installSounds(game);
    game.get<BaseSignal>("AssetManifestLoadedSignal").dispatch();
    game.frames(10);
    SoundManager& sounds = SoundManager::instance();
    EXPECT_EQ(sounds.playSoundFromList("UI_Global_Click_Default"), "UI_Global_Click_Default");
    game.frames(5);
    const Sound* click = sounds.getTrackBySoundId("sounds/UI/Click.mp3");
    ASSERT_TRUE(click);
    EXPECT_TRUE(click->isPlaying());
    EXPECT_FALSE(click->hasFailed());
    sounds.playMusic("sounds/Map/Lobby_Music.mp3", 0.5);
    game.frames(5);
    ASSERT_TRUE(sounds.getTrackBySoundId("sounds/Map/Lobby_Music.mp3"));
    EXPECT_TRUE(sounds.getTrackBySoundId("sounds/Map/Lobby_Music.mp3")->isPlaying());
    sounds.stopMusic();
    sounds.muteSound();
}

TEST(Sounds, StopInTheirTimeAndEndWithoutALoudspeaker)
{
    Studio game;
    game.addFile("sounds/long.wav", 600, 20);
    SoundManager& sounds = game.root();
    sounds.playSound("sounds/long.wav", "long", "_ALL_", 1, {}, 1);
    game.hear(0.2);
    Ref<Sound> sound = sounds.getTrackBySoundId("sounds/long.wav");
    ASSERT_TRUE(sound);
    sounds.stopSoundBySoundId("long");
    EXPECT_FALSE(sounds.getTrackBySoundId("sounds/long.wav"));
    game.hear(0.5);
    EXPECT_GT(game.level(600), 0.1);
    EXPECT_LT(game.level(600), 0.9);
    game.hear(0.6);
    EXPECT_EQ(game.level(600), 0);
    EXPECT_TRUE(sound->isDisposed());

    for (int time = 0; time < 2; ++time) {
        sounds.stopSoundBySoundId("long");
        sounds.playSound("sounds/long.wav", "long");
    }
    game.hear(0.2);
    EXPECT_GT(game.level(600), 0.1) << "only what still sounds would be too loud twice";
    sounds.stopSoundBySoundId("long");

    game.files["tablet43/sounds/broken.wav"] = Bytes(std::string("no sound at all"));
    int ends = 0;
    sounds.playSound("sounds/broken.wav", "broken", "_ALL_", 1, game.scope.bind([&] { ++ends; }));
    game.hear(0.5);
    EXPECT_EQ(ends, 1) << "who counts chips until the sound ends must not wait for ever";
    EXPECT_FALSE(sounds.getTrackBySoundId("sounds/broken.wav"));
}

// Each press is heard once: by what it does, or else by a click.
TEST(Presses, AreHeardOnce)
{
    Studio game;
    game.addFile("sounds/click.wav", 600, 0.1);
    game.addFile("sounds/coin.wav", 900, 0.1);
    game.root().applySoundList(json::read(R"({"soundList": {"UI_Global_Click_Default": {"url": "sounds/click.wav"}}})"));
    const Ref<MiniSoundManager> view = game.root().createMiniSoundManager("LobbyView");
    view->applySoundList(json::read(R"({"soundList": {"coin": {"url": "sounds/coin.wav"}}})"));

    using Heard = std::pair<long, long>; // clicks and coins
    auto press = [&](std::function<void(ZAZButton&)> handle) {
        const auto button = make<ZAZButton>();
        button->setSkin(kit::ButtonSkin::Default, make<display::Quad>(40, 30));
        game.stage().addChild(button);
        game.frames(2);
        button->on(display::EventType::Triggered, game.scope.bind([&] { handle(*button); }));
        game.hand.tap(button.get());
        double clicks = 0, coins = 0;
        for (int i = 0; i < 20; ++i) {
            game.hear(1 / 60.);
            clicks = std::max(clicks, game.level(600));
            coins = std::max(coins, game.level(900));
        }
        button->removeFromParent(true);
        return Heard(std::lround(clicks), std::lround(coins));
    };

    EXPECT_EQ(press([](ZAZButton&) {}), Heard(1, 0));
    EXPECT_TRUE(sounds::Presses::hasClicked()) << "a dialog that closes now would click again";
    EXPECT_EQ(press([&](ZAZButton&) { view->play("coin"); }), Heard(0, 1));
    EXPECT_FALSE(sounds::Presses::hasClicked());
    const auto flight = make<animations::AnimationTween>(
        json::read(R"({"_type": "Timeline", "tweens": [{"soundManagerId": "LobbyView", "soundId": "coin"}]})"));
    EXPECT_EQ(press([&](ZAZButton&) { flight->createTween(game.stage()); }), Heard(0, 1)) << "it begins a little later";
    EXPECT_EQ(press([&](ZAZButton&) { game.root().playSoundFromList(sounds::clickSound); }), Heard(1, 0));
    EXPECT_EQ(press([](ZAZButton&) { sounds::Presses::answered(); }), Heard(0, 0));
    EXPECT_EQ(press([&](ZAZButton& button) {
        button.removeFromParent(true);
        game.root().killMiniSoundManager(*view);
    }),
        Heard(1, 0))
        << "it closed its dialog";
}
