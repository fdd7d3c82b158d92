#include "Rigidbody.h"

#include "Engine/Time/Time.h"
#include "World/PhysicsWorld.h"

Rigidbody::Rigidbody() : _body(std::make_unique<Body>(*this)) {}
Rigidbody::~Rigidbody() = default;

void Rigidbody::OnActivated() {
    _body->outdated = true;
    PhysicsWorld::Instance().Add(*_body);
    Object()->Watch(*_body);
    // Colliders that came before this body still think that they stand alone.
    for (const Ref<Collider>& collider : Object()->GetAllBelow<Collider>())
        for (const auto& solid : collider->Solids()) {
            PhysicsWorld::Instance().Remove(*solid);
            PhysicsWorld::Instance().Add(*solid);
        }
}
void Rigidbody::OnDeactivated() {
    Object()->Unwatch(*_body);
    _body->Leave();
    PhysicsWorld::Instance().Remove(*_body);
}

// ---------------------------------------------------------------- the library's side

Rigidbody::Body::~Body() { Leave(); }

void Rigidbody::Body::Leave() {
    if (!body) return;
    PhysicsWorld::Instance().Library().removeRigidBody(body.get());
    body.reset();
}

void Rigidbody::Body::PoseChanged() {
    if (!_writing) PhysicsWorld::Instance().Moved(*this);
}

