/*
 * Fills the slot of a map with its localized name and its preview, both found by the same map key,
 * and makes new slots out of a sample.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "Maps.h"
#include "RadioButtonMap.h"

// A map as players see it: its name and its picture.
class SelectMapItemHandler : public Component {
public:
    void SetMapName(const std::string& name) { _mapNameLabel->SetText(name); }
    // The key is part of the path: "Desert" loads "PreviewMaps/Desert_Preview", so the picture has
    // to be named after the key and not after the localized name.
    void SetTextureName(const std::string& map) { _mapPreviewTexture->SetTexture(Texture::Load("PreviewMaps/" + map + "_Preview")); }
    void Show(const std::string& map) { SetMapName(Maps::GetLocalizedName(map)), SetTextureName(map); }
    // Copies a sample, for a map that can be chosen.
    static Ref<RadioButtonMap> AddSlot(const Ref<SceneObject>& sample, const Ref<SceneObject>& grid, const std::string& name, const std::string& map) {
        const Ref<SceneObject> slot = Copy(sample, grid);
        slot->SetName(name);
        // The copy is switched on whatever the state of the sample, as samples of slots may be
        // switched off.
        slot->SetActive(true);
        slot->Get<SelectMapItemHandler>()->Show(map);
        const Ref<RadioButtonMap> button = slot->Get<RadioButtonMap>();
        // The label holds only the localized name, so the button keeps the key for whoever reads
        // the choice.
        button->MapName = map;
        return button;
    }

private:
    Ref<Label> _mapNameLabel;
    Ref<TextureWidget> _mapPreviewTexture;

    DESCRIBE(SelectMapItemHandler, (Component), (SetMapName, SetTextureName), (_mapNameLabel, _mapPreviewTexture))
};
