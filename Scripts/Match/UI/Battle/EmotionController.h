#pragma once
#include "Engine/Engine.h"

// The gestures that the player owns, to choose one from. The key for them opens the
// list; a choice, a click or a new finger elsewhere, or any other key closes it, and that
// key does what it always does. In the air and for the dead there are none, nor a button for them.
class EmotionController : public Component {
public:
    static inline Ref<EmotionController> instance;
    static bool IsOpen() { return instance && instance->_list->OwnActive(); }

    void OpenList();
    void CloseList() { _list->SetActive(false); }
    void RunAnimation(const std::string& emotion);

private:
    Ref<SceneObject> _list, _entry;  // the entry is copied for each
    Ref<SceneObject> _more;          // says where others are sold
    Ref<SceneObject> emotionButton;

    void OnCreated() override { instance = this; }
    void OnFrame() override;
    void OnDeactivated() override { CloseList(); }  // behind a scene of the story nobody could
    bool IsDoingElse() const;

    DESCRIBE(EmotionController, (Component), (OpenList, CloseList, RunAnimation), (_list, _entry, _more, emotionButton))
};
