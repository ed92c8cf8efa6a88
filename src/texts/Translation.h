#pragma once
#include "texts/TranslationParser.h"
#include <optional>

namespace util::i18n {

// A text for the player as data write it: "{UI.settingsON}" names an entry of a bundle, anything else is the text itself.
class Translation {
public:
    Translation() = default;
    explicit Translation(const Value& source);

    // In the player's language, with the arguments in their places. "NB:UI.ok" or "NK:UI.ok" when the bundle or the key is
    // missing, no text for more than five arguments.
    std::string get(std::span<const Value> arguments) const;
    std::string get(std::initializer_list<Value> arguments = {}) const { return get({arguments.begin(), arguments.size()}); }
    static std::string get(std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments = {});
    // None when there is no such text.
    static std::optional<std::string> forceGet(
        std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments = {});

    bool isEmpty() const { return _source.empty(); }
    bool hasBundle() const { return !_bundle.empty(); } // false for a text of its own
    const std::string& source() const { return _source; }
    const std::string& bundleName() const { return _bundle; }
    std::string raw() const { return _bundle + "." + _key; } // "UI.settingsON"
    Value jsonValue() const;

private:
    std::string _source, _bundle, _key;
    mutable Shared<const TranslationPattern> _pattern; // as it was found first
    mutable uint32_t _generation = 0;
};

// A spec whose texts lie in one bundle.
class ITranslationBundleProvider {
public:
    virtual ~ITranslationBundleProvider() = default;
    virtual std::string bundleName() const = 0;
    virtual std::string generateKey(std::string_view field) const = 0; // "12_title"

protected:
    static std::string keyOf(int32_t id, std::string_view field) { return std::to_string(id) + "_" + std::string(field); }
};

}
