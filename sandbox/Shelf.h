#pragma once
#include "base/Bytes.h"
#include "base/Value.h"
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace house {

// All that the house gives out, in memory since its start: no path of a request ever reaches the disk.
class Shelf {
public:
    explicit Shelf(const std::string& folder); // what the packer made; Error when something is missing

    // By path ("images2/Common.webp"), or by hash with or without an ending; none when there is no such file.
    const Bytes* find(std::string_view name) const;
    const Bytes* firstOf(std::string_view beginning) const; // of all paths that begin so
    std::string hashOf(std::string_view path) const; // empty when there is no such file
    std::string hashesOf(std::string_view word) const; // of all paths that contain it: "hash TAB path LF" for each
    Value json(std::string_view path) const;
    std::string text(
        std::string_view bundle, std::string_view key, std::string_view locale) const; // in that language, if there is one
    std::string said(std::string_view text, std::string_view locale) const; // "{Virals.13_name}" so; any other text as it is
    const std::string& storeKey() const { return _storeKey; } // which is never given out
    const Value& spec(std::string_view type, double id) const; // undefined when there is none
    std::vector<Value> specs(std::string_view type) const; // all of that type

private:
    void readSpecs();

    std::map<std::string, Bytes, std::less<>> _files;
    std::map<std::string, std::string, std::less<>> _paths; // by hash
    std::string _storeKey;
    std::map<std::string, Value, std::less<>> _specs; // by type and id
    std::map<std::string, std::string, std::less<>> _hashes; // by path: files may be the same
};

}
