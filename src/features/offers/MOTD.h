#pragma once
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include <limits>
#include <vector>

namespace dataModel::spec {

// A message of the day: a picture with a few words, and maybe a button to a page of the web or to a slot machine.
struct MOTD : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr const char *TRANSLATION_BUNDLE_NAME = "MOTD", *PLATFORM_ALL = "all";

    // For whom it is. Dates are epoch milliseconds of the server's clock; with 0 it has no such end.
    double startDate = 0, endDate = std::numeric_limits<double>::max();
    int32_t minLevel = 0, maxLevel = 999;
    std::string platform = PLATFORM_ALL; // or one of the login model's
    std::string belowVersion, clientVersion, aboveVersion; // of the client; the last two can be that version itself
    std::vector<std::string> experiments; // the player has one of these tags
    std::vector<int32_t> slotsSpecIds; // machines that it leads to; one of them must be open

    std::string imageUrl; // an asset, or an address in the web
    util::i18n::Translation title, subTitle;
    std::string moreButtonUrl;

    std::string bundleName() const override { return TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MOTD>&);
};

struct MOTDQueue : BaseSpec, util::i18n::ITranslationBundleProvider {
    static constexpr int32_t ID = 2; // there is one
    util::i18n::Translation announcement;
    std::vector<uint32_t> queue; // messages, in the order in which they show
    std::string bundleName() const override { return MOTD::TRANSLATION_BUNDLE_NAME; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<MOTDQueue>&);
};

}
