#include "viewLayout/LayoutContext.h"
#include "base/During.h"
#include "core/DeviceProfile.h"
#include "core/LayoutUtil.h"
#include "display/Container.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/ViewLayout.h"

namespace viewLayout {

using validator::Name;

namespace {

std::string_view plainName(std::string_view name)
{
    return name.starts_with('{') && name.size() > 1 ? name.substr(1, name.size() - 2) : name;
}

// A described field of an object, or an entry of a map.
Value memberOf(const Value& holder, std::string_view name)
{
    Ref<const Object> object = holder.as<const Object>();
    if (!object)
        return holder[name];
    const Field* field = object->exactClass().field(name);
    return field ? field->get(*object) : Value();
}

Value derived(const display::DisplayObject& control, std::string_view name, const ViewLayout& layout)
{
    if (name == "left")
        return control.x();
    if (name == "top")
        return control.y();
    if (name == "right")
        return control.bounds(&control).right();
    if (name == "bottom")
        return control.bounds(&control).bottom();
    if (name == "scale")
        return control.scaleX();
    if (name == "pivot")
        return control.width() == 0 ? control.pivotX() : control.pivotX() / control.width();
    if (name == "groupIndex")
        return layout.getControlGroupIndex(control);
    return {};
}

double totalScale(const display::DisplayObject* object, double (display::DisplayObject::*scale)() const)
{
    double total = 1;
    for (; object; object = object->parent())
        total *= (object->*scale)();
    return total;
}

bool holds(const std::vector<Weak<Object>>& objects, const Object* one)
{
    return std::ranges::any_of(objects, [&](const Weak<Object>& each) { return each == one; });
}

}

// A field that is set again when a value has changed that its expression reads.
struct LayoutContext::Binding {
    Weak<Object> root; // the control whose layout entry contains the expression
    Weak<Object> target; // the control itself, or an object within it
    std::string key;
    Value value; // the field's value in the layout
    std::string expression;
    std::shared_ptr<const validator::Expression> compiled;

