#include "base/Value.h"
#include "base/Bytes.h"
#include "base/Numbers.h"
#include "base/Row.h"
#include "base/Text.h"

namespace {

struct BytesBlock : Counted {
    explicit BytesBlock(const Bytes& bytes)
        : bytes(bytes)
    {
        retain();
    }
    const Bytes bytes;
};

TextRow* longText(std::string_view text)
{
    TextRow* row = TextRow::make(text.size());
    row->add(text.begin(), text.end());
    return row;
}

uint32_t placeOf(const MapRow& map, std::string_view key)
{
    return map.index.find(key, map.size(), keysOf(map));
}

constinit const Value undefined;

}

Value::Value(std::string_view text)
    : _raw{.kind = Kind::Text}
{
    if (text.size() > _raw.content.size()) {
        *this = Value(Kind::Text, longText(text));
        return;
    }
    text.copy(_raw.content.data(), text.size());
    _raw.size = uint8_t(text.size());
}

Value::Value(const Bytes& bytes)
    : Value(Kind::Bytes, new BytesBlock(bytes))
{
}

Value::Value(Kind kind, Counted* block)
    : _raw{.size = Holding, .kind = kind}
{
    std::memcpy(_raw.content.data(), &block, sizeof block);
}

Value::Value(const Object* object, bool isReadOnly)
    : _raw{.kind = object ? Kind::Object : Kind::Null}
{
    if (!object)
        return;
    std::memcpy(_raw.content.data(), &object, sizeof object);
    _raw.content[sizeof object] = isReadOnly;
    _raw.size = Holding;
    retain();
}

void Value::retain() const
{
    if (kind() == Kind::Object)
        ObjectKeeper::retain(*read<const Object*>());
    else
        read<Counted*>()->retain();
}

void Value::release()
{
    if (kind() == Kind::Object)
        return ObjectKeeper::release(*read<const Object*>());
    Counted* block = read<Counted*>();
    if (!block->release())
        return;
    switch (kind()) {
    case Kind::Text:
        return static_cast<TextRow*>(block)->free();
    case Kind::List:
        return static_cast<ListRow*>(block)->free();
    case Kind::Map:
        return static_cast<MapRow*>(block)->free();
    default:
        delete static_cast<BytesBlock*>(block);
    }
}

Value Value::list(std::initializer_list<Value> items)
{
    Value list;
    list._raw.kind = Kind::List;
    if (items.size() > 0)
        list.writable<ListRow>(Kind::List, items.size());
    for (const Value& item : items)
        list.add(item);
    return list;
}

Value Value::map(std::initializer_list<std::pair<std::string_view, Value>> entries)
{
    Value map;
    map._raw.kind = Kind::Map;
    if (entries.size() > 0)
        map.writable<MapRow>(Kind::Map, entries.size());
    for (const auto& [key, value] : entries)
        map.set(key, value);
    return map;
}

template <class R> const R* Value::row() const
{
    return _raw.size == Holding ? static_cast<const R*>(read<Counted*>()) : nullptr;
}

// A row that belongs to this value alone, with room for `more` elements. A shared row is copied.
template <class R> R& Value::writable(Kind kind, size_t more)
{
    if (isNone())
        _raw.kind = kind;
    if (this->kind() != kind)
        throw std::logic_error(kind == Kind::Map ? "only a map takes keys" : "only a list takes elements");
    R* old = const_cast<R*>(row<R>());
    size_t size = old ? old->size() : 0;
    bool isAlone = old && old->holders() == 1;
    if (isAlone && size + more <= old->capacity())
        return *old;

    R* next = R::make(std::max({size + more, isAlone ? size * 2 : 0, size_t(4)}));
    Value grown(kind, next);
    if (isAlone) {
        next->add(std::make_move_iterator(old->begin()), std::make_move_iterator(old->end()));
        next->index = std::move(old->index);
    } else if (old) {
        next->add(old->begin(), old->end());
        next->index = old->index;
    }
    std::swap(_raw, grown._raw);
    return *next;
}

std::span<const Value> Value::items() const
{
    if (kind() != Kind::List || !row<ListRow>())
        return {};
    return {row<ListRow>()->begin(), row<ListRow>()->size()};
}

std::span<const Value::Entry> Value::entries() const
{
    if (kind() != Kind::Map || !row<MapRow>())
        return {};
    return {row<MapRow>()->begin(), row<MapRow>()->size()};
}

size_t Value::size() const
{
    return kind() == Kind::Map ? entries().size() : items().size();
}

const Value& Value::operator[](std::string_view key) const
{
    if (kind() != Kind::Map || !row<MapRow>())
        return undefined;
    uint32_t place = placeOf(*row<MapRow>(), key);
    return place == KeyIndex::absent ? undefined : row<MapRow>()->begin()[place].value;
}

const Value& Value::operator[](size_t place) const
{
    auto all = items();
    return place < all.size() ? all[place] : undefined;
}

bool Value::has(std::string_view key) const
{
    return &(*this)[key] != &undefined;
}

std::string_view Value::text() const
{
    if (kind() != Kind::Text)
        return {};
    if (const TextRow* shared = row<TextRow>())
        return {shared->begin(), shared->size()};
    return {_raw.content.data(), _raw.size};
}

