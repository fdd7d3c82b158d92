/*
 * Keeps the looks of surfaces behind shared handles and reads them from XML files. Load looks in a
 * table by path first and reads the file only when the path is new, so those who load one path get
 * the same look and see each other's changes. Getters and setters of single values go through Own,
 * which throws on an empty handle.
 */
#include "Material.h"

#include <map>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Time/RunState.h"

struct Material::Look {
    std::string name;
    ::Shading shading = ::Shading::Lit;
    Texture texture;
    Vector2 offset, scale{1, 1};
    Color color;
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, float, std::less<>> numbers;
};

// Starts out as Lit, and each attribute changes one thing. Names without a leading _ must be known
// ones. For the others the text decides the type: _Power="1" becomes a number, while a text that
// starts with # becomes a color.
static Material ReadFile(const DataFile& file) {
    Material material(Shading::Lit, file.Name());
    for (const pugi::xml_attribute attribute : file.Top().attributes())
        file.Try(attribute, [&] {
            const std::string name = attribute.name(), text = attribute.value();
            const Value value(text);
            if (name == "shading") material.SetShading(value.As<Shading>());
            else if (name == "texture") material.SetMainTexture(value.As<Texture>());
            else if (name == "offset") material.SetTextureOffset(value.As<Vector2>());
            else if (name == "scale") material.SetTextureScale(value.As<Vector2>());
            else if (name == "color") material.SetMainColor(value.As<Color>());
            else if (!name.starts_with('_'))
                throw BadValue("a material has no \"" + name + "\"; values of your own begin with _");
            else if (text.starts_with('#')) material.SetColor(name, value.As<Color>());
            else material.SetFloat(name, value.As<float>());
        });
    return material;
}

// Reads every material file once and drops the result, so that bad values come up even in
// materials that nothing has loaded. The table of known ones stays untouched.
static const ContentCheck::Part check([](const ContentCheck::Part::Report&) {
    for (const std::string& path : Resources::All("", ".xml")) {
        const DataFile file(Resources::Find(path, ".xml"), path);
        if (std::string_view(file.Top().name()) == "material") ReadFile(file);
    }
});

// Made with new and not deleted, so it can still be used while other statics are being destroyed.
static auto& known = *new std::map<std::string, Material, Resources::PathOrder>;
BEGINS_ANEW(known)

Material Material::Load(std::string_view path) {
    if (const auto found = known.find(path); found != known.end()) return found->second;

    Material material;
    if (const std::filesystem::path found = Resources::Find(path, ".xml"); !found.empty()) {
        const DataFile file(found, std::string(path));
        if (std::string_view(file.Top().name()) == "material") material = ReadFile(file);
    }
    // An empty handle is remembered too: a path without a material file is not searched for again
    // while its entry stays.
    return known[std::string(path)] = material;
}

Material::Material(::Shading shading, std::string name) : _look(std::make_shared<Look>()) {
    _look->shading = shading;
    _look->name = std::move(name);
}

Material Material::Copy() const {
    Material copy;
    // Copies the look itself with its named values, so later changes to one don't show on the
    // other. The copy of an empty handle is empty.
    if (_look) copy._look = std::make_shared<Look>(*_look);
    return copy;
}

const std::string& Material::Name() const {
    static const std::string none;
    return _look ? _look->name : none;
}

// Const covers only the handle, not the look behind it, which is why this can hand out a look that
// may be changed. Name, Has and Copy do without it and accept an empty handle.
Material::Look& Material::Own() const {
    if (!_look) throw BadValue("a material is used that isn't there");
    return *_look;
}
::Shading Material::Shading() const { return Own().shading; }
void Material::SetShading(::Shading shading) { Own().shading = shading; }
const Texture& Material::MainTexture() const { return Own().texture; }
void Material::SetMainTexture(const Texture& texture) { Own().texture = texture; }
Vector2 Material::TextureOffset() const { return Own().offset; }
void Material::SetTextureOffset(Vector2 offset) { Own().offset = offset; }
Vector2 Material::TextureScale() const { return Own().scale; }
void Material::SetTextureScale(Vector2 scale) { Own().scale = scale; }
Color Material::MainColor() const { return Own().color; }
void Material::SetMainColor(const Color& color) { Own().color = color; }

template <class T>
static T Named(const std::map<std::string, T, std::less<>>& values, std::string_view name, const T& otherwise) {
    // The maps compare with std::less<>, so a string_view is looked up without making a string
    // first.
    const auto found = values.find(name);
    return found == values.end() ? otherwise : found->second;
}
Color Material::GetColor(std::string_view name) const { return Named(Own().colors, name, Color::White); }
void Material::SetColor(std::string_view name, const Color& color) {
    Own().colors.insert_or_assign(std::string(name), color);
}
float Material::GetFloat(std::string_view name) const { return Named(Own().numbers, name, 0.f); }
void Material::SetFloat(std::string_view name, float value) {
    Own().numbers.insert_or_assign(std::string(name), value);
}
// Colors and numbers are kept apart, so one name can be in both. A value that was set counts even
// if it equals the default.
bool Material::Has(std::string_view name) const {
    return _look && (_look->colors.contains(name) || _look->numbers.contains(name));
}

void ReadText(std::string_view text, Material& value) {
    value = Material::Load(text);
    // An empty text may stand for no material; any other must lead to one.
    if (!value && !text.empty()) throw BadValue("there is no material \"" + std::string(text) + "\"");
}
std::string PrintText(const Material& value) { return value.Name(); }
