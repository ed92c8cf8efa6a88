#include "reflect/Class.h"
#include "base/Error.h"
#include "base/TypeName.h"
#include "reflect/Describe.h"
#include "reflect/Wish.h"
#include <cxxabi.h>

namespace {

// Collects a class and all its bases from the compiler's type information.
void collectBases(const std::type_info& type, std::vector<const std::type_info*>& bases)
{
    bases.push_back(&type);
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        collectBases(*single->__base_type, bases);
    else if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        for (unsigned i = 0; i < several->__base_count; ++i)
            collectBases(*several->__base_info[i].__base_type, bases);
    }
}

size_t count = 0;

}

const Class& declareClass(const ClassFacts& facts)
{
    // Never deleted: objects may live until the program ends.
    auto* declared = new Class(facts);
    ClassBuilder builder(*declared);
    facts.describe(builder);
    return *declared;
}

Class::Class(const ClassFacts& facts)
    : _number(count++)
    , _type(&facts.type)
    , _name(dataName(facts.type))
    , _make(facts.make)
{
    collectBases(facts.type, _bases);
}

void Object::describe(Describe<Object>&) { }

std::string classSimpleName(const Object& object)
{
    return std::string(object.exactClass().simpleName());
}

std::string_view Class::simpleName() const
{
    return std::string_view(_name).substr(_name.rfind('.') + 1);
}

std::string_view Class::package() const
{
    size_t dot = _name.rfind('.');
    return dot == _name.npos ? std::string_view() : std::string_view(_name).substr(0, dot);
}

std::string Class::printedName() const
{
    return ::printedName(_name);
}

bool Class::isA(const std::type_info& type) const
{
    return std::any_of(_bases.begin(), _bases.end(), [&](const std::type_info* base) { return *base == type; });
}

Ref<Object> Class::make() const
{
    if (!_make)
        throw DataError("data cannot make a " + _name);
    return Ref<Object>::adopt(_make());
}

const Field* Class::field(std::string_view name) const
{
    uint32_t place = _fieldIndex.find(name, _fields.size(), [this](uint32_t at) { return _fields[at].name(); });
    return place == KeyIndex::absent ? nullptr : &_fields[place];
}

const Operation* Class::operation(std::string_view name) const
{
    auto found = std::find_if(_operations.begin(), _operations.end(), [&](const Operation& each) { return each.name() == name; });
    return found == _operations.end() ? nullptr : &*found;
}

void Wish::add(Making* making, const void* member, const Kind& kind, const char* name)
{
    size_t offset = making ? static_cast<const std::byte*>(member) - making->memory : 0;
    if (!making || offset >= making->size)
        throw std::logic_error("Inject<" + std::string(kind.type.name) + "> is no direct member of an object");
    // A constructor reports its members in the same order each time, so the known ones are skipped.
    std::vector<Wish>& wishes = making->classOf().wishes();
    if (making->wishes++ == wishes.size())
        wishes.push_back({offset, kind, name});
}
