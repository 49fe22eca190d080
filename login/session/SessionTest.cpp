/*
 * Checks what a session makes of the server's data: home and visited kingdom, the change of day,
 * the stored account, the ids sent at login and the comparison of versions. Some tests feed JSON
 * to a UserSession of their own, while others go through the running systems and the test server.
 */
#include "devserver/ServerTest.h"
#include "engine/device/PhoneBridge.h"
#include "login/session/AccountConfig.h"
#include "login/session/SessionSystem.h"

namespace {

using SessionTest = ServerTest;

TEST_F(SessionTest, APlayerAwayFromHomeKeepsHisOwnServer) {
    auto user = Make<UserSession>();
    // A source server of 0 means that he is at home, so serverId counts as his home, too.
    user->ParseOnInit(SFSObject::FromJson(R"({"user": {"uid": "1", "serverId": 12, "src_server_id": 0}})"));
    EXPECT_TRUE(user->IsInSelfServer());
    EXPECT_FALSE(user->IsInAnyCrossServerState());

    user = Make<UserSession>();
    // Here src_server_id names the home, 7, while serverId is where he is, 12. Status 5 is
    // SinglePVP, which also counts as being in a room.
    user->ParseOnInit(SFSObject::FromJson(
        R"({"user": {"uid": "1", "serverId": 12, "src_server_id": 7, "cross_server_status": 5, "planetId": 3}})"));
    EXPECT_EQ(user->SelfServerId, 7);
    EXPECT_EQ(user->CurrentServerId, 12);
    EXPECT_EQ(user->RoomId, 3);
    EXPECT_TRUE(user->IsSinglePVP() && user->IsInRoom());

    // He comes home, or moves for good, and keeps this session.
    for (int32_t kingdom : {7, 9}) {
        // Kingdom 7 is his old home and 9 a new one. In both cases the home must follow serverId,
        // and the -1 must replace the 7 left from the visit.
        user->ParseOnInit(DevValue{{"user", {{"uid", "1"}, {"serverId", kingdom}, {"src_server_id", 0}}}}.ToObject());
        EXPECT_TRUE(user->IsInSelfServer()) << kingdom;
        EXPECT_EQ(user->CrossServerSrcServerId, -1);
    }
}

TEST_F(SessionTest, ADayEndsOnce) {
    auto user = Make<UserSession>();
    int days = 0;
    const Disposable watching = user->Tomorrow.Subscribe([&](bool) { ++days; });
    user->ParseOnInit(SFSObject::FromJson(R"({"tomorrow": 1000})"));
    // This is second 1001, one past the day's end at 1000.
    user->SetWorldTimestamp(1001000);
    // Drops what the setup may have counted, so that just the calls below count.
    days = 0;
    // The first call still returns the old end, but moves it on by a day, to 87400. The second
    // returns that and notifies nobody.
    EXPECT_EQ(user->GetTomorrowTimeInSec(), 1000);
    EXPECT_EQ(user->GetTomorrowTimeInSec(), 1000 + 86400);
    EXPECT_EQ(days, 1);

    // He logs in again in the second in which the next one ends.
    user->SetWorldTimestamp((1000 + 86400) * 1000);
    // The new end is 87400 + 86400 = 173800. It replaces the old one at the very moment the day
    // ends, and that day must still be counted, once.
    user->ParseOnInit(SFSObject::FromJson(R"({"tomorrow": 173800})"));
    EXPECT_EQ(user->GetTomorrowTimeInSec(), 173800);
    EXPECT_EQ(days, 2);
}

TEST_F(SessionTest, FirstDataWithoutAnIdLeaveTheStoredAccount) {
    // The first data name 100001. The second have no uid, and must not blank the stored one.
    for (const char* user : {R"({"user": {"uid": "100001"}})", R"({"user": {"serverId": 1}})"}) {
        const SFSObject data = SFSObject::FromJson(user);
        Systems().Session()->UpadteCriticalData(&data);
        EXPECT_EQ(AccountConfig::GameUid(), "100001");
    }
}

TEST_F(SessionTest, TheLoginNamesWhoBroughtThePlayer) {
    PhoneBridge::Answer("AppsFlyer", "getAppsFlyerId", [](const BridgeArguments&) { return JsonValue("a7"); });
    // The empty report comes last and must not replace ad1.
    for (const char* id : {"ad1", ""}) PhoneBridge::Tell("OnAdvertisingId", id);
    Frames(2);
    LogIn();
    EXPECT_EQ(Server->Received.front().Data.EnsureGetUtfString("appsflyerDeviceId"), "a7");
    EXPECT_EQ(Server->Received.front().Data.EnsureGetUtfString("advertising_id"), "ad1");
}

TEST_F(SessionTest, VersionsCompareAsNumbers) {
    auto user = Make<UserSession>();
    user->RegClientVersion = "1.10.0";
    // Compared as text, 1.10.0 would come before 1.2.3. An equal version passes as well.
    for (const char* older : {"1.2.3", "1.10.0", "0.11.9"}) EXPECT_TRUE(user->CheckRegVersion(older)) << older;
    // The last two lack parts of the number. They are refused, although 1.0 would be lower than
    // 1.10.0.
    for (const char* newer : {"1.10.1", "2.0.0", "1.0", ""}) EXPECT_FALSE(user->CheckRegVersion(newer)) << newer;
}

}  // namespace
