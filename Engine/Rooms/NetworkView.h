#pragma once
#include "Engine/Objects/SceneObject.h"

// Makes an object one that everybody in the room sees: what is called through it happens to all its copies. A template that has it at
// its top is networked, and only such ones can be created for others.
class NetworkView : public Component {
public:
    enum class Target { All, Others, Master };

    // Offered to every component of the object. The copy of whoever calls for all does it at once.
    void Call(const std::string& operation, Target target, const std::vector<Value>& arguments = {});
    bool IsMine() const;
    static bool IsFinite(const Value& value);  // others take nothing else

    std::vector<Value> data;  // what its creator gave along

private:
    void Receive(const std::string& operation, const std::vector<Value>& arguments);  // as it comes from anybody

    DESCRIBE(NetworkView, (Component), (IsMine))
};
