/*
 * Reads the XML files of models and maps once, checks them against a table of elements and hands
 * them out by name. A mistake doesn't stop the reading: it is printed and makes its file unsound,
 * and only a result that asks for this file fails. The link is a thread-local Use, to which Print
 * and Note write; reading opens one for each file.
 */
#include "Art.h"

#include <algorithm>
#include <cstring>
#include <iostream>
#include <mutex>

#include "Engine/Describe/Type.h"
#include "Results.h"

namespace {
    // Has looks for a word between two spaces, so these lists begin and end with one; doubled
    // spaces where lists are joined do no harm. `needed` is cut up by Check instead, and has
    // single spaces between its words and none at the ends.
    const char* const row = " at turn count step mirror ";
    const char* const paint = " tile tint ";
    struct Known {
        std::string attributes;
        const char* needed = "";
        bool onlyOnMaps = false;
    };
    const std::map<std::string, Known, std::less<>> elements = {
        {"model", {std::string(paint) + "dyes texels hold near many view sheet "}},
        {"box", {std::string(row) + paint + "size top bottom front back foot glow fit solid sheet ", "size"}},
        {"hole", {" at size model tile ", "size"}},
        {"beam", {std::string(paint) + "from to size glow solid count step mirror ", "from to size"}},
        {"plant", {std::string(row) + paint + "size ", "size tile"}},
        {"pane", {std::string(row) + "size color ", "size color"}},
        {"lamp", {std::string(row) + "color reach halo ", "color reach"}},
        {"point", {std::string(row) + "name model text group ", "name"}},
        {"use", {std::string(row) + paint + "model scale without ", "model"}},
        {"part", {std::string(row) + "name "}},
        {"ground", {" corner cell step solid above ", "corner"}},
        {"heights", {""}},
        {"soil", {""}},
        {"map", {" shadow ", "", true}},
        {"sun", {" toward color ", "toward color", true}},
        {"ambient", {" sky ground ", "sky ground", true}},
        {"fog", {" start end max ", "start end max", true}},
        {"water", {" level tile alpha ", "level tile alpha", true}},
        {"sky", {" horizon mid zenith glow ", "horizon mid zenith", true}},
        {"camera", {" at turn fov ", "at", true}},
        {"bounds", {" line ", "line", true}},
        {"room", {" at size ambient ", "at size ambient", true}},
        {"scatter", {" on share toward solid ", "on share", true}},
        {"place", {" map at roof ", "map at", true}},
        {"afar", {" model as ", "model", true}},
    };

    bool Has(const std::string& words, const std::string& word) {
        return words.find(" " + word + " ") != std::string::npos;
    }

    void Check(const DataFile& file, const pugi::xml_node& element, bool onMap) {
        const auto known = elements.find(std::string_view(element.name()));
        // In a model, an element meant only for maps is as unknown as a misspelt one. Its children
        // aren't looked at, whereas after a wrong attribute the check goes on.
        if (known == elements.end() || (known->second.onlyOnMaps && !onMap)) {
            std::string all;
            for (const auto& [name, one] : elements)
                if (onMap || !one.onlyOnMaps) all += " <" + name + ">";
            return file.Report(element, "nothing knows <" + std::string(element.name()) + ">; there are" + all);
        }
        const Known& rules = known->second;
        for (const pugi::xml_attribute& attribute : element.attributes()) {
            if (Has(rules.attributes, attribute.name())) continue;
            const std::string mistake = "<" + known->first + "> has no \"" + attribute.name() + "\"";
            file.Report(attribute, mistake + "; it has" + rules.attributes);
        }
        // In "from to size" the first name is "from", and a step of 4 + 1 leads to "to". After
        // "size" the string ends, so no space is skipped and the loop stops.
        for (const char* at = rules.needed; *at;) {
            const std::string name(at, std::strcspn(at, " "));
            if (!element.attribute(name.c_str())) file.Report(element, "<" + known->first + "> needs its " + name);
            at += name.size() + (at[name.size()] == ' ');
        }
        for (const pugi::xml_node& child : element.children())
            if (child.type() == pugi::node_element) Check(file, child, onMap);
    }
}

void Art::Print(const std::string& mistake) {
    static std::mutex lock;
    static std::set<std::string> printed;  // one file may be built into many
    std::lock_guard guard(lock);
    // Done before the test for repetition: a mistake already printed for one result still counts
    // against the next that meets it.
    if (_inUse) _inUse->sound = false;
    if (printed.insert(mistake).second) std::cerr << mistake << "\n";
}

// Only one may live on a thread at a time: a second would replace the first, and its end would
// leave none.
Art::Use::Use() : files{"Assets/Tiles/tiles.xml"} { _inUse = this; }
Art::Use::~Use() { _inUse = nullptr; }
void Art::Note(const std::string& file) {
    if (_inUse) _inUse->files.insert(file);
}

// The first that is read: from here on mistakes are printed.
Tiles Art::ReadTiles(const std::filesystem::path& assets) {
    DataFile::onMistake = &Print;
    return Tiles(assets / "Tiles");
}

// Members are made in the order of their declaration, so ReadTiles has put Print in place before
// models and maps are read.
Art::Art(const std::filesystem::path& assets)
    : _tiles(ReadTiles(assets)), _models(Read(assets / "Models")), _maps(Read(assets / "Maps")) {}

Art::Files Art::Read(const std::filesystem::path& folder) {
    Files files;
    for (const std::filesystem::path& file : FilesBelow(folder, ".xml")) {
        const std::string name = file.stem().string();
        Use use;
        auto data = std::make_unique<DataFile>(file, name);
        const bool isMap = data->Top().name() == std::string_view("map");
        if (data->Top()) Check(*data, data->Top(), isMap);
        if (files.contains(name))
            data->Report(data->Top(), files[name].place + " has the same name; give one of them another");
        // A later file of the same name replaces the earlier one. `sound` is copied after the
        // report, so Find refuses that name.
        files[name] = {std::move(data), file.generic_string(), use.sound};
    }
    return files;
}

std::vector<std::string> Art::Names(const Files& files) {
    std::vector<std::string> names;
    for (const auto& [name, file] : files) names.push_back(name);
    return names;
}

const DataFile& Art::Find(const Files& files, const std::string& path, const char* kind) {
    // "Old/chair" is looked up as "chair"; without a slash, npos + 1 is 0 and the whole path is
    // the name.
    const auto found = files.find(path.substr(path.rfind('/') + 1));
    if (found == files.end()) throw BadValue("there is no " + std::string(kind) + " \"" + path + "\"");
    // Noted before the next check can throw, so a result that fails still lists the file it
    // depends on.
    Note(found->second.place);
    if (!found->second.sound) throw BadValue(found->second.place + " has a mistake");
    return *found->second.data;
}
