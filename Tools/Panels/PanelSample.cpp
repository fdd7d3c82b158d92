#include "PanelSample.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <set>

#include "AchievementController.h"
#include "Ammo.h"
#include "AppChatController.h"
#include "AppChatSendingController.h"
#include "ArmorController.h"
#include "BankPanel.h"
#include "Battle.h"
#include "BattleContactWindow.h"
#include "BattleController.h"
#include "BattleResults.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleEquipData.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "BuildInGameDamage.h"
#include "ChatController.h"
#include "ChatHistory.h"
#include "ChatManners.h"
#include "ConfigLoader.h"
#include "Dal/DAL/Settings.h"
#include "Dal/Marrow/Common/GameService.h"
#include "DateManager.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/NarrowScreen.h"
#include "Engine/Maths/Random.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/Frame.h"
#include "Events.h"
#include "ExpController.h"
#include "FinishPanelBase.h"
#include "FriendsController.h"
#include "FriendsPanel.h"
#include "GPGManager.h"
#include "GameMode.h"
#include "GetServerDateTime.h"
#include "HamsterInvasionController.h"
#include "Inventory.h"
#include "ItemKind.h"
#include "KillingInfo.h"
#include "KorBaff.h"
#include "LeaderboardController.h"
#include "Life.h"
#include "LoadingMenuController.h"
#include "MarathonPosition.h"
#include "MenuController.h"
#include "MenuType.h"
#include "MessageUI.h"
#include "Messages.h"
#include "ModeController.h"
#include "NewsSlot.h"
#include "ObjectTrees.h"
#include "OfferPackPanel.h"
#include "PanelTables.h"
#include "PauseMenu.h"
#include "PickupHolder.h"
#include "PlayerHealth.h"
#include "PopupWindowsController.h"
#include "PreviewCharacterPanel.h"
#include "PrizeType.h"
#include "QuestionBuyPanel.h"
#include "QuestionPanel.h"
#include "RoomSlot.h"
#include "ScoreSwitch.h"
#include "ServerCopy.h"
#include "ShopController.h"
#include "SlotsPanel.h"
#include "SocialServicesConnection.h"
#include "SoftTaskController.h"
#include "StatsPanel.h"
#include "StoryResult.h"
#include "TabsController.h"
#include "TransferController.h"
#include "UserData.h"
#include "UserStatistic.h"
#include "UserSuits.h"
#include "VisualItem.h"
#include "Waves.h"
#include "WeaponData.h"
#include "WebPicture.h"

// ---------------------------------------------------------------- what panels are shown with

namespace {
    struct Contents {
        std::vector<Value> parameters;             // of a menu
        std::map<std::string, std::string> texts;  // by the names of their labels; of a bar its value
        std::set<std::string> shown, hidden;       // what the game switches on and off
        std::string picture;                       // that it would get from the web: a file of the services
        std::function<void()> call;                // opens a menu or a window that code calls in its own way
        std::set<std::string> without;             // components that would begin more than a panel
        std::string scene = "GaragePlayer";        // behind it
        bool needsScene = false;                   // it only works in there, where it has the name of its file
        GameMode mode = GameMode::None;            // of the match
    };

    void PutPicture(const SceneObject& panel, const std::string& link) {
        const std::string file = "Services/Files/pages/pictures/" + std::filesystem::path(link).stem().string();
        for (const Ref<WebPicture>& place : panel.GetAllBelow<WebPicture>()) {
            place->Object()->Parent()->SetActive(true);
            const Ref<TextureWidget> picture = SceneObject::Make("Picture", place->Object())->Add<TextureWidget>();
            picture->SetWidth(Length::Fill());
            picture->SetHeight(Length::Fill());
            picture->SetTexture(Texture::Load(file));
        }
    }

    void ShowNews() {
        MenuEvents::OpenMenuEvent(MenuType::NewsPanel);
        const Ref<SceneObject> slot = ObjectTrees::FindTransform(MenuController::Instance->Object(), "slot");
        for (NewsController::News& news : LoadPanelNews()) {
            const Ref<SceneObject> row = Copy(slot, At(Scenes::Find("rows")));
            const bool hasPicture = std::exchange(news.ActivePicture, false);
            row->Get<NewsSlot>()->SetData(news);
            if (hasPicture) PutPicture(*row, news.PictureLink);
        }
    }

    void WaitForBattle() {
        Battle::Begin(GameMode::Arena, "Arena1");
        LoadingMenuController::Instance()->SetLoadingBetweenScenes(true, true, true);
    }
    // At the side of a match, with something to craft.
    void CraftInMatch() {
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        SceneObject::Make("Match")->Add<BattleController>();
        Frame::Run(0.05);
        BattleController::GetController()->IsActive = true;
        BlueprintController::Instance().ForgetCreated();
        BlueprintController::Instance().PickupItem("BR_Weapon_82");
        BattleRoyaleResources::Instance().InitResources();
        BattleRoyaleResources::Instance().AddResPickup({4, 0, 3, 0, 1, 12});
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    }

    void LookAtWhatIsMade() {
        CraftInMatch();
        Frame::Run(0.05);
        for (const Ref<VisualItem>& item : Scenes::FindAll<VisualItem>())
            if (item->DataItem() && item->DataItem()->created) return item->Object()->Get<Button>()->Click();
    }

