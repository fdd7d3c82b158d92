#pragma once
#include "Engine/Drawing/PostEffects.h"
#include "Item.h"
#include "View.h"

// Takes the picture that was drawn so far and gives it back to be drawn again: with effects, or stretched to another size.
class PictureFinisher {
public:
    PictureFinisher();
    // From the lower left of what is drawn into now.
    Item& WithEffects(int width, int height, const View& view, const PostEffects::Shown& effects);
    Item& AsItIs(int width, int height);

private:
    void Take(int width, int height, bool forEffects);

    Ogre::TexturePtr _colors, _depth;
    std::unique_ptr<Ogre::VertexData> _corners;
    std::unique_ptr<Item> _item;
};
