/*
 * Gathers, checks, changes and puts on the look of a figure. Most of it loops over the table of
 * things, so reading, telling, comparing and dressing treat each row alike. Suit and armor are
 * handled apart from it: a suit replaces the whole body, and armor goes through ArmorWearer. PutOn
 * leaves the look in the suit's worn, against which the next one is compared.
 */
#include "PlayerLook.h"

#include "ArmorController.h"
#include "ArmorWearer.h"
#include "Engine/Data/GameData.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Rooms/Relay.h"
#include "ItemKind.h"
#include "PlayerSuit.h"
#include "PrizeType.h"
#include "TextureTexts.h"
#include "UserSkins.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"

// --- What is worn on a body: a row for each kind of thing

namespace {
    struct Thing {
        PrizeType kind;                                                       // as the shop sells it
        const char* property;                                                 // by which the others in the room know it
        std::string PlayerLook::*worn;                                        // the item, empty without one
        std::string (*own)();                                                 // that this machine's player wears
        void (*putOn)(const Ref<PlayerSuit>& body, const std::string& item);  // in place of the one before
    };

    // Names and pictures share one string and are told apart by length alone, so a plain skin's
    // name must not exceed 20 characters.
    bool IsPainted(const std::string& skin) {
        constexpr size_t longestName = 20;
        return skin.size() > longestName;
    }
    void PutOnSkin(const Ref<PlayerSuit>& body, const std::string& skin) {
        if (!UserSuits::IsSupportSkins(body->suitId)) return;
        const Ref<Model> model = body->Object()->Get<Model>();
        const std::string figure = IsPainted(skin) ? "painted" : skin;
        // A plain skin gets an empty material, which takes away the paint of the one before.
        model->SetMaterial(IsPainted(skin) ? TextureTexts::ConverStringToMaterial(skin) : Material());
        // For a figure that there isn't, the model keeps the path it had.
        if (ModelData::Find(figure)) model->SetPath(figure);
    }
}

static const Thing things[] = {
    {PrizeType::SKIN, "Skin", &PlayerLook::skin, &UserSkins::GetUglyNameCurrentSkin, &PutOnSkin},
};

// --- Whose it is

static constexpr const char* suitProperty = "Suits";

PlayerLook PlayerLook::Own() {
    PlayerLook own{.suit = UserSuits::Instance().CurrentSuit, .armor = ArmorController::Instance()->curSet()};
    for (const Thing& thing : things) own.*thing.worn = thing.own();
    return own;
}
static bool IsOf(PrizeType kind, const std::string& item) {
    // A painted picture is no item with a kind of its own, so it is recognized by its length.
    return ItemKind::OfItem(item).type == kind || (kind == PrizeType::SKIN && IsPainted(item));
}
PlayerLook PlayerLook::Of(const Relay::Player& player) {
    const RelayProperties& told = player->Properties();
    PlayerLook look;
    // What he hasn't told keeps the value a new look starts with: suit 0 and "skin1".
    look.suit = told.Get<int>(suitProperty).value_or(look.suit);
    for (const Thing& thing : things)
        look.*thing.worn = told.Get<std::string>(thing.property).value_or(look.*thing.worn);
    return look.Believable();
}
PlayerLook PlayerLook::Believable() const {
    PlayerLook look{.armor = armor};
    if (UserSuits::GetSuitObject(suit)) look.suit = suit;
    // Starts from a fresh look and takes over only what fits its row, so an item of the wrong kind
    // ends as the default.
    for (const Thing& thing : things)
        if (IsOf(thing.kind, this->*thing.worn)) look.*thing.worn = this->*thing.worn;
    return look;
}
bool PlayerLook::Tell() const {
    const Relay::Player& me = Relay::LocalPlayer();
    RelayProperties news;
    const auto tell = [&](const char* property, const RelayProperties::Content& worn) {
        const auto known = me->Properties().Values().find(property);
        // Compared with what the room already has of this player, so unchanged values aren't sent
        // again.
        if (known == me->Properties().Values().end() || known->second != worn) news.Set(property, worn);
    };
    tell(suitProperty, suit);
    for (const Thing& thing : things) tell(thing.property, this->*thing.worn);
    if (news.Values().empty()) return false;
    me->SetProperties(news);
    return true;
}

