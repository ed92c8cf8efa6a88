#include "pictureHouse/MatineeDrumReel.h"
#include "machines/SlotsBetResponse.h"
#include "reflect/Describe.h"

namespace util {

namespace {

constexpr int FREE_SPINS_REEL_SET = 1;
constexpr std::string_view diver = "Major1", wild = "Wild";

}

void MatineeDrumReel::stop(const ReelStop& stop)
{
    ReelStop before = stop;
    if (const auto* original = dynamic_cast<const dataModel::slots::OriginalWindow*>(stop.spin.machineExtraInfo.get()))
        before.other = &original->window;
    DrumReel::stop(before);
}

const ReelEngine::Symbol& MatineeDrumReel::drawnFor(const Symbol& symbol) const
{
    const std::string diversWild = std::string(diver) + std::string(wild);
    if (_reelSet != FREE_SPINS_REEL_SET || swapWildSymbolImageName.empty() || swapWildSymbolImageName == diversWild)
        return DrumReel::drawnFor(symbol);
    const std::string_view name = symbol.name, row = name.substr(name.size() - 1), figure = name.substr(0, name.size() - 1);
    const std::string_view chosen = std::string_view(swapWildSymbolImageName).substr(0, diver.size());
    std::string other;
    if (figure == diversWild)
        other = swapWildSymbolImageName;
    else if (figure == chosen)
        other = diver;
    const Symbol* drawn = other.empty() ? nullptr : symbolNamed(other + std::string(row));
    return drawn ? *drawn : DrumReel::drawnFor(symbol);
}

void MatineeDrumReel::describe(Describe<MatineeDrumReel>& c)
{
    c.base<DrumReel>();
    c.fields<&MatineeDrumReel::swapWildSymbolImageName>();
}

}
