/*
 * Dresses a figure slot by slot, with one model for each slot that is made once and reused, then
 * hides the suit's parts under the pieces.
 */
#include "ArmorWearer.h"

#include "Engine/Models/ModelData.h"
#include "ObjectTrees.h"

// Parts of suits that would stick out of a piece.
static constexpr struct {
    const char* part;
    ArmorSlot under;
} covered[] = {
    {"Hat", ArmorSlot::Head},
    {"Trim_Face", ArmorSlot::Head},
    {"Trim_Body", ArmorSlot::Body},
    {"Trim_Arm_Right", ArmorSlot::Arms},
    {"Trim_Arm_Left", ArmorSlot::Arms},
    {"Trim_Legs", ArmorSlot::Legs},
};

void ArmorWearer::WearArmor(const ArmorSet& set) {
    for (const ArmorSlot slot : ArmorSet::Slots) {
        Ref<::Model>& piece = _pieces[size_t(slot)];
        if (!piece) piece = Object()->Add<::Model>();
        const std::string key = set.GetKeyInSlot(slot);
        // An empty or unknown key clears the path, which takes off what the slot wore before.
        piece->SetPath(!key.empty() && ModelData::Find(key) ? key : "");
        if (!piece->JointOf(1)) piece->SetPath("");  // arms alone have no head for a helmet
    }
    // Waits until all slots are settled, and also shows again the parts whose slot has become
    // empty.
    for (const auto& [part, under] : covered)
        if (const Ref<SceneObject> found = ObjectTrees::FindTransform(Object(), part))
            found->SetActive(!_pieces[size_t(under)]->Data());
}
