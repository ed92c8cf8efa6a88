#include "base/Log.h"
#include "media/Skeleton.h"
#include <numbers>
#include <set>

namespace media {

namespace {

constexpr size_t mostParts = 1000; // bones or slots
constexpr double radians = std::numbers::pi / 180;

class Reader {
public:
    Reader(const Value& json, const display::TextureAtlas& atlas, const std::string& name)
        : _json(json)
        , _atlas(atlas)
        , _name(name)
    {
    }

    SkeletonParts read()
    {
        if (const Value& size = _json["size"]; !size.isNone()) {
            const double width = number(size, "width"), height = number(size, "height");
            _parts.box = {number(size, "x", -width / 2), number(size, "y", -height / 2), width, height};
        }
        for (const Value& bone : list(_json["bones"], mostParts))
            readBone(bone);
        for (const Value& slot : list(_json["slots"], mostParts))
            readSlot(slot);
        _parts.skins.push_back({"default", {}});
        for (const auto& [name, skin] : _json["skins"].entries())
            readSkin(name, skin);
        for (const auto& [name, animation] : _json["animations"].entries())
            readAnimation(name, animation);
        return std::move(_parts);
    }

private:
    [[noreturn]] void fail(const std::string& what) const { throw DataError("Skeleton " + _name + ": " + what); }

    double number(const Value& map, std::string_view key, double fallback = 0) const
    {
        const Value& value = map[key];
        const double number = value.isNone() ? fallback : value.toNumber();
        if (!std::isfinite(number))
            fail(std::string(key) + " is no number");
        return number;
    }
    Color color(const Value& value) const
    {
        const double number = value.isNone() ? 0xFFFFFF : value.toNumber();
        if (!(number >= 0 && number <= 0xFFFFFF))
            fail(value.toText() + " is no colour");
        return uint32_t(number);
    }
    std::span<const Value> list(const Value& value, size_t most) const
    {
        if (!value.isNone() && value.kind() != Value::Kind::List)
            fail("a list is none");
        if (value.size() > most)
            fail("too many parts");
        return value.items();
    }
    template <class T> int find(const std::vector<T>& parts, std::string_view name) const
    {
        for (size_t i = 0; i < parts.size(); ++i)
            if (parts[i].name == name)
                return int(i);
        fail("there is no \"" + std::string(name) + "\"");
    }
    int attachment(const Value& name) // each name has a number
    {
        if (name.isNone() || name.toText().empty())
            return -1;
        return _numbers.try_emplace(name.toText(), int(_numbers.size())).first->second;
    }
    BonePlace place(const Value& json) const
    {
        return {number(json, "x"), number(json, "y"), number(json, "rotation") * radians, number(json, "scaleX", 1),
            number(json, "scaleY", 1)};
    }

    void readBone(const Value& json)
    {
        const Value& parent = json["parent"];
        const int above = parent.isNone() ? -1 : find(_parts.bones, parent.toText());
        _parts.bones.push_back({json["name"].toText(), above, place(json)});
    }

    void readSlot(const Value& json)
    {
        _parts.slots.push_back({json["name"].toText(), find(_parts.bones, json["bone"].toText()),
            {attachment(json["attachment"]), color(json["color"]), std::clamp(number(json, "alpha", 1), 0., 1.)},
            display::blendModeNamed(json["blend"].textOr("auto"))});
    }

    void readSkin(std::string_view name, const Value& json)
    {
        if (name != "default")
            _parts.skins.push_back({std::string(name), {}});
        auto& attachments = name == "default" ? _parts.skins.front().attachments : _parts.skins.back().attachments;
        for (const auto& [slotName, slot] : json.entries())
            for (const auto& [key, value] : slot.entries())
                attachments[{find(_parts.slots, slotName), attachment(std::string_view(key))}] = readAttachment(key, value);
    }

