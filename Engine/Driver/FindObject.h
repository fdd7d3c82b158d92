#pragma once
#include "Engine/Objects/SceneObject.h"

// Finds an active object for the driver: by a path of names ("Harbor/Pier/Lamp"), whose first part may stand anywhere,
// or by "@Name": the first one with a component of that class, else the first one whose data binds something to an
// operation of that name. None when there is none.
Ref<SceneObject> FindObject(const std::string& path);
// The same, but fails with a sentence.
Ref<SceneObject> NeedObject(const std::string& path);
