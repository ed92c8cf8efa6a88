#include "base/Error.h"
#include "base/Text.h"
#include "base/TreeBuilder.h"
#include "data/Amf.h"
#include "data/AmfMarker.h"
#include "data/Limits.h"

namespace {

class Reader {
public:
    explicit Reader(ByteReader& in)
        : _in(in)
        , _start(in.position())
    {
    }
    Value read()
    {
        readValue();
        return _tree.take();
    }

private:
    // The fields that objects of one class share.
    struct Traits {
        Value className;
        std::vector<Value> names;
        bool isDynamic, isWrapper;
    };
    struct Complex {
        Value value;
        uint64_t content = 0;
        size_t height = 0; // nesting levels inside this value
        bool isFinished = false;
    };

    uint32_t readU29()
    {
        uint32_t number = 0;
        for (int i = 0; i < 3; ++i) {
            uint8_t byte = _in.u8();
            number = number << 7 | (byte & 0x7F);
            if (byte < 0x80)
                return number;
        }
        return number << 8 | _in.u8();
    }

    // Refuses a count that the remaining input can't hold, before memory is allocated for it.
    uint32_t checkCount(uint32_t count, size_t bytesEach = 1) const
    {
        if (count > _in.remaining() / bytesEach)
            throw DataError("the data announce more than they hold");
        return count;
    }

    // A repeated value counts each time: with nested references a few bytes could describe gigabytes.
    void countContent(uint64_t size)
    {
        _content += size;
        if (_content > largestContent || _in.position() - _start > largestInput)
            throw DataError("the data are too large");
    }

    const Value& readText()
    {
        uint32_t head = readU29();
        if (head == 1)
            return _empty;
        size_t place = head >> 1;
        if (head & 1) {
            std::string_view text = _in.characters(place);
            _texts.push_back(isUtf8(text) ? Value(text) : Value(mendUtf8(text)));
            place = _texts.size() - 1;
        } else if (place >= _texts.size()) {
            throw DataError("the data refer to a text that is not there");
        }
        countContent(_texts[place].text().size());
        return _texts[place];
    }

    void readValue()
    {
        countContent(1);
        switch (uint8_t marker = _in.u8()) {
        case amf::Undefined:
            return _tree.add(Value());
        case amf::Null:
            return _tree.add(nullptr);
        case amf::False:
            return _tree.add(false);
        case amf::True:
            return _tree.add(true);
        case amf::Integer:
            return _tree.add(int32_t(readU29() << 3) >> 3);
        case amf::Double:
            return _tree.add(_in.f64());
        case amf::String:
            return _tree.add(readText());
        default:
            readComplex(marker);
        }
    }

    void readComplex(uint8_t marker)
    {
        if (marker > amf::Dictionary)
            throw DataError("the data hold an unknown kind of value");
        uint32_t head = readU29();
        if (!(head & 1))
            return addAgain(head >> 1);
        if (++_depth > deepestNesting)
            throw DataError("the data are nested too deeply");
        const size_t place = _complex.size();
        const uint64_t before = _content;
        const size_t beside = std::exchange(_tallest, 0);
        _complex.emplace_back();
        readContent(marker, head >> 1);
        const size_t height = _tallest + 1;
        _complex[place] = {_tree.last(), _content - before, height, true};
        _tallest = std::max(beside, height);
        --_depth;
    }

    void addAgain(size_t place)
    {
        if (place >= _complex.size() || !_complex[place].isFinished)
            throw DataError("the data refer to a value that is not there yet");
        if (_depth + _complex[place].height > deepestNesting)
            throw DataError("the data are nested too deeply");
        countContent(_complex[place].content);
        _tallest = std::max(_tallest, _complex[place].height);
        _tree.add(_complex[place].value);
    }

