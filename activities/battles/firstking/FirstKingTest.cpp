/*
 * Plays the event from its countdown through its start and the jump to the throne until it is no
 * longer open.
 */
#include "activities/battles/firstking/FirstKingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "scene/core/SceneTypes.h"

namespace {

class FirstKingTest : public PlayTest {
    // Set before login, so that the event is already there when the player comes in.
    void BeforeLogin() override { Server->Activities = {57037}; }
};

TEST_F(FirstKingTest, CountsDownAndThenLeadsToTheThrone) {
    OpenEvent();
    Run(1);
    EXPECT_TRUE(Sees("x:600, y:600"));
    Look("first-king");
    // Takes the clock past the start while the page stays open.
    Skip(7200);
    Run(2);
    EXPECT_TRUE(Sees("Under way"));
    Look("first-king-begun");
    Press("Go");
    Arrive(SceneType::BigMap);
    Skip(1300);
    Run(2);
    EXPECT_FALSE(IsActivityOpen(EnumActivityEventType::kEventTypeKingdomFirstKing)) << "nor does it say \"Under way\"";
}

}  // namespace
