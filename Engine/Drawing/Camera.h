#pragma once
#include "Engine/Maths/Color.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Objects/SceneObject.h"
#include "Texture.h"

struct Ray {
    Vector3 origin, direction;
    Vector3 At(float distance) const { return origin + direction * distance; }
};

enum class Clearing { Sky, Color, Depth };
DESCRIBE_ENUM(Clearing, (Sky, Color, Depth))

// Looks at the scene along +z of its object. Places on the screen
// are in pixels from the lower left; z is the distance ahead.
class Camera : public Component {
public:
    bool main = false;  // may be the main camera
    // That it draws. By default not what other cameras are for: panels,
    // prizes, the player's own arms, and the stage of the shop.
    LayerMask layers = LayerMask::All().Without(5).Without(8).Without(18).Without(20);
    int order = 0;  // lower ones draw first
    Clearing clearing = Clearing::Sky;
    Color background = Color::Black;
    float orthographicSize = 0;  // half the height in meters; 0: in perspective
    float nearPlane = 0.05f, farPlane = 2000;

    float FieldOfView() const { return _fieldOfView; }  // up and down, in degrees
    void SetFieldOfView(float degrees);
    int PixelWidth() const;
    int PixelHeight() const;

    Vector3 ToScreen(const Vector3& world) const;
    Vector3 ToViewport(const Vector3& world) const;  // x and y from 0 to 1
    Vector3 FromScreen(const Vector3& screen) const;
    Ray ScreenRay(const Vector2& pixel) const;
    Ray ViewportRay(const Vector2& share) const;

    // Draws what this camera sees now, with depth, into a picture that can be read. None without a window.
    Texture Render(int width, int height) const;

    // The first one that may be it, is enabled and stands on an active object; there may be none.
    static Ref<Camera> Main();
    static Ref<Camera> OfLayer(int layer);  // that draws a layer
    static std::vector<Ref<Camera>> All();  // active ones, in the order in which they draw

private:
    float _fieldOfView = 58;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(Camera, (Component),
        (main, layers, order, clearing, background, orthographicSize, nearPlane, farPlane, FieldOfView, SetFieldOfView,
            PixelWidth, PixelHeight, ToScreen, ToViewport),
        (_fieldOfView))
};
