#pragma once
#include <map>

#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Shows a picture from the web, whole and in its own proportions. Where
// there is none it takes no room: what stands beside it gets that.
class WebPicture : public Widget {
public:
    void Show(const std::string& address);  // empty: none
    bool IsLoaded() const { return bool(_texture); }

private:
    Ref<SceneObject> _frame;  // comes and goes with it
    Texture _texture;

    // What was loaded once in this run.
    static inline std::map<std::string, Texture> _loaded;
    BEGINS_ANEW(_loaded)

    void Draw(Brush& brush) override;
    void SetThere(bool there);
    Routine Load(std::string address);

    DESCRIBE(WebPicture, (Widget), (Show, IsLoaded), (_frame))
};
