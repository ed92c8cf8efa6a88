#include "core/Dependency.h"
#include "data/Amf.h"
#include "data/Zip.h"
#include "display/ImageFiles.h"
#include "media/Sound.h"
#include "resources/ResourceBundle.h"
#include "resources/Scene.h"
#include "resources/resourceTypes/BitmapFontResource.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "support/SoundFile.h"

using namespace resources;
using namespace resources::resourceTypes;
using Lines = Scene::Lines;

namespace {

// Uses a bundle like a view.
struct View {
    explicit View(Scene& scene)
        : scene(scene)
        , bundle(make<ResourceBundle>())
    {
    }
    void load()
    {
        bundle->load(scene.scope.bind([this] { scene.told.push_back("view loaded"); }),
            scene.scope.bind([this](BaseResource& resource) { scene.told.push_back(resource.name() + " later"); }),
            scene.scope.bind([this] { scene.told.push_back("view failed"); }));
    }
    void need(std::string name, LoadOptions options = {.deferrable = false})
    {
        bundle->addResource<DataResource>(name, name + ".txt", options);
    }

    Scene& scene;
    Ref<ResourceBundle> bundle;
};

struct PlayerData : Dependency {
    bool isReady() const override { return isThere; }
    BaseSignal& onReady() override { return ready; }
    bool isThere = false;
    BaseSignal ready{"ready"};
};

Bytes dataBundle(std::initializer_list<std::pair<std::string_view, Value>> entries)
{
    return amf::write(Value::map({{"index", Value::map(entries)}, {"size", 1}}), "DataBundle");
}

}

TEST(ResourceBundles, AreCompleteWithAllThatTheViewNeeds)
{
    Scene scene;
    for (const char* name : {"a", "b", "low", "late"})
        scene.files["tablet43/" + std::string(name) + ".txt"] = text(name);
    View view(scene);
    view.need("low", {.priority = net::Priority::Low, .deferrable = false});
    view.need("a");
    view.need("b");
    view.need("late", {});
    view.bundle->addResource<DataResource>("same file", "a.txt", {.deferrable = false});
    view.bundle->addResource<DataResource>("a", "other.txt", {.deferrable = false});
    view.bundle->addResource<DataResource>("nothing", "", {.deferrable = false});
    PlayerData player, readyOne;
    readyOne.isThere = true;
    view.bundle->addDependency(player);
    view.bundle->addDependency(readyOne);
    scene.failures["tablet43/low.txt"] = 1;

    view.load();
    EXPECT_EQ(scene.takeTold(), Lines());
    scene.frames(10);
    EXPECT_EQ(scene.takeTold(), Lines({"late later"}));
    player.ready.dispatch();
    EXPECT_EQ(scene.takeTold(), Lines({"view loaded"}));
    EXPECT_EQ(view.bundle->getResource<DataResource>("low")->data().text(), "low");
    EXPECT_EQ(view.bundle->getResource("same file"), view.bundle->getResource("a"));

    // A row that returns to its list loads its bundle again.
    player.isThere = true;
    view.bundle->unload();
    EXPECT_EQ(scene.profile(), Lines());
    view.load();
    scene.frames(10);
    EXPECT_EQ(scene.takeTold(), Lines({"late later", "view loaded"}));

    View empty(scene);
    empty.load();
    EXPECT_EQ(scene.takeTold(), Lines()) << "never inside the call";
    scene.frames(1);
    EXPECT_EQ(scene.takeTold(), Lines({"view loaded"}));
}

TEST(ResourceBundles, ReleaseWhatTheyHaveAskedForAndNoMore)
{
    Scene scene;
    for (const char* name : {"a", "c"})
        scene.files["tablet43/" + std::string(name) + ".txt"] = text(name);
    auto others = scene.resources.loadResource<DataResource>("c.txt");
    auto broken = scene.resources.loadResource<DataResource>("b.txt");
    scene.frames(10);
    ASSERT_TRUE(broken->didFail());

    View view(scene);
    PlayerData player;
    view.bundle->addDependency(player);
    for (const char* name : {"a", "b", "c"})
        view.need(name);
    view.need("late", {});
    view.load();
    EXPECT_EQ(others->referenceCount(), 1) << "the one before has failed already";
    scene.frames(5);
    EXPECT_EQ(scene.takeTold(), Lines({"view failed"})) << "once, whatever else it waits for";
    view.bundle->unload();
    EXPECT_EQ(others->referenceCount(), 1);
    EXPECT_EQ(broken->referenceCount(), 1);
    EXPECT_EQ(scene.profile().size(), 2u);

    // A view that closes while it loads.
    view.bundle->removeResource("b");
    scene.delay = 40;
    view.load();
    scene.seconds(31);
    EXPECT_TRUE(std::ranges::any_of(scene.logged(),
        [](const std::string& line) { return line.ends_with("Still waiting for following resources: a, late, "); }));
    view.bundle = nullptr;
    scene.seconds(10);
    EXPECT_EQ(scene.profile().size(), 2u);
    EXPECT_EQ(scene.takeTold(), Lines());
}

