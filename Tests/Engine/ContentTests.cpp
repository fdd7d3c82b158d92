/*
 * Reads small XML templates and records into described types and compares the result with the
 * text. TestWare, Greeter and TestShop offer fields of many kinds and operations to call; a test
 * writes a file, copies or reads it, and looks at the fields. Mistakes in the text do not stop the
 * reading: the fixture gathers them from `DataFile::onMistake` in `mistakes`, where tests compare
 * wording, lines and order.
 */
#include <gmock/gmock.h>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Records.h"
#include "Tests/World.h"

using testing::ElementsAre;
using testing::EndsWith;

// Other than those that tests write on purpose.
TEST(Content, HasNoMistakes) { EXPECT_THAT(ContentCheck::Run(), testing::Each(testing::HasSubstr("/game-tests-"))); }

namespace {
    enum class Mood { Calm, Angry };
    DESCRIBE_ENUM(Mood, (Calm, Angry))

    struct TestWare {
        std::string name;
        int price = 1;
        Ref<SceneObject> shelf;
        std::vector<int> sizes;
        DESCRIBE(TestWare, (), (name, price, shelf, sizes))
    };

    // Has no data and cannot be made by itself; it makes `greeter` find a component by the
    // interface that it implements.
    class Greeter {
    public:
        virtual ~Greeter() = default;
        virtual std::string Greeting() const = 0;
        DESCRIBE(Greeter, (), ())
    };

    class TestShop : public Component, public Greeter {
    public:
        std::vector<TestWare> wares;
        ActionList onSale;
        Curve rush;
        Gradient sky;
        LayerMask seen;
        Mood mood = Mood::Calm;
        int sold = 0;
        std::string told;
        Ref<Greeter> greeter;

        std::string Greeting() const override { return "Good day"; }
        float Rent() const { return _rent; }
        // A `rent` in a template comes through here rather than straight into `_rent`, and the
        // BadValue becomes a mistake with its line, as EachMistakeIsToldWithItsLine expects.
        void SetRent(float rent) {
            if (rent < 0) throw BadValue("a rent is at least 0");
            _rent = rent;
        }
        // Takes three sorts of arguments that an action must convert: a number, a name from an
        // enumeration and a reference.
        void Sell(int count, Mood now, Ref<TestShop> to) {
            sold += count;
            mood = now;
            told = to->Object()->Name();
        }

    private:
        float _rent = 0;
        Ref<SceneObject> _door;
        DESCRIBE(TestShop, (Component),
            (wares, greeter, onSale, rush, sky, seen, mood, sold, told, Rent, SetRent, Sell), (_rent, _door))
    };
}

struct ContentTests : World {
    std::vector<std::string> mistakes;
    ContentTests() {
        // The function holds `this`, so the destructor must take it away before the fixture is
        // gone.
        DataFile::onMistake = [this](const std::string& mistake) { mistakes.push_back(mistake); };
    }
    ~ContentTests() { DataFile::onMistake = nullptr; }
};

TEST_F(ContentTests, ATemplateSetsEveryKindOfField) {
    Write("Test/Shop.xml", R"(<object name="Shop" layer="Player">
        <TestShop rent="2.5" mood="angry" rush="0 1, 1 3" sky="0 #000000, 1 #ffffff" seen="all but UI 8" enabled="false" greeter=".">
            <wares name="Nail" price="3" sizes="1 2 3"/>
            <wares name="Big nail" shelf="Shelf"/>
            <onSale call="Sell">
                <argument object="Shelf" read="ChildCount"/>
                <argument value="Angry"/>
                <argument object="."/>
            </onSale>
            <onSale target="Shelf" call="SetActive" value="false"/>
        </TestShop>
        <object name="Shelf"><object name="Box"/><object name="Bin"/></object>
    </object>)");
    // Upper and lower case do not matter: `Test/shop` finds `Shop.xml`, and `angry` is read as
    // Angry.
    const auto copy = Copy("Test/shop");
    const Ref<TestShop> shop = copy->Get<TestShop>();
    EXPECT_THAT(mistakes, ElementsAre());
    EXPECT_EQ(Layers::Name(copy->Layer()), "Player");
    EXPECT_FALSE(shop->IsEnabled());
    EXPECT_EQ(shop->Rent(), 2.5f);
    EXPECT_EQ(shop->mood, Mood::Angry);
    EXPECT_EQ(shop->rush.At(0.5f), 2);
    EXPECT_EQ(shop->sky.At(0.5f).r, 0.5f);
    EXPECT_EQ(shop->seen, LayerMask::All().Without(5).Without(8));
    ASSERT_EQ(shop->wares.size(), 2);
    EXPECT_EQ(shop->wares[0].sizes, (std::vector{1, 2, 3}));
    EXPECT_EQ(shop->wares[1].shelf, copy->Child("Shelf"));

    EXPECT_EQ(shop->greeter->Greeting(), "Good day");

    // The template has set Angry already; after this only Sell can bring it back. Its count is
    // read from Shelf at the call: two children make `sold` 2. The second action then hides the
    // shelf.
    shop->mood = Mood::Calm;
    shop->onSale();
    EXPECT_EQ(shop->sold, 2);
    EXPECT_EQ(shop->mood, Mood::Angry);
    EXPECT_EQ(shop->told, "Shop(Clone)");
    EXPECT_FALSE(copy->Child("Shelf")->IsActive());
}

