/*
 * Plays the event against the development server, from the page through the search on the map to
 * the reward in the report. The fixture prepares the player's record before the login, and the
 * tests then compare what the client shows or sends with what the server side does. The last test
 * checks that both sides agree on which fields take part.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/monsterresource/MonsterAndResourceActivity.h"
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"
#include "social/mail/MailSystem.h"
#include "social/reports/CollectingReports.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class MonsterAndResourceTest : public FestivalTest {
protected:
    MonsterAndResourceTest() : FestivalTest(57048) { mJoins = false; }
    // He has beaten giants of a level that this map doesn't have.
    void BeforeLogin() override {
        FestivalTest::BeforeLogin();
        // Set in the server's record before the login, so that the client already knows it when
        // the page works out the level to search for.
        Player()["lord"]["pveLargeLevel"] = 7;
    }
    // The same item id is expected in the battle report below, so both checks speak of one reward.
    static int64_t Chests() { return Owned(200610); }
};

TEST_F(MonsterAndResourceTest, ItsPageLeadsToAMonsterWhichDropsItsItem) {
    OpenEvent();
    EXPECT_TRUE(Sees("Look for this: Locked Chest"));
    Look("monsterhunt-page");
    Press("Large monsters");
    EXPECT_TRUE(Sees("need a rally"));
    Press("Search");
    Arrive(SceneType::BigMap);
    Run(2);
    // The large monster's search asks for the level after the highest one beaten: 7 + 1 = 8.
    EXPECT_EQ(Sent("monster.find").GetInt("l"), 8);
    const auto giant = At<LargeMonsterTileModel>(World().TargetLayer->CurrentViewportCenterLogicPos);
    // The search still ends at a giant, one of level 5, although level 8 was asked for.
    EXPECT_TRUE(giant && DevMarches::GiantLevelOf({{"t1", giant->MonsterId}}) == 5);
    Leave();
    OpenEvent();
    // The page is opened anew and no tab is pressed, so this search uses the first tab, the field
    // monsters.
    Press("Search");
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_EQ(Sent("monster.find").GetInt("t"), static_cast<int32_t>(EnumTileType::FieldMonster));
    Leave();
}

TEST_F(MonsterAndResourceTest, WhatHeFindsIsInTheReport) {
    const int64_t before = Chests();
    DevValue monster = DevWorld(Player()).TileAt(DevWorld::PointOf(Nearest(EnumTileType::FieldMonster)));
    // The strike is as strong as the monster's whole \"mchp\", so one blow is enough for the
    // reward.
    DevMarches::Strike(Player(), monster, monster["mchp"].Long());
    Run(1);
    EXPECT_EQ(Chests(), before + 1);
    const auto mail = Cast<Mail::MailMonsterReportInfoModel>(
        Systems().Mail()->DataProvider.GetSpecMailByChannelID(Mail::EnumMailChannelID::CHANNELID_MONSTER));
    ASSERT_TRUE(mail && !mail->MonsterReports.empty());
    EXPECT_TRUE(std::ranges::count(mail->MonsterReports.front()->Rewards, 200610, &ItemPresenterInfo::Id));
}

TEST_F(MonsterAndResourceTest, SomeFieldsHoldOneToo) {
    // The last digit of a field's place decides; the event's "resource_flag" has the 3, but not the 4.
    const int64_t marked = DevWorld::PointOf(field) / 10 * 10 + 3;
    // Dividing and multiplying by 10 drops the last digit: a place 12345 becomes 12340, then 12343
    // with the 3. Adding 1 gives 12344, which must be refused.
    EXPECT_TRUE(Systems().Activity()->IsResouceTileHaveActivity(marked));
    EXPECT_FALSE(Systems().Activity()->IsResouceTileHaveActivity(marked + 1));
    // The server side has to decide by the same digit as the client, or the map would promise
    // finds that never come.
    EXPECT_EQ(DevMonsterHunt::FindsIn(Player(), marked).size(), 1u);
    EXPECT_TRUE(DevMonsterHunt::FindsIn(Player(), marked + 1).empty());
}

}  // namespace
