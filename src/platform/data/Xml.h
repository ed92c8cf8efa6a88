#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace xml {

// One element of a document, to read only.
class Element {
public:
    const std::string& name() const { return _name; }
    const std::string& text() const { return _text; } // its own, without that of its children
    const std::vector<Element>& children() const { return _children; }
    const std::vector<std::pair<std::string, std::string>>& attributes() const { return _attributes; }

    // The first child with that name, or null.
    const Element* child(std::string_view name) const;
    // Empty if the attribute is absent.
    std::string_view attribute(std::string_view name) const;
    // The fallback is used if the attribute is absent or no number.
    double number(std::string_view attribute, double fallback = 0) const;

private:
    friend class Reader;
    std::string _name, _text;
    std::vector<std::pair<std::string, std::string>> _attributes;
    std::vector<Element> _children;
};

// Reads a document and returns its root. Document types are skipped, so they can't define entities. DataError for invalid XML.
Element read(std::string_view text);

}