TEST_F(ContentTests, ANestedTemplateIsChangedWhereItIsUsed) {
    Write("Test/Stall.xml",
        R"(<object><TestShop sold="1"><wares name="Old"/></TestShop><object name="Roof"><object name="Flag"/></object></object>)");
    Write("Test/Market.xml", R"(<object name="Market">
        <object name="First" template="Test/Stall" position="1 0 0">
            <TestShop mood="Angry"><wares name="New"/><wares name="Newer"/></TestShop>
            <change object="Roof/Flag" active="false"/>
            <object name="Awning"/>
        </object>
        <object template="Test/Stall"/>
    </object>)");
    Write("Test/Kiosk.xml", R"(<object template="Test/Stall" layer="Terrain"><TestShop sold="3"/></object>)");
    const auto market = Copy("Test/Market"), first = market->Child(0), second = market->Child("Stall");
    EXPECT_THAT(mistakes, ElementsAre());
    // What the user of a template leaves out stays, so `sold` is 1. A list is replaced whole, as
    // two wares and not three show, and the second stall has none of these changes.
    EXPECT_EQ(first->Get<TestShop>()->sold, 1);
    EXPECT_EQ(first->Get<TestShop>()->mood, Mood::Angry);
    EXPECT_EQ(first->Get<TestShop>()->wares.size(), 2);
    EXPECT_FALSE(first->Child("Roof/Flag")->IsActive());
    EXPECT_TRUE(first->Child("Awning"));
    EXPECT_EQ(second->Get<TestShop>()->wares.size(), 1);
    EXPECT_TRUE(second->Child("Roof/Flag")->IsActive());

    const auto kiosk = Copy("Test/Kiosk");
    // Without a name of its own the root takes that of its file, not that of the template it
    // builds on.
    EXPECT_EQ(kiosk->Name(), "Kiosk(Clone)");
    EXPECT_EQ(kiosk->Get<TestShop>()->sold, 3);
    EXPECT_TRUE(kiosk->Child("Roof/Flag"));
}

TEST_F(ContentTests, ARecordCanHaveAFileOfItsOwn) {
    Write("Test/Nail.xml", "<TestWare name='Nail' price='3' weight='2'/>");
    TestWare nail;
    // The unknown `weight` does not spoil the read, while a file that is not there gives false.
    EXPECT_TRUE(Records::Read("Test/Nail", nail));
    EXPECT_EQ(nail.price, 3);
    EXPECT_FALSE(Records::Read("Test/Screw", nail));
    EXPECT_EQ(mistakes.size(), 1);
    EXPECT_THAT(ContentCheck::Run(),
        testing::Contains(EndsWith("Nail.xml:1: TestWare has no field \"weight\"; it has name, price, shelf, sizes")));
}

TEST_F(ContentTests, EachMistakeIsToldWithItsLine) {
    Write("Test/Wrong.xml", R"(<object name="Wrong" layer="Nowhere">
        <TestShop rent="-1"
              colour="red" _door="Missing" sold="many">
            <wares weight="1"
                   price="7"/>
            <onSale call="Close"/>
        </TestShop>
        <Shoop/>
        <object template="Test/Missing"/>
        <object name="There"/>
    </object>)");
    const auto copy = Copy("Test/Wrong");
    EXPECT_THAT(mistakes,
        ElementsAre(EndsWith("Wrong.xml:1: there is no layer \"Nowhere\"; Assets/layers.xml names them"),
            EndsWith("Wrong.xml:8: there is no class Shoop that ends with DESCRIBE"),
            EndsWith("Wrong.xml:9: there is no template \"Test/Missing\""),
            EndsWith("Wrong.xml:2: a rent is at least 0"),
            testing::HasSubstr("Wrong.xml:3: TestShop has no field \"colour\"; it has wares"),
            EndsWith("Wrong.xml:3: there is no object \"Missing\" below Wrong"),
            EndsWith("Wrong.xml:3: \"many\" is not a whole number"),
            testing::HasSubstr("Wrong.xml:4: TestWare has no field \"weight\""),
            EndsWith("Wrong.xml:6: Wrong has no operation \"Close\"")));
    // A mistake does not stop the rest: the price beside the bad `weight` is set, and the object
    // after the bad ones is built.
    EXPECT_EQ(copy->Get<TestShop>()->wares[0].price, 7);
    EXPECT_TRUE(copy->Child("There"));
}
