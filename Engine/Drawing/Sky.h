#pragma once

// Whether it is light or dark outside. Follows the sun of the scene, until someone decides for as long as the scene is
// there; then the evening comes, or goes, within seconds.
class Sky {
public:
    static bool IsDark();
    static void SetDark(bool dark);
    static void FollowSun();

    // How far it is from day (0) to evening (1); below 0 as the scene has it.
    static float Dusk();
};
