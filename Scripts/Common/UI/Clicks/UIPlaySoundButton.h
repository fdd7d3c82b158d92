#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/ClickSound.h"
#include "InterfaceSoundController.h"

// Gives a button a sound of its own, for one of the things that
// happen to it. One for its click takes the place of the usual knock.
class UIPlaySoundButton : public Component, public TouchNotices {
public:
    enum class Trigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnEnable, OnDisable };

    const Sound* audioClip = nullptr;
    Trigger trigger = Trigger::OnClick;

    void Play() { InterfaceSoundController::PlaySound(audioClip); }

private:
    bool mIsOver = false;  // as last told

    bool CanPlay() const { return IsActive() && Object()->Get<Button>(); }
    void PlayFor(Trigger happened) {
        if (trigger == happened && CanPlay()) Play();
    }
    // The first of two triggers wants a change since the last time.
    void Follow(bool begins, Trigger beginning, Trigger end) {
        if (trigger == beginning && std::exchange(mIsOver, begins) == begins) return;
        PlayFor(begins ? beginning : end);
    }

    void OnCreated() override {
        const Ref<ClickSound> usual = Object()->Get<ClickSound>();
        if (usual && trigger == Trigger::OnClick) usual->SetEnabled(false);
    }
    void OnActivated() override {
        if (trigger == Trigger::OnEnable) Play();
    }
    void OnDeactivated() override {
        if (trigger == Trigger::OnDisable) Play();
    }
    void OnClick() override { PlayFor(Trigger::OnClick); }
    void OnHover(bool hovered) override { Follow(hovered, Trigger::OnMouseOver, Trigger::OnMouseOut); }
    void OnPress(bool pressed) override { Follow(pressed, Trigger::OnPress, Trigger::OnRelease); }
    void OnSelect(bool selected) override {
        if (!selected && CanPlay()) OnHover(false);
    }

    DESCRIBE(UIPlaySoundButton, (Component), (audioClip, trigger, Play))
};
DESCRIBE_ENUM(
    UIPlaySoundButton::Trigger, (OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnEnable, OnDisable))