Bytes Value::bytes() const
{
    return kind() == Kind::Bytes ? static_cast<BytesBlock*>(read<Counted*>())->bytes : Bytes();
}

const Object* Value::object(bool alsoReadOnly) const
{
    if (kind() != Kind::Object || (_raw.content[sizeof(Object*)] && !alsoReadOnly))
        return nullptr;
    return read<const Object*>();
}

void Value::set(std::string_view key, Value value)
{
    const MapRow* now = kind() == Kind::Map ? row<MapRow>() : nullptr;
    uint32_t place = now ? placeOf(*now, key) : KeyIndex::absent;
    if (place != KeyIndex::absent) {
        writable<MapRow>(Kind::Map, 0).begin()[place].value = std::move(value);
        return;
    }
    Entry entry{Key(key), std::move(value)}; // build it before the map grows: the key may lie in the map
    MapRow& map = writable<MapRow>(Kind::Map, 1);
    map.add(std::move(entry));
    map.index.added(map.size(), keysOf(map));
}

void Value::remove(std::string_view key)
{
    if (!has(key))
        return;
    MapRow& map = writable<MapRow>(Kind::Map, 0);
    uint32_t place = placeOf(map, key);
    map.index.removing(place, map.size());
    map.remove(place);
}

void Value::add(Value value)
{
    writable<ListRow>(Kind::List, 1).add(std::move(value));
}

void Value::setAt(size_t place, Value value)
{
    size_t size = this->size();
    ListRow& list = writable<ListRow>(Kind::List, place < size ? 0 : place + 1 - size);
    while (list.size() <= place)
        list.add(Value());
    list.begin()[place] = std::move(value);
}

bool Value::truth() const
{
    switch (kind()) {
    case Kind::Undefined:
    case Kind::Null:
        return false;
    case Kind::Flag:
        return flagOr(false);
    case Kind::Number:
        return isSet(read<double>()) && read<double>() != 0;
    case Kind::Text:
        return !text().empty();
    default:
        return true;
    }
}

double Value::toNumber() const
{
    switch (kind()) {
    case Kind::Null:
        return 0;
    case Kind::Flag:
        return flagOr(false);
    case Kind::Number:
    case Kind::Date:
        return read<double>();
    case Kind::Text:
        return readNumber(text());
    case Kind::List:
        return readNumber(toText());
    default:
        return unset;
    }
}

int32_t Value::toInt32() const
{
    return ::toInt32(toNumber());
}

uint32_t Value::toUint32() const
{
    return ::toUint32(toNumber());
}

std::string Value::toText() const
{
    std::string text;
    appendTo(text);
    return text;
}

void Value::appendTo(std::string& out) const
{
    switch (kind()) {
    case Kind::Undefined:
        out += "undefined";
        return;
    case Kind::Null:
        out += "null";
        return;
    case Kind::Flag:
        out += flagOr(false) ? "true" : "false";
        return;
    case Kind::Number:
        out += numberText(read<double>());
        return;
    case Kind::Text:
        out += text();
        return;
    case Kind::Date:
        out += date().text();
        return;
    case Kind::Bytes:
        out += mendUtf8(bytes().text());
        return;
    case Kind::List:
        for (const Value& item : items()) {
            if (&item != items().data())
                out += ',';
            if (!item.isNone())
                item.appendTo(out);
        }
        return;
    case Kind::Map:
        out += "[object Object]";
        return;
    case Kind::Object:
        out += "[object " + classSimpleName(*read<const Object*>()) + "]";
        return;
    }
}

bool Value::operator==(const Value& other) const
{
    if (kind() != other.kind())
        return false;
    switch (kind()) {
    case Kind::Undefined:
    case Kind::Null:
        return true;
    case Kind::Flag:
        return flagOr(false) == other.flagOr(false);
    case Kind::Number:
    case Kind::Date: {
        double mine = read<double>(), theirs = other.read<double>();
        return mine == theirs || (!isSet(mine) && !isSet(theirs));
    }
    case Kind::Text:
        return text() == other.text();
    case Kind::Bytes:
        return bytes() == other.bytes();
    case Kind::List:
        return isSameBlock(other) || std::ranges::equal(items(), other.items());
    case Kind::Map:
        return isSameBlock(other) || (size() == other.size() && std::ranges::all_of(entries(), [&](const Entry& entry) {
            return other.has(entry.key) && other[entry.key] == entry.value;
        }));
    case Kind::Object:
        return isSameBlock(other);
    }
    return false;
}

bool Value::looselyEquals(const Value& other) const
{
    if (isNone() || other.isNone())
        return isNone() && other.isNone();
    if (kind() == Kind::Number && other.kind() == Kind::Number)
        return read<double>() == other.read<double>();
    if (kind() == other.kind())
        return isPlain() || kind() == Kind::Date ? *this == other : isSameBlock(other);
    if (isPlain() && other.isPlain())
        return toNumber() == other.toNumber();
    if (!isPlain() && !other.isPlain())
        return false;
    // One side is a flag, a number or a text; the other one is compared by its text.
    const Value& plain = isPlain() ? *this : other;
    std::string text = (isPlain() ? other : *this).toText();
    return plain.kind() == Kind::Text ? plain.text() == text : plain.toNumber() == readNumber(text);
}
