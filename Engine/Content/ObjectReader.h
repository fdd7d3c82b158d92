#pragma once
#include <filesystem>
#include <string>

#include "Engine/Objects/SceneObject.h"

class DataFile;
namespace pugi {
    class xml_node;
}

// Builds object trees from data files. An element is an object or a component, an attribute is a field, a link is a
// path. Whatever is wrong is reported with file and line, and the rest is built.
class ObjectReader {
public:
    // The top of the tree, which lies in no scene yet; none when the file can't be read at all.
    // The objects of a scene come below one top.
    static Ref<SceneObject> Read(const std::filesystem::path& file, const std::string& path);

    // A kind of file with another outermost element than <object>:
    // `static const ObjectReader::Kind models("model", &ReadModel);`
    // It fills the top of the tree, which has the file's name. No step is taken before the tree is copied into a scene.
    struct Kind {
        using Fill = void (*)(SceneObject& top, const pugi::xml_node& element, const DataFile& file);
        Kind(const char* element, Fill fill);
    };
    static bool Knows(std::string_view element);
};
