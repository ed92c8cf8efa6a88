#include "viewLayout/ViewLayout.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/DeviceProfile.h"
#include "core/LayoutUtil.h"
#include "core/NamedError.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "records/IDataModel.h"
#include "reflect/Describe.h"
#include "reflect/Registry.h"
#include "time/FrameClock.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/IView.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/UIFactory.h"
#include <ranges>

namespace viewLayout {

using display::DisplayObject;

ViewLayout::ViewLayout(std::string viewFilename, display::Container& parent)
    : viewFilename(std::move(viewFilename))
    , context(*this)
    , _parent(&parent)
    , _tree(*this, random())
    , _placer(context)
    , _skinner(context)
{
    context.install(_tree.serializer());
    listen(_childrenCompleteSignal, [this] {
        if (_isRemoved)
            return;
        place(recordsOf(_tree.list), bind([this, load = _load] {
            if (load == _load)
                layoutCompleteSignal.dispatch();
        }));
    });
}

void ViewLayout::disposing()
{
    for (const ChildView& child : std::exchange(_children, {})) {
        if (child.control)
            child.control->dispose();
    }
    context.removeAllBindings();
    _skinner.clear();
    _tree.forget();
    _tree.serializer().hooks = {};
    _models.clear();
    _parent = nullptr;
    Scoped::disposing();
}

// Rows without a class of their own are named after their layout: "giftItemListItemLayout.json" gives "GiftItemListItemRenderer".
std::string IView::viewName() const
{
    const std::string name = classSimpleName(dynamic_cast<const Object&>(*this));
    if (!isRow() || name != "BaseListItemRenderer")
        return name;
    std::string own = layout().viewFilename.substr(layout().viewFilename.rfind('/') + 1);
    own = own.substr(0, own.rfind("Layout.json"));
    if (!own.empty())
        own[0] = char(std::toupper(static_cast<unsigned char>(own[0])));
    return own + "Renderer";
}

Object* IView::controlNamed(const std::string& name)
{
    return layout().getControl(name);
}

void ViewLayout::useDevice(const util::DeviceProfile& profile, display::Display& display, Size window)
{
    LayoutLibrary::current().setVariants(profile.layoutVariants);
    profile.resize(display, window);
    util::LayoutUtil::layout = profile.assetProfile.path;
}

void ViewLayout::clearCache()
{
    LayoutLibrary::current().clear();
}

// Loading

Ref<const PreparedLayout> ViewLayout::loadViewLayoutFromJson(
    const Value& data, LayoutBundle* bundle, model::ILayoutDataModel& store)
{
    for (signals::CountedSignal* signal : {&viewResourcesLoadedSignal, &layoutCompleteSignal, &_childrenCompleteSignal})
        signal->clear();
    const Value layout = data.kind() == Value::Kind::Text ? json::read(data.text()) : data;
    if (layout.kind() != Value::Kind::Map || !_parent) {
        log(Level::ERROR, "ViewLayout::loadViewLayoutFromJson() - " + viewFilename + " invalid layout JSON");
        return nullptr;
    }

    // A list row that returns to the stage loads its layout again.
    ++_load;
    _isRemoved = false;
    _phase = -1;
    _tree.clear();
    _skinner.clear();
    _prepared = LayoutLibrary::current().prepare(viewFilename, layout, store);
    _mode = _prepared->simple.value_or(_mode);
    createDataModels();
    if (bundle)
        declareTextures(*bundle);

    struct Making {
        util::UIFactory& factory = util::UIFactory::current();
        ~Making() { factory.viewName.clear(); }
    } making;
    auto* view = dynamic_cast<IView*>(_parent);
    making.factory.viewName = view ? view->viewName() : classSimpleName(*_parent);
    _tree.build(_prepared->controls);
    readAnimations();
    return _prepared;
}

// If an animation is invalid, the view appears without animations.
void ViewLayout::readAnimations()
{
    animation.clear();
    try {
        animation.initialize(_prepared->animations, *this);
    } catch (...) {
        report(std::current_exception(), "the animations of " + viewFilename);
    }
}

void ViewLayout::declareTextures(LayoutBundle& bundle)
{
    constexpr const char* keys[] = {"textureId", "textureAtlasId", "fontId"}; // by TextureReference::Kind
    auto guarded = [&](const std::string& what, TextureReference::Kind kind, auto function) {
        try {
            function();
        } catch (const std::exception& error) {
            log(Level::ERROR, std::string("LayoutUtil::collectTextureReferences()") + error.what());
            report(util::namedError("Error collecting texture reference",
                       Value::map({{"layout", viewFilename}, {"prop", keys[kind]}, {"id", what}, {"error", error.what()}})),
                viewFilename);
        }
    };
    for (const TextureReference& reference : _prepared->textures) {
        const std::string id = context.substitute(reference.text);
        if (!util::LayoutUtil::hasContextKey(id))
            guarded(id, reference.kind, [&] {
                bundle.add({reference.kind, id, reference.useTextureScale}, collectTexturesDeferrable);
            });
    }
    for (const auto& [key, entry] : _prepared->assets.entries()) {
        const std::string name{std::string_view(key)};
        const Value& kind = entry["asset"];
        if (kind.kind() == Value::Kind::Null) {
            bundle.remove(name);
            continue;
        }
        if (kind != "textureAtlas" && kind != "resource")
            throw DataError("As yet unsupported asset resource type: " + kind.toText());
        Value asset = entry;
        if (entry.has("url"))
            asset.set("url", context.substitute(entry["url"].toText()));
        bundle.addAsset(name, asset, entry.has("deferrable") ? entry["deferrable"].truth() : true);
    }
}

void ViewLayout::createDataModels()
{
    util::Serialization& serializer = _tree.serializer();
    std::map<std::string, Ref<Object>, std::less<>> models;
    serializer.hooks.value = [this](const Value& value) { return context.evaluate(value); };
    try {
        for (const auto& [key, entry] : _prepared->data.entries()) {
            const std::string id{std::string_view(key)};
            const std::string type = entry["_type"].textOr("");
            const Class* named = KernelParts::current().classes.find<dataModel::IDataModel>(type);
            if (!named)
                throw DataError("The data model \"" + id + "\" has an unknown _type \"" + type + "\"");
            Ref<Object> model = getDataModel(id);
            if (model && &model->exactClass() == named)
                serializer.copyFields(entry, *model);
            else
                model = serializer.fromObject(entry, *named);
            models[id] = model;
        }
    } catch (const std::exception& error) {
        log(Level::ERROR, std::string("ViewLayout::createDataModels() ") + error.what());
    }
    serializer.hooks.value = nullptr;
    _models = std::move(models);
}

void ViewLayout::addOuterBundles(const DisplayObject& view)
{
    std::vector<Ref<LayoutBundle>> around;
    for (display::Container* each = view.parent(); each; each = each->parent()) {
        if (auto* outer = dynamic_cast<IView*>(each))
            around.push_back(outer->layoutBundle());
    }
    for (const Ref<LayoutBundle>& bundle : std::views::reverse(around))
        addResourceBundle(bundle);
}

void ViewLayout::addControlsAsChildren()
{
    if (!_parent)
        return;
    listen(*_parent, display::EventType::RemovedFromStage, &ViewLayout::parentRemoved);
    _tree.addToParents(_tree.list, *_parent);
    later(0, [this, load = _load] {
        if (load == _load)
            _childrenCompleteSignal.dispatch();
    });
}

Call ViewLayout::createLater(int frames, const std::string& id)
{
    auto* view = dynamic_cast<IView*>(_parent);
    if (!view || view->isRow()) // rows create them only when asked to
        return {};
    processes::BaseProcessManager& manager = view->processManager();
    return manager.addNamed(id, manager.clock().afterFrames(frames, bind([this, id] { createDelayedControls(id); })));
}

void ViewLayout::createDelayedControls(std::string_view id, Callback<> complete)
{
    if (!_parent || !_tree.isDelayed(id)) {
        complete();
        return;
    }
    ControlList made = _tree.buildDelayed(id, *_parent);
    const Records records = recordsOf(made);
    std::ranges::move(made, std::back_inserter(_tree.list));
    place(records, std::move(complete));
}

const LayoutEntry& ViewLayout::getStyleData(std::string_view name) const
{
    if (!hasStyle(name))
        throw DataError("Style not found: " + std::string(name));
    return _prepared->styles.find(name)->second;
}

std::vector<std::string> ViewLayout::getStyleNames() const
{
    std::vector<std::string> names;
    if (_prepared)
        std::ranges::copy(std::views::keys(_prepared->styles), std::back_inserter(names));
    return names;
}

Ref<DisplayObject> ViewLayout::instantiateStyle(std::string_view name, display::Container* parent, const Value& values)
{
    const LayoutEntry& style = getStyleData(name);
    context.setAll(values);
    Ref<DisplayObject> instance;
    _tree.buildStyle(style, [&](ControlList& made) {
        instance = made.front()->control;
        _tree.addToParents(made, parent ? *parent : *_parent);
        placeAtOnce(recordsOf(made), true);
    });
    if (!parent)
        instance->removeFromParent();
    if (style.name.empty())
        instance->setName(std::string(name));
    return instance;
}

// Placing

ViewLayout::Records ViewLayout::recordsOf(const ControlList& list)
{
    Records records;
    for (const auto& record : list)
        records.push_back(record.get());
    return records;
}

// If placing fails, the view is shown as far as it was placed.
template <class F> void ViewLayout::guard(F function)
{
    try {
        function();
    } catch (const std::exception& error) {
        report(util::namedError("Error in layoutInstantiatedControls.",
                   Value::map({{"view_filename", viewFilename}, {"control", _current ? _current->control->name() : "null"},
                       {"error", error.what()}})),
            viewFilename);
    }
}

void ViewLayout::place(Records records, Callback<> complete)
{
    if (_mode == 0) {
        placeFrom(0, std::move(records), std::move(complete));
        return;
    }
    guard([&] { placeAtOnce(records, _mode == 1); });
    later(0, std::move(complete));
}

void ViewLayout::placeFrom(int phase, Records records, Callback<> complete)
{
    if (_isRemoved)
        return;
    bool isDone = phase == 3;
    guard([&, after = isDone] {
        isDone = true;
        doPhase(phase, records);
        isDone = after;
    });
    if (isDone)
        later(0, std::move(complete));
    else
        later(0, [this, load = _load, phase, records = std::move(records), complete = std::move(complete)]() mutable {
            if (load == _load)
                placeFrom(phase + 1, std::move(records), std::move(complete));
        });
}

void ViewLayout::doPhase(int phase, const Records& records)
{
    _phase = phase;
    if (phase == 0) {
        for (ConfigurableControl* record : records) {
            _skinner.skin(*record);
            if (record->kitControl && !record->isLabel)
                record->kitControl->invalidate();
            _placer.forget(*record);
        }
    }
    if (phase == 0 || phase == 3) {
        invalidate(records, true, true);
        return;
    }
    Records ordered = records; // parents first
    std::ranges::stable_sort(ordered, {}, &ConfigurableControl::nesting);
    placeEach(ordered, phase == 1 ? LayoutPlacer::First : LayoutPlacer::Second);
}

void ViewLayout::placeEach(const Records& records, LayoutPlacer::Pass pass)
{
    for (ConfigurableControl* record : records) {
        _current = record;
        _placer.place(*record, pass);
    }
    _current = nullptr;
}

void ViewLayout::placeAtOnce(const Records& records, bool isThorough)
{
    doPhase(0, records);
    if (isThorough) {
        for (ConfigurableControl* record : records) {
            if (record->kitControl && !record->isLabel)
                record->kitControl->validate();
        }
    }
    placeEach(records, LayoutPlacer::First);
    // Labels only know their size after the first pass has limited it.
    for (ConfigurableControl* record : records) {
        if (record->group || (isThorough && record->isLabel))
            record->kitControl->validate();
    }
    if (isThorough)
        placeEach(records, LayoutPlacer::Second);
}

void ViewLayout::placeAgain()
{
    const Records records = recordsOf(_tree.list);
    for (int phase = 0; phase < 3; ++phase)
        doPhase(phase, records);
}

void ViewLayout::reLayoutWithResourceBundle(Ref<LayoutBundle> bundle)
{
    _skinner.addBundle(std::move(bundle), true);
    placeAgain();
}

void ViewLayout::reLayoutWithoutResourceBundle(const LayoutBundle& bundle)
{
    if (_skinner.removeBundle(bundle))
        placeAgain();
}

void ViewLayout::reposition(std::string_view id, bool bottomUp)
{
    Records ordered = recordsOf(_tree.list);
    std::ranges::stable_sort(
        ordered, [](auto* a, auto* b) { return std::pair(a->nesting, a->depth) < std::pair(b->nesting, b->depth); });
    auto first = std::ranges::find(ordered, id, &ConfigurableControl::id);
    if (first == ordered.end())
        return;
    Records again(first, first + std::min(ptrdiff_t((*first)->originalNumChildren) + 1, ordered.end() - first));
    if (bottomUp)
        std::ranges::reverse(again);
    placeEach(again, LayoutPlacer::Second);
}

void ViewLayout::invalidate(const Records& records, bool labels, bool buttons) const
{
    for (ConfigurableControl* record : records) {
        if (record->group)
            record->group->invalidate();
        else if ((labels && record->isLabel) || (buttons && dynamic_cast<kit::Button*>(record->kitControl)))
            record->kitControl->invalidate(kit::Dirty::Size);
    }
}

void ViewLayout::invalidateControls(bool labels, bool buttons)
{
    invalidate(recordsOf(_tree.list), labels, buttons);
}

// Pictures

uint32_t ViewLayout::getColor(std::string_view id, uint32_t otherwise) const
{
    if (std::optional<Color> found = _skinner.color(id))
        return found->rgb;
    if (otherwise != LayoutSkinner::missingColor)
        return otherwise;
    log(Level::ERROR, (_skinner.atlas(id) ? "Missing color information: " : "Missing texture: ") + std::string(id));
    return 0;
}

void ViewLayout::skinFromContext()
{
    for (const auto& record : _tree.list) {
        if (util::LayoutUtil::hasContextKey(record->config[Key::TextureId].value.text()))
            _skinner.skin(*record);
    }
}

bool ViewLayout::skinDisplayObject(DisplayObject* control, const std::string& textureId, std::string_view property)
{
    return control && _skinner.skin(*control, property, textureId);
}

bool ViewLayout::skinControl(std::string_view control, const std::string& textureId, std::string_view property, int index)
{
    return skinDisplayObject(getControl(control, false, index), textureId, property);
}

void ViewLayout::skinButtonControl(std::string_view button, const std::string& textureId, int index)
{
    DisplayObject* control = getControl(button, false, index);
    skinDisplayObject(control, textureId + "_NonFocus", "defaultSkin");
    skinDisplayObject(control, textureId + "_Selected", "hoverSkin");
    skinDisplayObject(control, textureId + "_Disable", "disabledSkin");
}

bool ViewLayout::colorControl(std::string_view control, const std::string& colorId, int index, uint32_t otherwise)
{
    DisplayObject* found = getControl(control, false, index);
    return found && _skinner.tint(*found, colorId, getColor(colorId, otherwise));
}

bool ViewLayout::colorLabel(std::string_view label, const std::string& colorId, int index, uint32_t otherwise)
{
    return getControl<kit::Label>(label, false, index) && colorControl(label, colorId, index, otherwise);
}

// Views inside this one

void ViewLayout::addToChildViews(DisplayObject& control, IView& view)
{
    _children.push_back({&control, Ref(&view.layout())});
    listenOnce(control, display::EventType::RemovedFromStage, [this, child = Weak(&control)] { leave(child.get()); });
}

void ViewLayout::addChildView(DisplayObject& control, IView& view, const Value& values)
{
    addToChildViews(control, view);
    _children.back().isAwaited = true;
    ViewLayout& child = view.layout();
    const Value known = context.all();
    for (const auto& [name, value] : known.entries()) // they are already evaluated
        child.context.setUnread(name, value);
    view.setContextValues(values);
    for (signals::CountedSignal* signal : {&viewResourcesLoadedSignal, &layoutCompleteSignal, &_childrenCompleteSignal})
        ++signal->threshold;
    listenOnce(child.viewResourcesLoadedSignal, [this, view = Weak(&control)] { arrived(view.get(), false); });
    listenOnce(child.layoutCompleteSignal, [this, view = Weak(&control)] { arrived(view.get(), true); });
}

void ViewLayout::arrived(const DisplayObject* control, bool isComplete)
{
    auto child = std::ranges::find_if(_children, [&](const ChildView& each) { return each.control == control; });
    if (child == _children.end() || !child->isAwaited)
        return;
    if (!std::exchange(child->hasResources, true))
        viewResourcesLoadedSignal.dispatch();
    if (!isComplete)
        return;
    child->isAwaited = false;
    layoutCompleteSignal.dispatch();
    _childrenCompleteSignal.dispatch();
}

// A child view that leaves before it is complete counts as complete, so that the others are shown without it.
void ViewLayout::leave(const DisplayObject* control)
{
    arrived(control, true);
    std::erase_if(_children, [&](const ChildView& child) { return child.control == control; });
}

std::vector<Ref<ViewLayout>> ViewLayout::childLayouts() const
{
    std::vector<Ref<ViewLayout>> layouts;
    for (const ChildView& child : _children)
        layouts.push_back(child.layout);
    return layouts;
}

// Finding

DisplayObject* ViewLayout::getControl(std::string_view id, bool dontWarn, int index)
{
    if (id == "view" || id == "this") {
        auto isView = [](DisplayObject& object) {
            auto* view = dynamic_cast<IView*>(&object);
            return view && !view->isRow();
        };
        DisplayObject* view = _parent;
        while (view && !isView(*view))
            view = view->parent();
        return view;
    }
    if (index >= 0)
        return getControlFromGroup(id, index, dontWarn);
    if (const size_t bracket = id.find('['); bracket != id.npos && bracket + 2 < id.size()) {
        const std::string_view text = id.substr(bracket + 1, id.size() - bracket - 2);
        double place = readNumber(text);
        if (!isSet(place))
            place = context.reference(validator::Name(text)).toNumber();
        if (isSet(place))
            return getControlFromGroup(id.substr(0, bracket), toInt32(place), dontWarn);
    }
    if (DisplayObject* control = _tree.byId(id))
        return control;
    if (DisplayObject* control = _tree.fromGroup(id, 0))
        return control;
    if (!dontWarn)
        log(Level::WARNING, "No control named " + std::string(id) + " found.");
    return nullptr;
}

DisplayObject* ViewLayout::getControlById(std::string_view id, bool dontWarn) const
{
    DisplayObject* control = _tree.byId(id);
    if (!control && !dontWarn)
        log(Level::WARNING,
            isDisposed() ? "List of controls is null, searching for id " + std::string(id)
                         : "No control named " + std::string(id) + " found.  (Did not check groups)");
    return control;
}

DisplayObject* ViewLayout::getControlFromGroup(std::string_view group, int index, bool dontWarn) const
{
    DisplayObject* control = _tree.fromGroup(group, index);
    if (control || dontWarn)
        return control;
    const std::string name(group);
    if (isDisposed())
        log(Level::WARNING, "Control groups not initialized.");
    else if (!_tree.hasGroup(group))
        log(Level::WARNING, "No group named " + name + " found.");
    else
        log(Level::WARNING,
            "Control group " + name + " index " + std::to_string(index) + " not between 0 and "
                + std::to_string(_tree.groupLength(group) - 1));
    return nullptr;
}

Ref<Object> ViewLayout::getDataModel(std::string_view id) const
{
    auto model = _models.find(id);
    return model == _models.end() ? nullptr : model->second;
}

const std::vector<Value>& ViewLayout::getHelp() const
{
    static const std::vector<Value> none;
    return _prepared ? _prepared->help : none;
}

Value ViewLayout::sound() const
{
    return _prepared ? _prepared->sound : Value();
}

// Functions that expressions can call.
void ViewLayout::describe(Describe<ViewLayout>& c)
{
    using T = ViewLayout;
    using Text = std::string_view;
    using Index = std::optional<int>;
    using Color = std::optional<uint32_t>;
    c.operation<&T::getContextValue>();
    c.operation("setContextValue",
        [](T& layout, Text name, const Value& value, bool force) { return layout.context.set(name, value, force); });
    c.operation<&T::setVariable>();
    c.operation("pulseContextValue", [](T& layout, Text name, const Value& value) {
        layout.context.pulse(name, value.kind() == Value::Kind::Undefined ? Value(true) : value);
    });
    c.operation("broadcastContextValue", [](T& layout, Text name) { layout.context.broadcast(name); });
    c.operation<&T::evaluate>();
    c.operation("lookup", [](T& layout, Text name) { return layout.context.lookup(validator::Name(name)); });
    c.operation("initializeContext", [](T& layout) { layout.context.clear(); });
    c.operation("hasControlBindings", [](T& layout) { return layout.context.hasControlBindings(); });
    c.operation("removeAllBindings", [](T& layout) { layout.context.removeAllBindings(); });
    c.operation("updateControlBindings", [](T& layout) { layout.context.updateControlBindings(); });

    c.operation("inchesToPixels", [](T&, Text length) { // "0.5in"
        return readNumber(length.substr(0, length.find("in"))) * util::LayoutUtil::deviceDpi();
    });
    c.operation<&T::hasControl>();
    c.operation<&T::getControlGroupLength>();
    c.operation<&T::hasStyle>();
    c.operation<&T::hasHelp>();
    c.operation("createDelayedControls", [](T& layout, Text id) { layout.createDelayedControls(id); });
    c.operation(
        "invalidateControls", [](T& layout, bool, bool labels, bool buttons) { layout.invalidateControls(labels, buttons); });
    c.operation<&T::reposition>();

    c.operation("getColor",
        [](T& layout, Text id, Color otherwise) { return layout.getColor(id, otherwise.value_or(LayoutSkinner::missingColor)); });
    c.operation("skinControl",
        [](T& layout, Text control, const std::string& textureId, std::optional<std::string> property, Index index) {
            return layout.skinControl(control, textureId, property.value_or("texture"), index.value_or(-1));
        });
    c.operation("skinButtonControl", [](T& layout, Text control, const std::string& textureId, Index index) {
        layout.skinButtonControl(control, textureId, index.value_or(-1));
    });
    c.operation("colorControl", [](T& layout, Text control, const std::string& colorId, Index index, Color otherwise) {
        return layout.colorControl(control, colorId, index.value_or(-1), otherwise.value_or(LayoutSkinner::missingColor));
    });
    c.operation("colorLabel", [](T& layout, Text label, const std::string& colorId, Index index, Color otherwise) {
        return layout.colorLabel(label, colorId, index.value_or(-1), otherwise.value_or(LayoutSkinner::missingColor));
    });
}

}
