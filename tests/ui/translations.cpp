#include "app/Features.h"
#include "doors/Languages.h"
#include "languages/ProfanityFilter.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PlayerSettingsData.h"
#include "server/EncryptedStorage.h"
#include "support/game/CoreKernel.h"
#include "support/game/ServerTest.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "texts/Translation.h"

using util::LocUtil;
using util::i18n::I18NManager;
using util::i18n::Locale;
using util::i18n::Translation;

namespace {

class TranslationsTest : public testing::Test {
protected:
    void fill(std::string_view bundle, std::string_view key, std::string_view text)
    {
        texts.setBundles(Value::map({{bundle, Value::map({{key, text}})}}));
    }
    std::string show(std::string_view pattern, std::initializer_list<Value> arguments = {})
    {
        texts.clearAll();
        fill("UI", "it", pattern);
        return Translation::get("UI", "it", arguments);
    }

    CoreKernel kernel;
    I18NManager& texts = (features::installLanguages(kernel), kernel.injector.get<I18NManager>());
};

}

TEST_F(TranslationsTest, AReferenceAnywhereInATextIsTheText)
{
    fill("UI", "title", "Welcome");
    fill("UI", "empty", "");
    const std::pair<const char*, const char*> cases[]
        = {{"{UI.title}", "Welcome"}, {"Hello {UI.title} world", "Welcome"}, {"{x {UI.title}", "Welcome"},
            {"{UI.some.key}", "{UI.some.key}"}, {"{UI.two words}", "{UI.two words}"}, {"Hello", "Hello"}, {"", ""}, {"{", "{"},
            {"{UI.", "{UI."}, {"{Slots.title}", "NB:Slots.title"}, {"{UI.other}", "NK:UI.other"}, {"{UI.empty}", "NK:UI.empty"}};
    for (auto [source, shown] : cases) {
        const Translation translation(source);
        EXPECT_EQ(translation.get(), shown) << source;
        EXPECT_EQ(Translation(translation.jsonValue()).get(), shown) << source << " written and read again";
    }
    EXPECT_EQ(Translation::forceGet("UI", "title"), "Welcome");
    EXPECT_EQ(Translation::forceGet("UI", "empty"), std::nullopt);
    EXPECT_EQ(Translation::forceGet("UI", "two words"), std::nullopt);
    EXPECT_EQ(Translation::get("UI", "two words"), "{UI.two words}");
}

TEST_F(TranslationsTest, TextsAreFoundOnceTheyAreThere)
{
    const Translation early("{UI.ok}");
    EXPECT_EQ(early.get(), "NB:UI.ok");
    fill("UI", "ok", "Okay");
    EXPECT_EQ(early.get(), "Okay");
    fill("UI", "ok", "Fine");
    fill("UI", "cancel", "Cancel");
    EXPECT_EQ(early.get(), "Okay") << "as it was shown before";
    EXPECT_EQ(Translation::get("UI", "ok"), "Fine");

    texts.clearAll();
    EXPECT_EQ(early.get(), "NB:UI.ok");
    fill("UI", "ok", "Bien");
    EXPECT_EQ(early.get(), "Bien") << "never the old language";

    texts.usePseudoloc = true;
    fill("UI", "strange", "Ok 5/{0}~");
    EXPECT_EQ(Translation::get("UI", "strange", {7}), "[Öķ 5/7˞]");
    EXPECT_EQ(Translation("Ok").get(), "Ok");
}

