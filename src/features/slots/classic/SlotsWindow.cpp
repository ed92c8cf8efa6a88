#include "slots/classic/SlotsWindow.h"

namespace view {

void SlotsWindow::registerResources(resources::ResourceBundle& bundle)
{
    for (const std::string& name : spec().symbolTextures())
        bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
    bundle.addTextureAtlas("PayoutFrame", "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_PayoutFrame.jxr");
    bundle.addTextureAtlas("UI", "images2/" + spec().uiTextures() + ".jxr");
    bundle.addTextureAtlas("PhoneUI", "images2/" + spec().phoneUiTextures() + ".jxr");
}

void SlotsWindow::layoutComplete()
{
    auto* clip = getControl<display::Container>("clip"); // of both reel sets
    setUpReels(getLayoutGroup("window"), {clip, clip});
}

void SlotsWindow::stopWindow(const Answer& answer, bool quickStop)
{
    stop({answer, quickStop});
}

const SlotMachineView::SeatNames& SlotsWindow::seatNames() const
{
    static constexpr SeatNames names{"socialPlayerGroup", "socialPlayerName", "socialPlayerProfileImage", "socialPlayerBalance",
        "socialPlayerInvite", "socialWinImageContainer", {"", "UI/BigWin", "UI/Win", "UI/Scatter", "UI/Bonus"}};
    return names;
}

}
