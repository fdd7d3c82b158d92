#include "PlatformMove.h"

#include "DamageGetter.h"
#include "PlayerManager_2.h"

// The dead hold nothing up: where others no longer see him, his own game has him lie there until the end.
static bool IsLivingPlayer(const Collider& one) {
    const Ref<PlayerManager_2> player = one.Object()->Get<PlayerManager_2>();
    return player && !player->dead();
}

void PlatformMove::OnTriggerStays(const Ref<Collider>& other) {
    if (IsLivingPlayer(*other) || other->Object()->Get<DamageGetter>()) _isLoaded = true;
}

// It would press a player into the ground.
bool PlatformMove::IsSomebodyBelow() const {
    constexpr Vector3 room{1.2f, 1.1f, 1.2f};
    return std::ranges::any_of(Physics::OverlapBox(Object()->Position() - Vector3::Up * room.x, room),
        [](const Ref<Collider>& near) { return IsLivingPlayer(*near); });
}

// Whoever stands on it would be pressed against what hangs there.
bool PlatformMove::HasCeiling() const {
    constexpr float head = 2;
    constexpr Vector3 room{0.9f, 0.1f, 0.9f};
    return std::ranges::any_of(Physics::OverlapBox(Object()->Position() + Vector3::Up * head, room),
        [](const Ref<Collider>& near) { return !near->IsTrigger() && !near->Object()->GetAbove<PlayerManager_2>(); });
}

void PlatformMove::OnPhysicsStep() {
    constexpr float there = 0.00001f;
    const bool isThere = Vector3::Distance(_place, Goal()) < there;
    const bool goesOut = workOnCollide ? _isLoaded : _isOut != isThere;
    _isLoaded = false;
    if (goesOut != _isOut) {
        _isOut = goesOut;
        _glide = Glide(speed);
        const Ref<AudioSource> voice = Object()->GetOrAdd<AudioSource>();
        voice->SetClip(_isOut ? startMove : backMove);
        voice->Play();  // in place of that of the last way, if it still lasts
    }
    if (Goal().y < _place.y - there && IsSomebodyBelow()) return;
    if (Goal().y > _place.y + there && workOnCollide && HasCeiling()) return;
    _place = Vector3::Lerp(Goal(), _place, _glide.Advance(Time::Delta()));
    _body->MovePosition(Object()->Parent() ? Object()->Parent()->WorldPose().Point(_place) : _place);
}
