#pragma once
#include "base/Object.h"
#include "base/Value.h"
#include "texts/Translation.h"
#include <string>
#include <vector>

namespace dataModel::spec {

// A symbol of a slot machine: its art, its size on a reel, and what it does when it lands or wins.
struct Symbol : Record {
    static constexpr const char *HIGHLIGHT_SOUND_ONCE = "ONCE", *HIGHLIGHT_SOUND_LINE = "LINE", *HIGHLIGHT_SOUND_EVERY = "EVERY",
                                *NUDGE_IN = "NUDGE_IN", *NUDGE_OUT = "NUDGE_OUT", *MAJOR = "major";
    // Values of animateMode, and of its parts between "|". With "_POP" the symbol also comes to the front.
    static constexpr const char *ANIMATE_NONE = "NONE", *ANIMATE_WHEN_MATCHED = "MATCHED",
                                *ANIMATE_WHEN_MATCHED_POP = "MATCHED_POP", *ANIMATE_WHEN_VISIBLE = "VISIBLE",
                                *ANIMATE_WHEN_VISIBLE_POP = "VISIBLE_POP", *ANIMATE_WHEN_HIGHLIGHT = "HIGHLIGHT",
                                *ANIMATE_WHEN_HIGHLIGHT_POP = "HIGHLIGHT_POP", *ANIMATE_WHEN_RESET = "RESET";
    // When the symbol is animated.
    enum AnimFlags : uint32_t {
        ANIMFLAG_NONE = 0,
        ANIMFLAG_MATCHED = 1,
        ANIMFLAG_VISIBLE = 2,
        ANIMFLAG_HIGHLIGHT = 4,
        ANIMFLAG_RESET = 8
    };

    int32_t id = 0;
    std::string name;
    util::i18n::Translation title; // for players
    std::vector<std::string> sameAs; // names of other symbols that count as this one
    bool isSameAs(const Symbol* other) const;

    bool wild = false, wildable = false; // a wild symbol replaces wildable ones
    bool sticky = false; // doesn't fall with the other symbols of drop reels
    bool bonus = false; // starts a bonus game

    // Art. A name with a "/" after its first letter is the path of a texture, all others are styles of the machine's layout.
    using ByReel = std::vector<std::vector<std::string>>; // by symbol set, then by reel
    std::string image, spinImage, paytableImage; // spinImage: while the reels spin
    std::vector<std::string> altImages; // for the other symbol sets
    ByReel imageLists, styles, legacy;
    std::string icon, label;
    uint32_t color = 0;

    std::string part; // "a" for the top part of a symbol drawn in parts, then "b" ...
    int32_t height = 1; // in rows
    // what a reel does that stops with the symbol cut at its edge: NUDGE_IN or NUDGE_OUT
    std::string clipTop = "NONE", clipBottom = "NONE";
    bool random = true; // may be used for cells without a given symbol
    std::string specialReplace; // the symbol shown at the stop if the server has replaced this one

    int32_t multiplier = 1; // of the win; the server applies it
    int32_t lineMultiplier = 1, sortOrder = 0;
    bool showInPaytable = true;
    int32_t reelSortOrder = 0; // higher ones are drawn in front

    const std::string& animateMode() const { return _animateMode; } // "VISIBLE|MATCHED_POP"
    void setAnimateMode(const std::string&); // adds to animFlags; "NONE" clears them
    uint32_t animFlags = ANIMFLAG_NONE;
    bool popsToFront() const { return _animateMode.find("_POP", 1) != std::string::npos; }
    Value animation; // the symbol's own tween

    std::string visibleSound, matchedSound, highlightSound, highlightSoundMode = HIGHLIGHT_SOUND_LINE;
    std::string tags; // "major": wins with it intensify the music

    // The neighbouring parts of a symbol drawn in parts, and their names; empty if there is none.
    bool hasParts() const { return !part.empty(); }
    std::string baseName() const { return hasParts() ? name.substr(0, name.size() - 1) : name; }
    std::string nextPart() const { return hasParts() ? std::string(1, char(part[0] + 1)) : ""; }
    std::string previousPart() const { return hasParts() && part != "a" ? std::string(1, char(part[0] - 1)) : ""; }
    std::string nextSymbolName() const { return hasParts() ? baseName() + nextPart() : ""; }
    std::string previousSymbolName() const { return previousPart().empty() ? "" : baseName() + previousPart(); }
    static void describe(Describe<Symbol>&);

private:
    std::string _animateMode = ANIMATE_NONE;
};

}
