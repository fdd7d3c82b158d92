#pragma once
#include "Art.h"
#include "Engine/Models/ModelData.h"
#include "Merging.h"

// Puts faces into a model's data, chunk by chunk.
class Packer {
public:
    Packer(const Art& art, const Layout& layout, ModelData& data) : _art(art), _layout(layout), _data(data) {}

    // Faces for one distance of the eye.
    struct Level {
        std::vector<DrawnFace> faces;
        float from = 0, to = std::numeric_limits<float>::infinity();
        bool castsShadow = true;  // one of them does
    };
    // How all faces of one kind are drawn.
    struct Look {
        bool castsShadow = true;
        float fog = 1, alpha = 1;
    };
    void Add(const std::vector<Level>& levels, const Look& look);
    // Parts, points, lamps and what one can't walk through.
    void AddLayout();

private:
    void AddBatch(std::vector<const DrawnFace*> faces, ModelData::Batch batch);
    int FirstJoint(int part) const;
    Pose FromPart(int part, const Pose& pose) const;

    const Art& _art;
    const Layout& _layout;
    ModelData& _data;
};
