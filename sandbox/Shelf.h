#pragma once
#include "base/Bytes.h"
#include "base/Value.h"
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace house {

// All files that the server gives out, read into memory at the start, so that no path in a request can reach the disk.
class Shelf {
public:
    explicit Shelf(const std::string& folder); // the packed content; throws Error if something is missing

    // By path ("images2/Common.webp"), or by hash with or without an ending; null if there is no such file.
    const Bytes* find(std::string_view name) const;
    // The language of the texts for a locale: that of another country if the country has none, "en" if nobody has written any.
    std::string languageOf(std::string locale) const;
    std::string hashOf(std::string_view path) const; // empty when there is no such file
    std::string hashesOf(std::string_view word) const; // for all paths that contain the word: "hash TAB path LF"
    const Value& json(std::string_view path) const; // throws Error if there is no such file
    // In English if this language doesn't have it.
    std::string text(std::string_view bundle, std::string_view key, std::string_view locale) const;
    // Translates "{Virals.13_name}"; any other text is returned unchanged.
    std::string said(std::string_view text, std::string_view locale) const;
    // Translates everything like {"said": "{Virals.13_name}"} in a letter. The inbox keeps it that way, because its owner may
    // choose another language before reading it, and because a player's own words are never translated.
    Value told(const Value& letter, std::string_view locale) const;
    // True if somebody plays as this person of people.json, so that nobody simulates them. Set by the house.
    std::function<bool(std::string_view networkId)> isPlayed = [](std::string_view) { return false; };
    const std::string& storeKey() const { return _storeKey; } // private: never sent to clients
    const Value& spec(std::string_view type, double id) const; // undefined when there is none
    std::vector<Value> specs(std::string_view type) const; // all of that type

private:
    void readSpecs();

    std::map<std::string, Bytes, std::less<>> _files;
    std::map<std::string, std::string, std::less<>> _paths; // by hash
    mutable std::map<std::string, Value, std::less<>> _read; // by path: JSON that somebody has needed
    std::string _storeKey;
    std::map<std::string, Value, std::less<>> _specs; // by type and id
    std::map<std::string, std::string, std::less<>> _hashes; // by path; files with equal content share a hash
};

}
