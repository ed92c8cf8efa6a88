#include "viewLayout/UIFactory.h"
#include "base/KernelParts.h"
#include "wiring/Injector.h"

namespace util {

UIFactory& UIFactory::current()
{
    return KernelParts::current().injector.get<UIFactory>();
}

Ref<display::DisplayObject> UIFactory::make(const Class& named) const
{
    auto function = _functions.find(&named);
    return static_cast<display::DisplayObject*>((function == _functions.end() ? named.make() : function->second()).get());
}

void UIFactory::addClassFactories(Serialization& serializer) const
{
    for (const auto& [named, function] : _functions)
        serializer.addClassFactory(*named, function);
}

}
