#include "base/During.h"
#include "base/Numbers.h"
#include "core/DeviceProfile.h"
#include "core/PackedSpecs.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "records/DateTimeWindow.h"
#include "records/GameSettings.h"
#include "records/SharedSpecs.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecService.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "support/game/ServerTest.h"

using namespace dataModel::spec;
using model::GameSpecs;

namespace {

Value theme(int id, const char* codeName, const char* version = "")
{
    return Value::map({{"_type", "server.data.Theme"}, {"id", id}, {"codeName", codeName}, {"minimumClientVersion", version}});
}

net::WireAnswer bytes(const Bytes& body)
{
    return {{.status = 200, .body = body}};
}

class SpecTest : public ServerTest {
protected:
    GameSpecs& specs() { return get<GameSpecs>(); }
    Scope scope;
};

}

// All specs but the last are invalid, so reading one that isn't needed fails the test.
TEST_F(SpecTest, SpecsAreReadWhenAskedFor)
{
    Value list = Value::list();
    for (int id = 1; id <= 1000; ++id)
        list.add(theme(id, "city"));
    Bytes packed = util::packSpecs(list);
    const size_t objects = ByteReader(packed).u32();
    std::vector<uint8_t> broken(packed.begin(), packed.end());
    std::fill(broken.begin() + objects, broken.end() - (packed.size() - objects) / 1000 - 8, 0xFF);
    specs().initialize(Bytes(broken));

    EXPECT_TRUE(specs().isReady());
    ASSERT_TRUE(specs().getSpec<Theme>(1000));
    EXPECT_EQ(specs().getSpec<Theme>(1000), specs().getSpec<Theme>(1000)) << "read once";
    EXPECT_EQ(specs().getSpec<Theme>(1001), nullptr);
    EXPECT_TRUE(kernel.takeReported().empty());
    EXPECT_EQ(specs().getSpec<Theme>(7), nullptr);
    EXPECT_EQ(specs().getSpec<Theme>(7), nullptr);
    EXPECT_EQ(kernel.takeReported().size(), 1u) << "a broken one is reported once";
}

TEST_F(SpecTest, StoresKnowTheirSpecs)
{
    specs().initialize(util::packSpecs(Value::list({theme(3, "Paris"), theme(1, "Rome", "1.2.4"), theme(2, "Oslo", "1.2.3"),
        Value::map({{"_type", "GameSettings"}, {"id", 1}, {"buyerDays", 9}, {"setCookiePlatforms", Value::list({"ANDROID"})}}),
        Value::map({{"_type", "server.Unheard"}, {"id", 1}})})));

    EXPECT_EQ(specs().getSpec<Theme>(1), nullptr) << "it needs a newer client";
    EXPECT_EQ(specs().getSpec("Unheard", 1), nullptr);
    EXPECT_EQ(Theme::getByName("Oslo", specs())->id, 2);
    EXPECT_EQ(specs().settings().buyerDays, 9);
    EXPECT_EQ(specs().settings().appLovinV4VCQuota, 3) << "the client's default";
    EXPECT_TRUE(specs().settings().tournaments);

    std::vector<int> ids;
    for (const auto& each : specs().getSpecs<Theme>())
        ids.push_back(each->id);
    EXPECT_EQ(ids, (std::vector<int>{3, 2})) << "in the server's order";
    specs().removeSpec(*specs().getSpec<Theme>(3));
    EXPECT_EQ(specs().getSpec<Theme>(3), nullptr);
}

TEST_F(SpecTest, BrokenPacksAreLoadedAgain)
{
    const Bytes good = util::packSpecs(Value::list({theme(1, "Rome")}));
    auto changed = [&](size_t at, uint8_t byte) {
        std::vector<uint8_t> copy(good.begin(), good.end());
        copy[at] = byte;
        return Bytes(copy);
    };
    const size_t entry = good.size() - (good.size() - ByteReader(good).u32()) - 16;
    const std::vector<Bytes> packs = {Bytes(), good.slice(0, 20), changed(0, 0x7F), changed(4, 0x7F), changed(entry - 4, 0x7F),
        changed(entry + 8, 0x7F), changed(entry + 8, 0xFF), good};
    count("GameSpecsLoadedSignal");
    size_t next = 0;
    server->answerWith([&](const net::WireRequest&) { return bytes(packs[next++]); });
    specs().initialize(good);
    auto before = specs().getSpec<Theme>(1);

    get<service::GameSpecService>().loadGameSpecs();
    for (size_t i = 0; i + 1 < packs.size(); ++i) {
        kernel.seconds(2);
        EXPECT_EQ(next, i + 1);
        EXPECT_EQ(count("GameSpecsLoadedSignal"), 0);
        EXPECT_EQ(specs().getSpec<Theme>(1), before) << "what was there stays";
    }
    kernel.seconds(2);
    EXPECT_EQ(count("GameSpecsLoadedSignal"), 1);
    EXPECT_EQ(asked()[0], "/static_data.amf?exclude=SlotMachineSpec%2CBJSlotMachineSpec");
}

