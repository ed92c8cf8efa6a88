#include "viewLayout/SampleBundle.h"
#include "base/Numbers.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "kit/TextRenderer.h"

namespace {

struct Shape {
    const char* name;
    double width, height, radius;
    Color top, bottom, rim;
    const char* grid = nullptr;
};

constexpr Shape shapes[] = {
    {"Lobby/Panel", 32, 32, 10, 0x24524A, 0x122B26, 0xF2C14E, "12,12,8,8"},
    {"Lobby/Bar", 24, 16, 8, 0x0E1F1B, 0x1B3B34, 0x41655A, "8,0,8,0"},
    {"Lobby/Chip", 28, 28, 14, 0xFFE08A, 0xB07A1E, 0xFFF3CF},
    {"Lobby/Red_Big_NonFocus", 32, 32, 9, 0xD8453A, 0x98241E, 0xFFD9A0, "12,12,8,8"},
    {"Lobby/Red_Big_Selected", 32, 32, 9, 0xFF6A5C, 0xC23028, 0xFFFFFF, "12,12,8,8"},
    {"Lobby/Red_Disable", 32, 32, 9, 0x5C6B65, 0x48564F, 0x7C8A84, "12,12,8,8"},
    {"Lobby/TitleColor", 4, 4, 0, 0, 0, 0},
};

void paint(display::Bitmap& bitmap, int left, const Shape& shape)
{
    auto mix = [](Color a, Color b, double share) {
        auto channel = [&](int from, int to) { return uint8_t(std::lround(from + (to - from) * std::clamp(share, 0., 1.))); };
        return Color::of(channel(a.red(), b.red()), channel(a.green(), b.green()), channel(a.blue(), b.blue()));
    };
    for (int y = 0; y < shape.height; ++y) {
        for (int x = 0; x < shape.width; ++x) {
            const double dx = std::max(0., std::abs(x + 0.5 - shape.width / 2) - (shape.width / 2 - shape.radius));
            const double dy = std::max(0., std::abs(y + 0.5 - shape.height / 2) - (shape.height / 2 - shape.radius));
            const double inside = shape.radius > 0 ? shape.radius - std::hypot(dx, dy) : 9;
            const Color color = mix(shape.rim, mix(shape.top, shape.bottom, y / shape.height), inside - 1.5);
            bitmap.row(y)[size_t(left + x)] = display::Pixel::of(color, std::clamp(inside + 0.5, 0., 1.));
        }
    }
}

}

SampleBundle::SampleBundle(bool isLate)
    : _isThere(!isLate)
{
    display::Bitmap bitmap(256, 32);
    Value regions = Value::list();
    int left = 0;
    for (const Shape& shape : shapes) {
        paint(bitmap, left, shape);
        Value region
            = Value::map({{"name", shape.name}, {"x", left}, {"y", 0}, {"width", shape.width}, {"height", shape.height}});
        if (shape.grid)
            region.set("scale9", shape.grid);
        if (std::string_view(shape.name).ends_with("Color"))
            region.set("color", "0xF2C14E");
        regions.add(region);
        left += int(shape.width) + 2;
    }
    _atlas = make<display::TextureAtlas>(display::Texture::fromBitmap(bitmap), Value::map({{"SubTexture", regions}}));
}

Ref<display::Texture> SampleBundle::texture(std::string_view id, Rect& grid) const
{
    if (!_isThere)
        return nullptr;
    grid = _atlas->scale9(id).value_or(Rect());
    return _atlas->texture(id);
}

std::optional<Color> SampleBundle::color(std::string_view id) const
{
    const auto text = _isThere ? _atlas->color(id) : std::nullopt;
    return text ? std::optional<Color>(toUint32(readNumber(*text))) : std::nullopt;
}

SampleTheme::SampleTheme(display::Container& root)
    : Theme(root)
{
    auto format = [](double size, Color color, bool bold) {
        return make<display::TextFormat>(
            display::TextSettings{.font = "MyriadProCondensed", .size = size, .color = color, .bold = bold});
    };
    setUp<kit::Label>([=](kit::Label& label) { label.textRenderer().setTextFormat(format(22, 0xF4F1E4, false)); });
    setUp<kit::Label>("title", [=](kit::Label& label) { label.textRenderer().setTextFormat(format(38, 0xF4F1E4, true)); });
    setUp<kit::Button>([=](kit::Button& button) {
        button.setLabelFormat(format(24, 0xFFFFFF, true));
        button.setPadding({6, 18, 8, 18});
    });
}
