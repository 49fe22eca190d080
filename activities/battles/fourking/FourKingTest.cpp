/*
 * Plays the event against the development server: buying an effect, browsing the pages, waiting
 * for the start, and holding places for score. The fixture prepares the event and the player
 * before login; the tests then tap through the windows and check both the texts on the screen and
 * the activity's values. Skip and Run let the time pass in between. The last test needs no server
 * and checks the models alone.
 */
#include "activities/battles/fourking/FourKingActivity.h"
#include "devserver/DevMood.h"
#include "devserver/features/worldmap/DevForts.h"
#include "worldmap/core/MapTest.h"

namespace FourKings {
namespace {

class FourKingTest : public MapTest {
protected:
    static constexpr RapidVector2Int stronghold{582, 643}, mine{594, 659};

    void BeforeLogin() override {
        Server->Activities = {57167};
        Player()["user"]["name"] = "Bo<i>";  // Look fails if a view takes it for markup
    }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
};

TEST_F(FourKingTest, HeBuysStrengthAndSeesCampsBuildingsAndRanks) {
    OpenPage();
    EXPECT_TRUE(Sees("#1") && Sees("#3"));
    Look("four-kings-camps");
    Tap("fourkingbuffitem/mImgBuff");
    EXPECT_TRUE(Sees("300/100"));
    Look("four-kings-strength");
    Press("Use");
    // The level cost 100 of the 300 points, which leaves 200; the next one costs 300.
    EXPECT_TRUE(Sees("200/300"));
    EXPECT_EQ(War()->Info.FourKingScore.Value(), 200);
    EXPECT_EQ(War()->GetWoundedAutoCureReduce(), 40);
    PressBack();
    EXPECT_TRUE(Sees("1/3"));

    Press("Ranking");
    Look("four-kings-ranks");
    Press("Players");
    EXPECT_TRUE(Sees("Kira"));
    Press("Buildings");
    EXPECT_TRUE(Sees("Mine"));
    Look("four-kings-buildings");
}

TEST_F(FourKingTest, BeforeItBeginsItShowsTheBestOfTheLastWar) {
    const auto openHospital = [] {
        TapBuilding(EnumBuildingType::HOSPITAL);
        Tap("Hospital");
    };
    // Cuts the time to a whole second and adds a minute: 5,500 ms becomes 5,000 + 60,000. The
    // start is then at most 60 seconds away, and the countdown seen below is in the fifties.
    Player()["activity"].Get("id", 57167)["startTime"] = Player().Now() / 1000 * 1000 + 60'000;
    Relogin();
    openHospital();
    EXPECT_FALSE(Sees("Field Hospital"));
    CloseWindows();
    OpenPage();
    EXPECT_TRUE(Sees("Starts in 00:00:5") && Sees("Kira"));
    Look("four-kings-ready");
    DevMood::Current().LateMs = 2000;  // it begins a moment later than it was told
    // Falls short of the start, so that the open page lives through it and has to change from the
    // preview to the camps by itself.
    Skip(50);
    Run(12);
    EXPECT_TRUE(Sees("Camps") && Sees("#1"));
    CloseWindows();
    openHospital();
    Press("Field Hospital");
    EXPECT_TRUE(Sees("Pay with score"));
    Look("four-kings-hospital");
}

TEST_F(FourKingTest, EachHourInAStrongholdEarnsScore) {
    Enter();
    TapTile(stronghold);
    EXPECT_TRUE(Sees("Rally"));
    Look("four-kings-stronghold");
    CloseWindows();
    SendTroopsTo(stronghold);
    Look("four-kings-held");
    TapTile(stronghold);
    EXPECT_TRUE(Sees("Camp A") && Sees("Troops"));
    Press("Info");
    EXPECT_TRUE(Sees("Brings 100 points"));
    Look("four-kings-status");
    CloseWindows();
    const DevValue* materials = std::as_const(Player().Kingdom())["tiles"].Find("t", 82);
    SendTroopsTo(WorldMapSpec::LocationIdToLogicPosition((*materials)["i"].Long()));
    TapTile(mine);
    // A mine offers no rally, unlike the stronghold tapped above.
    EXPECT_FALSE(Sees("Rally"));
    Look("four-kings-mine");
    CloseWindows();
    Skip(3600);
    Run(2);
    // The 300 are the score that he starts with, as in the first test, and the 100 are what the
    // stronghold's info page promised for its hour.
    EXPECT_EQ(War()->Info.FourKingScore.Value(), 300 + 30 + 100);

    // 70 hours, enough for the war to end. After that the stronghold must be gone from the server
    // and from the client's map, and none of his marches may be left.
    Skip(252'000);
    Run(2);
    EXPECT_FALSE(DevForts::At(DevWorld(Player()), DevWorld::PointOf(stronghold)));
    EXPECT_FALSE(At(stronghold)) << "the open map shows that, too";
    EXPECT_FALSE(std::as_const(Player().Kingdom())["marches"].Find("ouid", Player().GameUid));
}

TEST(FourKingModels, ABuffBeyondItsRowsHasTheLastOnesValue) {
    const auto model = Make<FourKingBuffModel>();
    const FourKingBuffModel& buff = *model;
    model->ParseFrom(SFSObject::FromJson(R"({"e_id": 68, "c_level": 5, "buff": [
        {"level": 0, "ev": 0, "need_point": 1}, {"level": 1, "ev": 5, "need_point": 2}]})"));
    // The last row is level 1 and he has level 5. Indexes 5 and 6 are both clamped to row 1, so
    // the present and the next value are 5 and the price is 2.
    EXPECT_TRUE(buff.IsMaxLevel());
    EXPECT_EQ(buff.GetCurEffectValue(), 5);
    EXPECT_EQ(buff.GetNextEffectValue(), 5);
    EXPECT_EQ(buff.GetUpgradeNeedScore(), 2);
    // The twelfth letter is the last one; 13 lies beyond the camps and gives no text.
    EXPECT_EQ(FourKingCampModel::GetName(EnumFourKingCamp::Camp_12), "L");
    EXPECT_EQ(FourKingCampModel::GetName(EnumFourKingCamp{13}), "");
}

}  // namespace
}  // namespace FourKings
