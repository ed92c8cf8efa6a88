#pragma once
#include "animations/AnimationManager.h"
#include "core/CountedSignal.h"
#include "viewLayout/ControlTree.h"
#include "viewLayout/LayoutContext.h"
#include "viewLayout/LayoutPlacer.h"
#include "viewLayout/LayoutSkinner.h"
#include "viewLayout/PreparedLayout.h"

namespace display {
class Display;
}
namespace model {
class ILayoutDataModel;
}
namespace util {
struct DeviceProfile;
}

namespace viewLayout {

class IView;

// Creates the controls of one view or list row from a layout, places them for the device, and finds them by id. The view loads
// the layout when it is added to the stage, adds the controls when its files are loaded, and appears at layoutCompleteSignal,
// when all controls and inner views are placed.
class ViewLayout : public Scoped, public validator::IEvaluator, public animations::INamedControls {
public:
    ViewLayout(std::string viewFilename, display::Container& parent);

    std::string viewFilename;
    void initialize(const Value& context = {}) { this->context.initialize(context); }
    // Creates the controls and adds the files that they need to the bundle. Null if there are no data. Throws DataError if the
    // data are invalid.
    Ref<const PreparedLayout> loadViewLayoutFromJson(const Value& data, LayoutBundle*, model::ILayoutDataModel&);
    bool collectTexturesDeferrable = true; // false: all textures must be loaded before the controls are placed
    void addResourceBundle(Ref<LayoutBundle> bundle) { _skinner.addBundle(std::move(bundle)); }
    void addOuterBundles(const display::DisplayObject& view); // from the views around it, outermost first
    void addControlsAsChildren();

    signals::CountedSignal viewResourcesLoadedSignal; // for the view and all views in it
    signals::CountedSignal layoutCompleteSignal;

    // "view" and "this" are the view itself, "stars[2]" is a member of a group, "stars" its first one. A missing control is
    // logged, unless dontWarn is set.
    display::DisplayObject* getControl(std::string_view id, bool dontWarn = false, int index = -1);
    Object* controlNamed(const std::string& id) override { return getControl(id); }
    template <class T> T* getControl(std::string_view id, bool dontWarn = false, int index = -1)
    {
        return dynamic_cast<T*>(getControl(id, dontWarn, index));
    }
    display::DisplayObject* getControlById(std::string_view id, bool dontWarn = false) const;
    display::DisplayObject* getControlNoWarn(std::string_view id) { return getControl(id, true); }
    bool hasControl(std::string_view id) { return getControl(id, true); }
    display::DisplayObject* getControlFromGroup(std::string_view group, int index, bool dontWarn = false) const;
    int getControlGroupLength(std::string_view group) const { return _tree.groupLength(group); }
    int getControlGroupIndex(const display::DisplayObject& control) const { return _tree.groupIndex(control); }
    Ref<Object> getDataModel(std::string_view id) const;
    template <class T> Ref<T> getDataModel(std::string_view id) const { return dynamic_cast<T*>(getDataModel(id).get()); }
    bool hasHelp() const { return _prepared && !_prepared->help.empty(); }
    const std::vector<Value>& getHelp() const;
    animations::AnimationManager animation; // of the section "animations"
    const std::vector<std::string>& getAnimationNames() const { return animation.animationNames(); }
    Value sound() const; // the lists of sounds and music, as they are written

    // Entries that the layout delays, and independent instances of its styles.
    void createDelayedControls(std::string_view id, Callback<> complete = {});
    bool hasStyle(std::string_view name) const { return _prepared && _prepared->styles.contains(name); }
    const LayoutEntry& getStyleData(std::string_view name) const; // throws DataError if it is unknown
    std::vector<std::string> getStyleNames() const; // sorted
    Ref<display::DisplayObject> instantiateStyle(
        std::string_view name, display::Container* parent = nullptr, const Value& context = {});

    LayoutContext context;
    Value getContextValue(std::string_view name) const { return context.get(name); }
    Value setContextValue(std::string_view name, const Value& value) { return context.set(name, value); }
    void setContextValues(const Value& values) { context.setAll(values); }
    Value evaluate(const Value& value) override { return context.evaluate(value); }
    Value setVariable(std::string_view name, const Value& value) override { return context.set(name, value); }
    Value getVariables() const override { return context.all(); }
    // The function is called when a value that the expression reads has changed, unless the result is then false or nothing.
    template <class F> Connection addContextTrigger(std::string_view expression, Bound<F> function)
    {
        return context.trigger(expression).add(std::move(function));
    }

