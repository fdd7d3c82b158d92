#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

class NetworkView;

// Something that lies on the ground of a battle: health, armor or rounds for whoever runs into it and needs it. It
// comes back after a while, perhaps as something else. Its children are named like its kinds, and one of them is there.
class Pickups : public Component, public TriggerNotices, public RelayNotices {
public:
    static constexpr float MaxWithoutArmor = 60;

    const std::string& Kind() const { return _kind; }  // also while it is away: what it comes back as
    bool IsThere() const { return !_return.IsRunning(); }
    void ActivatePickup(const std::string& kind);
    void UseItem();                                               // by this machine's player
    void Picked(double backAt, const std::string& nextTemplate);  // by the clock of the rooms
    void PickedForever();
    void ComeBackAt(double moment, const std::string& kind);  // told by the master to whoever comes meanwhile

private:
    float addWithoutArmor = 20;
    float respawnTimeMin = 20, respawnTimeMax = 30;  // seconds
    float respawnAmmoMin = 30, respawnAmmoMax = 45;  // where there is nothing but rounds
    Ref<NetworkView> _view;
    Ref<Collider> _reach;
    std::string _kind;
    double _backAt = 0;  // by this game's time
    Routine _return, _change;

    void OnCreated() override;
    void OnTriggerEntered(const Ref<Collider>& other) override;
    bool GiveWhatIsLacking() const;
    bool CouldBePicked() const;
    void Show(const std::string& kind);
    void StayAway(float seconds);
    void OnPlayerJoined(const Player& newcomer) override;
    Routine Return(float seconds);
    Routine Change();

    DESCRIBE(Pickups, (Component), (Kind, IsThere, ActivatePickup, UseItem, Picked, PickedForever, ComeBackAt),
        (addWithoutArmor, respawnTimeMin, respawnTimeMax, respawnAmmoMin, respawnAmmoMax, _view, _reach))
};
