// The screen of a match, what lies over it, and what one opens in the middle of it.
#include "Ammo.h"
#include "AppChatController.h"
#include "AppChatSendingController.h"
#include "ArmorController.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "BuildInGameDamage.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/Frame.h"
#include "Events.h"
#include "Inventory.h"
#include "KillingInfo.h"
#include "Life.h"
#include "MenuController.h"
#include "PauseMenu.h"
#include "PickupHolder.h"
#include "PlayerHealth.h"
#include "ScoreSwitch.h"
#include "SlotsPanel.h"
#include "Tools/Panels/PanelContents.h"
#include "VisualItem.h"
#include "Waves.h"
#include "WeaponData.h"

namespace {
    // With weapons, armor and resources, as somebody has them in the middle of a match.
    void FightOnTheIsland() {
        // The match is built by hand: the controller is made, put into the static instance and
        // marked as being in battle before anything else asks for it. ReadMessages() and, through
        // it, WriteMessage() start from here too.
        const Ref<BattleRoyaleController> match = SceneObject::Make("Match")->Add<BattleRoyaleController>();
        BattleRoyaleController::instance = match;
        match->IsActive = true;
        match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
        // The blueprint controller is shared by all calls, so what was created earlier is
        // forgotten before new things are picked up.
        BlueprintController::Instance().ForgetCreated();
        // The list has to be loaded before ArmorController::Find() looks for the two pieces below.
        ArmorController::LoadArmorList();
        // Each weapon is picked up first and equipped after that. Its ammunition is kept under the
        // same name, 24 in the clip and 90 besides, so a name changed here changes in all four
        // places.
        for (const char* const weapon : {"BR_Weapon_82", "BR_Weapon_33", "BR_Weapon_42"}) {
            BlueprintController::Instance().PickupItem(weapon);
            WeaponData::Equip(weapon);
            Ammo::clipCounts[weapon] = 24;
            Ammo::ammoCounts[weapon] = 90;
        }
        for (const char* const armor : {"Head_Rafter", "Body_Ironclad"}) {
            BlueprintController::Instance().PickupItem(armor);
            // The piece that is found is dereferenced at once, so both names must be in the armor
            // list.
            ArmorController::Instance()->EquipArmorNow(*ArmorController::Find(armor));
        }
        // The limits are set before the values, so that 42 is measured against 100 and 40 against
        // 57, not against limits left from before.
        Life::Mine().mostHealth = 100;
        Life::Mine().mostArmor = 57;
        Life::Mine().SetHealth(42);
        Life::Mine().SetArmor(40);
        // On a phone the path becomes "UI/Battle/BattleRoyaleUI-phone". The cast to std::string is
        // what lets the two parts be joined.
        Copy("UI/Battle/BattleRoyaleUI" + std::string(Input::IsPhoneLike() ? "-phone" : ""));
        // A frame passes between copying the screen and sending the events below, so that whatever
        // sets itself up in its first frame is there to hear them.
        Frame::Run(0.05);
        BattleRoyaleResources::Instance().InitResources();
        // The amounts go by position, so leaving one out would shift all that follow it.
        BattleRoyaleResources::Instance().AddResPickup({16, 4, 2, 3, 1, 124, 2, 5, 6});
        PickupHolder::onTaken(TYPEOBJECT::GUNS, "BR_Weapon_33");
        BuildInGameDamage::onHit(200, 120, 240);
        // Only the nickname is filled in, as the deaths below need nothing else from here.
        const auto named = [](const char* name) {
            const auto player = std::make_shared<VirtualPlayer>();
            player->Nickname = name;
            return player;
        };
        PlayerHealth::onDeath(named("Indigofang103"), named("Amberspike400"), "BR_Weapon_33");
        // The first player is missing here: a death with a cause, but with nobody behind it.
        PlayerHealth::onDeath(nullptr, named("Amberspike400"), "Fire");
        // The inventory is brought up to date after everything is picked up and before a slot is
        // chosen, so that the choice falls on the slots as they are now.
        Inventory::UpdateData();
        Scenes::FindFirst<SlotsPanel>()->ChooseSlot(2);
    }

