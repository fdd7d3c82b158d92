/*
 * Lets references notice the end of what they point at, and puts off freeing its memory. An object
 * borrows a mark when it is made; Die raises the mark's generation, which blinds the references,
 * and gives the mark back for the next object.
 */
#include "Ref.h"

#include <deque>
#include <stdexcept>
#include <string>
#include <vector>

namespace {
    struct Marks {
        // A deque, since growing it at the end leaves the marks where they are, and references
        // hold their addresses.
        std::deque<LifeMark> all;
        std::vector<LifeMark*> free;
    };
    // Only the main loop makes and destroys objects. Never destroyed
    // itself: references in static variables outlast everything else.
    Marks& TheMarks() {
        static Marks& marks = *new Marks;
        return marks;
    }

    auto& buried = *new std::vector<Referable*>;
}

Referable::Referable() {
    Marks& marks = TheMarks();
    if (marks.free.empty()) {
        _life = &marks.all.emplace_back();
    } else {
        _life = marks.free.back();
        marks.free.pop_back();
    }
    _life->owner = this;
    // If the first owner had generation 1, its death makes that 2 and the next owner starts with
    // 2, so old references with 1 still read none.
    _generation = _life->generation;
}

Referable::~Referable() {
    if (IsAlive()) Die();
}

void Referable::Die() {
    // A second pass would list the mark as free twice, and two objects would share it.
    if (!IsAlive()) return;
    _life->generation.fetch_add(1);
    Marks& marks = TheMarks();
    marks.free.push_back(_life);
}

std::string TypeMark::Name() const {
    const std::string_view whole = signature;  // "... [T = ItemPerks::Perk]"
    const size_t at = whole.rfind("T = ") + 4;
    std::string name(whole.substr(at, whole.size() - at - 1));
    constexpr std::string_view unnamed = "(anonymous namespace)::";
    for (size_t found; (found = name.find(unnamed)) != name.npos;) name.erase(found, unnamed.size());
    for (size_t colons; (colons = name.find("::")) != name.npos;) name.replace(colons, 2, ".");
    return name;
}

void FailAbsent(const TypeMark& what) {
    throw std::runtime_error("a " + what.Name() + " is used here that is absent or destroyed");
}

void Burial::Take(Referable* dead) { buried.push_back(dead); }

void Burial::Clear() {
    // What is freed may let go of others, so look again until nothing changes.
    for (bool freed = true; freed;) {
        // Deleted after the walk, as a destructor might bury something more and change the list.
        std::vector<Referable*> ready;
        std::erase_if(buried, [&](Referable* dead) {
            const bool isReady = dead->_keepers == 0;
            if (isReady) ready.push_back(dead);
            return isReady;
        });
        for (Referable* dead : ready) delete dead;
        freed = !ready.empty();
    }
}
