/*
 * Plays the tutorial through taps and drags on the interface, then checks which lessons came and
 * what the server has stored. PlayTheBeginning looks again and again at what is asked of the
 * player: FollowTheLesson obeys a lesson, FollowTheTowerGuide the towers' guide, and Fight carries
 * him through the battles between. It can also break off at given requests and log in anew.
 * LostOrderTest starts single lessons at home instead, with failing answers prepared for their
 * orders, and counts how often each order is sent.
 */
#include <set>

#include "city/buildings/BuildingLogic.h"
#include "devserver/PlayTest.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "progression/tutorial/views/GuideView.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/test/Defender.h"
#include "ui/core/UIButton.h"
#include "ui/main/HudBuildingItems.h"
#include "ui/windows/RewardLists.h"

namespace {

// A new player who taps only where a hand is. Between the lessons his towers are strong, and win by themselves.
class NewPlayerTest : public PlayTest {
protected:
    NewPlayerTest() {
        PlayerKind = "new";
        BeginsAtHome = false;
    }
    void BeforeLogin() override {
        Server->Remember();
        TDSystem::SetGuardsTheCity(true);
    }

    static GuideSystem& Guide() { return *Systems().Guide(); }
    static Vector2 PointOf(Ptr<Node> node) { return Agent::GetUICamera()->WorldToScreen(node->Position()).XY(); }
    // A seat lies in the battle's world, so the tower mover's camera projects it, not the UI
    // camera that PointOf uses.
    static Vector2 SeatOnScreen(int32_t id) {
        const auto seat = TD::BattleManager::GetBattle()->GetPlacementManager()->GetPlacementArea(id);
        return TD::TowerMover::GetCamera()->WorldToScreen(seat->Position()).XY();
    }
    // Null both for a node that doesn't exist and for one that is hidden, itself or through a
    // parent.
    static Ptr<Node> Shown(const char* name) {
        Ptr<Node> node = Agent::windows()->FindDeep(name);
        return node && node->IsActiveInTree() ? node : nullptr;
    }

    // The hand passes a click on wherever it is, so what lies under it is checked: the control that the step names.
    static void ExpectControlUnder(Vector2 point, const Guide_View_Param_Line& row) {
        const auto controls = UIGuideContainer::GetUIButton(row.Guide_View_Param_Idientify_Index_Mask);
        for (const Ref<Graphic>& hit : Canvas::GraphicsAt(point)) {
            // The guide's own graphics are passed over, and the first hit outside them decides:
            // the loop returns after it, so the right control further down the list doesn't count.
            if (hit->GetNode()->IsUnder(Guide().GuideView->Root())) continue;
            const auto isIt = [&](const ButtonAndParents& each) { return hit->GetNode()->IsUnder(each.Root); };
            EXPECT_TRUE(std::ranges::any_of(controls, isIt)) << "under the hand lies " << hit->GetNode()->Path();
            return;
        }
        ADD_FAILURE() << "nothing lies under the hand";
    }

    static size_t ShownBubbles() {
        size_t count = 0;
        LayerFinderProperty<HomeLayer>::TryFindLayer()->EntityMgr().Foreach([&](BuildingLogic& each) {
            // A visible bubble adds 1 and a hidden one 0.
            if (Ptr<HudBuildingBubble> bubble = each.Huds.GetBubble()) count += bubble->IsVisible();
        });
        return count;
    }

