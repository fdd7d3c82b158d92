#include "PlaceInList.h"

#include "Engine/Time/Time.h"
#include "Panel.h"
#include "Touches.h"

static constexpr double quick = 0.25;  // seconds: nobody has seen it yet

// The list has one, too.
void PlaceInList::OnCreated() {
    const Ref<ScrollView> list = Object()->GetAbove<ScrollView>();
    if (list && list->Object() != Object()) _list = list->Object()->Get<PlaceInList>();
}
void PlaceInList::OnActivated() {
    if (_list) Come();
    else _came = Time::Real();
}
// What comes up with the whole list is where he expects it.
void PlaceInList::Come() {
    const bool isThere = _list->_came >= 0;
    if (isThere && Time::Real() >= _list->_came + quick) _came = Time::Real();
}

void PlaceInList::OnAfterUpdates() {
    constexpr float moves = 1, slides = 60;  // units, and units a second
    if (!_list) return;
    const SceneObject& list = *_list->Object();
    const Vector3 place = list.ToLocal(Object()->Position());
    const Vector2 inList{place.x, place.y}, seen = inList - list.Get<Panel>()->ClipOffset();
    const float way = (seen - _seen).Length();
    if (way > moves && (inList - _inList).Length() > moves) Come();
    else if (way > slides * Time::RealDelta()) _slid = Time::Real();
    _inList = inList;
    _seen = seen;
}

bool PlaceInList::IsSettled() const {
    constexpr double now = 0.05;  // seconds
    const bool isStopped = Touches::CurrentScheme() == Touches::Scheme::Touch && Time::Real() < _slid + now;
    return !_list || (Time::Real() >= _came + quick && !isStopped);
}
