#include "core/ObjectWriter.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "data/Json.h"
#include "reflect/Class.h"
#include "reflect/Type.h"

namespace util {

namespace {

using Kind = Value::Kind;

// The objects that are being written, from the outermost to the innermost. References back to one of them are left out.
class Chain {
public:
    bool has(const Object* object) const { return std::ranges::find(_objects, object) != _objects.end(); }
    template <class F> auto with(const Object* object, F write)
    {
        _objects.push_back(object);
        auto written = write();
        _objects.pop_back();
        return written;
    }

private:
    std::vector<const Object*> _objects;
};

const Object* objectIn(const Value& value)
{
    return value.kind() == Kind::Object ? value.as<const Object>().get() : nullptr;
}

class PlainWriter {
public:
    Value write(const Value& value, bool isInMap)
    {
        switch (value.kind()) {
        case Kind::Date:
            return value.date().milliseconds;
        case Kind::List: {
            Value list = Value::list();
            for (const Value& item : value.items())
                list.add(write(item, false));
            return list;
        }
        case Kind::Map: {
            Value map = Value::map();
            if (isInMap)
                map.set("_type", "Object");
            for (const auto& [key, entry] : value.entries())
                map.set(key, write(entry, true));
            return map;
        }
        case Kind::Object:
            return writeObject(*objectIn(value), isInMap);
        default:
            return value;
        }
    }

private:
    Value writeObject(const Object& object, bool isInMap)
    {
        if (_chain.has(&object))
            return nullptr;
        return _chain.with(&object, [&] {
            const Class& described = object.exactClass();
            Value map = Value::map();
            if (isInMap)
                map.set("_type", described.simpleName());
            for (const Field& field : described.fields()) {
                if (field.isReadable())
                    map.set(field.name(), write(field.get(object), false));
            }
            return map;
        });
    }

    Chain _chain;
};

class JsonWriter {
public:
    explicit JsonWriter(bool writesReadOnlys)
        : _writesReadOnlys(writesReadOnlys)
    {
    }

    // What the enclosing field declares about the value.
    struct Context {
        const Class* declared = nullptr;
        std::string_view family;
    };

    std::string write(const Value& value, const Value& defaults, const Context& context, int indent)
    {
        switch (value.kind()) {
        case Kind::Undefined:
        case Kind::Null:
            return "\"null\"";
        case Kind::Date:
            return numberText(value.date().milliseconds);
        case Kind::List:
            return writeList(value, context, indent);
        case Kind::Map:
            return writeMap(value, defaults, context, indent);
        case Kind::Object:
            return writeObject(*objectIn(value), defaults, context, indent);
        default:
            return json::write(value);
        }
    }

private:
    static bool isLeftOut(const Value& value, const Value& defaultValue)
    {
        return value.isNone() || (value.kind() == Kind::Number && !isSet(value.toNumber()))
            || (value.isPlain() && value == defaultValue);
    }

    static std::string entry(std::string_view key, const std::string& text) { return json::quote(key) + ": " + text; }

    static std::string block(char open, const std::vector<std::string>& entries, char close, int indent)
    {
        if (entries.empty())
            return {open, close};
        const std::string outer(size_t(indent) * 2, ' '), inner = outer + "  ";
        std::string text(1, open);
        for (const std::string& each : entries)
            text += (&each == &entries.front() ? "\n" : ",\n") + inner + each;
        return text + "\n" + outer + close;
    }

    std::string writeList(const Value& list, const Context& context, int indent)
    {
        bool isLong = list.size() > 10;
        std::vector<std::string> entries;
        for (const Value& item : list.items()) {
            if (item.isNone())
                continue;
            const Object* object = objectIn(item);
            isLong |= object || item.kind() == Kind::Map || item.kind() == Kind::List;
            entries.push_back(_chain.has(object) ? "null" : write(item, {}, context, indent + 1));
        }
        if (isLong)
            return block('[', entries, ']', indent);
        std::string text = "[";
        for (const std::string& each : entries)
            text += (&each == &entries.front() ? "" : ",") + each;
        return text + "]";
    }

    std::string writeMap(const Value& map, const Value& defaults, const Context& context, int indent)
    {
        std::vector<const Value::Entry*> sorted;
        for (const Value::Entry& each : map.entries())
            sorted.push_back(&each);
        const bool areNumbers = !sorted.empty() && isSet(readNumber(sorted.front()->key)) && sorted.front()->key != "";
        std::ranges::stable_sort(sorted, [&](const Value::Entry* a, const Value::Entry* b) {
            return areNumbers ? readNumber(a->key) < readNumber(b->key) : compareUtf16(a->key, b->key) < 0;
        });
        std::vector<std::string> entries;
        for (const Value::Entry* each : sorted) {
            const Value& standard = defaults[each->key];
            if (isLeftOut(each->value, standard))
                continue;
            const Object* object = objectIn(each->value);
            entries.push_back(entry(each->key, _chain.has(object) ? "null" : write(each->value, standard, context, indent + 1)));
        }
        return block('{', entries, '}', indent);
    }

    std::string writeObject(const Object& object, const Value& defaults, const Context& context, int indent)
    {
        const Class& described = object.exactClass();
        std::vector<std::string> entries;
        if (&described != context.declared) {
            std::string_view name = described.name();
            if (!context.family.empty() && described.package() == context.family)
                name = described.simpleName();
            entries.push_back(entry("_type", json::quote(name)));
        }
        std::vector<const Field*> sorted;
        for (const Field& field : described.fields()) {
            const DataRules& rules = field.rules();
            if (field.isReadable() && rules.isInJson && (field.isWritable() || rules.isAlwaysWritten || _writesReadOnlys))
                sorted.push_back(&field);
        }
        std::ranges::sort(sorted, [](const Field* a, const Field* b) { return compareUtf16(a->name(), b->name()) < 0; });
        return _chain.with(&object, [&] {
            for (const Field* field : sorted) {
                const Value value = field->get(object), &standard = defaults[field->name()];
                if (isLeftOut(value, standard) || _chain.has(objectIn(value)))
                    continue;
                const DataRules& rules = field->rules();
                const Context inner{field->type().objects ? &field->type().objects() : nullptr,
                    rules.family.empty() ? context.family : rules.family};
                entries.push_back(entry(
                    field->name(), value.isPlain() ? json::write(as(rules, value)) : write(value, standard, inner, indent + 1)));
            }
            return block('{', entries, '}', indent);
        });
    }

    // Converts a plain value to the type that the field's rules ask for.
    static Value as(const DataRules& rules, const Value& value)
    {
        if (rules.writtenAs.empty())
            return value;
        if (rules.writtenAs == "Boolean")
            return value.truth();
        if (rules.writtenAs != "String")
            return value.toNumber();
        if (rules.radix == 0)
            return value.toText();
        char digits[72];
        if (rules.radix == 16) {
            std::snprintf(digits, sizeof digits, "0x%08x", value.toUint32());
            return digits;
        }
        return std::string(digits, std::to_chars(digits, std::end(digits), clampToInt64(value.toNumber()), rules.radix).ptr);
    }

    Chain _chain;
    const bool _writesReadOnlys;
};

}

Value toObject(const Value& value)
{
    return PlainWriter().write(value, false);
}

std::string toJsonString(const Value& value, const Value& defaults, bool writeReadOnlys)
{
    return JsonWriter(writeReadOnlys).write(value, defaults, {}, 0);
}

}
