#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An element of an XML text from outside. Names are without what
// stands before a colon; entities from elsewhere are never fetched.
class Xml {
public:
    // The outermost element; none when the text is not well formed or goes deeper than 64.
    static std::optional<Xml> Parse(std::string_view text);

    const std::string& Name() const { return _name; }
    const std::string& Text() const { return _text; }  // all texts of the element itself, joined
    const std::vector<Xml>& Children() const { return _children; }
    const Xml* Child(std::string_view name) const;  // the first one; none when there is none

private:
    std::string _name, _text;
    std::vector<Xml> _children;
};
