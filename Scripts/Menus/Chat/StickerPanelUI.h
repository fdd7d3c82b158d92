#pragma once
#include "ChatCustomization.h"
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"
#include "PriceLabel.h"

namespace GlobalChat {
    // Where the player takes a sticker for the chat below, chooses the
    // colors in which others see his lines, and buys more of both.
    class StickerPanelUI : public MenuBase {
    public:
        void Buy();

    private:
        int _set = 0;
        // Where they stand, and what each of them is a copy of.
        Ref<SceneObject> _tabs, _tab, _stickers, _sticker, _colors, _color;
        Ref<SceneObject> _purchase;
        Ref<PriceLabel> _price;
        Ref<Label> _title, _hint;

        void OnShow() override;
        void OpenStickerPack(int set);
        void ShowOwned();
        void SendSticker(int id);
        void ChooseColor(int id);
        bool MayUse() const;

        DESCRIBE(StickerPanelUI, (MenuBase), (Buy),
            (_tabs, _tab, _stickers, _sticker, _colors, _color, _purchase, _price, _title, _hint))
    };
}
