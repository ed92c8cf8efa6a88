#include "display/TextureAtlas.h"
#include "base/Numbers.h"

namespace display {

namespace {

constexpr size_t mostRegions = 65536;

// Four numbers: "6,6,4,4"
std::optional<Rect> readGrid(std::string_view text)
{
    double numbers[4];
    for (int i = 0; i < 4; ++i) {
        size_t end = i < 3 ? text.find(',') : text.size();
        if (end > text.size())
            return {};
        numbers[i] = end ? readNumber(text.substr(0, end)) : unset;
        if (!std::isfinite(numbers[i]) || numbers[i] < 0)
            return {};
        text.remove_prefix(std::min(text.size(), end + 1));
    }
    return Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
}

}

TextureAtlas::TextureAtlas(Ref<Texture> texture, const Value& description)
    : _whole(std::move(texture))
{
    if (!_whole)
        throw DataError("An atlas needs a texture.");
    const Value& list = description["SubTexture"];
    if (list.kind() != Value::Kind::List || list.size() > mostRegions)
        throw DataError("An atlas needs a list of at most 65536 regions.");
    double width = _whole->pixelWidth(), height = _whole->pixelHeight(), covered = 0;
    for (const Value& entry : list.items()) {
        Region region{.name = entry["name"].toText()};
        auto refuse
            = [&](std::string_view why) { throw DataError("Region \"" + region.name + "\" of an atlas " + std::string(why)); };
        const Rect box{entry["x"].toNumber(), entry["y"].toNumber(), entry["width"].toNumber(), entry["height"].toNumber()};
        if (!(box.x >= 0 && box.y >= 0 && box.width > 0 && box.height > 0 && box.right() <= width && box.bottom() <= height))
            refuse("lies outside the picture.");
        if (const Value& text = entry["scale9"]; !text.isNone()) {
            auto grid = readGrid(text.toText());
            if (!grid || grid->right() > box.width || grid->bottom() > box.height)
                refuse("has no readable \"scale9\".");
            region.grid = Rect{grid->x / box.width, grid->y / box.height, grid->width / box.width, grid->height / box.height};
        }
        if (const Value& color = entry["color"]; !color.isNone())
            region.color = color.toText();
        region.texture = _whole->part(box);
        covered += box.width * box.height;
        _regions.push_back(std::move(region));
    }
    std::stable_sort(_regions.begin(), _regions.end(), [](const Region& a, const Region& b) { return a.name < b.name; });
    _usage = width * height > 0 ? covered / (width * height) : 0;
}

void TextureAtlas::disposing()
{
    _regions.clear();
    _whole = nullptr;
    Object::disposing();
}

const TextureAtlas::Region* TextureAtlas::find(std::string_view name) const
{
    auto place = std::lower_bound(
        _regions.begin(), _regions.end(), name, [](const Region& a, std::string_view b) { return a.name < b; });
    return place != _regions.end() && place->name == name ? &*place : nullptr;
}

Ref<Texture> TextureAtlas::texture(std::string_view name) const
{
    const Region* region = find(name);
    return region ? region->texture : nullptr;
}

std::vector<Ref<Texture>> TextureAtlas::textures(std::string_view prefix) const
{
    std::vector<Ref<Texture>> found;
    auto place = std::lower_bound(
        _regions.begin(), _regions.end(), prefix, [](const Region& a, std::string_view b) { return a.name < b; });
    for (; place != _regions.end() && place->name.starts_with(prefix); ++place)
        found.push_back(place->texture);
    return found;
}

std::optional<Rect> TextureAtlas::scale9(std::string_view name) const
{
    const Region* region = find(name);
    if (!region || !region->grid)
        return {};
    const Texture& texture = *region->texture;
    const Rect& grid = *region->grid;
    return Rect{
        grid.x * texture.width(), grid.y * texture.height(), grid.width * texture.width(), grid.height * texture.height()};
}

std::optional<std::string> TextureAtlas::color(std::string_view name) const
{
    const Region* region = find(name);
    return region && !region->color.empty() ? std::optional(region->color) : std::nullopt;
}

}
