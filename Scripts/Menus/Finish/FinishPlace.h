#pragma once
#include "BattleResults.h"
#include "Engine/Data/GameData.h"
#include "Engine/Engine.h"

// Behind the result lies the map of the match, as it looks from a place where the player's figure stands well. Maps
// without such a place borrow the harbor's. What a place has below `Won` is only there after a victory.
class FinishPlace : public Component {
private:
    Ref<SceneObject> _figure;

    void OnCreated() override {
        const std::string places = "UI/Battle/Finish/Places/";
        const Template own(places + GameData::Text(BattleResults::Map, "map"));
        const Ref<SceneObject> place = Copy(own ? own : Template(places + "harbor"), Object());
        const Ref<SceneObject> won = place->Child("Won");
        if (won) won->SetActive(BattleResults::MatchResult == MatchResult::Win);
        _figure->SetLocalPose(place->Child("Stand")->WorldPose());
    }

    DESCRIBE(FinishPlace, (Component), (), (_figure))
};
