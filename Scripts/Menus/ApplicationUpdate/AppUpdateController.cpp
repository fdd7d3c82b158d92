/*
 * Reads a small file from the update host and offers the player a newer version if it names one.
 * Look waits for a connection, loads and parses the file, and Tell decides whether there is
 * something to say. DownloadUpdate opens the link that Tell has kept.
 */
#include "AppUpdateController.h"

#include "Engine/Data/Localization.h"
#include "Engine/Data/Xml.h"
#include "Engine/Network/Http.h"
#include "Engine/Program/Device.h"
#include "GameSettings.h"
#include "PopupWindowsController.h"
#include "UpdatePopupHandler.h"
#include "Utils.h"
#include "Versions.h"
#include "WaitingRoutines.h"

std::string AppUpdateController::GetMetafileURl() {
    return GameSettings::Instance().Hosts().UpdateRoot() + "Update.xml";
}
void AppUpdateController::DownloadUpdate() { Utils::OpenURL(_currentPackageUrl); }

void AppUpdateController::OnFirstRun() {
    // The flag is shared by all instances, so a component made later in the same run doesn't ask
    // again.
    if (!_isShowed) Start(Look());
}

// Whoever keeps the file may make mistakes in it. The player is not bothered with them.
Routine AppUpdateController::Look() {
    co_await WaitingRoutines::WaitInternetConnection();
    const Http::Request request = Http::Get(GetMetafileURl());
    co_await request->Done();
    // A failed request and a file that can't be parsed end alike: there is no metafile, and
    // nothing is told.
    const std::optional<Xml> metafile = request->Succeeded() ? Xml::Parse(request->Body()) : std::nullopt;
    try {
        if (metafile) Tell(*metafile);
    } catch (const BadValue&) {
    }
}

void AppUpdateController::Tell(const Xml& metafile) {
    const Xml* const active = metafile.Child("Active");
    const Xml* const version = metafile.Child("Version");
    const Xml* const link = metafile.Child("Link");
    // The text stands under the name of the player's language. Without an entry for it he isn't
    // told at all.
    const Xml* const text = metafile.Child(Localization::Language());
    if (!active || !version || !link || !text || !PopupWindowsController::Instance) return;
    // Only a version above the running one counts; the same or an older one is passed over.
    if (active->Text() != "1" || Versions::Compare(version->Text(), Device::Version()) <= 0) return;
    _currentPackageUrl = link->Text();
    PopupWindowsController::Instance->ShowPopup(std::make_shared<UpdatePopupData>(version->Text(), text->Text()), false,
        [](const PopupResult&) { _isShowed = true; });  // until then he may leave without having seen it
}
