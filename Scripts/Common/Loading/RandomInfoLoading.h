#pragma once
#include "Engine/Input/Input.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/TextureWidget.h"
#include "ModeController.h"
#include "ModeRules.h"

// A tip on a loading screen, another one each time that it appears.
// Some have a picture: "InfoPicture/" and the key of the tip.
class RandomInfoLoading : public Component {
public:
    std::vector<std::string> listLocalizations;
    std::vector<std::string> whereLastOneWins;  // in their place there
    std::vector<std::string> onPhones;          // besides

private:
    Ref<TextureWidget> textureComponent;  // only there while it shows something

    void OnActivated() override {
        const bool hasOthers = ModeController::Rules().lastOneWins && !whereLastOneWins.empty();
        std::vector<std::string> tips = hasOthers ? whereLastOneWins : listLocalizations;
        if (Input::IsPhoneLike()) tips.insert(tips.end(), onPhones.begin(), onPhones.end());
        if (tips.empty()) return;
        const std::string& key = tips[size_t(Random::Between(0, int(tips.size())))];
        Object()->GetOrAdd<LocalizedText>()->SetKey(key);
        if (!textureComponent) return;
        textureComponent->SetTexture(Texture::Load("InfoPicture/" + key));
        textureComponent->Object()->SetActive(bool(textureComponent->Texture()));
    }

    DESCRIBE(RandomInfoLoading, (Component), (listLocalizations, whereLastOneWins, onPhones), (textureComponent))
};
