#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TextureWidget.h"

// Lets the picture beside it wander on and on, such as the background of the shop.
class ParallaxScroll : public Component {
public:
    enum class ScrollType { Horizontal, Vertical };

    void Move(bool move, bool resetPosition);
    void SetTexture(const Texture& texture) { _texture->SetTexture(texture); }
    void SetTexture(const Texture& texture, const Color& color) {
        _texture->SetTexture(texture);
        _texture->SetColor(color);
    }

private:
    float _speed = 1;  // widths of the picture a second
    ScrollType _scrollType = ScrollType::Horizontal;
    bool _ignoreTimeScale = true;
    Ref<TextureWidget> _texture;
    bool _isMove = false;
    float _elapsedTime = 0;

    void OnCreated() override { _texture = Object()->Get<TextureWidget>(); }
    void OnFrame() override;

    DESCRIBE(ParallaxScroll, (Component), (Move), (_speed, _scrollType, _ignoreTimeScale, _isMove))
};
DESCRIBE_ENUM(ParallaxScroll::ScrollType, (Horizontal, Vertical))
