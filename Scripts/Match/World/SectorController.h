#pragma once
#include "Engine/Engine.h"

class SectorObject;

// Switches off what is far from the player, or from whom he watches,
// and on what is near. A large map is laid out in squares for that.
class SectorController : public Component {
public:
    static inline Ref<SectorController> instance;

    void AddObjectSector(const Ref<SectorObject>& object) { _objects.push_back(object); }

private:
    struct Square {
        int column, row;
    };
    std::vector<Ref<SectorObject>> _objects;
    size_t _next = 0;  // that is looked at
    Vector2 _mapSize;
    float _sectorLength = 30;  // meters

    void OnCreated() override;
    void OnFrame() override;
    Square GetSector(const Vector3& place) const;
    bool IsVisible(const SectorObject& object, const Vector3& eye) const;

    DESCRIBE(SectorController, (Component), ())
};