    static void FollowTheLesson() {
        // Needs a running section. Each call does at most one thing for the current step, and the
        // callers' loops come back until the lesson has moved on.
        Ptr<const Guide_Step_Line> step =
            Guide().GuideExecutive.CurrentSection->GetStepLine(Guide().GetCurrentStepId());
        const std::string name = Format("lesson-{0}", step->Step_Id);
        SCOPED_TRACE(name);
        // A dialogue is answered by a tap on its text and has no hand to look for.
        if (TopAlert<PlotViewCCB>()) {
            Run(0.3);
            Look(name);
            return Tap("m_txtNode");
        }
        ASSERT_FALSE(Shown("SkipNode")) << WhatHeSees();
        Ptr<Node> hand = Guide().GuideView ? Guide().GuideView->Root()->Find("mGuideNode") : nullptr;
        // No hand is shown yet, so a later call tries again.
        if (!hand || hand->ChildCount() == 0) return;
        Run(0.6);
        Look(name, {"guidehand"});  // its tap area may reach beyond the screen
        const Vector2 point = PointOf(hand->Child(0));
        if (step->Guide_Step_Guide_Type_Mask == Guide_Type_Enum::View)
            ExpectControlUnder(point, *Guide_View_Param::GetLineGroupData_Param_Index(step->Param_Index)[0]);
        const bool isBuilding = step->Guide_Step_Guide_Type_Mask == Guide_Type_Enum::Entity;
        if (isBuilding) EXPECT_LE(ShownBubbles(), 1u) << "a neighbour's bubble may lie over what the hand points at";
        // For a building at (400, 300) the tap goes to (400, 420); for other steps it goes to the
        // hand's own point.
        TapAt(isBuilding ? point + Vector2{0, 120} : point);  // on its bubble
    }

    static void FollowTheTowerGuide() {
        Run(0.5);
        Look(Format("towers-{0}", TD::GuideManager::GetInstance().GetCurrentId()));
        // A dialogue comes first, then a tower to be moved, then an arrow to be tapped; one call
        // serves one of them.
        if (Shown("m_guide_dialog")) return TapAt(Part(0.5f, 0.5f));
        const Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle();
        // Without a battle this is NoId, and the drag is left out.
        if (const int32_t to = battle ? battle->GetTowerMover()->m_GuideEndAreaId : TD::NoId; to != TD::NoId) {
            int32_t from = battle->GetTowerMover()->m_GuideStartAreaId;
            // If the guide names no start, the first tower found off the fighting seats is taken.
            // Once `from` is set, by the guide or by this loop, later towers don't change it.
            for (const Ref<TD::Tower>& tower : TD::Tower::GetTowers())  // any that waits
                if (from == TD::NoId && !tower->GetArea()->IsFight()) from = tower->GetArea()->ID;
            // Drag takes a start and an offset: from (100, 200) to (300, 250) the offset is (200,
            // 50).
            return Drag(SeatOnScreen(from), SeatOnScreen(to) - SeatOnScreen(from));
        }
        if (Ptr<Node> hand = Shown("m_guide_arrow")) TapAt(PointOf(hand));
    }

    static void Fight() {
        // From stage 4 on, towers below level 20 are lifted to 20. In the first three stages they
        // fight as they are.
        for (const Ref<TD::Tower>& tower : TD::Tower::GetTowers())
            if (TD::SaveManager::GetBattleData().m_Stage > 3 && tower->GetLevel() < 20) tower->SetLevel(20);
        if (Sees("OK")) return Press("OK");
        if (TopAlert<UIGetRewardsAlert>()) return Press("Tap to continue");
        if (SeesNode("m_btnGetAward")) Tap("m_btnGetAward");
        Run(1);
    }

    // What a hand or a voice asks of him, if anything.
    static std::string Request() {
        // A lesson goes before the towers' guide if both run. The texts, such as "lesson 7030" or
        // "towers 0", are what leavesAt is compared with, so their form must match the tests'
        // lists.
        if (Guide().IsInGuideProcess()) return Format("lesson {0}", Guide().GetCurrentStepId());
        const TD::GuideManager& towers = TD::GuideManager::GetInstance();
        return towers.IsInGuide() ? Format("towers {0}", towers.GetCurrentId()) : "";
    }

