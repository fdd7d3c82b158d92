/*
 * Opens, stacks and closes menus on the events of MenuEvents. Opening finds or copies the menu,
 * lays it above the top one, covers that one and shows it. Closing goes through two routines: one
 * hides the menu at the end of the frame and uncovers the next, the other destroys it later unless
 * it was opened again. The list holds made menus, opened or not, so the one on top is found by
 * open state and layer.
 */
#include "MenuController.h"

#include <algorithm>

#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/TouchArea.h"
#include "Engine/Sound/Sounds.h"
#include "KeyInputKeeper.h"
#include "Messages.h"
#include "ModeController.h"
#include "PauseController.h"
#include "PopupWindowsController.h"
#include "RunningMatch.h"

// The press that brought a menu into view doesn't close it as well.
static void TakeBackKeys() {
    Input::Take(Key::Escape);
    Input::Take(KeyInputKeeper::GetKeyCode("Menu"));
}

void MenuController::OnActivated() {
    // Set again here, as another controller may have taken the place since creation.
    Instance = this;
    MenuEvents::OnOpenMenu.Add({this, &MenuController::OpenMenu});
    MenuEvents::OnCloseMenu.Add({this, &MenuController::CloseMenu});
}
void MenuController::OnDeactivated() {
    MenuEvents::OnOpenMenu.Remove({this, &MenuController::OpenMenu});
    MenuEvents::OnCloseMenu.Remove({this, &MenuController::CloseMenu});
}
void MenuController::OnFirstRun() {
    if (!_container) _container = Object();
    // These don't count as opened until OpenMenu shows them.
    for (const MenuType& type : _alwaysOnSceneMenus) InstantiateMenu(type, MenuData::GetDefaultPath(type));
}

Ref<MenuBase> MenuController::Find(const MenuType& type) const {
    const auto isIt = [&](const auto& menu) { return menu && menu->Type() == type; };
    const auto found = std::ranges::find_if(_activeMenus, isIt);
    return found == _activeMenus.end() ? nullptr : *found;
}
std::vector<Ref<MenuBase>> MenuController::GetOpenedMenus() const {
    std::vector<Ref<MenuBase>> opened;
    for (const Ref<MenuBase>& menu : _activeMenus)
        if (menu && menu->IsOpened()) opened.push_back(menu);
    return opened;
}
// The one that is seen over all others: one that was opened again lies higher than its place in the list.
Ref<MenuBase> MenuController::Top() const {
    const auto opened = GetOpenedMenus();
    const auto top = std::ranges::max_element(opened, {}, [](const auto& menu) { return menu->BaseLayer(); });
    return top == opened.end() ? nullptr : *top;
}

void MenuController::OpenMenu(
    const MenuType& type, const MenuEvents::Params& menuParams, const std::string& templatePath) {
    const Ref<MenuBase> below = Top(), menu = InstantiateMenu(type, templatePath);
    if (!menu) return;
    TakeBackKeys();
    // Opening takes back a close from the same frame: the waiting routine then finds its type gone
    // and ends.
    std::erase(_closing, type);
    if (!below) menu->SetBaseLayer(_menuLayer);
    else if (below != menu) {
        // With the top menu at 100 and its highest panel at 103 the new one starts at 104. One
        // that is on top already keeps its layer.
        menu->SetBaseLayer(below->HigestLayer() + 1);
        below->SetCovered(true);
        menu->SetCovered(false);
    }
    if (ModeController::IsInBattle && RunningMatch::IsOn() && PauseController::Instance)
        PauseController::Instance->Pause();
    menu->DoShow(menuParams);
}

Ref<MenuBase> MenuController::InstantiateMenu(const MenuType& type, const std::string& templatePath) {
    // A menu that was kept, is still open or waits to be destroyed is used again, so a type isn't
    // made twice.
    if (const Ref<MenuBase> there = Find(type)) return there;
    const Template source(templatePath);
    if (!source) {
        Log::Information("There is no menu " + templatePath + " yet");
        Messages::SayLater();
        return {};
    }
    At at(_container ? _container : Object());
    at.prepare = [&](SceneObject& copy) {
        if (const Ref<MenuBase> menu = copy.Get<MenuBase>()) menu->SetType(type);
    };
    const Ref<SceneObject> made = Copy(source, at);
    made->SetActive(true);
    const Ref<MenuBase> menu = made->Get<MenuBase>();
    if (!menu) {
        Log::Error("Main script must be MenuBase");
        made->Destroy();  // nothing could close it
        return {};
    }
    // What lies below can't be touched through it. The options leave that to their own window.
    if (type != MenuType::Settings) made->GetOrAdd<TouchArea>();
    _activeMenus.push_back(menu);
    return menu;
}

void MenuController::CloseMenu(const MenuType& type) {
    // A second request in the same frame would start a second routine.
    if (std::ranges::count(_closing, type)) return;
    _closing.push_back(type);
    Start(CloseAtEndOfFrame(type));
}
Routine MenuController::CloseAtEndOfFrame(MenuType type) {
    co_await EndOfFrame();
    if (!std::erase(_closing, type)) co_return;
    const Ref<MenuBase> menu = Find(type);
    if (!menu) Log::Warning("Menu does not exists " + type.Panel());
    if (!menu || !menu->IsOpened()) co_return;
    menu->DoHide();
    // Asked after hiding, so that the closed menu no longer counts as the top.
    if (const Ref<MenuBase> top = Top()) top->SetCovered(false);
    if (!std::ranges::count(_alwaysOnSceneMenus, type)) Start(DestroyMenu(menu));
}
Routine MenuController::DestroyMenu(Ref<MenuBase> menu) {
    co_await EndOfFrame();
    if (!menu || menu->IsOpened()) co_return;
    std::erase(_activeMenus, menu);
    menu->Object()->Destroy();
    // The match goes on only when no other menu is open.
    if (!OpenedMenuCount() && ModeController::IsInBattle && PauseController::Instance)
        PauseController::Instance->UnPause();
    co_await NextFrame();
    onMenuClosed();
}

void MenuController::CloseAll() {
    // Works on a copy of the list, so a Close that changes the list doesn't disturb the loop.
    for (const Ref<MenuBase>& menu : GetOpenedMenus())
        if (menu) menu->Close();
}
void MenuController::HideAll() {
    _areHidden = true;
    // Just the objects go off; the menus still count as opened, which is how UnHideAll finds them
    // again.
    for (const Ref<MenuBase>& menu : GetOpenedMenus()) menu->Object()->SetActive(false);
}
void MenuController::UnHideAll() {
    _areHidden = false;
    TakeBackKeys();
    for (const Ref<MenuBase>& menu : GetOpenedMenus()) menu->Object()->SetActive(true);
}

bool MenuController::WentBack() {
    const Key chosen = KeyInputKeeper::GetKeyCode("Menu");
    // A chosen letter must not close a menu while it is typed into a text; Escape works even then.
    return Input::WentUp(Key::Escape) || (chosen != Key::None && !TextInput::IsTyping() && Input::WentUp(chosen));
}

void MenuController::OnFrame() {
    if (_activeMenus.empty() || !_isEscapeAvailable || !WentBack()) return;
    if (const Ref<MenuBase> top = Top()) {
        Sounds::Play(Sound::Find("interface/back"));
        return top->Back();
    }
    // No menu is open here, though the list isn't empty: it may hold one that was kept when it
    // closed.
    if (PopupWindowsController::Instance && !PopupWindowsController::AnyPopupOpened())
        PopupWindowsController::Instance->ShowWindow(PopupWindow::QuitMenu);
}
