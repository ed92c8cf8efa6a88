#include "ui/controls/support/SkeletonStore.h"
#include "base/Error.h"
#include "viewLayout/ILayoutDataModel.h"

namespace ui::controls::support {

namespace {

bool isOfWord(char c)
{
    return std::isalnum(uint8_t(c)) || c == '-' || c == '_';
}

std::string themed(std::string_view text, std::string_view theme)
{
    std::string result;
    if (text.find("{theme}") == text.npos)
        return std::string(text);
    while (!text.empty()) {
        size_t end = 1;
        while (text[0] == '{' && end < text.size() && isOfWord(text[end]))
            ++end;
        const bool isWord = end > 1 && end < text.size() && text[end] == '}';
        result += isWord ? theme : text.substr(0, 1);
        text.remove_prefix(isWord ? end + 1 : 1);
    }
    return result;
}

// An atlas has no nested folders: "Themes/Mummy/coin" is "Themes/Mummy_coin" in it.
std::string inAtlas(std::string name)
{
    if (const size_t folder = name.find('/', 1); folder != name.npos)
        std::replace(name.begin() + ptrdiff_t(folder) + 1, name.end(), '/', '_');
    return name;
}

// Copies a map or list and replaces each value, and perhaps each key, by the function's result.
template <class F> Value each(const Value& tree, F change)
{
    if (tree.kind() == Value::Kind::List) {
        Value list = Value::list();
        for (const Value& item : tree.items())
            list.add(change(item));
        return list;
    }
    if (tree.kind() != Value::Kind::Map)
        return tree;
    Value map = Value::map();
    for (const auto& [key, value] : tree.entries())
        map.set(key, change(value));
    return map;
}

template <class F> Value renameKeys(const Value& tree, F rename)
{
    if (tree.kind() != Value::Kind::Map)
        return tree;
    Value map = Value::map();
    for (const auto& [key, value] : tree.entries())
        map.set(rename(key), value);
    return map;
}

template <class F> void change(Value& map, std::string_view key, F change)
{
    if (const Value value = map[key]; !value.isNone())
        map.set(key, change(value));
}

}

SkeletonChoice SkeletonChoice::withTheme(std::string_view theme) const
{
    SkeletonChoice result{themed(name, theme), {}};
    for (const std::string& text : substitute)
        result.substitute.push_back(themed(text, theme));
    return result;
}

Value SkeletonChoice::applyTo(const Value& skeleton) const
{
    if (substitute.empty())
        return skeleton;
    auto replaced = [this](std::string_view name) {
        std::string result(name);
        for (size_t i = 0; i + 1 < substitute.size(); i += 2) {
            const size_t at = substitute[i].empty() ? result.npos : result.find(substitute[i]);
            if (at != result.npos)
                result.replace(at, substitute[i].size(), substitute[i + 1]);
        }
        return result;
    };
    auto renamed = [&](std::string_view name) { return inAtlas(replaced(name)); };
    auto renamedText = [&](const Value& name) { return Value(renamed(name.toText())); };
    auto replacedText = [&](const Value& name) { return Value(replaced(name.toText())); };

    Value result = skeleton;
    change(result, "slots", [&](const Value& slots) {
        return each(slots, [&](Value slot) {
            change(slot, "attachment", renamedText);
            return slot;
        });
    });
    change(result, "animations", [&](const Value& animations) {
        return each(animations, [&](Value animation) {
            change(animation, "slots", [&](const Value& slots) {
                return each(slots, [&](Value timeline) {
                    change(timeline, "attachment", [&](const Value& frames) {
                        return each(frames, [&](Value frame) {
                            change(frame, "name", renamedText);
                            return frame;
                        });
                    });
                    return timeline;
                });
            });
            change(animation, "ffd", [&](const Value& skins) {
                return each(skins, [&](const Value& slots) {
                    return each(slots, [&](const Value& attachments) { return renameKeys(attachments, renamed); });
                });
            });
            return animation;
        });
    });
    change(result, "skins", [&](const Value& skins) {
        return each(skins, [&](const Value& slots) {
            return each(slots, [&](const Value& attachments) {
                const Value pictures = each(attachments, [&](Value attachment) {
                    change(attachment, "name", replacedText);
                    change(attachment, "path", replacedText);
                    return attachment;
                });
                return renameKeys(pictures, renamed);
            });
        });
    });
    return result;
}

template <class Load>
Ref<media::SkeletonData> SkeletonStore::find(SkeletonChoice choice, const Ref<display::TextureAtlas>& atlas, Load load)
{
    std::erase_if(_read, [](const auto& entry) { return !entry.second.atlas; });
    const Key key(atlas.get(), std::move(choice));
    if (const auto known = _read.find(key); known != _read.end())
        return known->second.data;
    const Value json = load();
    if (json.isNone())
        return nullptr;
    auto data = media::SkeletonData::read(json, *atlas, key.second.name);
    _read[key] = {atlas, data};
    return data;
}

Ref<media::SkeletonData> SkeletonStore::find(const std::string& layoutName, const Ref<display::TextureAtlas>& atlas)
{
    return find({layoutName, {}}, atlas, [&] { return _layouts->getLayoutData(layoutName); });
}

Ref<media::SkeletonData> SkeletonStore::find(const SkeletonChoice& choice, const Ref<display::TextureAtlas>& atlas)
{
    return find(choice, atlas, [&] {
        if (!_layouts->hasLayoutData(choice.name))
            throw Error("Layout: " + choice.name + " not found!");
        return choice.applyTo(_layouts->getLayoutData(choice.name));
    });
}

}
