#pragma once
#include <string>
#include <string_view>

#include "Engine/Objects/SceneObject.h"

// What the attributes of panel files do to a widget. Most are fields of its components; the others are shorter ways to
// say something. An empty text is as if the attribute were not written.
class PanelAttributes {
public:
    static bool Has(const Class& described, const std::string& name);     // as a field, or by a setter
    static bool Knows(const SceneObject& object, std::string_view name);  // else it can only be a field
    static void Set(SceneObject& object, const std::string& name, std::string_view text);
};
