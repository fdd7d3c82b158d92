#include "AutoAim.h"

#include "Engine/Program/Window.h"
#include "PlayerManager_2.h"

Vector2 AutoAim::Box::Way() const {
    const auto edge = [](float low, float high) { return low > 0 ? low : high < 0 ? high : 0; };
    return {edge(left, right), edge(bottom, top)};
}

std::optional<AutoAim::Box> AutoAim::BoxOf(const TargetableObject& target, const Camera& camera) {
    constexpr float far = 1e6f;
    Box box{far, -far, far, -far};
    for (int corner = 0; corner < 8; corner++) {
        const Vector3 out{corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f};
        const Vector3 seen = camera.ToScreen(target.Middle() + target.size * out);
        if (seen.z <= 0) return {};
        const float x = seen.x - float(Window::Width()) / 2, y = seen.y - float(Window::Height()) / 2;
        box = {std::min(box.left, x), std::max(box.right, x), std::min(box.bottom, y), std::max(box.top, y)};
    }
    return box;
}

// Near the crosshair, and the nearer to it the farther off he is.
bool AutoAim::IsAimedAt(const Vector3& place, float distance, const Camera& camera) {
    constexpr float narrows = 0.55f, farthest = 40;  // for each meter, up to so many
    const Vector3 way = place - camera.Object()->Position();
    return Vector3::Angle(camera.Object()->Forward(), way) < camera.FieldOfView() / (1 + narrows * std::min(distance, farthest));
}

bool AutoAim::IsSeen(const TargetableObject& target, const Vector3& eyes) {
    static const LayerMask layers = Value("Default Terrain Player Bot").As<LayerMask>();
    const Vector3 way = target.Middle() - eyes;
    const std::optional<Hit> hit = Physics::Ray(eyes, way.Normalized(), way.Length(), layers);
    return !hit || hit->object == target.Object() || hit->object->IsBelow(*target.Object());
}

Vector3 AutoAim::CalculateAutoAim(const Vector3& eyes, float aimCoef) {
    constexpr float farthest = 300, catches = 15;  // meters; sides of his box around it
    constexpr float narrow = 1.5f, slow = 0.01f, fast = 0.35f;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return {};
    std::optional<Box> best;
    for (const Ref<TargetableObject>& target : TargetableObject::All()) {
        const float distance = Vector3::Distance(target->Middle(), eyes);
        if (distance > farthest || !IsAimedAt(target->Middle(), distance, *camera) || !target->IsEnemy()) continue;
        const std::optional<Box> box = BoxOf(*target, *camera);
        if (!box || (best && box->Middle().Length() >= best->Middle().Length())) continue;
        const float reach = catches / 2 * std::max(box->right - box->left, box->top - box->bottom);
        if (std::abs(box->Middle().x) < reach && std::abs(box->Middle().y) < reach && IsSeen(*target, eyes)) best = box;
    }
    if (!best) return {};
    const Vector2 way = best->Way();
    if (way.Length() == 0) return {};
    const float speed = (best->right - best->left < narrow ? slow : fast) / aimCoef / way.Length();
    return {-way.y * speed, way.x * speed, 0};
}
