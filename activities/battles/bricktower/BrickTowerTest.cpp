/*
 * Plays the first pass of the tower from two places, the city's map and the short campaign's room,
 * and checks what is sent to the server and what the panel shows afterwards. Downloads are
 * switched on, so the battle's ground has to be fetched before the first fight. Both tests share
 * the way from the pass's window into the battle.
 */
#include "activities/battles/bricktower/RTSActivityBrickTower.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/campaign/CampaignWalkTest.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "battle/modes/plug/RTSPlugSystem.h"

namespace {

class BrickTowerTest : public CampaignWalk {
protected:
    BrickTowerTest() { Downloads = true; }
    void BeforeLogin() override { Server->Activities = {57165}; }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
    // Expects the pass's window to be open. The first press on Challenge merely leads to the
    // download, and the second, once the progress window is gone, starts the fight.
    static void ChallengeFirstPass() {
        Press("Challenge");
        Press("Download");  // the ground on which it is fought
        WaitUntil([] { return !SeesNode("downloadprogressalert"); });
        Press("Challenge");
        Run(2);
        Tap("m_btnTroops");
        Fight();
    }
};

TEST_F(BrickTowerTest, AWinBringsStarsAndOpensTheNextPass) {
    AwaitDownloads();
    EnterMap();
    OpenPage();
    EXPECT_TRUE(Sees("You haven't won a pass yet."));
    Look("brick-tower");
    // A locked pass can be opened and looked at; only the challenge is refused. The two steps back
    // close the alert and then the pass's window.
    Press("Pass 2");
    Press("Challenge");
    EXPECT_TRUE(Sees("Win the pass before this one first."));
    PressBack();
    PressBack();

    Press("Pass 1");
    EXPECT_TRUE(Sees("With nothing but Vehicles: attack +20%"));
    Look("brick-tower-pass");
    ChallengeFirstPass();
    Look("brick-tower-won");
    EXPECT_GT(Sent("rts.send.fight.result.pata").GetInt("star"), 0);
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(3);
    // Shows all three states after one win: pass 1 has stars, pass 2 is open with 0, and pass 3 is
    // still Locked, which is -1.
    const auto& stars = GetActivity<BrickTower::RTSActivityBrickTower>()->PanelModel.Stars;
    EXPECT_GT(stars.Get("1"), 0);
    EXPECT_EQ(stars.Get("2"), 0);
    EXPECT_EQ(stars.Get("3"), BrickTower::BrickTowerPanelModel::Locked);
    Look("brick-tower-stars");
    Press("Ranking");
    Run(1);
    EXPECT_TRUE(Sees("Not done yet"));  // the ranking is of those who have won them all
    Look("brick-tower-ranking");

    // After a new login the panel is read from the server again, so his time must have been kept
    // there.
    Relogin();
    OpenPage();
    EXPECT_TRUE(Sees("Your time so far"));
}

// There a battle plays by itself, and his own follows it in the same scene.
TEST_F(BrickTowerTest, FromTheShortCampaignsRoomItIsTheSameFight) {
    AwaitDownloads();
    EnterMap();
    Systems().RTSPlug()->SwitchPlugScene();
    Arrive(SceneType::RTSBattle);
    Run(2);
    OpenPage();
    Press("Pass 1");
    ChallengeFirstPass();
    // The battle's result is read from the request itself, as the scene alone wouldn't tell
    // whether the pass's enemies were really there.
    const SFSObject result = Sent("rts.send.fight.result.pata");
    EXPECT_GT(result.GetInt("time"), 2) << "somebody has resisted";
    EXPECT_GT(result.GetInt("star"), 0);
}

}  // namespace