TEST(ResourceBundles, MayEndInTheirOwnCallbacks)
{
    Scene scene;
    scene.files["tablet43/a.txt"] = text("a");
    for (const bool isDeferrable : {false, true}) {
        auto bundle = make<ResourceBundle>();
        bundle->addResource<DataResource>(
            "a", "a.txt", {.deferrable = isDeferrable}, scene.scope.bind([&](BaseResource&) { bundle->unload(); }));
        bundle->addResource<DataResource>(
            "b", "b.txt", {.deferrable = isDeferrable}, {}, scene.scope.bind([&](BaseResource&) { bundle = nullptr; }));
        bundle->load(scene.scope.bind([&] { bundle = nullptr; }));
        scene.frames(10);
        EXPECT_EQ(scene.profile(), Lines());
    }
}

TEST(ResourceBundles, KnowWherePicturesAre)
{
    struct Case {
        const char *name, *image, *url0, *url1;
    };
    for (const Case& each : {Case{"Common", "", "images2/Common.webp", "images2/Common.json"},
             Case{"images2/A", "", "images2/A.webp", "images2/A.json"}, Case{"B", "x/B.jxr", "x/B.jxr", "x/B.json"}}) {
        auto atlases = make<ResourceBundle>();
        atlases->addTextureAtlas(each.name, each.image);
        EXPECT_EQ(atlases->resourceBundleItems()[0].urls.url0, each.url0);
        EXPECT_EQ(atlases->resourceBundleItems()[0].urls.url1, each.url1);
    }

    Scene scene;
    scene.resources.manifest.initializeTextureManifest(Value::map({{"Common", "Shared"}}));
    scene.files["tablet43/images2/Shared.webp"] = display::writeWebp(plainPicture(16, 8, 0xFF0000), 100);
    scene.files["tablet43/images2/Shared.json"] = atlasDescription("Common");
    scene.files["tablet43/images2/Letters.webp"] = scene.files["tablet43/images2/Shared.webp"];
    scene.files["tablet43/images2/Letters.fnt"] = fontDescription();
    auto bundle = make<ResourceBundle>();
    bundle->addTextureAtlas("Shared");
    bundle->addBitmapFont("Letters");
    bundle->load(scene.scope.bind([] {}));
    EXPECT_FALSE(bundle->getTextureAtlas("Common/Right")) << "not yet";
    scene.frames(6);
    EXPECT_TRUE(bundle->getTextureAtlas("Common/Right"));
    EXPECT_FALSE(bundle->getTextureAtlas("Other/Right"));
    EXPECT_EQ(bundle->getColor("Common/Guide"), Color(0xCF8600));
    EXPECT_FALSE(bundle->getColor("Common/Left"));
    EXPECT_TRUE(bundle->getResource<BitmapFontResource>("Letters")->bitmapFont());

    bundle->insertResourceItem("Mine", scene.resources.loadResource<DataResource>("mine.txt"));
    EXPECT_TRUE(bundle->getResource("Mine"));
    EXPECT_THROW(bundle->insertResourceItem("Letters", {}), std::logic_error);
}

TEST(DataBundles, GiveOutTheirFiles)
{
    Scene scene;
    const Bytes picture = display::writeWebp(plainPicture(16, 8, 0xFF0000), 100);
    const Bytes inner = dataBundle({{"inner.txt", text("inner")}});
    scene.files["tablet43/theme.amf"] = zip::deflate(dataBundle({
        {"tablet43/images2/Reels.webp", picture},
        {"tablet43/images2/Reels.json", atlasDescription("Reels")},
        {"images2/Half.webp", picture},
        {"inner.amf", inner},
        {"a.txt", text("theirs")},
        {"late.txt", text("late")},
        {"Late.webp", picture},
    }));
    auto lost = scene.resources.loadResource<DataResource>("late.txt");
    auto bare = scene.resources.loadResource<TextureResource>("Late.jxr");
    scene.frames(8);
    ASSERT_TRUE(lost->didFail());
    auto theme = scene.resources.loadResource<DataBundleResource>("theme.amf");
    scene.frames(5);
    ASSERT_TRUE(theme->isLoaded());
    scene.asked();

    EXPECT_TRUE(scene.resources.addResourceFromDataBundle(*theme, "late.txt", classOf<DataResource>()));
    EXPECT_TRUE(lost->isLoaded() && !lost->didFail()) << "what was nowhere else";
    lost.reset();
    ASSERT_TRUE(bare->didFail());
    EXPECT_TRUE(scene.resources.addResourceFromDataBundle(*theme, "Late.jxr", classOf<TextureResource>()));
    EXPECT_TRUE(bare->isLoaded() && !bare->didFail());
    EXPECT_EQ(bare->texture()->pixelWidth(), 16) << "and no longer what stood in for it";
    bare.reset();

    auto reels = scene.resources.loadResource<TextureAtlasResource>({"images2/Reels.jxr", "images2/Reels.json"});
    ASSERT_TRUE(reels->isLoaded()) << "at once";
    const Ref<display::Texture> left = reels->textureAtlas()->texture("Reels/Left");
    auto half = scene.resources.loadResource<TextureAtlasResource>({"images2/Half.webp", "images2/Half.json"});
    EXPECT_FALSE(half->fromBundle()) << "one of its files is elsewhere";
    auto nested = scene.resources.loadResource<DataBundleResource>("inner.amf");
    auto text = scene.resources.loadResource<DataResource>("inner.txt");
    EXPECT_EQ(text->data().text(), "inner");
    EXPECT_EQ(theme->numChildren(), 2);
    EXPECT_EQ(theme->getChildResource(0), reels.get());
    EXPECT_EQ(theme->getChildResource(2), nullptr);
    nested.reset();
    EXPECT_EQ(theme->numChildren(), 1) << "who has gone is not fed again";

    reels->dump();
    EXPECT_FALSE(left->name());
    reels->loadFromBundle();
    EXPECT_TRUE(left->name());
    theme.reset();
    scene.window->renewContext();
    scene.frames(3);
    EXPECT_TRUE(reels->isLoaded() && left->name()) << "also without its bundle";
    EXPECT_EQ(scene.asked().size(), 6u) << "only the half one was ever asked for";

    auto made = scene.resources.addResourceFromDataBundle(
        *scene.resources.loadResource<DataBundleResource>("theme.amf"), "a.txt", classOf<DataResource>());
    EXPECT_TRUE(made);
}

