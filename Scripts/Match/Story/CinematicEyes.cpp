#include "CinematicEyes.h"

Ref<CinematicEyes> CinematicEyes::Instance() { return {}; }
void CinematicEyes::SetState(bool) {}
void CinematicEyes::CloseEyes() {}
void CinematicEyes::OpenEyes() {}
