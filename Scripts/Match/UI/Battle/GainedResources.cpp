/*
 * Replaces the shown lines by one for each resource of the latest gain, then lets them stay, fade
 * and go.
 */
#include "GainedResources.h"

void GainedResources::Clear() const {
    for (const Ref<SceneObject>& line : resBlock->Parent()->Children())
        if (line != resBlock) line->Destroy();
}

void GainedResources::GainResources(const BattleRoyaleResources::Amounts& gain) {
    // What is gained while this is hidden is dropped, not shown later.
    if (!IsActive()) return;
    Clear();
    for (size_t i = 0; i < gain.size(); i++) {
        // The index is the type of the resource, so empty entries are skipped here and not removed
        // before.
        if (gain[i] <= 0) continue;
        const Ref<SceneObject> line = Copy(resBlock, resBlock->Parent());
        const std::string icon = BattleRoyaleResources::IconOf(BattleRoyaleResources::ResType(i));
        line->GetBelow<TextureWidget>()->SetTexture(Texture::Load(icon));
        line->GetBelow<Label>()->SetText("+" + std::to_string(gain[i]));
        line->SetActive(true);
    }
    // An older fade left running would dim the new lines too early and clear them.
    _fading.Stop();
    _fading = Start(Fade());
}

Routine GainedResources::Fade() {
    constexpr float stays = 2, fades = 2;  // seconds
    // A fade that was stopped halfway has left it dimmed.
    mainWidget->SetAlpha(1);
    co_await Seconds(stays);
    while (mainWidget->Alpha() > 0) {
        mainWidget->SetAlpha(std::max(0.f, mainWidget->Alpha() - Time::Delta() / fades));
        co_await NextFrame();
    }
    Clear();
}
