#include "reels/SymbolPool.h"
#include "ui/controls/ZAZImage.h"

namespace util {

namespace {

bool isPath(const std::string& art)
{
    return art.find('/', 1) != std::string::npos;
}

}

// The entry of the current symbol set, or of the first set; for this reel, or for the first reel.
const std::string* SymbolPool::fromList(const Symbol::ByReel& lists, int reel) const
{
    if (lists.empty())
        return nullptr;
    const auto& names = lists[size_t(symbolSet) < lists.size() ? size_t(symbolSet) : 0];
    return names.empty() ? nullptr : &names[reel >= 0 && size_t(reel) < names.size() ? size_t(reel) : 0];
}

std::string SymbolPool::artOf(const Symbol& symbol, int reel) const
{
    const std::string* listed = nullptr;
    if (!symbol.styles.empty() || (symbol.imageLists.empty() && !symbol.legacy.empty())) {
        listed = fromList(symbol.styles.empty() ? symbol.legacy : symbol.styles, reel);
        if (listed && !_layout->hasStyle(*listed))
            listed = nullptr;
    } else if (!symbol.imageLists.empty()) {
        listed = fromList(symbol.imageLists, reel);
    }
    if (listed)
        return *listed;
    if (symbolSet > 0 && symbol.altImages.size() >= size_t(symbolSet))
        return symbol.altImages[size_t(symbolSet) - 1];
    return isSpinning && !symbol.spinImage.empty() ? symbol.spinImage : symbol.image;
}

Ref<display::DisplayObject> SymbolPool::makeImage(const Symbol& symbol, int reel, bool usePaytableImage)
{
    if (!_layout)
        return nullptr;
    const std::string art = usePaytableImage && !symbol.paytableImage.empty() ? symbol.paytableImage : artOf(symbol, reel);
    Ref<display::DisplayObject> image;
    if (isPath(art))
        image = make<ui::controls::ZAZImage>(_layout->getTexture(art));
    else if (_layout->hasStyle(art))
        image = _layout->instantiateStyle(art);
    if (!image)
        return nullptr;
    image->setScaleX(_scale);
    image->setScaleY(_scale);
    image->setTouchable(true);
    image->setName(symbol.name);
    return image;
}

Ref<BaseSymbol> SymbolPool::makeSymbol(const Symbol& symbol, int reel, bool usePaytableImage)
{
    auto image = _makeImage(symbol, reel, usePaytableImage);
    if (!image)
        return nullptr;
    auto made = _makeEmpty();
    made->show(symbol, std::move(image));
    made->symbolSetIndex = symbolSet;
    made->madeForReel = reel;
    return made;
}

SymbolPool::Key SymbolPool::keyOf(const Symbol& symbol, int set, int reel)
{
    const bool differs = !symbol.styles.empty() || !symbol.imageLists.empty() || !symbol.legacy.empty() || reel < 0;
    return {&symbol, set, differs ? reel : 0};
}

Ref<BaseSymbol> SymbolPool::take(const Symbol& symbol, int reel)
{
    auto free = _free.find(keyOf(symbol, symbolSet, reel));
    if (free == _free.end() || free->second.empty() || !symbol.spinImage.empty()) {
        if (auto made = makeSymbol(symbol, reel))
            return made;
        auto blank = _makeEmpty(); // without a picture the cell stays empty
        blank->show(symbol, make<display::Container>());
        blank->symbolSetIndex = symbolSet;
        blank->madeForReel = reel;
        return blank;
    }
    Ref<BaseSymbol> taken = std::move(free->second.back());
    free->second.pop_back();
    return taken;
}

void SymbolPool::give(Ref<BaseSymbol> symbol)
{
    if (!symbol)
        return;
    symbol->removeFromParent();
    symbol->setFlying(false); // the next reel may stand still
    if (symbol->spec->spinImage.empty())
        _free[keyOf(*symbol->spec, symbol->symbolSetIndex, symbol->madeForReel)].push_back(std::move(symbol));
    else
        symbol->dispose();
}

void SymbolPool::clear()
{
    for (auto& [key, symbols] : _free) {
        for (auto& symbol : symbols)
            symbol->dispose();
    }
    _free.clear();
}

}
