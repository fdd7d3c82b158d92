#include "GunSetTemplate.h"

#include <algorithm>

#include "Engine/Maths/Bounds.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Rooms/NetworkView.h"
#include "Events.h"

static const Vector3 down = Vector3::Up * -1;

void GunSetTemplate::OnCreated() {
    if (_disableOnAim) Events::onScopeActivate.Add({this, &GunSetTemplate::Hide});
}
// Only his own: whoever he aims at keeps his.
void GunSetTemplate::Hide(bool aims) {
    const Ref<NetworkView> owner = Object()->GetAbove<NetworkView>();
    if (owner && !owner->IsMine()) return;
    for (const Ref<SceneObject>& child : Object()->Children()) child->SetActive(!aims);
}

// Things of all sizes are charms: each hangs by the middle of its upper
// side, and is made as small as the others, thin ones a little larger.
void GunSetTemplate::Show(const std::string& gunSet) {
    _charm->SetPath(gunSet);
    const std::vector<ModelData::Batch>& batches = _charm->Data()->batches;
    Bounds bounds{batches.at(0).lowest, batches.at(0).highest};
    for (const ModelData::Batch& batch : batches) {
        bounds.Include(batch.lowest);
        bounds.Include(batch.highest);
    }
    const Vector3 size = bounds.Size(), hook{bounds.Middle().x, bounds.highest.y, bounds.Middle().z};
    const float scale = _size * 2.4f / (size.x + size.y + size.z);
    _charm->Object()->SetLocalScale(Vector3(scale, scale, scale));
    _charm->Object()->SetLocalPosition(down * _string - hook * scale);
}

// --- It swings

void GunSetTemplate::OnActivated() { _weight = _before = Object()->Position() + down * (_string + _size / 2); }

void GunSetTemplate::OnAfterUpdates() {
    constexpr float gravity = 9.8f, kept = 0.94f;  // of its speed, from frame to frame
    const float length = _string + _size / 2, time = std::min(Time::Delta(), 0.05f);
    const Vector3 hook = Object()->Position(), way = (_weight - _before) * kept;
    _before = _weight;
    _weight += way + down * (gravity * time * time);
    const Vector3 pull = _weight - hook;
    _weight = hook + (pull.Length() > 0 ? pull.Normalized() : down) * length;
    const Quaternion turned = Quaternion::Look(Object()->Parent()->Right());  // its broad side is away from the weapon
    Object()->SetRotation(Quaternion::FromTo(down, _weight - hook) * turned);
}
