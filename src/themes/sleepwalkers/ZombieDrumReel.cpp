#include "sleepwalkers/ZombieDrumReel.h"
#include "display/Container.h"
#include "reflect/Describe.h"
#include "view/BaseView.h"

namespace util {

namespace {

constexpr std::string_view asleep = "Zombie", mark = "_zombie";
constexpr std::string_view townspeople[] = {"General", "Nurse", "Scientist", "MP"};

}

std::string ZombieDrumReel::humanOf(const Symbol& symbol)
{
    return symbol.image.find(mark) != std::string::npos && symbol.name.starts_with(asleep) ? symbol.name.substr(asleep.size())
                                                                                           : "";
}

Ref<display::DisplayObject> ZombieDrumReel::makeSymbolImage(const Symbol& symbol, int reel, bool usePaytableImage)
{
    const std::string name = reel < 0 ? "" : humanOf(symbol);
    const Symbol* human = name.empty() ? nullptr : symbolNamed(name);
    const Symbol& drawn = human ? *human : symbol;
    Ref<display::DisplayObject> image = DrumReel::makeSymbolImage(drawn, reel, usePaytableImage);
    auto* container = dynamic_cast<display::Container*>(image.get());
    if (reel < 0 || !container || std::ranges::find(townspeople, drawn.name) == std::end(townspeople))
        return image;
    view::setShown(view::BaseView::findChildByNameR("bg", *container), !human);
    view::setShown(view::BaseView::findChildByNameR("zombie_bg", *container), bool(human));
    return image;
}

void ZombieDrumReel::describe(Describe<ZombieDrumReel>& c)
{
    c.base<DrumReel>();
}

}
