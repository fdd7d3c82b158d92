#pragma once
#include "Engine/Drawing/StandsOut.h"
#include "Engine/Engine.h"

class AimingTurret;
class NavigationAgent;

// Somebody of the harbor whom the drones want: runs about in fear, hangs below a ship,
// falls and runs again, and thanks when it is over. What he does in a state is a routine,
// which ends with that state. Whoever lets go of him lets him fall to where he was taken.
class Hostage : public Component, public StandsOut {
public:
    enum class State { IDLE, PANIC_RUN, KIDNAPPED };
    enum class Type { MAN, CAT };

    Type type = Type::MAN;
    bool kidnapped = false, targeted = false;  // held by a drone; chosen by one

    static inline HandlerList<const Ref<SceneObject>&, const std::string&> onSaid;  // who, and the key of what

    static const std::vector<Ref<Hostage>>& AllInScene() { return allInScene; }

    void SwitchState(State newState);
    State Now() const { return state; }
    std::string Mood() const;  // what one sees of it; empty: none

private:
    static inline std::vector<Ref<Hostage>> allInScene;
    static inline double speaks = 0;  // until when one of them does: the others wait
    BEGINS_ANEW(allInScene, speaks)

    std::string who = "baker";         // his own ways to run and to speak
    std::string loses;                 // an effect: what falls out of his pockets in the air
    std::string thanks;                // the key of what he says then
    Ref<SceneObject> waypointsParent;  // he runs between what lies below it
    Ref<Animator> anim;
    Ref<NavigationAgent> nav;
    Ref<AimingTurret> gaze;

    State state = State::IDLE;
    bool _wasAfraid = false;
    Vector3 _stood;          // before he was taken
    double _dares = 0;       // until when he runs whatever is above him
    Ref<SceneObject> _sees;  // whom he looks at

    void OnCreated() override;
    void OnActivated() override;
    void OnFrame() override;
    void OnDestroyed() override { std::erase(allInScene, this); }

    Routine Wait();
    Routine Thank();
    Routine Greet();
    Routine Panic();
    Routine Cower();
    Routine LookUp();
    Routine Hang();
    Routine Fall();

    void Show(const std::string& mood);
    void LookAt(const Ref<SceneObject>& somebody);
    void Say(const std::string& text);
    void Hear(const std::string& what) const;
    Ref<SceneObject> ShipNear(float reach) const;  // of a drone, the nearest one as seen from above
    bool IsHunted() const;

    DESCRIBE(Hostage, (Component), (type, kidnapped, targeted, SwitchState, Now, Mood),
        (who, loses, thanks, waypointsParent, anim, nav, gaze))
};
DESCRIBE_ENUM(Hostage::State, (IDLE, PANIC_RUN, KIDNAPPED))
DESCRIBE_ENUM(Hostage::Type, (MAN, CAT))
