/*
 * Gathers small services of the machine, such as delayed calls, the clipboard and web pages, and
 * reads numbers out of item names.
 */
#include "Utils.h"

#include <charconv>

#include "Engine/Data/Localization.h"
#include "Engine/Program/Device.h"
#include "Engine/Program/Program.h"
#include "Engine/Routines/LastingWork.h"
#include "Messages.h"
#include "WaitingRoutines.h"

void Utils::DelayedCall(float delay, std::function<void()> action) {
    LastingWork::Start(WaitingRoutines::WaitWhile(delay, std::move(action)));
}
void Utils::CopyToClipboard(const std::string& text) { Device::SetClipboard(text); }
void Utils::OpenURL(const std::string& url) {
    if (url.empty() || Device::OpenWebPage(url)) return;
    CopyToClipboard(url);  // so that he can look it up by himself
    Messages::Show(Localization::Text("notice.address"), 8);
}
void Utils::Quit() { Program::Quit(); }

int16_t Utils::GetIdFromUglyName(const std::string& name) {
    const size_t first = name.find_first_of("0123456789");
    int16_t id = 1;
    // Reading ends at the first character that is no digit, so "Weapon_260_2" gives 260. A number
    // above 32767 doesn't fit and leaves id at 1.
    if (first != name.npos) std::from_chars(name.data() + first, name.data() + name.size(), id);
    return id;
}
