/*
 * Works out a small turn of the view for one physics step, toward an enemy near the crosshair. Of
 * the targets that pass the tests of distance, angle, enmity and box, it keeps the one whose
 * middle on the screen is nearest to the crosshair. The ray for sight comes last, so it is cast
 * just for those that pass the rest.
 */
#include "AutoAim.h"

Vector2 AutoAim::WayTo(const ScreenBox& box) {
    // The crosshair is at zero: a box from 2 to 6 gives 2, one from -6 to -2 gives -2, one from -1
    // to 3 gives 0.
    const auto edge = [](float low, float high) { return low > 0 ? low : high < 0 ? high : 0; };
    return {edge(box.left, box.right), edge(box.bottom, box.top)};
}

// Near the crosshair, and the nearer to it the farther off he is.
bool AutoAim::IsAimedAt(const Vector3& place, float distance, const Camera& camera) {
    constexpr float narrows = 0.55f, farthest = 40;  // for each meter, up to so many
    const Vector3 way = place - camera.Object()->Position();
    // With a field of view of 60 degrees this is about 9.2 degrees at 10 meters, and about 2.6
    // from 40 meters on.
    const float wide = camera.FieldOfView() / (1 + narrows * std::min(distance, farthest));
    return Vector3::Angle(camera.Object()->Forward(), way) < wide;
}

bool AutoAim::IsSeen(const TargetableObject& target, const Vector3& eyes) {
    static const LayerMask layers = Value("Default Terrain Player Bot").As<LayerMask>();
    const Vector3 way = target.Middle() - eyes;
    const std::optional<Hit> hit = Physics::Ray(eyes, way.Normalized(), way.Length(), layers);
    // A ray that hits nothing counts as a free view.
    return !hit || hit->object == target.Object() || hit->object->IsBelow(*target.Object());
}

Vector3 AutoAim::CalculateAutoAim(const Vector3& eyes, float aimCoef, float reach) {
    constexpr float near = 10, catches = 15;  // meters, to which one runs with a blade; sides of his box around it
    constexpr float narrow = 1.5f, slow = 0.01f, fast = 0.35f;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return {};
    std::optional<ScreenBox> best;
    for (const Ref<TargetableObject>& target : TargetableObject::All()) {
        const float distance = Vector3::Distance(target->Middle(), eyes);
        if (distance > std::max(reach, near) || !IsAimedAt(target->Middle(), distance, *camera) || !target->IsEnemy())
            continue;
        const std::optional<ScreenBox> box = ScreenBox::Of(*target, *camera);
        if (!box || (best && box->Middle().Length() >= best->Middle().Length())) continue;
        const float around = catches / 2 * std::max(box->right - box->left, box->top - box->bottom);
        if (std::abs(box->Middle().x) < around && std::abs(box->Middle().y) < around && IsSeen(*target, eyes))
            best = box;
    }
    if (!best) return {};
    const Vector2 way = WayTo(*best);
    if (way.Length() == 0) return {};
    // Dividing by the length leaves only the direction, so the step is equally large near and far.
    // A way of (3, 4) with fast and a factor of 1 gives a speed of 0.07, thus -0.28 of pitch and
    // 0.21 of yaw.
    const float speed = (best->right - best->left < narrow ? slow : fast) / aimCoef / way.Length();
    return {-way.y * speed, way.x * speed, 0};
}