    void readContent(uint8_t marker, uint32_t count)
    {
        switch (marker) {
        case amf::Date:
            return _tree.add(Date{_in.f64()});
        case amf::Array:
            return readArray(checkCount(count));
        case amf::Object:
            return readObject(count);
        case amf::ByteArray:
            return _tree.add(_in.bytes(count));
        case amf::IntVector:
            return readVector(checkCount(count, 4), [&] { _tree.add(_in.i32()); });
        case amf::UintVector:
            return readVector(checkCount(count, 4), [&] { _tree.add(_in.u32()); });
        case amf::DoubleVector:
            return readVector(checkCount(count, 8), [&] { _tree.add(_in.f64()); });
        case amf::ObjectVector:
            _in.u8();
            readText(); // skip the class name: each element has its own
            readElements(checkCount(count), [&] { readValue(); });
            return;
        case amf::Dictionary:
            return readDictionary(checkCount(count, 2));
        default: // both kinds of XML
            countContent(count);
            return _tree.add(mendUtf8(_in.characters(count)));
        }
    }

    template <class F> void readElements(uint32_t count, const F& readOne)
    {
        for (uint32_t i = 0; i < count; ++i)
            readOne();
        _tree.makeList(count);
    }

    template <class F> void readVector(uint32_t count, const F& readOne)
    {
        _in.u8(); // skip the flag for a fixed length
        countContent(count);
        readElements(count, readOne);
    }

    // Names and values up to an empty name.
    size_t readNamed()
    {
        for (size_t count = 0;; ++count) {
            const Value& name = readText();
            if (name.text().empty())
                return count;
            _tree.add(name);
            readValue();
        }
    }

    void readArray(uint32_t count)
    {
        size_t named = readNamed();
        if (named == 0)
            return readElements(count, [&] { readValue(); });
        for (uint32_t i = 0; i < count; ++i) {
            _tree.add(std::to_string(i));
            readValue();
        }
        _tree.makeMap(named + count);
    }

    void readDictionary(uint32_t count)
    {
        _in.u8(); // skip the flag for weak keys
        for (uint32_t i = 0; i < count; ++i) {
            readValue();
            std::string key = _tree.take().toText();
            countContent(key.size());
            _tree.add(key);
            readValue();
        }
        _tree.makeMap(count);
    }

    void readObject(uint32_t head)
    {
        const size_t place = head & 1 ? readTraits(head >> 1) : head >> 1;
        if (place >= _traits.size())
            throw DataError("the data refer to a class that is not there");
        if (_traits[place].isWrapper)
            return readValue();

        size_t count = 0;
        if (!_traits[place].className.text().empty()) {
            _tree.add(_type);
            _tree.add(_traits[place].className);
            ++count;
        }
        // Access the traits by index: _traits may be reallocated while a value is read.
        for (size_t i = 0; i < _traits[place].names.size(); ++i) {
            _tree.add(_traits[place].names[i]);
            countContent(_traits[place].names[i].text().size());
            readValue();
        }
        count += _traits[place].names.size();
        if (_traits[place].isDynamic)
            count += readNamed();
        _tree.makeMap(count);
    }

    size_t readTraits(uint32_t head)
    {
        Traits traits{readText(), {}, (head & 2) != 0, (head & 1) != 0};
        if (traits.isWrapper && traits.className != "flex.messaging.io.ArrayCollection")
            throw DataError("the data hold an object that only its class can read", Value::map({{"class", traits.className}}));
        for (uint32_t count = traits.isWrapper ? 0 : checkCount(head >> 2); count > 0; --count)
            traits.names.push_back(readText());
        _traits.push_back(std::move(traits));
        return _traits.size() - 1;
    }

    ByteReader& _in;
    const size_t _start;
    TreeBuilder _tree;
    std::vector<Value> _texts;
    std::vector<Complex> _complex;
    std::vector<Traits> _traits;
    const Value _empty = "", _type = "_type";
    uint64_t _content = 0;
    size_t _depth = 0;
    size_t _tallest = 0; // the largest height of the values read so far on this level
};

}

Value amf::read(ByteReader& in)
{
    return Reader(in).read();
}
