#pragma once
#include "Engine/Objects/SceneObject.h"

// Makes an object one that everybody in the room sees: what is called through it happens to all its copies.
class NetworkView : public Component {
public:
    enum class Target { All, Others, Master };

    // Offered to every component of the object. The copy of whoever calls for all does it at once.
    void Call(const std::string& operation, Target target, const std::vector<Value>& arguments = {});
    bool IsMine() const;

    std::vector<Value> data;  // what its creator gave along

    DESCRIBE(NetworkView, (Component), (IsMine))
};
