#pragma once
#include "Engine/Drawing/PostEffects.h"
#include "Item.h"
#include "View.h"

// Gives a picture back to be drawn again: the one that was drawn so
// far with effects, or one of its own stretched to another size.
class PictureFinisher {
public:
    PictureFinisher();
    // From the lower left of what is drawn into now.
    Item& WithEffects(int width, int height, const View& view, const PostEffects::Shown& effects);
    Item& Stretched(const Ogre::TexturePtr& picture);

private:
    void Take(int width, int height);

    Ogre::TexturePtr _colors, _depth;
    std::unique_ptr<Ogre::VertexData> _corners;
    std::unique_ptr<Item> _item;
};
