/*
 * Shows a picture and a name for a thing that was taken. PickupHolder::onTaken leads to the first
 * Show, which picks texture, text and color by the item or its type; the second Show puts them on
 * the screen.
 */
#include "FoundThing.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "PickupHolder.h"
#include "Prize.h"

namespace {
    struct Supply {
        const char *key, *picture, *text;
    };
    constexpr Supply supplies[] = {{"box_weapon", "found-ammo", "found.ammo"}, {"BR_weapon_260", "weaponicons/Weapon_260", "found.grenades"},
        {"case_hp", "weaponicons/First-aid_1", "found.medkit"}, {"case_armor_hp", "weaponicons/First-aid_3", "found.goodMedkit"}};
}

void FoundThing::OnCreated() { PickupHolder::onTaken.Add({this, &FoundThing::Show}); }

// What a bag holds is told by GainedResources.
void FoundThing::Show(TYPEOBJECT type, const std::string& item) {
    // The key alone decides here, whatever the type says, so supplies must be looked up before the
    // types are sorted out.
    if (const auto supply = std::ranges::find(supplies, item, &Supply::key); supply != std::end(supplies))
        return Show(Texture::Load(supply->picture), Localization::Text(supply->text), "text");
    if (type != TYPEOBJECT::ARMOR && type != TYPEOBJECT::GUNS) return;
    const Prize thing{.type = type == TYPEOBJECT::ARMOR ? PrizeType::ARMOR : PrizeType::GUN, .prizeId = item};
    // A rank of 3 gives the color "rank 3"; with 0 or less the name has the plain "text" color.
    const int rank = GameData::Whole(item, "Rank");
    Show(thing.GetTexture(), thing.GetLocalizedTitle(), rank > 0 ? "rank " + std::to_string(rank) : "text");
}
void FoundThing::Show(const Texture& picture, const std::string& name, const std::string& color) const {
    _picture->SetTexture(picture);
    _name->SetText(name);
    _name->SetColor(Style::ColorOf(color));
    _line->SetActive(false);  // it may still show the one before
    _line->SetActive(true);
}
