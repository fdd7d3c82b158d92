#pragma once
#include "Engine/Interface/Interface.h"

namespace GlobalChat {
    // Beside the garage's button for the chat: how many lines the player hasn't read, and for a moment the newest one.
    class NewMessageNotification : public Component {
        Ref<SceneObject> _badge, _message;
        Ref<Label> _count, _name, _label;
        Ref<TextureWidget> _sticker;
        int _known = -1;  // number of the newest line; -1 while he reads the chat
        double _since = 0;
        static inline int _told = 0;  // the newest one that he has seen here, in whichever visit
        BEGINS_ANEW(_told)

        void OnFrame() override;
        void ShowNotification();

        DESCRIBE(NewMessageNotification, (Component), (), (_badge, _message, _count, _name, _label, _sticker))
    };
}
