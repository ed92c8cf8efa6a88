#pragma once
#include "base/Date.h"
#include "machines/PaytableEntry.h"
#include "machines/ReelSets.h"
#include "machines/SpinResponseVariable.h"
#include "records/BaseSpec.h"
#include "records/DateTimeWindow.h"

namespace model {
class IGameSpecs;
}

namespace dataModel::spec {

// A slot machine. The start-up data contain all machines; when the player opens one, it is loaded again with all details.
struct SlotMachineSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char* TRANSLATION_BUNDLE_NAME = "Slots";
    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }

    // Name and availability.
    const std::string& theme() const { return _theme; } // without blanks, because files and classes are named after it
    const std::string& writtenTheme() const { return _writtenTheme; } // as the spec has it
    void setTheme(const std::string&);
    std::string themeName;
    const std::string& getThemeName() const { return themeName.empty() ? _theme : themeName; }
    util::i18n::Translation name, keywords;
    Ref<const LevelWindow> levelWindow; // temporarily replaces the minimum level
    int32_t minLevel() const { return levelWindow && levelWindow->isActive() ? levelWindow->level : _minLevel; } // at this moment
    void setMinLevel(int32_t level) { _minLevel = level; }
    bool highLimit = false;
    bool tournament = false; // only for tournaments
    std::string currency = "CHIPS";
    bool mapSlot = false;
    int32_t mapTickets = 0; // torches that the player needs to open it on the map
    Date releaseDate, updatedDate;
    std::string lobbyIconHash;
    int32_t sortOrder = 0;
    uint32_t comingSoonPosition = 1, markerPosition = 0;
    bool topMenuFeatured = false, topMenuMostPopular = false;
    // Times at which it is shown and can be played. Nullopt: always; an empty list: never.
    std::optional<std::vector<DateTimeWindow>> whenVisible, whenEnabled;
    bool isVisible() const; // at this moment
    bool isEnabled(Date) const;
    // The next opening that hasn't begun, or else the current one; those listed after it don't count. Nullopt: always open, or
    // closed for good.
    std::optional<DateTimeWindow::Opening> enabledDateTimeWindow(Date) const;
    bool lobbyVisible(std::string_view clientVersion) const;

    // Symbols, reels and lines.
    std::vector<Ref<const Symbol>> symbols;
    const Symbol* getSymbol(int32_t id) const; // these functions return null if there is no such symbol
    const Symbol* getSymbolByName(std::string_view) const; // uses an index; if a name occurs twice, the last one
    int getSymbolIndex(std::string_view name) const; // in `symbols`; -1: none
    const Symbol* getWildSymbol() const;
    const Symbol* getBonusSymbol() const; // the symbol that starts the bonus game
    Ref<const ReelSetProvider> reels;
    virtual size_t numReels() const { return reels ? reels->numReels() : 0; }
    // The first set is for paid spins, the second, if any, for free spins. The strips point to the symbols of this spec.
    virtual std::vector<ReelSet> makeReels(util::XORShift&) const;
    static constexpr const char* MysteryReelAttribute = "mysteryReel";
    std::string mysteryReelName;
    int32_t windowHeight = 0;
    const std::vector<std::vector<int32_t>>& paylines() const { return _paylines; } // for each line its row on every reel
    void setPaylines(std::vector<std::vector<int32_t>>); // throws DataError if two lines are the same
    int32_t paylineCount = 0; // number of lines of a full bet
    std::vector<int32_t> scatterSymbolReels, bonusSymbolReels; // reels on which they can land

    // Bets and jackpot.
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // from this level on; highest bet last
    int32_t getMaxBet() const; // per line, at any level
    int32_t betMultiplier = 1;
    double progressiveContributionRatio = 0, progressiveMinimumBet = 1, progressiveInitialAmount = 0;
    bool hasJackpot() const { return isSet(progressiveContributionRatio) && progressiveContributionRatio != 0 && !tournament; }

    // Payouts.
    double baseRTP = unset; // share of the bets that is paid back; 1 is all
    std::vector<Ref<const PaytableEntry>> paytable;
    // an entry is repeated for each of its payouts that match
    template <class T> std::vector<const PaytableEntry*> getPaytableEntries() const;
    const PaytableEntry* getPaytableEntryBySymbol(std::string_view symbol) const;
    template <class T> const PaytableEntry* getPaytableEntryByMatch(std::string_view spinType = "BET") const;
    int32_t getFreeSpinPayout() const; // number of spins; 0: none
    std::string getScatterBonusName() const; // in the player's language; empty without such a feature
    std::string getBonusMatchName() const;

    // Celebrations. Thresholds of big wins are multiples of the total bet; the server's live settings can scale them.
    int32_t bigWinThreshold = 0, bigWinFreeSpinThreshold = 0, bigWinBonusGameThreshold = 0;
    static int32_t scaledThreshold(int32_t, const model::IGameSpecs&);
    int32_t bigWinFeedId = 0, bigWinFreeSpinsFeedId = 0, bigWinBonusGameFeedId = 0;
    int32_t onFireWinThreshold = 0;
    double winCelebrationDelay = 0.5;
    int32_t mysteryBonusDelay = 0;
    bool usePayoutFrame = true;

    int32_t collectionSpecId = 0, showCollectionSpecId = 0, tournamentWinCollectionSpecId = 0, tournamentWinCollectibleSpecId = 0;
    bool useStoryCollection = false;
    int32_t collectibleRewardSetSpecId = 1; // what spins can bring to collect, and with which probability
    double collectibleChanceToHit = 0;

    // Theme. "{theme}" in these texts is replaced by the theme's name.
    std::string mainClass() const { return themed(_mainClass); } // empty for machines with their own views
    bool isTemplateSlotsSpec() const { return !_mainClass.empty(); }
    std::string mainLayout() const { return themed(_mainLayout); }
    std::string splashLayout() const { return themed(_splashLayout); }
    std::string payoutFrameLayout() const { return themed(_payoutFrameLayout); }
    std::string bonusGameLayout() const { return themed(_bonusGameLayout); }
    std::string bonusGameClass() const { return themed(_bonusGameClass); }
    std::string collectionStoryLayout() const { return themed(_collectionStoryLayout); }
    std::string paytableViewLayout() const { return themed(_paytableViewLayout); }
    std::string musicPath() const { return themed(_musicPath); }
    std::string launchSound() const { return themed(_launchSound); }
    std::string uiTextures() const { return themed(_uiTextures); }
    std::string phoneUiTextures() const { return themed(_phoneUiTextures); }
    std::string uiTexturesOverride;
    std::vector<std::string> symbolTextures() const;
    int32_t splashMinDisplayTime = 0; // seconds
    std::string slotMachineStateClass;
    std::vector<Ref<const slots::SpinResponseVariable>> spinResponseVariables;
    bool dynamicMusic = false, playSpinSoundInFreeSpins = false;
    std::string freeSpinTransitionInAnimation, freeSpinTransitionOutAnimation;

    // Highlights of winning lines and cells.
    uint32_t highlightColor = 0xCC8844;
    std::vector<int32_t> highlightColors; // by line
    uint32_t highlightColorOf(int line) const;
    double highlightAlpha = 0.25;
    int32_t highlightWeight = 10, highlightOverdraw = 2;
    std::string highlightBlendMode = "normal";
    uint32_t highlightShadowColor = 0;
    double highlightShadowAlpha = 0.15, highlightShadowDist = 4, highlightBoxScale = 0.9;
    double highlightXOffset = 0, highlightYOffset = 0, highlightHGapOffset = 0, highlightVGapOffset = 0;
    uint32_t nonMatchingSymbolDim = 0; // colour and opacity (0xAARRGGBB) over symbols that didn't win; 0: none
    std::string nonMatchingSymbolDimMethod = "RECT"; // or "ALPHA"
    static void describe(Describe<SlotMachineSpec>&);

