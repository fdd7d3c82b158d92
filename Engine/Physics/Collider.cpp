/*
 * Builds the solids of the physics library that stand for each kind of collider, and answers where
 * they are. A collider that becomes active runs Build(), which hands its solids to Add(); this
 * owns them and enters them into the PhysicsWorld. Setters store their value and call Rebuild(),
 * which makes the solids anew. Boxes, balls and capsules are scaled while they are built, but
 * ContainsLocal() compares with the unscaled fields in the object's space.
 */
#include "Collider.h"

#include "Engine/Drawing/Model.h"
#include "Engine/Models/ModelData.h"
#include "World/PhysicsWorld.h"

static long made = 0;

Collider::Collider() : _number(++made) {}
Collider::~Collider() = default;

// A body that is switched off does not end the search; it goes on upwards to the next active one.
Ref<Rigidbody> Collider::Body() const {
    for (Ref<SceneObject> object = Object(); object; object = object->Parent())
        if (const Ref<Rigidbody> body = object->Get<Rigidbody>(); body && body->IsActive()) return body;
    return {};
}

void Collider::SetTrigger(bool trigger) {
    if (std::exchange(_trigger, trigger) != trigger) Rebuild();
}

void Collider::Add(std::unique_ptr<Solid> solid) {
    // Whoever finds the solid in the world reaches its collider through this, so it is set first.
    solid->collider = this;
    PhysicsWorld::Instance().Add(*solid);
    _solids.push_back(std::move(solid));
}

void Collider::OnActivated() { Build(); }
void Collider::OnDeactivated() {
    _solids.clear();
    PhysicsWorld::Instance().EndTouches(*this);
}
void Collider::Rebuild() {
    // OnActivated() builds from the fields as they are then, so nothing is lost.
    if (!IsActive()) return;
    _solids.clear();
    Build();
}

Bounds Collider::WorldBounds() const {
    PhysicsWorld::Instance().Follow();
    Bounds all{Object()->Position(), Object()->Position()};
    for (const auto& solid : _solids) {
        btVector3 lowest, highest;
        solid->shape->getAabb(solid->object.getWorldTransform(), lowest, highest);
        // The library widens the bounds of a non-convex shape by its margin, which is taken off
        // again: -1.04 with a margin of 0.04 becomes -1.
        const float margin = solid->shape->isConvex() ? 0 : solid->shape->getMargin();
        const Vector3 least = FromLibrary(lowest) + Vector3::One * margin;
        const Vector3 most = FromLibrary(highest) - Vector3::One * margin;
        // The object's position is the answer only without solids; the first solid replaces it,
        // since it may lie outside of them all.
        if (&solid == &_solids.front()) all = {least, most};
        all.Include(least);
        all.Include(most);
    }
    return all;
}

bool Collider::Contains(const Vector3& place) const { return ContainsLocal(Object()->ToLocal(place)); }

