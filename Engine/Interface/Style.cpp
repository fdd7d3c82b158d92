/*
 * Keeps the style file in tables by name and looks up what a panel asks for. The first lookup of a
 * name loads the file, and later ones use the same tables, which nothing changes afterwards, so
 * the references handed out stay good while the program runs. Colors, text roles and motions must
 * exist, or the lookup throws; a kind of button may be missing. How a motion looks at one moment
 * takes two steps: ShareAt turns time into a share of the way, and Through turns that share into a
 * value.
 */
#include "Style.h"

#include <cmath>

#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/TypeFor.h"

namespace {
    // With std::less<> a string_view can be looked up without making a string of it first.
    template <class T>
    using Table = std::map<std::string, T, std::less<>>;

    struct Sheet {
        Table<Color> colors;
        Table<Style::Text> texts;
        Table<Style::Button> buttons;
        Table<Style::Motion> motions;
    };

    // An attribute that is absent leaves the value as it was, so the defaults in the header hold
    // for what the file does not mention.
    template <class T>
    void Read(const pugi::xml_node& element, const char* name, T& value) {
        if (const pugi::xml_attribute attribute = element.attribute(name))
            TypeOf<T>().Read(&value, attribute.value(), {});
    }

    // Apart from kind, edge and drop, an attribute is the name of a state and its value the name
    // of a color: pressed="ink" puts the color ink into inState["pressed"]. The colors are looked
    // up right here, so they must stand above the buttons in the file.
    void ReadButton(const pugi::xml_node& element, const Sheet& sheet, Style::Button& button) {
        Read(element, "edge", button.edge);
        Read(element, "drop", button.drop);
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            const std::string name = attribute.name();
            if (name == "kind" || name == "edge" || name == "drop") continue;
            const auto color = sheet.colors.find(std::string_view(attribute.value()));
            if (color == sheet.colors.end())
                throw BadValue("there is no color \"" + std::string(attribute.value()) + "\"");
            (name == "color" ? button.color : button.inState[name]) = color->second;
        }
    }

    // Entries are filled through operator[], so a second element with the same name goes on with
    // the first one's entry and replaces just the attributes that it has.
    Sheet Load() {
        Sheet sheet;
        const DataFile file(Resources::Find("Interface/style", ".xml"), "Interface/style");
        for (const pugi::xml_node& element : file.Top().children()) {
            if (element.type() != pugi::node_element) continue;
            file.Try(element, [&] {
                const std::string kind = element.name();
                if (kind == "color") {
                    Read(element, "value", sheet.colors[element.attribute("name").value()]);
                } else if (kind == "text") {
                    Style::Text& text = sheet.texts[element.attribute("role").value()];
                    Read(element, "size", text.size);
                    Read(element, "line", text.line);
                    Read(element, "bold", text.bold);
                    Read(element, "outline", text.outline);
                    Read(element, "shadow", text.shadow);
                } else if (kind == "button") {
                    ReadButton(element, sheet, sheet.buttons[element.attribute("kind").value()]);
                } else if (kind == "motion") {
                    Style::Motion& motion = sheet.motions[element.attribute("name").value()];
                    Read(element, "x", motion.x);
                    Read(element, "y", motion.y);
                    Read(element, "scale", motion.scale);
                    Read(element, "alpha", motion.alpha);
                    Read(element, "turn", motion.turn);
                    Read(element, "wait", motion.wait);
                    Read(element, "length", motion.length);
                    Read(element, "ease", motion.ease);
                    Read(element, "sound", motion.sound);
                    Read(element, "leaving", motion.leaving);
                    Read(element, "steps", motion.steps);
                    Read(element, "loop", motion.loop);
                } else {
                    throw BadValue("a style has color, text, button and motion, not <" + kind + ">");
                }
            });
        }
        return sheet;
    }
    // Made at the first call. If loading throws, nothing is kept, and the next call loads again.
    const Sheet& TheSheet() {
        static const Sheet sheet = Load();
        return sheet;
    }

    // The error lists the known names, in the order of the map, so that a misspelled one is
    // quickly found.
    template <class T>
    const T& Find(const Table<T>& table, std::string_view name, const char* what) {
        if (const auto found = table.find(name); found != table.end()) return found->second;
        std::string all;
        for (const auto& [known, value] : table) all += (all.empty() ? "" : ", ") + known;
        throw BadValue("there is no " + std::string(what) + " \"" + std::string(name) + "\"; there are " + all);
    }
}

Color Style::ColorOf(std::string_view text) {
    Color color;
    float percent = 100;
    // For "ink 60%" the blank is at 3 and the size is 7, so 7 - 3 - 2 = 2 characters are read,
    // "60", and "ink" is left as the name.
    if (const size_t blank = text.rfind(' '); text.ends_with('%') && blank != text.npos) {
        ReadText(text.substr(blank + 1, text.size() - blank - 2), percent);
        text = text.substr(0, blank);
    }
    if (text.starts_with('#')) ReadText(text, color);
    else color = Find(TheSheet().colors, text, "color");
    // The percentage multiplies the opacity that the color already has: 60% of a color with alpha
    // 0.5 gives 0.3.
    return color.WithAlpha(color.a * percent / 100);
}

const Style::Text& Style::TextOf(std::string_view role) { return Find(TheSheet().texts, role, "text role"); }
const Style::Motion& Style::MotionOf(std::string_view name) { return Find(TheSheet().motions, name, "motion"); }

// A loop starts over after each length and takes no notice of wait. Otherwise the share is 0 until
// wait is over and stays 1 after the end: with wait 0.1 and length 0.2, time 0.2 gives 0.5.
float Style::Motion::ShareAt(float time) const {
    float share = loop ? std::fmod(time / length, 1.f) : Clamp01((time - wait) / length);
    // Rounds down to the last step reached: with 4 steps, 0.6 becomes 0.5. The curve comes after
    // this, so it bends the heights of the steps, not their times.
    if (steps > 0) share = std::floor(share * float(steps)) / float(steps);
    // "out" begins fast, 0.5 becomes 0.75; "in" begins slowly, 0.5 becomes 0.25. Other names leave
    // the share straight.
    if (ease == "out") share = 1 - (1 - share) * (1 - share);
    if (ease == "in") share *= share;
    return share;
}

// Needs at least two values. With 0, 10, 4 and share 0.75 the place is 1.5, halfway from 10 to 4,
// which is 7. At share 1 the index is held at the last pair, so that the value behind it still
// exists.
float Style::Motion::Through(const std::vector<float>& values, float share) {
    const float place = share * float(values.size() - 1);
    const size_t from = std::min(size_t(place), values.size() - 2);
    return values[from] + (values[from + 1] - values[from]) * (place - float(from));
}

const Style::Button* Style::ButtonOf(std::string_view kind) {
    const auto found = TheSheet().buttons.find(kind);
    return found == TheSheet().buttons.end() ? nullptr : &found->second;
}