    SkeletonParts::Attachment readAttachment(std::string_view key, const Value& json)
    {
        const std::string picture = json["path"].textOr(json["name"].textOr(key));
        SkeletonParts::Attachment read{_atlas.texture(picture), {}};
        if (!read.picture) {
            if (_missing.insert(picture).second)
                log(::Level::WARNING, "Skeleton " + _name + " has no picture " + picture);
            return read;
        }
        const BonePlace p = place(json);
        const auto placed = display::Transform::scaled(p.scaleX, p.scaleY) * display::Transform::turned(p.rotation)
            * display::Transform::moved(p.x, p.y);
        const double x = read.picture->width() / 2, y = read.picture->height() / 2;
        read.corners = {placed.apply({-x, -y}), placed.apply({x, -y}), placed.apply({-x, y}), placed.apply({x, y})};
        return read;
    }

    template <class F> auto frames(const Value& json, SkeletonAnimation& animation, F valueOf)
    {
        KeyFrames<decltype(valueOf(json))> frames;
        for (const Value& frame : list(json, json.size())) {
            const double time = number(frame, "time");
            if (time < 0 || (!frames.empty() && time < frames.back().time))
                fail("key frames of " + animation.name + " out of order");
            const Value& ease = frame["ease"];
            frames.push_back(
                {time, valueOf(frame), ease.isNone() ? ease::linear : Ease::named(ease.toText()), frame["hold"].truth()});
            animation.seconds = std::max(animation.seconds, time);
        }
        return frames;
    }

    void readAnimation(std::string_view name, const Value& json)
    {
        SkeletonAnimation read{std::string(name)};
        auto angle = [this](const Value& frame) { return number(frame, "value") * radians; };
        auto plain = [this](const Value& frame) { return number(frame, "value"); };
        auto offset = [this](const Value& frame) { return Point{number(frame, "x"), number(frame, "y")}; };
        auto factors = [this](const Value& frame) { return Point{number(frame, "x", 1), number(frame, "y", 1)}; };
        for (const auto& [bone, tracks] : json["bones"].entries())
            read.bones.push_back({find(_parts.bones, bone), frames(tracks["rotation"], read, angle),
                frames(tracks["position"], read, offset), frames(tracks["scale"], read, factors)});
        for (const auto& [slot, tracks] : json["slots"].entries())
            read.slots.push_back({find(_parts.slots, slot),
                frames(tracks["attachment"], read, [this](const Value& frame) { return attachment(frame["name"]); }),
                frames(tracks["color"], read, [this](const Value& frame) { return color(frame["value"]); }),
                frames(tracks["alpha"], read, plain)});
        read.order = frames(json["order"], read, [this](const Value& frame) {
            std::vector<int> top;
            for (const Value& slot : list(frame["slots"], mostParts))
                if (int found = find(_parts.slots, slot.toText()); std::find(top.begin(), top.end(), found) == top.end())
                    top.push_back(found);
            return top;
        });
        read.seconds = std::max(number(json, "duration", read.seconds), 0.);
        _parts.animations.push_back(std::move(read));
    }

    const Value& _json;
    const display::TextureAtlas& _atlas;
    const std::string& _name;
    SkeletonParts _parts;
    std::map<std::string, int> _numbers; // the numbers of the attachments' names
    std::set<std::string> _missing;
};

template <class T> const T* named(const std::vector<T>& parts, std::string_view name)
{
    auto found = std::find_if(parts.begin(), parts.end(), [&](const T& part) { return part.name == name; });
    return found == parts.end() ? nullptr : &*found;
}

}

Ref<SkeletonData> SkeletonData::read(const Value& json, const display::TextureAtlas& atlas, const std::string& name)
{
    if (json.kind() != Value::Kind::Map)
        throw DataError("Skeleton " + name + " is no map");
    return make<SkeletonData>(Reader(json, atlas, name).read());
}

const SkeletonAnimation* SkeletonData::find(std::string_view name) const
{
    return named(_parts.animations, name);
}

const SkeletonParts::Skin* SkeletonData::skin(std::string_view name) const
{
    return named(_parts.skins, name);
}

}
