#include "base/Object.h"

class Class { };

void Object::describe(Describe<Object>&) { }

const Class& declareClass(const ClassFacts&)
{
    static Class one;
    return one;
}

void inheritDescription(ClassBuilder&, const Class&) { }
