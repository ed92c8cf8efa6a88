#pragma once
#include "base/Callback.h"
#include "base/Dictionary.h"
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <vector>

// What is said at the tables beside what players write themselves.
namespace dataModel::spec {

// A small picture to send.
struct EmojisSpec : BaseSpec {
    std::string iconURL; // its name in the atlas "Emojis"
    static void describe(Describe<EmojisSpec>&);
};

struct EmojisPackage : BaseSpec {
    std::string preferredCurrency = "ZOL_TS"; // of the price
    double purchasePrice = unset; // without one it is everybody's
    std::string emojiPackage; // its name
    std::string iconURL; // as of the pictures themselves
    std::vector<int32_t> packageIds; // the pictures in their order
    bool isFree() const { return !(purchasePrice > 0); }

    mutable Callback<int32_t> onClick; // of the screen that lists the packages; takes the id
    static void describe(Describe<EmojisPackage>&);
};

// Lines for whoever has no time to write.
struct RandomChatSpec : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char* TRANSLATION_BUNDLE_NAME = "Bots";
    std::vector<util::i18n::Translation> disappointment, praise, dealerTipChat;
    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<RandomChatSpec>&);
};

// How a figure of the house plays and talks. The server has them speak.
struct ChattyPersonality : BaseSpec {
    std::string personalityName, comment;
    double riskTolerance = unset;
    Dictionary<std::string, double> chatProbabilty; // by occasion, from 0 to 1
    Dictionary<std::string, std::vector<std::string>> chat; // the lines for each
    static void describe(Describe<ChattyPersonality>&);
};

}