TEST_F(SpecTest, StartupDataAndSlicesCome)
{
    server->answer("/data/startup.json", says(R"({"slotSpecs":[{"_type":"server.Theme","id":5}],"isTournamentsEnabled":true,
        "allowFeedPublish":false,"liveConfigData":{"a":2.5,"b":7,"c":"7"}})"));
    During onPhone(util::DeviceProfile::current, &util::DEVICE_PROFILE_N5);
    Value forDevices = theme(9, "Kiew");
    forDevices.set("codeName.phone", "Kyiv");
    forDevices.set("codeName.wide", "Kiev");
    const Value slices = Value::map({{"specs", Value::list({theme(8, "Lima"), 5})}, {"next", Value::list({forDevices})}});
    server->answer("/staticdataslice", bytes(amf::write(slices)));
    auto& service = get<service::GameSpecService>();
    EXPECT_TRUE(specs().allowFeedPublish());
    EXPECT_EQ(specs().getLiveConfigInt("b", 3), 3);
    EXPECT_GT(service.minutesSinceLastStartupDataLoad(), 1000);

    count("StartupDataLoadedSignal");
    service.loadStartupData();
    kernel.seconds(0.1);
    EXPECT_EQ(count("StartupDataLoadedSignal"), 1);
    EXPECT_TRUE(specs().hasTournamentSpecs());
    EXPECT_FALSE(specs().allowFeedPublish());
    EXPECT_TRUE(specs().allowOpenGraphPublish());
    EXPECT_EQ(specs().startupData()->slotSpecs.as<Theme>().at(0)->id, 5);
    const struct {
        const char* key;
        int whole;
        double number;
    } settings[] = {{"a", 0, 2.5}, {"b", 7, 7}, {"c", 0, 0}, {"d", 3, 3}};
    for (const auto& each : settings) {
        EXPECT_EQ(specs().getLiveConfigInt(each.key, 3), each.whole) << each.key;
        EXPECT_EQ(specs().getLiveConfigNumber(each.key, 3), each.number) << each.key;
    }
    kernel.seconds(61);
    EXPECT_EQ(service.minutesSinceLastStartupDataLoad(), 1);

    int loaded = 0;
    service.specificSpecsLoadedSignal.add(scope.bind([&] { ++loaded; }));
    service.loadSpecificSpecs(Value::map({{"specs", Value::map({{"type", "Theme"}, {"ids", Value::list({8})}})}}));
    kernel.seconds(0.1);
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(specs().getSpec<Theme>(8)->codeName, "Lima");
    EXPECT_EQ(specs().getSpec<Theme>(9)->codeName, "Kyiv");
}

TEST_F(SpecTest, WindowsOpenByThePlayersClock)
{
    const char* nightly = R"({"time":"20:00","duration":"2h"})";
    const char* yearly = R"({"day":"20","month":"dec"})";
    const char* saturdays = R"({"dow":"sat","duration":"3d"})";
    const struct {
        const char *window, *date;
        bool isOpen;
    } cases[] = {
        {nightly, "2014-12-31T19:59:59Z", false},
        {nightly, "2014-12-31T20:00:00Z", true},
        {nightly, "2014-12-31T22:00:00Z", true},
        {nightly, "2015-01-01T01:00:00Z", false},
        {nightly, "2015-01-01T21:00:00Z", true}, // also after New Year
        {R"({"time":"20:00"})", "2015-01-01T23:59:00Z", true},
        {R"({"time":"20:00"})", "2015-01-02T00:01:00Z", false},
        {yearly, "2015-01-05T00:00:00Z", true}, // began last year
        {yearly, "2014-12-19T00:00:00Z", false},
        {saturdays, "2015-01-04T10:00:00Z", false}, // a Sunday: the next window is on Saturday
        {saturdays, "2015-01-03T10:00:00Z", true},
        {R"({"dow":"sun","duration":"90m"})", "2015-01-03T10:00:00Z", false},
        {R"({"date":"2015-01-03","duration":"1d"})", "2015-01-03T10:00:00Z", true},
        {R"({"date":"1/3/2015","duration":"1d"})", "2016-01-03T10:00:00Z", false},
        {R"({"date":"2014-12-24","duration":"14d"})", "2015-01-03T10:00:00Z", true},
        {R"({"date":"2014-12-24"})", "2014-11-01T10:00:00Z", false}, // not a year before its date
        {R"({"month":"13","day":"0","dow":"*","duration":"5x"})", "2015-01-03T10:00:00Z", true},
    };
    for (int zone : {0, 330, -600}) {
        kernel.zone = zone;
        for (const auto& each : cases) {
            const Date date{Date::readW3C(each.date).milliseconds - zone * 60000.0};
            EXPECT_EQ(DateTimeWindow(json::read(each.window)).withinRange(date), each.isOpen) << each.window << " " << each.date;
        }
    }
}

TEST_F(SpecTest, ExperimentsBelongToThePlayer)
{
    auto& experiments = get<model::ExperimentModel>();
    auto& login = get<model::LoginModel>();
    using Tags = std::vector<std::string>;
    experiments.setTags({"exp.start.on"});
    login.userId = "1";
    experiments.setTags({"exp.poker_dev.on", "exp.poker.v2", "exp.poker.v1"});
    EXPECT_EQ(experiments.tags(), (Tags{"exp.poker.v1", "exp.poker.v2", "exp.poker_dev.on", "exp.start.on"}));
    EXPECT_EQ(experiments.variant("poker"), "v1");
    experiments.setTags({"exp.poker.v1"});
    EXPECT_EQ(experiments.tags(), (Tags{"exp.poker.v1", "exp.start.on"})) << "each login brings the whole list";
    EXPECT_EQ(experiments.variant("keno"), std::nullopt);
    EXPECT_FALSE(experiments.has("exp.poker"));
    login.userId = "2";
    experiments.setTags({});
    EXPECT_EQ(experiments.tags(), Tags{"exp.start.on"});

    Tags tags{"exp.poker.on", "exp.poker_dev.on", "exp.keno.on"};
    EXPECT_TRUE(Experiment::removeVariant(tags, "poker"));
    EXPECT_EQ(tags, Tags{"exp.keno.on"});
}
