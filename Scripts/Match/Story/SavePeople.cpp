#include "SavePeople.h"

void SavePeople::PrepareMission() {}
void SavePeople::StartMission() {}
void SavePeople::CheckMission() {}
void SavePeople::LeaveMission() {}
