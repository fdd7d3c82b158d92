/*
 * Keeps a Bullet body in step with a component and its object. Settings are stored in the
 * component and mark the body as outdated; Renew then builds shape, mass and flags afresh from
 * them. TakeOver carries the object's pose to the library, and HandBack carries the simulated one
 * back, both by way of the center of mass. Whatever reads or changes the motion first has the
 * world catch up through Ready, so it acts on the current body.
 */
#include "Rigidbody.h"

#include "Engine/Time/Time.h"
#include "Joint.h"
#include "World/PhysicsWorld.h"

// The body is made with the component and lives as long, so TheBody() has something to return even
// while the component is switched off.
Rigidbody::Rigidbody() : _body(std::make_unique<Body>(*this)) {}
Rigidbody::~Rigidbody() = default;

void Rigidbody::OnActivated() {
    // Colliders may have changed while it was off, so it is built anew.
    _body->outdated = true;
    PhysicsWorld::Instance().Add(*_body);
    Object()->Watch(*_body);
    PhysicsWorld::Instance().JoinAnew(*Object());
}
void Rigidbody::OnDeactivated() {
    Object()->Unwatch(*_body);
    PhysicsWorld::Instance().Remove(*_body);
    PhysicsWorld::Instance().JoinAnew(*Object());
}

// ---------------------------------------------------------------- the library's side

Rigidbody::Body::Body(Rigidbody& owner)
    : owner(owner), _body(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &_together)) {
    _body.setUserIndex(PhysicsWorld::IsBody);
    // Leads from the library's object back to this Body, not to the Rigidbody; whoever casts the
    // pointer must keep to that.
    _body.setUserPointer(this);
}
Rigidbody::Body::~Body() { Leave(); }

// Release has to take its constraint off the body, since the loop asks for the first one until
// none is left.
void Rigidbody::Body::Leave() {
    // Joints would go on pulling at a body that is gone.
    while (_body.getNumConstraintRefs())
        static_cast<Joint*>(_body.getConstraintRef(0)->getUserConstraintPtr())->Release();
    if (IsPresent()) PhysicsWorld::Instance().Library().removeRigidBody(&_body);
}

void Rigidbody::Body::Outdate() {
    // While the component is off the mark alone is kept; the world hears of the body when it is
    // activated.
    outdated = true;
    if (owner.IsActive()) PhysicsWorld::Instance().Moved(*this);
}

void Rigidbody::Body::PoseChanged() {
    // What swings below another body has its own place to hand back.
    if (PhysicsWorld::Instance().IsHandingBack() && !owner._kinematic) displaced = true;
    else PhysicsWorld::Instance().Moved(*this);
}

Pose Rigidbody::Body::PlaceOf(const Collider::Solid& solid) const {
    // Takes the body's own position and rotation out of the solid's. With the body at x 10, turned
    // half around the upright axis, a solid at x 12 is found at x -2. Scale is left out, so the
    // result is in meters.
    const Pose& pose = owner.Object()->WorldPose();
    const btTransform& place = solid.object.getWorldTransform();
    const Quaternion back = pose.rotation.Inverse();
    return {back * (FromLibrary(place.getOrigin()) - pose.position), back * FromLibrary(place.getRotation())};
}

// The solid forms of all colliders that belong to the body, seen from its object.
std::vector<Rigidbody::Body::Form> Rigidbody::Body::Forms() const {
    std::vector<Form> forms;
    for (const Ref<Collider>& collider : owner.Object()->GetAllBelow<Collider>(Switched::LeftOut)) {
        if (collider->IsTrigger()) continue;
        for (const auto& solid : collider->Solids()) {
            // Solids that belong to another body further down are left to it. Bullet can't
            // simulate concave shapes as moving by forces, so they count for kinematic bodies
            // alone.
            if (solid->body != &owner || (solid->shape->isConcave() && !owner._kinematic)) continue;
            solid->Place();
            // Remembered so that Check can tell later whether the solid has moved within the body.
            solid->inBody = PlaceOf(*solid);
            btVector3 lowest, highest;
            solid->shape->getAabb(btTransform::getIdentity(), lowest, highest);
            const btVector3 size = highest - lowest;
            // The volume of the box around the shape, a rough weight for finding the center of
            // mass.
            const float volume = size.x() * size.y() * size.z();
            forms.push_back({solid->inBody.position, solid->inBody.rotation, volume, solid->shape.get()});
        }
    }
    return forms;
}

void Rigidbody::Body::Check(const Collider::Solid& solid) {
    constexpr float Hair = 0.001f;
    if (outdated || solid.collider->IsTrigger()) return;
    const Pose now = PlaceOf(solid), &before = solid.inBody;
    const float shifted = Vector3::Distance(now.position, before.position);
    // Compares where the point (1, 1, 1) ends up: a turn of 1 degree about the upright axis shifts
    // it by about 0.025, well over the hair. Smaller differences are taken for rounding, or a body
    // that merely moves would be rebuilt again and again.
    const float turned = Vector3::Distance(now.rotation * Vector3::One, before.rotation * Vector3::One);
    if (shifted > Hair || turned > Hair) Outdate();
}

