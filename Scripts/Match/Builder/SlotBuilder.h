#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// A place of the builder's palette: a picture of something, and how many of it are left.
class SlotBuilder : public Component {
public:
    const std::string& NameElement() const { return nameElement; }
    void SetElement(const std::string& name);
    virtual void UpdateCount() {}

protected:
    std::string nameElement;

    void Explain(bool isTouched) const;  // what lies here: while the mouse or a finger is on it

private:
    Ref<TextureWidget> _picture;

    DESCRIBE(SlotBuilder, (Component), (NameElement), (_picture))
};

// A block or a point: dragged out of the palette it stands on the map. Of
// blocks one reads how many are left, of points how many stand: all have to.
class SlotBuilderElements : public SlotBuilder, public TouchNotices {
public:
    void UpdateCount() override;

private:
    Ref<Label> countElements;
    Ref<SceneObject> indicator;  // some of these points are still to be set
    Ref<SceneObject> _shade;     // none is left
    Vector2 _scrollStartPos;
    int _finger = -1;  // that presses it; another one may rest on the map
    bool _isOut = false;

    bool IsUsedUp() const;
    void OnHover(bool hovered) override { Explain(hovered); }
    void OnPress(bool pressed) override;
    void OnClick() override;
    void OnFrame() override;
    void CreateElement();
    void HoldList();

    DESCRIBE(SlotBuilderElements, (SlotBuilder), (), (countElements, indicator, _shade))
};

// A land, a surface, a sky or surroundings: the map has it with one press.
class SlotBuilderTerrain : public SlotBuilder, public TouchNotices {
public:
    void UpdateCount() override;

private:
    void OnHover(bool hovered) override { Explain(hovered); }
    void OnPress(bool pressed) override { Explain(pressed); }
    void OnClick() override;

    DESCRIBE(SlotBuilderTerrain, (SlotBuilder), ())
};
