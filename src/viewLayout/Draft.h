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

// A control of a layout while styles, overrides and ids are being applied.
struct Draft {
    Value keys; // without the children
    std::vector<DraftRef> children;
    bool hasChildren = false; // also true for an empty list, which removes the children of a style

    static DraftRef from(const Value&);
};

// Combines the controls of a layout with its styles and overrides.
class Drafting {
public:
    std::vector<DraftRef> controls;
    std::map<std::string, DraftRef, std::less<>> styles;

    void addStyles(const Value& named);
    void addControls(const Value& list);
    void override(const Value& byTarget);
    void addIds(); // for controls without an id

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
    std::unordered_map<std::string, Claim> _claims; // by id
    // ids of controls from styles: as written in the style, and as changed
    std::map<std::string, std::string, std::less<>> _styleIds;
    std::vector<std::string> _stack; // styles that are being applied, to find circular references
    size_t _copies = 0;
};

}
