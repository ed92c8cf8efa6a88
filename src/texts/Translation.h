#pragma once
#include "texts/TranslationParser.h"
#include <optional>

namespace util::i18n {

class TranslationBundle;

// A text for the player, as written in data: "{UI.settingsON}" refers to an entry of a bundle, anything else is shown as it is.
class Translation {
public:
    Translation() = default;
    explicit Translation(const Value& source);

    // The translated text with the arguments inserted. "NB:UI.ok" if the bundle is missing, "NK:UI.ok" if the key is missing,
    // empty for more than five arguments.
    std::string get(std::span<const Value> arguments) const;
    std::string get(std::initializer_list<Value> arguments = {}) const { return get({arguments.begin(), arguments.size()}); }
    static std::string get(std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments = {});
    // Nothing if the text doesn't exist.
    static std::optional<std::string> forceGet(
        std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments = {});
    static void clear(); // all translations look up their texts again

    bool isEmpty() const { return _source.empty(); }
    bool hasBundle() const { return _isReference; } // false: the text isn't translated
    const std::string& source() const { return _source; }
    const TranslationBundle* bundle() const; // null if it is missing
    const std::string& bundleName() const { return _bundle; }
    void setBundleName(std::string);
    const std::string& rawKey() const { return _key; } // for a text that isn't translated: the text
    void setRawKey(std::string);
    std::string raw() const { return _bundle + "." + _key; } // "UI.settingsON"
    Value jsonValue() const;

private:
    std::string _source, _bundle, _key;
    bool _isReference = false;
    mutable Shared<const TranslationPattern> _pattern; // cached by get()
    mutable uint32_t _generation = 0;
};

// A spec whose translated texts are in one bundle.
class ITranslationBundleProvider {
public:
    virtual ~ITranslationBundleProvider() = default;
    virtual std::string bundleName() const = 0;
    virtual std::string generateKey(std::string_view field) const = 0; // "12_title"

protected:
    static std::string keyOf(int32_t id, std::string_view field) { return std::to_string(id) + "_" + std::string(field); }
};

}
