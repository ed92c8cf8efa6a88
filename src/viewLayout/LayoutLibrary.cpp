#include "viewLayout/LayoutLibrary.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "core/LayoutUtil.h"
#include "core/Serialization.h"
#include "display/DisplayObject.h"
#include "reflect/Class.h"
#include "reflect/Registry.h"
#include "viewLayout/Draft.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/LayoutBundle.h"
#include "viewLayout/ViewLayout.h"
#include "wiring/Injector.h"

namespace viewLayout {

using util::LayoutUtil;

namespace {

// Limits the cache, because expressions can contain values that change all the time.
constexpr size_t mostExpressions = 10'000;

// Base layouts

class Extending {
public:
    explicit Extending(model::ILayoutDataModel& store)
        : _store(store)
    {
    }

    Value extended(const Value& layout, const std::string& name)
    {
        if (!layout.has("extends"))
            return layout;
        _chain.push_back(name);
        const Value names = layout["extends"].kind() == Value::Kind::List ? layout["extends"] : Value::list({layout["extends"]});
        Value all = Value::map();
        for (const Value& each : names.items()) {
            const std::string baseName = each.toText();
            if (std::ranges::find(_chain, baseName) != _chain.end())
                refuseCycle(baseName);
            const Value base = _store.getLayoutData(baseName);
            if (base.isNone())
                throw DataError("Could not find layout data for extends: " + baseName);
            if (layout.has("controls") && base.has("controls"))
                throw DataError("\"controls\" section not allowed if using \"extends\" in layout " + baseName);
            bases.emplace_back(baseName, base);
            all = util::merged(all, extended(base, baseName));
        }
        _chain.pop_back();
        all = util::merged(all, layout);
        all.remove("extends");
        return all;
    }

    std::vector<std::pair<std::string, Value>> bases;

private:
    [[noreturn]] void refuseCycle(const std::string& name) const
    {
        std::string chain;
        for (const std::string& each : _chain)
            chain += each + " > ";
        throw DataError("Circular extends: " + chain + name);
    }

    model::ILayoutDataModel& _store;
    std::vector<std::string> _chain;
};

std::vector<Value> inOrderOfKeys(const Value& steps)
{
    std::map<std::string, Value> sorted;
    for (const auto& [key, step] : steps.entries())
        sorted.emplace(std::string_view(key), step);
    for (size_t i = 0; i < steps.items().size(); ++i)
        sorted.emplace(std::to_string(i), steps[i]);
    std::vector<Value> ordered;
    for (const auto& [key, step] : sorted) {
        if (!step.isNone())
            ordered.push_back(step);
    }
    return ordered;
}

// Pictures

// Collects the pictures and fonts that the entries of a tree name. The context of an entry is valid for all entries after it.
// Known context keys are replaced in the entries too, because a style may take a part of a texture's name from the control that
// uses it.
class TextureScan {
public:
    explicit TextureScan(std::vector<TextureReference>& found)
        : _found(found)
    {
    }

    void scan(Draft& draft)
    {
        scan(draft.keys);
        for (const DraftRef& child : draft.children)
            scan(*child);
    }
    void scan(Value& entry)
    {
        for (const auto& [key, value] : entry["context"].entries())
            _context.set("{" + std::string(std::string_view(key)) + "}", value);
        Value written = entry;
        for (const auto& [key, value] : entry.entries()) {
            const std::string_view name = key, plain = name.substr(0, name.find('.')); // without the variant
            const bool isAtlas = plain == "textureAtlasId";
            if (plain == "buttonProperties" && value.kind() == Value::Kind::Map) { // for picker lists
                Value button = value;
                scan(button);
                written.set(name, button);
            }
            if (plain == "fontId" && !value.isNone())
                add({TextureReference::Font, value.toText(), entry["useTextureScale"]});
            if ((name.find("extureId") == name.npos && !isAtlas) || value.isNone())
                continue;
            const std::string text = value.toText();
            if (text.empty() || text == "null")
                continue;
            std::string known = LayoutUtil::contextSubstitution(
                text, [this](std::string_view braced) -> const Value& { return _context[braced]; });
            if (known != text)
                written.set(name, known);
            add({isAtlas ? TextureReference::Atlas : TextureReference::Texture, std::move(known)});
        }
        entry = std::move(written);
        if (const Value& children = entry["children"]; children.kind() == Value::Kind::List) {
            for (Value child : children.items())
                scan(child);
        }
    }

private:
    void add(TextureReference reference)
    {
        if (std::ranges::find(_found, reference) == _found.end())
            _found.push_back(std::move(reference));
    }

