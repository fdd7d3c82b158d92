/*
 * Lists an object and all below it depth first, keeps their rest poses and writes blended clip
 * poses on top of them. Find brings the list and the table from part numbers to joints up to date,
 * and must run before Lay, which looks its parts up there. Lay gathers the clips of one layer,
 * EndLayer merges that layer into the pose of the frame, and Apply adds this pose to the rest. The
 * poses in between are all relative to the rest, so an empty one means at rest.
 */
#include "Joints.h"

#include <unordered_map>
#include <utility>

static Pose Mix(const Pose& from, const Pose& to, float share) {
    if (share >= 1) return to;
    return {Vector3::Lerp(from.position, to.position, share), Quaternion::Slerp(from.rotation, to.rotation, share),
        Vector3::Lerp(from.scale, to.scale, share)};
}

void Joints::Find(SceneObject& top) {
    size_t known = 0;
    // AreBelow counts the joints it has matched; if some remain after a full match, objects have
    // left the end of the list.
    if (!AreBelow(top, known) || known != _joints.size()) Renew(top);
    // The table is empty after Renew, and too short once newly loaded clips have named further
    // parts.
    if (_jointOf.size() != size_t(Clip::Numbers())) Number();
}

// Whoever was there before keeps its rest, unless it has another parent now.
void Joints::Renew(SceneObject& top) {
    std::vector<Joint> found;
    Gather(top, -1, found);
    std::unordered_map<const SceneObject*, const Joint*> before;
    for (const Joint& joint : _joints)
        if (joint.object) before[joint.object.Get()] = &joint;
    for (Joint& joint : found) {
        const auto same = before.find(joint.object.Get());
        if (same == before.end()) continue;
        const int oldParent = same->second->parent, parent = joint.parent;
        // The rest is a local pose and means nothing under another parent; such a joint keeps the
        // one that Gather has just taken.
        if (oldParent >= 0 && (parent < 0 || _joints[size_t(oldParent)].object != found[size_t(parent)].object))
            continue;
        joint = *same->second;
        joint.parent = parent;
        before.erase(same);
    }
    for (const auto& [object, joint] : before) {
        // Children of a removed object still hang on their old parent and can be put back. One
        // with a new parent is left alone, since its old rest was relative to another.
        const bool hangsAsBefore = joint->parent >= 0 && object->Parent() == _joints[size_t(joint->parent)].object;
        if (hangsAsBefore) PutToRest(*joint);
    }
    // Only now, since before points into the old joints.
    _joints = std::move(found);
    _jointOf.clear();
}

bool Joints::AreBelow(const SceneObject& object, size_t& next) const {
    if (next >= _joints.size() || _joints[next].object != &object) return false;
    next++;
    for (int i = 0; i < object.ChildCount(); i++)
        if (!AreBelow(*object.Child(i), next)) return false;
    return true;
}

void Joints::Gather(SceneObject& object, int parent, std::vector<Joint>& found) {
    const int own = int(found.size());
    // The present local pose is taken as the rest, so this has to happen before a clip moves the
    // object. A parent always stands before its children, which EndLayer relies on.
    found.push_back({.object = &object, .parent = parent, .rest = object.LocalPose()});
    for (int i = 0; i < object.ChildCount(); i++) Gather(*object.Child(i), own, found);
}

void Joints::Number() {
    _jointOf.assign(size_t(Clip::Numbers()), -1);
    for (size_t i = _joints.size(); i-- > 1;) {  // of several with one name the first one counts
        const int number = Clip::FindNumber(_joints[i].object->Name());
        // Number 0 is kept for the top object, whatever its name.
        if (number > 0) _jointOf[size_t(number)] = int(i);
    }
    if (!_joints.empty()) _jointOf[0] = 0;
}