TEST(SoundBundles, PlayTheirSounds)
{
    Scene scene;
    media::Mixer mixer(scene.loop);
    mixer.setStepped(true);
    scene.injector.share(mixer);
    const Bytes sound = SoundFile().write(0.1, tone(440));
    scene.files["tablet43/sounds.amf"] = dataBundle({{"sounds/Win.mp3", sound}});
    scene.files["tablet43/one.mp3"] = sound;
    auto bundle = scene.resources.loadResource<SoundBundleResource>("sounds.amf");
    auto one = scene.resources.loadResource<SoundResource>("one.mp3");
    scene.frames(3);
    EXPECT_TRUE(one->playSound());
    EXPECT_TRUE(bundle->playSound("sounds/Win.mp3"));
    EXPECT_TRUE(bundle->playSound("sounds/Win.mp3", 0, 2, 0.5));
    EXPECT_TRUE(bundle->hasEntry("sounds/Win.mp3"));
    EXPECT_FALSE(bundle->hasEntry("sounds/win.mp3"));
    EXPECT_FALSE(bundle->playSound("sounds/win.mp3"));
}

TEST(Sounds, BeginBeforeTheWholeFileHasCome)
{
    Scene scene;
    media::Mixer mixer(scene.loop);
    mixer.setStepped(true);
    scene.injector.share(mixer);
    scene.files["tablet43/music.mp3"] = SoundFile{"mp3", "libmp3lame", 44100}.write(30, tone(200));
    scene.files["tablet43/click.mp3"] = SoundFile{"mp3", "libmp3lame", 44100}.write(1, tone(200));
    scene.lasts = 10;
    auto music = scene.resources.loadResource<SoundResource>(
        "music.mp3", {}, scene.tell<SoundResource>(), scene.tellFailure<SoundResource>());
    auto click = scene.resources.loadResource<SoundResource>(
        "click.mp3", {}, scene.tell<SoundResource>(), scene.tellFailure<SoundResource>());
    scene.seconds(6);
    EXPECT_EQ(scene.takeTold(), Lines{"music loaded"});
    const Ref<media::Voice> voice = music->playSound();
    ASSERT_TRUE(voice);
    const auto begun = music->sound();
    scene.seconds(6);
    EXPECT_EQ(scene.takeTold(), Lines{"click loaded"});
    EXPECT_EQ(music->sound(), begun) << "it goes on with the same";
    EXPECT_TRUE(voice->isPlaying());
}

TEST(Sounds, GoOnAfterABrokenDownload)
{
    Scene scene;
    media::Mixer mixer(scene.loop);
    mixer.setStepped(true);
    scene.injector.share(mixer);
    scene.files["tablet43/music.mp3"] = SoundFile{"mp3", "libmp3lame", 44100}.write(30, tone(200));
    scene.breaks["tablet43/music.mp3"] = 1;
    scene.lasts = 10;
    auto music = scene.resources.loadResource<SoundResource>("music.mp3");
    scene.seconds(4);
    const Ref<media::Voice> voice = music->playSound(0, 1);
    ASSERT_TRUE(voice);
    std::vector<float> second(size_t(media::samplesPerSecond) * 2);
    for (int i = 0; i < 20; ++i) {
        mixer.mix(second);
        scene.seconds(1);
    }
    EXPECT_NEAR(voice->position(), 20'000, 1) << "beyond the half that came first";
}