static Vector3 Absolute(const Vector3& v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

// ---------------------------------------------------------------- simple forms

void BoxCollider::SetCenter(const Vector3& center) {
    _center = center;
    Rebuild();
}
void BoxCollider::SetSize(const Vector3& size) {
    _size = Absolute(size);
    Rebuild();
}
void BoxCollider::Build() {
    const Vector3 scale = Object()->Scale();
    // The library takes half the sides, and none may be negative: size (1, 2, 1) at scale (2, -1,
    // 2) gives (1, 1, 1). The center keeps the sign, so it moves to the mirrored side.
    auto shape = std::make_unique<btBoxShape>(ToLibrary(Absolute(_size * scale) / 2));
    shape->setMargin(0.01f);
    Add(std::make_unique<Solid>(std::move(shape), Object(), Pose{_center * scale}));
}
bool BoxCollider::ContainsLocal(const Vector3& place) const { return Bounds::Around(_center, _size).Contains(place); }

void SphereCollider::SetCenter(const Vector3& center) {
    _center = center;
    Rebuild();
}
void SphereCollider::SetRadius(float radius) {
    // Written this way round, it refuses NaN as well.
    if (!(radius >= 0)) throw BadValue("a radius is at least 0");
    _radius = radius;
    Rebuild();
}
void SphereCollider::Build() {
    const Vector3 scale = Absolute(Object()->Scale());
    // A ball stays a ball under uneven scale, so the largest axis counts: radius 0.5 at scale (1,
    // 2, -3) becomes 1.5.
    auto shape = std::make_unique<btSphereShape>(_radius * std::max({scale.x, scale.y, scale.z}));
    Add(std::make_unique<Solid>(std::move(shape), Object(), Pose{_center * Object()->Scale()}));
}
bool SphereCollider::ContainsLocal(const Vector3& place) const {
    return (place - _center).SquaredLength() <= _radius * _radius;
}

void CapsuleCollider::SetCenter(const Vector3& center) {
    _center = center;
    Rebuild();
}
void CapsuleCollider::SetRadius(float radius) {
    if (!(radius > 0)) throw BadValue("the radius of a capsule is more than 0");
    _radius = radius;
    Rebuild();
}
void CapsuleCollider::SetHeight(float height) {
    if (!(height >= 0)) throw BadValue("the height of a capsule is at least 0");
    _height = height;
    Rebuild();
}
void CapsuleCollider::Build() {
    const Vector3 scale = Absolute(Object()->Scale());
    const float radius = _radius * std::max(scale.x, scale.z);
    // The library wants the length without the ends: height 2 and radius 0.5 leave 1. A capsule
    // lower than its two ends leaves 0 and becomes a ball.
    auto shape = std::make_unique<btCapsuleShape>(radius, std::max(0.f, _height * scale.y - 2 * radius));
    Add(std::make_unique<Solid>(std::move(shape), Object(), Pose{_center * Object()->Scale()}));
}
bool CapsuleCollider::ContainsLocal(const Vector3& place) const {
    // Half the line between the centers of both ends: height 2 and radius 0.5 give 0.5. A place
    // 0.9 above the center is then 0.4 from that line, and inside.
    const float straight = std::max(0.f, _height / 2 - _radius);
    const Vector3 way = place - _center;
    return Vector3{way.x, way.y - Clamp(way.y, -straight, straight), way.z}.SquaredLength() <= _radius * _radius;
}

// ---------------------------------------------------------------- models and maps

void ModelCollider::SetPath(const std::string& path) {
    if (!path.empty() && !ModelData::Find(path)) throw BadValue("there is no model \"" + path + "\"");
    _path = path;
    Rebuild();
}

// Columns of equal height become one box, as wide as they go: a map has some thousand cells.
static void AddLand(
    btCompoundShape& shape, std::vector<std::unique_ptr<btCollisionShape>>& pieces, const ModelData::Land& land) {
    constexpr float Depth = 4;  // below the lowest ground
    const auto heightAt = [&](int x, int z) { return land.heights[size_t(z) * size_t(land.width) + size_t(x)]; };
    std::vector<bool> taken(land.heights.size());
    const auto isFree = [&](int x, int z, float height) {
        return !taken[size_t(z) * size_t(land.width) + size_t(x)] && heightAt(x, z) == height;
    };
    for (int z = 0; z < land.depth; z++)
        for (int x = 0; x < land.width; x++) {
            const float height = heightAt(x, z);
            // NaN stands for no ground. It equals nothing, not even itself, so isFree() also keeps
            // other boxes from growing over it.
            if (!(height == height) || !isFree(x, z, height)) continue;
            // Grows to the right first, then by whole rows. A land of 3 by 2 cells, all equal but
            // the last, becomes boxes of 3 by 1, 2 by 1 and 1 by 1.
            int right = x + 1, far = z + 1;
            while (right < land.width && isFree(right, z, height)) right++;
            const auto rowIsFree = [&](int row) {
                for (int column = x; column < right; column++)
                    if (!isFree(column, row, height)) return false;
                return true;
            };
            while (far < land.depth && rowIsFree(far)) far++;
            for (int row = z; row < far; row++)
                for (int column = x; column < right; column++)
                    taken[size_t(row) * size_t(land.width) + size_t(column)] = true;

            // The box begins Depth below the corner and ends at the height: a height of 2 makes it
            // 6 high, from -4 to 2.
            const Vector3 size{float(right - x) * land.cell, height + Depth, float(far - z) * land.cell};
            const Vector3 corner = land.corner + Vector3{float(x) * land.cell, -Depth, float(z) * land.cell};
            // The compound keeps only a bare pointer to the box; `pieces` owns it and has to live
            // as long.
            auto& box = pieces.emplace_back(std::make_unique<btBoxShape>(ToLibrary(size / 2)));
            box->setMargin(0.01f);
            shape.addChildShape(btTransform{btQuaternion::getIdentity(), ToLibrary(corner + size / 2)}, box.get());
        }
}

void ModelCollider::Build() {
    const Ref<Model> model = Object()->Get<Model>();
    const ModelData* data = ModelData::Find(_path.empty() && model ? model->Path() : _path);
    if (!data) return;

    const Vector3 scale = Object()->Scale();
    // Each part is a form of its own, since it may move.
    for (size_t part = 0; part < std::max<size_t>(1, data->parts.size()); part++) {
        auto shape = std::make_unique<btCompoundShape>(true);
        std::vector<std::unique_ptr<btCollisionShape>> pieces;
        if (part == 0)
            for (const ModelData::Land& land : data->lands) AddLand(*shape, pieces, land);
        const Ref<SceneObject> joint = part == 0 || !model ? nullptr : model->JointOf(int(part));
        // The object of a joint already stands where its part is, so only parts without one gather
        // the rest poses above them. Part 3 below part 1 below part 0 gets rest 1 * rest 3.
        Pose rest;  // of the part, below whatever it follows
        if (!joint)
            for (int above = int(part); above > 0; above = data->parts[size_t(above)].parent)
                rest = data->parts[size_t(above)].rest * rest;
        for (const ModelData::Box& box : data->boxes) {
            if (box.part != int(part)) continue;
            const Vector3 size = Absolute(box.size * rest.scale * scale);
            auto& piece = pieces.emplace_back(std::make_unique<btBoxShape>(ToLibrary(size / 2)));
            piece->setMargin(0.005f);
            const Pose pose = rest * box.pose;
            shape->addChildShape(btTransform(ToLibrary(pose.rotation), ToLibrary(pose.position * scale)), piece.get());
        }
        if (pieces.empty()) continue;
        auto solid = std::make_unique<Solid>(std::move(shape), joint ? joint : Object());
        solid->pieces = std::move(pieces);
        // A picture that lies over the land reaches from its corner to the far end.
        if (part == 0 && !data->lands.empty())
            solid->coordinateAt = [&land = data->lands[0], scale](const Vector3& place, int) {
                const float x = (place.x / scale.x - land.corner.x) / (float(land.width) * land.cell);
                const float y = (place.z / scale.z - land.corner.z) / (float(land.depth) * land.cell);
                return Vector2{x, y};
            };
        Add(std::move(solid));
    }
}

bool ModelCollider::ContainsLocal(const Vector3&) const { return false; }