void Rigidbody::Body::Renew() {
    outdated = false;
    // Taken out while shape, mass and flags change, because the library sorts and prepares a body
    // by them when it is added.
    if (IsPresent()) PhysicsWorld::Instance().Library().removeRigidBody(&_body);

    const std::vector<Form> forms = Forms();
    center = owner._centerOfMass;
    // Zero means that no center was chosen. It is then the mean of the forms weighted by volume: 1
    // at x 0 and 3 at x 4 give x 3. Without forms it stays at the object.
    if (center == Vector3::Zero) {
        float volume = 0;
        for (const Form& form : forms) {
            center += form.position * form.volume;
            volume += form.volume;
        }
        center = volume > 0 ? center / volume : Vector3();
    }
    while (_together.getNumChildShapes()) _together.removeChildShapeByIndex(0);
    // Bullet takes a body's origin for its center of mass, so the forms are shifted by the center
    // the other way.
    for (const Form& form : forms)
        _together.addChildShape(btTransform(ToLibrary(form.rotation), ToLibrary(form.position - center)), form.shape);
    // A single form goes as it is: only such are kept from passing through walls when they are quick.
    const bool isSimple = forms.size() == 1 && forms[0].shape->isConvex() && forms[0].position == center &&
        forms[0].rotation == Quaternion();
    btCollisionShape* const shape = isSimple ? forms[0].shape : &_together;
    _body.setCollisionShape(shape);

    // A mass of 0 tells Bullet that forces don't move the body.
    const float mass = owner._kinematic ? 0 : owner._mass;
    btVector3 inertia(0, 0, 0);
    // There is no form to reckon from here, and with an inertia of zero no torque could turn the
    // body.
    if (mass > 0 && forms.empty()) inertia = btVector3(1, 1, 1) * (mass * 0.1f);  // as a ball of half a meter
    else if (mass > 0) shape->calculateLocalInertia(mass, inertia);
    _body.setMassProps(mass, inertia);
    _body.setFriction(owner._friction);
    _body.setRestitution(owner._bounce);
    _body.setDamping(0, 0.1f);  // what flies keeps its speed, what rolls comes to rest
    _body.setAngularFactor(owner._frozen ? 0 : 1);
    _body.setFlags(BT_ENABLE_GYROSCOPIC_FORCE_IMPLICIT_BODY | (owner._gravity ? 0 : BT_DISABLE_WORLD_GRAVITY));
    // Without this, a body that has just lost its gravity would keep what the world gave it
    // earlier.
    _body.setGravity({0, 0, 0});  // the world gives its own to those who want it
    _body.setCollisionFlags(
        owner._kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_DYNAMIC_OBJECT);
    // Forced, because the plain setter doesn't leave DISABLE_DEACTIVATION, and a body that was
    // once kinematic could then not fall asleep.
    _body.forceActivationState(owner._kinematic ? DISABLE_DEACTIVATION : ACTIVE_TAG);
    if (owner._kinematic) {
        _body.setLinearVelocity({0, 0, 0});
        _body.setAngularVelocity({0, 0, 0});
    }
    btVector3 lowest, highest;
    shape->getAabb(btTransform::getIdentity(), lowest, highest);
    const btVector3 size = highest - lowest;
    // Half the thinnest side: a plate 0.2 thick is swept once it moves more than 0.1 in a step,
    // with a ball of radius 0.08 that fits inside it.
    const float thinnest = std::min({size.x(), size.y(), size.z()}) / 2;
    _body.setCcdMotionThreshold(thinnest);
    _body.setCcdSweptSphereRadius(thinnest * 0.8f);
    // Before it is added, so that it enters the world at the object's place.
    TakeOver();
    PhysicsWorld::Instance().Library().addRigidBody(&_body, btBroadphaseProxy::AllFilter, btBroadphaseProxy::AllFilter);
}

void Rigidbody::Body::TakeOver() {
    const Pose& pose = owner.Object()->WorldPose();
    const btTransform place = ToLibrary(Pose{pose.position + pose.rotation * center, pose.rotation});
    _body.setWorldTransform(place);
    // The library keeps the inertia along the world's axes, so it depends on the rotation just
    // set.
    _body.updateInertiaTensor();
    // From the difference to the last step the library reckons how quick a kinematic body is.
    if (!std::exchange(pushes, false)) _body.setInterpolationWorldTransform(place);
    _body.activate();
    // Otherwise the broadphase would go on looking for it at its old place until the next step.
    if (IsPresent()) PhysicsWorld::Instance().Library().updateSingleAabb(&_body);
}

void Rigidbody::Body::HandBack() {
    displaced = false;
    const btTransform& place = _body.getWorldTransform();
    const Quaternion rotation = FromLibrary(place.getRotation()).Normalized();
    owner.Object()->SetRotation(rotation);
    // The reverse of TakeOver. With the center 1 above the object and the body upside down at
    // height 5, the object is at height 6.
    owner.Object()->SetPosition(FromLibrary(place.getOrigin()) - rotation * center);
    // Setting rotation and position above can come back through PoseChanged and leave the mark,
    // though nobody else has displaced the body.
    displaced = false;
    owner.Object()->WorldPose();  // read, so that the next change is told again
}