    // From the first tower to the end of the last of these lessons. At some requests he closes the program, once.
    void PlayTheBeginning(const std::vector<Section_Index_Enum>& lessons, std::set<std::string> leavesAt = {}) {
        std::vector<Section_Index_Enum> taught;
        size_t reports = 0;
        Arrive(SceneType::TDBattle);
        // Goes on until as many lessons have begun as are expected and the last of them has ended
        // too.
        for (double lastNews = Clock::GameTime(); taught.size() < lessons.size() || Guide().IsInGuideProcess();
             Run(0.1)) {
            const size_t news = AllSent("stat.tt").size() + AllSent("td.through").size();
            // Exchange stores the new count and returns the old one: with 3 reports before and 4
            // now, 3 != 4 restarts the clock. After 90 seconds of game time without a new report
            // he counts as stuck.
            if (std::exchange(reports, news) != news) lastNews = Clock::GameTime();
            ASSERT_LT(Clock::GameTime() - lastNews, 90)
                << "stage " << TD::SaveManager::GetBattleData().m_Stage << ": " << WhatHeSees();
            // Erase returns 1 only for a listed request and removes it, so he leaves at each just
            // once. The empty request isn't listed and changes nothing.
            if (const std::string request = Request(); leavesAt.erase(request)) {
                SCOPED_TRACE("he has left at " + request);
                // Read before the new login, after which no section may be running.
                const bool isTaught = Guide().IsInGuideProcess();
                Server->Save();
                PlayAs(PlayerKind);
                Arrive(SceneType::TDBattle);
                // The lesson he left is the last in the list. Taken out, it has to appear again,
                // or the list stays too short and the loop runs into the 90 seconds. A lesson that
                // was already done stays in. As the branch below does the listing, a leave must
                // come after the first pass over its lesson.
                if (isTaught && IsTowerLessonBrokenOff()) taught.pop_back();  // it must come again
                lastNews = Clock::GameTime();
            } else if (Guide().IsInGuideProcess()) {
                if (!std::ranges::count(taught, Guide().GetCurrentGuideType()))
                    taught.push_back(Guide().GetCurrentGuideType());
                // A failed ASSERT leaves only the function it stands in; this passes the failure
                // on, so that the play ends here as well.
                ASSERT_NO_FATAL_FAILURE(FollowTheLesson());
            } else if (TD::GuideManager::GetInstance().IsInGuide()) {
                FollowTheTowerGuide();
            } else if (TD::BattleManager::GetBattle() && !IsHome()) {
                Fight();
            }
        }
        EXPECT_EQ(taught, lessons);
        // What is left over is a request that never came, so that a misspelt or outdated entry
        // fails the test.
        EXPECT_TRUE(leavesAt.empty());
        Arrive(SceneType::TDBattle);
        EXPECT_FALSE(Guide().GuideView);
    }
};

TEST_F(NewPlayerTest, TheHandLeadsHimThroughSevenLessonsInHisCity) {
    using enum Section_Index_Enum;
    Server->Answer("queue.ccd", {.errorCode = "server_building_busy"});  // so the towers send him home once more
    // The towers' table has the main building's lesson before stage 11 and again before stage 13.
    // It is expected once here, as a repeated lesson isn't listed a second time.
    PlayTheBeginning({Section_Td_Newer_Shop, Section_Td_Newer_Maincity, Section_Td_Newer_Assembly,
                      Section_Td_Newer_Tower_Jiqiang, Section_Td_Newer_Automation, Section_Td_Newer_Task,
                      Section_Td_Newer_Tower_Jiqiang_2});
    WaitUntil([this] { return Sent("stat.tt").GetUtfString("step") == "TD_Guide_End"; });

    // What he has done there is the server's: the main building is raised and the automation center built, the assembly
    // plant and the guns have their second star, and the twin gun is chosen.
    EXPECT_EQ(AllSent("td.lottery.random").size(), 1u);
    EXPECT_EQ(AllSent("task.reward.get").size(), 1u);
    EXPECT_EQ(Player()["building"].Get("itemId", "400000")["level"].Int(), 2);
    EXPECT_TRUE(Player()["building"].Find("itemId", "448000"));
    EXPECT_EQ(Player()["building_ability"].Get("b_id", 447000)["abilities"].At(0)["star"].Int(), 2);
    for (const DevValue& tower : Player()["building_ability"].Get("b_id", 443000)["abilities"]) {
        EXPECT_EQ(tower["star"].Int(), 2);
        // Checks both directions: ability 1002 must be active, and the others must not be.
        EXPECT_EQ(tower["active"].Bool(), tower["a_id"].Int() == 1002);
    }
}

TEST_F(NewPlayerTest, WhoeverClosesTheProgramIsLedOn) {
    using enum Section_Index_Enum;
    // The leaves form a set, so their order here plays no part. Each lesson is still expected
    // once, however often it was broken off.
    PlayTheBeginning({Section_Td_Newer_Shop, Section_Td_Newer_Maincity, Section_Td_Newer_Assembly},
                     {"towers 0", "towers 3", "towers 104", "towers 201", "towers 600", "towers 1800",  // on his way
                      "lesson 7030", "lesson 1030", "lesson 1050", "lesson 2030", "lesson 2080",        // at work
                      "towers 2800", "lesson 7070"});  // sent again; and when all is done
    // Exactly 2: the upgrade that was under way when he left must not have been ordered again for
    // a further level.
    EXPECT_EQ(Player()["building"].Get("itemId", "400000")["level"].Int(), 2);
    EXPECT_EQ(Player()["building_ability"].Get("b_id", 447000)["abilities"].At(0)["star"].Int(), 2);
}

// At home, without the buildings of two lessons.
class LostOrderTest : public NewPlayerTest {
protected:
    LostOrderTest() {
        PlayerKind = "settled";
        BeginsAtHome = true;
    }
    // Replaces the base's version without calling it, so Remember and SetGuardsTheCity are not
    // called for these tests.
    void BeforeLogin() override { TakeBuildings(); }
    void TakeBuildings() {
        // While these buildings are missing, the lessons that build them can count as needed, and
        // a failed order leads to a repetition.
        for (const char* kind : {"447000", "443000"}) Player()["building"].RemoveWhere("itemId", kind);
    }
    // Up to that step; 0: to the end.
    void Learn(Section_Index_Enum lesson, const std::vector<DevAnswer>& toOrders, int32_t lastStep) {
        CloseWindows();
        // One answer is queued for each order, in turn; when they are used up, the server answers
        // as usual.
        for (const DevAnswer& answer : toOrders) Server->Answer("build.create", answer);
        Guide().GuideExecutive.StartSpecificSection(lesson);
        const auto hasLearnt = [lastStep] {
            // With lastStep 0 this is true once no step is current, which is the case when the
            // section has ended or was stopped.
            if (Guide().GetCurrentStepId() == lastStep) return true;
            // He waits while SkipNode is shown, as FollowTheLesson fails if it finds it.
            if (Guide().IsInGuideProcess() && !Shown("SkipNode")) FollowTheLesson();
            return false;
        };
        WaitUntil(hasLearnt, 90);
    }
};

TEST_F(LostOrderTest, IsTaughtAgainUnlessTheServerHasBookedItOrRefusesItTwice) {
    using enum Section_Index_Enum;
    constexpr int32_t atThePlant = 2080, atTheGuns = 3080;  // its window is open
    const DevAnswer booked{.drop = "unknown"}, refused{.errorCode = "server_building_busy"};
    // Refused like the other, but he doesn't get to hear of it.
    DevAnswer lost = refused;
    lost.drop = "unknown";
    Learn(Section_Td_Newer_Assembly, {lost}, atThePlant);
    Learn(Section_Td_Newer_Tower_Jiqiang, {refused}, atTheGuns);
    // Two orders in each lesson: the first fails, the lesson is taught again, and the second
    // succeeds.
    EXPECT_EQ(AllSent("build.create").size(), 4u);

    TakeBuildings();
    Relogin();
    Learn(Section_Td_Newer_Assembly, {booked}, atThePlant);
    // The count runs on through the new login. Only one order is added: the building stands in his
    // city although the answer was lost, so the lesson goes on without a second.
    EXPECT_EQ(AllSent("build.create").size(), 5u);
    // Two refusals in a row stop the section, so no later step can be waited for and 0 is passed.
    Learn(Section_Td_Newer_Tower_Jiqiang, {refused, refused}, 0);
    EXPECT_EQ(AllSent("build.create").size(), 7u);
    TapBuilding(EnumBuildingType::MAIN);
    EXPECT_TRUE(Sees("Upgrade")) << "he is free";

    Server->Answer("td.lottery.random", refused);
    Learn(Section_Td_Newer_Shop, {}, 7060);
    // The refused draw and its repetition.
    EXPECT_EQ(AllSent("td.lottery.random").size(), 2u);
}

}  // namespace
