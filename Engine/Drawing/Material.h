#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "Engine/Describe/Describe.h"
#include "Engine/Maths/Vector.h"
#include "Texture.h"

// Lit: by sun, sky and lamps. Unlit: in its own colors. Clear: lit, and
// seen through as far as its color is. Glowing: added to what is behind.
enum class Shading { Lit, Unlit, Clear, Glowing };
DESCRIBE_ENUM(Shading, (Lit, Unlit, Clear, Glowing))

// How a surface looks. Copies of this handle share one material, so a change shows on everything that wears it; Copy
// makes another one. A file below Assets says what differs from plain paint:
//     <material shading="Clear" color="#ffffff80" texture="Skins/blank" _Power="1"/>
class Material {
public:
    Material() = default;
    explicit Material(Shading shading, std::string name = {});
    static Material Load(std::string_view path);  // none when there is none
    Material Copy() const;                        // with the same name

    explicit operator bool() const { return _look != nullptr; }
    bool operator==(const Material&) const = default;
    const std::string& Name() const;

    ::Shading Shading() const;
    void SetShading(::Shading shading);
    // In place of the tiles: each of them shows all of it. The offset moves it, as a share of its size.
    const Texture& MainTexture() const;
    void SetMainTexture(const Texture& texture);
    Vector2 TextureOffset() const;
    void SetTextureOffset(Vector2 offset);
    Vector2 TextureScale() const;
    void SetTextureScale(Vector2 scale);
    // Multiplies what is painted.
    Color MainColor() const;
    void SetMainColor(const Color& color);

    // Values by name; white and 0 until they are set. On surfaces "_TintColor" multiplies too, with
    // (0.5, 0.5, 0.5, 0.5) as its middle, and the "_Vfx" ones let light run over them: see Docs/drawing.md.
    Color GetColor(std::string_view name) const;
    void SetColor(std::string_view name, const Color& color);
    float GetFloat(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    bool Has(std::string_view name) const;

private:
    struct Look;
    Look& Own() const;  // fails when there is none
    std::shared_ptr<Look> _look;
};
void ReadText(std::string_view text, Material& value);
std::string PrintText(const Material& value);
