/*
 * Notices which enemies stay about one spot and offers that spot for a search. Watch brings the
 * records up to date once a second, and Hides and ToSearch judge by them, so Watch has to be
 * called regularly. Of several partners the nearest who isn't hiding himself gets the spot.
 */
#include "Hideouts.h"

#include "PlayerManager_2.h"
#include "RoomValues.h"

// Whoever stands still is soon looked for, whoever walks up and down in his house a little later.
void Hideouts::Watch() {
    constexpr double often = 1;
    if (Time::Now() < _looks) return;
    _looks = Time::Now() + often;
    // This comes before the loops below, which use stay.who without asking.
    std::erase_if(_stays, [](const Stay& stay) { return !stay.who || !stay.who->IsEnemy(); });
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Vector3 place = one->Object()->Position();
        if (one->Object() == _me || !one->IsEnemy() || std::ranges::count(_stays, one, &Stay::who)) continue;
        // Two records for each enemy: 30 seconds within 3 m, or 60 seconds within 10 m. One of
        // them is enough for Hides.
        _stays.push_back({one, 3, 30, place, Time::Now()});
        _stays.push_back({one, 10, 60, place, Time::Now()});
    }
    // The distance is measured from where the stay began, so slow creeping adds up: at 4 m the
    // shorter stay starts over, while the longer one runs on.
    for (Stay& stay : _stays)
        if (const Vector3 place = stay.who->Object()->Position(); Vector3::Distance(stay.place, place) > stay.room) stay.place = place, stay.since = Time::Now();
}

bool Hideouts::Hides(const TargetableObject& somebody) const {
    return std::ranges::any_of(_stays, [&](const Stay& stay) { return stay.who.Get() == &somebody && Time::Now() > stay.since + stay.patience; });
}

// Whoever hides himself looks for nobody, and people may do as they like.
bool Hideouts::IsNearest(const Vector3& place) const {
    const float away = Vector3::Distance(_me->Position(), place);
    return std::ranges::none_of(TargetableObject::All(), [&](const Ref<TargetableObject>& one) {
        const Ref<PlayerManager_2> player = one->Object()->Get<PlayerManager_2>();
        const bool isPartner = player && one->Object() != _me && !player->dead() && player->Owner() && RoomValues::GetPlayerBool(player->Owner(), "Partner");
        return isPartner && !Hides(*one) && Vector3::Distance(one->Object()->Position(), place) < away;
    });
}

std::optional<Vector3> Hideouts::ToSearch(float about) const {
    // The spot comes from the record, not from where the enemy stands now, and its scatter is
    // drawn anew at each call.
    for (const Stay& stay : _stays)
        if (stay.who && stay.who->IsEnemy() && Hides(*stay.who) && IsNearest(stay.place)) return stay.place + Random::InSphere() * about;
    return {};
}
