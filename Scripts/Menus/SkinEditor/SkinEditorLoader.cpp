/*
 * Loads the painting scene on top of the garage and hides the garage once that scene is there.
 * Closing unloads it and shows the garage again.
 */
#include "SkinEditorLoader.h"

#include "MenuController.h"

void SkinEditorLoader::LoadSkinEditor() {
    // A second call while it is open ends here, because the exchange finds the mark already set.
    if (_instance && std::exchange(_instance->_isOpen, true)) return;
    if (_instance) Scenes::onLoaded.Add({_instance.Get(), &SkinEditorLoader::OnSceneLoaded});
    Scenes::Load(scene, Loading::Additive);
}
// The garage is seen until the other scene is there.
void SkinEditorLoader::OnSceneLoaded(std::string name, Loading) {
    // If it was closed while still loading, the garage must stay seen.
    if (_isOpen && Scenes::PathOf(name) == Scenes::PathOf(scene)) Show(false);
}
void SkinEditorLoader::CloseSkinEditor() {
    Scenes::Unload(scene);
    if (_instance && std::exchange(_instance->_isOpen, false)) _instance->Show(true);
}

void SkinEditorLoader::Show(bool garage) {
    const Ref<MenuController> menus = MenuController::Instance;
    if (!garage && menus) menus->HideAll();  // the shop has a camera of its own
    mainCamera->SetEnabled(garage);
    for (const Ref<SceneObject>& object : _hidden) object->SetActive(garage);
    if (garage && menus) menus->UnHideAll();
    if (menus) menus->SetEscapeAvailable(garage);
}
