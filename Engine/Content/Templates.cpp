/*
 * Reads each template file once, keeps its tree in a table by path, and makes copies from it. The
 * Copy overloads lead from a path to a Template to its top object, where the real work is done. A
 * copy is named, placed and prepared while it still sleeps, and only then enters the scenes.
 */
#include "Templates.h"

#include <map>

#include "Copier.h"
#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/RunState.h"
#include "ObjectReader.h"
#include "Resources.h"

namespace {
    auto& Known() {
        // Never destroyed, so the program's end doesn't release the objects in it.
        static auto& known = *new std::map<std::string, Ref<SceneObject>, Resources::PathOrder>;
        return known;
    }
    const RunState none([] {
        // The table is emptied first, so nothing that runs during the destruction can find a top
        // that is going away.
        for (const auto& [path, top] : std::exchange(Known(), {}))
            if (top) top->DestroyNow();
    });
}

Template::Template(std::string_view path) : _path(path) {
    const auto known = Known().find(_path);
    if (known != Known().end()) {
        _top = known->second;
        return;
    }
    const std::filesystem::path file = Resources::Find(path, ".xml");
    if (file.empty()) return;
    // Reads as none while it is read: a template that holds itself would never end.
    Known()[_path] = nullptr;
    // A file whose reading gives none stays in the table as none, so it isn't read again at each
    // use.
    _top = Known()[_path] = ObjectReader::Read(file, _path);
}

void ReadText(std::string_view text, Template& value) {
    value = Template(text);
    // Empty text is accepted and stands for no template.
    if (!value && !text.empty()) throw BadValue("there is no template \"" + std::string(text) + "\"");
}
std::string PrintText(const Template& value) { return value.Path(); }

Ref<SceneObject> Copy(const Ref<SceneObject>& source, const At& at) {
    if (!source) {
        Log::Error("There is nothing to copy: the source is absent.");
        return {};
    }
    const Ref<SceneObject> copy = Copier::CopyAsleep(*source);
    copy->SetName(source->Name() + "(Clone)");
    if (at.keep == Keep::WorldPose) {
        const Pose& pose = source->WorldPose();
        // World values can go into the local pose because the copy gets its parent only in Enter
        // below. The scale is the source's even when a place is given.
        copy->SetLocalPose(at.placed ? Pose{at.position, at.rotation, pose.scale} : pose);
    }
    if (at.prepare) at.prepare(*copy);
    Scenes::Enter(*copy, at.parent, at.keep);
    return copy;
}

Ref<SceneObject> Copy(const Template& source, const At& at) {
    if (source) return Copy(source.Top(), at);
    Log::Error("There is no template \"" + source.Path() + "\" to copy.");
    return {};
}

Ref<SceneObject> Copy(std::string_view path, const At& at) { return Copy(Template(path), at); }
