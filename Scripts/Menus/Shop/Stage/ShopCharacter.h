#pragma once
#include "ArmorSet.h"
#include "Engine/Engine.h"

class Parashute;
class TrailPlayer;

// The player's character outside of battles. It looks as he does, until it is shown something else.
class ShopCharacter : public Component {
public:
    const Ref<SceneObject>& Figure() const { return _figure; }

    void ResetModel();  // as the player is now
    void SetUpSuit(int suitId);
    void SetSkin(const std::string& skin);  // without a suit
    void WearArmor(const ArmorSet& set);
    void TryArmor(const ArmorSet& set);  // his arms at rest, since they would hide it
    void Hold(const std::string& weapon);
    void PlayEmotion(const std::string& emotion);  // again and again
    void Rejoice(bool overWeapon);                 // once, where he stands
    bool MakesGesture() const;
    void SpawnFlier(const std::string& flier);  // he hangs on it
    void SpawnTrail(const std::string& trail);  // he falls, and it follows him

private:
    Ref<SceneObject> _figure;  // the one to begin with
    int _suitId = -1;
    Ref<Parashute> _flier;
    Ref<TrailPlayer> _trail;
    Routine _emotion;

    bool _isOld = false;  // the player has changed what he wears since

    void OnCreated() override;
    void OnActivated() override;
    void Refresh();
    void Fly(const std::string& state);
    void ShowWeapon(bool shown) const;
    void EmptyHands();
    Routine Repeat(std::string gesture);
    Routine RejoiceOnce(bool overWeapon);

    DESCRIBE(ShopCharacter, (Component), (ResetModel, SetUpSuit, SetSkin, Hold, PlayEmotion, SpawnFlier, SpawnTrail), (_figure))
};
