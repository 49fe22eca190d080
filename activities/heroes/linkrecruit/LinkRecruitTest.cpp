/*
 * Checks that both recruiting posters lead to their own pool, that an open page closes when its
 * event ends, and that a pool can arrive during play. Both events are set before the login. The
 * second test therefore has to empty the client's pools first, to stand for a player who logged in
 * before the event.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/recruit/HeroLotteryHandler.h"

namespace {

class LinkRecruitTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57133, 57164}; }
};

TEST_F(LinkRecruitTest, EachPosterLeadsToItsHeroesAndGoesWithItsEvent) {
    // Each row has the event's type, the title its pool must show, and the name for the pictures.
    for (const auto& [type, pool, picture] :
         {std::tuple(EnumActivityEventType::kEventTypeLinkRecruit, "Allied Recruiting", "recruit-link"),
          std::tuple(EnumActivityEventType::kEventTypeChristmas2019Recruit, "Anniversary Recruiting",
                     "recruit-anniversary")}) {
        // Names the row in the message if a check in the loop fails.
        SCOPED_TRACE(picture);
        OpenEvent(type);
        Look(picture);
        Tap("mBtnJump");
        WaitUntil([] { return SeesNode("herorecruitview"); });
        Run(1);
        Look(std::string(picture) + "-pools");
        EXPECT_TRUE(Sees(pool));
        CloseWindows();
    }

    OpenEvent(EnumActivityEventType::kEventTypeLinkRecruit);
    ASSERT_TRUE(SeesNode("activitylinkrecruitview"));
    // The event ends now instead of at its real time. The two seconds that follow let the client
    // notice it and close the page, as PageAtEnd asks.
    GetActivityInfoByType(EnumActivityEventType::kEventTypeLinkRecruit)->EndTime = TimeHelper::GetWorldTimestampInSec();
    Run(2);
    EXPECT_FALSE(SeesNode("activitylinkrecruitview"));
}

TEST_F(LinkRecruitTest, APoolThatOpensWhileHePlaysNeedsNoNewLogin) {
    Systems().Hero()->LotteryHandler.ParsePushInit(SFSObject::FromJson("{}"));  // at his login there was none
    // The server announces the event to a client that has no pools. The wait at the end succeeds
    // only if the pool then reaches the client without a Relogin.
    Player().Raise("activity.begins", {{"id", 57133}});
    Run(1);
    OpenEvent(EnumActivityEventType::kEventTypeLinkRecruit);
    Tap("mBtnJump");
    WaitUntil([] { return bool(Sees("Allied Recruiting")); });
}

}  // namespace
