/*
 * Three choices steer the spawning: who does it, whether the copy belongs to the room, and whether
 * it stays a child. The first run applies the first choice and then calls the public method, which
 * reads the other two.
 */
#pragma once
#include "Engine/Engine.h"

// Makes a copy of a template where it stands: for everybody in the room, or only here.
class InstantiateObjectInGame : public Component {
public:
    enum class InstantiateType { NETWORK, OFFLINE };
    enum class ConditionType { MASTER_CLIENT, NONE };
    enum class ParentType { PARENT_TO_THIS, NO_PARENT };

    // Doesn't look at conditionType. A second call makes another copy, and only the newest is
    // remembered for destroyWithThis.
    void SpawnObject();

private:
    Template objectToInstantiate;
    InstantiateType instantiateType = InstantiateType::NETWORK;
    ConditionType conditionType = ConditionType::MASTER_CLIENT;
    ParentType parentType = ParentType::PARENT_TO_THIS;
    bool destroyWithThis = false;
    Ref<SceneObject> _object;

    void OnFirstRun() override;
    void OnDestroyed() override;

    DESCRIBE(InstantiateObjectInGame, (Component), (SpawnObject),
        (objectToInstantiate, instantiateType, conditionType, parentType, destroyWithThis))
};
DESCRIBE_ENUM(InstantiateObjectInGame::InstantiateType, (NETWORK, OFFLINE))
DESCRIBE_ENUM(InstantiateObjectInGame::ConditionType, (MASTER_CLIENT, NONE))
DESCRIBE_ENUM(InstantiateObjectInGame::ParentType, (PARENT_TO_THIS, NO_PARENT))
