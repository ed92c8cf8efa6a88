#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include <string>
#include <vector>

namespace dataModel::spec {

// A symbol of a slot machine: its art, its size on a reel, and what it does when it lands or wins.
struct Symbol : Record {
    static constexpr const char *HIGHLIGHT_SOUND_ONCE = "ONCE", *HIGHLIGHT_SOUND_LINE = "LINE", *HIGHLIGHT_SOUND_EVERY = "EVERY",
                                *NUDGE_IN = "NUDGE_IN", *NUDGE_OUT = "NUDGE_OUT", *MAJOR = "major";
    // When it moves.
    enum AnimFlags : uint32_t {
        ANIMFLAG_NONE = 0,
        ANIMFLAG_MATCHED = 1,
        ANIMFLAG_VISIBLE = 2,
        ANIMFLAG_HIGHLIGHT = 4,
        ANIMFLAG_RESET = 8
    };

    int32_t id = 0;
    std::string name;
    std::vector<std::string> sameAs; // others that count as this one
    bool isSameAs(const Symbol* other) const;

    bool wild = false, wildable = false; // stands for others; others may be stood for
    bool sticky = false; // stays where it is when drop reels drop

    // Art: a texture's path when there is a "/" after its first letter, else a style of the machine's layout.
    using ByReel = std::vector<std::vector<std::string>>; // by symbol set, then by reel
    std::string image, spinImage, paytableImage; // spinImage: while the reels turn
    std::vector<std::string> altImages; // of the further symbol sets
    ByReel imageLists, styles, legacy;

    std::string part; // "a" for the top of a symbol drawn in parts, then "b" ...
    int32_t height = 1; // rows that it covers
    std::string clipTop = "NONE", clipBottom = "NONE"; // a drum that comes to rest with a piece of it moves it in or out
    bool random = true; // may fill cells that nothing else fills
    std::string specialReplace; // stops where the server has replaced this one

    int32_t lineMultiplier = 1, sortOrder = 0;
    bool showInPaytable = true;
    int32_t reelSortOrder = 0; // the higher is drawn over the lower

    const std::string& animateMode() const { return _animateMode; } // "VISIBLE|MATCHED_POP"
    void setAnimateMode(const std::string&); // adds its flags; "NONE" clears them
    uint32_t animFlags = ANIMFLAG_NONE;
    bool popsToFront() const { return _animateMode.find("_POP", 1) != std::string::npos; }
    Value animation; // a tween of its own

    std::string visibleSound, matchedSound, highlightSound, highlightSoundMode = HIGHLIGHT_SOUND_LINE;
    std::string tags; // "major": its wins lift the music

    // The pieces of a symbol drawn in parts; empty where there is none.
    bool hasParts() const { return !part.empty(); }
    std::string baseName() const { return hasParts() ? name.substr(0, name.size() - 1) : name; }
    std::string nextSymbolName() const { return hasParts() ? baseName() + char(part[0] + 1) : ""; }
    std::string previousSymbolName() const { return hasParts() && part != "a" ? baseName() + char(part[0] - 1) : ""; }
    static void describe(Describe<Symbol>&);

private:
    std::string _animateMode = "NONE";
};

}
