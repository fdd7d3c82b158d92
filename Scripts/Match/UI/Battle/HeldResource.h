#pragma once
#include "BattleRoyaleResources.h"
#include "Engine/Interface/Interface.h"

// How much the player has gathered of a resource. What he has nothing of isn't there; more of it is noticed.
class HeldResource : public Component {
    BattleRoyaleResources::ResType type = BattleRoyaleResources::ResType::WOOD;
    Ref<TextureWidget> icon;
    Ref<Label> label;
    int _amount = 0;

    void OnCreated() override {
        icon->SetTexture(Texture::Load(BattleRoyaleResources::IconOf(type)));
        BattleRoyaleResources::onChanged.Add({this, &HeldResource::Show});
    }
    void OnFirstRun() override { Show(); }
    void Show() {
        const int before = std::exchange(_amount, BattleRoyaleResources::Instance().GetResByResType(type));
        Object()->SetActive(_amount > 0);
        label->SetText(std::to_string(_amount));
        const auto all = Object()->Parent()->Children();  // their frame is there as long as he has anything
        const auto isShown = [](const Ref<SceneObject>& one) { return one->OwnActive(); };
        Object()->Parent()->SetActive(std::ranges::any_of(all, isShown));
        if (_amount > before && IsActive()) Object()->Get<WidgetMotion>()->Play("amount grows");
    }

    DESCRIBE(HeldResource, (Component), (), (type, icon, label))
};
