/*
 * Tints a model as clear coloured glass and draws the edges of its larger boxes into a line, as
 * pairs of points.
 */
#include "BlockLight.h"

#include <algorithm>

#include "Engine/Models/ModelData.h"

void BlockLight::Show(Model& model, Line& edges, const Color& color) {
    constexpr float clear = 0.35f;
    model.tint = color.WithAlpha(clear);
    ShowEdges(model, edges, color);
}

void BlockLight::ShowEdges(const Model& model, Line& edges, const Color& color) {
    // Corners of a box, two for each edge.
    constexpr int ends[] = {0, 1, 1, 3, 3, 2, 2, 0, 4, 5, 5, 7, 7, 6, 6, 4, 0, 4, 1, 5, 2, 6, 3, 7};
    constexpr float large = 0.25f;  // of the largest
    edges.color = color;
    const ModelData* const form = model.Data();
    // Without data the line has its new color but keeps the points it had.
    if (!form) return;
    const auto volume = [](const ModelData::Box& box) { return box.size.x * box.size.y * box.size.z; };
    float most = 0;
    for (const ModelData::Box& box : form->boxes) most = std::max(most, volume(box));
    int count = 0;
    for (const ModelData::Box& box : form->boxes) {
        // With volumes of 8, 2 and 1 the limit is 2: the first two are drawn, the last is left
        // out.
        if (volume(box) < most * large) continue;
        const Pose place = model.PartPoses()[size_t(box.part)] * box.pose;
        edges.SetPointCount(count + int(std::size(ends)));
        for (const int corner : ends) {
            // Bits 1, 2 and 4 choose the side along x, y and z: corner 5 is (0.5, -0.5, 0.5).
            const Vector3 side{corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f};
            edges.SetPoint(count++, place.Point(side * box.size));
        }
    }
}
