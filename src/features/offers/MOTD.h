#pragma once
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <limits>
#include <vector>

namespace dataModel::spec {

// A message of the day: a picture with a short text, and possibly a button that opens a web page or a slot machine.
struct MOTD : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char *TRANSLATION_BUNDLE_NAME = "MOTD", *PLATFORM_ALL = "all";

    // Conditions. Dates are epoch milliseconds of the server's clock; 0: no limit.
    double startDate = 0, endDate = std::numeric_limits<double>::max();
    int32_t minLevel = 0, maxLevel = 999;
    std::string platform = PLATFORM_ALL; // PLATFORM_ALL, or one of the LoginModel's platforms
    // Client older than the first, exactly the second, at least the third; empty: no condition.
    std::string belowVersion, clientVersion, aboveVersion;
    std::vector<std::string> experiments; // the player must have one of these tags
    std::vector<int32_t> slotsSpecIds; // machines that the button can open; at least one must be available

    std::string imageUrl; // path of an asset, or a web address
    util::i18n::Translation title, subTitle;
    std::string moreButtonUrl;

    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MOTD>&);
};

struct MOTDQueue : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr int32_t ID = 2; // there is only one queue
    util::i18n::Translation announcement;
    std::vector<uint32_t> queue; // ids of the messages, in the order in which they are shown
    std::string bundleName() const override { return MOTD::TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MOTDQueue>&);
};

}
