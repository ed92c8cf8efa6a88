#include "wiring/Arguments.h"
#include "base/TypeName.h"

void Arguments::refuse(size_t place, const std::type_info& wanted) const
{
    std::string sent = place < _size ? typeName(*_types[place]->type) : "nothing";
    throw SignalError(
        "a listener takes " + typeName(wanted) + " where the signal sends " + sent + " as value " + std::to_string(place + 1));
}
