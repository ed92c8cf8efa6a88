/*
 * Fills in the Class that a `describe` function builds up, reading member names from text the
 * compiler prints so that they need not be written twice. Both add overloads look the name up
 * first, so a later description replaces an earlier one of the same name. A returned FieldWords
 * refers to rules inside the vector of fields, so it must be used before the next field is added.
 */
#include "reflect/Describe.h"

namespace {

bool isNamePart(char letter)
{
    return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_';
}

// The compiler prints members as "... {&model::Seat::id, &model::Seat::player}]". Removes the first one and returns its name.
std::string_view takeName(std::string_view& printed)
{
    // Without an '&', npos + 1 wraps to 0 and nothing is removed. The name found stays in
    // `printed`; the next call skips it by searching for the next '&'.
    printed.remove_prefix(std::min(printed.find('&') + 1, printed.size()));
    std::string_view member = printed.substr(0, printed.find('&'));
    std::string_view name = member.substr(member.rfind("::") + 2);
    return name.substr(0, std::find_if_not(name.begin(), name.end(), isNamePart) - name.begin());
}

}

void inheritDescription(ClassBuilder& builder, const Class& base)
{
    builder.addBase(base);
}

void ClassBuilder::addBase(const Class& base)
{
    _class._base = &base;
    // The base's fields go first and the own ones are added again on top: base x, y and own y, z
    // give x, own y, z, even when base() is called last.
    std::vector<Field> own = std::exchange(_class._fields, base._fields);
    std::vector<Operation> ownOperations = std::exchange(_class._operations, base._operations);
    _class._fieldIndex = base._fieldIndex;
    for (const Field& field : own)
        add(field);
    for (const Operation& operation : ownOperations)
        add(operation);
}

// A field that a class describes again replaces the inherited one and keeps its place.
DataRules& ClassBuilder::add(const Field& field)
{
    if (const Field* inherited = _class.field(field.name()))
        return (const_cast<Field&>(*inherited) = field)._rules;
    _class._fields.push_back(field);
    _class._fieldIndex.added(_class._fields.size(), [this](uint32_t at) { return _class._fields[at].name(); });
    return _class._fields.back()._rules;
}

void ClassBuilder::add(const Operation& operation)
{
    if (const Operation* inherited = _class.operation(operation.name()))
        const_cast<Operation&>(*inherited) = operation;
    else
        _class._operations.push_back(operation);
}

FieldWords ClassBuilder::addMembers(std::string_view printed, std::span<const Member> members)
{
    DataRules* rules = nullptr;
    // Each takeName moves `printed` on by one name, so names and members must have the same order.
    // `members` must not be empty, as the last field's rules are returned.
    for (const Member& member : members)
        rules = &add(Field(takeName(printed), *member.type, member.offset, nullptr));
    return FieldWords(*rules);
}

FieldWords ClassBuilder::addProperty(
    std::string_view name, std::string_view printed, const Type& type, const Field::Access& access)
{
    return FieldWords(add(Field(name.empty() ? takeName(printed) : name, type, 0, &access)));
}

void ClassBuilder::addOperation(std::string_view name, std::string_view printed, Operation::Call* call)
{
    add(Operation(name.empty() ? takeName(printed) : name, call));
}
