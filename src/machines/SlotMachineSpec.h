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

// A slot machine. Start-up knows them all; the one that the player opens comes anew with all its details.
struct SlotMachineSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char* TRANSLATION_BUNDLE_NAME = "Slots";
    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }

    // Its name, and who may play when.
    const std::string& theme() const { return _theme; } // without blanks: it names files and classes
    void setTheme(const std::string&);
    std::string themeName;
    const std::string& getThemeName() const { return themeName.empty() ? _theme : themeName; }
    util::i18n::Translation name;
    Ref<const LevelWindow> levelWindow; // for a while another level opens it
    int32_t minLevel() const { return levelWindow && levelWindow->isActive() ? levelWindow->level : _minLevel; } // now
    void setMinLevel(int32_t level) { _minLevel = level; }
    bool highLimit = false;
    bool tournament = false; // only tournaments are played at it
    std::string currency = "CHIPS";
    bool mapSlot = false;
    int32_t mapTickets = 0; // torches that open the way to it on the map
    Date releaseDate, updatedDate;
    std::string lobbyIconHash;
    // When it is shown, and when it is played at. None: always; an empty list: never.
    std::optional<std::vector<DateTimeWindow>> whenVisible, whenEnabled;
    bool isVisible() const; // now
    bool isEnabled(Date) const;
    // The next opening that has not begun, or the one that holds. None: it is always open, or closed for good.
    std::optional<DateTimeWindow::Opening> enabledDateTimeWindow(Date) const;
    bool lobbyVisible(std::string_view clientVersion) const;

    // Symbols, reels and lines.
    std::vector<Ref<const Symbol>> symbols;
    const Symbol* getSymbol(int32_t id) const; // these are none when there is none
    const Symbol* getSymbolByName(std::string_view) const; // quick; of two with one name the later
    const Symbol* getWildSymbol() const;
    const Symbol* getBonusSymbol() const; // that starts the bonus game
    Ref<const ReelSetProvider> reels;
    virtual size_t numReels() const { return reels ? reels->numReels() : 0; }
    // Paid spins turn the first set, free spins the second if there is one. The strips point to this spec's symbols.
    virtual std::vector<ReelSet> makeReels(util::XORShift&) const;
    int32_t windowHeight = 0;
    const std::vector<std::vector<int32_t>>& paylines() const { return _paylines; } // each one's row on every reel
    void setPaylines(std::vector<std::vector<int32_t>>); // DataError when two are the same
    int32_t paylineCount = 0; // of a full bet
    std::vector<int32_t> scatterSymbolReels, bonusSymbolReels; // on which they can land

    // Bets and jackpot.
    Dictionary<int32_t, std::vector<int32_t>> validLineBetsByLevel; // from that level on, the highest last
    int32_t getMaxBet() const; // on a line, at any level
    int32_t betMultiplier = 1;
    double progressiveContributionRatio = 0, progressiveMinimumBet = 1, progressiveInitialAmount = 0;
    bool hasJackpot() const { return progressiveContributionRatio != 0 && !tournament; }

    // What it pays.
    std::vector<Ref<const PaytableEntry>> paytable;
    template <class T> std::vector<const PaytableEntry*> getPaytableEntries() const; // one for each such payout
    const PaytableEntry* getPaytableEntryBySymbol(std::string_view symbol) const;
    template <class T> const PaytableEntry* getPaytableEntryByMatch(std::string_view spinType = "BET") const;
    int32_t getFreeSpinPayout() const; // 0: none

    // Celebrations. A win is big at so many total bets; the server's operators may scale that while people play.
    int32_t bigWinThreshold = 0, bigWinFreeSpinThreshold = 0, bigWinBonusGameThreshold = 0;
    static int32_t scaledThreshold(int32_t, const model::IGameSpecs&);
    int32_t bigWinFeedId = 0, bigWinFreeSpinsFeedId = 0, bigWinBonusGameFeedId = 0;
    int32_t onFireWinThreshold = 0;
    double winCelebrationDelay = 0.5;
    int32_t mysteryBonusDelay = 0;
    bool usePayoutFrame = true;

    int32_t collectionSpecId = 0, showCollectionSpecId = 0, tournamentWinCollectionSpecId = 0, tournamentWinCollectibleSpecId = 0;
    bool useStoryCollection = false;

    // Its theme. "{theme}" in these texts stands for the theme's name.
    std::string mainClass() const { return themed(_mainClass); } // empty: a machine built by hand
    bool isTemplateSlotsSpec() const { return !_mainClass.empty(); }
    std::string mainLayout() const { return themed(_mainLayout); }
    std::string splashLayout() const { return themed(_splashLayout); }
    std::string payoutFrameLayout() const { return themed(_payoutFrameLayout); }
    std::string bonusGameLayout() const { return themed(_bonusGameLayout); }
    std::string bonusGameClass() const { return themed(_bonusGameClass); }
    std::string collectionStoryLayout() const { return themed(_collectionStoryLayout); }
    std::string paytableViewLayout() const { return themed(_paytableViewLayout); }
    std::string musicPath() const { return themed(_musicPath); }
    std::string uiTextures() const { return themed(_uiTextures); }
    std::string phoneUiTextures() const { return themed(_phoneUiTextures); }
    std::vector<std::string> symbolTextures() const;
    int32_t splashMinDisplayTime = 0; // seconds
    std::string slotMachineStateClass;
    std::vector<Ref<const slots::SpinResponseVariable>> spinResponseVariables;
    bool dynamicMusic = false, playSpinSoundInFreeSpins = false;
    std::string freeSpinTransitionInAnimation, freeSpinTransitionOutAnimation;

    // How winning lines and cells are lit.
    uint32_t highlightColor = 0xCC8844;
    std::vector<int32_t> highlightColors; // by line
    uint32_t highlightColorOf(int line) const;
    double highlightAlpha = 0.25;
    int32_t highlightWeight = 10, highlightOverdraw = 2;
    std::string highlightBlendMode = "normal";
    uint32_t highlightShadowColor = 0;
    double highlightShadowAlpha = 0.15, highlightShadowDist = 4, highlightBoxScale = 0.9;
    double highlightXOffset = 0, highlightYOffset = 0, highlightHGapOffset = 0, highlightVGapOffset = 0;
    uint32_t nonMatchingSymbolDim = 0; // opacity and colour; 0: the others stay as they are
    std::string nonMatchingSymbolDimMethod = "RECT"; // or "ALPHA"
    Value plainFields() const; // numbers, texts and flags by their names, as layouts read them
    static void describe(Describe<SlotMachineSpec>&);

private:
    std::string themed(const std::string&) const;
    // "mainLayout" counts only where nothing stands yet, "mainLayout_alt" always.
    template <std::string SlotMachineSpec::*M> void setFirst(const std::string& text)
    {
        if ((this->*M).empty())
            this->*M = text;
    }
    template <std::string SlotMachineSpec::*M> void set(const std::string& text) { this->*M = text; }
    void setSymbolTextures(std::vector<std::string> names) { _symbolTextures = std::move(names); }

    std::string _theme;
    int32_t _minLevel = 0;
    std::vector<std::vector<int32_t>> _paylines;
    std::string _mainClass, _mainLayout, _splashLayout, _payoutFrameLayout, _bonusGameLayout, _bonusGameClass,
        _collectionStoryLayout, _paytableViewLayout, _musicPath, _uiTextures, _phoneUiTextures;
    std::vector<std::string> _symbolTextures;
    mutable Dictionary<std::string, const Symbol*> _symbolsByName; // since the first question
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
