#pragma once
#include "Engine/Engine.h"
#include "PlayerLook.h"

class Parashute;
class TrailPlayer;

// The player's character outside of battles. It looks as he does, until it is shown something else.
class ShopCharacter : public Component {
public:
    const Ref<SceneObject>& Figure() const { return _figure; }
    PlayerLook Own() const;  // the player's, perhaps without his suit

    void ResetModel();                   // as the player is now
    void TryOn(const PlayerLook& look);  // his arms at rest, since they would hide it
    void SetUpSuit(int suitId);
    bool IsSuitOff() const;
    void SwitchSuitToDefault();             // he is seen without his suit, or in it again; in battle he still wears it
    void SetSkin(const std::string& skin);  // without a suit
    void Hold(const std::string& weapon);
    void PlayEmotion(const std::string& emotion);  // again and again
    void Rejoice(bool overWeapon);                 // once, where he stands
    bool MakesGesture() const;
    void SpawnFlier(const std::string& flier);  // he hangs on it
    void SpawnTrail(const std::string& trail);  // he falls, and it follows him

private:
    Ref<SceneObject> _figure;  // the one to begin with
    PlayerLook _own;           // the player's, when the figure was last dressed
    int _suitOff = 0;          // the suit that is taken off here; if he puts on another one, that is seen
    Ref<Parashute> _flier;
    Ref<TrailPlayer> _trail;
    Routine _emotion;

    void OnCreated() override;
    void OnActivated() override { ResetModel(); }  // much may have changed while nobody saw him
    void OnFrame() override;
    void CatchString(const std::string& word);
    void Wear(const PlayerLook& look);
    void WearArmor(const ArmorSet& set);
    void Fly(const std::string& state);
    void ShowWeapon(bool shown) const;
    void EmptyHands();
    Routine Repeat(std::string gesture);
    Routine RejoiceOnce(bool overWeapon);

    DESCRIBE(ShopCharacter, (Component), (ResetModel, SetUpSuit, SetSkin, Hold, PlayEmotion, SpawnFlier, SpawnTrail),
        (_figure))
};
