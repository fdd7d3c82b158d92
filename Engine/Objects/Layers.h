#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The 32 groups that scene objects are sorted into, for cameras, casts and collisions.
// Their names, and who touches whom, stand in Assets/layers.xml; all touch unless that says otherwise.
class Layers {
public:
    static constexpr int Count = 32;

    // By name or number. Fails when there is none.
    static int Find(std::string_view layer);
    static std::string Name(int layer);  // its number when it has no name
    static bool Touch(int a, int b);
};

// A set of layers. Written as "Default Player", "all", or "all but UI 8".
struct LayerMask {
    uint32_t bits = ~0u;

    static constexpr LayerMask All() { return {}; }
    static constexpr LayerMask None() { return {0}; }
    static constexpr LayerMask Only(int layer) { return {1u << layer}; }
    constexpr LayerMask With(int layer) const { return {bits | 1u << layer}; }
    constexpr LayerMask Without(int layer) const { return {bits & ~(1u << layer)}; }
    constexpr bool Has(int layer) const { return bits >> layer & 1; }
    constexpr bool operator==(const LayerMask&) const = default;
};
void ReadText(std::string_view text, LayerMask& value);
std::string PrintText(const LayerMask& value);
