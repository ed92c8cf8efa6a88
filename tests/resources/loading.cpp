#include "display/ImageFiles.h"
#include "resources/Scene.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/TextureResource.h"

using namespace resources;
using namespace resources::resourceTypes;
using Lines = Scene::Lines;

TEST(Resources, AreSharedByAllWhoAsk)
{
    Scene scene;
    auto& resources = scene.resources;
    scene.files["tablet43/a.json"] = text("[1]");
    auto first = resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>("first"));
    auto second = resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>("second"));
    EXPECT_EQ(first.get(), second.get());
    EXPECT_EQ(scene.takeTold(), Lines());
    scene.frames(3);
    EXPECT_EQ(scene.takeTold(), Lines({"first loaded", "second loaded"}));
    EXPECT_EQ(first->data()[0], Value(1));
    EXPECT_EQ(scene.profile(), Lines({"a.json:resources.resourceTypes::JSONResource - 2"}));

    auto third = resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>("third"));
    EXPECT_EQ(scene.takeTold(), Lines()) << "never inside the call";
    scene.frames(1);
    EXPECT_EQ(scene.takeTold(), Lines({"third loaded"}));

    auto fourth = resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>("fourth"));
    fourth.reset();
    scene.frames(1);
    EXPECT_EQ(scene.takeTold(), Lines()) << "who has let go hears nothing";
    EXPECT_EQ(scene.asked(), Lines({"tablet43/a.json"}));
    EXPECT_FALSE(resources.loadResource<JSONResource>(" \t"));
}

TEST(Resources, StayAsLongAsTheirLastHolderWants)
{
    Scene scene;
    auto& resources = scene.resources;
    scene.files["tablet43/a.json"] = text("[1]");
    resources.loadResource<JSONResource>("a.json", {.ttl = 30}, scene.tell<JSONResource>());
    EXPECT_EQ(scene.profile().size(), 1u) << "although nobody holds it";
    scene.seconds(10);
    auto again = resources.loadResource<JSONResource>("a.json", {.ttl = 30});
    EXPECT_TRUE(again->isLoaded());
    scene.seconds(40);
    EXPECT_EQ(scene.profile().size(), 1u) << "the new holder stops the clock";
    again.reset();
    scene.seconds(29);
    EXPECT_EQ(scene.profile().size(), 1u);
    scene.seconds(2);
    EXPECT_EQ(scene.profile(), Lines());
    EXPECT_EQ(scene.asked().size(), 1u);

    // Without a wish to keep it, a resource is removed with its last reference, also within its own callback and while it loads.
    ResourceRef<JSONResource> brief;
    brief = resources.loadResource<JSONResource>("a.json", scene.scope.bind([&] { brief.reset(); }));
    resources.loadResource<DataResource>("a.json");
    EXPECT_EQ(scene.profile().size(), 1u);
    scene.frames(5);
    EXPECT_EQ(scene.profile(), Lines());

    resources.loadResource<JSONResource>("a.json").keep();
    resources.loadResource<JSONResource>("a.json");
    EXPECT_EQ(scene.profile().size(), 1u);
    resources.unloadResource<JSONResource>("a.json");
    EXPECT_EQ(scene.profile(), Lines());
    auto held = resources.loadResource<JSONResource>("a.json");
    resources.unloadResource<JSONResource>("a.json");
    EXPECT_EQ(held->referenceCount(), 1) << "nobody can give back what others hold";
}

TEST(Resources, MayLieInTheGameItself)
{
    Scene scene;
    auto& resources = scene.resources;
    scene.files["tablet43/a.json"] = text("[1]");
    auto asked = resources.loadResource<JSONResource>("a.json");
    auto own = resources.addEmbeddedResource<JSONResource>("a.json", {text("[2]")});
    scene.frames(3);
    EXPECT_EQ(asked->data()[0], Value(2)) << "it replaces the download";
    EXPECT_EQ(resources.getResource<JSONResource>("a.json"), own.get());

    resources.unloadAllResourcesNow();
    EXPECT_EQ(scene.profile(), Lines());
    own.reset();
    auto again = resources.loadResource<JSONResource>("a.json");
    scene.frames(3);
    EXPECT_EQ(again->data()[0], Value(1));
}

TEST(Resources, KnowAPictureInAnyFormatButNotStrangersPictures)
{
    Scene scene;
    auto& resources = scene.resources;
    auto load = [&](const char* url) { return resources.loadResource<TextureResource>(url, {.decorate = false}); };
    auto png = load("images2/Common.png"), webp = load("images2/common.webp"), other = load("images2/Common.png.json");
    EXPECT_EQ(png.get(), webp.get());
    EXPECT_NE(png.get(), other.get());
    auto anna = load("https://faces.example/aB1.jpg"), ben = load("https://faces.example/ab1.jpg");
    EXPECT_NE(anna.get(), ben.get()) << "two players with one face";
    auto plain = load("http://faces.example/c.jpg");
    EXPECT_EQ(plain->urls()[0], "https://faces.example/c.jpg");
}

