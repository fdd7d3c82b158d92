/*
 * Turns the parts of a figure into jointed bodies when it falls, and back again when it rises.
 * Fall reads a plan of limbs and has Add give each part its boxes, body and joint, then hands out
 * the first speeds. Each physics step brakes and calms the bodies until Freeze takes bodies,
 * joints and boxes away. The list of fallen parts outlives that, so the figure stays limp where it
 * lies until Rise puts back the poses and layers noted there.
 */
#include "Ragdoll.h"

#include <cmath>

#include "Collider.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Content/Records.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Numbers.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Time/Time.h"
#include "Joint.h"
#include "Physics.h"
#include "Rigidbody.h"

// Looks at the top itself first, then depth first through the children; among equal names the
// first one met wins.
static Ref<SceneObject> Find(const Ref<SceneObject>& top, const std::string& name) {
    if (top->Name() == name) return top;
    for (int i = 0; i < top->ChildCount(); i++)
        if (const Ref<SceneObject> found = Find(top->Child(i), name)) return found;
    return {};
}

// The smallest box around all solid ones of a part.
static std::optional<Bounds> FormOf(const ModelData& model, const std::string& part) {
    std::optional<Bounds> form;
    for (const ModelData::Box& box : model.boxes) {
        if (model.parts[size_t(box.part)].name != part) continue;
        for (int corner = 0; corner < 8; corner++) {
            // The three bits of the number choose the side on each axis: corner 5 is binary 101
            // and gives (0.5, -0.5, 0.5). All eight are needed because a box may be turned within
            // its part.
            const Vector3 side{corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f};
            const Vector3 place = box.pose.position + box.pose.rotation * (box.size * side);
            // The first corner starts the bounds; starting from an empty box at zero would draw
            // the part's origin in.
            if (form) form->Include(place);
            else form = Bounds{place, place};
        }
    }
    return form;
}

void Ragdoll::Add(const Limb& limb) {
    constexpr float density = 400;                // kilograms in a cubic meter
    constexpr float lightest = 2, heaviest = 14;  // kilograms: a joint between very different ones would tremble
    static const int loose = Layers::Find("Loose");
    const Ref<SceneObject> part = Find(Object(), limb.part);
    const Ref<Model> model = Object()->GetBelow<Model>();
    if (!part || !model || !model->Data()) return;
    float volume = 0;
    for (const std::string& name : limb.forms.empty() ? std::vector{limb.part} : limb.forms) {
        // The search begins at the limb's part, so boxes come from that part or from below it. A
        // name that has none is skipped, and the limb still gets a body.
        const Ref<SceneObject> place = Find(part, name);
        const std::optional<Bounds> bounds = place ? FormOf(*model->Data(), name) : std::nullopt;
        if (!bounds) continue;
        // Each box sits on an object of its own, so that Freeze can destroy it without touching
        // the figure's parts.
        const Ref<SceneObject> form = SceneObject::Make("Limb", place);
        form->SetLayer(loose);
        const Ref<BoxCollider> box = form->Add<BoxCollider>();
        box->SetCenter(bounds->Middle());
        box->SetSize(bounds->Size());
        volume += bounds->Size().x * bounds->Size().y * bounds->Size().z;
        _forms.push_back(form);
    }
    // Noted before the layer changes and before a body moves the part, since Rise restores exactly
    // this.
    _fallen.push_back({part, part->LocalPose(), part->Layer()});
    part->SetLayer(loose);
    const Ref<Rigidbody> body = part->Add<Rigidbody>();
    // For example 0.3 x 0.4 x 0.2 meters are 0.024 cubic meters and 9.6 kilograms; 0.05 cubic
    // meters would be 20 and are held at 14.
    body->SetMass(Clamp(volume * density, lightest, heaviest));
    body->SetFriction(0.9f);
    _bodies.push_back(body);
    const Ref<SceneObject> on = Find(Object(), limb.on);
    if (limb.on.empty() || !on) return;

    const auto join = [&](auto joint) {
        // The other limb must have its body by now, so the plan has to list it earlier.
        joint->connectedBody = on->Get<Rigidbody>();
        _joints.push_back(joint);
    };
    // Equal limits leave a hinge no room, so they stand for a ball joint.
    if (limb.most == limb.least) {
        const Ref<BallJoint> ball = part->Add<BallJoint>();
        ball->swing = limb.swing;
        ball->twist = limb.twist;
        return join(ball);
    }
    const Quaternion& now = part->LocalPose().rotation;
    // The bend about the x axis, brought into -180 to 180. The two quaternions of one rotation
    // thus agree: x 0.5, w 0.866 gives 60, and with both signs turned -300, which also becomes 60.
    const float bent = std::remainder(2 * std::atan2(now.x, now.w) * Degrees, 360.f);
    const Ref<HingeJoint> hinge = part->Add<HingeJoint>();
    hinge->axis = Vector3::Right;
    // The limits count from the present bend: 0 to 120 at a bend of 60 becomes -60 to 60. Zero
    // always stays within them, so a limb bent too far already isn't thrown back by its joint at
    // the start.
    hinge->lowest = std::min(0.f, limb.least - bent);
    hinge->highest = std::max(0.f, limb.most - bent);
    join(hinge);
}

