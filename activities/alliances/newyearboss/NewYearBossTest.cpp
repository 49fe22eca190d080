/*
 * Plays one giant through with the alliance: the key, the call to the allies, the fight, the
 * reports and the ranking. It is a single long test, since each step needs what the one before has
 * left, such as the spent key or the won fight. The fixture adds short helpers that wait for the
 * server's replies.
 */
#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/campaign/CampaignWalkTest.h"

namespace {

class NewYearBossTest : public CampaignWalk {
protected:
    static constexpr int32_t key = 213650;

    // Set in the constructor, so it holds before the test's body waits for the downloads.
    NewYearBossTest() { Downloads = true; }
    void BeforeLogin() override { Server->Activities = {57117}; }
    static NewYearRts::NewYearRTSActivity& Event() { return *GetActivity<NewYearRts::NewYearRTSActivity>(); }
    static int32_t Keys() { return Owned(key); }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
    void BeMember() {
        JoinAlliance();
        Run(1);
    }
};

TEST_F(NewYearBossTest, AnAllianceOpensAGiantAndFightsHimTogether) {
    AwaitDownloads();
    OpenPage();
    Tap("BtnLeft", "First Giant");
    EXPECT_TRUE(Sees("Join an alliance first."));
    // He already owns a key, but without an alliance there is nothing he can do with it.
    EXPECT_FALSE(Event().BoolNotify().Value());
    CloseWindows();
    BeMember();
    EXPECT_TRUE(Event().BoolNotify().Value()) << "now he can use his key";
    OpenPage();
    Look("giants");
    Tap("BtnLeft", "First Giant");
    Run(1);
    // Opening the giant has used up his only key, which the end of the test relies on.
    EXPECT_EQ(Keys(), 0);
    EXPECT_TRUE(Sees("3 left"));
    Look("giants-open");
    Tap("NodeBtns/Button", "First Giant");
    EXPECT_TRUE(Sees("Your call has been sent."));
    EXPECT_EQ(Sent("al.msg").GetUtfString("dialog"), "new_year_rts_invite");

    Tap("BtnLeft", "First Giant");
    Press("Download");  // the ground on which it is fought
    WaitUntil([] { return !SeesNode("downloadprogressalert"); });
    Player().Raise("giant.ally", {{"by", "200002"}});  // who destroys the base station
    Run(1);                                            // his page asks for the news
    // Noted before the fight, to show later that the event's fight doesn't count as one of the
    // campaign.
    const int64_t ofCampaign = Player().Kept["quests"]["deeds"]["campaign"].Long();
    Tap("BtnLeft", "First Giant");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    // Time is left, so the fight was won and did not just run out.
    EXPECT_GT(RTSBattleLayer::Find()->BattleMapArrangement->Referee->BattleRemainingTime.Value(), 0)
        << "it ends with the last building";
    // The result must name the giant that was stored when the attack began.
    EXPECT_EQ(Sent("rts.send.fight.result.pata").GetUtfString("uuid"), Event().Info.AttackUuid);
    Look("giants-fought");
    Tap("mLabelContinue");
    Arrive(SceneType::Home);
    Run(4);
    EXPECT_TRUE(Sees("0 left") && Sees("100.00%"));
    Look("giants-beaten");
    EXPECT_EQ(Event().Info.ListDatas.at(0)->Hp, 1);
    EXPECT_TRUE(Player().Kept["mails"].Find("title", "new_year_boss_mail"));  // as all allies
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["campaign"].Long(), ofCampaign) << "he fights for the event";
    Tap("mBossRecord", "First Giant");
    Run(1);
    EXPECT_TRUE(Sees("has opened the fight against the First Giant"));
    Look("giants-reports");
    // A push of another event, with a list of its own, must not replace the reports on the page.
    Player().Push("push.train.gift", {{"list", DevValue::List({{{"name", "Ann"}}})}});  // the robot boss's
    Run(1);
    EXPECT_TRUE(Sees("has opened the fight against the First Giant"));
    PressBack();
    Press("Ranking");
    Run(1);
    Look("giants-ranking");

    Press("The giants");
    // No key is left, so he is led to the goods that bring one.
    Tap("BtnLeft", "Second Giant");
    Press("OK");
    Run(1);
    Look("giants-keys");
    EXPECT_TRUE(Sees("Keys for Giants"));
}

}  // namespace
