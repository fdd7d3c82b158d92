#include "NoConnectionStrip.h"

#include "GlobalMessage.h"
#include "PopupWindowsController.h"

void NoConnectionStrip::OnFrame() {
    constexpr float gap = 16;
    const bool isFree = PopupWindowsController::IsScreenFree();
    _whole->SetActive(isFree);
    _short->Object()->SetActive(!isFree);
    if (isFree) return;
    const Ref<Widget> balances = GlobalMessage::BesideMenu();
    if (balances) _short->right = {balances->Object(), 0, -gap};
    else _short->right = {{}, 0.5f, float(_short->Width()) / 2};
    _short->RefreshAnchors();  // the balances move, with what he has and with the menu
}
