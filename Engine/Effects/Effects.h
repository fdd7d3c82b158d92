#pragma once
#include <functional>
#include <string_view>

#include "Engine/Maths/Color.h"
#include "Engine/Maths/Pose.h"
#include "Engine/Time/RunState.h"

class SceneObject;
template <class T>
class Ref;

// Effects that happen once at a place and are forgotten: shots, hits, explosions.
class Effects {
public:
    // Unknown names play nothing and log one line. Far away less is sent out; when all is full, the oldest goes first.
    // The tint is that of the suit that was hit, the ground that was stepped on.
    static void Play(std::string_view effect, const Pose& place, const Color& tint = Color::White);
    static void PlayToward(
        std::string_view effect, const Pose& place, const Vector3& target, const Color& tint = Color::White);
    // The place is that of the carrier, and goes along with it.
    static void PlayOn(std::string_view effect, const Ref<SceneObject>& carrier, const Color& tint = Color::White);
    static void Clear();

    // What pieces bounce off; physics fills it in.
    static inline std::function<bool(const Vector3&)> isSolid;

    // Of the pieces that effects send out, so many are: 0 to 1.
    static inline float share = 1;
    BEGINS_ANEW(share)

    static int Count();  // pieces alive
};
