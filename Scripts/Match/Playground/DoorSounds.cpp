/*
 * Between 3 and 8 degrees nothing changes, so a door that trembles there isn't heard again and
 * again.
 */
#include "DoorSounds.h"

void DoorSounds::OnFrame() {
    constexpr float opened = 8, shut = 3;  // degrees
    const float angle = Quaternion::Angle(_shut, Object()->LocalRotation());
    if (_isOpen ? angle > shut : angle < opened) return;
    _isOpen = !_isOpen;
    Sounds::PlayAt(_isOpen ? opens : closes, Object()->Position());
}
