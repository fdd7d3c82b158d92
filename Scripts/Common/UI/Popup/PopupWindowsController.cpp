/*
 * Queues requests for windows and shows them one by one. ShowPopup, ShowWindow and ShowMethod only
 * add a record; OnFrame does the rest: Release drops a window that no longer shows and calls its
 * callback, CloseForEscape hides the current one, and ShowNext takes the front of the queue.
 * _current stays set from Show until Release, and that keeps the next window back.
 */
#include "PopupWindowsController.h"

#include <algorithm>

#include "Engine/Input/Input.h"
#include "MenuController.h"
#include "PopupMethodHandler.h"
#include "PopupUiHandler.h"

static std::string NameOf(PopupWindow window) { return PrintMember(int(window), MembersOf(window)); }

void PopupWindowsController::OnCreated() {
    Instance = this;
    for (const Template& window : _templates) _windows.push_back(Copy(window, Object())->Get<PopupWindowHandler>());
}

Ref<PopupWindowHandler> PopupWindowsController::FindHandler(PopupWindow window) const {
    // Empty entries are passed over, such as a copied template without a handler on top.
    const auto isIt = [&](const auto& handler) { return handler && handler->WindowName() == window; };
    const auto found = std::ranges::find_if(_windows, isIt);
    return found == _windows.end() ? nullptr : *found;
}

void PopupWindowsController::ShowPopup(
    const std::shared_ptr<PopupData>& windowData, bool offQueue, ResultCallback closeWindowCallback) {
    const std::string name = NameOf(windowData->Window);
    Log::Information("ОКНА: Пришел запрос показать всплывающее окно: " + name);
    const Ref<PopupWindowHandler> handler = FindHandler(windowData->Window);
    if (!handler)
        return Log::Information("ОКНА: для окна не найдена оболочка, оно не будет добавлено в очередь " + name);
    // It doesn't interrupt the window on the screen. Of two such requests, A and then B, B is
    // shown first.
    const auto place = offQueue ? _windowsQueue.begin() : _windowsQueue.end();
    _windowsQueue.insert(place, {windowData, handler, std::move(closeWindowCallback)});
}
void PopupWindowsController::ShowWindow(PopupWindow window, bool offQueue, ResultCallback closeWindowCallback) {
    Log::Information("ОКНА: Пришел запрос показать стандартное окно: " + NameOf(window));
    ShowPopup(std::make_shared<PopupData>(window), offQueue, std::move(closeWindowCallback));
}
void PopupWindowsController::ShowMethod(std::function<void()> method, std::function<bool()> isShowing) {
    const Ref<PopupWindowHandler> handler = FindHandler(PopupWindow::Method);
    if (!handler) return Log::Information("ОКНА: Для метода не найдена оболочка, он не будет добавлен в очередь");
    _windowsQueue.push_back({std::make_shared<MethodPopupData>(std::move(method), std::move(isShowing)), handler, {}});
}

bool PopupWindowsController::CheckQueue(PopupWindow window) const {
    const auto isFor = [&](const auto& record) { return record.Data->Window == window; };
    return (_current && isFor(*_current)) || std::ranges::any_of(_windowsQueue, isFor);
}

bool PopupWindowsController::IsScreenFree() { return !AnyPopupOpened() && !MenuController::IsAnyOpened(); }

void PopupWindowsController::OnFrame() {
    Release();
    CloseForEscape();  // before the next one is there, which the same key may have asked for
    ShowNext();
}
void PopupWindowsController::Release() {
    // A handler that is gone counts as closed, so its record can't block the queue.
    if (!_current || (_current->Handler && _current->Handler->IsShowing())) return;
    // _current is emptied before the callback, which may ask CheckQueue or queue another window.
    const WindowsQueueRecord closed = *std::exchange(_current, {});
    // The callback learns only that the window has gone: Status is the default, Ignore.
    if (closed.ResultCallack) closed.ResultCallack({});
}
void PopupWindowsController::ShowNext() {
    if (_current || _windowsQueue.empty() || IsMenuOpen()) return;
    _current = _windowsQueue.front();
    _windowsQueue.pop_front();
    if (_current->Handler) _current->Handler->Show(_current->Data);
}
bool PopupWindowsController::IsMenuOpen() const { return _menuController && _menuController->OpenedMenuCount(); }
// The key closes only what lies on top.
void PopupWindowsController::CloseForEscape() {
    if (!_current || IsMenuOpen() || !(MenuController::WentBack() || Input::WentUp(Key::Tab))) return;
    // Windows of other handlers, such as a running method, are not closed by the key.
    auto* const window = dynamic_cast<PopupUiHandler*>(_current->Handler.Get());
    // This only hides the panel. Release notices it in the next frame, calls the callback, and
    // ShowNext may follow at once.
    if (window && window->CloseForEscape()) window->CloseWindow();
}
