/*
 * Checks that a name written as a plain string in one place, such as source code, a table or an
 * asset, has its counterpart in another, because the compiler can't. The plain tests gather names
 * with patterns or from tables into sets and look them up in what the resources offer. Those on
 * `Catalogue` start a game, enter the garage and ask its own loaders for pictures, texts, weapons
 * and places. Lower bounds on the size of a gathered set keep a test from passing when its pattern
 * finds nothing. Failures are mostly expectations that print the name, so one run can list several
 * missing ones.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "ArmorPerk.h"
#include "BlueprintController.h"
#include "ConfigLoader.h"
#include "CurrencyType.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"
#include "Engine/Drawing/TextureData.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Sound/Sound.h"
#include "Engine/Text/Text.h"
#include "Folders.h"
#include "GunPerk.h"
#include "GunType.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "Services/Rooms/RoomRules.h"
#include "StartedGame.h"
#include "Tests/Code.h"
#include "WeaponGrenade.h"

// What the code of these folders says in the first group of a pattern.
static std::set<std::string> Said(
    const std::string& pattern, std::initializer_list<const char*> folders = {"Scripts"}) {
    // Being a set, it drops repeats, so a name used in ten places is checked and reported once.
    std::set<std::string> all;
    // The pattern needs a group of its own for the wanted part. Further alternatives must be
    // written as (?:...), or they would become the first group.
    const std::regex says(pattern);
    // Matches are sought within one statement at a time, so a pattern can't reach from one
    // statement into the next.
    for (const CodeFile& file : ReadCode(folders))
        for (const std::string& statement : file.statements)
            for (std::sregex_iterator found(statement.begin(), statement.end(), says), end; found != end; ++found)
                all.insert((*found)[1].str());
    return all;
}
// Every key that code asks for by its full name.
static std::set<std::string> AskedFor(const std::string& calls, const std::string& ending = "") {
    std::set<std::string> keys;
    // The comma or bracket after the closing quote leaves out keys that are put together, as in
    // Text("kill." + name), whose full name isn't known here. The bracket after the function's
    // name keeps GetConfigInt from also matching GetConfigIntByPlatform. With the ending
    // "Android", GetConfigBool("Shop") would give "ShopAndroid".
    for (const std::string& key : Said("\\b(?:" + calls + ")\\(\"([^\"]+)\"[,)]")) keys.insert(key + ending);
    return keys;
}

TEST(Keys, ThatCodeAsksForAreInTheConfiguration) {
    ConfigLoader::Table there;
    // Without a table the lookups below mean nothing, so the test stops here instead of reporting
    // each key.
    ASSERT_TRUE(ConfigLoader::CreateTable(Resources::ReadFile(Resources::Find("Services/config", ".xml")), there));
    // Keys asked for through these functions are looked up with the platform's name at their end,
    // so it is the Android entry that has to exist.
    std::set<std::string> asked =
        AskedFor("GetConfigurationStringByPlatform|GetConfigIntByPlatform|GetConfigBool|GetConfigFloat|GetConfigDouble",
            "Android");
    // These take the key as it is written, so nothing is added. A key that both groups yield stays
    // in the set once.
    asked.merge(AskedFor("GetConfigurationString|GetConfigInt"));
    // An empty set would pass the loop below, for example after the functions have been renamed
    // and the pattern no longer fits.
    ASSERT_GT(asked.size(), 10u);
    for (const std::string& key : asked) EXPECT_TRUE(there.contains(key)) << key;
}

TEST(Keys, ThatCodeAsksForHaveTexts) {
    // Keys of all the text tables go into one set: it doesn't matter which file holds a text. The
    // key is the first cell of a row.
    std::set<std::string> there;
    for (const std::string& path : Resources::All("Texts", ".csv"))
        for (const auto& row : ReadCsv(Resources::ReadFile(Resources::Find(path, ".csv")))) there.insert(row[0]);
    // Refuse and SendAway are searched too, since the words given to them first are also keys of
    // texts. A new function that takes such a key has to be added here to be checked.
    const std::set<std::string> asked = AskedFor("Localization::Text|Refuse|SendAway");
    ASSERT_GT(asked.size(), 1u);
    for (const std::string& key : asked) EXPECT_TRUE(there.contains(key)) << key;
}

// Nobody says what is wrong with them later: a weapon is silent, and what
// should cost gems costs coins. A column means the same in all tables.
TEST(Keys, InTablesAreThere) {
    using Word = const std::string&;
    using Row = std::map<std::string, std::string>;
    // Rows by the bare name of their table, as cells refer to it: a path "Tables/Guns" is kept as
    // "Guns". Two files of the same name in different folders would share one entry, and the later
    // would replace the earlier.
    std::map<std::string, std::vector<Row>> tables;
    std::set<std::string> items;
    for (const std::string& path : Resources::All("Tables", ".csv")) {
        std::vector<Row>& rows = tables[path.substr(path.rfind('/') + 1)];
        rows = ReadTable(Resources::ReadFile(Resources::Find(path, ".csv")));
        // The items of all tables are gathered before a cell is checked, because a row may name an
        // item of a table that is read later. A row without a "key" column throws here.
        for (const Row& row : rows) items.insert(row.at("key"));
    }

    const auto isItem = [&](const Row&, Word word) { return items.contains(word); };
    // "0" passes without a lookup. Another word is the end of an item's key: "3" asks for the item
    // "ItemPerk_3".
    const auto isPerk = [&](const Row&, Word word) { return word == "0" || items.contains("ItemPerk_" + word); };
    const auto isTable = [&](const Row&, Word word) { return tables.contains(word); };
    // The word has to be spelled exactly like a member of the enumeration. The value passed to
    // MembersOf serves to pick the type.
    const auto isCurrency = [](const Row&, Word word) {
        return std::ranges::count(MembersOf(CurrencyType()), word, &EnumMember::name) > 0;
    };
    const auto isKindOfWeapon = [](const Row&, Word word) {
        return std::ranges::count(MembersOf(GunType()), word, &EnumMember::name) > 0;
    };
    // Rows without a "reload" entry pass unchecked. For the others the sound lies in the folder of
    // the weapon's model, which is why the checks get the whole row and not the word alone.
    const auto isVoiceOfWeapon = [](const Row& row, Word word) {
        return !row.contains("reload") || Sound::Find("weapons/" + row.at("model") + "/" + word);
    };
    const auto isPain = [](const Row&, Word word) { return Sound::Find("body/" + word) != nullptr; };
    const auto isFile = [](Word path) { return !Resources::Find(path, ".xml").empty(); };
    // A clip may lie in the folder of the character or directly in Clips; one of the two is
    // enough.
    const auto isClip = [&](const Row&, Word word) {
        return isFile("Clips/character/" + word) || isFile("Clips/" + word);
    };
    // What a word must name, by the column it stands in. Columns that aren't listed here are not
    // checked, so a new column with references needs an entry.
    const std::map<std::string, std::function<bool(const Row& row, Word word)>> words{
        {"Currency", isCurrency},
        {"UpgradeCurrency", isCurrency},
        {"Weapon", isItem},
        {"gives", isItem},
        {"Perk", isPerk},
        {"table", isTable},
        {"kind", isKindOfWeapon},
        {"voice", isVoiceOfWeapon},
        {"pain", isPain},
        {"clip", isClip},
        {"around", [&](const Row&, Word word) { return isFile("Effects/emote-" + word); }},
        {"moves", [&](const Row&, Word word) { return isFile(word); }},
    };
    // Columns that had at least one filled cell. It is compared with the list of checks at the
    // end.
    std::set<std::string> seen;
    for (const auto& [table, rows] : tables)
        for (const Row& row : rows)
            for (const auto& [column, word] : row) {
                const auto known = words.find(column);
                // An empty cell refers to nothing. It is skipped before the column is noted as
                // seen, so a column that is empty everywhere still counts as missing.
                if (known == words.end() || word.empty()) continue;
                seen.insert(column);
                EXPECT_TRUE(known->second(row, word))
                    << table << ".csv, " << row.at("key") << ": there is no " << column << " \"" << word << "\"";
            }
    // A column renamed in the tables would otherwise drop out of the checks unnoticed. Here the
    // check that no longer meets a word makes the numbers differ.
    EXPECT_EQ(seen.size(), words.size());
}

// Or somebody could make all others hear it a thousand times.
TEST(Keys, OfWhatGamesCallOfEachOtherHaveALimit) {
    // Fits the attributes calls, ownersCalls and onceCalls. The word boundary keeps out longer
    // names that merely end like these. The raw string has a delimiter of its own because the
    // pattern itself contains a bracket followed by a quote.
    static const std::regex offers(R"rx(\b(?:c|ownersC|onceC)alls="([^"]+)")rx");
    std::set<std::string> calls;
    for (const auto& file : std::filesystem::recursive_directory_iterator(ASSETS)) {
        if (file.path().extension() != ".xml") continue;
        // The text needs a name that lives as long as the loop: the matches point into it.
        const std::string things = Resources::ReadFile(file.path());
        for (std::sregex_iterator found(things.begin(), things.end(), offers); found != std::sregex_iterator(); ++found)
            for (const std::string& call : Text::Split((*found)[1].str(), ' ')) calls.insert(call);
    }
    EXPECT_GT(calls.size(), 20u);
    for (const std::string& call : calls)
        EXPECT_TRUE(RoomRules::Find(RoomRules::OfThisGame().calls, call, &RoomRules::Call::name))
            << call << ": how often may somebody say it? Add a row to `calls` in RoomRules.cpp";
    // Whoever calls it hears it himself, so alone one doesn't notice that others don't.
    const std::set<std::string> called = Said(R"rx(\bCall\("(\w+)", NetworkView::)rx");
    // The other direction: first assets against the rules, now code against the assets. The
    // pattern sees calls whose name is a literal followed directly by a NetworkView target; a name
    // held in a variable isn't checked.
    EXPECT_GT(called.size(), 10u);
    for (const std::string& call : called)
        EXPECT_TRUE(calls.contains(call)) << call << " never arrives: no NetworkView in Assets names it";
}

// A list that can't be loaded is asked for again and again, and until it is there nothing is sold.
struct KeysOfServices : StartedGame {};
TEST_F(KeysOfServices, AreTheRoutesThatTheGameCalls) {
    // Any string literal that begins with "api/" counts as a route, wherever it stands in these
    // folders.
    std::set<std::string> routes = Said(R"rx("(api/[^"]+)")rx", {"Scripts", "Dal"});
    // Here nobody has a password
    for (const char* const unused : {"api/Account/Create/", "api/QLogin/Enter", "api/QLogin/Registration"})
        routes.erase(unused);
    EXPECT_GT(routes.size(), 50u);
    for (const std::string& route : routes) {
        // The request carries no fields, so many routes may well answer with an error. That is
        // enough: just 404 shows that no handler is there.
        const Http::Request request = Http::Post(services.root + route, {});
        // A request that never ends stops the whole test, as its status can't be read.
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); })) << route;
        EXPECT_NE(request->Status(), 404) << route << " is answered by nobody: Services/Belongings.cpp has most routes";
    }
}

struct Catalogue : StartedGame {
    static std::string NameOf(PrizeType type, const std::string& item, const std::string& language) {
        // The language is set for the whole game and stays so after the return. As each call sets
        // its own first, two calls can stand in one comparison, in whichever order they are
        // evaluated.
        Localization::SetLanguage(language);
        return PrizeManager::GetLocalizedTitle(type, "", item);
    }
};
TEST_F(Catalogue, HasAPictureAndANameInBothLanguagesForEveryItem) {
    EnterGarage();
    std::set<std::string> tables;
    std::set<PrizeType> types;
    for (const ItemKind& kind : ItemKind::All()) {
        // The insertion fails when the type is there already, which means that two kinds claim it.
        EXPECT_TRUE(types.insert(kind.type).second) << int(kind.type) << " is the number of two kinds";
        for (const auto& [table, slot] : kind.tables) tables.insert(table);
    }
    for (const std::string& table : tables) {
        EXPECT_FALSE(GameData::Items(table).empty()) << table;
        // Begun anew for each table and kept apart by type, so the same number may occur in two
        // tables or for two types.
        std::map<std::pair<PrizeType, int>, std::string> numbers;
        for (const std::string& item : GameData::Items(table)) {
            const PrizeType type = PrizeManager::GetItemType(item);
            EXPECT_TRUE(PrizeManager::GetTexture(type, item))
                << item << " has no picture: is its table in Models/Items.csv?";
            // A missing one is its key
            EXPECT_NE(NameOf(type, item, "English"), NameOf(type, item, "Русский")) << item;
            // Kinds that have no numbers and items with a negative one are passed over here. For
            // what the shop sells, the next test demands a number.
            if (const auto numberOf = ItemKind::Of(type).number; numberOf && numberOf(item) >= 0) {
                // try_emplace keeps the first item that had the number, so the message can name
                // both.
                const auto& [other, isNew] = numbers.try_emplace({type, numberOf(item)}, item);
                EXPECT_TRUE(isNew) << item << " has the number of " << other->second
                                   << ", so the server takes one for the other";
            }
        }
    }
    using enum PrizeType;
    // These are asked for by type alone, with no item, so the loop over the tables doesn't reach
    // them.
    for (const PrizeType type : {GOLD, GEM, KEY, VIP_POINT, BUILD_MODULE, ROYALE_TAG})
        EXPECT_TRUE(PrizeManager::GetTexture(type, "")) << int(type);
}

TEST_F(Catalogue, TellsApartAllThatTheShopSells) {
    EnterGarage();
    for (const std::string& category : ItemLoader::Categories()) {
        std::map<std::pair<std::string, size_t>, std::string> seen;  // pictures of a page, and the items that have them
        for (const ShopItem& item : ItemLoader::GetItemList(category)) {
            // Both texts are reached through pointers to members, so title and description go
            // through the same check.
            for (const auto& text : {&ShopItem::Title, &ShopItem::Description}) {
                Localization::SetLanguage("English");
                // Kept as a string of its own before the language changes, as the same item is
                // asked again below.
                const std::string english = (item.*text)();
                Localization::SetLanguage("Русский");
                EXPECT_NE((item.*text)(), english) << item.ItemId;  // a missing one is its key
            }
            if (const auto numberOf = item.Kind().number)
                EXPECT_GE(numberOf(item.ItemId), 0) << item.ItemId << " has no ItemID, so nobody can buy it";
            if (item.Type == PrizeType::CUSTOM_SKIN) continue;  // it looks as he paints it
            const Texture picture = item.Picture();
            // There are no texels to compare without a picture. The failure is noted and the loop
            // goes on with the next item.
            if (!picture) {
                ADD_FAILURE() << item.ItemId << " has no picture";
                continue;
            }
            const std::vector<Texel>& texels = picture.Data()->Texels();
            // The hash runs over the raw bytes of the texels, so pictures count as alike when
            // their texels are the same, and one differing texel sets them apart. Width and height
            // don't enter into it. It needs at least one texel, since the first one gives the
            // address.
            const size_t look = std::hash<std::string_view>()(
                {&reinterpret_cast<const char&>(texels[0]), texels.size() * sizeof(Texel)});
            // The page is part of the key, so the same picture may appear on two pages of the
            // shop.
            const auto [other, isNew] = seen.try_emplace({item.ShopCategory, look}, item.ItemId);
            EXPECT_TRUE(isNew) << item.ItemId << " looks like " << other->second;
        }
    }
}

TEST_F(Catalogue, KnowsHowEachWeaponFights) {
    EnterGarage();
    for (const char* const table : {"PlayerGuns", "BR_Guns", "Grenades", "Things"})
        for (const std::string& item : GameData::Items(table)) {
            const Ref<SceneObject> weapon = WeaponTemplatesLoader::SpawnWeaponTemplate(item, SceneObject::Make("Hand"));
            // The lines below reach into the weapon, so the test can't go on without it.
            ASSERT_TRUE(weapon) << item;
            EXPECT_TRUE(weapon->Get<Weapon>())
                << "weaponprefabs/" << GameData::Text(item, "model") << " names no class that fights with it";
            const std::string& flies = GameData::Text(item, "projectile");
            // Holds in both directions: what has a projectile needs a WeaponGrenade, and what has
            // none must not have one.
            EXPECT_EQ(!flies.empty(), bool(weapon->Get<WeaponGrenade>())) << item;
            EXPECT_TRUE(flies.empty() || Template("Whizzbangs/" + flies)) << item;
        }
}

// Two at one place would share a cell of the panel, and the server would keep the levels of one for the other.
TEST_F(Catalogue, HasAPlaceForEachItemThatIsCrafted) {
    EnterGarage();
    BlueprintController& all = BlueprintController::Instance();
    // Each item is sought again by its place. If two share it, the search yields one of them, and
    // the name of the other differs. The message adds one, so slot 0 and rank 2 are reported as
    // slot 1 and rank 3.
    for (const BattleRoyale::Item& item : all.MyItemsData())
        EXPECT_EQ(all.GetItem(item.type, item.slot, item.rank)->name, item.name)
            << "both have slot " << item.slot + 1 << " and rank " << item.rank + 1;
}

// Or who has bought it only stands there, without his weapon.
TEST_F(Catalogue, HasAGestureForEveryEmote) {
    EnterGarage();
    // A bare object with an animator is enough, since just the states of the machine are asked for
    // and no model is drawn.
    const Ref<Animator> figure = SceneObject::Make("Figure")->Add<Animator>();
    figure->SetMachine("suit");
    const int layer = figure->LayerOf("Emotions");
    for (const std::string& emote : GameData::Items("Emotions")) {
        const std::string &clip = GameData::Text(emote, "clip"), &around = GameData::Text(emote, "around");
        // The state is read back directly after the call. A clip that the layer doesn't know shows
        // by a state that isn't the clip's name.
        figure->Play(clip, layer);
        EXPECT_EQ(figure->State(layer), clip)
            << emote << ": its clip is no state among the Emotions of StateMachines/suit.xml";
        EXPECT_TRUE(around.empty() || Template("Effects/emote-" + around)) << emote;
    }
}

// Or the player keeps those of another figure before his eyes, and nobody else sees what he wears.
TEST_F(Catalogue, HasArmsForEachFigureThatPlayersWear) {
    EnterGarage();
    // Suits take the arms of their model, so two suits of one model can share them. A skin needs
    // arms under its own key.
    for (const std::string& suit : GameData::Items("Suits"))
        EXPECT_TRUE(ModelData::Find("arms-" + GameData::Text(suit, "model"))) << suit;
    for (const std::string& skin : GameData::Items("Skins")) EXPECT_TRUE(ModelData::Find("arms-" + skin)) << skin;
}

// The table, the code and the texts each name them.
TEST_F(Catalogue, HasACodeAndTextsForEveryPerk) {
    EnterGarage();
    for (const std::string& row : GameData::Items("ItemPerks")) {
        const std::string& name = GameData::Text(row, "perk");
        const Perk::Type type = Value(name).As<Perk::Type>();
        // The row's key carries the number of the enumeration's member, so moving a member breaks
        // the link to the table. A perk of number 3 has to stand in the row "ItemPerk_3".
        EXPECT_EQ(row, "ItemPerk_" + std::to_string(int(type)));
        // The order of the enumeration divides the perks: from Regeneration on they belong to
        // armor, those before it to guns. A new gun perk has to be put before it.
        const bool isOfArmor = type >= Perk::Type::Regeneration;
        // The cast gives both branches a common type, as the two kinds of perk come from different
        // classes.
        const Perk& perk = isOfArmor ? static_cast<Perk&>(ArmorPerk::Get(type)) : GunPerk::Get(type);
        EXPECT_EQ(perk.type, type) << row << " has no class";
        // The title goes by the row's key, the other texts by the perk's name. For a row
        // "ItemPerk_3" with the perk "Luck" these are "ItemPerk_3Title" and "LuckDescription", and
        // for armor "LuckPower" too.
        std::vector<std::string> texts{row + "Title", name + "Description"};
        if (isOfArmor) texts.push_back(name + "Power");
        for (const std::string& text : texts) {
            Localization::SetLanguage("English");
            const std::string english = Localization::Text(text);
            Localization::SetLanguage("Русский");
            EXPECT_NE(Localization::Text(text), english) << text;  // a missing one is its key
        }
    }
}
