#pragma once
#include "SceneObjectInstantiater.h"

struct ArmorItem;

// Loot that lies on the ground. Whoever runs into it has it, unless
// he has something better. It is called like the item that it is.
class PickupHolder : public Component, public TriggerNotices, public ISceneObject {
public:
    static inline HandlerList<TYPEOBJECT, const std::string&> onTaken;  // by this machine's player: what it was

    TYPEOBJECT type = TYPEOBJECT::CONSUMBLES;
    std::vector<int> resource;  // in a bag, by their types
    bool needDestroy = true;    // gone for all when it is taken

    void UseItem();  // by this machine's player

private:
    bool _isTaken = false;

    void OnTriggerEntered(const Ref<Collider>& other) override;
    std::string SoundOfIt() const;
    bool Take() const;
    bool TakeArmor() const;
    bool TakeGun() const;
    bool TakeSupplies() const;

    DESCRIBE(PickupHolder, (Component), (type, resource, needDestroy, UseItem), ())
};
