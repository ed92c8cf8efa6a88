#include "device/Files.h"
#include "device/DeviceInfo.h"
#include "device/LifeCycle.h"
#include "device/SecureStore.h"
#include "support/TestDevice.h"
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace device {

namespace fs = std::filesystem;

namespace {

class FilesTest : public TestDevice {
protected:
    Files& files = get<Files>();
};

std::string content(std::optional<Bytes> bytes)
{
    return bytes ? std::string(bytes->text()) : "nothing";
}

}

TEST_F(FilesTest, OnlyCleanPathsAreFollowed)
{
    for (std::string good :
        {"a", "a/b.json", "cachedAssets/tablet43/Common.webp/0f.webp", "Größe und Maß/ß.txt", "..a/...", "a b"})
        EXPECT_EQ(Files::cleanPath(good), good);
    for (std::string bad : {std::string(), std::string("/etc/passwd"), std::string("a//b"), std::string("a/"), std::string("."),
             std::string("a/../b"), std::string(".."), std::string("a\\b"), std::string("c:x"), std::string("a\nb"),
             std::string("a\0b", 3), std::string("a\xFF"), std::string(256, 'a'),
             std::string(600, 'a') + "/" + std::string(600, 'b')})
        EXPECT_FALSE(Files::cleanPath(bad)) << bad;
}

TEST_F(FilesTest, FilesStayWithinTheirPlace)
{
    std::ofstream(home.path + "/secret") << "secret";
    ASSERT_TRUE(files.write(Place::Data, "deep/below/one.txt", Bytes("one")));
    fs::create_symlink(home.path + "/secret", home.path + "/data/link");
    fs::create_directory_symlink(home.path, home.path + "/data/out");
    EXPECT_EQ(content(files.read(Place::Data, "link")), "nothing");
    EXPECT_EQ(content(files.read(Place::Data, "out/secret")), "nothing");
    EXPECT_FALSE(files.write(Place::Data, "out/new", Bytes("x")));
    files.remove(Place::Data, "out/secret");
    EXPECT_TRUE(fs::exists(home.path + "/secret"));
    EXPECT_EQ(files.list(Place::Data, "deep"), std::vector<std::string>({"deep/below/one.txt"}));
    EXPECT_FALSE(files.write(Place::App, "application.json", Bytes("x")));
    EXPECT_EQ(fs::status(home.path + "/data").permissions(), fs::perms::owner_all);
}

TEST_F(FilesTest, AFileIsThereWholeOrNotAtAll)
{
    EXPECT_TRUE(files.write(Place::Cache, "a/b", Bytes("first")));
    EXPECT_TRUE(files.write(Place::Cache, "a/b", Bytes("second")));
    EXPECT_EQ(content(files.read(Place::Cache, "a/b")), "second");
    EXPECT_EQ(content(files.reader(Place::Cache, "a/b")()), "second");
    EXPECT_EQ(content(files.read(Place::Cache, "a/b", 5)), "nothing") << "above its limit";
    EXPECT_EQ(content(files.read(Place::Cache, "a")), "nothing") << "a folder";
    EXPECT_FALSE(files.write(Place::Cache, "a/b/c", Bytes("below a file")));
    files.remove(Place::Cache, "a");
    EXPECT_FALSE(files.exists(Place::Cache, "a/b"));
    kernel.frames(2);
    EXPECT_TRUE(fs::is_empty(home.path + "/cache/:aside")) << "the space is free again";
}

TEST_F(FilesTest, TheCacheMayBeDeletedAtAnyTime)
{
    ASSERT_TRUE(files.write(Place::Cache, "a/b", Bytes("old")));
    fs::remove_all(home.path + "/cache");
    EXPECT_FALSE(files.exists(Place::Cache, "a/b"));
    EXPECT_TRUE(files.write(Place::Cache, "a/b", Bytes("new")));
    EXPECT_EQ(content(files.read(Place::Cache, "a/b")), "new");
}

TEST_F(FilesTest, ACrashLeavesNothingInTheWayOfTheNextRun)
{
    options.home += "/other";
    const std::string aside = options.home + "/data/:aside/";
    fs::create_directories(aside);
    for (int number : {1, 2})
        std::ofstream(aside + std::to_string(getpid()) + "-" + std::to_string(number)) << "half a file";
    TestKernel second;
    installDevice(second, options);
    EXPECT_TRUE(second.injector.get<DeviceInfo>().isNewInstall) << "its first file was written";
    second.frames(2);
    EXPECT_TRUE(fs::is_empty(aside));
}

TEST_F(FilesTest, OneGameAtATimeUsesThem)
{
    TestKernel second;
    EXPECT_THROW(installDevice(second, options), std::runtime_error);
    options.home += "/other";
    EXPECT_NO_THROW(installDevice(second, options));
    EXPECT_NE(second.injector.get<DeviceInfo>().identifier, get<DeviceInfo>().identifier);
}

TEST_F(FilesTest, SecretsSurviveTheGameButNotTheirKey)
{
    auto store = [this] { return kernel.injector.make<SecureStore>(); };
    {
        auto first = store();
        EXPECT_TRUE(first->set("token", Bytes("abc")));
        EXPECT_TRUE(first->set("empty", Bytes()));
        EXPECT_FALSE(first->set("long", Bytes(std::string(65537, 'x'))));
        first->set("gone", Bytes("x"));
        first->remove("gone");
    }
    auto second = store();
    EXPECT_EQ(content(second->get("token")), "abc");
    EXPECT_EQ(content(second->get("empty")), "");
    EXPECT_FALSE(second->get("gone"));
    EXPECT_FALSE(second->get("long"));

    std::string file = content(files.read(Place::Data, "secure.store"));
    EXPECT_EQ(file.find("abc"), std::string::npos);
    file.back() ^= 1;
    files.write(Place::Data, "secure.store", Bytes(file));
    auto third = store();
    EXPECT_FALSE(third->get("token")) << "a changed file is not trusted";
    EXPECT_TRUE(files.exists(Place::Data, "secure.broken"));
    EXPECT_TRUE(third->set("token", Bytes("new")));
    third->clear();
    EXPECT_FALSE(store()->get("token"));
}

// With a full or read-only disk, values are kept in memory until the game ends, and the old file stays unchanged.
TEST_F(FilesTest, SecretsThatCannotBeKeptLastAsLongAsTheGame)
{
    const std::string data = home.path + "/data/";
    auto lock = [&](bool isLocked) { // files are written to this folder first
        fs::remove_all(data + ":aside");
        isLocked ? void(std::ofstream(data + ":aside")) : void(fs::create_directory(data + ":aside"));
    };
    lock(true);
    {
        auto store = kernel.injector.make<SecureStore>();
        EXPECT_TRUE(store->isKept());
        EXPECT_FALSE(store->set("player", Bytes("12")));
        EXPECT_EQ(content(store->get("player")), "12");
        EXPECT_FALSE(store->isKept());
        lock(false);
        get<LifeCycle>().deactivate();
        get<LifeCycle>().activate();
    }
    EXPECT_EQ(content(kernel.injector.make<SecureStore>()->get("player")), "12") << "the player has made room, and is back";
    lock(true);
    {
        auto store = kernel.injector.make<SecureStore>();
        EXPECT_FALSE(store->set("player", Bytes("13")));
        lock(false);
        EXPECT_TRUE(store->set("player", Bytes("13"))) << "there is room again";
    }
    EXPECT_EQ(content(kernel.injector.make<SecureStore>()->get("player")), "13");

    // If the key can't be read temporarily, it must not be replaced.
    const uintmax_t size = fs::file_size(data + "secure.key");
    fs::resize_file(data + "secure.key", 2000); // longer than a key may be
    kernel.injector.make<SecureStore>()->set("player", Bytes("14"));
    fs::resize_file(data + "secure.key", size);
    EXPECT_EQ(content(kernel.injector.make<SecureStore>()->get("player")), "13");

    // An unreadable store is renamed, not deleted.
    fs::resize_file(data + "secure.store", 3 << 20);
    EXPECT_FALSE(kernel.injector.make<SecureStore>()->get("player"));
    EXPECT_EQ(fs::file_size(data + "secure.broken"), 3u << 20);
}

TEST_F(FilesTest, ADeviceKnowsItself)
{
    const DeviceInfo& info = get<DeviceInfo>();
    EXPECT_TRUE(info.isNewInstall);
    EXPECT_EQ(info.identifier.size(), 32u);
    EXPECT_EQ(
        info.capabilities, "OS=" + info.system.substr(0, 5) + "%20" + info.system.substr(6) + "&R=1280x720&DP=160&V=Desktop");
    auto again = make<DeviceInfo>(StartOptions{.screen = {1136, 640, 326}, .locale = "zh_TW"}, files);
    EXPECT_FALSE(again->isNewInstall);
    EXPECT_EQ(again->identifier, info.identifier);
    EXPECT_EQ(again->language, "zh-TW");
    files.write(Place::Data, "install.id", Bytes("NO_CONTEXT"));
    EXPECT_EQ(make<DeviceInfo>(StartOptions{}, files)->identifier.size(), 32u);
}

}