    // It only raises an event and builds no match, so the screen that shows the message must be
    // there already.
    void KillManyDrones() { KillingInfo::onShowKillInfo({KillingInfo::TypeKill::Multikill, 12, 24}); }

    void CountInTheArena() {
        Waves::onWave(12);
        Waves::onEnemies(15);
        BaseMatchController::onScore(28400);
    }

    // Everybody writes as much as he can.
    void ReadMessages() {
        // The messages appear over a full battle screen, since what they might cover matters as
        // much as the messages.
        FightOnTheIsland();
        // The instance is set by hand here, as with the match, because the component is added to
        // an object made on the spot.
        AppChatSendingController::Instance = SceneObject::Make("Chat")->Add<AppChatSendingController>();
        // The text is cut once, from its start to a length of 150, and all three authors send the
        // same piece.
        const std::string longest = Text::Cut(LongText(), 0, 150);
        for (const char* const name : {"Amberspike400", "Captain Longsplice", "Indigofang103"}) {
            // All three authors have the number 7; only the nickname tells them apart.
            const auto author = std::make_shared<RelayPlayer>(7, false);
            author->nickname = name;
            AppChatSendingController::onMessage(author, longest);
        }
    }

    // And so does the player.
    void WriteMessage() {
        ReadMessages();
        // The chat is opened for writing first, and the text goes in only after the frames below,
        // so that opening the input can't clear it.
        Scenes::FindFirst<AppChatController>()->Select();
        // Two short frames instead of one long one: what is put off until the next frame still
        // gets its turn before the input is looked for.
        Frame::Run(0.05);
        Frame::Run(0.05);
        // Unlike the messages, this text isn't cut beforehand, so any limit has to come from the
        // input itself.
        Scenes::Find("chat input")->Get<TextInput>()->SetValue(LongText());
    }

    // In the warm-up, to see who is there.
    void GatherMany() {
        // The mode and the offline state are set before the controller is added, so that it finds
        // both from its first frame on.
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        SceneObject::Make("Match")->Add<BattleController>();
        Frame::Run(0.05);
        // The numbers run from 1 to 15 and end the names as well, which keeps the rows apart and
        // makes the last names the longest.
        for (int i = 1; i <= 15; i++) {
            const auto player = std::make_shared<RelayPlayer>(i, false);
            player->nickname = "Captain Longsplice " + std::to_string(i);
            Events::OnPlayerConnected(player);
        }
        // The ids are changed in the controller's own list, after everybody has joined. Id is a
        // string, hence the comparison with "2"; that one player differs from all the others, who
        // share one user id.
        for (const auto& player : BattleController::GetPlayerList(true))
            player->userId = player->Id == "2" ? "" : "100007";
    }

    void ReadTableOfMany() {
        GatherMany();
        // The players are gathered before the switch, so that the table opens on a full list.
        Scenes::FindFirst<ScoreSwitch>()->Switch();
    }

    void PauseAmongMany() {
        GatherMany();
        MenuEvents::OpenMenuEvent(MenuType::Pause);
        // The menu is opened first, because the pause menu is looked for in the scene and used at
        // once.
        Scenes::FindFirst<PauseMenu>()->SetEnabled(true);
    }

    // At the side of a match, with something to craft.
    void CraftInMatch() {
        // The beginning is the same as in GatherMany(), but nobody else joins.
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        SceneObject::Make("Match")->Add<BattleController>();
        Frame::Run(0.05);
        // Nothing here stores the controller by hand, as FightOnTheIsland() does with its own, so
        // GetController() relies on it having made itself known by now.
        BattleController::GetController()->IsActive = true;
        BlueprintController::Instance().ForgetCreated();
        BlueprintController::Instance().PickupItem("BR_Weapon_82");
        BattleRoyaleResources::Instance().InitResources();
        // Six amounts are given here, two of them zero, so that some resources are short. They are
        // added after InitResources(), which therefore can't undo them.
        BattleRoyaleResources::Instance().AddResPickup({4, 0, 3, 0, 1, 12});
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    }

