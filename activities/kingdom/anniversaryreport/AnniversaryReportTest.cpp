/*
 * Walks through the report as a player would, from the envelope over the pages to the present, and
 * then opens another player's. Further tests cover a report without a present and the event that
 * hands out a code for the public account. The server's answers and the list of events are set
 * before the login that is to use them.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/anniversaryreport/AnniversaryReport.h"
#include "activities/returning/attentionaccounts/AttentionPublicAccounts.h"
#include "app/platform/PublishHelper.h"
#include "devserver/PlayTest.h"
#include "engine/device/Device.h"
#include "engine/text/Format.h"
#include "player/models/PlayerModel.h"

namespace {

class AnniversaryReportTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57248, 57198}; }
    void TearDown() override {
        // The channel outlives a test, so it is put back here for those that follow.
        PublishHelper::Revert2PlatformChannel();
        PlayTest::TearDown();
    }
};

TEST_F(AnniversaryReportTest, HisYearEndsWithAPresentAndIsShared) {
    using enum EnumActivityEventType;
    OpenEvent(kEventTypeAnniversaryReport);
    Look("report-envelope");
    Press("Tap to continue");
    // Longer than the 1.5 seconds in which the envelope fades and closes.
    Run(2);
    EXPECT_TRUE(Sees("this is your year so far"));
    const int64_t power = Me().PowerModel.TotalPower.Value();
    EXPECT_TRUE(Sees(Format("When we wrote this, your power was {0:N0}", power)));
    Look("report-first-page");
    EXPECT_FALSE(SeesNode("Pages/Left"));
    Tap("Pages/Right");
    EXPECT_TRUE(Sees("Lv.16"));
    Look("report-second-page");
    Tap("Pages/Right");
    Look("report-third-page");
    Tap("Pages/Right");
    // The present is on the last page, so there is no way further right.
    EXPECT_FALSE(SeesNode("Pages/Right"));
    Look("report-present");
    const int64_t gold = Player().Gold();
    Press("Claim");
    WaitUntil([&] { return Player().Gold() == gold + 200; });
    CloseWindows();

    // Showing the present's page was recorded on the device, so the report now opens there instead
    // of on the first page.
    OpenEvent(kEventTypeAnniversaryReport);
    EXPECT_TRUE(Sees("Claimed")) << "it begins where he was";
    Press("Share");
    EXPECT_TRUE(Sees("My alliance"));
    CloseWindows();

    // Another player's has no present, and says nothing of his own.
    const auto event = GetActivity<AnniversaryReports::AnniversaryReport>();
    // The name looks like markup on purpose: it must appear as it was typed.
    event->ShowShareAnniversaryReportView("200002", "Ada<i>");
    Run(1);
    Look("report-of-another");
    Press("Open the report");
    EXPECT_TRUE(Sees("Ada<i>, this is your year"));
    // Loading another's report must leave the state of his own present alone.
    EXPECT_TRUE(event->RwdReceived);
    CloseWindows();
    Relogin();
    EXPECT_FALSE(HasDot(kEventTypeAnniversaryReport));
}

TEST_F(AnniversaryReportTest, AReportWithoutAPresentPromisesNone) {
    Server->Answer("anniversary.report.detail", {.without = {"rwd"}});
    // The report is requested once per login, so the changed answer takes effect only after a new
    // one.
    Relogin();
    WaitUntil([] { return !HasDot(EnumActivityEventType::kEventTypeAnniversaryReport); });
}

TEST_F(AnniversaryReportTest, TheCodeForThePublicAccountIsCopied) {
    using enum EnumActivityEventType;
    EXPECT_TRUE(HasDot(kEventAttentionPublicAccounts));
    OpenEvent(kEventAttentionPublicAccounts);
    Look("public-account");
    EXPECT_FALSE(HasDot(kEventAttentionPublicAccounts));
    Press("Copy");
    EXPECT_EQ(Device::Clipboard(), "KEL" + Me().Uid);
    EXPECT_TRUE(Sees("Your code was copied."));

    PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_GP);
    EXPECT_FALSE(GetActivity<AttentionAccounts::ActivityAttentionPublicAccounts>()->CanShow()) << "of no use elsewhere";
}

}  // namespace
