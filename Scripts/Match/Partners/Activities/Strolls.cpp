/*
 * Walks to a spot near somebody or near home, rests, and walks to the next one, for as long as the
 * warm-up lasts. Arrive sets the rest and the new goal together, so he stands first and goes when
 * the rest is over. Being lost on the way counts as arriving.
 */
#include "Strolls.h"

#include "BattleButtons.h"
#include "Engine/Data/GameData.h"
#include "PlayerEmotionController.h"

bool Strolls::Act() {
    if (Partner::Now() != Partner::Stage::WarmUp) return false;
    if (_he.body->emotionEnabled) return true;
    if (Time::Now() < _he.rests) _he.StandAndLook();
    else if (!_he.feet.IsNear(_goal) && !_he.feet.IsLost()) _he.GoOn(_goal);
    else Arrive();
    return true;
}

void Strolls::Arrive() {
    constexpr float round = 7;
    _he.rests = Time::Now() + Random::Between(0.5f, 4.f);
    const std::vector<Ref<TargetableObject>>& people = TargetableObject::All();  // he may be the one himself
    // An empty list has to mean home, as it is indexed below otherwise.
    const bool goesHome = people.empty() || Random::Share() < 0.3f;
    const Vector3 somebody =
        goesHome ? _home : people[size_t(Random::Between(0, int(people.size())))]->Object()->Position();
    const Vector3 aside = Random::InSphere() * round;
    _goal = _he.feet.ReachableNear(somebody + Vector3{aside.x, 0, aside.z});

    // One arrival in four ends in a jump; of the others one in four may bring a gesture, about 19
    // in 100 of all.
    if (Random::Share() < 0.25f) return BattleButtons::Jump();
    const std::vector<std::string>& gestures = GameData::Items("Emotions");
    if (Random::Share() > 0.25f || gestures.empty()) return;
    const std::string& gesture = gestures[size_t(Random::Between(0, int(gestures.size())))];
    _he.body->Object()->Get<PlayerEmotionController>()->StartAnimation(gesture);
}