void Joints::PutToRest(const Joint& joint) {
    Pose pose = joint.object->LocalPose();
    if (joint.shifts) pose.position = joint.rest.position;
    if (joint.turns) pose.rotation = joint.rest.rotation;
    if (joint.scales) pose.scale = joint.rest.scale;
    if (joint.shifts || joint.turns || joint.scales) joint.object->SetLocalPose(pose);
}

void Joints::Release() {
    // Flags and rests are forgotten as well, so the next Find starts from the poses that the
    // objects have then.
    for (const Joint& joint : _joints)
        if (joint.object) PutToRest(joint);
    *this = {};
}

void Joints::Begin() {
    for (Joint& joint : _joints) {
        joint.pose = {};
        joint.share = 0;
    }
}

void Joints::Lay(const Clip& clip, float time, float share) {
    // Without a share, the division below could be 0 / 0.
    if (share <= 0) return;
    _layerShare += share;
    for (const Clip::Part& part : clip.parts) {
        const int number = _jointOf[size_t(part.number)];
        if (number < 0) continue;
        Joint& joint = _joints[size_t(number)];
        const Pose pose = part.At(time);
        joint.share += share;
        // A running average: shares of 0.25 and 0.75 mix by 0.25 / 0.25 = 1 and then by 0.75 / 1.
        // The first mix thus replaces what an earlier layer left here, which is why nothing clears
        // it.
        joint.layer = Mix(joint.layer, pose, share / joint.share);
        // The animated object itself is often moved by others, so clips leave alone what they don't change of it.
        joint.shifts |= number > 0 || pose.position.SquaredLength() > 0;
        joint.turns |= number > 0 || pose.rotation.w != 1;
        // The flags stay set, so that Apply brings the part back to rest when later clips no
        // longer change it.
        joint.scales |= !(pose.scale == Vector3::One);
    }
}

void Joints::EndLayer(Over over, const std::vector<int>& parts) {
    std::vector<bool> ruled(parts.empty() ? 0 : _joints.size());
    for (const int part : parts)
        if (_jointOf[size_t(part)] >= 0) ruled[size_t(_jointOf[size_t(part)])] = true;
    for (size_t i = 0; i < _joints.size(); i++) {
        Joint& joint = _joints[i];
        // One pass is enough, as parents come before their children.
        if (!ruled.empty() && joint.parent >= 0 && ruled[size_t(joint.parent)]) ruled[i] = true;
        if (over == Over::All && _layerShare > joint.share) {
            // The rest pose fills what is missing: with a layer share of 1 and a joint share of
            // 0.25 it weighs 0.75, and for a part that no clip names it weighs 1.
            joint.layer = Mix(joint.layer, {}, 1 - joint.share / _layerShare);
            joint.share = _layerShare;
        }
        const float share = std::exchange(joint.share, 0);
        if (share <= 0 || (!ruled.empty() && !ruled[i])) continue;
        if (over != Over::Added) {
            joint.pose = Mix(joint.pose, joint.layer, share);
            continue;
        }
        // Only the share of the difference from rest is added: a shift of 2 at a share of 0.5 adds
        // 1 to what the lower layers say.
        const Pose more = Mix({}, joint.layer, share);
        Pose& pose = joint.pose;
        pose = {pose.position + more.position, pose.rotation * more.rotation, pose.scale * more.scale};
    }
    _layerShare = 0;
}

void Joints::Apply(bool moveTop) {
    for (size_t i = moveTop ? 0 : 1; i < _joints.size(); i++) {
        const Joint& joint = _joints[i];
        if (!joint.shifts && !joint.turns && !joint.scales) continue;
        Pose pose = joint.object->LocalPose();
        if (joint.shifts) pose.position = joint.rest.position + joint.pose.position;
        if (joint.turns) pose.rotation = joint.rest.rotation * joint.pose.rotation;
        if (joint.scales) pose.scale = joint.rest.scale * joint.pose.scale;
        joint.object->SetLocalPose(pose);
    }
}

void FollowLinks(Joints& copied) {
    for (Joints::Joint& joint : copied._joints) joint.object = Copying::Follow(joint.object);
}
