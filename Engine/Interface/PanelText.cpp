/*
 * Turns the XML of a panel into a tree of elements in which pieces are replaced by what they are
 * made of. Read hands each child to Expand, which fills the {names}, finds out on which screens
 * the element is there, expands its children and, if it is named like a piece, passes it to
 * UsePiece. That one sorts the attributes of the use and calls Expand again on the children of the
 * piece. Index 0 is the wide screen throughout, 1 the narrow one.
 */
#include "PanelText.h"

#include <algorithm>

#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"

namespace {
    struct Piece {
        pugi::xml_node element;
        const DataFile* file;
    };
    // Every file in Interface/Pieces. They stay in memory, since pieces are read where they are used.
    const std::map<std::string, Piece, std::less<>>& Pieces() {
        // The map and its files are allocated once and never freed, because a pugi::xml_node is
        // only a handle into a document that must outlive it.
        static const auto& all = *new auto([] {
            std::map<std::string, Piece, std::less<>> pieces;
            for (const std::string& path : Resources::All("Interface/Pieces", ".xml")) {
                const DataFile& file = *new DataFile(Resources::Find(path, ".xml"), path);
                for (const pugi::xml_node& piece : file.Top().children("piece"))
                    pieces[piece.attribute("name").value()] = {piece, &file};
            }
            return pieces;
        }());
        return all;
    }

    // These go from the use of a piece to its outermost element.
    constexpr std::string_view outer[] = {"left", "right", "top", "bottom", "width", "height", "x", "y", "grow",
        "alpha", "turn", "state", "depth", "motion"};

    // Puts values in where a text of a piece says {name}. Outside
    // of pieces there are none, and braces belong to the text.
    std::string Filled(std::string_view text, const PanelText::Attributes& values, size_t screen) {
        // UsePiece always sets "name", so within a piece the values are never empty, even without
        // parameters.
        if (values.empty()) return std::string(text);
        std::string filled;
        for (size_t from = 0; from < text.size();) {
            // With no brace left, open is the end of the text and close is npos, so the rest is
            // copied. In "slot {n} {m}" the first round has open 5 and close 7, and the next one
            // starts at 8.
            const size_t open = std::min(text.find('{', from), text.size()), close = text.find('}', open);
            filled += text.substr(from, open - from);
            if (close == text.npos) return filled + std::string(text.substr(open));
            const std::string_view name = text.substr(open + 1, close - open - 1);
            const auto value = values.find(name);
            if (value == values.end())
                throw BadValue("the piece has no \"" + std::string(name) + "\" among its attributes");
            filled += value->second[screen].value_or("");
            from = close + 1;
        }
        // An empty value leaves no blank behind: "slot 3 " is "slot 3".
        const auto rest = std::ranges::unique(filled, [](char a, char b) { return a == ' ' && b == ' '; });
        filled.erase(rest.begin(), filled.end());
        while (filled.ends_with(' ')) filled.pop_back();
        return filled;
    }

    bool Mentions(const pugi::xml_node& element, std::string_view text) {
        for (const pugi::xml_attribute& attribute : element.attributes())
            if (std::string_view(attribute.value()).find(text) != text.npos) return true;
        return std::ranges::any_of(element.children(), [&](const auto& child) { return Mentions(child, text); });
    }

    // What comes of a piece knows its outermost use, the one in a panel. What the user put into the piece is his own.
    void NameUse(std::vector<PanelText::Element>& elements, const PanelText::Element& use) {
        for (PanelText::Element& element : elements) {
            // An element from the user's own file keeps what it has, but its children are still
            // looked through. With nested pieces the outer UsePiece gets here last, so its use
            // overwrites the inner one.
            if (element.file != use.file) {
                element.use = use.source;
                element.user = use.file;
            }
            NameUse(element.inside, use);
        }
    }

    // Where a text or picture is left out, so is what would show it.
    bool ShowsNothing(const PanelText::Element& element, size_t screen) {
        const auto isEmpty = [&](const char* attribute) {
            const std::string* text = element.Find(attribute, screen == 1);
            return text && text->empty();
        };
        return isEmpty("if") || isEmpty("of") || (element.name == "label" && isEmpty("text"));
    }
}

const std::string* PanelText::Element::Find(std::string_view attribute, bool narrow) const {
    const auto found = attributes.find(attribute);
    // The narrow screen doesn't fall back on the wide value here, since Expand has already stored
    // plain attributes for both.
    return found != attributes.end() && found->second[narrow] ? &*found->second[narrow] : nullptr;
}

void PanelText::Element::Try(const std::function<void()>& deed) const {
    file->Try(source, [&] {
        try {
            deed();
        } catch (const std::exception& error) {
            if (!user) throw;
            throw BadValue(std::string(error.what()) + " (used at " + user->PlaceOf(use) + ")");
        }
    });
}

bool PanelText::IsPlace(std::string_view attribute) { return std::ranges::count(outer, attribute); }

