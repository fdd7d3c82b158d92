/*
 * Reads the stored end of an upgrade, shows either the upgrade button or the timer button, and
 * counts down against the server's time. Being enabled means running: ShowRunning ties both
 * together, so OnFrame rests while nothing runs.
 */
#include "UpgradeTimerSlot.h"

#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "GetServerDateTime.h"

void UpgradeTimerSlot::Init(const std::string& name) {
    const std::vector<std::string> parts = Text::Split(StoredSettings::Account().Get(name + "Up", ""), '_');
    std::optional<DateTime> end;
    // Without a second part, or with one that can't be read, there is no end and nothing runs.
    if (parts.size() >= 2) end = DateTime::Read(parts[1], "dd.MM.yyyy HH:mm:ss");
    _stopTime = end.value_or(DateTime());
    ShowRunning(end.has_value());
    if (!end) timer->SetText(timeUpgrade);
}
void UpgradeTimerSlot::Stop() { ShowRunning(false); }
void UpgradeTimerSlot::ShowRunning(bool running) {
    SetEnabled(running);
    upgradeButton->SetActive(!running);
    timerButton->SetActive(running);
}

void UpgradeTimerSlot::OnFrame() {
    // Held at zero, so the last frame shows no negative time.
    const TimeSpan left = std::max(_stopTime - GetServerDateTime::dtm, TimeSpan());
    timer->SetText(Text::Format("{0:00}:{1:00}:{2:00}", left.Hours(), left.Minutes(), left.Seconds()));
    if (GetServerDateTime::dtm > _stopTime) Stop();
    if (type != Type::Upgrade) return;
    // One coin for every five minutes, within 1 and 301: 3000 seconds are 50 minutes and cost 10.
    priceInt = int(Clamp(Round(float(left.TotalSeconds() / 60) / 5), 1.f, 301.f));
    priceForceCoins->SetText(std::to_string(priceInt));
}
