#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Messages.h"
#include "Utils.h"

// Lets the player copy the number by which friends and the makers find him.
class CopyIdController : public Component {
public:
    void CopyID() {
        Utils::CopyToClipboard(_id->Text());
        Messages::Show(Localization::Text("stats.copied", _id->Text()), 3);
    }

private:
    Ref<Label> _id;

    DESCRIBE(CopyIdController, (Component), (CopyID), (_id))
};