void Ragdoll::Fall(const Vector3& velocity, const Vector3& push, const Vector3& place) {
    constexpr float near = 0.5f, bends = 300;  // meters: what was struck itself flies further; degrees a second
    // A figure that is limp already stands up first; otherwise its fallen pose and loose layer
    // would be noted as the ones to go back to.
    Rise();
    RagdollLimbs plan;
    if (!Records::Read("Ragdolls/" + kind, plan)) return Log::Error("There is no Ragdolls/" + kind);
    // It would otherwise go on posing the parts that the bodies now move.
    if (const Ref<Animator> animator = Object()->GetBelow<Animator>()) animator->SetEnabled(false);
    for (const Limb& limb : plan.limbs) Add(limb);
    _time = _still = _speed = 0;
    const Vector3 level{push.x, 0, push.z};
    // Without a push to the side worth the name it falls backwards.
    const Vector3 ahead = level.Length() > 0.1f ? level.Normalized() : -Object()->Forward();
    const Vector3 spin = Vector3::Cross(Vector3::Up, ahead) * plan.tips;
    const Vector3 foot = Object()->Position();
    for (const Ref<Rigidbody>& body : _bodies) {
        const Vector3 here = body->Object()->Position();
        const float away = Vector3::Distance(here, place);
        // What lies at the struck place gets 1.6 times the push, at 0.25 meters 1.1 times, and
        // from half a meter on 0.6 times.
        const Vector3 pushed = push * (0.6f + std::max(0.f, 1 - away / near));
        // The cross product turns the whole about its foot: the higher a limb, the quicker it goes
        // ahead, so the figure tips over as one piece.
        body->SetVelocity(velocity + pushed + Vector3::Cross(spin / Degrees, here - foot) + Vector3::Up * plan.hops);
        // Knees give way, or it would stand for a while.
        const Ref<HingeJoint> hinge = body->Object()->Get<HingeJoint>();
        // Bends towards the side where the hinge has more room: with limits of -130 and 0 it is
        // -300.
        const float bend = !hinge ? 0 : hinge->highest > -hinge->lowest ? bends : -bends;
        body->SetAngularVelocity(spin + body->Object()->Right() * bend);
    }
}

void Ragdoll::Rise() {
    if (!IsLimp()) return;
    // The bodies go first, or they could still move the parts after their poses are restored.
    Freeze();
    for (const Fallen& one : _fallen) {
        if (!one.part) continue;
        one.part->SetLocalPose(one.before);
        one.part->SetLayer(one.layer);
    }
    _fallen.clear();
    if (const Ref<Animator> animator = Object()->GetBelow<Animator>()) animator->SetEnabled(true);
}

