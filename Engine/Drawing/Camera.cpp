/*
 * Converts between world positions, shares of the view from 0 to 1 and pixels, and keeps the list
 * of active cameras that the lookups search. The conversions share one measure, half the height of
 * the view, which is fixed for an orthographic camera and otherwise grows with depth.
 */
#include "Camera.h"

#include <algorithm>

#include "Engine/Program/Screen.h"
#include "Painting/Painter.h"

// Plain pointers, so a camera must be deactivated before it is destroyed.
static std::vector<Camera*> active;  // in the order of activation

void Camera::OnActivated() { active.push_back(this); }
void Camera::OnDeactivated() { std::erase(active, this); }

void Camera::SetFieldOfView(float degrees) {
    // Written as a negation so that NaN, which fails both comparisons, is refused as well.
    if (!(degrees >= 1 && degrees <= 179)) throw BadValue("a field of view lies between 1 and 179 degrees");
    _fieldOfView = degrees;
}

int Camera::PixelWidth() const { return Screen::Width(); }
int Camera::PixelHeight() const { return Screen::Height(); }

Vector3 Camera::ToViewport(const Vector3& world) const {
    const Vector3 seen = Object()->ToLocal(world);
    // With 90 degrees and a depth of 10, half is 10, so a point 5 above the axis lands at 0.5 + 5
    // / 10 / 2 = 0.75. Behind the camera half is negative and mirrors x and y, so check z.
    const float half = orthographicSize > 0 ? orthographicSize : seen.z * std::tan(_fieldOfView / 2 / Degrees);
    // A point level with a perspective camera would divide by zero; it gets the centre.
    if (half == 0) return {0.5f, 0.5f, seen.z};
    return {0.5f + seen.x / half / Screen::AspectRatio() / 2, 0.5f + seen.y / half / 2, seen.z};
}

Vector3 Camera::ToScreen(const Vector3& world) const {
    const Vector3 share = ToViewport(world);
    return {share.x * float(PixelWidth()), share.y * float(PixelHeight()), share.z};
}

Vector3 Camera::FromScreen(const Vector3& screen) const {
    // Undoes ToScreen, with z as the depth: at a width of 800, pixel 600 gives x = 0.5.
    const float half = orthographicSize > 0 ? orthographicSize : screen.z * std::tan(_fieldOfView / 2 / Degrees);
    const float x = screen.x / float(PixelWidth()) * 2 - 1, y = screen.y / float(PixelHeight()) * 2 - 1;
    return Object()->ToWorld({x * half * Screen::AspectRatio(), y * half, screen.z});
}

Ray Camera::ViewportRay(const Vector2& share) const {
    // Taken at a depth of 1, to match the Forward added below.
    const float half = orthographicSize > 0 ? orthographicSize : std::tan(_fieldOfView / 2 / Degrees);
    const Vector3 aside{(share.x * 2 - 1) * half * Screen::AspectRatio(), (share.y * 2 - 1) * half, 0};
    // Orthographic rays are parallel and differ in their start; perspective rays share the start
    // and differ in direction.
    if (orthographicSize > 0) return {Object()->ToWorld(aside), Object()->Forward()};
    return {Object()->Position(), Object()->DirectionToWorld((aside + Vector3::Forward).Normalized())};
}

Ray Camera::ScreenRay(const Vector2& pixel) const {
    return ViewportRay({pixel.x / float(PixelWidth()), pixel.y / float(PixelHeight())});
}

Texture Camera::Render(int width, int height) const { return Painter::Render(*this, width, height); }

std::vector<Ref<Camera>> Camera::All() {
    std::vector<Ref<Camera>> all(active.begin(), active.end());
    // Stable, so cameras of equal order stay in the order of activation.
    std::ranges::stable_sort(all, {}, [](const Ref<Camera>& camera) { return camera->order; });
    return all;
}

Ref<Camera> Camera::Main() {
    // Goes by activation, not by order.
    const auto found = std::ranges::find_if(active, &Camera::main);
    return found == active.end() ? nullptr : *found;
}

Ref<Camera> Camera::OfLayer(int layer) {
    // The lowest order wins, since All is sorted.
    for (const Ref<Camera>& camera : All())
        if (camera->layers.Has(layer)) return camera;
    return {};
}
