#include "core/Serialization.h"
#include "base/During.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "data/Limits.h"
#include "reflect/Registry.h"

namespace util {

namespace {

// "Inner" for "com.casino.Outer$Inner".
std::string_view simpleName(std::string_view name)
{
    size_t dot = name.rfind('.');
    if (dot == name.npos)
        return name;
    name.remove_prefix(dot + 1);
    return name.substr(name.rfind('$') + 1);
}

}

// The state of one call of the serializer.
class Serialization::Copying : public Typing {
public:
    explicit Copying(Serialization& owner)
        : Typing(owner.hooks, owner.chance)
        , _owner(owner)
    {
    }

    Ref<Object> object(const Value& map, const Class& declared, const Place& place) override
    {
        static const DataRules noRules;
        const DataRules& rules = place.field ? place.field->rules() : noRules;
        const Class* made = &declared;
        if (rules.choose)
            made = rules.choose(place.holder);
        else if (const Value& name = map[rules.typeKey]; !name.isNone())
            made
                = find(name.text(), declared, rules.family, rules.family.empty() ? !declared.isAbstract() : rules.isElseDeclared);
        return make(map, made);
    }

    Ref<Object> make(const Value& map, const Class* named)
    {
        if (!named)
            return nullptr;
        Ref<Object> made = _owner.createClassFromFactory(*named);
        if (!made)
            made = named->make();
        fill(*made, map);
        return made;
    }

    // The class that the data name. If it isn't found and isDeclaredEnough is set, the declared class is used instead.
    const Class* find(std::string_view name, const Class& declared, std::string_view family, bool isDeclaredEnough)
    {
        const Registry& classes = KernelParts::current().classes;
        const std::string_view simple = simpleName(name);
        auto fits = [&](const Class* found) { return found && found->isA(declared); };

        const Class* found = nullptr;
        if (!family.empty())
            found = classes.findIn(family, simple);
        else if (name.find('.', 1) != name.npos)
            found = classes.find(name);
        if (fits(found))
            return found;
        if (family.empty() && isDeclaredEnough)
            return &declared;
        for (const std::string& package : _owner.defaultPackages) {
            found = classes.findIn(package, simple);
            if (fits(found))
                return found;
        }
        if (isDeclaredEnough)
            return &declared;
        refuse("Could not find class \"" + std::string(family) + (family.empty() ? "" : ".") + std::string(simple)
            + "\" on client for \"" + std::string(name) + "\"");
        return nullptr;
    }

    void fill(Object& target, const Value& map) override
    {
        if (_depth == deepestNesting)
            throw DataError("the data are nested too deeply");
        During depth(_depth, _depth + 1);
        During root(_root, _root ? _root : &target);
        const Class& described = target.exactClass();
        try {
            const bool hasVariants = this->hasVariants(map);
            for (const auto& [key, value] : map.entries()) {
                const Field* field = described.field(hasVariants ? withoutVariant(key, map) : std::string_view(key));
                if (!field) {
                    noteUnknown(key, described);
                    continue;
                }
                const Filling filling{*_root, target, field->name(), value};
                During current(_owner._current, &filling);
                field->set(target, value, *this, map);
            }
        } catch (const std::exception& error) {
            if (_owner.strictness == Strict || isExhausted())
                throw;
            log(Level::DEBUG, described.name() + " is not complete: " + error.what());
        }
    }

private:
    // Only for layouts (Strict), where an unknown key is probably a mistake. The server may send more than this client knows.
    void noteUnknown(std::string_view key, const Class& described) const
    {
        const bool isForSkins = key.find("extureId") != key.npos || key.starts_with("iconId");
        if (_owner.strictness == Strict && key != DataRules().typeKey && key.find('.') == key.npos && !isForSkins)
            log(Level::DEBUG, "layout: " + described.name() + " has no \"" + std::string(key) + "\"");
    }

    void refuse(const std::string& message) const
    {
        if (_owner.strictness == Strict)
            throw DataError(message);
        log(Level::DEBUG, message);
    }

    bool hasVariants(const Value& map) const
    {
        auto hasSuffix = [](const Value::Entry& entry) {
            size_t dot = std::string_view(entry.key).find('.');
            return dot != 0 && dot != std::string_view::npos;
        };
        if (_owner.variants.empty() || std::ranges::none_of(map.entries(), hasSuffix))
            return false;
        if (map.size() > mostKeysWithVariants)
            throw DataError("Number of fields exceeded capacity.");
        return true;
    }

    // The field that a key means. Empty if the key is for another device, or if an earlier variant replaces it.
    std::string_view withoutVariant(std::string_view key, const Value& map) const
    {
        const auto& variants = _owner.variants;
        size_t dot = key.find('.');
        std::string_view root = key.substr(0, dot);
        auto own = dot == 0 || dot == key.npos ? variants.end() : std::ranges::find(variants, key.substr(dot));
        if (dot == 0 || (dot != key.npos && own == variants.end()))
            return key;
        bool givesWay = std::any_of(
            variants.begin(), own, [&](const std::string& earlier) { return map.has(std::string(root) + earlier); });
        return givesWay ? std::string_view() : root;
    }

    static constexpr size_t mostKeysWithVariants = 99;
    Serialization& _owner;
    Object* _root = nullptr;
    size_t _depth = 0;
};

Ref<Object> Serialization::fromObject(const Value& source, const Class& declared)
{
    if (source.kind() == Value::Kind::Map)
        return Copying(*this).object(source, declared, {});
    Ref<Object> there = source.as<Object>();
    return there && there->exactClass().isA(declared) ? there : nullptr;
}

Ref<Object> Serialization::fromNamed(const Value& source, const Class& base, std::string_view package)
{
    if (source.kind() != Value::Kind::Map)
        return fromObject(source, base);
    Copying copying(*this);
    return copying.make(source, copying.find(source[DataRules().typeKey].text(), base, package, false));
}

Ref<Object> Serialization::createClassFromFactory(const Class& made) const
{
    const auto factory = _factories.find(&made);
    return factory == _factories.end() ? nullptr : factory->second();
}

void Serialization::copyFields(const Value& source, Object& target)
{
    Copying(*this).fill(target, source);
}

Value merged(const Value& base, const Value& over)
{
    if (base.kind() != Value::Kind::Map || over.kind() != Value::Kind::Map)
        return over;
    Value both = base;
    for (const auto& [key, value] : over.entries())
        both.set(key, merged(base[key], value));
    return both;
}

double getAsPercent(const Value& value)
{
    std::string_view text = value.text();
    return !text.empty() && text.find('%') == text.size() - 1 ? readNumber(text.substr(0, text.size() - 1)) / 100 : unset;
}

}
