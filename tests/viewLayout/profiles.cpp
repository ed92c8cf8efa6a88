#include "core/LayoutUtil.h"
#include "viewLayout/LayoutScreen.h"

using namespace util;

TEST(DeviceProfiles, GiveTheStageItsSize)
{
    const struct {
        const char* name;
        Size stage;
        double textureScale;
        Size screen;
        Rect viewport;
    } cases[] = {
        {"Nexus 5", {1406.56, 791.19}, 0.7280, {1920, 1080}, {0, 0, 1920, 1080}},
        {"iPhone 5", {1136, 640}, 0.9014, {2048, 1536}, {0, 191, 2048, 1153}},
        {"iPad", {1024, 768}, 1, {1920, 1080}, {240, 0, 1440, 1080}},
        {"Mini Retina", {2048, 1536}, 0.5, {2048, 1536}, {0, 0, 2048, 1536}},
        {"Moto G", {1268.33, 713.43}, 0.8074, {1280, 720}, {0, 0, 1280, 720}},
        {"moto g", {1024, 576}, 1.5625, {1024, 576}, {0, 0, 1024, 576}},
    };
    for (const auto& [name, stage, textureScale, screen, pixels] : cases) {
        const Viewport found = DeviceProfile::getDeviceProfileByName(name).createViewport(int(screen.width), int(screen.height));
        EXPECT_NEAR(found.stage.width, stage.width, 0.01) << name;
        EXPECT_NEAR(found.stage.height, stage.height, 0.01) << name;
        EXPECT_NEAR(found.textureScale, textureScale, 0.0001) << name;
        EXPECT_EQ(found.pixels, pixels) << name;
    }
}

TEST(DeviceProfiles, DecideWhatLayoutsMean)
{
    const char* json = R"({"controls": [{"id": "box", "_type": "display.Quad", "width": "0.5in", "height": 10, "height.phone": 20,
        "height.phoneWide": 30, "x": "{layout.width}"}]})";
    LayoutScreen phone(DEVICE_PROFILE_IPHONE5, {1136, 640});
    phone.show(json);
    EXPECT_EQ(phone.place("box"), (Rect{1136, 0, 163, 30}));
    EXPECT_EQ(LayoutUtil::layout, "tablet43/");

    viewLayout::ViewLayout::useDevice(DEVICE_PROFILE_IPAD, *phone.display, {1136, 640});
    phone.view = make<PlainView>();
    phone.stage().addChild(phone.view);
    phone.show(json);
    EXPECT_EQ(phone.place("box"), (Rect{1024, 0, 66, 10}));
}
