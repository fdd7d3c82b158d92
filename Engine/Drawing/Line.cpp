/*
 * Turns active lines into strips of faces, one for each piece between two points, whenever loose
 * faces are asked for. Glowing lines go to the added faces, others to the clear ones, lit by the
 * sky and half the sun.
 */
#include "Line.h"

#include "LooseFaces.h"

static std::vector<Line*> active;
void Line::OnActivated() { active.push_back(this); }
void Line::OnDeactivated() { std::erase(active, this); }

void Line::SetPointCount(int count) {
    if (count < 0) throw BadValue("a line has at least 0 points");
    _points.resize(size_t(count));
}

static const LooseFaces::Source lines([](const Viewer& viewer, LooseFaces& to) {
    const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
    const Color around = viewer.sky + viewer.sun * 0.5f;
    for (const Line* line : active) {
        if (!viewer.layers.Has(line->Object()->Layer())) continue;
        const Color& color = line->color;
        std::vector<LooseVertex>& corners = line->glows ? to.added : to.clear;
        // Light is stored halved, since 128 stands for 1: a light of 1 gives 0.5 * 255 + 0.5 =
        // 128.
        LooseVertex vertex{{}, {}, {byte(color.r), byte(color.g), byte(color.b), byte(color.a)},
            {byte(around.r / 2), byte(around.g / 2), byte(around.b / 2)}, uint8_t(line->glows ? 255 : 0)};
        // Four points make three pieces, or with pairs two: 0 to 1 and 2 to 3.
        for (int i = 1; i < line->PointCount(); i += line->pairs ? 2 : 1) {
            const Vector3 from = line->Point(i - 1), end = line->Point(i);
            // Square to both the piece and the view, so the strip turns its flat side to the eye.
            const Vector3 aside = Vector3::Cross(end - from, viewer.eye - from).Normalized() * (line->width / 2);
            for (const Vector3& corner : {from - aside, from + aside, end + aside, end - aside}) {
                vertex.place = corner;
                corners.push_back(vertex);
            }
        }
    }
});
