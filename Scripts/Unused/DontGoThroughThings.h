#pragma once
#include "Engine/Engine.h"

// Something that is moved by code or by a clip: whatever it would pass
// between two steps stops it, as it stops bodies that fly, and is told.
class DontGoThroughThings : public Component {
public:
    ActionList onHit;

private:
    LayerMask layerMask = Physics::Usual;
    std::string messageOnHit;  // an operation of what is hit; none when it is empty
    bool isPointSent = false;  // with the place as its argument
    bool destroyAfterHit = false;

    static constexpr float Youth = 0.3f;  // seconds in which no hit destroys it
    Vector3 _previous;
    double _since = 0;

    void OnActivated() override {
        _previous = Object()->Position();
        _since = Time::Now();
    }
    void OnPhysicsStep() override {
        const Vector3 way = Object()->Position() - std::exchange(_previous, Object()->Position());
        const Vector3 size = Object()->Get<Collider>()->WorldBounds().Size();
        const float thinnest = std::min({size.x, size.y, size.z}) / 2;
        if (way.Length() <= thinnest) return;
        const Vector3 from = Object()->Position() - way;
        const std::optional<Hit> hit = Physics::Ray(from, way.Normalized(), way.Length(), layerMask);
        if (!hit || hit->object == Object() || hit->collider->IsTrigger()) return;
        constexpr float skinWidth = 0.1f;  // of the thinnest side: so deep it may sink in
        Object()->SetPosition(_previous = hit->point - way.Normalized() * (thinnest * (1 - skinWidth)));
        Tell(*hit);
    }
    void Tell(const Hit& hit) {
        const std::vector<Value> arguments = isPointSent ? std::vector<Value>{hit.point} : std::vector<Value>();
        if (!messageOnHit.empty()) hit.object->Call(messageOnHit, arguments, Receiver::Optional);
        onHit();
        if (destroyAfterHit && Time::Now() - _since > Youth) Object()->Destroy();
    }

    DESCRIBE(DontGoThroughThings, (Component), (onHit), (layerMask, messageOnHit, isPointSent, destroyAfterHit))
};
