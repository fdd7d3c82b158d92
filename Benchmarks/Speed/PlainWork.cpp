/*
 * Makes 5,000 things on the heap that point to one another, and steps through them twelve times
 * for each Do. One in eight looks up a name in the shared table and changes whom it points to; the
 * rest chase theirs. Places, speeds and pointers carry over from one Do to the next.
 */
#include "PlainWork.h"

#include <cmath>
#include <random>

static constexpr size_t Many = 5000;

PlainWork::PlainWork() {
    // The fixed seed draws the same things in each run.
    std::mt19937 chance(1);
    for (size_t i = 0; i < Many; i++) {
        if (i % 8) _things.push_back(std::make_unique<Follower>());
        else _things.push_back(std::make_unique<Chooser>());
        Thing& thing = *_things.back();
        thing.name = "Thing of the plain work " + std::to_string(i);
        for (float& at : thing.place) at = float(chance() % 1000);
        // The pointer stays good while the list grows, since growing moves the owners and not the
        // things.
        _names[thing.name] = &thing;
    }
    // This needs a pass of its own, as the other one may come later in the list. A thing can also
    // draw itself.
    for (const auto& thing : _things) thing->other = _things[chance() % Many].get();
}

void PlainWork::Do() {
    constexpr int rounds = 12;  // the first one finds in the processor's memory what others have left there
    for (int i = 0; i < rounds; i++)
        for (const auto& thing : _things) thing->Step(*this);
}

// Goes after the other one.
void PlainWork::Follower::Step(const PlainWork&) {
    float way[3], square = 0;
    for (int i = 0; i < 3; i++) {
        way[i] = other->place[i] - place[i];
        square += way[i] * way[i];
    }
    const float away = std::sqrt(square);
    for (int i = 0; i < 3; i++) {
        // The limit also prevents a division by zero when both are in the same place.
        if (away > 1) speed[i] += way[i] / away * 0.01f;
        else speed[i] *= 0.5f;
        place[i] += speed[i];
    }
}

// Looks for whoever has the name that comes next.
void PlainWork::Chooser::Step(const PlainWork& work) {
    // The number follows the last space of the name. After 4999 comes 0 again, so the search stays
    // among the names there are.
    const size_t number = std::stoul(other->name.substr(other->name.rfind(' ') + 1));
    const auto found = work._names.find("Thing of the plain work " + std::to_string((number + 1) % Many));
    if (found != work._names.end()) other = found->second;
}
