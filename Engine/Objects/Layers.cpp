/*
 * Reads the layer table from layers.xml at the first question and keeps it from then on. Names,
 * masks and the touching of layers are all answered from that one table. Without the file, layer 0
 * is called "Default" and everything touches.
 */
#include "Layers.h"

#include <array>
#include <sstream>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Describe.h"

namespace {
    struct Layer {
        std::string name;
        LayerMask touches;
    };
    using All = std::array<Layer, Layers::Count>;

    int Find(const All& layers, std::string_view wanted) {
        // The lowest layer that fits wins, by name or number: if layer 2 is named "5", then "5"
        // means layer 2.
        for (int i = 0; i < Layers::Count; i++)
            if (layers[size_t(i)].name == wanted || std::to_string(i) == wanted) return i;
        throw BadValue("there is no layer \"" + std::string(wanted) + "\"; Assets/layers.xml names them");
    }

    LayerMask ReadMask(const All& layers, std::string_view text) {
        // Words count from left to right, and "but" holds until the end. With UI as layer 5, "all
        // but UI 8" sets all bits, then clears 5 and 8, which leaves 0xFFFFFEDF. An empty text
        // gives no layers.
        LayerMask mask = LayerMask::None();
        bool but = false;
        std::istringstream words{std::string(text)};
        for (std::string word; words >> word;) {
            if (word == "all") mask = LayerMask::All();
            else if (word == "but") but = true;
            else mask = but ? mask.Without(Find(layers, word)) : mask.With(Find(layers, word));
        }
        return mask;
    }

    All ReadLayers() {
        All layers;
        layers[0].name = "Default";
        const std::filesystem::path path = Resources::Find("layers", ".xml");
        if (path.empty()) return layers;

        const DataFile file(path, "layers");
        const auto each = [&](auto deed) {
            for (const pugi::xml_node& element : file.Top().children("layer"))
                file.Try(element, [&] {
                    const int64_t number = ReadWhole(element.attribute("number").value(), 0, 31);
                    deed(layers[size_t(number)], element);
                });
        };
        each([](Layer& layer, const pugi::xml_node& element) { layer.name = element.attribute("name").value(); });
        // A second round, because a mask may name layers that stand further down in the file.
        each([&](Layer& layer, const pugi::xml_node& element) {
            if (const pugi::xml_attribute touches = element.attribute("touches"))
                layer.touches = ReadMask(layers, touches.value());
        });
        return layers;
    }

    const ContentCheck::Part check([](const ContentCheck::Part::Report&) { ReadLayers(); });

    const All& TheLayers() {
        static const All layers = ReadLayers();
        return layers;
    }
}

int Layers::Find(std::string_view layer) { return ::Find(TheLayers(), layer); }

std::string Layers::Name(int layer) {
    const std::string& name = TheLayers().at(size_t(layer)).name;
    return name.empty() ? std::to_string(layer) : name;
}

bool Layers::Touch(int a, int b) {
    const All& layers = TheLayers();
    // Both sides must agree: if 3 leaves out 4, they don't touch, even when 4 lists 3.
    return layers.at(size_t(a)).touches.Has(b) && layers.at(size_t(b)).touches.Has(a);
}

void ReadText(std::string_view text, LayerMask& value) { value = ReadMask(TheLayers(), text); }

std::string PrintText(const LayerMask& value) {
    if (value == LayerMask::All()) return "all";
    std::string text;
    for (int i = 0; i < Layers::Count; i++)
        if (value.Has(i)) text += (text.empty() ? "" : " ") + Layers::Name(i);
    return text;
}
