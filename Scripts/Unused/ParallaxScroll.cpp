/*
 * Adds up time while Move has switched it on, and turns that time into the offset at which the
 * texture is drawn.
 */
#include "ParallaxScroll.h"

void ParallaxScroll::Move(bool move, bool resetPosition) {
    _isMove = move;
    if (move && resetPosition) _elapsedTime = 0;
}

void ParallaxScroll::OnFrame() {
    if (!_isMove) return;
    _elapsedTime += _ignoreTimeScale ? Time::RealDelta() : Time::Delta();
    // At speed 0.5, 3 seconds give a way of 1.5 and a share of 0.5. With a negative speed floor
    // still leaves a share of 0 or more.
    const float way = _elapsedTime * _speed, share = way - std::floor(way);  // so that it stays exact
    _texture->SetSource(_scrollType == ScrollType::Horizontal ? Vector2{share, 0} : Vector2{0, share}, {1, 1});
}
