#include "kit/Theme.h"
#include "display/Stage.h"
#include "reflect/Class.h"

namespace kit {

Theme::Theme(display::Container& root, std::optional<Color> background)
    : _root(&root)
    , _background(background)
{
}

void Theme::postConstruct()
{
    if (_root && _root->stage())
        watch();
    else if (_root)
        listenOnce(*_root, display::EventType::AddedToStage, &Theme::watch);
}

void Theme::watch()
{
    if (_background)
        _root->stage()->setColor(*_background);
    _root->stage()->watch(display::Entry::Theme, bind(&Theme::enter));
    auto setUpAll = [this](auto& self, display::DisplayObject& object) -> void {
        enter(object);
        if (auto* container = dynamic_cast<display::Container*>(&object))
            for (int i = 0; i < container->Container::numChildren(); ++i) // includes the inner parts of a scroller
                self(self, *container->Container::childAt(i));
    };
    setUpAll(setUpAll, *_root);
}

void Theme::addFamily(const Class& type, Function function)
{
    auto derived = std::find_if(_families.begin(), _families.end(), [&](const Family& family) { return family.type->isA(type); });
    _families.insert(derived, {&type, std::move(function)});
}

void Theme::enter(display::DisplayObject& object)
{
    auto* control = dynamic_cast<Control*>(&object);
    if (!control || control->_isThemed || !_root || !control->isInside(*_root))
        return;
    control->_isThemed = true;
    for (const Family& family : _families) {
        if (control->exactClass().isA(*family.type))
            family.function(*control);
    }
    if (const Function* function = find(*control))
        (*function)(*control);
}

const Theme::Function* Theme::find(const Control& control) const
{
    auto named = [&](std::string_view styleName) {
        auto found = _functions.find({&control.exactClass(), std::string(styleName)});
        return found == _functions.end() ? nullptr : &found->second;
    };
    std::string_view names = control.styleName();
    while (!names.empty()) {
        size_t end = std::min(names.find(' '), names.size());
        if (end > 0)
            if (const Function* function = named(names.substr(0, end)))
                return function;
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return named({});
}

}
