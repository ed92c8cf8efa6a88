#pragma once
#include "app/Features.h"
#include "core/DeviceProfile.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "support/Printing.h"
#include "support/TestScreen.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/IView.h"
#include "viewLayout/LayoutGroup.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/ViewLayout.h"

// A view that shows its layout as soon as it is added to the stage.
class PlainView : public ui::controls::LayoutGroup, public viewLayout::IView {
public:
    explicit PlainView(std::string name = "test.json")
        : _layout(make<viewLayout::ViewLayout>(std::move(name), *this))
        , _manager(make<processes::MiniProcessManager>("test"))
    {
    }
    viewLayout::ViewLayout& layout() const override { return *_layout; }
    const Ref<viewLayout::LayoutBundle>& layoutBundle() const override { return bundle; }
    display::Container* getLayer(std::string_view name) const override
    {
        return dynamic_cast<display::Container*>(childByName(name));
    }
    void setContextValues(const Value& values) override { _layout->setContextValues(values); }
    processes::BaseProcessManager& processManager() const override { return *_manager; }
    Ref<viewLayout::LayoutBundle> bundle;

private:
    Ref<viewLayout::ViewLayout> _layout;
    Ref<processes::MiniProcessManager> _manager;
};

// A screen with a device profile, and a view on it.
struct LayoutScreen : TestScreen {
    explicit LayoutScreen(const util::DeviceProfile& profile = util::DEVICE_PROFILE_IPAD, Size pixels = {1024, 768})
        : TestScreen(pixels)
    {
        features::installCore(*this);
        features::installViewLayout(*this);
        viewLayout::ViewLayout::useDevice(profile, *display, pixels);
        view = make<PlainView>();
        stage().addChild(view);
    }

    // Loads a layout and waits until all controls have their places.
    void show(std::string_view json)
    {
        view->layout().loadViewLayoutFromJson(json::read(json), bundle.get(), store());
        if (bundle)
            view->layout().addResourceBundle(bundle);
        view->layout().addControlsAsChildren();
        frames(6);
    }
    model::ILayoutDataModel& store() { return injector.get<model::ILayoutDataModel>(); }
    template <class T = display::DisplayObject> T& control(std::string_view id)
    {
        T* found = view->layout().getControl<T>(id);
        if (!found)
            throw std::runtime_error("no control " + std::string(id));
        return *found;
    }
    Rect place(std::string_view id)
    {
        display::DisplayObject& found = control(id);
        return {found.x(), found.y(), found.width(), found.height()};
    }

    Ref<PlainView> view;
    Ref<viewLayout::LayoutBundle> bundle;
};

inline void PrintTo(const Rect& rect, std::ostream* out)
{
    *out << rect.x << " " << rect.y << " " << rect.width << " " << rect.height;
}
