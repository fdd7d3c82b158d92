/*
 * Fills the player's numbers and name from the server's profile, with what has not been sent yet
 * laid over it. LoadData asks, waits, puts the unsent changes and then the unsent names on a
 * profile of its own, and only then copies that into the static fields. Readers therefore see no
 * balance from before those changes. When Take turns the reply down, the fields stay as they were.
 */
#include "UserData.h"

#include "Dal/DAL/Api/UserAPI.h"
#include "PostponeController.h"
#include "ServerCopy.h"

using DAL::Legacy::UserAPI;

ServerCopy UserData::Profile{UserAPI::Numbers.set, &UserData::LoadData, &UserData::TellOfGift};

// A change of the profile is one number and its kind.
static void PutOn(Marrow::Common::User::UserProfile& profile, const DAL::DataTransportTask& change) {
    // The value replaces the old one and is not added to it, so of two changes of one kind the
    // later in the list counts.
    const int value = Value(change.Field("val")).As<int>();
    switch (UserAPI::FieldType(Value(change.Field("type")).As<int>())) {
        case UserAPI::FieldType::Rate:
            return void(profile.Rate = value);
        case UserAPI::FieldType::Coins:
            return void(profile.Coins = value);
        case UserAPI::FieldType::Energy:
            return void(profile.Energy = value);
        case UserAPI::FieldType::Keys:
            return void(profile.Keys = value);
        case UserAPI::FieldType::TrainingState:
            return void(profile.TrainingState = uint8_t(value));
        case UserAPI::FieldType::Level:
            return void(profile.Level = uint8_t(value));
        case UserAPI::FieldType::Score:
            return void(profile.Score = value);
        case UserAPI::FieldType::AnalyticsTutorial:
            return;
    }
}

// As the backend counts it: neither the first name is a change, nor one that it already has.
static void PutOn(Marrow::Common::User::UserProfile& profile, const std::string& name) {
    // With "Ann" and a count of 2, "Bob" makes it 3, and "Bob" once more leaves it at 3. At 255 it
    // stays there, where one more would wrap to 0.
    if (!profile.Name.empty() && name != profile.Name && profile.NameChanged < UINT8_MAX) profile.NameChanged++;
    profile.Name = name;
}

Routine UserData::LoadData() {
    // Fetched before the request, so a name that gets sent while the answer is on its way is still
    // put on.
    const auto newNames = PostponeController::Unsent(UserAPI::Name);
    const auto reply = Profile.Asked(DAL::Common::UserAPI::GetProfile());
    co_await reply->WaitUntilComplete();
    Marrow::Common::User::UserProfile profile;
    if (!Profile.Take(reply, profile)) co_return;
    for (const DAL::DataTransportTask& change : Profile.Unsent()) PutOn(profile, change);
    for (const DAL::DataTransportTask& change : newNames) PutOn(profile, change.Field("val"));
    Coins = profile.Coins;
    Energy = profile.Energy;
    Keys = profile.Keys;
    Score = profile.Score;
    Level = profile.Level;
    Rate = profile.Rate;
    Name = profile.Name;
    NameChanged = profile.NameChanged;
    TrainingState = profile.TrainingState;
    Gender = profile.Gender;
    LastNewGame = profile.LastNewGame;
}
