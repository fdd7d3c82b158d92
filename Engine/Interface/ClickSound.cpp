#include "ClickSound.h"

#include "Engine/Sound/Sounds.h"

void ClickSound::OnClick() {
    if (IsActive()) Sounds::Play(clip);
}
