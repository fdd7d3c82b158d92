/*
 * Loads news from small test servers and checks the count of unseen ones, the panel and which
 * announcement opens by itself. A test prepares replies with Piece and Reply, points the web host
 * at them through Load and then looks at NewsController or at labels on the screen. NewsController
 * is a single instance, and the ids already seen are kept in the stored settings of the account.
 * The tests at the end do the same with a started game and its services.
 */
#include "ApplicationMessageController.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "MenuController.h"
#include "MenuType.h"
#include "QbrEnterName.h"
#include "StartedGame.h"
#include "Tests/Answers.h"

struct NewsTests : LoggedInWorld {
    NewsTests() {
        DAL::Settings::Init(
            Marrow::Enums::Store::GooglePlay, "1.0.0", std::make_shared<TransferController::EngineInnerLogger>());
        Make("Menus")->Add<MenuController>();
    }

    static NewsController::News Piece(
        int id, Marrow::Enums::NewsType type, const std::string& note, const std::string& picture = "") {
        NewsController::News news;
        news.Id = int16_t(id);
        news.Type = type;
        news.Note = note;
        news.ActivePicture = !picture.empty();
        news.PictureLink = picture;
        return news;
    }
    // The reply is written from the same response type with the program's own Json, so a field
    // added to News gets into it without a change here.
    static std::string Reply(const std::vector<NewsController::News>& all) {
        Marrow::Common::ListItemResponse<NewsController::News> reply;
        reply.Error = Marrow::Enums::ErrorCode::NotError;
        reply.Items = all;
        return Answers::With(Json::Write(reply));
    }
    // Waits only until there is some news. After an earlier load that is true at once, with the
    // old list, so whoever loads a second time has to wait for the new one himself.
    static void Load(const Answers& server) {
        DAL::Settings::SetWebHost(server.url);
        NewsController::Instance().LoadMessages();
        ASSERT_TRUE(RunUntil([] { return !NewsController::Instance().Messages().empty(); }));
    }
    static std::string Text(const std::string& label) { return Scenes::Find(label)->Get<Label>()->Text(); }
    static bool IsThere(const std::string& name) {
        const Ref<SceneObject> object = Scenes::Find(name);
        return object && object->IsActive();
    }
    static void CloseAll() {
        MenuController::Instance->CloseAll();
        RunFrames(3);
    }
};

TEST_F(NewsTests, CountUntilTheListWasOpened) {
    using enum Marrow::Enums::NewsType;
    const Answers server({Reply({Piece(1, Announcement, "one"), Piece(2, All, "two"), Piece(3, All, "three")})});
    // Of the ids 1, 2 and 3 that the server sends, only 3 is not among those seen, so one is
    // counted. The 9 is no longer sent and has to vanish from the list when the panel opens.
    StoredSettings::Account().Set(NewsController::PREFS_HISTORY_VIEWED, "[9,1,2]");
    Load(server);
    EXPECT_EQ(NewsController::ShowAlertNews, 1);

    MenuEvents::OpenMenuEvent(MenuType::NewsPanel);
    EXPECT_EQ(NewsController::ShowAlertNews, 0);
    EXPECT_EQ(StoredSettings::Account().Get(NewsController::PREFS_HISTORY_VIEWED, ""), "[1,2,3]")
        << "what the server no longer has is forgotten";
    EXPECT_EQ(Scenes::Find("rows")->ChildCount(), 3);
    CloseAll();

    // A list cut off in the middle is read as if nothing had been seen, so the single piece of
    // news counts as 1.
    StoredSettings::Account().Set(NewsController::PREFS_HISTORY_VIEWED, "[1,");
    const Answers again({Reply({Piece(1, All, "one")})});
    DAL::Settings::SetWebHost(again.url);
    // The change of language is what makes the news load again, now from the new host, and the
    // request has to carry the language.
    Localization::SetLanguage("Русский");
    EXPECT_TRUE(RunUntil([] { return NewsController::ShowAlertNews == 1; })) << "what can't be read counts as nothing";
    EXPECT_NE(again.asked[0].find("lang=2"), std::string::npos) << again.asked[0];
}

