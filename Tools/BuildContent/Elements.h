#pragma once
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "Engine/Maths/Vector.h"

// Reads attributes of the art's elements. What can't be read is refused with a sentence that says what belongs there.
std::vector<float> Numbers(const pugi::xml_node& element, const char* attribute);  // none when it is left out
Vector3 Triple(const pugi::xml_node& element, const char* attribute);              // zero when it is left out
float Number(const pugi::xml_node& element, const char* attribute, float otherwise = 0);
bool IsTrue(const pugi::xml_node& element, const char* attribute);
std::optional<Vector3> Tint(const pugi::xml_node& element, const char* attribute = "tint");  // #e2762f
std::vector<Vector3> Tints(std::string_view text);                                           // colors parted by blanks

// #ffb060 1.8
struct Shining {
    Vector3 color;
    float strength = 1;
    Vector3 Light() const { return color * color * strength; }  // as the light formula wants it
};
Shining ShiningOf(const pugi::xml_node& element, const char* attribute);