TEST(Resources, AreTriedThreeTimes)
{
    struct Case {
        const char* what;
        int failures;
        Lines told;
        size_t requests;
        Lines samples;
    };
    const std::string file = " https___two_maker_example_tablet43_a_json_hash_1";
    const Case cases[] = {
        {"at once", 0, {"a loaded"}, 1, {}},
        {"once in vain", 1, {"a loaded"}, 2, {"retry" + file, "retry_success" + file}},
        {"always in vain", 3, {"a failed"}, 3, {"retry" + file, "retry" + file, "error" + file + " zaz", "retry_fail" + file}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        Scene scene;
        scene.files["tablet43/a.json"] = text("{}");
        scene.failures["tablet43/a.json"] = each.failures;
        auto resource
            = scene.resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>(), scene.tellFailure<JSONResource>());
        scene.tally.samples.clear();
        scene.seconds(1);
        EXPECT_EQ(scene.takeTold(), each.told);
        EXPECT_EQ(scene.asked().size(), each.requests);
        EXPECT_EQ(scene.tally.samples, each.samples);
        auto later = scene.resources.loadResource<JSONResource>(
            "a.json", scene.tell<JSONResource>("later"), scene.tellFailure<JSONResource>("later"));
        scene.frames(2);
        EXPECT_EQ(scene.takeTold().size(), 1u) << "who comes later hears the same";
        EXPECT_EQ(scene.asked(), Lines());
    }
}

// A train drives through a tunnel.
TEST(Resources, WaitUntilTheLineIsBack)
{
    for (const double tunnel : {1.5, 11.5}) {
        Scene scene;
        scene.files["tablet43/a.json"] = text("{}");
        scene.isCut = true;
        auto resource = scene.resources.loadResource<JSONResource>("a.json", scene.tell<JSONResource>());
        scene.seconds(tunnel);
        scene.isCut = false;
        scene.seconds(1);
        EXPECT_EQ(scene.takeTold(), Lines({"a loaded"})) << tunnel;
        EXPECT_EQ(scene.asked().size(), tunnel < 2 ? 2u : 3u);
    }
}

TEST(Resources, LetTheScreenGoBeforeFaces)
{
    Scene scene;
    std::vector<ResourceRef<DataResource>> faces;
    scene.delay = 1;
    for (int i = 0; i < 3; ++i) {
        const std::string path = "face" + std::to_string(i) + ".txt";
        scene.files["tablet43/" + path] = text("x");
        faces.push_back(
            scene.resources.loadResource<DataResource>(path, {.priority = net::Priority::Low}, scene.tell<DataResource>()));
    }
    scene.seconds(0.5);
    scene.files["tablet43/screen.txt"] = text("x");
    auto screen = scene.resources.loadResource<DataResource>("screen.txt", scene.tell<DataResource>());
    scene.seconds(3);
    EXPECT_EQ(scene.takeTold(), Lines({"screen loaded", "face0 loaded", "face1 loaded", "face2 loaded"}));
}

// Addresses of players' pictures contain access keys, which must not appear in the log.
TEST(Resources, TellNobodyTheKeysOfStrangers)
{
    Scene scene;
    scene.files["face.jpg"] = text("no picture");
    auto face = scene.resources.loadResource<TextureResource>("https://faces.example/face.jpg?token=abc", {.decorate = false});
    auto missing = scene.resources.loadResource<JSONResource>("https://faces.example/x.json?token=abc", {.decorate = false});
    scene.frames(10);
    EXPECT_TRUE(face->didFail() && missing->didFail());
    for (const std::string& sample : scene.tally.samples)
        EXPECT_EQ(sample.find("abc"), sample.npos) << sample;
    EXPECT_FALSE(scene.logged().empty());
    for (const std::string& line : scene.logged())
        EXPECT_EQ(line.find("abc"), line.npos) << line;
}

TEST(Resources, TellWhatTakesLong)
{
    Scene scene;
    scene.files["tablet43/a.txt"] = scene.files["tablet43/b.txt"] = text("x");
    scene.delay = 7.9;
    auto slow = scene.resources.loadResource<DataResource>("a.txt");
    scene.seconds(9);
    scene.delay = 4.9;
    auto quick = scene.resources.loadResource<DataResource>("b.txt");
    scene.seconds(6);
    const auto is = [](const std::string& sample) { return sample.starts_with("long"); };
    ASSERT_EQ(std::ranges::count_if(scene.tally.samples, is), 1);
    const size_t place = size_t(std::ranges::find_if(scene.tally.samples, is) - scene.tally.samples.begin());
    EXPECT_EQ(scene.tally.samples[place], "long a.txt");
    EXPECT_EQ(scene.tally.values[place], 7000u);
}
