#pragma once
#include <Ogre.h>

#include "Engine/Drawing/Texture.h"
#include "Engine/Maths/Color.h"
#include "Engine/Maths/Pose.h"

// The drawing library, and how our values become its own. The world is left-handed here and there: cameras hand over
// whole matrices that lead from the world to the picture, so nothing is ever mirrored.
class Graphics {
public:
    static void Begin(int width, int height);  // in the window's context
    static bool HasBegun();
    static Ogre::RenderWindow& Window();
    static void FitWindow(int width, int height);  // which has another size now
    static Ogre::SceneManager& Scene();

    static Ogre::TexturePtr MakeTarget(const std::string& name, int width, int height, Ogre::PixelFormat format);
    // The library's copy of a texture, renewed when its picture has changed. White for none.
    static const Ogre::TexturePtr& Upload(const Texture& texture);
};

inline Ogre::Vector3 ToLibrary(const Vector3& v) { return {v.x, v.y, v.z}; }
inline Ogre::Vector4 ToLibrary(const Color& c) { return {c.r, c.g, c.b, c.a}; }
inline Ogre::Affine3 ToLibrary(const Pose& pose) {
    Ogre::Affine3 matrix;
    matrix.makeTransform(ToLibrary(pose.position), ToLibrary(pose.scale),
        {pose.rotation.w, pose.rotation.x, pose.rotation.y, pose.rotation.z});
    return matrix;
}
