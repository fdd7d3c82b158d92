/*
 * Switches the registered objects on or off by how many squares of the map lie between them and
 * the followed player. OnCreated publishes the instance, by which objects add themselves, and
 * fixes the length of a square. OnFrame then goes around the list, a share in each frame, and does
 * what IsVisible says.
 */
#include "SectorController.h"

#include "Maps.h"
#include "PlayerEyes.h"
#include "RunningMatch.h"
#include "SectorObject.h"

// The squares fill the map's width and a little more.
void SectorController::OnCreated() {
    constexpr float margin = 50;
    instance = this;
    _mapSize = Maps::SizeHere() + Vector2{margin, margin};
    // A width of 1000 meters and a length of 30 give 33 squares of about 30.3 meters. A map
    // narrower than one square still gets one.
    _sectorLength = _mapSize.x / std::max(1.f, std::floor(_mapSize.x / _sectorLength));
}

SectorController::Square SectorController::GetSector(const Vector3& place) const {
    const float x = place.x + _mapSize.x / 2, z = place.z + _mapSize.y / 2;
    return {int(std::floor(x / _sectorLength)), int(std::floor(z / _sectorLength))};
}
bool SectorController::IsVisible(const SectorObject& object, const Vector3& eye) const {
    const Vector3 place = object.Object()->Position();
    const Square mine = GetSector(eye), its = GetSector(place);
    // The larger of both differences counts, so a diagonal neighbor is one square away, too.
    const int away = std::max(std::abs(mine.column - its.column), std::abs(mine.row - its.row));
    const bool comesDown = RunningMatch::Now && RunningMatch::Now->IsArriving();
    // This comes before the test of height, which somebody far above the ground would fail.
    if (object.isUpdateable && comesDown && away <= 2 * object.distanceVision) return true;
    return away <= object.distanceVision &&
        std::abs(eye.y - place.y) < _sectorLength * float(object.distanceVision) * 2;
}

// Each is looked at about four times a second.
void SectorController::OnFrame() {
    constexpr float pause = 0.25f;
    if (!PlayerEyes::followed) return;
    // Destroyed objects must go first, as the loop below follows each reference without asking.
    std::erase_if(_objects, [](const Ref<SectorObject>& object) { return !object; });
    const Vector3 eye = PlayerEyes::followed->Position();
    // With 90 objects and a frame of 0.02 seconds that is 7.2, so 8 are looked at. An empty list
    // gives 0, and the remainder below is never taken of nothing.
    const auto share = size_t(std::ceil(float(_objects.size()) * std::min(1.f, Time::Delta() / pause)));
    for (size_t i = 0; i < share; i++) {
        const SectorObject& object = *_objects[_next++ % _objects.size()];
        object.Object()->SetActive(IsVisible(object, eye));
    }
}
