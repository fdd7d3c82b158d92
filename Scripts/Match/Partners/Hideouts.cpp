#include "Hideouts.h"

#include "PlayerManager_2.h"
#include "RoomValues.h"

// A few steps now and then are no way out.
void Hideouts::Watch() {
    constexpr double often = 1;
    constexpr float step = 8;  // meters
    if (Time::Now() < _looks) return;
    _looks = Time::Now() + often;
    std::erase_if(_stays, [](const Stay& stay) { return !stay.who || !stay.who->IsEnemy(); });
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        if (one->Object() == _me || !one->IsEnemy()) continue;
        const Vector3 place = one->Object()->Position();
        const auto known = std::ranges::find(_stays, one, &Stay::who);
        if (known == _stays.end()) _stays.push_back({one, place, Time::Now()});
        else if (Vector3::Distance(known->place, place) > step) *known = {one, place, Time::Now()};
    }
}

bool Hideouts::Hides(const TargetableObject& somebody) const {
    constexpr double patience = 40;
    return std::ranges::any_of(_stays, [&](const Stay& stay) { return stay.who.Get() == &somebody && Time::Now() > stay.since + patience; });
}

// Whoever hides himself looks for nobody, and people may do as they like.
bool Hideouts::IsNearest(const Vector3& place) const {
    const float away = Vector3::Distance(_me->Position(), place);
    return std::ranges::none_of(TargetableObject::All(), [&](const Ref<TargetableObject>& one) {
        const Ref<PlayerManager_2> player = one->Object()->Get<PlayerManager_2>();
        const bool isPartner = player && one->Object() != _me && !player->dead && player->Owner() && RoomValues::GetPlayerBool(player->Owner(), "Partner");
        return isPartner && !Hides(*one) && Vector3::Distance(one->Object()->Position(), place) < away;
    });
}

std::optional<Vector3> Hideouts::ToSearch(float about) const {
    for (const Stay& stay : _stays)
        if (stay.who && stay.who->IsEnemy() && Hides(*stay.who) && IsNearest(stay.place)) return stay.place + Random::InSphere() * about;
    return {};
}
