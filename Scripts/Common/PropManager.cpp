/*
 * Answers small questions about level, platform and mouse, and writes a nickname together with its
 * VIP level.
 */
#include "PropManager.h"

#include "DebugKD.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Program/Device.h"
#include "Extenders.h"
#include "UserData.h"

// Only a negative level stands for the player's own; 0 is passed on as it is.
int PropManager::GetTier(int level) { return ConfigurationValues::GetTier(level < 0 ? int(UserData::Level) : level); }
bool PropManager::IsMobilePlatform() { return Device::RunningPlatform() != Platform::Desktop; }
bool PropManager::IsMousePressed() {
    return Input::IsHeld(Key::Mouse0) || Input::IsHeld(Key::Mouse1) || Input::IsHeld(Key::Mouse2);
}

void PropManager::SetVipNickname(
    const Ref<Label>& labelNickname, const std::string& nickName, int vipLevel, Ref<Label> labelVipLevel) {
    // So 3 still gives a plain name and a hidden level, while 4 gives the prefix and shows the
    // level.
    constexpr int highest = 3;  // of those who look like everybody
    const bool isVip = vipLevel > highest;
    DebugKD::Log(DebugKD::Type::INFO, Text::Format("nick: {0}    vipLevel: {1}", nickName, vipLevel));
    labelNickname->SetText((isVip ? "[FFB700]" : "") + StringExtender::CleanName(nickName));

    const Ref<SceneObject> below = labelNickname->Object()->Child(0);
    // A label that was passed in wins over the one on the first child. With neither, only the
    // nickname is written.
    if (!labelVipLevel && below) labelVipLevel = below->Get<Label>();
    if (!labelVipLevel) return;
    labelVipLevel->Object()->SetActive(isVip);
    labelVipLevel->SetText(std::to_string(vipLevel));
}
