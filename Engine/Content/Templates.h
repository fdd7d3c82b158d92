#pragma once
#include "Engine/Objects/SceneObject.h"

// Object trees written in data files below Assets, from which copies are made.
// A link to a template can be a field of a component: <Gun shell="Effects/case"/>.
class Template {
public:
    Template() = default;
    // None when there is no such file. What can't be read of a file is logged, and the rest of it is there.
    explicit Template(std::string_view path);

    explicit operator bool() const { return bool(_top); }
    const Ref<SceneObject>& Top() const { return _top; }
    const std::string& Path() const { return _path; }

private:
    std::string _path;
    Ref<SceneObject> _top;
};
void ReadText(std::string_view text, Template& value);
std::string PrintText(const Template& value);

// Where a copy goes.
struct At {
    At() = default;                                                                         // where the source stands
    At(Ref<SceneObject> parent, Keep keep = Keep::Nothing) : parent(parent), keep(keep) {}  // at the parent's own place
    At(const Vector3& position, const Quaternion& rotation = {}, Ref<SceneObject> parent = {})
        : parent(parent), placed(true), position(position), rotation(rotation) {}

    Ref<SceneObject> parent;
    Keep keep = Keep::WorldPose;
    bool placed = false;
    Vector3 position;  // in the world
    Quaternion rotation;
    std::function<void(SceneObject&)> prepare;  // what this does to the copy holds before its first step
};

// A deep copy with the name of the source + "(Clone)". Links inside the tree lead to the copy. Its created and
// activated steps run inside this call, after it stands where it should. Copying none gives none and a line in the log.
Ref<SceneObject> Copy(const Ref<SceneObject>& source, const At& at = {});
Ref<SceneObject> Copy(const Template& source, const At& at = {});
Ref<SceneObject> Copy(std::string_view path, const At& at = {});
inline Ref<SceneObject> Copy(const char* path, const At& at = {}) { return Copy(std::string_view(path), at); }
