#include "Task.h"
#include "app/Features.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "records/GameSettings.h"
#include "records/SharedSpecs.h"
#include "server/GameSpecService.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "support/game/TestGame.h"
#include "viewLayout/ILayoutDataModel.h"
#include <filesystem>
#include <set>

namespace {

// Reads the packed content with the game's own classes.
class Content : public testing::Test {
protected:
    Content()
    {
        features::installCore(game);
        game.injector.value(TestGame::server, "serverUrl");
        game.injector.value(get<device::DeviceInfo>().application.version, "appVersion");
        game.injector.value(game.epochMilliseconds(), "gameStartTime");
        features::installServer(game);
        features::installViewLayout(game);
    }
    template <class T> T& get() { return game.injector.get<T>(); }
    Bytes shipped(const char* path) { return get<device::Files>().read(device::Place::App, path).value(); }

    TestGame game;
};

}

TEST_F(Content, SpecsComeTheWayTheGameAsksForThem)
{
    auto& service = get<service::GameSpecService>();
    service.loadStartupData();
    game.seconds(1);
    service.loadGameSpecs();
    game.seconds(1);

    auto& specs = get<model::GameSpecs>();
    ASSERT_TRUE(specs.isReady());
    ASSERT_TRUE(specs.startupData());
    EXPECT_FALSE(specs.startupData()->slotSpecs.isEmpty());
    EXPECT_TRUE(specs.allowFeedPublish());
    EXPECT_EQ(specs.settings().setCookiePlatforms, std::vector<std::string>{"ANDROID"});
    const auto reward = specs.getSpec<dataModel::spec::RewardSetSpec>(4101);
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->rewards.size(), 1u);
}

TEST_F(Content, LayoutsComeInTheirPack)
{
    auto& store = get<model::ILayoutDataModel>();
    store.init(shipped("layouts.pack"));
    size_t layouts = 0;
    std::error_code noneYet;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/layouts", noneYet)) {
        const std::string path = file.path().generic_string(), name = path.substr(std::string_view("content/layouts/").size());
        const bool isOfOneMachine = name.starts_with("slots/") && name.find('/', 6) != name.npos
            && !name.starts_with("slots/template/") && !name.starts_with("slots/classic/");
        if (file.path().extension() != ".json" || isOfOneMachine)
            continue;
        ++layouts;
        EXPECT_EQ(store.getLayoutData(name), json::read(pack::readFile(path).text())) << name;
    }
    EXPECT_EQ(store.getAllLayoutData().size(), layouts);
}

// All languages have the same texts with the same placeholders; missing texts are shown in English.
TEST_F(Content, LanguagesMatch)
{
    auto places = [](std::string_view text) {
        std::set<char> places;
        for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at)
            places.insert(text[at + 1]);
        return places;
    };
    const Value english = packedShelf().json("texts/en.json");
    for (const auto& file : std::filesystem::directory_iterator("content/texts")) {
        const Value language = json::read(pack::readFile(file.path().string()).text());
        for (const auto& [bundle, texts] : language.entries()) {
            for (const auto& [key, text] : texts.entries()) {
                ASSERT_TRUE(english[bundle].has(key)) << file.path() << ": nobody says " << std::string(key);
                EXPECT_EQ(places(english[bundle][key].text()), places(text.text())) << file.path() << " " << std::string(key);
            }
        }
    }
}

TEST_F(Content, TheApplicationKnowsItself)
{
    EXPECT_EQ(get<device::DeviceInfo>().application.domain, "vesperoll.example");
    const Value config = json::read(shipped("config.json").text());
    EXPECT_EQ(config["common"]["availableGames"],
        Value::list({"map:4001", "slots", "blackjack", "videopoker", "poker", "bingo", "keno"}));
    EXPECT_EQ(config["common"]["googlePlayLicenseKey"].text().size(), 392u) << "of an RSA key";
}

TEST_F(Content, EveryAssetIsFoundByPathAndByHash)
{
    ByteReader reader(shipped("manifest.amf"));
    const Value manifest = amf::read(reader);
    ASSERT_GT(manifest.size(), 0u);
    for (const auto& [path, hash] : manifest.entries()) {
        const std::string address = "https://assets2.vesperoll.example/", name(path);
        const size_t ending = std::min(name.rfind('.'), name.size());
        const auto byPath = game.send({.address = address + name + "?hash=1"});
        const auto byHash = game.send({.address = address + hash.toText() + name.substr(ending) + "?orig=" + name});
        EXPECT_EQ(byPath->status, 200) << name;
        EXPECT_EQ(byHash->body, byPath->body) << name;
    }
    EXPECT_EQ(game.send({.address = "https://assets1.vesperoll.example/../app/config.json"})->status, 404);

    const Bytes names = shipped("shipped.txt");
    for (std::string_view list = names.text(); !list.empty();) {
        const std::string path(list.substr(0, list.find('\n')));
        list.remove_prefix(path.size() + 1);
        EXPECT_TRUE(get<device::Files>().exists(device::Place::App, "assets/" + path)) << path;
    }
}