TEST_F(NewsTests, ComeAgainAfterAFailureAndInTheLastLanguage) {
    using enum Marrow::Enums::NewsType;
    // The third server gives an empty answer first and the news when it is asked again, so this
    // also tests that a failed request is repeated.
    const Answers english({Reply({Piece(1, All, "one")})}), russian({Reply({Piece(2, All, "два")})}),
        last({"", Reply({Piece(3, All, "three")})});  // answers when it is asked again
    Load(english);
    const auto choose = [](const Answers& server, const std::string& language) {
        DAL::Settings::SetWebHost(server.url);
        Localization::SetLanguage(language);
    };
    // No frame runs between the two choices, so the Russian request is overtaken by the English
    // one. Whatever its answer does, the first news shown after the old one must be the English
    // one.
    choose(russian, "Русский");
    choose(last, "English");
    const auto shown = [] { return NewsController::Instance().Messages()[0].Note; };
    ASSERT_TRUE(RunUntil([&] { return shown() != "one"; }));
    EXPECT_EQ(shown(), "three");
}

TEST_F(NewsTests, TheFirstAnnouncementOpensOnceAndStaysWithoutItsPicture) {
    using enum Marrow::Enums::NewsType;
    // The picture can't be had: its server answers 404.
    const Answers pictures({Answers::With("", "404 Not Found")});
    const Answers server(
        {Reply({Piece(1, All, "one"), Piece(2, Announcement, "two", pictures.url), Piece(3, Announcement, "three")})});
    Load(server);
    NewsController::Instance().OpenNewsPanel();
    // The first piece is no announcement, so the second is the one that opens.
    EXPECT_EQ(Text("text"), "two");
    EXPECT_FALSE(IsThere("more"));
    EXPECT_TRUE(IsThere("photo"));
    // The place for the picture is there while it loads and goes away on failure, with exactly one
    // error noted, while the text stays.
    ASSERT_TRUE(RunUntil([] { return !IsThere("photo"); }));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(IsThere("text"));

    CloseAll();
    // The third piece is an announcement too, but the second call opens nothing: one announcement
    // is enough.
    NewsController::Instance().OpenNewsPanel();
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

TEST_F(NewsTests, WelcomeNobodyWhoHasFoughtBefore) {
    using enum Marrow::Enums::NewsType;
    const NewsController::News welcome = Piece(1, Announcement, "welcome"), fair = Piece(2, Announcement, "fair");
    const Answers first({Reply({welcome})}), later({Reply({welcome, fair})});
    Load(first);
    // The match begins when the welcome is known but not yet shown. The welcome must then be
    // passed over, and the newer announcement opens instead.
    Deeds::Tell(Deeds::MatchStarted{});
    Load(later);
    // Load returns at once here, as the first list is still there; two messages show that the new
    // one has come.
    ASSERT_TRUE(RunUntil([] { return NewsController::Instance().Messages().size() == 2; }));
    NewsController::Instance().OpenNewsPanel();
    EXPECT_EQ(Text("text"), "fair");
}

TEST_F(NewsTests, WelcomeNobodyWhoFightsBeforeTheyAreThere) {
    const Answers server({Reply({Piece(1, Marrow::Enums::NewsType::Announcement, "welcome")})});
    // Here the match begins before any news is loaded, so the announcement that comes first
    // afterwards is taken for the welcome and isn't opened.
    Deeds::Tell(Deeds::MatchStarted{});
    Load(server);
    NewsController::Instance().OpenNewsPanel();
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

struct NewsOfTheServices : StartedGame {};
TEST_F(NewsOfTheServices, GreetANewcomerAlsoWhenTheyComeLate) {
    // The answer with the news is held back, so the panel can be seen while it waits, and it must
    // say that news is coming, not that there is none.
    Fault("delay api/News/Get/Alone 1 3");
    EnterGarage();
    MenuEvents::OpenMenuEvent(MenuType::NewsPanel);
    RunFrames(2);
    EXPECT_TRUE(IsShown("news come"));
    EXPECT_FALSE(IsShown("empty")) << "nobody knows yet";
    MenuController::Instance->CloseAll();
    RunFrames(3);
    Scenes::Find("name window")->GetBelow<TextInput>()->SetValue("Juniper");
    // The name is entered before the news is expected, and the greeting has to open later without
    // another click.
    Scenes::FindFirst<QbrEnterName>()->OnChangeNameClick();
    Run(5);
    EXPECT_TRUE(RunUntil([] { return IsShown("one"); }));
}
TEST_F(NewsOfTheServices, ComeWithTheirPictures) {
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return !NewsController::Instance().Messages().empty(); }));
    MenuEvents::OpenMenuEvent(MenuType::NewsPanel);
    const auto loaded = [] { return std::ranges::count_if(Scenes::FindAll<WebPicture>(), &WebPicture::IsLoaded); };
    EXPECT_TRUE(RunUntil([&] { return loaded() == 2; }));
}
