/*
 * Plays the rules for Chinese builds through the real game windows: a login record sets how long
 * the player has played, then the tests let time run and look for the notices on screen. The first
 * test goes from the notice through the name form to the server and the reward. The second crosses
 * the limits of a minor and of a guest while the game runs. The last needs no login, because it
 * checks a static function on plain strings.
 */
#include <gmock/gmock.h>

#include "app/platform/PublishHelper.h"
#include "devserver/PlayTest.h"
#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "login/LoginSystem.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "player/certification/CertificationView.h"
#include "scene/core/SceneTypes.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

using Status = EnumIDIdentifyStatus;

// On a Chinese build, whose texts are Chinese.
class CertificationTest : public PlayTest {
protected:
    CertificationTest() { BeginsAtHome = false; }
    // The channel and language are set before the login, because the tests look for Chinese texts
    // and for rules that depend on the channel.
    void BeforeLogin() override {
        PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_Android_CN);
        Device::Facts().language = "zh";
        Device::Facts().country = "CN";
    }
    void TearDown() override {
        PublishHelper::Revert2PlatformChannel();
        PlayTest::TearDown();
    }
    // The record must be in place before the login, since that is when the controller reads it.
    // played and guestTime are seconds.
    void LogInAs(Status status, int32_t played, bool isNew = false, int32_t guestTime = 0) {
        Player()["id_identify"] = {{"s", static_cast<int32_t>(status)},
                                   {"on_line_sec", played},
                                   {"is_new", isNew},
                                   {"no_identify_sec_15", guestTime},
                                   {"ra", AsRecords({{EnumRewardType::R_GOLD, 50}})}};
        Skip(3 * 3600);  // it was night in China
        Relogin();
    }
    static CertificationController& Rules() { return Systems().Player()->CertificationController; }
};

TEST_F(CertificationTest, WhoHasPlayedLongEnoughTellsHisNameOrLeaves) {
    ComeHome();
    // 7200 seconds is the controller's starting limit for someone without a name, so his time is
    // already up when he logs in.
    Player()["id_identify"] = {{"s", 0}, {"on_line_sec", 7200}, {"ra", AsRecords({{EnumRewardType::R_GOLD, 50}})}};
    const int64_t gold = Player().Gold();
    LoginSystem::Relogin(0, EnumLoginJumpTarget::Home, "a test");
    WaitUntil([] { return bool(Sees("前往认证")); });
    Look("play-time-over");
    Press("前往认证");
    Press("提交认证");
    EXPECT_TRUE(Sees("请输入真实姓名！"));
    Type("张三", "Name/mNameInputField");
    Type("110101199003071234", "Number/mIdInputField");
    Look("real-name");
    Press("提交认证");
    WaitUntil(&IsHome);
    EXPECT_EQ(Sent("user.real.name").GetUtfString("name"), "张三");
    EXPECT_EQ(Player().Gold(), gold + 50);
    EXPECT_FALSE(Rules().CanShowEnter());
}

TEST_F(CertificationTest, LimitsHoldWhileHePlays) {
    ComeHome();
    // 5400 - 1803 = 3597 seconds played, so 1803 remain. Five seconds later the count has passed
    // 1800, which brings the half-hour warning.
    LogInAs(Status::VALIDATION_LOW_18, 5400 - 1803);
    Rules().ShowAntiAddictionAlert(/*isImposed=*/true, /*force=*/true);  // as after he has told his name
    Press("确定");
    EXPECT_FALSE(Rules().CanShowEnter());
    Run(5);
    EXPECT_TRUE(Sees("00:30:00"));
    PressBack();
    // 3597 + 5 + 1801 = 5403, just past the 5400 seconds a minor may play.
    Run(1801);
    EXPECT_TRUE(Sees("您本日累计游戏时间已达到1.5小时"));
    Look("minor-stops");

    // A guest time of 30 runs out within the 31 seconds below, though he has played just 60
    // seconds today.
    LogInAs(Status::NO_VALIDATION, 60, true, 30);
    Systems().WorldMap()->EnterWorldWithCheck();
    Arrive(SceneType::BigMap);
    Run(31);
    EXPECT_TRUE(Sees("您的游客体验已到期"));
    Look("guest-stops");
    EXPECT_EQ(Rules().Status, Status::DEVICE_BAN);
}

TEST(CertificationViewTest, ANumberHasAShapeAndADate) {
    // In the 18-character form the birthday is characters 7 to 14, here 19900307. The 15-digit
    // form has 900307 there and gets "19" put before it. The refused ones have a Y at the end,
    // century 18, month 13, a leading 0, an X in the short form, or a wrong length.
    const std::pair<const char*, bool> cases[] = {
        {"110101199003071234", true},  {"11010119900307123X", true},  {"11010119900307123x", true},
        {"11010119900307123Y", false}, {"110101189003071234", false}, {"110101199013071234", false},
        {"010101199003071234", false}, {"110101900307123", true},     {"110101901307123", false},
        {"11010190030712X", false},    {"1101011990030712", false},   {"", false}};
    for (const auto& [number, isLegal] : cases)
        EXPECT_EQ(CertificationView::PlayerInfoIsLegal(number), isLegal) << number;
}

}  // namespace
