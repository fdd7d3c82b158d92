#pragma once
#include "Engine/Maths/Vector.h"
#include "Engine/Objects/SceneObject.h"

class Joint;
class Rigidbody;

// Lets a figure go limp: its limbs become bodies that hang together at the joints, and fall as they were pushed. Once
// they lie still nothing moves them any more. They touch only what stands and what is loose, so that nobody stumbles
// over them. It sits on the figure or above it.
class Ragdoll : public Component {
public:
    // One that moves by itself. Its forms are the boxes of the parts named there, or else those of the part itself.
    struct Limb {
        std::string part, on;  // on: the limb that it hangs on
        std::vector<std::string> forms;
        float swing = 0, twist = 0;  // degrees, of a ball joint
        float least = 0, most = 0;   // degrees that a hinge bends, forward is positive
        DESCRIBE(Limb, (), (part, on, forms, swing, twist, least, most))
    };

    // `velocity` is how it was moving, `push` what was added by what struck it at `place`; both in meters a second.
    // When it strikes the ground, the word "Fall" goes to whatever makes a noise beside its animator.
    void Fall(const Vector3& velocity, const Vector3& push, const Vector3& place);
    void Rise();  // as it stood when it fell; its animator goes on
    bool IsLimp() const { return !_fallen.empty(); }
    bool LiesStill() const { return IsLimp() && _bodies.empty(); }
    Vector3 Middle() const;  // of the figure, wherever it lies

private:
    struct Fallen {
        Ref<SceneObject> part;
        Pose before;
        int layer = 0;
    };
    std::string kind = "upright";  // a file of Assets/Ragdolls
    std::vector<Fallen> _fallen;
    std::vector<Ref<Rigidbody>> _bodies;  // until it lies still
    std::vector<Ref<Component>> _joints;
    std::vector<Ref<SceneObject>> _forms;
    float _time = 0, _still = 0;  // seconds, without the fall from high up
    float _speed = 0;             // downward, in the last step

    void OnPhysicsStep() override;
    void Add(const Limb& limb);
    void Freeze();
    void BrakeBeforeGround() const;

    DESCRIBE(Ragdoll, (Component), (IsLimp, LiesStill, Rise), (kind))
};

// What a kind of figure is made of, those that others hang on first.
struct RagdollLimbs {
    // How it is thrown over as it falls, so that it doesn't stay on its feet.
    float tips = 0, hops = 0;  // degrees a second, meters a second upwards
    std::vector<Ragdoll::Limb> limbs;
    DESCRIBE(RagdollLimbs, (), (tips, hops, limbs))
};
