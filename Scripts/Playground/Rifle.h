#pragma once
#include "WalkerEyes.h"

// Shoots where the walker looks, as long as the button is held and there are rounds left.
class Rifle : public Component {
public:
    int Rounds() const { return _rounds; }
    void Reload();
    void Fire();  // once, if it can

private:
    static constexpr int magazine = 30;
    Ref<Walker> _walker;
    Ref<WalkerEyes> _eyes;
    Ref<Animator> _figure, _arms;
    int _rounds = magazine;
    double _ready = 0;  // for the next shot
    Routine _reload;

    void OnFrame() override;
    void Shoot();
    void Strike(const Hit& hit, const Vector3& direction);
    Routine FillUp();

    DESCRIBE(Rifle, (Component), (Rounds, Reload, Fire), (_walker, _eyes, _figure, _arms))
};

// For things that notice it when they are shot at.
class ShotNotices {
public:
    virtual ~ShotNotices() = default;
    virtual void OnShot() = 0;
};
