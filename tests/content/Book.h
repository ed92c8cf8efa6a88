#pragma once
#include "core/DeviceProfile.h"
#include "support/TestScreen.h"
#include "view/BaseView.h"
#include "viewLayout/ILayoutDataModel.h"

namespace kit {
class Theme;
}

inline constexpr util::DeviceProfile laptop{
    "window", 1280, 720, 160, util::CANONICAL_DPI, util::ASSET_PROFILE_MOBILE, util::wideTablet}; // as in a game without --screen

// A device with all content that ships with the game. Tests write pictures to build/screens: look through them after each change
// of art.
struct Book : TestScreen {
    explicit Book(const util::DeviceProfile& = laptop, Size pixels = {1280, 720});
    model::ILayoutDataModel& store() { return injector.get<model::ILayoutDataModel>(); }

    Ref<kit::Theme> theme;
    std::vector<std::string> asked; // requests to the content hosts
};

// A view that only has a layout.
class Page : public view::BaseView {
public:
    explicit Page(const std::string& layout, Value context = Value::map())
        : BaseView(layout)
    {
        _showActivity = _addIndividualSounds = false;
        _viewContext = std::move(context);
    }
};

constexpr double pixelsPerPoint = 1280. / 1056; // of the laptop
constexpr Color behindPages = 0x3C4A86, behindControls = 0x26346B;

Value readJson(const std::string& place);
void savePicture(const std::string& name, const display::Bitmap&);