    void LookAtMaterials() {
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
        // The tab is clicked only after a frame, when the menu has had time to set itself up.
        Frame::Run(0.05);
        Scenes::Find("materials tab")->Get<Button>()->Click();
    }

    void LookAtWhatIsMade() {
        CraftInMatch();
        Frame::Run(0.05);
        // A slot may have no data, so that is checked before the flag. The return ends the search
        // at the first created item; if there is none, nothing is clicked.
        for (const Ref<VisualItem>& item : Scenes::FindAll<VisualItem>())
            if (item->DataItem() && item->DataItem()->created) return item->Object()->Get<Button>()->Click();
    }
}

// The fields must keep the order in which they are declared, as C++ asks of designated
// initializers: shown before hidden, both before call, then scene and mode. Most island rows share
// FightOnTheIsland(), directly or through the chat functions, so a change there reaches the
// desktop and the phone screens alike.
static const PanelRows rows{
    {"Interface/battle", {.scene = "Harbor"}},
    {"Interface/battle island", {.call = &FightOnTheIsland, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle messages", {.call = &ReadMessages, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle writing", {.call = &WriteMessage, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle building",
        {.shown = {"SlotsBuild"},
            .hidden = {"SlotsGuns"},
            .call = &FightOnTheIsland,
            .scene = "Harbor",
            .mode = GameMode::BattleRoyale}},
    {"Interface/battle table", {.call = &ReadTableOfMany, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle story", {.call = &KillManyDrones, .scene = "Harbor", .mode = GameMode::HamsterInvasion}},
    {"Interface/battle-phone", {.scene = "Harbor"}},
    {"Interface/battle-phone story", {.call = &KillManyDrones, .scene = "Harbor", .mode = GameMode::HamsterInvasion}},
    // On a tablet the table lies over his health for as long as he reads it.
    {"Interface/battle-phone table",
        {.hidden = {"HPBarBack"}, .call = &ReadTableOfMany, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle-phone messages", {.call = &ReadMessages, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle-phone writing",
        {.hidden = {"craft hint"}, .call = &WriteMessage, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"Interface/battle-phone island", {.call = &FightOnTheIsland, .scene = "Harbor", .mode = GameMode::BattleRoyale}},
    {"UI/Battle/BattleRoyaleUI", {.texts = {{"storm state", "@1036 00:45"}}, .hidden = {"warm up"}, .scene = "Harbor"}},
    {"UI/Battle/BattleRoyaleUI-phone",
        {.texts = {{"storm state", "@1036 00:45"}}, .hidden = {"warm up"}, .scene = "Harbor"}},
    {"UI/Battle/BattleRoyaleUI warm up", {.hidden = {"crafting"}}},
    {"UI/Battle/BattleRoyaleUI-phone warm up", {}},
    {"UI/Battle/StoryUI", {.shown = {"counters", "people"}, .scene = "Harbor"}},
    {"UI/Battle/StoryUI fight", {.shown = {"boss"}, .hidden = {"people"}}},
    {"UI/CinematicEyes", {.shown = {"line"}, .without = {"CinematicEyes"}, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleCraft materials", {.call = &LookAtMaterials}},
    {"UI/Menu/Panel_BattleRoyaleCraft in a match", {.call = &CraftInMatch, .scene = "Harbor"}},
    {"UI/Menu/Panel_BattleRoyaleCraft made", {.call = &LookAtWhatIsMade, .scene = "Harbor"}},
    {"UI/Menu/Panel_Exit_Battle arena", {.call = OpenMenu(MenuType::ExitBattle), .mode = GameMode::Arena}},
    {"UI/Menu/Panel_Exit_Battle friendly",
        {.shown = {"rate"}, .call = OpenMenu(MenuType::ExitBattle), .mode = GameMode::TeamBattle}},
    {"UI/Menu/Panel_Pause in the warm-up", {.call = &PauseAmongMany, .scene = "Harbor"}},
    {"offer", {.shown = {"offer"}, .hidden = {"wave banner"}, .call = &CountInTheArena}},
};
