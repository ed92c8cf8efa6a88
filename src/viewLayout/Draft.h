#pragma once
#include "base/Value.h"
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace viewLayout {

struct Draft;
using DraftRef = std::shared_ptr<Draft>;

// A control of a layout while styles, overrides and ids are still changing it.
struct Draft {
    Value keys; // without the children
    std::vector<DraftRef> children;
    bool hasChildren = false; // also when there are none, which takes away those of a style

    static DraftRef from(const Value&);
};

// Puts the controls of one layout together.
class Drafting {
public:
    std::vector<DraftRef> controls;
    std::map<std::string, DraftRef, std::less<>> styles;

    void addStyles(const Value& named);
    void addControls(const Value& list);
    void override(const Value& byTarget);
    void addIds(); // to those that have none

private:
    using Found = std::unordered_map<std::string, std::vector<DraftRef>>;
    enum Ids { AsWritten, MadeUnique };

    DraftRef styled(const DraftRef&, Ids);
    void merge(Draft& into, const Draft& from);
    DraftRef copy(const Draft&);
    void overrideWithin(Draft& holder, Draft& target);
    DraftRef target(std::string_view key, const Found& byId, const Found& byGroup) const;

    static void find(const std::vector<DraftRef>& among, std::string_view key, Found&);
    static std::string getId(Draft&);
    static void changeId(Draft&, const std::string&);
    void makeUnique(const DraftRef&);
    void makeAllUnique(const std::vector<DraftRef>&);
    void addIds(const DraftRef&);

    using Written = std::vector<std::pair<std::string, DraftRef>>;
    static void prefix(Draft& parent, const std::string& prefix, Written&);
    void fixReferences(Draft&) const;

    struct Claim {
        DraftRef first;
        int count;
    };
    std::unordered_map<std::string, Claim> _claims; // of ids
    std::map<std::string, std::string, std::less<>> _styleIds; // of what styles brought: the written one, and what became of it
    std::vector<std::string> _stack; // of the styles that are being applied
    size_t _copies = 0;
};

}
