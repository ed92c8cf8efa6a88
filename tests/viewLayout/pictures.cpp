#include "support/Pictures.h"
#include "display/Image.h"
#include "kit/SlicedImage.h"
#include "support/Fonts.h"
#include "viewLayout/LayoutScreen.h"
#include "viewLayout/SampleBundle.h"
#include <fstream>

namespace {

std::string read(const std::string& layout)
{
    std::ifstream file("tests/viewLayout/layouts/" + layout + ".json");
    return {std::istreambuf_iterator<char>(file), {}};
}

}

// The same layout on a large wide screen and on a small one.
TEST(LayoutPictures, FitTheirDevices)
{
    const struct {
        const util::DeviceProfile& profile;
        Size pixels;
        const char* picture;
    } cases[] = {{util::DEVICE_PROFILE_N10, {1280, 800}, "viewLayout/lobbyOnTablet"},
        {util::DEVICE_PROFILE_N5, {960, 540}, "viewLayout/lobbyOnPhone"}};
    for (const auto& [profile, pixels, picture] : cases) {
        LayoutScreen screen(profile, pixels);
        addTestFonts(display::Fonts::current());
        auto theme = screen.injector.make<SampleTheme>(screen.stage());
        screen.bundle = make<SampleBundle>();
        screen.view->layout().setContextValues(Value::map({{"product", "Casino"}, {"chips", "1,250,000"}, {"tables", 12}}));
        screen.show(read("lobby"));
        expectPicture(screen.picture({.scale = pixels.width / screen.stage().size().width}), picture);
        theme->dispose();
    }
}

TEST(LayoutPictures, FillInWhatComesLate)
{
    LayoutScreen screen;
    auto bundle = make<SampleBundle>(true);
    screen.bundle = bundle;
    screen.show(R"({"controls": [
        {"id": "plain", "_type": "display.Image", "textureId": "Lobby/Chip"},
        {"id": "wrong", "_type": "display.Image", "textureId": "Lobby/Panel"},
        {"id": "big", "_type": "Scale9Image", "textureId": "Lobby/Panel"},
        {"id": "button", "_type": "Button", "textureId": "Lobby/Red_Big"},
        {"id": "changed", "_type": "Button", "textureId": "Lobby/Red_Big"},
        {"id": "themed", "_type": "Button", "iconScale": 2, "defaultIcon": {"_type": "display.Quad"}},
        {"id": "own", "_type": "Button", "textureId": "Lobby/Red_Big", "downTextureId": "Lobby/Panel", "hoverTextureId": "null"}]})");
    EXPECT_EQ(bundle->wanted, (std::vector<std::string>{"Lobby/Chip", "Lobby/Panel", "Lobby/Red_Big"}));
    auto& button = screen.control<kit::Button>("button");
    auto& own = screen.control<kit::Button>("own");
    auto& changed = screen.control<kit::Button>("changed");
    const auto plate = make<display::Quad>(5, 5);
    changed.setSkin(kit::ButtonSkin::Default, plate);
    EXPECT_FALSE(screen.control<display::Image>("plain").texture());
    EXPECT_FALSE(button.skin(kit::ButtonSkin::Default));
    EXPECT_EQ(screen.control<kit::Button>("themed").icon(kit::ButtonIcon::Default)->scaleX(), 2);
    EXPECT_FALSE(screen.view->layout().skinControl("plain", "Lobby/Star"));
    EXPECT_FALSE(screen.view->layout().skinControl("plain", "Lobby/Chip")); // replaces the star
    EXPECT_EQ(screen.view->layout().getColor("Lobby/TitleColor", 0xFFFFFF), 0xFFFFFFu);

    bundle->arrive();
    screen.view->layout().applyDeferredTextures();
    EXPECT_TRUE(screen.control<display::Image>("plain").texture());
    EXPECT_FALSE(screen.control<display::Image>("wrong").texture()); // a plain image can't show a stretching texture
    EXPECT_TRUE(screen.control<kit::Scale9Image>("big").textures());
    EXPECT_TRUE(button.skin(kit::ButtonSkin::Default));
    EXPECT_EQ(button.skin(kit::ButtonSkin::Hover), button.skin(kit::ButtonSkin::Down));
    EXPECT_TRUE(button.skin(kit::ButtonSkin::Disabled)); // the one shared by the family
    EXPECT_EQ(changed.skin(kit::ButtonSkin::Default), plate); // set by code after the layout's entry
    EXPECT_FALSE(own.skin(kit::ButtonSkin::Hover));
    EXPECT_NE(own.skin(kit::ButtonSkin::Down), button.skin(kit::ButtonSkin::Down));
    EXPECT_EQ(screen.view->layout().getColor("Lobby/TitleColor"), 0xF2C14Eu);
    EXPECT_TRUE(screen.view->layout().colorControl("plain", "Lobby/TitleColor"));
    EXPECT_EQ(screen.control<display::Image>("plain").color(), Color(0xF2C14E));
}

TEST(LayoutPictures, MayComeFromAnotherBundle)
{
    LayoutScreen screen;
    screen.bundle = make<SampleBundle>();
    screen.show(R"({"controls": [{"id": "chip", "_type": "display.Image", "textureId": "Lobby/Chip", "x": 7}]})");
    auto& chip = screen.control<display::Image>("chip");
    const Ref<display::Texture> own = chip.texture();
    const auto season = make<SampleBundle>();
    screen.view->layout().reLayoutWithResourceBundle(season);
    EXPECT_NE(chip.texture(), own);
    EXPECT_EQ(chip.x(), 7);
    screen.view->layout().reLayoutWithoutResourceBundle(*season);
    EXPECT_EQ(chip.texture(), own);
}
