/*
 * Draws a grid of five by five cells over the land around the held element, as long as that is in
 * the one state that allows it. After each update the middle of its cell is compared with the last
 * one shown, and Show asks for the land again when the two differ.
 */
#include "CellsBelow.h"

#include "BuildElementsController.h"
#include "BuildGrid.h"
#include "Engine/Drawing/Line.h"

void CellsBelow::OnAfterUpdates() {
    const Ref<BuildElement> held = BuildElementsController::instance->Current();
    const bool isOverLand = held && held->state == BuildElement::State::TranslateOnObjectGreen;
    Object()->Get<Line>()->SetEnabled(isOverLand);
    // Forgetting the middle makes Show run at the next hold, even over the same cell.
    if (!isOverLand) return _middle.reset();
    // Borders belong to two cells: the middle of a wall lies in one of them, whichever.
    const auto middleOf = [](float place) { return (std::floor(place / BuildGrid::Cell) + 0.5f) * BuildGrid::Cell; };
    const Vector3 place = held->Placed().pose.position, middle{middleOf(place.x), 0, middleOf(place.z)};
    if (_middle != middle) Show(middle);
    _middle = middle;
}

void CellsBelow::Show(const Vector3& middle) {
    constexpr int cells = 5;
    constexpr float above = 0.06f;  // the land
    const Ref<Line> lines = Object()->Get<Line>();
    const auto corner = [&](int x, int z) {
        const Vector3 place = middle + Vector3{float(x) - cells / 2.f, 0, float(z) - cells / 2.f} * BuildGrid::Cell;
        return Vector3{place.x, ElementPlace::LandAt(place) + above, place.z};
    };
    // Six lines each way, in five pieces each, make 60 pieces with 120 ends; cut at the corners,
    // they follow the land.
    std::vector<Vector3> ends;
    for (int across = 0; across <= cells; across++)
        for (int along = 0; along < cells; along++) {
            ends.insert(ends.end(), {corner(across, along), corner(across, along + 1)});
            ends.insert(ends.end(), {corner(along, across), corner(along + 1, across)});
        }
    lines->SetPointCount(int(ends.size()));
    for (size_t i = 0; i < ends.size(); i++) lines->SetPoint(int(i), ends[i]);
}
