#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "Maps.h"

class MinimapPoint;

// The map in the corner of a battle's screen: north is up, and it moves under the arrow of the player whom the camera
// follows. In a battle royale it can be opened to the whole map, on which the arrow moves: by its key, or by a tap. It
// goes back when something else opens.
class MinimapController : public Component, public TouchNotices {
public:
    static inline Ref<MinimapController> instance;  // of the current battle

    static Vector2 GetMapSize() { return Maps::SizeHere(); }

    float mapScale = 0;  // units a meter
    Vector3 offset;      // meters that are added to a place first
    bool bigSizeOfMap = false;

    // On the map's picture, from its middle.
    Vector3 PointOf(const Vector3& place) const {
        return {mapScale * (place.x + offset.x), mapScale * (place.z + offset.z), 0};
    }
    // The same, or what is nearest to it of the part that is seen now, with room for something that wide.
    Vector3 InSight(const Vector3& point, float width) const;
    static Quaternion TurnOf(const SceneObject& object) {
        return Quaternion::Euler(0, 0, -object.Rotation().EulerAngles().y);
    }

    void SwichSizeMap();
    void ShowFullMap();
    void HideFullMap();
    void HideByClick();

private:
    Ref<TextureWidget> mapTexture;
    Ref<SceneObject> playerPoint, myPlayerPoint;  // the first is copied for each of the others
    Ref<SceneObject> _places;                     // their names, while the whole map is open; the first one is copied
    Ref<SceneObject> _veil;                       // over all that is behind the whole map
    std::vector<Ref<MinimapPoint>> listPoints;
    int minimapSize = 0;  // units along a side of the picture
    int _others = 0;      // that are open over the battle: menus, the chat, gestures, the table
    size_t _blocks = 0;   // that stood on a player's map when it was drawn
    Routine _drawing;
    struct Standing {
        Anchor left, top;
        float side = 0;
        int depth = 0;
    } _corner;  // as it stands there, while the whole map is open

    void OnCreated() override;
    void OnActivated() override { HideFullMap(); }  // it was open when he died
    void OnAfterUpdates() override;
    void OnClick() override { SwichSizeMap(); }
    void Init(const Texture& texture);
    void NamePlaces() const;
    Routine DrawAnew();
    void Stand(const Standing& standing) const;
    void ShowOthers();

    DESCRIBE(MinimapController, (Component), (bigSizeOfMap, SwichSizeMap, ShowFullMap, HideFullMap, HideByClick),
        (mapTexture, playerPoint, myPlayerPoint, _places, _veil))
};
