#pragma once
#include "BattleRoyaleResources.h"
#include "Engine/Interface/Label.h"
#include "RunningMatch.h"

// Says how much of a resource the player has gathered. Outside a match nothing.
class ResourceLabel : public Label {
public:
    BattleRoyaleResources::ResType type = BattleRoyaleResources::ResType::STEEL;

private:
    void OnCreated() override { BattleRoyaleResources::onChanged.Add({this, &ResourceLabel::ShowAmount}); }
    void OnActivated() override {
        Label::OnActivated();
        ShowAmount();
    }
    void ShowAmount() {
        SetText(RunningMatch::IsOn() ? std::to_string(BattleRoyaleResources::Instance().GetResByResType(type)) : "");
    }

    DESCRIBE(ResourceLabel, (Label), (type))
};
