#pragma once
#include "base/Value.h"

namespace util::i18n {

// Knows the texts of the player's language.
class ITranslations {
public:
    virtual ~ITranslations() = default;
    // The entry with the arguments in its places; "NB:UI.ok" or "NK:UI.ok" when the bundle or the key is missing.
    virtual std::string format(std::string_view bundle, std::string_view key, std::span<const Value> arguments) = 0;
};

// A text for the player as data write it: "{UI.settingsON}" names an entry of a bundle, anything else is the text itself.
class Translation {
public:
    Translation() = default;
    explicit Translation(const Value& source);

    std::string get(std::initializer_list<Value> arguments = {}) const; // in the player's language of this moment
    static std::string get(std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments = {});

    bool isEmpty() const { return _source.empty(); }
    const std::string& source() const { return _source; }
    const std::string& bundleName() const { return _bundle; } // empty for a text of its own
    const std::string& rawKey() const { return _key; }
    Value jsonValue() const;

private:
    std::string _source, _bundle, _key;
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