void Ragdoll::Freeze() {
    // The lists are emptied before anything is destroyed, so LiesStill holds from here on and a
    // second call finds nothing to do. Joints come before the bodies they hold.
    std::vector<Ref<Component>> parts = std::exchange(_joints, {});
    for (const Ref<Rigidbody>& body : std::exchange(_bodies, {})) parts.push_back(body);
    for (const Ref<Component>& part : parts) {
        if (!part) continue;
        part->SetEnabled(false);  // at once, or it would go on for this frame
        part->Destroy();
    }
    for (const Ref<SceneObject>& form : std::exchange(_forms, {}))
        if (form) form->Destroy();
}

Vector3 Ragdoll::Middle() const {
    if (!IsLimp()) return Object()->Position();
    Vector3 sum;
    // A plain mean of the limbs' places, whatever they weigh. A limp figure has at least one, so
    // the division is never by zero.
    for (const Fallen& one : _fallen) sum += one.part->Position();
    return sum / float(_fallen.size());
}

static constexpr float hardest = 8;  // meters a second, at which it may strike something

static LayerMask TouchedBy(int layer) {
    LayerMask touched = LayerMask::None();
    for (int other = 0; other < Layers::Count; other++)
        if (Layers::Touch(layer, other)) touched = touched.With(other);
    return touched;
}
// The ground of a map has no thickness: what strikes it more quickly is below it in the next step, and falls on.
void Ragdoll::BrakeBeforeGround() const {
    constexpr float steps = 3, longest = 0.6f;  // how far ahead; meters of a limb
    static const LayerMask solid = TouchedBy(Layers::Find("Loose"));
    const auto strikes = [](const Ref<Rigidbody>& body) {
        const Vector3 velocity = body->Velocity();
        // At 10 meters a second and a step of 0.02 seconds it looks 1.2 meters ahead. The check of
        // the speed comes first and also keeps the division from a speed of zero.
        const float speed = velocity.Length(), way = speed * Time::PhysicsStep * steps + longest;
        return speed > hardest && Physics::Ray(body->Object()->Position(), velocity / speed, way, solid);
    };
    if (std::ranges::none_of(_bodies, strikes)) return;
    // One limb about to strike slows them all, so that the joints aren't torn between quick and
    // slow ones. The direction stays: 20 meters a second are multiplied by 0.4, and 5 by 1.
    for (const Ref<Rigidbody>& body : _bodies) {
        const Vector3 velocity = body->Velocity();
        body->SetVelocity(velocity * std::min(1.f, hardest / std::max(velocity.Length(), hardest)));
    }
}

// Joints go on trembling a little for ever, so it ends as soon as the whole comes to rest.
void Ragdoll::OnPhysicsStep() {
    constexpr float shortest = 0.5f, longest = 4, rest = 0.16f, tires = 1.2f;  // seconds
    constexpr float slow = 0.15f, slower = 0.4f, hard = 2;  // meters a second; after a while less calm is enough
    constexpr float bottomless = 200;                       // meters a second: no map is as high
    constexpr float calms = 0.94f, tired = 0.85f;  // share of the spin that each step leaves, at first and later
    if (_bodies.empty()) return;
    if (_speed <= hardest) _time += Time::PhysicsStep;  // nobody comes to rest while he falls
    float speed = 0;
    for (const Ref<Rigidbody>& body : _bodies) {
        // Once one body has been destroyed from outside, the rest is given up too.
        if (!body) return Freeze();
        speed += body->Velocity().Length() / float(_bodies.size());
        body->SetAngularVelocity(body->AngularVelocity() * (_time < tires ? calms : tired));
    }
    BrakeBeforeGround();
    // Read after the brake, so a braked fall counts with its lower speed.
    const float before = std::exchange(_speed, -_bodies[0]->Velocity().y);
    // A fall of more than 2 meters a second that is below 1 a step later has struck something.
    if (before > hard && _speed < hard / 2)
        Object()->GetBelow<Animator>()->Object()->Call("Fall", {}, Receiver::Optional);
    // Calm must last without a break; one quicker step starts the count again.
    _still = speed < (_time < tires ? slow : slower) ? _still + Time::PhysicsStep : 0;
    if ((_still > rest && _time > shortest) || _time > longest || _speed > bottomless) Freeze();
}