private:
    std::string themed(const std::string&) const;
    // Data can set "mainLayout" only once, but replace it with "mainLayout_alt".
    template <std::string SlotMachineSpec::*M> void setFirst(const std::string& text)
    {
        if ((this->*M).empty())
            this->*M = text;
    }
    template <std::string SlotMachineSpec::*M> void set(const std::string& text) { this->*M = text; }
    void setSymbolTextures(std::vector<std::string> names) { _symbolTextures = std::move(names); }

    std::string _theme, _writtenTheme;
    int32_t _minLevel = 0;
    std::vector<std::vector<int32_t>> _paylines;
    std::string _mainClass, _mainLayout, _splashLayout, _payoutFrameLayout, _bonusGameLayout, _bonusGameClass,
        _collectionStoryLayout, _paytableViewLayout, _musicPath, _launchSound, _uiTextures, _phoneUiTextures;
    std::vector<std::string> _symbolTextures;
    mutable Dictionary<std::string, const Symbol*> _symbolsByName; // filled by the first getSymbolByName()
};

template <class T> std::vector<const PaytableEntry*> SlotMachineSpec::getPaytableEntries() const
{
    std::vector<const PaytableEntry*> found;
    for (const auto& entry : paytable) {
        for (const auto& payout : entry->payouts) {
            auto* several = dynamic_cast<const slots::MultiPayout*>(payout.get());
            if (dynamic_cast<const T*>(payout.get()) || (several && several->contains<T>()))
                found.push_back(entry.get());
        }
    }
    return found;
}

template <class T> const PaytableEntry* SlotMachineSpec::getPaytableEntryByMatch(std::string_view spinType) const
{
    for (const auto& entry : paytable) {
        if (dynamic_cast<const T*>(entry->when.get()) && entry->when->isSpinType(spinType))
            return entry.get();
    }
    return nullptr;
}

}