TEST_F(TranslationsTest, PatternsTakeTheirArguments)
{
    const std::string nested = "0#none|1#one, {1,choice,0#lost/}|5<won {1}}";
    struct Case {
        const char* pattern;
        std::initializer_list<Value> arguments;
        const char* shown;
    } cases[] = {
        {"Score: {0}", {12}, "Score: 12"},
        {"Score: {0}", {}, "Score: "},
        {"{1} of {0}", {3, 10}, "10 of 3"},
        {"It''s {0}", {5}, "It's 5"},
        {"It's {0}", {5}, "Its {0}"},
        {"a 'b''c' d", {}, "a bc d"},
        {"{x} it's {0}", {5}, "{x} it's 5"},
        {"Hello {name}, you have {0} chips", {5}, "Hello {name}, you have 5 chips"},
        {"{0} {x}{1}", {"a", "b"}, "a {x}b"},
        {"{0} calls {1}.", {"محمد", 500}, "\u2068محمد\u2069 calls 500."}, // or the full stop would come first
        {"{0,number}", {1234567}, "1,234,567"},
        {"{0,number,#.##}", {5}, "5"},
        {"{0,number,#.##}", {2.346}, "2.35"},
        {"{0,number,#}", {2.346}, "2"},
        {"{0,number,percent}", {0.256}, "25%"},
        {"{0,number,short}", {987654321}, "987.65M"},
        {"{0,number,shortcurrency}", {1234567}, "$1.23M"},
        {"{0,number,mediumcurrency}", {12345678}, "$12.346M"},
        {"{0,number,currency}", {1234.5}, "$1,234.50"},
        {"{0, number}", {1234.5}, "1234.5"},
        {"{0,date,medium}", {Date::utc(2012, 9, 5, 12)}, "9/5/12"},
        {"{0,date}", {Date::utc(2012, 9, 5, 12)}, "September 5, 2012"},
        {"{0,date}", {"soon"}, "soon"},
        {"{0,choice,0#no chips|1#one chip|2<{0} chips}!", {0.5}, "no chips!"},
        {"{0,choice,0#no chips|1#one chip|2<{0} chips}!", {1.9}, "one chip!"},
        {"{0,choice,0#no chips|1#one chip|2<{0} chips}!", {7}, "7 chips!"},
        {"{0,choice,0#no chips|1#one chip|2<{0} chips}", {-1}, "-1"},
        {"{0,choice,1#one|1<many}", {1}, "many"},
        {"{0,choice,1#one\ntwo}", {1}, "one"},
        {"{0,choice,1#one}", {}, "NaN"},
        // Invalid patterns must end too.
        {"{0,choice,1#one", {1}, "one"},
        {"{0,number,short", {5}, "5"},
        {"{0", {5}, "5"},
        {"{0,choice,|||}", {1}, "1"},
        {"{9999999999999999999}", {1}, ""},
        {"a{", {}, "a{"},
        {"'", {}, ""},
    };
    for (const Case& each : cases)
        EXPECT_EQ(show(each.pattern, each.arguments), each.shown) << each.pattern;
    kernel.zone = 13 * 60;
    EXPECT_EQ(show("{0,date}", {Date::utc(2012, 9, 5, 12)}), "September 6, 2012") << "where the player is";
    EXPECT_EQ(show("{4}", {1, 2, 3, 4, 5}), "5");
    EXPECT_EQ(show("{4}", {1, 2, 3, 4, 5, 6}), "") << "more than five";
    std::string deep;
    for (int i = 0; i < 10'000; ++i)
        deep += "{0,choice,0<";
    EXPECT_FALSE(show(deep, {1}).empty());
}

TEST_F(TranslationsTest, AmountsFitTheirPlace)
{
    struct Case {
        std::string text;
        const char* shown;
    } cases[] = {
        {LocUtil::numberToCurrency(1234567, false, true, 6), "$1.23M"},
        {LocUtil::numberToCurrency(999999, false, true, 6), "$999,999"},
        {LocUtil::numberToCurrency(1000000, false, true, 6), "$1M"},
        {LocUtil::numberToCurrency(999999999, false, true, 6), "$1B"},
        {LocUtil::numberToCurrency(987654321, false, false, 6), "987.65M"},
        {LocUtil::numberToCurrency(12345678, false, true, 7, 3), "$12.346M"},
        {LocUtil::numberToCurrency(123456, false, false, 5, 1), "123.5K"},
        {LocUtil::numberToCurrency(12345, false, false, 5, 1), "12,345"},
        {LocUtil::numberToCurrency(12345, false, false, 4, 1), "12.3K"},
        {LocUtil::numberToCurrency(1234567.89, false, false), "1,234,568"},
        {LocUtil::numberToCurrency(1500.7, false, false, 6), "1,500"},
        {LocUtil::numberToCurrency(2.5, true), "$2.5"},
        {LocUtil::numberToCurrency(-1500), "-$1,500"},
        {LocUtil::numberToCurrency(1500, false, false, -1, 2, false), "1500"},
        {LocUtil::numberToCurrency(1e15, false, true, 6), "$1,000T"},
        {LocUtil::numberToCurrency(123456, false, true, 3), "$123K"},
        {LocUtil::buildUSDPriceFromCredits(5), "$0.50 USD"},
        {LocUtil::buildUSDPriceFromCredits(100), "$10.00 USD"},
        {LocUtil::buildUSDPriceFromCredits(0), "$0.00 USD"},
        {LocUtil::numberToOrdinal(1) + LocUtil::numberToOrdinal(12) + LocUtil::numberToOrdinal(22) + LocUtil::numberToOrdinal(103)
                + LocUtil::numberToOrdinal(111) + LocUtil::numberToOrdinal(20),
            "1st12th22nd103rd111th20th"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(each.text, each.shown);
    EXPECT_EQ(LocUtil::parseFormattedNumber("1,234,567.5"), 1234567.5);
    EXPECT_FALSE(isSet(LocUtil::parseFormattedNumber("chips")));

    texts.setLocale({"de"});
    EXPECT_EQ(LocUtil::numberWithGrouping(1234567), "1.234.567");
    EXPECT_EQ(LocUtil::parseFormattedNumber("1.234.567"), 1234567);
    EXPECT_EQ(LocUtil::numberToCurrency(1234567), "$1,234,567") << "money looks the same for everybody";
    EXPECT_EQ(show("{0,number,currency}", {1234.5}), "1.234,50\u00A0€");
    constexpr double minute = 60'000, hour = 60 * minute;
    const std::pair<double, const char*> ages[] = {
        {0, "Jetzt"}, {5 * minute, "Vor 5 Minuten"}, {hour, "Vor 1 Stunde"}, {30 * hour, "Gestern"}, {-2 * hour, "In 2 Stunden"}};
    const Date now = Date::utc(2014, 2, 5, 20, 7);
    for (const auto& [age, shown] : ages)
        EXPECT_EQ(util::i18n::formatAge({now.milliseconds - age}, now), shown);
    EXPECT_EQ(util::i18n::formatAge({now.milliseconds - 400 * hour}, now), "20. Januar 2014");
    texts.setLocale({"ar"});
    EXPECT_EQ(LocUtil::numberWithGrouping(1234567), "1,234,567") << "no counter has other digits";
    texts.setLocale({"tr"});
    EXPECT_EQ(util::i18n::inCapitals("Liman Işığı"), "LİMAN IŞIĞI");
}

TEST_F(TranslationsTest, LocalesAreLanguagesOfTheGame)
{
    struct Case {
        const char *id, *name, *language;
    } cases[] = {{"en-us", "en-US", "English"}, {"en_GB", "en-GB", "English"}, {"zh-CN", "zh-CN", "SimplifiedChinese"},
        {"zh__#Hans", "zh-CN", "SimplifiedChinese"}, {"zh__#Hant", "zh-TW", "TraditionalChinese"}, {"zh", "zh", "English"},
        {"pt-PT", "pt-PT", "Portuguese"}, {"pt_BR", "pt-BR", "Portuguese"}, {"sw", "sw", "English"}, {"fr", "fr", "French"},
        {"es_ES", "es-MX", "Spanish"}, {"nb_NO", "nn-NO", "Norsk"}, {"no", "nn", "Norsk"}, {"", "", "English"}};
    for (auto [id, name, language] : cases) {
        texts.setLocale({id});
        EXPECT_EQ(texts.getLocale().name(), name) << id;
        EXPECT_EQ(LocUtil::findLanguageForLocaleId(id), language) << id;
    }
    for (std::string_view language : LocUtil::SUPPORTED_LANGUAGES)
        EXPECT_EQ(LocUtil::findLanguageForLocaleId(LocUtil::findLocaleIdForLanguage(language)), language);
    EXPECT_EQ(LocUtil::findLocaleIdForLanguage("Klingon"), "en");
    EXPECT_EQ(Locale("es_MX").parts(), (std::vector<std::string>{"es", "MX"}));
    EXPECT_TRUE(LocUtil::LocaleUsesSystemFont("zh-CN"));
    EXPECT_FALSE(LocUtil::LocaleUsesSystemFont("zh"));
}

class TranslationServiceTest : public ServerTest {
protected:
    TranslationServiceTest()
    {
        kernel.injector.bind<model::IEncryptedStorage, model::NullEncryptedStorage>();
        kernel.injector.singleton<BaseSignal>("UpdateFriendsStatusSignal");
        kernel.injector.singleton<model::PlayerModel>();
        features::installLanguages(kernel);
    }
};

TEST_F(TranslationServiceTest, TheGameStartsWithoutTranslationsToo)
{
    get<I18NManager>().setLocale({"zh-CN"});
    server->answerWith([attempt = 0](const net::WireRequest&) mutable {
        ++attempt;
        return attempt == 1 ? fails(500) : says(attempt == 2 ? "<html>" : R"({"status": "OK", "UI": {"ok": "好"}})");
    });
    count("TranslationsLoadedSignal");
    get<service::ITranslationService>().loadTranslations();
    kernel.seconds(1);
    EXPECT_EQ(count("TranslationsLoadedSignal"), 1);
    EXPECT_EQ(Translation::get("UI", "ok"), "NB:UI.ok");
    kernel.seconds(5);
    EXPECT_EQ(count("TranslationsLoadedSignal"), 3);
    EXPECT_EQ(Translation::get("UI", "ok"), "好");
    EXPECT_EQ(asked().front(), "/translations.json?locale=zh_CN");
}

TEST_F(TranslationServiceTest, OffensiveWordsAreMasked)
{
    auto spec = make<dataModel::spec::ProfanityFilterSpec>();
    spec->id = 1;
    spec->filter = {"darn", "h[ae]ck", "(broken", "\\bass\\b", "x*", "(a+)+$"};
    get<model::IGameSpecs>().addSpec(spec);
    util::ProfanityFilter& filter = get<util::ProfanityFilter>();
    const std::pair<const char*, const char*> cases[]
        = {{"Darn it", "**** it"}, {"heck", "*******"}, {"D@rn", "****"}, {"Café for 5$", "Cafe for 5s"}, {"   ", ""},
            {"|<ool", "kool"}, {"  (.)", "boob"}, {"an ass", "an *******"}, {"classic", "classic"}, {"xx-", "**-"}};
    for (auto [written, shown] : cases)
        EXPECT_EQ(filter.filter(written), shown) << written;
    EXPECT_EQ(filter.readable("*winks* Café?"), "*winks* Café?") << "nothing is masked, so it keeps its accents";
    EXPECT_EQ(filter.readable("*winks* Dårn!"), "*winks* ****!");
    EXPECT_EQ(filter.filter(std::string(5000, 'a') + "!").size(), 5001u) << "an expression that finds no end is given up";

    EXPECT_EQ(filter.readable("Café for 5$"), "Café for 5$");
    EXPECT_EQ(filter.readable("Darn café"), "**** cafe");
    auto settings = make<dataModel::PlayerSettingsData>();
    settings->profanityFilterEnabled = false;
    get<model::PlayerModel>().settings = settings;
    EXPECT_EQ(filter.readable("Darn café"), "Darn café") << "the player doesn't mind";
}
