#pragma once
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/Http.h"
#include "Engine/Program/Options.h"
#include "GameWorld.h"
#include "QBRgarageManager.h"
#include "ServicesProgram.h"
#include "SessionController.h"
#include "StoreDelivery.h"
#include "UserData.h"

// The whole start of the game, with the real services.
struct StartedGame : GameWorld {
    StartedGame() {
        Options::Read({"--set", "ConfigurationRoot=" + services.root});
        Http::TrustCertificates(services.Certificate());
    }

    void Fault(const std::string& fault) const {
        const Http::Request request = Http::Post(services.root + "control/fault", {{"fault", fault}});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); })) << fault;
        ASSERT_EQ(request->Status(), 200) << request->Body();
    }
    // As a player who has been here before.
    static void EnterGarage() {
        QBRgarageManager::SetPrivacyAccepted(true);
        Scenes::Load("Scenes/App");
        ASSERT_TRUE(Arrives("App") && Arrives("GaragePlayer"));
        RunFrames(2);
    }
    static bool Arrives(const std::string& scene) {
        return RunUntil([&] { return Scenes::Active().Name() == scene; });
    }
    // What is kept for the account.
    static std::string Disk() { return Files::Read("accounts/" + StoredSettings::OpenedAccount()).value_or(""); }
    static void SetDisk(const std::string& kept) {
        Files::Write("accounts/" + StoredSettings::OpenedAccount(), kept);
        StoredSettings::Reload();
    }
    // What it had in its memory is gone; the disk has what it had.
    static void KillGame() {
        const std::string onDisk = Disk();
        TransferController::StopTransfer();
        SessionController::StopService();  // or the next start would hear what only the one before may
        StoreDelivery::BeginAnew();
        PostponeController::ForgetAll();
        PostponeController::Instance()->Object()->DestroyNow();
        ServerCopy::Forget();  // or what waited to be paid would be, and replace on the disk what the next start needs
        SetDisk(onDisk);
        UserData::Coins = UserData::Energy = UserData::Keys = -1;
    }
    static bool IsShown(const std::string& name) {
        const Ref<SceneObject> object = Scenes::Find(name);
        return object && object->IsActive();
    }

    ServicesProgram services;
};
