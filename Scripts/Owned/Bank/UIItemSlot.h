#pragma once
#include "BlueprintPack.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "Prize.h"

// A card that shows something that is in a pack, or that came
// out of one. It may lie on its face until it is turned over.
class UIItemSlot : public Component {
public:
    void Init(const Blueprint& item);
    void Init(const Prize& prize);
    void Turn(bool faceUp) {
        _face->SetActive(faceUp);
        _back->SetActive(!faceUp);
    }

private:
    Ref<SceneObject> _face, _back;
    Ref<Label> labelTitle, labelCount;  // small cards have no title
    Ref<TextureWidget> textureItem;

    void Show(const Texture& picture, const std::string& title, int count, int rank);

    DESCRIBE(UIItemSlot, (Component), (), (_face, _back, labelTitle, labelCount, textureItem))
};
