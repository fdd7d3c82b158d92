#pragma once
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/TextureWidget.h"

// A tip on a loading screen, another one each time that it appears. Some have a picture: "InfoPicture/" and the key of the tip.
class RandomInfoLoading : public Component {
public:
    std::vector<std::string> listLocalizations;

private:
    Ref<TextureWidget> textureComponent;  // only there while it shows something

    void OnActivated() override {
        if (listLocalizations.empty()) return;
        const std::string& key = listLocalizations[size_t(Random::Between(0, int(listLocalizations.size())))];
        Object()->GetOrAdd<LocalizedText>()->SetKey(key);
        if (!textureComponent) return;
        textureComponent->SetTexture(Texture::Load("InfoPicture/" + key));
        textureComponent->Object()->SetActive(bool(textureComponent->Texture()));
    }

    DESCRIBE(RandomInfoLoading, (Component), (listLocalizations), (textureComponent))
};