bool PlayerLook::Wears(PrizeType kind) {
    using enum PrizeType;
    // These three have no row in the table and must be named here.
    return kind == ARMOR || kind == SUIT || kind == CUSTOM_SKIN || std::ranges::count(things, kind, &Thing::kind) > 0;
}
PlayerLook PlayerLook::With(PrizeType kind, const std::string& item) const {
    PlayerLook look = *this;
    if (kind == PrizeType::ARMOR) {
        // One piece changes only its own slot; suit, skin and the other pieces stay.
        look.armor.InSlot(ArmorItem::GetSlot(GameData::Text(item, "Type"))) = GameData::Text(item, "SetName");
        return look;
    }
    look.armor = {};
    if (kind == PrizeType::SUIT) look.suit = UserSuits::NumberOf(item);
    // A suit would hide the skin, so choosing one goes back to the default body.
    if (kind == PrizeType::SKIN || kind == PrizeType::CUSTOM_SKIN) look.suit = UserSuits::DEFAULT_SUIT;
    if (kind == PrizeType::CUSTOM_SKIN) look.skin = UserSkinsCustom::GetStringTexture(UserSkinsCustom::NumberOf(item));
    // CUSTOM_SKIN has no row, so the picture set above isn't overwritten by the item's name.
    for (const Thing& thing : things)
        if (thing.kind == kind) look.*thing.worn = item;
    return look;
}

// --- Onto a figure

static Ref<PlayerSuit> BodyOf(int suit, const Ref<SceneObject>& figure) {
    const Ref<PlayerSuit> now = figure->GetOrAdd<PlayerSuit>();
    if (now->suitId == suit) return now;
    const Template look = UserSuits::GetSuitObject(suit);
    if (!look) {
        Log::Error("There is no suit " + std::to_string(suit));
        // An unknown suit leaves him in the body he has.
        return now;
    }
    const Ref<PlayerSuit> body = Copy(look, figure->Parent())->Add<PlayerSuit>();
    body->suitId = suit;
    body->Object()->SetSiblingIndex(figure->SiblingIndex());  // who looks for his limbs still finds both in this frame
    figure->Destroy();
    return body;
}

static bool ShowsPaint(const PlayerLook& look) { return IsPainted(look.skin) && UserSuits::IsSupportSkins(look.suit); }
// The vest that everybody has from the start would hide the
// largest thing that one paints: it protects without being seen.
static ArmorSet SeenArmor(const PlayerLook& look) {
    // Changes a copy only: worn keeps the vest, just the picture goes without it.
    ArmorSet seen = look.armor;
    if (ShowsPaint(look) && seen.GetKeyInSlot(ArmorSlot::Body) == "Body_Simple") seen.setBody = ArmorSet::None;
    return seen;
}

// May destroy the figure it is given, when the suit is another one. Callers must go on with the
// body that is returned.
Ref<PlayerSuit> PlayerLook::PutOn(const Ref<SceneObject>& figure) const {
    const Ref<PlayerSuit> body = BodyOf(suit, figure);
    // Stores the new look and hands out the old one in one step, so the loop can compare them.
    const PlayerLook before = std::exchange(body->worn, *this);
    // Only what differs is put on, which spares turning a long painted string into a material
    // again.
    for (const Thing& thing : things)
        if (before.*thing.worn != this->*thing.worn) thing.putOn(body, this->*thing.worn);
    body->Object()->GetOrAdd<ArmorWearer>()->WearArmor(SeenArmor(*this));
    return body;
}
void PlayerLook::PutOnArms(const Ref<SceneObject>& arms, const PlayerSuit& figure) const {
    const Ref<Model> body = figure.Object()->Get<Model>(), model = arms->Get<Model>();
    // The arms follow the path of the body, so the figure must be dressed first: "painted" becomes
    // "arms-painted".
    model->SetPath("arms-" + body->Path());
    model->SetMaterial(ShowsPaint(*this) ? TextureTexts::ConverStringToMaterial(skin) : Material());
    arms->GetOrAdd<ArmorWearer>()->WearArmor(SeenArmor(*this));
}
