#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

class DataFile;

// The text of a panel with all of its pieces put in.
class PanelText {
public:
    // What an attribute says on a wide screen, and on a narrow one. None: it is not written there.
    using Said = std::array<std::optional<std::string>, 2>;
    using Attributes = std::map<std::string, Said, std::less<>>;

    struct Element {
        std::string name;
        Attributes attributes;
        std::vector<Element> inside;
        std::array<bool, 2> there{true, true};  // on a wide and on a narrow screen
        pugi::xml_node source;
        const DataFile* file;
        pugi::xml_node use;  // of the piece that it stands in, and the file of that; none outside of pieces
        const DataFile* user = nullptr;

        const std::string* Find(std::string_view attribute, bool narrow = false) const;
        // An error that leaves the deed becomes a report, which also
        // names who uses the piece: what he gave it may be wrong.
        void Try(const std::function<void()>& deed) const;
    };
    static bool IsPlace(std::string_view attribute);  // such as "left"; each widget has them
    static std::vector<Element> Read(const pugi::xml_node& panel, const DataFile& file);

private:
    static std::vector<Element> Expand(const pugi::xml_node& source, const DataFile& file, const Attributes& values,
        const std::vector<Element>& inside);
    static std::vector<Element> UsePiece(const pugi::xml_node& piece, const DataFile& from, Element use);
};