    Value _context = Value::map(); // by key in braces
    std::vector<TextureReference>& _found;
};

}

// Keys that are valid for all controls, besides the fields of their class.
static bool isKnown(const std::string& key)
{
    constexpr std::string_view ofEach[]
        = {"_type", "_style", "style", "id", "name", "group", "layer", "depth", "context", "children", "useTextureScale"};
    return named<Key>(key) || std::ranges::find(ofEach, key) != std::end(ofEach);
}

const Value& LayoutEntry::fieldsOf(const Class& made) const
{
    if (_fieldsOf == &made)
        return _fields;
    const std::vector<std::string>& variants = LayoutLibrary::current().variants();
    Value fields = Value::map();
    std::vector<std::pair<std::string, size_t>> variantOf; // by field: index of the variant in the list
    for (const auto& [key, value] : config.entries()) {
        const std::string_view name = key;
        const size_t dot = name.find('.');
        const std::string root(name.substr(0, dot));
        const Field* field = made.field(root);
        if (!field && !isKnown(root))
            log(Level::DEBUG, "layout: " + typeName + " \"" + id + "\" has no \"" + root + "\"");
        if (!field || !field->isWritable())
            continue;
        size_t rank = variants.size();
        if (dot != name.npos) {
            rank = size_t(std::ranges::find(variants, name.substr(dot)) - variants.begin());
            if (rank == variants.size())
                continue;
        }
        auto before = std::ranges::find(variantOf, root, &std::pair<std::string, size_t>::first);
        if (before == variantOf.end())
            variantOf.emplace_back(root, rank);
        else if (rank < before->second)
            before->second = rank;
        else
            continue;
        fields.set(root, value);
    }
    _fields = std::move(fields);
    _fieldsOf = &made;
    return _fields;
}

LayoutLibrary& LayoutLibrary::current()
{
    return KernelParts::current().injector.get<LayoutLibrary>();
}

void LayoutLibrary::setVariants(std::string_view joined)
{
    _variants.clear();
    for (size_t comma; (comma = joined.find(',')) != joined.npos; joined.remove_prefix(comma + 1))
        _variants.emplace_back(joined.substr(0, comma));
    if (!joined.empty())
        _variants.emplace_back(joined);
    clear();
}

void LayoutLibrary::clear()
{
    _layouts.clear();
    _expressions.clear();
}

std::shared_ptr<const validator::Expression> LayoutLibrary::expression(std::string_view text)
{
    std::string key(text);
    if (auto known = _expressions.find(key); known != _expressions.end())
        return known->second;
    if (_expressions.size() >= mostExpressions)
        _expressions.clear();
    auto compiled = std::make_shared<const validator::Expression>(text, &classOf<ViewLayout>());
    _expressions.emplace(std::move(key), compiled);
    return compiled;
}

Setting LayoutLibrary::settingOf(const Value& config, std::string_view key)
{
    // The first active variant that has a value wins, then the plain key.
    const Value* chosen = &config[key];
    bool hasVariant = false;
    for (const std::string& suffix : _variants) {
        const Value& variant = config[std::string(key) + suffix];
        if (variant.isNone())
            continue;
        chosen = &variant;
        hasVariant = true;
        break;
    }
    Setting setting{.isPresent = config.has(key) ? !config[key].isNone() : hasVariant, .value = *chosen};
    if (chosen->isNone())
        return setting;

    const std::string_view text = chosen->text();
    setting.form = chosen->kind() == Value::Kind::Text ? Setting::Text : Setting::Number;
    setting.number = chosen->kind() == Value::Kind::List ? unset : chosen->toNumber();
    if (text.starts_with('{')) {
        setting.form = Setting::Reference;
        setting.name = std::make_shared<validator::Name>(text);
    } else if (text.starts_with('(')) {
        setting.form = Setting::Calculated;
        try {
            setting.expression = expression(text);
        } catch (const validator::ExpressionError&) {
            // Reported when the key is used.
        }
    } else if (size_t inches = text.find("in"); inches != text.npos) {
        setting.form = Setting::Inches;
        setting.number = inches == 0 ? unset : readNumber(text.substr(0, inches));
    } else if (double share = util::getAsPercent(*chosen); isSet(share)) {
        setting.form = Setting::Percent;
        setting.number = share;
    }
    return setting;
}

void LayoutLibrary::textureReferencesFromCache(const std::string& name, LayoutBundle& bundle) const
{
    const auto known = _layouts.find(name);
    if (known == _layouts.end())
        return;
    for (const TextureReference& reference : known->second.layout->textures) {
        if (!LayoutUtil::hasContextKey(reference.text))
            bundle.add(reference, true);
    }
}

LayoutEntry LayoutLibrary::entryOf(const Draft& draft)
{
    auto text = [&](const char* key) {
        const Value& value = draft.keys[key];
        return value.isNone() ? std::string() : value.toText();
    };
    LayoutEntry entry;
    entry.id = text("id");
    entry.name = text("name");
    entry.group = text("group");
    entry.layer = text("layer");
    entry.typeName = text("_type");
    const bool isSimple = entry.typeName.find('.') == std::string::npos;
    entry.type = KernelParts::current().classes.find<display::DisplayObject>(entry.typeName, isSimple ? "kit" : "");
    entry.depth = draft.keys["depth"].isNone() ? unset : draft.keys["depth"].toNumber();
    entry.context = draft.keys["context"];
    entry.config = draft.keys;

    std::array<bool, std::tuple_size_v<decltype(entry._places)>> isNamed{};
    for (const auto& [key, value] : draft.keys.entries()) {
        const std::string_view name = key;
        if (auto known = named<Key>(name.substr(0, name.find('.'))))
            isNamed[size_t(*known)] = true;
    }
    for (size_t key = 0; key < isNamed.size(); ++key) {
        if (!isNamed[key])
            continue;
        Setting setting = settingOf(draft.keys, nameOf(Key(key)));
        if (setting.form == Setting::Absent && !setting.isPresent)
            continue;
        entry._places[key] = uint8_t(entry._settings.size());
        entry._settings.push_back(std::move(setting));
    }
    entry.children.reserve(draft.children.size());
    for (const DraftRef& child : draft.children)
        entry.children.push_back(entryOf(*child));
    return entry;
}

Ref<const PreparedLayout> LayoutLibrary::prepare(const std::string& name, const Value& data, model::ILayoutDataModel& store)
{
    if (auto known = _layouts.find(name); known != _layouts.end() && known->second.data == data) {
        auto isSame = [&](const auto& base) { return store.getLayoutData(base.first) == base.second; };
        if (std::ranges::all_of(known->second.layout->bases, isSame))
            return known->second.layout;
    }

    Extending extending(store);
    Value whole = extending.extended(data, name);
    Ref<PreparedLayout> layout = make<PreparedLayout>();
    layout->name = name;
    layout->bases = std::move(extending.bases);
    if (const Value& simple = whole["simple"]; simple.kind() == Value::Kind::Flag)
        layout->simple = simple.truth() ? 2 : 0;
    else if (whole.has("simple"))
        layout->simple = simple.toInt32();
    layout->help = inOrderOfKeys(whole["help"]);
    layout->animations = whole["animations"];
    layout->sound = whole["sound"];

    layout->data = whole["data"];
    for (const auto& [id, model] : whole["data"].entries()) {
        Value entry = model;
        TextureScan(layout->textures).scan(entry);
        layout->data.set(id, entry);
    }
    Drafting drafting;
    drafting.addStyles(whole["styles"]);
    for (const auto& [style, draft] : drafting.styles)
        TextureScan(layout->textures).scan(*draft);
    drafting.addControls(whole["controls"]);
    drafting.override(whole["overrides"]);
    drafting.addIds();
    for (const DraftRef& control : drafting.controls)
        TextureScan(layout->textures).scan(*control);
    layout->assets = whole["assets"];
    for (Value asset : whole["assets"].items())
        TextureScan(layout->textures).scan(asset);

    for (const DraftRef& control : drafting.controls)
        layout->controls.push_back(entryOf(*control));
    for (const auto& [style, draft] : drafting.styles)
        layout->styles.emplace(style, entryOf(*draft));
    _layouts.insert_or_assign(name, Known{data, layout});
    return layout;
}

}
