#include "app/Features.h"
#include "fireflyWood/Fireflies.h"
#include "gullBeach/Beach.h"
#include "reels/BaseSymbol.h"
#include "resources/IAssetManifestService.h"
#include "slots/AtMachine.h"
#include "slots/PlaySlotsCommand.h"
#include "slots/machine/WinDisplay.h"
#include "viewLayout/ILayoutDataService.h"

namespace {

// Shows the screens of two machines that can't be played.
struct Gallery : AtMachine {
    Gallery()
    {
        features::installFireflyWood(*this);
        features::installGullBeach(*this);
    }
    Ref<const dataModel::spec::SlotMachineSpec> machineOf(const std::string& theme, const std::string& symbols)
    {
        get<service::IAssetManifestService>().loadAssetHashesByFilter(theme);
        get<service::ILayoutDataService>().loadLayoutsByFilter(theme);
        seconds(1);
        std::string strip, list;
        std::istringstream names(symbols);
        for (std::string name; names >> name;) {
            strip += (strip.empty() ? "\"" : ", \"") + name + "\"";
            const std::string traits = name == "Wild" ? R"("wild": true, "highlightSound": "wildSound",)" : "";
            list += (list.empty() ? "" : ",") + std::string(R"({"name": ")") + name + "\", " + traits + R"("styles": [[")" + name
                + R"("]], "animateMode": "HIGHLIGHT_POP|RESET"})";
        }
        std::string strips;
        for (int reel = 0; reel < 5; ++reel) {
            strips += (reel ? ", [" : "[") + strip + "]";
            strip = strip.substr(strip.find(' ') + 1) + ", " + strip.substr(0, strip.find(','));
        }
        util::Serialization serializer{util::Serialization::Lenient};
        serializer.defaultPackages = {"dataModel", "dataModel.spec"};
        return serializer.fromObject<dataModel::spec::SlotMachineSpec>(json::read(R"({"id": 1, "theme": ")" + theme
            + R"(", "windowHeight": 3, "paylines": [[1, 1, 1, 1, 1]], "symbolTextures": ["SlotThemes/{theme}/Slots_{theme}_Symbols"],
              "uiTextures": "SlotThemes/{theme}/Slots_{theme}_UI", "phoneUiTextures": "SlotThemes/{theme}/Slots_{theme}_PhoneUI",
              "symbols": [)"
            + list + R"(], "reels": {"_type": "DesignedReelSet", "reelSymbolNames": [)" + strips + "]}}"));
    }
    template <class V> V& hang(Ref<V> view, const char* name)
    {
        get<view::ViewLayerManager>().layerAddChild(view::Layer::GAME, view);
        seconds(4);
        EXPECT_TRUE(view->isLoaded()) << name;
        keepPicture(name);
        return *view;
    }
    view::SlotsWindow& hangMachine(const dataModel::spec::SlotMachineSpec& machine)
    {
        const auto& makeView = get<view::MakeSlotMachineView>("view.slots." + machine.theme() + "View");
        const Ref<view::SlotsWindow> view = dynamic_cast<view::SlotsWindow*>(makeView(machine, true).get());
        return hang(view, machine.theme().c_str());
    }
    DrawingPause pause = loop.pauseDrawing(); // nothing is drawn except for kept pictures
};

}

TEST(Gallery, ShowsAWoodOfFireflies)
{
    Gallery game;
    const auto machine = game.machineOf("ZuririzezUdevuzu", "Wand Ace Scatter King Wild Queen Bonus Jack Ten");
    auto& wood = game.hangMachine(*machine);
    EXPECT_EQ(wood.activeReelSetIndex(), 0);
    wood.playFreeSpinTransitionInAnimation();
    game.seconds(4);
    EXPECT_EQ(wood.activeReelSetIndex(), 1);
    wood.playFreeSpinTransitionOutAnimation();
    game.seconds(4);
    EXPECT_EQ(wood.activeReelSetIndex(), 0);
    wood.removeFromParent(true);

    const auto won = make<data::betable::SlotsOutcome>();
    auto& board = game.hang(make<view::ZuririzezUdevuzuBonusGameView>(*won), "ZuririzezUdevuzu bonus");
    EXPECT_EQ(board.outcome, won);
    game.get<BaseSignal>("RemoveBonusGameSignal").dispatch();
    EXPECT_TRUE(board.removed());
    game.hang(make<view::slots::ZuririzezUdevuzuBonusInfoView>(*machine), "ZuririzezUdevuzu info");
}

TEST(Gallery, ShowsABeachWithGulls)
{
    Gallery game;
    const auto machine = game.machineOf("DuvodizeZavoriv", "Ace Wild King Scatter Queen Bonus Jack Ten");
    auto& beach = game.hangMachine(*machine);
    auto* sky = beach.getControl<display::Container>("buzzards");
    EXPECT_EQ(sky->numChildren(), 0) << "the first one comes after 4.5 seconds";
    game.seconds(1);
    EXPECT_EQ(sky->numChildren(), 1);
    int most = 0;
    for (int second = 0; second < 60; ++second) {
        game.seconds(1);
        most = std::max(most, sky->numChildren());
    }
    EXPECT_EQ(most, 4);
    game.keepPicture("DuvodizeZavoriv gulls");
    beach.spin();
    game.seconds(0.5);
    game.keepPicture("DuvodizeZavoriv turns");
    beach.removeFromParent(true);

    const auto won = make<data::betable::SlotsOutcome>();
    auto& board = game.hang(make<view::DuvodizeZavorivBonusGameView>(*won), "DuvodizeZavoriv bonus");
    EXPECT_TRUE(board.background() && board.bonusItemsContainer() && board.localProcessManager());
    game.seconds(12);
    game.keepPicture("DuvodizeZavoriv bonus gulls");
}
