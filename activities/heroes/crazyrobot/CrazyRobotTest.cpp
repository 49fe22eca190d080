/*
 * Plays the robots' features against the dev server. Most tests set up the player's data there,
 * log in again so that the client takes it over, and then press through the windows, checking what
 * is seen, the client's model and its effect values. The tests of weapon levels and of the
 * alliance open no window and read the bonuses on the server's side. Run and WaitUntil give
 * requests and animations time before the next check.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotChangeView.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/CrazyRobotHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "effects/GameEffectGeneralProvider.h"
#include "player/config/DataConfigModel.h"

namespace {

// ConstructionSpeed, First and Event read the client, not the server, so a check on them also
// proves that the change has arrived there.
class CrazyRobotTest : public PlayTest {
protected:
    CrazyRobotTest() { Downloads = true; }  // troops for the battle

    static CrazyRobot::CrazyRobotOperation& Event() { return *GetActivity<CrazyRobot::CrazyRobotOperation>(); }
    static float ConstructionSpeed() { return GameEffects().GetEffectValue(GameEffect{68}).FloatValue(); }
    static Ref<CrazyRobot::CrazyRobotModel> First() { return CrazyRobot::GetRobot("10100"); }
};

// Follows one robot from the task through activation, upgrade and first skill. The speed rises by
// 2 at level 1 and stands at 4 over the start at level 2.
TEST_F(CrazyRobotTest, ATaskLeadsToTheFirstRobotWhoseBonusesCountAtOnce) {
    Server->Activities = {57081};
    // Live servers know more skills than our tables.
    DevValue& skills = Player().Kingdom()["robots"].Get("id", "10100")["skills"];
    // Standing first, it moves the real skills to places 1 and 2, so the labels would be wrong if
    // places were counted after filtering. Its level 9 keeps it from becoming the next skill ahead
    // of them.
    const DevValue unknown{{"id", "99999"}, {"level", 9}, {"cost", DevValue::List()}};
    skills = DevValue::List({unknown, skills.At(0), skills.At(1)});
    Relogin();
    const float before = ConstructionSpeed();
    OpenEvent();
    Drag(Part(0.5f, 0.2f), {0, 400});
    Run(1);
    Look("robot-task");
    Press("Go", "robots");
    Run(1);
    EXPECT_TRUE(Sees("Mad Marshal"));
    Look("robot-locked");
    Press("Activate");
    Run(1);
    // Checked without a new login: the activation itself has to bring the bonus.
    EXPECT_EQ(ConstructionSpeed(), before + 2);
    Look("robot-active");
    CrazyRobot::ShowView();
    Run(1);
    EXPECT_TRUE(Sees("Mech Overlord"));  // now he chooses among all
    PressBack();
    Press("Upgrade", "Needed");
    // RobotsChanged waits for the upgrade's animation, so this takes longer than other steps.
    Run(4);
    EXPECT_TRUE(Sees("LV 2"));
    EXPECT_EQ(ConstructionSpeed(), before + 4);

    Press("Reform");
    Look("robot-skills");
    EXPECT_TRUE(Sees("Unlocks with its refit") && !Sees("Unlocks with the robot"))
        << "the unknown skill keeps its place";
    Tap("mBtnConfirm");
    Run(1);
    EXPECT_EQ(First()->Rs, std::vector<std::string>{"10101"});
    EXPECT_EQ(NodeNamed("mNodeIcon")->ChildCount(), 1u) << "not over the card that was locked";
    // The first tap learned the skill that level 2 allows. The next one needs level 3, so this tap
    // only brings the toast.
    Tap("mBtnConfirm");
    EXPECT_TRUE(Sees("needs level 3"));

    // After a new login all values come from the server, which shows that the upgrade was kept
    // there.
    Relogin();
    EXPECT_EQ(ConstructionSpeed(), before + 4);
    EXPECT_EQ(First()->L, 2);
}

// The robot starts two levels below its highest. The first weapon growth is refused, so the weapon
// is still at level 1 when the robot reaches level 5, and brings 2. Two more weapon levels then
// make it 3 times 2, so 6.
TEST_F(CrazyRobotTest, AWeaponCountsFromItsRobotsHighestLevelOn) {
    const auto bonus = [&] { return Player()["effect"]["1011"].Int(); };
    Player().Kept["robots"]["own"]["10100"] = {{"level", 3}};
    const int32_t before = bonus();
    GrowRobot(Player(), "10100", RobotGrowth::Weapon, 2);
    EXPECT_EQ(bonus(), before) << "a card can't raise it yet";
    GrowRobot(Player(), "10100", RobotGrowth::Level, 2);
    EXPECT_EQ(bonus(), before + 2);
    GrowRobot(Player(), "10100", RobotGrowth::Weapon, 2);
    EXPECT_EQ(bonus(), before + 6) << "2 for each of its three levels";
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["robot"].Int(), 4) << "tasks count robots and weapons";
}

TEST_F(CrazyRobotTest, RobotsStrengthenTheSoldiersOfTheirWholeAlliance) {
    JoinAlliance();
    DevPlayer& ally = Server->Player("200002");
    const auto bonusWith = [&](int32_t level) {
        ally.Kept["robots"]["own"]["10600"] = {{"level", level}};
        // The robot is the ally's but the bonus is read on the player, so it can come only through
        // the alliance.
        return PercentOn(Player(), AttributeType::ALLIANCE_ADD_ATK);
    };
    EXPECT_EQ(bonusWith(4), 4);
    EXPECT_EQ(bonusWith(30), 20) << "the most";
    // Only the membership ends here. The ally still has the robot at level 4, which gave 4 before.
    ally["user"]["allianceId"] = "";
    EXPECT_EQ(bonusWith(4), 0);
}

TEST_F(CrazyRobotTest, AnotherRobotGoesIntoTheNextBattle) {
    const auto with = [](int32_t level, const char* skill) {
        return DevValue{{"level", level}, {"weapon", 1}, {"skills", DevValue::List({skill})}};
    };
    // He owns two robots and the first is the one shown, so the grid has just one "Change Image"
    // button, that of 10300.
    Player().Kept["robots"].Merge(
        {{"shown", "10100"}, {"own", {{"10100", with(5, "10101")}, {"10300", with(2, "10103")}}}});
    Player().Kingdom()["robots"].Get("id", "10300")["weapon"]["effects"] = {{"68", 2}, {"1031", 3}};
    Relogin();
    CrazyRobot::ShowView();
    Run(1);
    Look("robots");
    Tap("mNodePic", "Mad Raider");
    Run(1);
    EXPECT_TRUE(Sees("Mad Raider") && SeesNode("mBtnRight") && SeesNode("mBtnLeft"));
    Look("robot-page");
    Press("Weapon");
    Run(0.5);
    Look("robot-weapon");
    const Ptr<Node> bonuses = NodeNamed("mNodeWeaponEffect1");
    // The first card is effect 1031, which has no sentence of its own and gets the general one
    // with a formatted value. The second is 68, whose sentence has its own sign and %.
    Tap(bonuses->Child(0));
    Run(0.5);
    EXPECT_TRUE(Sees("At present: +3%"));
    PressBack();
    Tap(bonuses->Child(1));
    Run(0.5);
    EXPECT_TRUE(Sees("Construction speed +2%"));
    Look("robot-weapon-effect");
    PressBack();
    // Left and right return to the same robot; the second right goes one further, so the info is
    // opened on another page.
    Tap("mBtnLeft");
    Run(1);
    EXPECT_TRUE(Sees("Mad Bulwark"));
    Tap("mBtnRight");
    Run(1);
    Tap("mBtnRight");
    Run(1);
    Tap("mBtnInfo");
    Run(0.5);
    Look("robot-alliance");
    PressBack();
    // The first step back closes the info, this one the page, which leaves the grid.
    PressBack();
    Press("Change Image");
    Run(1);
    EXPECT_EQ(Event().GetDisplayRobotId(), "10300");
    CloseWindows();

    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    battle.PreparationData->PveRoomIndex = 1;
    battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101, 1, EnumRTSGameType::RTS_CLIMBTOWER);
    // The lineup still starts with Mad Marshal although the city now shows Mad Raider: the two
    // choices are separate.
    WaitUntil([] { return bool(Sees("Mad Marshal")); });
    Run(0.5);
    Look("robot-lineup");
    Press("Mad Marshal");
    Run(0.5);
    Look("robot-change");
    Tap("crazyrobotchangecandidatetableview/Viewport/Content/crazyrobotchangecell");
    Look("robot-change-chosen");
    Press("Confirm");
    EXPECT_TRUE(Sees("Mad Raider"));
    EXPECT_EQ(battle.PreparationData->CrazyrobotID, "10300");
    Press("Attack");
    Arrive(SceneType::RTSBattle);
    Run(1);
    Look("robot-battle");
    // The robot has to count in the battle itself, not just appear in the lineup.
    EXPECT_GT(RTSBattleLayer::Find()->CrazyRobotSkillAddition->MoraleGrowUp, 0);
}

TEST_F(CrazyRobotTest, PartsThatAreMissingSayHowToGetThem) {
    // Below level 5, so that the condition of the fourth part isn't met and its window names it.
    Player()["user"]["level"] = 1;
    Relogin();
    CrazyRobot::ShowView();
    Run(1);
    EXPECT_TRUE(Sees("Get it now"));
    Tap(NodeNamed("mNodePart")->Child(3));
    Run(0.5);
    Look("robot-part");
    EXPECT_TRUE(Sees("Reach commander level 5"));
    PressBack();

    Press("Get it now");
    Run(1);
    Look("robot-pack");
    Press("$4.99");
    Run(0.5);
    Press("Use vouchers");
    Run(2);
    EXPECT_TRUE(Sees("Mad Marshal is yours now"));
    Look("robot-bought");
    PressBack();
    WaitUntil([] { return bool(Sees("You received")); });  // though its page has closed
    EXPECT_TRUE(First()->Ia);
    EXPECT_EQ(Event().GetDisplayRobotId(), "10100");
    // The bonuses that came with the purchase must equal those that a new login brings.
    const float speed = ConstructionSpeed();
    Relogin();
    EXPECT_EQ(ConstructionSpeed(), speed);

    // The name holds markup on purpose: it must be shown as it was typed.
    Player().Push("push.robot.active", {{"n", "Ada<i>"}, {"id", "10300"}});
    WaitUntil([] { return bool(Sees("Ada<i> has built the robot Mad Raider!")); });
}

TEST_F(CrazyRobotTest, ATabThatIsHiddenIsntOpenedFromOutsideEither) {
    // First() is dereferenced below, so the robots have to be there.
    WaitUntil([] { return bool(First()); });
    Tuning().Switch.ClientSwitches.PayPressureSwitch = true;
    for (const bool isHidden : {false, true}) {
        // The visible case comes along to prove that the call opens the tab at all; otherwise the
        // hidden one would pass for nothing.
        First()->MGlv = isHidden ? 99 : 1;
        CrazyRobot::ShowRobot("10100", CrazyRobot::SkillsTab);
        Run(1);
        EXPECT_EQ(SeesNode("mNodeRTS"), !isHidden);
        CloseWindows();
    }
}

}  // namespace
