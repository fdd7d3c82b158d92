#pragma once
#include "Engine/Engine.h"

class Xml;

// Looks whether there is a newer version of the game, and tells
// the player once in a run. He may go on with the old one.
class AppUpdateController : public Component {
public:
    static std::string GetMetafileURl();
    void DownloadUpdate();

private:
    static inline bool _isShowed = false;
    BEGINS_ANEW(_isShowed)
    std::string _currentPackageUrl;

    void OnFirstRun() override;
    Routine Look();
    void Tell(const Xml& metafile);

    DESCRIBE(AppUpdateController, (Component), (DownloadUpdate))
};
