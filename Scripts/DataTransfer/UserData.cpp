/*
 * Fills the static profile fields from one answer of the server. Without a profile they all keep
 * their earlier values, and Profile has LoadData run again until one arrives.
 */
#include "UserData.h"

#include "Dal/DAL/Api/UserAPI.h"

ServerCopy UserData::Profile{&UserData::LoadData};

Routine UserData::LoadData() {
    const auto reply = DAL::Common::UserAPI::GetProfile();
    co_await reply->WaitUntilComplete();
    const auto* const profile = Profile.Take(reply);
    if (!profile) co_return;
    Coins = profile->Coins;
    Energy = profile->Energy;
    Keys = profile->Keys;
    Score = profile->Score;
    Level = profile->Level;
    Rate = profile->Rate;
    Name = profile->Name;
    NameChanged = profile->NameChanged;
    TrainingState = profile->TrainingState;
    Gender = profile->Gender;
    LastNewGame = profile->LastNewGame;
}