void Rigidbody::Body::Renew() {
    outdated = false;
    const btVector3 velocity = body ? body->getLinearVelocity() : btVector3(0, 0, 0), turning = body ? body->getAngularVelocity() : btVector3(0, 0, 0);
    Leave();
    while (shape.getNumChildShapes()) shape.removeChildShapeByIndex(0);

    const Pose& pose = owner.Object()->WorldPose();
    std::vector<std::pair<Pose, btCollisionShape*>> forms;
    for (const Ref<Collider>& collider : owner.Object()->GetAllBelow<Collider>(Switched::LeftOut)) {
        if (collider->IsTrigger() || !collider->IsActive() || collider->Body() != &owner) continue;
        for (const auto& solid : collider->Solids()) {
            solid->Place();
            const btTransform& place = solid->object.getWorldTransform();
            forms.push_back({{pose.rotation.Inverse() * (FromLibrary(place.getOrigin()) - pose.position), pose.rotation.Inverse() * FromLibrary(place.getRotation())},
                solid->shape.get()});
        }
    }
    if (forms.empty()) return;

    center = owner._centerOfMass;
    if (center == Vector3::Zero)
        for (const auto& [place, form] : forms) center += place.position / float(forms.size());
    for (const auto& [place, form] : forms) shape.addChildShape(btTransform(ToLibrary(place.rotation), ToLibrary(place.position - center)), form);

    btVector3 inertia(0, 0, 0);
    const float mass = owner._kinematic ? 0 : owner._mass;
    if (mass > 0) shape.calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &shape, inertia);
    info.m_friction = owner._friction;
    info.m_restitution = owner._bounce;
    info.m_linearDamping = 0.02f;
    info.m_angularDamping = 0.1f;
    body = std::make_unique<btRigidBody>(info);
    body->setUserIndex(PhysicsWorld::IsBody);
    body->setUserPointer(this);
    if (owner._kinematic) {
        body->setCollisionFlags(body->getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
        body->setActivationState(DISABLE_DEACTIVATION);
    }
    if (owner._frozen) body->setAngularFactor(0);
    if (!owner._gravity) body->setFlags(body->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    btVector3 lowest, highest;
    shape.getAabb(btTransform::getIdentity(), lowest, highest);
    const float thinnest = std::min({highest.x() - lowest.x(), highest.y() - lowest.y(), highest.z() - lowest.z()}) / 2;
    body->setCcdMotionThreshold(thinnest);  // what is quicker than it is thick would else pass through walls
    body->setCcdSweptSphereRadius(thinnest * 0.8f);
    TakeOver();
    PhysicsWorld::Instance().Library().addRigidBody(body.get(), btBroadphaseProxy::AllFilter, btBroadphaseProxy::AllFilter);
    body->setLinearVelocity(velocity);
    body->setAngularVelocity(turning);
}

void Rigidbody::Body::TakeOver() {
    if (!body) return;
    const Pose& pose = owner.Object()->WorldPose();
    const btTransform place = ToLibrary(Pose{pose.position + pose.rotation * center, pose.rotation});
    body->setWorldTransform(place);
    body->setInterpolationWorldTransform(place);
    body->activate();
    if (body->getBroadphaseHandle()) PhysicsWorld::Instance().Library().updateSingleAabb(body.get());
}

void Rigidbody::Body::HandBack() {
    const btTransform& place = body->getWorldTransform();
    const Quaternion rotation = FromLibrary(place.getRotation()).Normalized();
    _writing = true;
    owner.Object()->SetRotation(rotation);
    owner.Object()->SetPosition(FromLibrary(place.getOrigin()) - rotation * center);
    _writing = false;
}

// ---------------------------------------------------------------- settings

static void Renew(Rigidbody& body) {
    body.TheBody().outdated = true;
    if (body.IsActive()) PhysicsWorld::Instance().Moved(body.TheBody());
}
void Rigidbody::SetKinematic(bool kinematic) {
    _kinematic = kinematic;
    Renew(*this);
}
void Rigidbody::SetGravity(bool gravity) {
    _gravity = gravity;
    Renew(*this);
}
void Rigidbody::SetMass(float kilograms) {
    if (!(kilograms > 0)) throw BadValue("a mass is more than 0; what should not move is kinematic");
    _mass = kilograms;
    Renew(*this);
}
void Rigidbody::SetCenterOfMass(const Vector3& local) {
    _centerOfMass = local;
    Renew(*this);
}
void Rigidbody::SetFrozenRotation(bool frozen) {
    _frozen = frozen;
    Renew(*this);
}
void Rigidbody::SetFriction(float friction) {
    _friction = friction;
    Renew(*this);
}
void Rigidbody::SetBounce(float bounce) {
    _bounce = bounce;
    Renew(*this);
}

// ---------------------------------------------------------------- motion

// The library's body, with all that changed since; none while there is nothing to move.
static btRigidBody* Ready(const Rigidbody& body) {
    PhysicsWorld::Instance().Follow();
    return body.TheBody().body.get();
}

Vector3 Rigidbody::Velocity() const {
    const btRigidBody* body = Ready(*this);
    return body ? FromLibrary(body->getLinearVelocity()) : Vector3();
}
void Rigidbody::SetVelocity(const Vector3& velocity) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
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

void Rigidbody::AddForce(const Vector3& force, ForceMode mode) { AddForceAt(force, Object()->ToWorld(_body->center), mode); }
void Rigidbody::AddRelativeForce(const Vector3& force, ForceMode mode) { AddForce(Object()->DirectionToWorld(force), mode); }

// As an impulse: what acts for one physics step.
static Vector3 Impulse(const Vector3& force, ForceMode mode, float mass) {
    return mode == ForceMode::Force ? force * Time::PhysicsStep : mode == ForceMode::Impulse ? force : force * mass;
}

void Rigidbody::AddForceAt(const Vector3& force, const Vector3& place, ForceMode mode) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    body->applyImpulse(ToLibrary(Impulse(force, mode, _mass)), ToLibrary(place) - body->getCenterOfMassPosition());
}

void Rigidbody::AddTorque(const Vector3& torque, ForceMode mode) {
    btRigidBody* body = Ready(*this);
    if (!body || _kinematic) return;
    body->activate();
    body->applyTorqueImpulse(ToLibrary(Impulse(torque, mode, _mass)));
}

void Rigidbody::AddExplosionForce(float force, const Vector3& place, float radius, float upward, ForceMode mode) {
    const Vector3 middle = Object()->ToWorld(_body->center), away = middle - place;
    if (radius > 0 && away.Length() > radius) return;
    const float share = radius > 0 ? 1 - away.Length() / radius : 1;
    const Vector3 way = (middle - (place - Vector3::Up * upward)).Normalized();
    AddForceAt((way == Vector3::Zero ? Vector3::Up : way) * (force * share), middle, mode);
}

void Rigidbody::MovePosition(const Vector3& position) {
    if (_kinematic) Object()->SetPosition(position);
    else SetVelocity((position - Object()->Position()) / Time::PhysicsStep);
}
void Rigidbody::MoveRotation(const Quaternion& rotation) { Object()->SetRotation(rotation); }