    Value last;
    std::vector<std::string> names; // values that the expression reads
    std::vector<Weak<Object>> controls;
    bool isRemoved = false;
    bool isBeingWritten = false;
};

struct LayoutContext::Trigger {
    std::string expression;
    Signal<> fired;
    std::vector<std::string> names;
    bool isBeingRead = false;
};

LayoutContext::Speaking::Speaking(LayoutContext& context, display::DisplayObject* control)
    : _context(context)
    , _before(std::exchange(context._speaker, control))
{
}

LayoutContext::Speaking::~Speaking()
{
    _context._speaker = _before;
}

LayoutContext::LayoutContext(ViewLayout& layout)
    : _layout(layout)
{
}

LayoutContext::~LayoutContext() = default;

// Values

LayoutContext::Slot* LayoutContext::find(std::string_view name)
{
    Entry* entry = _entries.find(plainName(name));
    return !entry ? nullptr : name.starts_with('{') ? &entry->braced : &entry->plain;
}

LayoutContext::Slot& LayoutContext::slot(std::string_view name)
{
    Entry& entry = _entries[plainName(name)];
    return name.starts_with('{') ? entry.braced : entry.plain;
}

void LayoutContext::put(std::string_view name, const Value& value)
{
    Entry& entry = _entries[plainName(name)];
    entry.plain.value = entry.braced.value = value;
}

void LayoutContext::initialize(const Value& values)
{
    for (const auto& [name, value] : values.entries())
        put(name, value);
}

void LayoutContext::clear()
{
    for (auto& [name, entry] : _entries)
        entry.plain.value = entry.braced.value = {};
}

Value LayoutContext::get(std::string_view name) const
{
    const Entry* entry = _entries.find(plainName(name));
    return orTag(entry ? entry->plain.value : Value(), name);
}

Value LayoutContext::orTag(Value value, std::string_view name) const
{
    return value.isNone() && _tags ? Value(std::ranges::find(*_tags, name) != _tags->end()) : value;
}

Value LayoutContext::all() const
{
    Value map = Value::map();
    for (const auto& [name, entry] : _entries) {
        if (entry.plain.value.kind() != Value::Kind::Undefined)
            map.set(name, entry.plain.value);
    }
    return map;
}

Value LayoutContext::read(const Value& value)
{
    if (value.text().starts_with('{'))
        return reference(Name(value.text()));
    if (value.text().starts_with('('))
        return calculate(value.text());
    return value;
}

Value LayoutContext::store(std::string_view name, const Value& value)
{
    const Value stored = read(value);
    put(name, stored);
    return stored;
}

Value LayoutContext::set(std::string_view name, const Value& value, bool force)
{
    for (const Ref<ViewLayout>& child : _layout.childLayouts())
        child->context.set(name, value, force);
    const Value before = get(name), now = store(name, value);
    if (force || !now.looselyEquals(before)) {
        runBindings(name);
        runTriggers(name);
    }
    return now;
}

void LayoutContext::setUnread(std::string_view name, const Value& value, bool force)
{
    for (const Ref<ViewLayout>& child : _layout.childLayouts())
        child->context.setUnread(name, value, force);
    const bool isOther = force || !value.looselyEquals(get(name));
    put(name, value);
    if (isOther) {
        runBindings(name);
        runTriggers(name);
    }
}

void LayoutContext::setAll(const Value& values)
{
    for (const auto& [name, value] : values.entries())
        set(name, value);
}

void LayoutContext::writeBraced(const Value& values)
{
    for (const auto& [name, value] : values.entries())
        _entries[plainName(name)].braced.value = value;
}

void LayoutContext::pulse(std::string_view name, const Value& value)
{
    for (const Ref<ViewLayout>& child : _layout.childLayouts())
        child->context.pulse(name, value);
    set(name, value);
    put(name, nullptr);
}

void LayoutContext::broadcast(std::string_view name)
{
    for (const Ref<ViewLayout>& child : _layout.childLayouts())
        child->context.broadcast(name);
    if (const Entry* entry = _entries.find(plainName(name)); !entry || entry->plain.value.isNone())
        put(name, 1);
    runTriggers(name);
}

// Reading

void LayoutContext::note(std::string_view name)
{
    auto isNew = [&](std::vector<std::string>& names) {
        if (std::ranges::find(names, name) != names.end())
            return false;
        names.emplace_back(name);
        return true;
    };
    if (_binding && isNew(_binding->names))
        slot(name).bindings.push_back(_binding);
    if (_trigger && isNew(_trigger->names))
        slot(name).triggers.push_back(_trigger);
}

Value LayoutContext::reference(const Name& name, display::DisplayObject* target)
{
    if (!target)
        target = _speaker;
    if (const Slot* known = find(name.written); known && !known->value.isNone()) {
        const Value value = known->value;
        note(name.written);
        return value;
    }
    if (name.parts.size() > 1) {
        if (name.plain == "layout.width")
            return util::ViewportUtil::layoutWidth;
        if (name.plain == "layout.height")
            return util::ViewportUtil::layoutHeight;
        return member(name, target);
    }
    if (name.written == "totalScaleX")
        return totalScale(target, &display::DisplayObject::scaleX);
    if (name.written == "totalScaleY")
        return totalScale(target, &display::DisplayObject::scaleY);
    if (name.written == "groupIndex")
        return target ? _layout.getControlGroupIndex(*target) : -1;
    note(name.written);
    return 0;
}

display::DisplayObject* LayoutContext::controlNamed(std::string_view name, display::DisplayObject* target)
{
    if (name == "parent")
        return target ? target->parent() : nullptr;
    return target && name == "this" ? target : _layout.getControl(name, !_layout.isPlacing() || _entries.find(name));
}

// A field of a data model, of a control, or of an object among the values.
Value LayoutContext::member(const Name& name, display::DisplayObject* target)
{
    const std::string &first = name.parts[0], &field = name.parts[1];
    const Ref<Object> model = _layout.getDataModel(first);
    display::DisplayObject* control = model ? nullptr : controlNamed(first, target);
    Value holder = model ? Value(model) : Value(Ref(control));
    if (!model && !control && first != "parent") {
        note(first);
        const Entry* entry = _entries.find(first);
        holder = entry ? entry->plain.value : Value();
    }

    Value value = memberOf(holder, field);
    if (!control && value.kind() != Value::Kind::Undefined) // a control among the values is followed like those of the layout
        control = dynamic_cast<display::DisplayObject*>(holder.as<Object>().get());
    if (name.parts.size() > 2)
        value = memberOf(value, name.parts[2]);
    if (model)
        return value.toNumber();
    if (!control)
        return value;
    if (value.kind() == Value::Kind::Undefined)
        value = derived(*control, field, _layout);
    if (_binding && !holds(_binding->controls, control)) {
        if (_binding->controls.empty())
            _readsControls.push_back(_binding);
        _binding->controls.emplace_back(control);
    }
    return value;
}

Value LayoutContext::lookup(const Name& name)
{
    if (name.isQuoted)
        return name.plain;
    return orTag(reference(name), name.written);
}

Object* LayoutContext::callable()
{
    return &_layout;
}

Value LayoutContext::calculate(std::string_view expression)
{
    return LayoutLibrary::current().expression(expression)->eval(*this);
}

Value LayoutContext::evaluate(const Value& value)
{
    const std::string_view text = value.text();
    if (text.starts_with("@("))
        return bound(text.substr(1));
    if (double share = util::getAsPercent(value); isSet(share) && !text.starts_with('{') && !text.starts_with('('))
        return share;
    return read(value);
}

std::string LayoutContext::substitute(std::string_view text) const
{
    if (text.find('{') == text.npos)
        return std::string(text);
    static const Value nothing;
    return util::LayoutUtil::contextSubstitution(text, [this](std::string_view braced) -> const Value& {
        const Entry* entry = _entries.find(plainName(braced));
        return entry ? entry->braced.value : nothing;
    });
}

Value LayoutContext::valueOf(const Setting& setting)
{
    if (setting.form == Setting::Reference)
        return reference(*setting.name).toText();
    if (setting.form == Setting::Calculated)
        return setting.expression ? setting.expression->eval(*this) : calculate(setting.value.text());
    return setting.value;
}

double LayoutContext::numberOf(const Setting& setting)
{
    switch (setting.form) {
    case Setting::Number:
        return setting.number;
    case Setting::Reference:
        return reference(*setting.name).toNumber();
    case Setting::Calculated:
        return valueOf(setting).toNumber();
    default:
        return unset;
    }
}

// Filling controls

void LayoutContext::install(util::Serialization& serializer)
{
    _serializer = &serializer;
    serializer.hooks.text = [this](std::string_view text) { return textFrom(text); };
    serializer.hooks.number = [this](std::string_view text) { return numberFrom(text); };
}

double LayoutContext::numberFrom(std::string_view text)
{
    if (text.starts_with('{')) {
        const Value value = reference(Name(text));
        return value.isNone() ? unset : value.toNumber();
    }
    if (text.starts_with('('))
        return calculate(text).toNumber();
    return text.starts_with("@(") ? bound(text.substr(1)).toNumber() : readNumber(text);
}

std::string LayoutContext::textFrom(std::string_view text)
{
    if (!text.starts_with("@("))
        return substitute(text);
    const Value value = bound(text.substr(1));
    return value.isNone() ? std::string() : value.toText();
}

// Bindings

std::shared_ptr<LayoutContext::Binding> LayoutContext::bindingFor(std::string_view expression)
{
    const auto* filling = _serializer ? _serializer->current() : nullptr;
    if (!filling || _isWriting)
        return nullptr;
    // Cards and rows come and go while their view stays. Before the map has to grow, forget the bindings of those that are gone.
    if (double(_bindings.size()) >= double(_bindings.max_load_factor()) * double(_bindings.bucket_count())) {
        const auto isGone = [](const auto& binding) { return !binding->target; };
        std::erase_if(_bindings, [&](const auto& ofOne) { return std::ranges::all_of(ofOne.second, isGone); });
        for (auto& [name, entry] : _entries) {
            std::erase_if(entry.plain.bindings, isGone);
            std::erase_if(entry.braced.bindings, isGone);
        }
        _bindings.reserve(_bindings.size() * 2);
    }
    auto& ofTarget = _bindings[&filling->target];
    std::erase_if(ofTarget, [](const auto& binding) { return !binding->target; }); // of a former object at the same address
    for (const auto& binding : ofTarget) {
        if (binding->key == filling->key && binding->expression == expression)
            return binding;
    }
    auto binding = std::make_shared<Binding>();
    binding->root = &filling->root;
    binding->target = &filling->target;
    binding->key = filling->key;
    binding->value = filling->value;
    binding->expression = expression;
    binding->compiled = LayoutLibrary::current().expression(expression);
    ofTarget.push_back(binding);
    return binding;
}

Value LayoutContext::bound(std::string_view expression)
{
    std::shared_ptr<Binding> binding = bindingFor(expression);
    if (!binding)
        return calculate(expression);
    During reading(_binding, binding);
    return binding->last = binding->compiled->eval(*this);
}

void LayoutContext::write(Binding& binding)
{
    Ref<Object> target = binding.target.get();
    // the expression sets a value that it reads itself
    if (binding.isRemoved || !target || !_serializer || binding.isBeingWritten)
        return;
    During once(binding.isBeingWritten, true);
    During writing(_isWriting, true);
    Speaking speaking(*this, dynamic_cast<display::DisplayObject*>(binding.root.get()));
    if (!binding.controls.empty()) // updateControlBindings() compares with it in the next frame
        binding.last = binding.compiled->eval(*this);
    _serializer->copyFields(Value::map({{binding.key, binding.value}}), *target);
}

void LayoutContext::runBindings(std::string_view name)
{
    Slot* changed = find(name);
    if (!changed || changed->bindings.empty())
        return;
    std::erase_if(changed->bindings, [](const auto& binding) { return binding->isRemoved || !binding->target; });
    const auto bindings = changed->bindings;
    for (const auto& binding : bindings)
        write(*binding);
}

void LayoutContext::updateControlBindings()
{
    std::erase_if(_readsControls, [](const auto& binding) { return binding->isRemoved || !binding->target; });
    const auto bindings = _readsControls;
    for (const auto& binding : bindings) {
        if (binding->isRemoved || !binding->target)
            continue;
        Value now;
        {
            Speaking speaking(*this, dynamic_cast<display::DisplayObject*>(binding->root.get()));
            now = binding->compiled->eval(*this);
        }
        if (now != binding->last)
            write(*binding);
    }
}

void LayoutContext::removeBindings(const Object& control)
{
    for (auto& [target, bindings] : _bindings) {
        std::erase_if(bindings, [&](const auto& binding) {
            binding->isRemoved |= holds(binding->controls, &control) || binding->root == &control;
            return binding->isRemoved;
        });
    }
}

void LayoutContext::removeAllBindings()
{
    for (auto& [target, bindings] : _bindings) {
        for (const auto& binding : bindings)
            binding->isRemoved = true;
    }
    _bindings.clear();
    _readsControls.clear();
    for (auto& [name, entry] : _entries) {
        entry.plain.bindings.clear();
        entry.braced.bindings.clear();
    }
}

// Triggers

BaseSignal& LayoutContext::trigger(std::string_view expression)
{
    if (BaseSignal* known = findTrigger(expression))
        return *known;
    auto trigger = std::make_shared<Trigger>();
    trigger->expression = expression;
    {
        During registering(_trigger, trigger);
        calculate(expression);
    }
    return _triggers.emplace(expression, trigger).first->second->fired;
}

BaseSignal* LayoutContext::findTrigger(std::string_view expression)
{
    auto known = _triggers.find(expression);
    return known == _triggers.end() ? nullptr : &known->second->fired;
}

void LayoutContext::runTriggers(std::string_view name)
{
    const Slot* changed = find(name);
    if (!changed || changed->triggers.empty())
        return;
    const auto triggers = changed->triggers;
    for (const auto& trigger : triggers) {
        if (!trigger->fired.hasListeners())
            continue;
        if (trigger->isBeingRead) // the expression sets a value that it reads itself
            continue;
        Value value;
        {
            During once(trigger->isBeingRead, true);
            value = evaluate(trigger->expression);
        }
        if (!value.isNone() && value != false)
            trigger->fired.dispatch();
    }
}

}