// ---------------------------------------------------------------- settings

void Rigidbody::SetKinematic(bool kinematic) {
    _kinematic = kinematic;
    _body->Outdate();
}
void Rigidbody::SetGravity(bool gravity) {
    _gravity = gravity;
    _body->Outdate();
}
void Rigidbody::SetMass(float kilograms) {
    // Written this way round so that it also refuses a NaN.
    if (!(kilograms > 0)) throw BadValue("a mass is more than 0; what should not move is kinematic");
    _mass = kilograms;
    _body->Outdate();
}
void Rigidbody::SetCenterOfMass(const Vector3& local) {
    // Zero goes back to the center reckoned from the forms.
    _centerOfMass = local;
    _body->Outdate();
}
void Rigidbody::SetFrozenRotation(bool frozen) {
    _frozen = frozen;
    _body->Outdate();
}
void Rigidbody::SetFriction(float friction) {
    _friction = friction;
    _body->Outdate();
}
void Rigidbody::SetBounce(float bounce) {
    _bounce = bounce;
    _body->Outdate();
}
// Nothing in Renew depends on this, so the body needn't be rebuilt.
void Rigidbody::SetPassesThrough(bool passes) { _passes = passes; }

// ---------------------------------------------------------------- motion

// The library's body, with all that changed since; none while there is nothing to move.
static btRigidBody* Ready(const Rigidbody& body) {
    // Changes still waiting are carried out first, or a speed set right after a new collider or
    // mass would meet the old body.
    PhysicsWorld::Instance().Follow();
    return body.TheBody().Library();
}

Vector3 Rigidbody::Velocity() const {
    const btRigidBody* body = Ready(*this);
    return body ? FromLibrary(body->getLinearVelocity()) : Vector3();
}
void Rigidbody::SetVelocity(const Vector3& velocity) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    // A sleeping body would not move, whatever speed it is given.
    body->activate();
    body->setLinearVelocity(ToLibrary(velocity));
}
Vector3 Rigidbody::AngularVelocity() const {
    const btRigidBody* body = Ready(*this);
    return body ? FromLibrary(body->getAngularVelocity()) * Degrees : Vector3();
}
void Rigidbody::SetAngularVelocity(const Vector3& degrees) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    body->setAngularVelocity(ToLibrary(degrees / Degrees));
}

// As an impulse: what acts for one physics step.
static Vector3 Impulse(const Vector3& force, ForceMode mode, float mass) {
    // With 10, a mass of 5 and a step of 0.02 seconds: a force gives 0.2, an impulse 10 and a
    // change of velocity 50. A lasting force must therefore be added anew in each step.
    return mode == ForceMode::Force ? force * Time::PhysicsStep : mode == ForceMode::Impulse ? force : force * mass;
}

void Rigidbody::AddForce(const Vector3& force, ForceMode mode) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    body->applyCentralImpulse(ToLibrary(Impulse(force, mode, _mass)));
}
void Rigidbody::AddRelativeForce(const Vector3& force, ForceMode mode) {
    AddForce(Object()->DirectionToWorld(force), mode);
}

void Rigidbody::AddForceAt(const Vector3& force, const Vector3& place, ForceMode mode) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    // The library wants the arm from the center of mass, along the world's axes; the longer it is
    // across the push, the more the body spins.
    body->applyImpulse(ToLibrary(Impulse(force, mode, _mass)), ToLibrary(place) - body->getCenterOfMassPosition());
}

void Rigidbody::AddTorque(const Vector3& torque, ForceMode mode) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    body->applyTorqueImpulse(ToLibrary(Impulse(torque, mode, _mass)));
}

void Rigidbody::AddExplosionForce(float force, const Vector3& place, float radius, float upward, ForceMode mode) {
    Ready(*this);  // its center may be outdated
    const Vector3 middle = Object()->Position() + Object()->Rotation() * _body->center, away = middle - place;
    if (radius > 0 && away.Length() > radius) return;
    // Falls off evenly: 4 meters away with a radius of 10 leaves 0.6. A radius of 0 or less means
    // full force at any distance.
    const float share = radius > 0 ? 1 - away.Length() / radius : 1;
    // The lowered place gives the direction alone; distance and share are measured from the real
    // one. If both points coincide there is no direction, and it goes straight up.
    const Vector3 way = (middle - (place - Vector3::Up * upward)).Normalized();
    AddForceAt((way == Vector3::Zero ? Vector3::Up : way) * (force * share), middle, mode);
}

void Rigidbody::MovePosition(const Vector3& position) {
    // Set before the object moves, because TakeOver uses the mark up once: it then keeps the old
    // place for the library to reckon a speed from. A body that isn't kinematic is simply put
    // there.
    _body->pushes = _kinematic;
    Object()->SetPosition(position);
}
void Rigidbody::MoveRotation(const Quaternion& rotation) {
    _body->pushes = _kinematic;
    Object()->SetRotation(rotation);
}
