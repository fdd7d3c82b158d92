#pragma once

// Whether it is light or dark outside. Follows the sun of the scene, until someone decides.
class Sky {
public:
    static bool IsDark();
    static void SetDark(bool dark);
    static void FollowSun();
};
