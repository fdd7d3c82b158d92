#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The eye before the figure: nearer and farther by the slider, the wheel or two fingers, which keep what is below them.
// The figure stands in the middle of the room that the panels leave.
class SkinEditorScale : public Component {
public:
    void LookAt(float height);  // meters above its middle, and near enough to paint there
    bool IsLookingAt(float height) const { return _zoom > 0 && std::abs(_middle.y - height) < 0.01f; }
    float Zoom() const { return _zoom; }
    void SetZoom(float share);  // 0: all of the figure; 1: a face

private:
    Ref<Slider> bar;
    Ref<Camera> camera;
    Ref<SceneObject> figure;        // below what turns it: so it turns around what one looks at
    Ref<Widget> _room;              // what the panels leave
    Vector2 _middle, _shownMiddle;  // what it looks at, in meters from the middle of the figure
    float _zoom = 0, _shown = 0;
    bool _isZooming = false;  // with two fingers
    float _before = 0;        // between them, in pixels
    double _firstCame = 0;    // the finger that is there longest

    void OnFirstRun() override;
    void OnFrame() override;
    void OnAfterUpdates() override;
    void UseFingers();
    void ZoomTo(float zoom, Vector2 toward);
    float MetersAPixel(float zoom) const;
    static float SeenHeight(float zoom);
    Vector2 FromMiddle(Vector2 pixel) const;

    DESCRIBE(SkinEditorScale, (Component), (LookAt, Zoom, SetZoom), (bar, camera, figure, _room))
};
