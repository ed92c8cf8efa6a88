#pragma once
#include "base/Dictionary.h"
#include "texts/TranslationParser.h"
#include <functional>
#include <memory>

namespace util::i18n {

// A language with region and variant, parsed from ids like "en-us", "en_US" or "zh__#Hans".
struct Locale {
    Locale(std::string_view id);
    std::string name() const; // "en-US"
    std::vector<std::string> parts() const; // "en", "US"

    std::string language, region, variant; // "en", "US"
};

// The texts of one bundle, by key.
class TranslationBundle {
public:
    explicit TranslationBundle(std::string name)
        : name(std::move(name))
    {
    }
    virtual ~TranslationBundle() = default;
    const std::string name;
    virtual void addObject(std::string_view key, std::string text) { _entries[key] = {std::move(text), nullptr}; }
    std::string_view getString(std::string_view key) const; // empty if missing
    Shared<const TranslationPattern> pattern(std::string_view key) const; // null if missing

private:
    struct Entry {
        std::string text;
        mutable Shared<const TranslationPattern> pattern; // parsed when the text is first shown
    };
    Dictionary<std::string, Entry> _entries;
};

// The translated texts, and the language of the player.
class I18NManager {
public:
    // In the encrypted store; missing until the player has chosen a language.
    static constexpr const char* CHOSEN_LOCALE_KEY = "locale";

    I18NManager();
    static I18NManager* current(); // null before translations are installed

    const Locale& getLocale() const { return _locale; }
    void setLocale(const Locale&);
    static const std::string& localeId(); // the current locale as an ICU id, for formatters

    // Adds texts, for example {"UI": {"ok": "Okay"}}. Translations that were shown before keep their old text until
    // clearShown().
    void setBundles(const Value& data);
    const TranslationBundle* getBundle(std::string_view name) const;
    std::function<std::unique_ptr<TranslationBundle>(const std::string& name)> bundleClass // makes new bundles
        = [](const std::string& name) { return std::make_unique<TranslationBundle>(name); };
    void clearAll();
    void clearShown(); // translations that were shown before take their present texts
    bool isReady() const { return _isReady; }

    bool localizes = true; // false: the game is always in English and offers no other language

    // For translators: replaces the letters of translated texts by similar ones, so that untranslated texts stand out.
    bool usePseudoloc = false;

    uint32_t generation() const { return _generation; } // changes when all texts have to be looked up again

private:
    Locale _locale;
    std::string _localeId;
    Dictionary<std::string, std::unique_ptr<TranslationBundle>> _bundles;
    bool _isReady = false;
    uint32_t _generation;
};

std::string pseudolocalized(std::string_view);

}