    // Pictures and colours from the bundles of this view and those around it. If one isn't loaded yet, it is set when it arrives,
    // and the function returns false. `index` selects a member of a group.
    Ref<display::Texture> getTexture(std::string_view id) const { return _skinner.texture(id); }
    Ref<Object> getScaleTextures(std::string_view id) { return _skinner.scaleTextures(id); } // with its grid, if it has one
    Ref<display::TextureAtlas> getTextureAtlas(std::string_view id) const { return _skinner.atlas(id); }
    Ref<display::DisplayObject> getImage(std::string_view id) { return _skinner.image(id); }
    resources::resourceTypes::BaseResource* getResource(std::string_view name) const { return _skinner.resource(name); }
    // 0, with an error in the log, if there is none
    uint32_t getColor(std::string_view id, uint32_t otherwise = LayoutSkinner::missingColor) const;
    bool skinControl(
        std::string_view control, const std::string& textureId, std::string_view property = "texture", int index = -1);
    // The skins of a button for which it is enabled, touched or disabled: "Blue_NonFocus", "Blue_Selected" and "Blue_Disable".
    void skinButtonControl(std::string_view button, const std::string& textureId, int index = -1);
    bool skinDisplayObject(display::DisplayObject*, const std::string& textureId, std::string_view property = "texture");
    bool colorControl(
        std::string_view control, const std::string& colorId, int index = -1, uint32_t otherwise = LayoutSkinner::missingColor);
    bool colorLabel(
        std::string_view label, const std::string& colorId, int index = -1, uint32_t otherwise = LayoutSkinner::missingColor);
    void skinFromContext(); // sets the pictures again whose ids contain context keys
    void applyDeferredTextures() { _skinner.arrived(); } // call it when a file has arrived
    size_t numDeferred() const { return _skinner.numDeferred(); } // pictures and colours that aren't loaded yet

    // Skins and places all controls again with another bundle, which is searched before all others, or without it.
    void reLayoutWithResourceBundle(Ref<LayoutBundle>);
    void reLayoutWithoutResourceBundle(const LayoutBundle&);

    // Call this after the content of controls has changed.
    void invalidateControls(bool labels = false, bool buttons = false);
    void reposition(std::string_view id, bool bottomUp = false); // places a control and its descendants again

    // Hands on to the view what is set here from now on. The layout only waits for views that it has created itself.
    void addToChildViews(display::DisplayObject&, IView&);
    std::vector<Ref<ViewLayout>> childLayouts() const;

    // Sets the device for which layouts are read, and the window's size in pixels.
    static void useDevice(const util::DeviceProfile&, display::Display&, Size window);
    static void clearCache();
    static void describe(Describe<ViewLayout>&);

    // For the other classes of this folder.
    void addChildView(display::DisplayObject&, IView&, const Value& context);
    Call createLater(int frames, const std::string& id);
    bool isPlacing() const { return _phase > 0; }
    util::Serialization& serializer() { return _tree.serializer(); }

protected:
    void disposing() override;

private:
    struct ChildView {
        Weak<display::DisplayObject> control;
        Ref<ViewLayout> layout;
        bool isAwaited = false, hasResources = false;
    };

    void createDataModels();
    void readAnimations();
    void declareTextures(LayoutBundle&);
    void parentRemoved() { _isRemoved = true; }
    void arrived(const display::DisplayObject* child, bool isComplete);
    void leave(const display::DisplayObject* child);

    // Phases: skins, first pass, second pass, done. All at once, or one per frame.
    using Records = std::vector<ConfigurableControl*>;
    static Records recordsOf(const ControlList&);
    void place(Records, Callback<> complete);
    void placeFrom(int phase, Records, Callback<> complete);
    void placeAtOnce(const Records&, bool isThorough);
    void placeAgain();
    void doPhase(int phase, const Records&);
    void placeEach(const Records&, LayoutPlacer::Pass);
    void invalidate(const Records&, bool labels, bool buttons) const;
    template <class F> void guard(F function);

    display::Container* _parent; // container for the controls
    Ref<const PreparedLayout> _prepared;
    std::map<std::string, Ref<Object>, std::less<>> _models;
    ControlTree _tree;
    LayoutPlacer _placer;
    LayoutSkinner _skinner;
    signals::CountedSignal _childrenCompleteSignal;
    std::vector<ChildView> _children;
    const ConfigurableControl* _current = nullptr; // the control that is being placed
    int _mode = 1, _phase = -1;
    int _load = 0; // counts loads, so that calls delayed by an earlier one are ignored
    bool _isRemoved = false;
};

}
