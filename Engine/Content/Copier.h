#pragma once
#include "Engine/Objects/SceneObject.h"

// Makes objects that lie in no scene yet, so that none of their steps run.
class Copier {
public:
    static Ref<SceneObject> MakeAsleep(const std::string& name);
    static Ref<SceneObject> CopyAsleep(const SceneObject& source);

private:
    static SceneObject& Clone(const SceneObject& source);
    static void CopyFields(const SceneObject& source);
    static void Forget(const SceneObject& source);
};
