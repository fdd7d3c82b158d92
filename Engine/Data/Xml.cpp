/*
 * Parses a text with pugixml and copies what it needs into a tree of plain values, so that nothing
 * points into the pugixml document after Parse returns. Child looks through direct children only,
 * and its pointer lasts as long as the tree stays unchanged.
 */
#include "Xml.h"

#include <algorithm>
#include <pugixml.hpp>

static constexpr int Deepest = 64;

std::optional<Xml> Xml::Parse(std::string_view text) {
    pugi::xml_document document;
    constexpr unsigned form = pugi::parse_default | pugi::parse_ws_pcdata | pugi::parse_cdata;
    if (!document.load_buffer(text.data(), text.size(), form)) return {};
    bool tooDeep = false;
    const auto read = [&](const auto& self, const pugi::xml_node& node, int depth) -> Xml {
        Xml element;
        const std::string_view name = node.name();
        element._name = name.substr(name.find(':') + 1);  // whole when there is none
        // The outermost element has depth 1, so 64 levels pass and a 65th sets the flag. From then
        // on no further element is entered, which bounds the recursion.
        tooDeep |= depth > Deepest;
        for (const pugi::xml_node& child : node.children()) {
            if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) element._text += child.value();
            else if (child.type() == pugi::node_element && !tooDeep)
                element._children.push_back(self(self, child, depth + 1));
        }
        return element;
    };
    const pugi::xml_node top = document.document_element();
    if (!top) return {};
    Xml whole = read(read, top, 1);
    return tooDeep ? std::nullopt : std::optional(std::move(whole));
}

const Xml* Xml::Child(std::string_view name) const {
    const auto found = std::ranges::find(_children, name, &Xml::_name);
    return found == _children.end() ? nullptr : &*found;
}
