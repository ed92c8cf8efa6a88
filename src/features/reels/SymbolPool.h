#pragma once
#include "reels/BaseSymbol.h"
#include "resources/ResourceBundle.h"
#include "viewLayout/ViewLayout.h"
#include <map>

namespace util {

// Makes symbols that can be seen, and keeps those that are not needed at the moment: reels turn without making anything new.
class SymbolPool {
public:
    using Symbol = dataModel::spec::Symbol;
    using MakeEmpty = Ref<BaseSymbol> (*)(); // of the class that the kind of reels moves
    using MakeImage = std::function<Ref<display::DisplayObject>(const Symbol&, int reel, bool usePaytableImage)>;

    SymbolPool(viewLayout::ViewLayout& layout, double symbolScale, MakeEmpty makeEmpty, MakeImage dress)
        : _layout(&layout)
        , _scale(symbolScale)
        , _makeEmpty(makeEmpty)
        , _makeImage(std::move(dress))
    {
    }
    int symbolSet = 0; // above 0 symbols wear other art
    bool isSpinning = false; // some wear other art then

    Ref<BaseSymbol> take(const Symbol&, int reel); // always one
    void give(Ref<BaseSymbol>); // it leaves its parent
    Ref<BaseSymbol> makeSymbol(const Symbol&, int reel, bool usePaytableImage = false); // none without art
    Ref<display::DisplayObject> makeImage(const Symbol&, int reel, bool usePaytableImage); // as the machine's spec says
    void clear();

private:
    struct Key {
        const Symbol* symbol;
        int set, reel; // -1: its art is the same on all reels
        auto operator<=>(const Key&) const = default;
    };
    static Key keyOf(const Symbol&, int set, int reel);
    std::string artOf(const Symbol&, int reel) const;
    const std::string* fromList(const Symbol::ByReel&, int reel) const;

    Weak<viewLayout::ViewLayout> _layout;
    double _scale;
    MakeEmpty _makeEmpty;
    MakeImage _makeImage;
    std::map<Key, std::vector<Ref<BaseSymbol>>> _free;
};

}
