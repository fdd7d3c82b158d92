#pragma once
#include "Engine/Engine.h"

// A block that somebody has built. It grows out of its foot, and is solid as soon as this machine's player doesn't
// stand in it: so it neither pushes nor traps him.
class BuiltBlock : public Component {
public:
    bool isNew = true;  // or it has stood there before this machine's player came

private:
    Ref<Model> _look;
    Ref<ModelCollider> _form;
    Routine _growth;

    void OnCreated() override;
    void OnDeactivated() override;
    void OnPhysicsStep() override;
    Routine Grow();

    DESCRIBE(BuiltBlock, (Component), (), (_look, _form))
};