    // In the warm-up, to see who is there.
    void GatherMany() {
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        SceneObject::Make("Match")->Add<BattleController>();
        Frame::Run(0.05);
        for (int i = 1; i <= 15; i++) {
            const auto player = std::make_shared<RelayPlayer>(i, false);
            player->nickname = "Captain Longsplice " + std::to_string(i);
            Events::OnPlayerConnected(player);
        }
        for (const auto& player : BattleController::GetPlayerList(true))
            player->userId = player->Id == "2" ? "" : "100007";
    }
    void ReadTableOfMany() {
        GatherMany();
        Scenes::FindFirst<ScoreSwitch>()->Switch();
    }
    void PauseAmongMany() {
        GatherMany();
        MenuEvents::OpenMenuEvent(MenuType::Pause);
        Scenes::FindFirst<PauseMenu>()->SetEnabled(true);
    }

    void ShowFriends(int count) {
        using namespace FriendsSystem;
        using enum Marrow::Enums::FriendshipStatus;
        const char* const names[] = {
            "Hazel", "Captain Longsplice", "Sandbar #417", "Никита Непромокаемый", "Rain or shine"};
        FriendsController::isLoaded = true;
        FriendsController::friends.clear();
        for (int i = 0; i < count; i++) {
            FriendFat& one = FriendsController::friends.emplace_back();
            one.Id = i + 1;
            one.Name = names[i % 5];
            one.Level = uint8_t(i * 7 % 20 + 1);
            one.State = i % 9 == 1 ? InviteReceived : Friendship;
        }
        MenuEvents::OpenMenuEvent(MenuType::Friends);
        for (const Ref<FriendSlot>& slot : Scenes::FindAll<FriendSlot>()) {
            const bool isThere = slot->Object()->SiblingIndex() < 2;
            slot->Activate(isThere);
            ObjectTrees::FindTransform(slot->Object(), "to squad")->SetActive(isThere);
        }
    }
    void MeetInMatch(bool isReported) {
        const auto whom = std::make_shared<MenuBattleContactParams>("Captain Longsplice", 100007);
        MenuEvents::OpenMenuEvent(MenuType::BattleContact, whom);
        if (isReported) Scenes::FindFirst<BattleContactWindow>()->Complaint();
    }

    void ShowRooms() {
        MenuEvents::OpenMenuEvent(MenuType::SelectRoom);
        if (const Ref<LoadingMenuController> waiting = LoadingMenuController::Instance())
            waiting->SetLoadingInOneScene(false);
        const Ref<SceneObject> rooms = Scenes::Find("rooms");
        if (!rooms) return;  // the example of Docs/panels.md takes its place
        const Ref<SceneObject> slot = rooms->Child("slot");
        const struct {
            std::string name, map;
            int players;
            std::string password;
        } all[] = {
            {"Sandbar #417", "ClashTavrin", 3, ""},
            {"Captain Longsplice", "Fort", 10, "x"},
            {"Rain or shine", "ClashTavrin", 7, ""},
        };
        for (const auto& [name, map, players, password] : all) {
            const Ref<SceneObject> row = Copy(slot, slot->Parent());
            row->SetActive(true);
            row->Get<RoomSlot>()->Init({
                .name = name,
                .playerCount = players,
                .maxPlayers = 10,
                .properties = {{"Level", 17}, {"Map", map}, {"Password", password}},
            });
        }
    }

