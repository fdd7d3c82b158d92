/*
 * Turns what was just taken into a picture, a title and a color for a single line: consumables
 * take theirs from the game data, armor and guns by way of Prize.
 */
#include "FoundThing.h"

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "PickupHolder.h"
#include "Prize.h"
#include "PrizeType.h"

void FoundThing::OnCreated() { PickupHolder::onTaken.Add({this, &FoundThing::Show}); }

// What a bag holds is told by GainedResources.
void FoundThing::Show(TYPEOBJECT type, const std::string& item) {
    if (type == TYPEOBJECT::CONSUMBLES) {
        const Texture picture = Texture::Load(GameData::Text(item, "picture"));
        return Show(picture, Localization::Text(GameData::Text(item, "title")), "text");
    }
    // Other types leave the line as it is, with whatever it showed before.
    if (type != TYPEOBJECT::ARMOR && type != TYPEOBJECT::GUNS) return;
    const Prize thing{.type = type == TYPEOBJECT::ARMOR ? PrizeType::ARMOR : PrizeType::GUN, .prizeId = item};
    const int rank = GameData::Whole(item, "Rank");
    // Rank 3 gives the color named "rank 3"; an item of rank 0 gets that of plain text.
    Show(thing.GetTexture(), thing.GetLocalizedTitle(), rank > 0 ? "rank " + std::to_string(rank) : "text");
}
void FoundThing::Show(const Texture& picture, const std::string& name, const std::string& color) const {
    _picture->SetTexture(picture);
    _name->SetText(name);
    _name->SetColor(Style::ColorOf(color));
    _line->SetActive(false);  // it may still show the one before
    // Going off and on activates the line anew, so what starts with its activation starts over for
    // this item.
    _line->SetActive(true);
}
