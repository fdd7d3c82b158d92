/*
 * Builds the shop of stickers and colors out of the sets that ChatCustomization knows. Showing the
 * panel makes one tab for each set and opens the first; opening a set rebuilds both lists of
 * entries and ends in ShowOwned. ShowOwned is also the refresh after a purchase or a choice of
 * color, so what depends on ownership is written there and nowhere else. All of these work on
 * _set, the set that is open now, which must be stored before MayUse, Buy or ShowOwned ask about
 * it.
 */
#include "StickerPanelUI.h"

#include "ChatPanel.h"
#include "Engine/Data/Localization.h"
#include "InterfaceSoundController.h"
#include "Messages.h"

namespace GlobalChat {
    using enum ChatCustomization::CustomType;
    using Data = ChatCustomization::ChatCustomData;

    static void Clear(const Ref<SceneObject>& list) {
        for (const Ref<SceneObject>& entry : list->Children()) entry->DestroyNow();
    }
    static Ref<SceneObject> Add(const Ref<SceneObject>& source, const Ref<SceneObject>& list, int number) {
        const Ref<SceneObject> entry = Copy(source, list);
        // The name carries the id: OpenStickerPack finds the chosen tab by it and ShowOwned the
        // chosen color. Another naming would break both comparisons.
        entry->SetName(std::to_string(number));
        entry->SetActive(true);
        return entry;
    }
    static void Paint(const Ref<SceneObject>& entry, const Data& item) {
        Color color;
        // at(0) throws on an empty list, so the caller must have checked that there are colors.
        // They are kept without the leading "#".
        ReadText("#" + item.colors.at(0), color);
        entry->Get<Sprite>()->SetColor(color);
    }

    void StickerPanelUI::OnShow() {
        Clear(_tabs);
        const std::vector<int> sets = ChatCustomization::SetIds();
        for (const int set : sets) {
            const Ref<SceneObject> tab = Add(_tab, _tabs, set);
            const std::string title = ChatCustomization::GetFirstCustomDataBySetId(set).localizationKey;
            tab->GetBelow<Label>()->SetText(Localization::Text(title));
            // The number is captured by value, because the loop's variable is gone by the time
            // somebody presses the tab.
            tab->Get<Button>()->onClick.Add({this, [this, set] { OpenStickerPack(set); }});
        }
        // Without any set nothing is opened, and _set stays as it was.
        if (!sets.empty()) OpenStickerPack(sets[0]);
    }

    void StickerPanelUI::OpenStickerPack(int set) {
        _set = set;
        for (const Ref<SceneObject>& tab : _tabs->Children())
            tab->Get<Button>()->SetChosen(tab->Name() == std::to_string(set));
        // Both lists are emptied, whatever kind the new set is, so that entries of the last one
        // don't stay beside it.
        Clear(_stickers);
        Clear(_colors);
        for (const Data& item : ChatCustomization::GetAllCustomDataInSet(set)) {
            const bool isSticker = item.type == Sticker;
            // The type picks the template and the list together: a sticker goes among the
            // stickers, anything else among the colors.
            const Ref<SceneObject> entry = Add(isSticker ? _sticker : _color, isSticker ? _stickers : _colors, item.id);
            if (isSticker) {
                const Texture picture = ChatCustomization::GetStickerById(std::to_string(item.id));
                entry->GetBelow<TextureWidget>()->SetTexture(picture);
                entry->Get<Button>()->onClick.Add({this, [this, id = item.id] { SendSticker(id); }});
            } else if (item.colors.size() > 2) {
                // Needs three colors: the first paints the face, the second and third are put into
                // the sample text. That is why the size is checked before.
                Paint(entry->Child("face"), item);
                entry->GetBelow<Label>()->SetText(Localization::Text("1201", item.colors[1], item.colors[2]));
                entry->Get<Button>()->onClick.Add({this, [this, id = item.id] { ChooseColor(id); }});
            }
        }
        // The list has new contents, so it starts from its beginning and not from where the last
        // set was scrolled to.
        _stickers->GetAbove<ScrollView>()->Reset();
        ShowOwned();
    }

    void StickerPanelUI::ShowOwned() {
        const bool isOwned = ChatCustomization::IsUserHaveSet(_set);
        const bool isSticker = ChatCustomization::GetFirstCustomDataBySetId(_set).type == Sticker;
        _title->SetText(Localization::Text(isSticker ? "chat.stickers" : "chat.colors"));
        _purchase->SetActive(!isOwned);
        if (!isOwned) _price->SetPrice(ChatCustomization::PriceOf(_set));
        _hint->SetText(Localization::Text(!isOwned ? "1152" : isSticker ? "chat.stickers.hint" : "chat.colors.hint"));
        // Runs over nothing when the set has stickers, since the colors were cleared. Otherwise
        // the mark is set or taken from each entry, so the former choice loses its own.
        for (const Ref<SceneObject>& color : _colors->Children())
            color->Child("chosen")->SetActive(color->Name() == std::to_string(ChatCustomization::TextId()));
    }

    bool StickerPanelUI::MayUse() const {
        constexpr float stays = 3;
        // Asks about the open set and not about the single item. That suffices because the lists
        // hold entries of _set alone.
        if (ChatCustomization::IsUserHaveSet(_set)) return true;
        Messages::Show(Localization::Text("1152"), stays);
        return false;
    }
    void StickerPanelUI::SendSticker(int id) {
        if (!MayUse()) return;
        // The chat may be gone by now; the panel closes in either case.
        if (ChatPanel::instance) ChatPanel::instance->SendNewSticker(std::to_string(id));
        Close();
    }
    // A second press gives back the usual colors.
    void StickerPanelUI::ChooseColor(int id) {
        if (!MayUse()) return;
        // With color 12 in use, pressing 12 stores 0, while pressing 15 stores 15. ShowOwned then
        // moves the mark.
        ChatCustomization::SetupTextId(ChatCustomization::TextId() == id ? 0 : id);
        ShowOwned();
    }

    void StickerPanelUI::Buy() {
        // A purchase that fails leaves the panel as it is, without the sound.
        if (!ChatCustomization::BuyPack(_set)) return;
        InterfaceSoundController::PlaySound(Sound::Find("interface/buy"));
        ShowOwned();
    }
}
