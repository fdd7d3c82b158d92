#include "GlobalMessage.h"

#include "InterfaceSoundController.h"
#include "MenuController.h"
#include "Messages.h"
#include "PopupWindowsController.h"

void GlobalMessage::OnCreated() {
    Messages::onShow.Add({this, [this](const std::string& text, float time) {
                              if (_instance == this) ShowMessage(text, time);
                          }});
}

void GlobalMessage::ShowMessage(const std::string& text, float time) {
    StopAll();
    texLabel->SetText(text);
    frame->to.y = Height();
    canvas->SetActive(true);
    frame->PlayForward();
    frame->Reset();
    InterfaceSoundController::PlaySound(_tone);
    Start(GoAfter(time));
}

float GlobalMessage::Height() const {
    constexpr float screen = 360, gap = 4;
    const bool isCovered = MenuController::IsAnyOpened() || PopupWindowsController::AnyPopupOpened();
    const float edge = screen - gap - float(frame->Object()->Get<Widget>()->Height()) / 2;
    return isCovered ? edge : std::min(_height, edge);
}
// Menus come and go while it is there.
void GlobalMessage::OnFrame() {
    if (!canvas->IsActive() || frame->to.y == Height()) return;
    frame->to.y = Height();
    if (!frame->IsEnabled()) frame->PlayForward();
}

Routine GlobalMessage::GoAfter(float time) {
    co_await RealSeconds(time);
    frame->PlayReverse();
    co_await Seconds(frame->duration);
    canvas->SetActive(false);
}
