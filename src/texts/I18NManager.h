#pragma once
#include "base/Dictionary.h"
#include "texts/TranslationParser.h"

namespace util::i18n {

// A language and the country that it is spoken in, from "en-us", "en_US", "zh__#Hans" and the like.
struct Locale {
    Locale(std::string_view id);
    std::string name() const; // "en-US"
    std::vector<std::string> parts() const; // "en", "US"

    std::string language, region, variant; // "en", "US"
};

// The texts of one feature.
class TranslationBundle {
public:
    void addObject(std::string_view key, std::string text) { _entries[key] = {std::move(text), nullptr}; }
    std::string_view getString(std::string_view key) const; // empty when there is none
    Shared<const TranslationPattern> pattern(std::string_view key) const; // none when there is none

private:
    struct Entry {
        std::string text;
        mutable Shared<const TranslationPattern> pattern; // once somebody has shown it
    };
    Dictionary<std::string, Entry> _entries;
};

// The texts of the player's language, and which language that is.
class I18NManager {
public:
    static constexpr const char* CHOSEN_LOCALE_KEY = "locale"; // in the encrypted store, once the player has chosen

    I18NManager();
    static I18NManager* current(); // none before translations are installed

    const Locale& getLocale() const { return _locale; }
    void setLocale(const Locale&);
    static const std::string& localeId(); // of the current one, for those who format

    // {"UI": {"ok": "Okay"}}: texts join those that are there. Who has shown a text keeps it until clearAll().
    void setBundles(const Value& data);
    const TranslationBundle* getBundle(std::string_view name) const { return _bundles.find(name); }
    void clearAll();
    bool isReady() const { return _isReady; }

    bool localizes = true; // false: this build speaks English to everybody, and offers no other language

    // Every translated text comes out strange but readable, so that one sees which are not translated.
    bool usePseudoloc = false;

    uint32_t generation() const { return _generation; } // another one once all texts have to be looked up again

private:
    Locale _locale;
    std::string _localeId;
    Dictionary<std::string, TranslationBundle> _bundles;
    bool _isReady = false;
    uint32_t _generation;
};

std::string pseudolocalized(std::string_view);

}
