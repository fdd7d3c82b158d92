#pragma once
#include "Engine/Drawing/Camera.h"
#include "Engine/Engine.h"

// The way from the garage to where a skin is painted, and back. Meanwhile the garage only isn't seen: its menus stay as
// they are. Whoever opens it says before which skin: SkinEditorController::SkinId.
class SkinEditorLoader : public Component {
public:
    static void LoadSkinEditor();
    static void CloseSkinEditor();

private:
    static inline Ref<SkinEditorLoader> _instance;  // of the garage
    static constexpr const char* scene = "SkinEditor";

    std::vector<Ref<SceneObject>> _hidden;  // what would be seen over the painting
    Ref<Camera> mainCamera;
    bool _isOpen = false;

    void OnCreated() override { _instance = this; }
    void OnSceneLoaded(std::string name, Loading loading);
    void Show(bool garage);

    DESCRIBE(SkinEditorLoader, (Component), (LoadSkinEditor, CloseSkinEditor), (_hidden, mainCamera))
};
