#pragma once
#include <vector>

#include "Engine/Engine.h"
#include "Engine/Input/Touch.h"
#include "TurnButton.h"

// The eye of whoever builds. One finger or the left mouse button moves it over the map,
// two fingers or the wheel bring it nearer to what they point at, two fingers or the right
// button turn it. It always looks at the land, and stays above whatever stands there.
class TouchCamera : public Component {
public:
    static inline Ref<TouchCamera> instance;

    void TerrainMode(bool state);  // from there one sees all of it, and can't move
    bool InTerrainMode() const { return _inTerrainMode; }
    void BlockPan(int indexTouch) { _currentTouchID = indexTouch; }  // until that finger lifts
    void TurnBy(float degrees) { _view.yaw += degrees; }
    void PanAtEdge(Vector2 pointer);  // for who carries something to where he doesn't see yet

private:
    // What it looks at, from where.
    struct View {
        Vector3 middle;  // y counts from the land
        float yaw = 0, pitch = 0, distance = 0;
    };
    static const View overview;
    View _view, _shown, _before;        // wanted; seen, which glides there; wanted before TerrainMode
    float _pitch = 48, _distance = 22;  // at first
    bool _fliesIn = false;              // it comes from far at first, so that one has seen the whole island
    float _haste = 12;                  // of what is left, each second
    float _land = 0;                    // its height in the middle
    float _lift = 0;                    // how much higher the eye is than wanted, so that it is above all else
    bool _inTerrainMode = false;
    int _currentTouchID = -1;
    std::vector<int> _fingers;  // that began on the map
    TurnButton _turnButton;

    void OnCreated() override {
        instance = this;
        _view.pitch = _pitch;
        _view.distance = _distance;
    }
    void OnActivated() override;
    void OnFrame() override;
    void UseFingers();
    void UseMouse();
    void UseKeys();
    void Pan(Vector2 pixels);
    void Pinch(const Touch& one, const Touch& other);
    void Zoom(float factor, Vector2 toward);
    void Stay();
    void Place();

    DESCRIBE(TouchCamera, (Component), (TerrainMode, InTerrainMode, BlockPan, TurnBy), (_fliesIn, _pitch, _distance))
};
