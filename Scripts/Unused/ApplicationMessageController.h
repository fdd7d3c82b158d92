/*
 * Copies the text, button and picture of each announcement into a popup's data and hands it to
 * PopupWindowsController, in the order in which NewsController lists them.
 */
#pragma once
#include "Engine/Engine.h"
#include "MessagePopupHandler.h"
#include "NewsController.h"
#include "PopupWindowsController.h"

// Shows all announcements as small windows, one after the other.
class ApplicationMessageController : public Component {
public:
    static void Load() {
        for (const NewsController::News& news : NewsController::Instance().Messages()) {
            // Without a popup controller the announcements are passed over, not kept for later.
            if (news.Type != Marrow::Enums::NewsType::Announcement || !PopupWindowsController::Instance) continue;
            // A new one each time, so that filling in the next announcement can't alter one
            // already handed over.
            const auto message = std::make_shared<MessagePopupData>();
            message->Text = news.Note;
            message->ActiveButton = news.ActiveButton;
            message->ButtonName = news.ButtonName;
            message->ButtonLink = news.ButtonLink;
            message->ActivePicture = news.ActivePicture;
            message->PictureLink = news.PictureLink;
            PopupWindowsController::Instance->ShowPopup(message);
        }
    }

private:
    DESCRIBE(ApplicationMessageController, (Component), (Load))
};
