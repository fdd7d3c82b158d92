/*
 * Keeps one thing as the errand, walks to it or breaks it frame by frame, and lets go of it when
 * the feet are lost or its time is up. Choosing happens about every two seconds, and at once when
 * the thing has gone or was given up. A new errand passes through SetOff, which tests whether it
 * can be reached and sets its deadline.
 */
#include "RunsErrands.h"

void RunsErrands::Interrupt(Interruption by) {
    if (by == Interruption::OtherGoal) _errand = Scavenger::Nothing;
}

bool RunsErrands::Act() {
    if (Time::Now() > _thinksAgain) Choose();
    const Scavenger::Thing* thing = Scavenger::Find(_errand);
    if (thing && (_he.feet.IsLost() || Time::Now() > _givesUp)) {
        _finds.GiveUp(_errand);
        Partner::Tell("gives up " + thing->item);
        thing = nullptr;
    }
    if (!thing && _errand != Scavenger::Nothing) {
        Choose();
        thing = Scavenger::Find(_errand);
    }
    if (!thing) return false;
    if (thing->type == TYPEOBJECT::RESOURCE_CONTAINER) _he.Break(*thing);
    else _he.GoOn(thing->pose.position);
    return true;
}

void RunsErrands::Choose() {
    constexpr double often = 2;
    _thinksAgain = Time::Now() + often;
    Scavenger::CraftBest();
    const bool isBusy = Scavenger::Find(_errand);
    const bool isQuiet = !_he.senses.Suspicion() && Arsenal::IsArmed();
    const bool mayBreak = isQuiet && (isBusy || Random::Share() < _he.temper.curiosity);
    const auto mayGo = [&](const Vector3& place) { return _he.storm.Allows(_he.Place(), place); };
    const int before = std::exchange(_errand, _finds.Choose(_he.Place(), mayBreak, mayGo));
    // An errand that stays the same keeps its deadline; otherwise thinking again every two seconds
    // would put it off for ever.
    if (_errand != Scavenger::Nothing && _errand != before) SetOff(*Scavenger::Find(_errand));
}

void RunsErrands::SetOff(const Scavenger::Thing& thing) {
    constexpr float pace = 2, time = 8, apart = 2;  // meters a second; seconds for the rest; from where one can stand
    const Vector3 place = thing.pose.position;
    _he.feet.SetOff();
    if (Vector3::Distance(_he.feet.ReachableNear(place), place) > apart) {
        _finds.GiveUp(std::exchange(_errand, Scavenger::Nothing));
        // At 0 the next frame chooses again instead of waiting out the two seconds.
        _thinksAgain = 0;
        return;
    }
    const float away = Vector3::Distance(place, _he.Place());
    // For 10 m he has 8 + 10 / 2 = 13 seconds.
    _givesUp = Time::Now() + time + away / pace;
    Partner::Tell("goes for " + thing.item + ", " + std::to_string(int(away)) + " m away");
}