    void OpenPack() {
        std::vector<Prize> prizes;
        for (const BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData())
            if (prizes.size() < 14) prizes.push_back({item.type, item.name, "", 1});
        prizes.push_back({PrizeType::ROYALE_TAG, "", "", 23});
        MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails,
            {OfferPackPanel::PackType::BR_PRINT_PACK_SHOW, Localization::Text("0341"), prizes});
        for (int i = 0; i < 100; i++) Frame::Run(0.05);
    }

    void OpenGift() {
        const std::vector<Prize> today{
            {PrizeType::GOLD, "", "", 40},
            {PrizeType::GEM, "", "", 5},
            {PrizeType::GRENADE, "Weapon_267", "", 1},
        };
        const std::vector<Prize> tomorrow{{PrizeType::GRENADE, "Weapon_260", "", 3}, {PrizeType::GOLD, "", "", 40}};
        MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails,
            {OfferPackPanel::PackType::PROMO_DAILY_GIFTS, Localization::Text("1169", 7, 7), today, tomorrow});
        for (int i = 0; i < 100; i++) Frame::Run(0.05);
    }
    void BeginBooster() { BoosterOfKorness::KorBaff::Instance().ActivateBooster(30); }
    void LookAtBooster() {
        BeginBooster();
        MenuEvents::OpenMenuEvent(MenuType::BoosterOfKorness);
    }

    void LookAt(const std::string& category, const std::string& page, const std::string& item, bool isOwned = false) {
        const ItemKind& kind = ItemKind::OfItem(item);
        if (isOwned) kind.give(item, 3);
        ShopController::instance->OpenShop(category, page);
        Scenes::Find(item)->Get<Button>()->Click();
    }
    void LookAtWholeSet() {
        LookAt("Armor", "Body", "Body_Horse");
        Scenes::FindFirst<PreviewCharacterPanel>()->OnSwitch();
    }
    void LookAtArmorOverSuit() {
        UserSuits::Instance().EquipSuit(2);
        LookAt("Armor", "Body", "Body_Speedy");
    }

    // With weapons, armor and resources, as somebody has them in the middle of a match.
    void FightOnTheIsland() {
        const Ref<BattleRoyaleController> match = SceneObject::Make("Match")->Add<BattleRoyaleController>();
        BattleRoyaleController::instance = match;
        match->IsActive = true;
        match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
        BlueprintController::Instance().ForgetCreated();
        ArmorController::LoadArmorList();
        for (const char* const weapon : {"BR_Weapon_82", "BR_Weapon_33", "BR_Weapon_42"}) {
            BlueprintController::Instance().PickupItem(weapon);
            WeaponData::Equip(weapon);
            Ammo::clipCounts[weapon] = 24;
            Ammo::ammoCounts[weapon] = 90;
        }
        for (const char* const armor : {"Head_Rafter", "Body_Ironclad"}) {
            BlueprintController::Instance().PickupItem(armor);
            ArmorController::Instance()->EquipArmorNow(*ArmorController::Find(armor));
        }
        Life::Mine().mostHealth = 100;
        Life::Mine().mostArmor = 57;
        Life::Mine().SetHealth(42);
        Life::Mine().SetArmor(40);
        Copy("UI/Battle/BattleRoyaleUI" + std::string(Input::IsPhoneLike() ? "-phone" : ""));
        Frame::Run(0.05);
        BattleRoyaleResources::Instance().InitResources();
        BattleRoyaleResources::Instance().AddResPickup({16, 4, 2, 3, 1, 124, 2, 5, 6});
        PickupHolder::onTaken(TYPEOBJECT::GUNS, "BR_Weapon_33");
        BuildInGameDamage::onHit(200, 120, 240);
        const auto named = [](const char* name) {
            const auto player = std::make_shared<VirtualPlayer>();
            player->Nickname = name;
            return player;
        };
        PlayerHealth::onDeath(named("Indigofang103"), named("Amberspike400"), "BR_Weapon_33");
        PlayerHealth::onDeath(nullptr, named("Amberspike400"), "Fire");
        Inventory::UpdateData();
        Scenes::FindFirst<SlotsPanel>()->ChooseSlot(2);
    }

    void KillManyDrones() { KillingInfo::onShowKillInfo({KillingInfo::TypeKill::Multikill, 12, 24}); }

    void CountInTheArena() {
        Waves::onWave(12);
        Waves::onEnemies(15);
        BaseMatchController::onScore(28400);
    }

    void WinTrail() {
        BlueprintController::Instance().AddEquipItem(BattleRoyaleEquipData::NumberOf("Trail_20"));
        MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::FLY_TRAIL, 1, "Trail_20"});
    }

    // In the marathon, with a prize that he has already.
    void GoOnForNineDays() {
        BlueprintController::Instance().AddEquipItem(BattleRoyaleEquipData::NumberOf("Trail_20"));
        SoftTasks::MarathonPosition::Set({9, GetServerDateTime::dtm, {}});
        MenuEvents::OpenMenuEvent(MenuType::TaskPanel);
        Scenes::Find("Panel_Task(Clone)")->Call("Look", {30});
    }

    // The best that anybody may reach there.
    void EndInTheArena() {
        BattleResults::LastGameMode = GameMode::Arena;
        BattleResults::MatchResult = MatchResult::Lose;
        BattleResults::Wave = 24;
        BattleResults::Kills = 352;
        BattleResults::Score = BattleResults::Best = 128400;
        BattleResults::IsRecord = true;
        BattleResults::Reward = {25, 84};
        Scenes::FindFirst<FinishPanelBase>()->FinishMenu();
    }

    void WinTheIsland() {
        BattleResults::MatchResult = MatchResult::Win;
        BattleResults::Place = 1;
        BattleResults::Kills = 7;
        BattleResults::PlayersOnStart = 16;
        BattleResults::Built = 24;
        BattleResults::Mined = 131;
        BattleResults::Reward = {24, 80};
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleFinish);
    }

    void WaitForHost() {
        WinTheIsland();
        Scenes::Find("again")->GetBelow<Label>()->SetText(Localization::Text("finish.waits"));
    }

    void EndTheStory(bool isWon) {
        BattleResults::LastGameMode = GameMode::HamsterInvasion;
        BattleResults::MatchResult = isWon ? MatchResult::Win : MatchResult::Lose;
        BattleResults::Reward = isWon ? MatchReward{6, 15} : MatchReward{0, 1};
        BattleResults::Boost = {};
        HamsterInvasionController::allSaved = 9;
        HamsterInvasionController::allKidnapped = 5;
        HamsterInvasionController::timeOfMatch = 743;
        StoryResult::Stars = {true, false, true};
        Scenes::FindFirst<FinishPanelBase>()->FinishMenu();
    }

    void ChooseWithRecord() {
        UserStatistic::MaxScoreArena = 128400;
        MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
    }
    void BecomeNewcomer() {
        UserData::Level = 1;
        Events::OnNewLevel(1);
    }
    void ReachLevel() {
        ExpController::KeepLevelUp(UserData::Level - 1);
        ExpController::TryShowLevelUp();
    }

    void AskBeforeLeaving() {
        QuestionPanel::Show({.text = Localization::Text("leave.text"), .title = Localization::Text("leave.title")});
    }
    void AskBeforeBuying() {
        const std::string what = Localization::Text("Flier_6Description");
        QuestionBuyPanel::Show(what, Price::GetPrice(220, Currency::Coins), {});
    }

    std::string LongText() { return Localization::Text("tip.26") + " " + Localization::Text("tip.28"); }

    // Everybody writes as much as he can.
    void ReadMessages() {
        FightOnTheIsland();
        AppChatSendingController::Instance = SceneObject::Make("Chat")->Add<AppChatSendingController>();
        const std::string longest = Text::Cut(LongText(), 0, 150);
        for (const char* const name : {"Amberspike400", "Captain Longsplice", "Indigofang103"}) {
            const auto author = std::make_shared<RelayPlayer>(7, false);
            author->nickname = name;
            AppChatSendingController::onMessage(author, longest);
        }
    }
    // And so does the player.
    void Write() {
        ReadMessages();
        Scenes::FindFirst<AppChatController>()->Select();
        Frame::Run(0.05);
        Frame::Run(0.05);
        Scenes::Find("chat input")->Get<TextInput>()->SetValue(LongText());
    }

    // People of all kinds.
    void Chat() {
        using enum GlobalChat::MessageData::Type;
        GlobalChat::PublicChat::Lines = {};
        StoredSettings::Account().Delete("ChatLastRead");
        const std::string me = GlobalChat::ChatController::MyChatId();
        const struct {
            std::string id, name, text;
            int color = 0;
            GlobalChat::MessageData::Type type = MESSAGE;
        } all[] = {
            {"1", "Marlow", Localization::Text("tip.28")},
            {"2", "Captain Longsplice", "1", 0, STICKER},
            {"3", "Brine", LongText(), 20},
            {"4", "Wick", Localization::Text("tip.26"), 15},
            {me, "Juniper", Localization::Text("chat.empty")},
            {me, "Juniper", "9", 0, STICKER},
            {"2", "Captain Longsplice", Localization::Text("tip.28")},
        };
        std::vector<GlobalChat::Conversation::Said> lines;
        for (const auto& [id, name, text, color, type] : all)
            lines.push_back(
                {id, {.userNickName = name, .message = text, .type = type, .userColorID = color, .userGame = 2}});
        GlobalChat::PublicChat::Lines.Add(lines);
    }
    void OpenChat() {
        StoredSettings::Account().Delete("ChatCheckDate");  // another day
        Chat();
        MenuEvents::OpenMenuEvent(MenuType::Chat);
    }
    void WriteToFriend() {
        GlobalChat::ChatHistory::Keep("1", GlobalChat::PublicChat::Lines);
        MenuEvents::OpenMenuEvent(MenuType::Chat, {true, "1", "Captain Longsplice"});
    }
    void CloseChat() {
        GlobalChat::ChatManners::AddBadWord();
        GlobalChat::ChatManners::AddBadWord();
        MenuEvents::OpenMenuEvent(MenuType::Chat);
    }
    void SelectLine() { Scenes::Find("lines")->Child(3)->GetBelow<GlobalChat::MessageUI>()->OnClick(); }

    // The game service with some players, who all are good at it.
    class SampleGameServices : public GameServices {
    public:
        bool isLonely = false;  // nobody else has a score

    private:
        void Configure() override {}
        void SignIn(const std::function<void(bool)>& answer) override { answer(true); }
        void SignOut() override {}
        std::string PlayerId() const override { return "100234"; }
        std::string PlayerName() const override { return UserData::Name; }
        void LoadAchievements(const Achievements& answer) override {
            std::vector<Achievement> all;
            for (const std::string id : Marrow::Common::GameService::Achievements)
                all.push_back({id, Localization::Text(id + "Title"), Localization::Text(id + "Description"), false});
            answer(all);
        }
        void Unlock(const std::string&) override {}
        void SendScore(const std::string&, int) override {}
        void LoadScores(const std::string&, const Scores& answer) override {
            if (isLonely) return answer(std::vector<Score>{{1, UserData::Name, 4'260, true}});
            std::vector<Score> best;
            for (const char* const name : {"Marlow", "Captain Longsplice", "Brine", "Wick", "Hazel", "Gull", "Tar"})
                best.push_back({int(best.size()) + 1, name, 24'680 - 2'310 * int(best.size())});
            best.push_back({31, UserData::Name, 1'240, true});
            answer(best);
        }
    };
    void ShowStatistics() {
        AchievementController::Initialize();
        MenuEvents::OpenMenuEvent(MenuType::Stats);
    }
    void ShowAchievements() {
        UserStatistic::KillCounter = 164;
        UserStatistic::Wins = 12;
        UserStatistic::MaxScoreArena = 1'240;
        UserData::AchievementsProgress =
            "idKill20_True;idWins5_True;idReachLevel3_True;idReachLevel7_True;idReachLevel11_True;";
        Scenes::FindFirst<StatsPanel>()->FillPersonalInfo();
        AchievementController::Initialize();
        LeaderboardController::Initialize();
        GPGManager::Service = std::make_shared<SampleGameServices>();
        SocialServicesConnection::instance().Connect();
    }
    void ShowBestPlayers() {
        ShowAchievements();
        Scenes::FindFirst<TabsController>()->Select(1);
    }
    void ShowOnlyPlayer() {
        ShowAchievements();
        std::static_pointer_cast<SampleGameServices>(GPGManager::Service)->isLonely = true;
        Scenes::FindFirst<TabsController>()->Select(1);
    }

    std::function<void()> Click(const char* button) {
        return [button] { Scenes::Find(button)->Get<Button>()->Click(); };
    }
    std::function<void()> OpenMenu(MenuType::Named menu, const std::vector<Value>& parameters = {}) {
        return [menu, parameters] { MenuEvents::OpenMenuEvent(menu, parameters); };
    }

    // By the panel's path, with the name of its window or page behind it; or by that name alone. What has no line is
    // shown as it opens. Texts with "@" are in the player's language.
    const std::map<std::string, Contents>& Samples() {
        constexpr GameMode island = GameMode::BattleRoyale, story = GameMode::HamsterInvasion;
        // clang-format off
        static const std::map<std::string, Contents> samples{
            {"Interface/battle", {.scene = "Harbor"}},
            {"Interface/battle island", {.call = &FightOnTheIsland, .scene = "Harbor", .mode = island}},
            {"Interface/battle messages", {.call = &ReadMessages, .scene = "Harbor", .mode = island}},
            {"Interface/battle writing", {.call = &Write, .scene = "Harbor", .mode = island}},
            {"Interface/battle building",
                {.shown = {"SlotsBuild"}, .hidden = {"SlotsGuns"},
                 .call = &FightOnTheIsland, .scene = "Harbor", .mode = island}},
            {"Interface/battle table", {.call = &ReadTableOfMany, .scene = "Harbor", .mode = island}},
            {"Interface/battle story", {.call = &KillManyDrones, .scene = "Harbor", .mode = story}},
            {"Interface/battle-phone", {.scene = "Harbor"}},
            {"Interface/battle-phone story", {.call = &KillManyDrones, .scene = "Harbor", .mode = story}},
            // On a tablet the table lies over his health for as long as he reads it.
            {"Interface/battle-phone table",
                {.hidden = {"HPBarBack"}, .call = &ReadTableOfMany, .scene = "Harbor", .mode = island}},
            {"Interface/battle-phone messages", {.call = &ReadMessages, .scene = "Harbor", .mode = island}},
            {"Interface/battle-phone writing",
                {.hidden = {"craft hint"}, .call = &Write, .scene = "Harbor", .mode = island}},
            {"Interface/battle-phone island", {.call = &FightOnTheIsland, .scene = "Harbor", .mode = island}},
            {"Interface/builder", {.scene = "Builder", .needsScene = true}},
            {"Interface/builder land", {.call = Click("land")}},
            {"Interface/builder points", {.call = Click("points")}},
            {"Interface/skin-editor", {.scene = "SkinEditor", .needsScene = true}},
            {"Interface/console account", {.call = Click("account")}},
            {"Interface/console other", {.call = Click("other")}},
            {"Interface/console offers", {.call = Click("offers")}},
            {"Interface/console server",
                {.texts = {{"number", "1284407"}, {"address", "https://192.168.100.112:4441/"}},
                 .call = Click("server")}},
            {"Interface/console levels", {.call = Click("levels")}},
            {"Interface/garage in winter",
                {.call = [] { ConfigLoader::ConfigData["EnableWinterItemsAndroid"] = "1"; }}},
            {"Interface/garage in a fair wind", {.shown = {"fair wind note"}, .call = &BeginBooster}},
            {"Interface/garage new line", {.call = &Chat}},
            {"Interface/garage name window", {.hidden = {"main"}}},
            {"Interface/garage workbench",
                {.texts = {{"map name", "Captain Longsplice"}, {"map state", "@notice.unsent"}},
                 .hidden = {"main", "options", "balances"}}},
            {"Interface/garage no connection", {.call = [] { Copy("UI/NoInternetMenu"); }}},
            {"Interface/garage led", {.shown = {"led"}, .hidden = {"battle"}}},
            {"Interface/kick again", {.texts = {{"text", "@kick.again"}}}},
            {"Interface/kick deleted", {.texts = {{"text", "@kick.deleted"}}}},
            {"Interface/kick elsewhere", {.texts = {{"text", "@kick.elsewhere"}}}},
            {"Interface/playground", {.scene = "Harbor"}},
            {"Interface/privacy", {.scene = "Harbor"}},
            {"Interface/start",
                {.texts = {{"story", "@0771"}, {"progress", "0.6"}, {"player id", "Player ID: 1284407"},
                           {"version", "v1.0.214 #12 #1"}, {"notice", "@start.notice 2026"}},
                 .without = {"GameStartController", "LoadingProgressBar"}, .scene = "Harbor"}},
            {"Interface/walk", {.scene = "Harbor"}},
            {"Interface/start no internet", {.hidden = {"bar"}}},
            {"UI/Battle/BattleRoyaleUI",
                {.texts = {{"storm state", "@1036 00:45"}}, .hidden = {"warm up"}, .scene = "Harbor"}},
            {"UI/Battle/BattleRoyaleUI-phone",
                {.texts = {{"storm state", "@1036 00:45"}}, .hidden = {"warm up"}, .scene = "Harbor"}},
            {"UI/Battle/BattleRoyaleUI warm up", {.hidden = {"crafting"}}},
            {"UI/Battle/BattleRoyaleUI-phone warm up", {}},
            {"UI/Battle/Finish/Classic arena", {.call = &EndInTheArena, .scene = "Arena"}},
            {"UI/Battle/Finish/Classic story", {.call = [] { EndTheStory(true); }, .scene = "Harbor"}},
            {"UI/Battle/Finish/Classic story lost", {.call = [] { EndTheStory(false); }, .scene = "Harbor"}},
            {"UI/Battle/StoryUI", {.shown = {"counters", "people"}, .scene = "Harbor"}},
            {"UI/Battle/StoryUI fight", {.shown = {"boss"}, .hidden = {"people"}}},
            {"UI/CinematicEyes", {.shown = {"line"}, .without = {"CinematicEyes"}, .scene = "Harbor"}},
            {"UI/LoadingsController between scenes", {.call = &WaitForBattle}},
            {"UI/Menu/Panel_Bank gems", {.call = OpenMenu(MenuType::Bank, {"Gems"})}},
            {"UI/Menu/Panel_Bank missing", {.call = [] { BankPanel::OpenFor(CurrencyType::ENERGY, 400); }}},
            {"UI/Menu/Panel_Bank modules", {.call = [] { BankPanel::OpenFor(CurrencyType::BUILD_MODULES, 30); }}},
            {"UI/Menu/Panel_Bank blueprints", {.call = OpenMenu(MenuType::Bank, {"Blueprints"})}},
            {"UI/Menu/Panel_BattleRoyaleCraft in a match", {.call = &CraftInMatch, .scene = "Harbor"}},
            {"UI/Menu/Panel_BattleRoyaleCraft made", {.call = &LookAtWhatIsMade, .scene = "Harbor"}},
            {"UI/Menu/Panel_BattleRoyaleFinish", {.scene = "Harbor"}},
            {"UI/Menu/Panel_BattleRoyaleFinish won", {.call = &WinTheIsland, .scene = "Harbor"}},
            {"UI/Menu/Panel_BattleRoyaleFinish host away", {.call = &WaitForHost, .scene = "Harbor"}},
            {"UI/Menu/Panel_BattleRoyaleFinish watching",
                {.texts = {{"watched", "Captain Longsplice"}}, .hidden = {"result"}, .scene = "Harbor"}},
            {"UI/Menu/Panel_Booster", {.call = &LookAtBooster}},
            {"UI/Menu/Panel_Chat", {.call = &OpenChat}},
            {"UI/Menu/Panel_Chat line", {.shown = {"befriend", "invite"}, .call = &SelectLine}},
            {"UI/Menu/Panel_Chat lock", {.call = &CloseChat}},
            {"UI/Menu/Panel_Chat friend", {.call = &WriteToFriend}},
            {"UI/Menu/StickerPanel colors", {.call = [] { Scenes::Find("sets")->Child(2)->Get<Button>()->Click(); }}},
            {"UI/Menu/Panel_BuyBuildInGameModules", {.parameters = {6}}},
            {"UI/Menu/Panel_Congrats",
                {.parameters = {"buildelicons/BuildElement_6", "buildelicons/BuildElement_7",
                                "buildelicons/BuildElement_8", "buildelicons/BuildElement_9",
                                "buildelicons/BuildElement_10"}}},
            {"UI/Menu/Panel_Craft outdoors", {.call = OpenMenu(MenuType::Craft, {2})}},
            {"UI/Menu/Panel_CreateRoom slot", {.hidden = {"invitation"}}},
            {"UI/Menu/Panel_Exit_Battle arena", {.call = OpenMenu(MenuType::ExitBattle), .mode = GameMode::Arena}},
            {"UI/Menu/Panel_Exit_Battle friendly",
                {.shown = {"rate"}, .call = OpenMenu(MenuType::ExitBattle), .mode = GameMode::TeamBattle}},
            {"UI/Menu/Panel_GetPrize", {.parameters = {PrizeType::GEM, 30, "", {}, {}, 1}}},
            {"UI/Menu/MenuBattleContact", {.call = [] { MeetInMatch(false); }}},
            {"UI/Menu/MenuBattleContact report", {.call = [] { MeetInMatch(true); }}},
            {"UI/Menu/Panel_Friends", {.call = [] { ShowFriends(12); }}},
            {"UI/Menu/Panel_Friends none", {.call = [] { ShowFriends(0); }}},
            {"UI/Menu/Panel_GetPrize trail", {.call = &WinTrail}},
            {"UI/Menu/Panel_Mode_Select", {.call = OpenMenu(MenuType::ModeSelect)}},
            {"UI/Menu/Panel_NameOfMap", {.parameters = {std::string("Harbor shed")}, .scene = "Builder"}},
            {"UI/Menu/Panel_News", {.hidden = {"empty"}, .call = &ShowNews}},
            {"UI/Menu/Panel_News one",
                {.texts = {{"text", "@tip.28"}, {"more text", "@garage.builder"}},
                 .hidden = {"all"}, .picture = "harbor"}},
            {"UI/Menu/Panel_OfferPack",
                {.parameters = {OfferPackPanel::PackType::BR_PRINT_PACK, "@BR_PRINT_PACK_3Title", "BR_PRINT_PACK_3"}}},
            {"UI/Menu/Panel_OfferPack opened", {.call = &OpenPack}},
            {"UI/Menu/Panel_OfferPack gift", {.call = &OpenGift}},
            {"UI/Menu/Panel_Options", {.shown = {"privacy", "copy number", "delete account"}}},
            {"UI/Menu/Panel_Options keys", {.hidden = {"options"}}},
            {"UI/Menu/Panel_SelectRoom", {.call = &ShowRooms}},
            {"UI/Menu/Panel_Pause in the warm-up", {.call = &PauseAmongMany, .scene = "Harbor"}},
            {"UI/Menu/Panel_Question", {.call = &AskBeforeLeaving}},
            {"UI/Menu/Panel_QuestionBuy", {.call = &AskBeforeBuying}},
            {"UI/Menu/Panel_Quick_Battle", {.call = &ChooseWithRecord}},
            {"UI/Menu/Panel_Quick_Battle newcomer", {.call = &BecomeNewcomer}},
            {"UI/Menu/Panel_Stats", {.call = &ShowStatistics}},
            {"UI/Menu/Panel_Stats achievements", {.call = &ShowAchievements}},
            {"UI/Menu/Panel_Stats best players", {.call = &ShowBestPlayers}},
            {"UI/Menu/Panel_Stats only player", {.call = &ShowOnlyPlayer}},
            {"UI/Menu/ShopPlayer weapon", {.call = [] { LookAt("Guns", "3", "Weapon_21"); }}},
            {"UI/Menu/ShopPlayer own weapon", {.call = [] { LookAt("Guns", "4", "Weapon_35", true); }}},
            {"UI/Menu/ShopPlayer armor", {.call = [] { LookAt("Armor", "Body", "Body_Speedy"); }}},
            {"UI/Menu/ShopPlayer all armor", {.call = [] { ShopController::instance->OpenShop("Armor", ""); }}},
            {"UI/Menu/ShopPlayer whole set", {.call = &LookAtWholeSet}},
            {"UI/Menu/ShopPlayer own grenades", {.call = [] { LookAt("Consumable", "5", "Weapon_266", true); }}},
            {"UI/Menu/ShopPlayer skin to paint", {.call = [] { LookAt("Hero", "2", "CustomSkin3"); }}},
            {"UI/Menu/ShopPlayer too early", {.call = [] { LookAt("Hero", "4", "Suits6"); }}},
            {"UI/Menu/ShopPlayer set", {.call = [] { LookAt("GunSets", "", "Garland2"); }}},
            {"UI/Menu/ShopPlayer over a suit", {.call = &LookAtArmorOverSuit}},
            {"UI/Menu/Panel_Task on the ninth day", {.call = &GoOnForNineDays}},
            {"UI/PanelTooltip", {.texts = {{"text", "@map.locked 12"}}}},
            {"UI/Popup/Message",
                {.texts = {{"text", "@tip.28"}, {"more text", "@garage.builder"}}, .picture = "arena"}},
            {"UI/Popup/Prize", {.texts = {{"text", "×3"}}}},
            {"level window", {.call = &ReachLevel}},
            {"offer", {.shown = {"offer"}, .hidden = {"wave banner"}, .call = &CountInTheArena}},
            {"toast", {.call = [] { Messages::Show(Localization::Text("notice.controls"), 10); }}},
            {"update window",
                {.texts = {{"update version", "1.0.220"},
                           {"update text", "New hats for everybody, and the crane no longer drops its crates."}}}},
        };
        // clang-format on
        return samples;
    }
    // Who plays, and what he has.
    void BeginPlayer() {
        Random::Seed(0);
        LoadPanelTables();
        ConfigLoader::ConfigData["PromoDailyGiftsAndroid"] = "0";  // he has had that of today
        GPGManager::SignOut();
        AchievementController::instance.reset();
        SignInNowhere(128440);
        ServerCopy::PretendLoaded();
        StoredSettings::Account().Set("IsNameEntered", true);
        StoredSettings::Account().Delete("SoftTaskData");
        SoftTasks::SoftTaskController::ReloadAll();
        WeaponData::Instance().SetEmptyInventory();
        SceneObject::Make("Armor")->Add<ArmorController>();
        SceneObject::Make("Dates")->Add<DateManager>();
        SoftTasks::MarathonPosition::Set({});
        UserData::Name = "Juniper";
        UserData::Level = 17;
        UserData::Score = 620;
        UserData::Coins = 2480;
        UserData::Energy = 135;
        BattleResults::LastGameMode = GameMode::None;
        BattleResults::Place = 4;
        BattleResults::PlayersOnStart = 16;
        BattleResults::Kills = 6;
        BattleResults::Built = 14;
        BattleResults::Mined = 23;
        BattleResults::Reward = {6, 38};
        BattleResults::Boost = {2, 5};
        BattleResults::Players.clear();
        const std::tuple<const char*, int, int> all[] = {
            {"Marlow", 19, 7},
            {"Juniper", 16, 9},
            {"Captain Longsplice", 11, 4},
            {"Brine", 11, 12},
            {"Wick", 0, 14},
        };
        for (const auto& [name, kills, deaths] : all) {
            const auto player = BattleResults::Players.emplace_back(std::make_shared<VirtualPlayer>());
            player->Id = name == UserData::Name ? "-1" : name;
            player->Nickname = name;
            player->Kills = kills;
            player->Deaths = deaths;
        }
    }
}

// ---------------------------------------------------------------- how they are shown

static const Contents& ContentsOf(const std::string& name) {
    static const Contents none;
    const auto found = Samples().find(name);
    return found == Samples().end() ? none : found->second;
}

std::string PanelSample::Scene() const { return ContentsOf(path).scene; }

// Comes up later, over the rest: a layer or something with a frame of its own.
static bool IsWindow(const Widget& widget) {
    const Panel* const panel = dynamic_cast<const Panel*>(&widget);
    const Sprite* const sprite = dynamic_cast<const Sprite*>(&widget);
    if (panel && panel->scrim > 0) return true;
    if (widget.Object()->OwnActive() || !(panel || (sprite && !sprite->Picture().empty()))) return false;
    for (const Ref<NarrowScreen>& screen : widget.Object()->GetAllAbove<NarrowScreen>())
        if (std::ranges::count(screen->changes, widget.Object(), &NarrowScreen::Change::object)) return false;
    return std::ranges::any_of(widget.Object()->GetAllBelow<Label>(), [&](const auto& label) {
        return panel || label->Text().size() > 3;  // one character stands in for what code will write
    });
}

std::vector<PanelSample> PanelSample::All() {
    // What the widgets of panels open themselves.
    static const std::set<std::string> ofWidgets{"Interface/drop-down", "Interface/tooltip"};
    std::vector<PanelSample> all;
    for (const char* const folder : {"UI", "Interface"})
        for (const std::string& path : Resources::All(folder, ".xml")) {
            const std::string kind = DataFile(Resources::Find(path, ".xml"), path).Top().name();
            if (kind != "panel" || ofWidgets.contains(path)) continue;
            all.push_back({path});
            const Template source(path);
            for (const Ref<Widget>& widget : source.Top()->GetAllBelow<Widget>()) {
                const Ref<SceneObject> object = widget->Object();
                if (object != source.Top() && IsWindow(*widget)) all.push_back({path, object->Name()});
            }
            for (const auto& [name, contents] : Samples()) {
                const bool isKnown = std::ranges::count(all, name, &PanelSample::Name);
                if (name.starts_with(path + " ") && !isKnown) all.push_back({path, name.substr(path.size() + 1)});
            }
        }
    return all;
}

static std::vector<Value> Localized(std::vector<Value> values) {
    for (Value& value : values)
        if (const std::string text = value.Text(); text.starts_with('@')) value = Localization::Text(text.substr(1));
    return values;
}

static void ComeToRest() {
    for (int i = 0; i < 20; i++) Frame::Run(0.05);
}

static Ref<SceneObject> Open(const std::string& path, const Contents& contents) {
    if (constexpr std::string_view menus = MenuData::DEFAULT_PATH; path.starts_with(menus)) {
        const Ref<MenuController> controller = SceneObject::Make("Menus")->Add<MenuController>();
        if (contents.call) contents.call();
        else MenuEvents::OpenMenuEvent(path.substr(menus.size()), Localized(contents.parameters));
        return controller->OpenedMenuCount() ? controller->GetOpenedMenus()[0]->Object() : controller->Object();
    }
    if (contents.needsScene) {
        Scenes::Load(contents.scene);
        ComeToRest();
        return Scenes::Find(std::filesystem::path(path).stem().string());
    }
    At place;
    place.prepare = [&](SceneObject& panel) {
        for (const Ref<Component>& component : panel.GetAllBelow<Component>())
            if (contents.without.contains(component->ItsClass().name)) component->DestroyNow();
    };
    return Copy(path, place);
}

static void Fill(const SceneObject& panel, const Contents& contents) {
    if (!contents.picture.empty()) PutPicture(panel, contents.picture);
    for (const Ref<Widget>& widget : panel.GetAllBelow<Widget>()) {
        const Ref<SceneObject> object = widget->Object();
        if (contents.shown.contains(object->Name())) object->SetActive(true);
        if (contents.hidden.contains(object->Name())) object->SetActive(false);
        const auto text = contents.texts.find(object->Name());
        if (text == contents.texts.end()) continue;
        if (Label* const label = dynamic_cast<Label*>(widget.Get())) LocalizedText::Write(*label, text->second);
        if (ProgressBar* const bar = dynamic_cast<ProgressBar*>(widget.Get()))
            bar->SetValue(Value(text->second).As<float>());
    }
}

static void SwitchOn(Ref<SceneObject> object, const Ref<SceneObject>& top) {
    for (; object != top; object = object->Parent()) object->SetActive(true);
    top->SetActive(true);
}

bool PanelSample::Show() const {
    Scenes::Clear(DestructionCause::Play);
    BeginPlayer();
    Battle::Begin(ContentsOf(Name()).mode);
    const Contents& contents = ContentsOf(path);
    Ref<SceneObject> panel;
    Guard("opening " + path, [&] { panel = Open(path, contents); });
    ComeToRest();
    if (!panel) return false;
    // Or it would take back what is shown from here on.
    if (const Ref<MenuBase> menu = panel->Get<MenuBase>()) menu->SetEnabled(false);
    SwitchOn(panel, panel);  // small windows wait until they are called
    Fill(*panel, contents);
    if (!window.empty()) {
        const Contents& itsContents = ContentsOf(Samples().contains(Name()) ? Name() : window);
        if (itsContents.call) itsContents.call();
        else if (const Ref<SceneObject> hidden = ObjectTrees::FindTransform(panel, window)) SwitchOn(hidden, panel);
        Fill(*panel, itsContents);
    }
    ComeToRest();
    return std::ranges::any_of(panel->GetAllBelow<Widget>(Switched::LeftOut), [](const Ref<Widget>& widget) {
        const Label* const label = dynamic_cast<Label*>(widget.Get());
        const Sprite* const sprite = dynamic_cast<Sprite*>(widget.Get());
        return (label && !label->Text().empty()) || (sprite && !sprite->Picture().empty());
    });
}
