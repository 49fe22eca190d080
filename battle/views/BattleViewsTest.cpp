/*
 * Plays battles through their screens, by taps, drags and named buttons, and checks both the texts
 * shown and the state of the battle layer beneath them. Start asks for a battle in a given mode,
 * Fight goes on through the choice of heroes into the battle scene, and LandNext sends troops by
 * tapping landing fields. Opening a window or a scene takes time, so the tests wait for a text or
 * an arrival before they touch what depends on it. Where a number matters, a test first sets
 * morale or life itself, so that the expected result can be worked out.
 */
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgFile.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/BattleResultViews.h"
#include "battle/views/BattleUIParts.h"
#include "battle/views/RTSBattleUI.h"
#include "battle/views/RTSBattleView.h"
#include "battle/views/RTSTroopsView.h"
#include "battle/views/UnitViews.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/SkillClassType.h"
#include "devserver/PlayTest.h"
#include "foundation/basic/Agent.h"
#include "heroes/core/HeroListMgr.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"

namespace {

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

// Layer, Battle and Morale look up the battle anew at every call, so a test that changes scenes or
// logs in again works on the layer that is current at that moment. They don't check for null: a
// battle layer must exist before they are called.
class BattleViewsTest : public PlayTest {
protected:
    BattleViewsTest() { Downloads = true; }

    static Ref<RTSBattleLayer> Layer() { return RTSBattleLayer::Find(); }
    static BattleMapArrangement& Battle() { return *Layer()->BattleMapArrangement; }
    static RTSMorale& Morale() { return *Battle().Morale; }

    // Returns without waiting for the window or scene that follows, so the caller has to wait for
    // it. The room index goes into the preparation data before StartClimbAttack is called.
    static void Start(Mode mode, int32_t level = 101, Game game = Game::RTS_CLIMBTOWER) {
        Battle().PreparationData->PveRoomIndex = 1;
        Battle().StartClimbAttack(mode, level, 1, game);
    }

    // By finger, from the choice of heroes.
    static void Fight() {
        Start(Mode::Attack);
        WaitUntil([] { return bool(Sees("Choose your heroes")); });
        Press("Attack");
        Arrive(SceneType::RTSBattle);
        Run(1);
    }

