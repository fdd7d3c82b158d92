#pragma once
#include <deque>

#include "PopupWindowHandler.h"

class MenuController;

// Shows the windows that others ask for, one at a time, in the order of their asking. The next one waits until no menu
// is open, and a menu that opens later lies over the one that is there.
class PopupWindowsController : public Component {
public:
    using ResultCallback = std::function<void(const PopupResult&)>;
    static inline Ref<PopupWindowsController> Instance;  // of the current scene

    // `offQueue` goes before all that wait. A window that the scene can't show is dropped, and its callback with it.
    void ShowPopup(
        const std::shared_ptr<PopupData>& windowData, bool offQueue = false, ResultCallback closeWindowCallback = {});
    void ShowWindow(PopupWindow window, bool offQueue = false, ResultCallback closeWindowCallback = {});
    void ShowMethod(std::function<void()> method, std::function<bool()> isShowing);

    bool CheckQueue(PopupWindow window) const;  // on the screen, or waiting
    static bool AnyPopupOpened() { return Instance && Instance->_current; }
    static bool IsScreenFree();  // neither of them nor of menus

private:
    struct WindowsQueueRecord {
        std::shared_ptr<PopupData> Data;
        Ref<PopupWindowHandler> Handler;
        ResultCallback ResultCallack;
    };
    std::vector<Ref<PopupWindowHandler>> _windows;
    std::vector<Template> _templates;  // of more windows, each with its handler on top
    Ref<MenuController> _menuController;
    std::deque<WindowsQueueRecord> _windowsQueue;
    std::optional<WindowsQueueRecord> _current;

    void OnCreated() override;
    void OnFrame() override;
    void Release();
    void ShowNext();
    void CloseForEscape();
    bool IsMenuOpen() const;
    Ref<PopupWindowHandler> FindHandler(PopupWindow window) const;

    DESCRIBE(PopupWindowsController, (Component), (CheckQueue, AnyPopupOpened), (_windows, _templates, _menuController))
};
