#include "worldmap/seasonal/FestivalTest.h"

namespace {

class KillNianTest : public FestivalTest {
protected:
    KillNianTest() : FestivalTest(59169, EnumActivityEventType::kEventTypeKillNian) { joins = false; }
};

TEST_F(KillNianTest, ItsPageLeadsToTheNearestBeast) {
    OpenPage();
    Look("nian-page");
    Press("Hunt it");
    Arrive(SceneType::BigMap);
    EXPECT_EQ(Sent("monster.find").GetInt("ft"), 7);
    WaitUntil([] { return Sees("Beast of the Old Year"); });
    Look("nian-found");
}

}  // namespace