    // Lands whichever troop is selected at the moment, for a tap on the ground acts on the current
    // selection. The index wraps round: with 3 fields, index 8 taps field 2. The tap falls 5 units
    // along x and z from the field's own position.
    static void LandNext(size_t field) {
        RefList<GroundInputEntity> fields;
        Layer()->GroundInputSubsets->Foreach([&](GroundInputEntity& each) { fields.push_back(&each); });
        // Without a field the modulo below would divide by zero. A failed ASSERT leaves just this
        // helper, and the test that called it runs on.
        ASSERT_FALSE(fields.empty());
        const Ref<GroundInputEntity>& place = fields[field % fields.size()];
        TapAt(OnScreen(Vector3(static_cast<float>(place->PosX) + 5, 0, static_cast<float>(place->PosZ) + 5)));
    }
};

TEST_F(BattleViewsTest, HeChoosesHeroesLandsThemAndWins) {
    Start(Mode::Attack);
    WaitUntil([] { return bool(Sees("Choose your heroes")); });
    Run(0.5);
    Look("troops-chosen");
    Press("Attack");
    Arrive(SceneType::RTSBattle);
    Run(1);
    Look("fight-begins");
    EXPECT_TRUE(Sees("Time left"));
    const std::string first = Battle().GroundInputEvent->SelectedTroopUuid();
    EXPECT_FALSE(first.empty());
    // One tap on a field must send exactly the troop that was selected before it, and then move
    // the selection on to another hero.
    LandNext(0);
    EXPECT_EQ(Battle().GroundInputEvent->AlreadySentTroopIds, std::vector{first});
    EXPECT_NE(Battle().GroundInputEvent->SelectedTroopUuid(), first);  // the next one is chosen
    // Field 0 has been used, so these taps begin at field 1. No hero is picked in between: the
    // selection that moves on after a landing supplies the next troop.
    for (size_t i = 1; i < 8; ++i) LandNext(i);
    Run(8);
    Look("fight-runs");
    // Nobody touches the controls after the landings, so the troops have to win on their own.
    // Hence the long limit.
    WaitUntil([] { return !Battle().Referee->InBattle(); }, 310);
    WaitUntil([] { return bool(Sees("Tap to continue")); });
    Run(1);
    Look("fight-won");
}

TEST_F(BattleViewsTest, SkillsCostMoraleAndGoGray) {
    Fight();
    LandNext(0);
    Run(3);
    Ptr<Node> move = NodeNamed("m_layerHero1");
    // Morale is set to a known amount just before the order, so that the cost can be read from
    // what is left.
    Morale().SetMorlaeSecNum(100);
    Tap(move);
    EXPECT_EQ(Battle().SelectedSkillId(), SkillContainer::RTS_MOVE_SKILL);
    EXPECT_TRUE(Battle().GroundInputEvent->SelectedTroopUuid().empty());  // one gives up the other
    TapAt(OnScreen({20, 0, 20}));
    Run(1);
    // The first move order costs 10, so 100 falls to 90, and the card then asks 15 for the second.
    EXPECT_EQ(Morale().MorlaeSecNum(), 90);
    EXPECT_EQ(TextOf("m_layerHero1"), "15");  // the next order costs more
    EXPECT_EQ(TextOf("Morale"), "90");
    // The cut lowers the price on the card from 15 to 5. No time is run before the check, so the
    // card has to follow the change at once.
    Morale().SetCutMorale(2);
    EXPECT_EQ(TextOf("m_layerHero1"), "5");
    // 4 is one less than the reduced price of 5, so the move order can no longer be paid.
    Morale().SetMorlaeSecNum(4);
    Run(1);
    Look("skills-too-dear");
}

TEST_F(BattleViewsTest, ASkillIsDraggedToWhereItStrikes) {
    Fight();
    LandNext(0);
    Run(3);
    Morale().SetMorlaeSecNum(100);
    // Controls are placed by the UI camera, whereas OnScreen is used for points of the
    // battlefield. A drag from a card to the ground needs both as screen positions.
    const auto place = [](Ptr<Node> node) { return Agent::GetUICamera()->WorldToScreen(node->Position()).XY(); };
    // A defender with a weapon is sought, so that the target is a fighting unit and not just some
    // building.
    const Ref<RTSActiveEntity> tower = Layer()->ActiveSubsets->TryGetEntity([](RTSActiveEntity& unit) {
        return unit.SelfData().IsOnSide(EnumUnitForce::Defender) && unit.SelfData().UnitWeapon;
    });
    ASSERT_TRUE(tower);
    const float life = tower->SelfData().UnitHp.Value();
    const Vector2 from = place(NodeNamed("m_layerHero4")->FindDeep("ItemEventButton"));
    const Vector3 foot = tower->SelfData().Position.Value();  // the shells fall round a place on the ground
    // Drag takes a start and a way to go, not an end point. From (100, 50) to (300, 250) the way
    // is (200, 200).
    Drag(from, OnScreen(foot) - from);
    Run(0.4);
    Look("skill-dragged");
    Run(3);
    // Checked as less than before, not as an exact amount, since morale can grow again while the
    // test runs on.
    EXPECT_LT(Morale().MorlaeSecNum(), 100);
    EXPECT_LT(tower->SelfData().UnitHp.Value(), life);

    RefList<RTSVirtualHeroEntity> heroes;  // each skill is that of a hero who fights
    Layer()->VirtualHeroSubsets->Foreach([&](RTSVirtualHeroEntity& hero) { heroes.push_back(&hero); });
    // Heroes with a living unit are passed over. The others are selected by their uid and then
    // landed, with the loop's index as the field, which spreads them over the fields.
    for (size_t i = 0; i < heroes.size(); ++i) {
        if (heroes[i]->FindAliveHeroOrSoldier()) continue;  // he has landed
        Battle().GroundInputEvent->SetSelectedTroopUuid(heroes[i]->ClusterConfig->CfgHeroUid);
        LandNext(i);
    }
    Run(3);
    // Refilled, because the skill dragged before has used some of it up.
    Morale().SetMorlaeSecNum(100);
    Tap("m_layerHero2");
    EXPECT_EQ(Battle().SelectedSkillId(), 10003);
    TapAt(OnScreen({20, 0, 20}));
    Run(1);
    Look("shield");
    EXPECT_LT(Morale().MorlaeSecNum(), 100);
    EXPECT_TRUE(SeesNode("rtsskillclock"));

    Tap("m_layerHero5");  // this one its hero fires himself
    EXPECT_EQ(Battle().SelectedSkillId(), 10040);
    TapAt(OnScreen(foot));
    Run(1);
    // Casting 10040 changes the hero's own unit: it must now carry the weapon named after the
    // skill. So the check looks through the heroes for the one with this skill.
    EXPECT_TRUE(std::ranges::any_of(heroes, [](const Ref<RTSVirtualHeroEntity>& hero) {
        return hero->SkillId == 10040 && hero->Hero->GetUnitData().UnitWeapon->id == "10040_skill_weapon";
    }));
    Look("running-fire-in-battle");
    RTSBattleView::Find()->CreateSkillDesc(NodeNamed("top1")->Position(), Lang::GetString("skilldesc_RTS_Flag"), 0);
    Look("skill-description");
}

// What some kinds of battle show besides.
TEST_F(BattleViewsTest, BossesHaveTheirBarAndSomeBattlesStars) {
    // Both bosses get 7500 of 10000 life below. The personal boss shows it as a number, \"7,500\",
    // and the world boss as a share, 7500 / 10000 = \"75.00%\".
    constexpr struct {
        Game game;
        const char *picture, *says;
    } cases[] = {{Game::RTS_ACTIVITY_PERSONAL_BOSS, "personal-boss", "7,500"},
                 {Game::RTS_WORLD_BOSS_ATTACK, "world-boss", "75.00%"},
                 {Game::RTS_Enemy_Battle, "enemy-battle", "Stars"}};
    for (const auto& [game, picture, says] : cases) {
        Start(Mode::Attack);
        WaitUntil([] { return bool(Sees("Choose your heroes")); });
        // The battle is opened as a common attack, and its preparation is rewritten before
        // PrepareMap. The battle's controls read GameType when they are set up, and choose the
        // boss bar or the stars by it.
        BattleMapPreparationData& data = *Battle().PreparationData;
        data.GameType = game;
        data.PveRoomIndex = BattleMapArrangement::FIRSTTRY_ID;  // nothing has to be downloaded
        data.UseMapDataBackGroundName = true;
        data.BackgroundName = EnumRtsBackgroundName::ShaFa;
        // Takes the place of the player's choice in the window, which would likewise set the
        // attackers and then prepare the map.
        Layer()->BattleMapArrangement->SetAttackers(OwnHeroes().GetStrongestHeroes(3));
        Battle().PrepareMap();
        Arrive(SceneType::RTSBattle);
        data.BossLifeMaxValue.SetValue(10000);
        data.BossLifeCurValue.SetValue(7500);
        Run(1.5);
        Look(picture);
        EXPECT_TRUE(Sees(says)) << picture;
        // Back to the home scene, so that the next case starts outside a battle.
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
    }
}

TEST_F(BattleViewsTest, HeScoutsATowerAndAttacksFromThere) {
    Start(Mode::Scout);
    Arrive(SceneType::RTSBattle);
    Run(1);
    EXPECT_TRUE(Sees("Scout"));
    Ref<RTSActiveEntity> tower = Layer()->ActiveSubsets->TryGetEntity([](RTSActiveEntity& unit) {
        return unit.SelfData().IsOnSide(EnumUnitForce::Defender) && unit.SelfData().UnitWeapon;
    });
    ASSERT_TRUE(tower);
    const Ref<Node> head = tower->Render()->GetBodyNode(EnumRTSRenderNodeBody::Head);
    const Vector3 before = head->Forward();
    Run(3);
    EXPECT_NE(head->Forward(), before) << "it looks round";
    TapAt(OnScreen(tower->GetColliderPosition()));
    Look("tower-scouted");
    EXPECT_TRUE(Sees("Health"));
    // A tap on a place away from the tower must close its panel again.
    TapAt(OnScreen({44, 0, 44}));
    EXPECT_FALSE(Sees("Health"));
    Press("Attack");
    EXPECT_TRUE(Sees("Choose your heroes"));
    // Back closes just the choice of heroes. He is still scouting, and the next Return leaves
    // without a question.
    PressBack();
    EXPECT_TRUE(Sees("Scout"));
    Press("Return");  // he has begun no fight that he could lose
    Arrive(SceneType::RTSZone);
}

TEST_F(BattleViewsTest, WhoGivesUpIsAskedAndLoses) {
    Fight();
    LandNext(0);
    // The back key and the Return button must lead to the same question. The key is tried first
    // and cancelled, and the button is then confirmed.
    PressBack();
    Look("give-up");
    Press("Cancel");
    EXPECT_TRUE(Battle().Referee->InBattle());
    Press("Return");
    Press("OK");
    WaitUntil([] { return bool(Sees("Defeat")); });
    Run(1);
    Look("fight-lost");
    // Giving up must be reported once, not again when the defeat window opens, and as a fight that
    // was not won.
    EXPECT_EQ(AllSent("rts.send.fight.result.pata").size(), 1u);
    EXPECT_FALSE(Sent("rts.send.fight.result.pata").GetBool("win"));
    Press("Go", "Upgrade heroes");
    Arrive(SceneType::Home);
    Run(1);
    Look("heroes-after-defeat");
    EXPECT_FALSE(Sees("Towers"));  // a button of the main screen, which the heroes cover
    EXPECT_FALSE(Sees("Defeat"));
}

TEST_F(BattleViewsTest, HisLineUpIsKept) {
    const auto chosen = [] {
        std::vector<std::string> uuids;
        for (const Ref<RTSUnitClusterConfig>& group : Layer()->UnitConfigs->AttackerConfigs)
            uuids.push_back(group->CfgHeroUid);
        return uuids;
    };
    Fight();
    const std::vector<std::string> before = chosen();
    // Two empty line-ups would match each other, and the test would prove nothing.
    ASSERT_FALSE(before.empty());
    // After a new login the line-up has to come from what was kept. Its order may differ, so the
    // uids are compared as a set.
    Relogin();
    Fight();
    EXPECT_THAT(chosen(), testing::UnorderedElementsAreArray(before));
}

TEST_F(BattleViewsTest, HeTakesAllHeroesOutAndPutsOneIn) {
    Start(Mode::Attack);
    WaitUntil([] { return bool(Sees("Choose your heroes")); });
    Run(0.5);
    // The heroes are told apart by the level written on their cards. Each is pressed and then
    // taken out with the confirm button, until nobody is left.
    for (const char* level : {"24", "21", "20", "12", "8"}) {
        Press(level);
        Run(0.5);
        Tap("m_btnConfirm");
        Run(0.5);
    }
    Press("Attack");
    EXPECT_TRUE(Sees("Choose a hero to lead the troops."));
    Press("OK");
    Look("troops-none");
    // Now an empty place is tapped, and the same confirm button puts the chosen hero in.
    Tap(NodeNamed("m_layerList")->FindDeep("m_nodeHero"));
    Run(0.5);
    Press("21");
    Look("troops-change");
    Tap("m_btnConfirm");
    Run(0.5);
    Press("Attack");
    Arrive(SceneType::RTSBattle);
    ASSERT_EQ(Layer()->UnitConfigs->AttackerConfigs.size(), 1u);
    EXPECT_EQ(Layer()->UnitConfigs->AttackerConfigs[0]->CfgHeroLevel, 21);
}

// Growth is cut to whole points, and ends at 150 in one battle.
TEST_F(BattleViewsTest, MoraleGrowsWithPassiveSkills) {
    Fight();
    // 60.9 counts as 60, and the robot adds nothing. From 0 the steps are 60 and 120; then 180 is
    // cut to 150, where it stays. If the fraction were kept, the second step would give 121.
    Layer()->PassiveSkillAddition->MoraleGrowUp.Set(SkillAddType::Type_RTS_Morale_GrowUp, 60.9f);
    Layer()->CrazyRobotSkillAddition->MoraleGrowUp = 0;
    Morale().SetMorlaeSecNum(0);
    for (const float sum : {60, 120, 150, 150}) {
        Run(10);
        EXPECT_EQ(Morale().MorlaeSecNum(), sum);
    }
}

TEST_F(BattleViewsTest, LifeBarsNumbersAndClocks) {
    Fight();
    Ref<RTSActiveEntity> tower = Layer()->ActiveSubsets->TryGetEntity(
        [](RTSActiveEntity& unit) { return unit.SelfData().IsOnSide(EnumUnitForce::Defender); });
    ASSERT_TRUE(tower);
    tower->OnLifeChange(-50, EnumEffectType::Skill);
    Ptr<Node> foot = tower->Render()->Target();
    // A second clock on the same node with the same name replaces the first, while the two at
    // different places both stay. That makes 1 + 2 = 3.
    RTSBattleView::CreateSkillClock(foot, 2, "follow");
    RTSBattleView::CreateSkillClock(foot, 2, "follow");  // the same one, from the beginning
    RTSBattleView::CreateSkillClock({20, 0, 20}, 2, false, "place");
    RTSBattleView::CreateSkillClock({30, 0, 20}, 2, false, "place");
    Run(0.3);
    const auto clocks = [] { return NodeNamed("SkillClockParent")->ChildCount(); };
    EXPECT_EQ(clocks(), 3u);
    EXPECT_TRUE(Sees("50"));
    Look("bars-and-clocks");
    // With the 0.3 before, 2.8 have passed, more than the clocks' 2, so the damage number and the
    // clocks must be gone.
    Run(2.5);
    EXPECT_FALSE(Sees("50"));
    EXPECT_EQ(Layer()->SceneContext.Layer<UIViewLayer>()->BattleView()->Root()->Find("SkillClockParent")->ChildCount(),
              0u);
}

TEST_F(BattleViewsTest, Gallery) {
    // Goes round four kinds of reward with rising amounts: for 7 the kinds are 0, 1, 2, 3, 0, 1, 2
    // and the amounts 1000 to 7000.
    const auto rewards = [](int32_t count) {
        std::vector<BattleResultRewardModel> models;
        for (int32_t i = 0; i < count; ++i)
            models.push_back({RewardItemFactory::CreateRewardItem(i % 4, 1000 * (i + 1))});
        return models;
    };
    Gallery({
        {"won-much", [&] { RTSBattleResultVictoryView::Open(rewards(7), nullptr, true), Run(1); }, "Victory"},
        {"won-again", [] { RTSBattleResultVictoryView::Open({}, nullptr, true); }, "no rewards"},
        {"lost", [] { RTSBattleResultLoseView::Open(101); }, "Ask allies"},
        {"lost-lesson", [] { RTSBattleResultLoseView::Open(RTSBattleResultLoseView::RTS_GUIDE_MOVE_ID); },
         "Play again"},
    });
}

}  // namespace
