/*
 * Shows one message at a time on a frame that slides in from above the screen. A new text stops
 * the routine that would take the old one away, then starts its own. While the canvas is on, the
 * place is worked out anew each frame, since menus, popups and the loading screen move it.
 */
#include "GlobalMessage.h"

#include "Engine/Interface/Interface.h"
#include "Engine/Text/Text.h"
#include "InterfaceSoundController.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "Messages.h"
#include "PopupWindowsController.h"

void GlobalMessage::OnCreated() {
    // The handler stays on while this is inactive; the check leaves the message to the instance
    // that was activated last.
    const auto show = [this](const std::string& text, float time) {
        if (_instance == this) ShowMessage(text, time);
    };
    Messages::onShow.Add({this, show});
}

void GlobalMessage::OnActivated() {
    _instance = this;  // also when another one was there meanwhile
    if (const auto unseen = std::exchange(_unseen, {})) ShowMessage(unseen->first, unseen->second);
}

void GlobalMessage::ShowMessage(const std::string& text, float time) {
    // Only the last text that came while inactive is kept, and activation shows it.
    if (!IsActive()) return void(_unseen = {text, time});
    StopAll();
    if (text.empty()) {
        if (canvas->IsActive()) Start(GoAfter(0));
        return;
    }
    texLabel->SetText(text);
    GoTo(Place());
    canvas->SetActive(true);
    frame->PlayForward();
    frame->Reset();
    InterfaceSoundController::PlaySound(_tone);
    constexpr float lettersASecond = 15;  // of somebody who reads them for the first time
    // A text of 90 letters stays for 6 seconds even if 3 were asked for.
    Start(GoAfter(std::max(time, float(Text::Length(text)) / lettersASecond)));
}

Vector3 GlobalMessage::Place() const {
    constexpr float gap = 4, belowItsName = 200;
    if (LoadingMenuController::IsShown()) return {0, belowItsName, 0};
    const float edge = Top() - gap - float(frame->Object()->Get<Widget>()->Height()) / 2;
    const float usual = std::min(_height, edge);
    if (PopupWindowsController::AnyPopupOpened() || !MenuController::LetsWalk()) {
        const Ref<Widget> balances = BesideMenu();
        return {balances ? MiddleBeside(*balances) : 0, edge, 0};
    }
    const Ref<Widget> window = MenuController::SideWindow();
    return {window ? MiddleBeside(*window) : 0, usual, 0};
}
float GlobalMessage::Top() const { return InterfaceRoot::Above(*Object()).Size().y / 2; }
float GlobalMessage::MiddleBeside(const Widget& window) const {
    constexpr float gap = 16;
    const float left = frame->Object()->Parent()->ToLocal(window.WorldCorners()[0]).x;
    // Moves to the left or not at all: with the window at 200 and a frame 500 wide, 200 - 16 - 250
    // gives -66; at 400 it would be 134, so 0.
    return std::min(0.f, std::floor(left - gap - float(frame->Object()->Get<Widget>()->Width()) / 2));
}
void GlobalMessage::GoTo(const Vector3& place) const {
    constexpr float unseen = 60;
    frame->from = {place.x, Top() + unseen, 0};
    frame->to = place;
}
// Menus come and go while it is there.
void GlobalMessage::OnFrame() {
    if (!canvas->IsActive()) return;
    const Vector3 place = Place();
    if (frame->to == place) return;
    GoTo(place);
    if (!frame->IsEnabled()) frame->PlayForward();
}

Routine GlobalMessage::GoAfter(float time) {
    co_await RealSeconds(time);
    frame->PlayReverse();
    // The canvas goes off after the slide, or the way out wouldn't be seen.
    co_await RealSeconds(frame->duration);
    canvas->SetActive(false);
}
