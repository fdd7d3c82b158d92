#pragma once
#include <functional>
#include <map>

#include "Engine/Models/ModelData.h"
#include "Graphics.h"

// The programs that paint, made from one source with switches, and the values that all of them share.
class Shaders {
public:
    // How a material is drawn. Each combination is made once.
    enum Switch : unsigned {
        Bones = 1,          // moves with parts
        Shadows = 2,        // looks into the shadow map
        Cut = 4,            // leaves out clear texels
        Clear = 8,          // can be seen through
        Lamps = 16,         // is lit by lamps that can change, texel by texel
        Sky = 32,           // colors alone, behind everything
        Canvas = 64,        // flat on the screen
        Loose = 128,        // effects: faces made anew each frame
        Additive = 256,     // added to what is there
        Pictured = 512,     // wears a picture in place of the tiles
        Unlit = 1024,       // in its own colors
        Finish = 2048,      // a picture that was drawn before, with effects
        Shining = 4096,     // waves of light run over it
        Fading = 8192,      // mixed with what is behind, as Item::Fade says
        Stretched = 16384,  // a picture that was drawn before, as it is
        OneBody = 32768,    // what can be seen through doesn't show its own inside
        Edge = 65536,       // the light along the edges of a figure that stands out
    };
    static Ogre::MaterialPtr Material(
        unsigned switches, const Ogre::TexturePtr& texture = {}, const Ogre::TexturePtr& depth = {});
    // Before a texture goes.
    static void Forget(const Ogre::TexturePtr& texture);
    // All in which models are commonly drawn.
    static std::vector<unsigned> OfModels();

    static constexpr const char* DepthScheme = "depth";
    static constexpr int MostParts = ModelData::MostParts, MostLamps = 4;

    // Sets a value in every program that has one of that name, also in those that are made later.
    template <class T>
    static void Share(const std::string& name, const T& value) {
        SetInAll(name, [name, value](Ogre::GpuProgramParameters& to) { to.setNamedConstant(name, value); });
    }
    static void ShareList(const std::string& name, const std::vector<Ogre::Vector4>& values);
    static void SetShadowMap(const Ogre::TexturePtr& map);

private:
    using Setter = std::function<void(Ogre::GpuProgramParameters&)>;
    static void SetInAll(const std::string& name, Setter setter);
    static std::map<std::string, Setter>& Shared();
    static std::vector<Ogre::GpuProgramParametersSharedPtr>& All();
    static void AddPrograms(Ogre::Pass& pass, unsigned switches, bool depthOnly);
};
