#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Interface/TouchNotices.h"
#include "Model.h"
#include "Texture.h"

struct Hit;

// Lets people paint on a model, into the picture that its material shows. It stands beside the Model and a
// MeshCollider, and the model is one box. A figure has one on each of its pieces: a stroke that begins on one of them
// goes on over all others that the main camera sees. What is painted belongs to the side of the box that is pointed at:
// neither a stroke nor a fill gets on what lies beside it in the picture.
class TexturePainter : public Component, public TouchNotices {
public:
    enum class DrawMode { Paint, Fill, PickColor };

    DrawMode mode = DrawMode::Paint;
    Color color = Color::White;
    bool noise = false;                               // the color differs a little from texel to texel, as cloth does
    bool touchPainting = true, mousePainting = true;  // whether fingers, and the mouse, paint

    Texture Picture() const;
    // Which part of it is seen from ahead: where it begins and how large it is, as shares from the lower left.
    std::pair<Vector2, Vector2> Front();

    // --- Of all pieces together
    static inline HandlerList<const Color&> onPicked;  // while the pointer goes over the pieces
    static inline HandlerList<> onStrokeEnded;
    static bool IsPainting() { return _finger >= 0; }
    static Vector2 Pointer() { return _pointer; }  // that paints, on the screen
    static bool CanUndo() { return !_changes.empty(); }
    static void Undo();          // the last stroke, wherever it went
    static void CancelStroke();  // the present one: it was meant as something else
    static void BeginAnew();     // the pieces wear another picture; there is nothing to undo in it yet

private:
    struct Side {
        Vector3 outward;
        int left, bottom, right, top;  // in texels; the last two lie beyond it
    };
    struct Change {
        int stroke;
        Texture picture;
        int x, y;
        Color before;
    };
    static inline std::vector<Change> _changes;
    static inline int _stroke = 0, _finger = -1;      // the one that paints
    static inline Vector2 _pointer;                   // where it was last
    static inline DrawMode _doing = DrawMode::Paint;  // until it leaves: the next stroke is of another mode
    BEGINS_ANEW(_changes, _stroke, _finger, _pointer, _doing)

    std::vector<Side> _sides;
    const ModelData* _known = nullptr;  // whose sides they are

    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnDestroyed() override { _finger = -1; }  // nobody hears any more when that one leaves
    bool MayPaint() const;

    static void Follow(Vector2 pointer);
    static void PointAt(Vector2 pixel);
    void Use(const Hit& hit);
    void Set(Texture picture, int x, int y);
    void Fill(const Texture& picture, const Side& side, int x, int y);

    const std::vector<Side>& Sides();
    const Side* SideTo(const Vector3& outward);
    const Side* SideAt(const Hit& hit);

    DESCRIBE(TexturePainter, (Component),
        (mode, color, noise, touchPainting, mousePainting, IsPainting, CanUndo, Undo, CancelStroke, BeginAnew))
};
DESCRIBE_ENUM(TexturePainter::DrawMode, (Paint, Fill, PickColor))
