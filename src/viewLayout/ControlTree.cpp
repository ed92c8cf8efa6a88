#include "viewLayout/ControlTree.h"
#include "base/During.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/LayoutUtil.h"
#include "data/Limits.h"
#include "kit/Label.h"
#include "viewLayout/IView.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/UIFactory.h"
#include "viewLayout/ViewLayout.h"

namespace viewLayout {

namespace {

constexpr size_t mostControls = 10'000; // per layout

// Whether a setting inserts values. These can be texts of players, such as the name "{score}", so keys in them must not be
// replaced.
bool showsValues(const Value& setting)
{
    const std::string_view text = setting.text();
    return text.starts_with("@(") || util::LayoutUtil::hasContextKey(text) || std::ranges::any_of(setting.items(), showsValues);
}

bool isLeftOut(const LayoutEntry& entry, LayoutContext& context)
{
    const Setting& included = entry[Key::IncludeInLayout];
    return included && !context.valueOf(included).truth();
}

}

ControlTree::ControlTree(ViewLayout& layout, Random& random)
    : _layout(layout)
    , _random(random)
    , _serializer(util::Serialization::Strict, &random)
{
    _serializer.variants = LayoutLibrary::current().variants();
    _serializer.defaultPackages = {"display"}; // for filters
    util::UIFactory::current().addClassFactories(_serializer);
}

ControlTree::~ControlTree() = default;

void ControlTree::clear()
{
    for (const auto& record : list)
        record->control->dispose();
    forget();
}

void ControlTree::forget()
{
    for (auto& [id, delayed] : _delayed)
        delayed.call.cancel();
    _delayed.clear();
    list.clear();
    _refused.clear();
    _tables = {};
}

// Creating

void ControlTree::build(const std::vector<LayoutEntry>& controls)
{
    create(controls, nullptr, 0, list);
    addGroups(list);
}

void ControlTree::create(const std::vector<LayoutEntry>& entries, ConfigurableControl* parent, int nesting, ControlList& made)
{
    double lastDepth = 0; // of entries without a depth in the layout
    display::DisplayObject* before = nullptr;
    for (const LayoutEntry& entry : entries) {
        if (isLeftOut(entry, _layout.context) || delay(entry, parent, nesting, before))
            continue;
        const size_t first = made.size();
        create(entry, parent, nesting, lastDepth, made);
        for (size_t i = first; i < made.size(); ++i) {
            if (made[i]->nesting == nesting && made[i]->config.layer.empty())
                before = made[i]->control.get();
        }
    }
}

bool ControlTree::delay(const LayoutEntry& entry, ConfigurableControl* parent, int nesting, display::DisplayObject* before)
{
    const Setting& setting = entry[Key::DelayLayout];
    if (!setting || _isStyle)
        return false;
    const Value value = _layout.context.valueOf(setting);
    const double wanted = std::trunc(value.toNumber()) * 4;
    int frames = clampToInt32(std::clamp(isSet(wanted) ? wanted : 0, -1e6, 1e6));
    if (value.kind() == Value::Kind::Text)
        frames = _delay += frames;
    if (frames == 0)
        return false;
    Delayed& delayed = _delayed[entry.id] = {&entry, parent, before, nesting, {}};
    if (frames > 0)
        delayed.call = _layout.createLater(frames, entry.id);
    return true;
}

std::string ControlTree::freeId(const std::string& id)
{
    std::string free = id;
    while (idsOfNew().contains(free))
        free = std::to_string(_random.whole(0, 9999)) + free;
    return free;
}

void ControlTree::create(const LayoutEntry& entry, ConfigurableControl* parent, int nesting, double& lastDepth, ControlList& made)
{
    LayoutContext& context = _layout.context;
    if (size_t(nesting) > deepestNesting)
        throw DataError("The controls are nested too deeply");
    context.setAll(entry.context);
    const double repeat = context.numberOf(entry[Key::Repeat]);
    const int copies = std::max(toInt32(repeat), 1);
    for (int i = 0; i < copies; ++i) {
        if (made.size() >= mostControls)
            throw DataError("The layout has too many controls");
        if (entry.id.empty())
            throw DataError("Control with null id.");
        if (entry.typeName.empty())
            throw DataError("Control with id \"" + entry.id + "\" missing _type");
        if (!entry.type)
            throw DataError("Control with id \"" + entry.id + "\" has an unknown _type \"" + entry.typeName + "\"");

        auto record = std::make_unique<ConfigurableControl>(ConfigurableControl{entry, freeId(entry.id)});
        Ref<display::DisplayObject> control = util::UIFactory::current().make(*entry.type);
        idsOfNew()[record->id] = control;
        {
            LayoutContext::Speaking speaking(context, control.get());
            _serializer.copyFields(entry.fieldsOf(control->exactClass()), *control);
        }
        if (entry.name.empty())
            control->setName(record->id);
        if (auto* view = dynamic_cast<IView*>(control.get()))
            _layout.addChildView(*control, *view, entry.context);

        record->control = control;
        record->parent = parent;
        record->nesting = nesting;
        record->order = int(made.size());
        record->depth = isSet(entry.depth) ? entry.depth : ++lastDepth;
        record->kitControl = dynamic_cast<kit::Control*>(control.get());
        record->isLabel = dynamic_cast<kit::Label*>(record->kitControl);
        record->group = dynamic_cast<ui::controls::LayoutGroup*>(record->kitControl);
        if (record->group)
            record->direction = record->group->direction();
        ConfigurableControl& added = *made.emplace_back(std::move(record));
        if (!entry.children.empty() && dynamic_cast<display::Container*>(control.get())) {
            create(entry.children, &added, nesting + 1, made);
            added.originalNumChildren = int(made.size()) - added.order - 1;
        }
    }
}

void ControlTree::addGroups(const ControlList& made)
{
    for (const auto& record : made) {
        if (record->config.group.empty())
            continue;
        auto& group = _tables.groups[record->config.group];
        _tables.indexes[record->control.get()] = int(group.size());
        group.push_back(record->control);
    }
}

ControlList ControlTree::buildDelayed(std::string_view id, display::Container& top)
{
    Delayed delayed = std::move(_delayed.extract(std::string(id)).mapped());
    delayed.call.cancel();
    ControlList made;
    try {
        double lastDepth = 0;
        if (!isLeftOut(*delayed.entry, _layout.context)) // the values may have changed since the layout was read
            create(*delayed.entry, delayed.parent, delayed.nesting, lastDepth, made);
        addGroups(made);
        auto* holder = delayed.parent ? dynamic_cast<display::Container*>(delayed.parent->control.get()) : &top;
        const int before = delayed.before ? holder->childIndex(*delayed.before) : -1;
        addToParents(made, top, before + 1);
    } catch (...) {
        std::ranges::move(made, std::back_inserter(_refused)); // entries that are delayed within this one still need them
        throw;
    }
    return made;
}

void ControlTree::buildStyle(const LayoutEntry& style, const std::function<void(ControlList&)>& complete)
{
    During apart(_instance, ById());
    ControlList made;
    {
        During creating(_isStyle, true);
        double lastDepth = 0;
        create(style, nullptr, 0, lastDepth, made);
    }
    complete(made);
}

// Adding to the display tree

void ControlTree::addToParents(ControlList& made, display::Container& top, int atIndex)
{
    std::vector<ConfigurableControl*> ordered;
    for (const auto& record : made)
        ordered.push_back(record.get());
    std::ranges::stable_sort(
        ordered, [](auto* a, auto* b) { return std::pair(a->nesting, a->depth) < std::pair(b->nesting, b->depth); });

    for (ConfigurableControl* record : ordered) {
        display::Container* holder = record->parent ? static_cast<display::Container*>(record->parent->control.get()) : &top;
        display::Container* target = holder;
        if (const std::string& name = record->config.layer; !name.empty()) {
            auto* view = dynamic_cast<IView*>(target);
            if (display::Container* layer = view ? view->getLayer(name) : nullptr)
                target = layer;
            else if (view)
                log(Level::WARNING,
                    "The layout names the layer \"" + name + "\" for " + record->id + ", which its view has not made.");
        }
        if (record->control->parent() == target || record->control->isDisposed())
            continue;
        const int wanted = std::exchange(atIndex, -1);
        const int index = wanted < 0 || target != holder ? target->numChildren() : wanted;
        if (!target->addChildAt(record->control, index)) {
            auto refused = std::ranges::find(made, record, [](const auto& each) { return each.get(); });
            _refused.push_back(std::move(*refused));
            made.erase(refused);
        }
    }
    for (size_t i = 0; i < made.size(); ++i)
        fillAgain(*made[i]);
}

// Sets the fields a second time. Now all controls exist, so that references to others work, and the layout's values replace those
// that the theme has set.
void ControlTree::fillAgain(ConfigurableControl& record)
{
    LayoutContext& context = _layout.context;
    display::DisplayObject& control = *record.control;
    if (control.isDisposed())
        return;
    LayoutContext::Speaking speaking(context, &control);
    context.writeBraced(record.config.context);
    const Value& fields = record.config.fieldsOf(control.exactClass());
    _serializer.copyFields(fields, control);

    // Translations can contain context keys too.
    auto* label = dynamic_cast<kit::Label*>(&control);
    if (!label || label->text().find('{') == std::string::npos || showsValues(fields["text"]) || showsValues(fields["plainText"])
        || showsValues(fields["data"]))
        return;
    const std::string text = context.substitute(label->text());
    if (text == label->text())
        return;
    Typing typing;
    if (const Field* plain = label->exactClass().field("plainText")) // for labels that translate their text
        plain->set(*label, text, typing);
    else
        label->setText(text);
}

// Finding

display::DisplayObject* ControlTree::byId(std::string_view id) const
{
    const std::string name(id);
    for (const ById* controls : {&_instance, &_tables.byId}) {
        if (auto found = controls->find(name); found != controls->end() && !found->second->isDisposed())
            return found->second.get();
    }
    return nullptr;
}

display::DisplayObject* ControlTree::fromGroup(std::string_view group, int index) const
{
    auto found = _tables.groups.find(std::string(group));
    if (found == _tables.groups.end() || index < 0 || size_t(index) >= found->second.size())
        return nullptr;
    const auto& member = found->second[size_t(index)];
    return member->isDisposed() ? nullptr : member.get();
}

int ControlTree::groupLength(std::string_view group) const
{
    auto found = _tables.groups.find(std::string(group));
    return found == _tables.groups.end() ? 0 : int(found->second.size());
}

int ControlTree::groupIndex(const display::DisplayObject& control) const
{
    auto found = _tables.indexes.find(&control);
    return found == _tables.indexes.end() ? -1 : found->second;
}

}
