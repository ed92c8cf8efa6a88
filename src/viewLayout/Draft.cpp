#include "viewLayout/Draft.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "core/LayoutUtil.h"
#include "core/Serialization.h"
#include <algorithm>

namespace viewLayout {

namespace {

// Limits nested styles, which could describe billions of controls.
constexpr size_t mostCopiesInAll = 100'000;

bool isStyled(const Draft& draft)
{
    return draft.keys.has("style") || draft.keys.has("_style");
}

bool isNameLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

std::vector<std::string> split(std::string_view names)
{
    std::vector<std::string> parts;
    for (size_t comma; (comma = names.find(',')) != names.npos; names.remove_prefix(comma + 1))
        parts.emplace_back(names.substr(0, comma));
    parts.emplace_back(names);
    return parts;
}

std::string idOf(const Draft& draft)
{
    const Value& id = draft.keys["id"];
    return id.isNone() ? std::string() : id.toText();
}

[[noreturn]] void refuseDuplicate(std::string_view id)
{
    throw DataError("Duplicate ids found when trying to override " + std::string(id));
}

}

DraftRef Draft::from(const Value& entry)
{
    auto draft = std::make_shared<Draft>();
    draft->keys = entry;
    draft->hasChildren = entry.has("children");
    draft->keys.remove("children");
    for (const Value& child : entry["children"].items()) {
        if (child.kind() == Value::Kind::Map)
            draft->children.push_back(from(child));
    }
    return draft;
}

DraftRef Drafting::copy(const Draft& draft)
{
    if (++_copies > mostCopiesInAll)
        throw DataError("The styles of the layout make too many controls");
    auto made = std::make_shared<Draft>(Draft{draft.keys, {}, draft.hasChildren});
    for (const DraftRef& child : draft.children)
        made->children.push_back(copy(*child));
    return made;
}

void Drafting::merge(Draft& into, const Draft& from)
{
    into.keys = util::merged(into.keys, from.keys);
    if (!from.hasChildren)
        return;
    into.children = copy(from)->children;
    into.hasChildren = true;
}

// Styles

void Drafting::addStyles(const Value& named)
{
    for (const auto& [name, style] : named.entries()) {
        if (style.kind() == Value::Kind::Map)
            styles[std::string(name)] = Draft::from(style);
    }
    for (auto& [name, style] : styles)
        style = styled(style, AsWritten);
}

void Drafting::addControls(const Value& list)
{
    for (const Value& control : list.items()) {
        if (control.kind() == Value::Kind::Map)
            controls.push_back(styled(Draft::from(control), MadeUnique));
    }
}

DraftRef Drafting::styled(const DraftRef& source, Ids ids)
{
    if (!source->keys.has("style")) {
        for (DraftRef& child : source->children)
            child = styled(child, ids);
        return source;
    }

    auto result = std::make_shared<Draft>(Draft{Value::map()});
    const std::string names = source->keys["style"].toText();
    for (const std::string& name : split(names)) {
        auto style = styles.find(name);
        if (style == styles.end())
            continue;
        if (std::ranges::find(_stack, name) != _stack.end())
            throw DataError("Circular style reference for " + name);
        _stack.push_back(name);
        merge(*result, *styled(copy(*style->second), AsWritten));
        _stack.pop_back();
    }
    overrideWithin(*source, *result);
    merge(*result, *source);

    for (DraftRef& child : result->children)
        child = styled(child, ids);
    if (ids == MadeUnique) {
        Written written;
        prefix(*result, idOf(*result), written);
        makeAllUnique(result->children);
        for (const auto& [id, draft] : written)
            _styleIds[id] = idOf(*draft);
        fixReferences(*result); // after the ids are final, so that each copy of a style refers to its own controls
    }
    result->keys.set("_style", names);
    result->keys.remove("style");
    return result;
}

// Overrides

void Drafting::find(const std::vector<DraftRef>& among, std::string_view key, Found& found)
{
    for (const DraftRef& draft : among) {
        if (std::string name = draft->keys[key].textOr(""); !name.empty())
            found[name].push_back(draft);
        find(draft->children, key, found);
    }
}

void Drafting::overrideWithin(Draft& holder, Draft& target)
{
    const Value overrides = holder.keys["overrides"];
    if (!holder.keys.has("overrides"))
        return;
    holder.keys.remove("overrides");
    Found byId;
    find(target.children, "id", byId);
    for (const auto& [key, config] : overrides.entries()) {
        std::string id{std::string_view(key)};
        if (auto changed = _styleIds.find(id); !byId.contains(id) && changed != _styleIds.end())
            id = changed->second;
        auto found = byId.find(id);
        if (found == byId.end() || config.kind() != Value::Kind::Map)
            continue;
        if (found->second.size() > 1)
            refuseDuplicate(id);
        const DraftRef control = found->second.front();
        const DraftRef change = styled(Draft::from(config), AsWritten);
        merge(*control, *change);
        overrideWithin(*control, *control);
        if (change->hasChildren) {
            byId.clear();
            find(target.children, "id", byId);
        }
    }
}

// The control for a key of "overrides": "title" is an id or a group, "stars[2]" a member of a group.
DraftRef Drafting::target(std::string_view key, const Found& byId, const Found& byGroup) const
{
    const size_t bracket = key.find('[');
    const std::string name(key.substr(0, bracket));
    if (bracket == key.npos) {
        for (const Found* among : {&byId, &byGroup}) {
            if (auto found = among->find(name); found != among->end())
                return found->second.front();
        }
        return nullptr;
    }
    auto group = byGroup.find(name);
    if (group == byGroup.end())
        return nullptr;
    const auto& members = group->second;
    const int index = toInt32(readNumber(key.substr(bracket + 1, key.size() - bracket - 2)));
    if (members.size() == 1)
        return members.front();
    if (index == -1)
        refuseDuplicate(name);
    if (index < 0 || size_t(index) >= members.size())
        throw DataError("The group has no control " + std::string(key) + " to override");
    return members[size_t(index)];
}

void Drafting::override(const Value& byTarget)
{
    std::vector<const Value::Entry*> waiting;
    for (const Value::Entry& each : byTarget.entries())
        waiting.push_back(&each);

    // An override can add controls that another one changes, so repeat until nothing is added.
    for (bool isAgain = true; isAgain && !waiting.empty();) {
        isAgain = false;
        Found byId, byGroup;
        find(controls, "id", byId);
        find(controls, "group", byGroup);
        std::vector<const Value::Entry*> missed;
        for (const Value::Entry* each : waiting) {
            const DraftRef control = target(each->key, byId, byGroup);
            if (!control) {
                missed.push_back(each);
                continue;
            }
            if (each->value.kind() != Value::Kind::Map)
                continue;
            const DraftRef change = styled(Draft::from(each->value), MadeUnique);
            if (change->hasChildren) { // moved, not copied, because their ids are already registered
                control->children = std::exchange(change->children, {});
                control->hasChildren = true;
                change->hasChildren = false;
                isAgain = true;
                byId.clear();
                find(controls, "id", byId);
                byGroup.clear();
                find(controls, "group", byGroup);
            }
            merge(*control, *change);
            overrideWithin(*control, *control);
        }
        waiting = std::move(missed);
    }
}

// Ids

std::string Drafting::getId(Draft& draft)
{
    if (draft.keys.has("id"))
        return idOf(draft);
    std::string id = "Object";
    if (const std::string_view type = draft.keys["_type"].text(); !type.empty())
        id = util::LayoutUtil::getSimpleTypeName(type);
    for (const char* key : {"_style", "style", "group"}) {
        if (std::string_view name = draft.keys[key].text(); !name.empty())
            id = name;
    }
    draft.keys.set("id", id);
    return id;
}

// The former id stays as the control's group and name.
void Drafting::changeId(Draft& draft, const std::string& id)
{
    const std::string before = idOf(draft);
    if (before == id)
        return;
    for (const char* key : {"group", "name"}) {
        if (!before.empty() && !draft.keys.has(key))
            draft.keys.set(key, before);
    }
    draft.keys.set("id", id);
}

void Drafting::makeUnique(const DraftRef& draft)
{
    const std::string id = getId(*draft);
    auto [claim, isFirst] = _claims.try_emplace(id, Claim{draft, 0});
    const int number = claim->second.count++;
    if (isFirst)
        return;
    if (Value& first = claim->second.first->keys; number == 1 && !first.has("group"))
        first.set("group", id);
    changeId(*draft, id + std::to_string(number));
}

void Drafting::makeAllUnique(const std::vector<DraftRef>& drafts)
{
    for (const DraftRef& draft : drafts) {
        if (!idOf(*draft).empty())
            makeUnique(draft);
        makeAllUnique(draft->children);
    }
}

void Drafting::addIds()
{
    for (const DraftRef& control : controls)
        addIds(control);
    for (const auto& [name, style] : styles)
        addIds(style);
}

void Drafting::addIds(const DraftRef& draft)
{
    if (!draft->keys.has("id"))
        makeUnique(draft);
    for (const DraftRef& child : draft->children)
        addIds(child);
}

// Adds the ids of the styled controls around them as prefixes to controls that come from a style.
void Drafting::prefix(Draft& parent, const std::string& prefix, Written& written)
{
    auto joined = [&](const std::string& id) { return prefix.empty() ? id : prefix + "_" + id; };
    for (const DraftRef& child : parent.children) {
        const std::string id = idOf(*child);
        if (id.empty() && !child->keys.has("id") && (child->keys.has("group") || isStyled(*child)))
            getId(*child);
        if (const std::string now = idOf(*child); !now.empty())
            changeId(*child, joined(now));
        if (!id.empty())
            written.emplace_back(id, child);
        Drafting::prefix(*child, isStyled(*child) && !id.empty() ? joined(id) : prefix, written);
    }
}

// Replaces ids that were changed in expressions such as "(title.x + 10)".
void Drafting::fixReferences(Draft& draft) const
{
    std::vector<std::pair<std::string, std::string>> fixed;
    for (const auto& [key, value] : draft.keys.entries()) {
        const std::string_view text = value.text();
        if (!text.starts_with('(') && !text.starts_with('{') && !text.starts_with("@("))
            continue;
        std::string result;
        for (size_t at = 0; at < text.size();) {
            size_t end = at;
            while (end < text.size() && isNameLetter(text[end]))
                ++end;
            const std::string_view name = text.substr(at, end - at);
            const bool isReference = end < text.size() && text[end] == '.';
            auto changed = isReference ? _styleIds.find(name) : _styleIds.end();
            result += changed == _styleIds.end() ? name : std::string_view(changed->second);
            at = end;
            if (at < text.size())
                result += text[at++];
        }
        if (result != text)
            fixed.emplace_back(std::string_view(key), result);
    }
    for (const auto& [key, text] : fixed)
        draft.keys.set(key, text);
    for (const DraftRef& child : draft.children)
        fixReferences(*child);
}

}
