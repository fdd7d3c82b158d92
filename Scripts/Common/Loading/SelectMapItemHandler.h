/*
 * Puts a map's name on a label and its preview on a picture. Show does both from the map's key;
 * each setter also works alone, so a name set after Show replaces the localized one.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "Maps.h"

// A map as players see it: its name and its picture.
class SelectMapItemHandler : public Component {
public:
    void SetMapName(const std::string& name) { _mapNameLabel->SetText(name); }
    void SetTextureName(const std::string& map) {
        // "Builder" loads "PreviewMaps/Builder_Preview".
        _mapPreviewTexture->SetTexture(Texture::Load("PreviewMaps/" + map + "_Preview"));
    }
    void Show(const std::string& map) {
        SetMapName(Maps::GetLocalizedName(map));
        SetTextureName(map);
    }

private:
    Ref<Label> _mapNameLabel;
    Ref<TextureWidget> _mapPreviewTexture;

    DESCRIBE(SelectMapItemHandler, (Component), (SetMapName, SetTextureName), (_mapNameLabel, _mapPreviewTexture))
};
