#include "GlobalMessage.h"

#include "InterfaceSoundController.h"
#include "MenuController.h"
#include "Messages.h"

void GlobalMessage::OnCreated() {
    _instance = this;
    Messages::onShow.Add({this, [this](const std::string& text, float time) {
                              if (_instance == this) ShowMessage(text, time);
                          }});
}

void GlobalMessage::ShowMessage(const std::string& text, float time) {
    StopAll();
    texLabel->SetText(text);
    frame->to.y = MenuController::IsAnyOpened() ? _heightOverMenus : _height;
    canvas->SetActive(true);
    frame->PlayForward();
    frame->Reset();
    InterfaceSoundController::PlaySound(_tone);
    Start(GoAfter(time));
}

Routine GlobalMessage::GoAfter(float time) {
    co_await RealSeconds(time);
    frame->PlayReverse();
    co_await Seconds(frame->duration);
    canvas->SetActive(false);
}
