#pragma once
#include "base/Callback.h"
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <vector>

// Prepared chat content: emojis, quick lines, and the lines of bots.
namespace dataModel::spec {

// A small picture to send in the chat.
struct EmojisSpec : BaseSpec {
    std::string iconURL; // name in the atlas "Emojis"
    static void describe(Describe<EmojisSpec>&);
};

struct EmojisPackage : BaseSpec {
    std::string preferredCurrency = "ZOL_TS"; // currency of purchasePrice
    double purchasePrice = unset; // unset: free for everybody
    std::string emojiPackage; // name of the package
    std::string iconURL; // name in the atlas "Emojis"
    std::vector<int32_t> packageIds; // ids of its emojis, in the order of display
    bool isFree() const { return !(purchasePrice > 0); }

    mutable Callback<int32_t> onClick; // set by the screen that lists the packages; takes the package's id
    static void describe(Describe<EmojisPackage>&);
};

// Ready-made lines that players can send with one tap.
struct RandomChatSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char* TRANSLATION_BUNDLE_NAME = "Bots";
    std::vector<util::i18n::Translation> disappointment, praise, dealerTipChat;
    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<RandomChatSpec>&);
};

// How a bot plays and talks. The server lets bots speak; the client only reads names and lines.
struct ChattyPersonality : BaseSpec {
    std::string personalityName, comment;
    double riskTolerance = unset;
    Dictionary<std::string, double> chatProbabilty; // by occasion: probability from 0 to 1
    Dictionary<std::string, std::vector<std::string>> chat; // by occasion: the lines to choose from
    static void describe(Describe<ChattyPersonality>&);
};

}

namespace dataModel {

// Ready-made reactions to a moment at the table. reactionContextData/reactionContexts.json has one for each moment.
struct ReactionContextData : Record {
    std::vector<std::string> nextReactionContest; // names of the contexts that may follow
    std::vector<std::string> messageSymbols, messages; // a short symbol for each message: ":)"
    static void describe(Describe<ReactionContextData>&);
};

// Something at the table to which players may react.
class ReactionContext {
public:
    virtual ~ReactionContext() = default;
    virtual std::string getReactionContext() const = 0; // "BLACKJACK"
};

}
