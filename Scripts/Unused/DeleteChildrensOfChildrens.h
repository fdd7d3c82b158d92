/*
 * Destroys the grandchildren of its object at once when Delete is called; the children themselves
 * stay, and one without children is passed over.
 */
#pragma once
#include "Engine/Engine.h"

// Empties the children of its object.
class DeleteChildrensOfChildrens : public Component {
public:
    void Delete() {
        for (const Ref<SceneObject>& child : Object()->Children())
            for (const Ref<SceneObject>& grandchild : child->Children())
                if (grandchild) grandchild->DestroyNow();
    }

    DESCRIBE(DeleteChildrensOfChildrens, (Component), (Delete))
};
