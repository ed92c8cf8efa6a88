#include "data/Xml.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "data/Limits.h"
#include <algorithm>
#include <pugixml.hpp>

namespace xml {

class Reader {
public:
    static Element read(const pugi::xml_node& node, size_t depth = 1)
    {
        if (depth > deepestNesting)
            throw DataError("an XML text is nested too deeply");
        Element element;
        element._name = node.name();
        for (const pugi::xml_attribute& attribute : node.attributes())
            element._attributes.emplace_back(attribute.name(), attribute.value());
        for (const pugi::xml_node& child : node.children()) {
            if (child.type() == pugi::node_element)
                element._children.push_back(read(child, depth + 1));
            else
                element._text += child.value();
        }
        return element;
    }
};

const Element* Element::child(std::string_view name) const
{
    auto found = std::ranges::find(_children, name, &Element::_name);
    return found == _children.end() ? nullptr : &*found;
}

std::string_view Element::attribute(std::string_view name) const
{
    auto found = std::ranges::find(_attributes, name, &std::pair<std::string, std::string>::first);
    return found == _attributes.end() ? std::string_view() : found->second;
}

double Element::number(std::string_view name, double fallback) const
{
    std::string_view text = attribute(name);
    double number = text.empty() ? unset : readNumber(text);
    return isSet(number) ? number : fallback;
}

Element read(std::string_view text)
{
    if (text.size() > largestInput)
        throw DataError("an XML text is too large");
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) {
        const auto line = 1 + std::ranges::count(text.substr(0, size_t(result.offset)), '\n');
        throw DataError(
            result.description() + (" in line " + std::to_string(line)), Value::map({{"offset", int64_t(result.offset)}}));
    }
    if (!document.document_element())
        throw DataError("an XML text holds no element");
    return Reader::read(document.document_element());
}

}