std::vector<PanelText::Element> PanelText::Read(const pugi::xml_node& panel, const DataFile& file) {
    std::vector<Element> elements;
    for (const pugi::xml_node& child : panel.children())
        if (child.type() == pugi::node_element)
            std::ranges::move(Expand(child, file, {}, {}), std::back_inserter(elements));
    return elements;
}

std::vector<PanelText::Element> PanelText::Expand(
    const pugi::xml_node& source, const DataFile& file, const Attributes& values, const std::vector<Element>& inside) {
    // This content was expanded where the piece is used, with the values that hold there, so the
    // values of this piece must not fill it again.
    if (std::string_view(source.name()) == "inside") return inside;

    Element element{source.name(), {}, {}, {true, true}, source, &file};
    constexpr std::string_view narrow = "narrow-";
    // Plain attributes are stored for both screens first, and the second loop then replaces narrow
    // values: narrow-width="90" sets only index 1 of "width". An attribute that fails is left out,
    // and the others still count.
    for (const pugi::xml_attribute& attribute : source.attributes())
        file.Try(attribute, [&] {
            const std::string_view name = attribute.name(), text = attribute.value();
            if (name == "when") element.there = {text != "narrow", text != "wide"};
            else if (!name.starts_with(narrow))
                element.attributes[std::string(name)] = {Filled(text, values, 0), Filled(text, values, 1)};
        });
    // What is said for narrow screens holds there, wherever it was written.
    for (const pugi::xml_attribute& attribute : source.attributes())
        if (std::string_view(attribute.name()).starts_with(narrow))
            element.attributes[attribute.name() + narrow.size()][1] = Filled(attribute.value(), values, 1);
    // This has to wait for both loops, as each screen is judged by its own text: a label with
    // text="Gold" and narrow-text="" is there on wide screens only.
    for (const size_t screen : {0, 1}) element.there[screen] = element.there[screen] && !ShowsNothing(element, screen);
    if (!element.there[0] && !element.there[1]) return {};
    // The condition has done its work. Left in, it would be reported by UsePiece for a piece
    // without such a parameter.
    element.attributes.erase("if");

    // The children come first, since UsePiece needs them finished to put them in place of
    // "inside".
    for (const pugi::xml_node& child : source.children())
        if (child.type() == pugi::node_element)
            std::ranges::move(Expand(child, file, values, inside), std::back_inserter(element.inside));
    const auto piece = Pieces().find(element.name);
    if (piece == Pieces().end()) return std::vector{element};
    return UsePiece(piece->second.element, *piece->second.file, element);
}

std::vector<PanelText::Element> PanelText::UsePiece(const pugi::xml_node& piece, const DataFile& from, Element use) {
    Attributes values, outside;
    for (const pugi::xml_attribute& parameter : piece.attributes())
        values[parameter.name()] = {parameter.value(), parameter.value()};
    const auto isForOthers = [](const pugi::xml_node& node) { return std::string_view(node.name()) == "inside"; };
    const bool holdsOthers = piece.find_node(isForOthers);
    if (!use.inside.empty() && !holdsOthers)
        use.file->Report(use.source, use.name + " holds nothing: its piece has no <inside/>");
    const bool namesPart = Mentions(piece, "{name}");
    // Until here this was the piece's own name from the loop above, which {name} must not show.
    values["name"] = {"", ""};
    for (const auto& [name, said] : use.attributes) {
        // Parameters win over places: if the piece declares "width", the width of a use goes into
        // {width} and not onto the first element. A screen for which the use says nothing keeps
        // the default.
        if (name == "name" ? namesPart : values.contains(name))
            for (const size_t screen : {0, 1})
                values[name][screen] = said[screen] ? said[screen] : values[name][screen];
        else if (name == "name" || std::ranges::count(outer, name)) outside[name] = said;
        else use.file->Report(use.source, use.name + " has no \"" + name + "\"");
    }

    std::vector<Element> elements;
    for (const pugi::xml_node& child : piece.children())
        if (child.type() == pugi::node_element)
            std::ranges::move(Expand(child, from, values, use.inside), std::back_inserter(elements));
    for (Element& element : elements)
        for (const size_t screen : {0, 1}) element.there[screen] = element.there[screen] && use.there[screen];
    NameUse(elements, use);
    // Everything in the piece may have been hidden, and then there is no first element to take the
    // outer attributes.
    if (elements.empty()) return elements;
    for (const auto& [name, said] : outside)
        for (const size_t screen : {0, 1})
            if (said[screen]) elements[0].attributes[name][screen] = said[screen];
    // Whoever holds two opposite sides wants it stretched, however large it is by itself.
    for (const auto& [size, from, to] : {std::array{"width", "left", "right"}, {"height", "top", "bottom"}})
        for (const size_t screen : {0, 1}) {
            // Only what the use itself gives counts, and an empty value counts as none. With
            // left="0", right="0" and no width in the use, a width="200" from the piece is reset,
            // and Find returns null for it.
            const auto has = [&](const char* name) { return !outside[name][screen].value_or("").empty(); };
            if (has(from) && has(to) && !has(size)) elements[0].attributes[size][screen].reset();
        }
    return elements;
}
