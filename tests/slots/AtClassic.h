#pragma once
#include "data/Json.h"
#include "slots/PlaySlotsCommand.h"
#include "slots/classic/Spins.h"
#include "store/Shop.h"

// A machine with the screen of one kind and the controls of the other.
struct BetweenKinds : view::SlotsWindow {
    BetweenKinds(const SlotMachineSpec& machine, bool skipSplash)
        : SlotsWindow(machine, machine.mainLayout(), skipSplash)
    {
    }
    void registerResources(resources::ResourceBundle& bundle) override
    {
        for (const std::string& name : spec().symbolTextures())
            bundle.addTextureAtlas(name, "images2/" + name + ".jxr");
        bundle.addTextureAtlas("Reels", "images2/SlotThemes/" + themeName() + "/Slots_" + themeName() + "_Reels.jxr");
        bundle.addTextureAtlas("UI", "images2/" + spec().uiTextures() + ".jxr");
    }
    void layoutComplete() override
    {
        auto* clip = getControl<display::Container>("regular_reels_clip");
        setUpReels(getLayoutGroup("regular_reels_window"), {clip, clip});
    }
    display::DisplayObject* reelControl(std::string_view id, bool dontWarn) const override
    {
        return getControl("regular_reels_" + std::string(id), dontWarn);
    }
};

// A player at a classic machine, opened in the place of Harbour Lights.
template <class M = mediator::SlotsWindowMediator> struct AtClassic : Shop {
    AtClassic()
    {
        injector.value(view::MakeSlotMachineView(
                           [](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
                               return make<BetweenKinds>(machine, skipSplash);
                           }),
            view::SlotsTemplateView::NAME);
        mediators.map<BetweenKinds, M>();
    }
    void sitDown()
    {
        tap(find<view::LobbyMapSlotsView>()->getControlFromGroup("mapButton", 0));
        ASSERT_TRUE(waitFor([&] { return machine() && player().tableId() > 0; }, 60));
        seconds(8);
    }
    BetweenKinds* machine() { return find<BetweenKinds>(); }
    M& mediator() { return dynamic_cast<M&>(*mediators.find(*machine())); }

    void wish(const char* spin) { casino().plan().read(json::read(std::string(R"({"spins": [)") + spin + "]}")); }
    bool turns() { return machine()->reelEngine().reelState() != util::ReelEngine::REEL_STATE_STOPPED; }
    void spin(const char* wished)
    {
        wish(wished);
        tap(machine()->getButton("spinButton"));
        ASSERT_TRUE(waitFor([&] { return turns(); }, 5)) << "the press is accepted";
    }
    bool waitForRest(double seconds = 30)
    {
        return waitFor([&] { return !turns() && mediator().gate().isOpen(); }, seconds);
    }
};
