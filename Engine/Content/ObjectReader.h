#pragma once
#include <filesystem>
#include <functional>
#include <string>

#include "Engine/Objects/SceneObject.h"

// Builds object trees from data files. An element is an object or a component, an attribute is a field, a link is a path.
// Whatever is wrong is reported with file and line, and the rest is built.
class ObjectReader {
public:
    // The top of the tree, which lies in no scene yet; none when the file can't be read at all.
    static Ref<SceneObject> Read(const std::filesystem::path& file, const std::string& path);

    // Told of each mistake: "Assets/Playground/StreetLamp.xml:4: ..."; the log by default.
    static inline std::function<void(const std::string&)> onMistake;
};
