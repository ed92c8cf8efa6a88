#pragma once
#include "reels/BaseSymbol.h"
#include "resources/ResourceBundle.h"
#include "viewLayout/ViewLayout.h"
#include <map>

namespace util {

// Creates symbols, and keeps unused ones for later, so that turning reels create nothing new. Only symbols with a spinImage are
// made anew each time.
class SymbolPool {
public:
    using Symbol = dataModel::spec::Symbol;
    using MakeEmpty = Ref<BaseSymbol> (*)(); // creates the symbol class of the kind of reels
    using MakeImage = std::function<Ref<display::DisplayObject>(const Symbol&, int reel, bool usePaytableImage)>;

    SymbolPool(viewLayout::ViewLayout& layout, double symbolScale, MakeEmpty makeEmpty, MakeImage dress)
        : _layout(&layout)
        , _scale(symbolScale)
        , _makeEmpty(makeEmpty)
        , _makeImage(std::move(dress))
    {
    }
    int symbolSet = 0; // above 0: another set of pictures
    bool isSpinning = false; // some symbols have another picture while the reels turn

    Ref<BaseSymbol> take(const Symbol&, int reel); // never null
    void give(Ref<BaseSymbol>); // removes it from its parent
    Ref<BaseSymbol> makeSymbol(const Symbol&, int reel, bool usePaytableImage = false); // null without a picture
    Ref<display::DisplayObject> makeImage(const Symbol&, int reel, bool usePaytableImage); // as the machine's spec says
    void clear();

private:
    struct Key {
        const Symbol* symbol;
        int set, reel; // -1: made without a reel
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
