/*
 * Gathers the lamps and rooms of all maps and answers how bright it is at a place. Follow rebuilds
 * both lists and notes whether they differ from the former ones, so that light needs to be worked
 * out again only then or for what has moved. At adds up the lamps within reach and takes the sky's
 * share from the darkest room.
 */
#include "MapLight.h"

#include "Engine/Drawing/Model.h"

void MapLight::Follow() {
    const std::vector<Lamp> lamps = std::move(_lamps);
    const std::vector<Room> rooms = std::move(_rooms);
    _lamps.clear();
    _rooms.clear();
    for (const Model* model : Model::All()) {
        const ModelData* data = model->Data();
        if (!data || !data->isMap) continue;
        const std::vector<Pose>& poses = model->PartPoses();
        // A lamp goes out when its part is scaled to nothing.
        for (const ModelData::Lamp& lamp : data->lamps)
            if (!(poses[size_t(lamp.part)].scale == Vector3::Zero))
                _lamps.push_back({poses[size_t(lamp.part)].Point(lamp.place),
                    {lamp.light.r, lamp.light.g, lamp.light.b}, lamp.reach});
        for (const ModelData::Room& room : data->rooms) _rooms.push_back({poses.front(), &room});
    }
    _hasChanged = _lamps != lamps || _rooms != rooms;
}

Item::Light MapLight::At(const Vector3& place) const {
    constexpr float doorstep = 0.5f;  // meters in which the light changes at the rim of a room
    Ogre::Vector3 lamps = Ogre::Vector3::ZERO;
    Vector3 way;
    float sum = 0;
    for (const Lamp& lamp : _lamps) {
        const Vector3 toLamp = lamp.place - place;
        if (toLamp.SquaredLength() >= lamp.reach * lamp.reach) continue;
        // Falls off with the square: at half the reach, a quarter of the light is left.
        const float near = 1 - toLamp.Length() / lamp.reach;
        lamps += lamp.light * (near * near);
        // Each direction counts by the red of its lamp's light, so equal lamps on opposite sides
        // cancel out.
        way += toLamp.Normalized() * (near * near * lamp.light.x);
        sum += near * near * lamp.light.x;
    }
    float sky = 1;
    for (const auto& [map, room] : _rooms) {
        const Vector3 inside = map.PointFromOutside(place);
        const Vector3 fromLowest = inside - room->lowest;
        const Vector3 toHighest = room->highest - inside;
        // To the nearest of the six walls; negative outside.
        const float depth = std::min({fromLowest.x, fromLowest.y, fromLowest.z, toHighest.x, toHighest.y, toHighest.z});
        // The room's part in the mix is 0 at 0.25 meters outside the wall, half on it, and 1 at
        // 0.25 meters inside.
        sky = std::min(sky, Lerp(1.f, room->ambient, depth / doorstep + 0.5f));
    }
    if (sum > 0) way = way / sum;
    return {{lamps.x, lamps.y, lamps.z, sky}, {way.x, way.y, way.z, 0}};
}
