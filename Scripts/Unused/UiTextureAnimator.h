/*
 * Shows one frame of a strip at a time by moving a window across the texture, for as long as the
 * component is enabled.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TextureWidget.h"

// Plays the frames that stand side by side in the texture beside it.
class UiTextureAnimator : public Component {
public:
    float framerate = 1.25f;  // frames a second
    int countFrames = 0;

private:
    int _frame = 0;

    void OnActivated() override {
        const Ref<TextureWidget> texture = Object()->Get<TextureWidget>();
        // Switching off here also keeps Play from dividing by a count or rate of zero.
        if (!texture || countFrames <= 0 || framerate <= 0) return SetEnabled(false);
        Start(Play(texture));
    }
    Routine Play(Ref<TextureWidget> texture) {
        const float width = 1 / float(countFrames);
        while (IsEnabled()) {
            // With four frames the width is 0.25, so frame 2 begins at 0.5.
            texture->SetSource({float(_frame) * width, 0}, {width, 1});
            co_await Seconds(1 / framerate);
            _frame = (_frame + 1) % countFrames;
        }
    }

    DESCRIBE(UiTextureAnimator, (Component), (framerate, countFrames))
};
