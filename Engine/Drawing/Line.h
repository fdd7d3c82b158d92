#pragma once
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"

// A line through places in the world, equally wide from wherever one looks.
class Line : public Component {
public:
    float width = 0.05f;  // meters
    Color color;
    bool glows = true;   // else it is lit like smoke
    bool pairs = false;  // each two points are a piece of their own

    int PointCount() const { return int(_points.size()); }
    void SetPointCount(int count);
    Vector3 Point(int index) const { return _points.at(size_t(index)); }
    void SetPoint(int index, const Vector3& place) { _points.at(size_t(index)) = place; }

private:
    std::vector<Vector3> _points;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(Line, (Component), (width, color, glows, pairs, PointCount, SetPointCount, Point, SetPoint), (_points))
};
