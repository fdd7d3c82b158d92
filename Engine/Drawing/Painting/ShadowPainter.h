#pragma once
#include <optional>

#include "ModelPainter.h"

// Keeps the map of what the sun sees. What stands still is drawn once for each place of the map; each frame a copy of
// it takes up what moves. When the eye or the sun has gone on, the next map of what stands still is drawn over several
// frames, so that none of them takes long.
class ShadowPainter {
public:
    ShadowPainter();
    // Call before the view is drawn.
    void Paint(ModelPainter& models, const View& view, const ModelData::Surroundings& light);
    // Draws these into the map besides.
    void Add(std::vector<Item*> items) { Draw(_whole, *_reach, std::move(items)); }
    // Nothing throws a shadow.
    void Clear();
    // What the map covers; none while nothing throws a shadow.
    const View* Reach() const { return _reach ? &*_reach : nullptr; }

private:
    struct Rectangle {  // texels
        int left, bottom, right, top;
        long Area() const { return long(std::max(0, right - left)) * std::max(0, top - bottom); }
        void AddTo(std::vector<Rectangle>& all) const;
    };

    void MakeMaps(int size);
    Rectangle Covered(const View& sun, const Bounds& space) const;
    void Draw(const Ogre::TexturePtr& map, const View& sun, std::vector<Item*> items);
    void CopyStill(const std::vector<Rectangle>& places);
    void Begin(const Vector3& middle, const ModelData::Surroundings& light, int shares);
    void DrawShare(ModelPainter& models);

    int _size = 0;  // texels
    Ogre::TexturePtr _still, _next, _whole;
    std::optional<View> _reach, _nextReach;
    int _shares = 1, _done = 0;  // of the next map
    Ogre::Camera* _camera;
    ItemQueue* _queue;
    Vector3 _middle, _toSun;          // of the newest map
    Vector3 _eye;                     // in the last frame
    int _world = -1, _left = -1;      // versions of what is in it
    std::vector<Rectangle> _touched;  // by what moved in the last frame
};
