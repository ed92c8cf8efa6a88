#include "Chest.h"
#include "data/Json.h"

namespace chest {

display::Bitmap picture()
{
    display::Bitmap picture(256, 128);
    auto box = [&](Rect at, Color fill, Color edge) {
        picture.fill(at, edge);
        picture.fill({at.x + 4, at.y + 4, at.width - 8, at.height - 8}, fill);
    };
    box({0, 0, 100, 60}, 0x9C5A1E, 0xE8C040);
    box({100, 0, 100, 30}, 0xB87030, 0xE8C040);
    box({0, 64, 100, 60}, 0x9C2030, 0xFFFFFF);
    box({200, 0, 24, 24}, 0xFFD940, 0xB08000);
    return picture;
}

Ref<display::TextureAtlas> atlas()
{
    auto region = [](std::string_view name, double x, double y, double width, double height) {
        return Value::map({{"name", name}, {"x", x}, {"y", y}, {"width", width}, {"height", height}});
    };
    return ::make<display::TextureAtlas>(display::Texture::fromBitmap(picture()),
        Value::map({{"imagePath", "chest.png"},
            {"SubTexture",
                Value::list({region("chest/base", 0, 0, 100, 60), region("chest/lid", 100, 0, 100, 30),
                    region("chest/red", 0, 64, 100, 60), region("coin", 200, 0, 24, 24)})}}));
}

Value description()
{
    return json::read(R"({"size": {"width": 200, "height": 160},
"bones": [{"name": "root"}, {"name": "lid", "parent": "root", "x": -50, "y": -30}, {"name": "coin", "parent": "root", "scaleX": 2, "scaleY": 2}],
"slots": [{"name": "base", "bone": "root", "attachment": "base"}, {"name": "lid", "bone": "lid", "attachment": "lid"},
    {"name": "coin", "bone": "coin", "color": "0x8080FF", "alpha": 0.5}],
"skins": {"default": {"base": {"base": {"path": "chest/base"}}, "lid": {"lid": {"name": "chest/lid", "x": 50, "y": -15}}, "coin": {"coin": {}}},
    "red": {"base": {"base": {"path": "chest/red"}}}},
"animations": {
    "open": {"bones": {"lid": {"rotation": [{"time": 0, "value": 0}, {"time": 0.4, "value": -80}]},
                       "coin": {"position": [{"time": 0.4, "x": 0, "y": 0}, {"time": 0.6, "x": 0, "y": -50, "ease": "Quad.easeIn"}],
                                "scale": [{"time": 0.4, "x": 1, "y": 1}, {"time": 0.6, "x": 0.5, "y": 2, "hold": true}]}},
             "slots": {"coin": {"attachment": [{"time": 0}, {"time": 0.4, "name": "coin"}], "alpha": [{"time": 0.4, "value": 0}, {"time": 0.6, "value": 1}],
                                "color": [{"time": 0.4, "value": "0x000000"}, {"time": 0.6, "value": "0xFF8000"}]}},
             "order": [{"time": 0.5, "slots": ["base"]}]},
    "shake": {"duration": 1, "bones": {"root": {"rotation": [{"time": 0, "value": 0}, {"time": 0.5, "value": 10}]}}},
    "still": {}}})");
}

Ref<media::SkeletonData> make()
{
    return media::SkeletonData::read(description(), *atlas(), "chest");
}

}
