/*
 * Plays in the home city and checks what appears over and around buildings: bubbles, bars, menus,
 * notices, and the jumps that lead to a building. A typical test brings a building into view,
 * changes the game by taps, requests or skipped time, waits for the display to follow, and then
 * looks for nodes, texts or places on the screen. Waiting matters because detectors decide only
 * once a second, so a change in a model isn't visible at once.
 */
#include "app/KelSystemManager.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/hud/BuildingMenuEntry.h"
#include "city/buildings/hud/DetectorRows.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "city/items/ItemSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "devserver/PlayTest.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/core/SceneContext.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"
#include "ui/main/HudBuildingItems.h"
#include "ui/tools/Sight.h"

namespace {

// The helpers build on one another: UpgradeFarm looks at the farm first, and FarmBubble names the
// bubble of the building that Farm finds.
class BuildingHudTest : public PlayTest {
protected:
    // Looked up at each call, so no reference is kept across a new login. The result is used
    // unchecked, so a building must stand at position 50.
    static BuildingLogic& Farm() { return *Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50); }
    static std::string FarmBubble(BuildingBubbleType type) {
        // Has to match the name that the bubble makes from the type, position and root that
        // BSDetector::Show hands to it; the 50 is the position used in Farm.
        return Format("{0}_50_{1}", static_cast<int32_t>(Farm().BuildingType), static_cast<int32_t>(type));
    }
    static void LookAtFarm() {
        // The focus lasts until this variable is destroyed, so the half second below is still
        // played under it.
        const Disposable focus = Farm().DoCameraFocus(CameraFocusType::Middle, false, false);
        Run(0.5);
    }
    static void UpgradeFarm() {
        LookAtFarm();
        Systems().Building()->BuildController().TryUpgrade(Farm().BModel()->UUID, BuildCommandType::NORMAL, 0);
        // Callers can rely on a running upgrade and an open menu; those that need the menu closed
        // do it themselves.
        WaitUntil([] { return SeesNode("GoldSpeedUp"); }, 5);  // its menu opens by itself
    }
};

TEST_F(BuildingHudTest, ABubbleCollectsAndStaysAwayForAWhile) {
    LookAtFarm();
    // An hour of output, so that there is something to collect.
    Skip(3600);
    WaitUntil([] { return SeesNode(FarmBubble(BuildingBubbleType::CollectRes) + "/Node/Anm/BubbleButton"); }, 25);
    Look("hud-bubbles");
    Tap(FarmBubble(BuildingBubbleType::CollectRes) + "/Node/Anm/BubbleButton");
    // Counting the requests also catches a tap that sends two.
    EXPECT_EQ(AllSent("build.collect.all").size(), 1u);
    // Long enough for several decisions of the detector. A bubble that was merely removed by the
    // tap, without the click being remembered, would be back by then.
    Run(3);
    EXPECT_FALSE(Farm().Huds.GetBubble());
}

TEST_F(BuildingHudTest, TheCameraReachesEachBuilding) {
    const Ref<HomeLayer> home = Scenes().Layer<HomeLayer>();
    for (const auto& [key, model] : City().AllBuildingModel) {
        const Ref<BuildingLogic> building = Systems().Building()->LogicCtrl().GetBuildingLogicByModel(*model);
        home->FocusBuilding(*building, false);
        Run(0.2);
        // Only the horizontal place counts. On a screen 720 wide the middle is 360, so 355 to 365
        // passes.
        EXPECT_NEAR(OnScreen(building->BuildingRenderer()->Center->Position()).x, Part(0.5f, 0).x, 5)
            << EnumText(model->Type);
    }
}

TEST_F(BuildingHudTest, SpecialBuildingsLeadToTheirScreens) {
    TapBuilding(EnumBuildingType::HeroPlace);
    Look("special-heroes");
    EXPECT_TRUE(SeesNode("BigBookMenuEntry"));
    Tap("OfficialCommand");
    EXPECT_TRUE(Sees("Offices"));
    // An open window would lie over the next building to be tapped.
    CloseWindows();
    TapBuilding(EnumBuildingType::HelpAndSupport);
    Look("special-help");
    Tap("Faq");
    Look("special-faq");
    CloseWindows();
    TapBuilding(EnumBuildingType::ResBoard);
    Look("special-board");
}

TEST_F(BuildingHudTest, AnUpgradeHasABarAndIsFinishedForGold) {
    // Level and gold are copied before the upgrade, as the comparisons below need the old numbers.
    const int32_t level = Farm().BModel()->Level;
    const int64_t gold = Player().Gold();
    UpgradeFarm();
    Run(0.5);
    Look("hud-upgrading");
    EXPECT_TRUE(SeesNode("TimeLabel"));
    EXPECT_FALSE(SeesNode("UpgradeMenuEntry"));
    Tap("GoldSpeedUp/Button");
    Press("Speed up");
    WaitUntil([&] { return Farm().BModel()->Level == level + 1; }, 5);
    EXPECT_LT(Player().Gold(), gold);
    // Gives the detector of the bar time for its next decision.
    Run(2);
    EXPECT_FALSE(SeesNode("TimeLabel"));
}

TEST_F(BuildingHudTest, ATapOnABuildingWithAGoldenBubbleFinishesIt) {
    const int32_t level = Farm().BModel()->Level;
    const int64_t gold = Player().Gold();
    UpgradeFarm();
    // Closes the menu that UpgradeFarm leaves open; otherwise the check that the tap opens none
    // would mean nothing.
    Systems().Building()->InputMgr().OnUnSelect();
    // Leaves 30 seconds: with 300 to go, 270 are skipped. The two waits below last 5 each, so the
    // upgrade can't run out by itself and the new level must come from the tap.
    Skip(static_cast<double>(QueueOnBuilding(Farm())->LeftTimeSeconds.Value() - 30));
    WaitUntil([] { return Farm().Huds.GetBubble() != nullptr; }, 5);
    Look("hud-free");
    Farm().OnClick();
    EXPECT_FALSE(Farm().Huds.GetMenu());
    WaitUntil([&] { return Farm().BModel()->Level == level + 1; }, 5);
    // Equal, not just close: finishing in this way must cost nothing, unlike the speed-up in the
    // test before.
    EXPECT_EQ(Player().Gold(), gold);
}

TEST_F(BuildingHudTest, ABuildingLowOnTheScreenRisesAboveItsMenuAndNoBubblesLieAmongTheButtons) {
    LookAtFarm();
    Skip(3600);
    WaitUntil([] { return Farm().Huds.GetBubble() != nullptr; }, 25);
    Farm().Huds.RemoveHud(HomeBuildingHudType::Head_Clickable_Bubble);  // which may take the press
    Drag(Part(0.5f, 0.6f), {0, -350});
    Farm().OnClick();
    Run(1.5);
    Look("hud-low");
    const Sight sight;
    const Rect upgrade = sight.Named("UpgradeMenuEntry/Button")[0]->whole;
    // Heights grow upwards on the screen, so the building's centre must lie beyond the button's
    // upper edge.
    EXPECT_GT(OnScreen(Farm().BuildingRenderer()->Center->Position()).y, upgrade.YMax());
    // The farm's own bubble was removed above, so this is mainly about those of its neighbours,
    // which can reach into the menu.
    for (const Sight::Thing* bubble : sight.Named("BubbleButton"))
        for (const Sight::Thing* button : sight.Named("Button")) EXPECT_FALSE(bubble->shown.Overlaps(button->shown));
}

TEST_F(BuildingHudTest, NeighboursLevelsBelowAMenusButtonsMakeWay) {
    const auto hiddenLevels = [] {
        int count = 0;
        Systems().Building()->LogicCtrl().Home()->EntityMgr().Foreach([&](BuildingLogic& each) {
            // A level that makes way is scaled to nothing but stays in place, so it is found by
            // its scale. Buildings without a level board aren't counted.
            if (each.LevelBoard() && each.LevelBoard()->LocalScale().x == 0) ++count;
        });
        return count;
    };
    TapBuilding(EnumBuildingType::BARRACK1);
    WaitUntil([&] { return hiddenLevels() > 0; }, 5);
    Look("hud-levels");
    // Only levels near the menu may vanish; six or more would mean that too much of the city is
    // affected.
    EXPECT_LT(hiddenLevels(), 6);
    PressBack();
    Run(0.3);
    EXPECT_EQ(hiddenLevels(), 0);
}

// Three presses of the key are told apart: the first closes the menu, the second folds the list of
// work, and only the third, with nothing left to close, asks about leaving.
TEST_F(BuildingHudTest, TheBackKeyClosesAMenuBeforeItAsksWhetherHeLeaves) {
    TapBuilding(EnumBuildingType::FOOD);
    EXPECT_TRUE(Farm().Huds.GetMenu());
    PressBack();
    EXPECT_FALSE(Farm().Huds.GetMenu() || Sees("leave the game"));
    Tap("ProgressBarQueues");
    Run(0.6);
    EXPECT_TRUE(Sees("Idle"));
    PressBack();
    Run(0.6);
    EXPECT_FALSE(Sees("Idle") || Sees("leave the game")) << "the list of work folds";
    PressBack();
    EXPECT_TRUE(Sees("leave the game"));
}

TEST_F(BuildingHudTest, ABarBehindTheMenuOfAnotherBuildingMakesWay) {
    constexpr int32_t carpentry = 731000;
    // The request names a science, so the collection has to be filled first.
    WaitUntil([] { return !Systems().Science()->ScienceCollectionData.Sciences().empty(); });
    Systems().Science()->DataParser().RequestScienceResearchCmd(carpentry, 0);
    const auto alphaOfBar = [] {
        const Ptr<BuildingLogic> lab =
            Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::SCIENCE);
        const Ptr<UIItem> bar = lab->Huds.GetHud(HomeBuildingHudType::Body_ProgressBar);
        const Ptr<AlphaGroup> group = bar ? bar->Root()->Get<AlphaGroup>() : nullptr;
        // Returns -1 when the bar or its group is missing, so a missing bar passes neither the
        // check for 0 nor the one for 1.
        return group ? group->Alpha() : -1;
    };
    TapBuilding(EnumBuildingType::BARRACK1);
    WaitUntil([&] { return alphaOfBar() == 0; }, 5);
    Look("hud-over-bar");
    PressBack();
    Run(0.3);
    Look("hud-research");
    EXPECT_EQ(alphaOfBar(), 1);
}

TEST_F(BuildingHudTest, ABubbleStaysClearOfAMenuThatTheLowerBarsPushUp) {
    JoinAlliance();
    Relogin();
    UpgradeFarm();
    // Closes the menu first, so that the tap after the drag opens it at the farm's new place.
    PressBack();
    // Moves the city down by a quarter of the screen, to where the lower bars leave less room for
    // the menu.
    Drag(Part(0.5f, 0.5f), Part(0, -0.25f));
    Farm().OnClick();
    WaitUntil([] { return bool(Farm().Huds.GetBubble()); }, 5);
    Run(1);
    Look("hud-help");
    const Sight sight;
    const auto buttons = sight.Named("GoldSpeedUp/Button");
    // Ends the test here if the button is missing, since the loop below reads the first element.
    ASSERT_EQ(buttons.size(), 1u);
    for (const Sight::Thing* bubble : sight.Named("BubbleButton"))
        if (bubble->node->IsUnder(Farm().Huds.GetBubble()->Root()))
            EXPECT_FALSE(bubble->whole.Overlaps(buttons[0]->whole));
}

TEST_F(BuildingHudTest, ABuildingThatFinishesUnderItsMenuTakesTheNextTap) {
    UpgradeFarm();
    // Skips the whole remaining time while the menu is still open, which is the case in question.
    Skip(static_cast<double>(QueueOnBuilding(Farm())->LeftTimeSeconds.Value()));
    // Both must hold before the next tap: the building is back in its normal state, and its model
    // no longer names a queue.
    WaitUntil(
        [] { return Farm().StateMgr.CurState() == EnumBuildingStates::Normal && Farm().BModel()->QueueUUid.empty(); },
        5);
    Run(3);
    TapBuilding(EnumBuildingType::FOOD);
    Look("hud-boost");
    Tap("ResOutputBoost/Button");
    WaitUntil([] { return Sees("Food Boost"); });  // after the quest that it completes
    TapBuilding(EnumBuildingType::FOOD);
    EXPECT_TRUE(SeesNode("ResBoostRemain"));
    Look("hud-boosted");
}

TEST_F(BuildingHudTest, ALockFallsWhenTheMainBuildingRises) {
    // The lock asks for level 17 and the main building is set to 16, so a single upgrade is enough
    // to lift it.
    Player()["init_build"]["415000"] = "0;17";
    Player()["building"].Get("pos", 1)["level"] = 16;
    // The lines above change the player's stored data; the new login loads the city from them.
    Relogin();
    TapBuilding(EnumBuildingType::FOOD);
    EXPECT_TRUE(Farm().Huds.HasHud(HomeBuildingHudType::Body_Unlock));
    EXPECT_FALSE(Farm().Huds.GetMenu());
    Look("hud-locked");
    Systems().Building()->BuildController().TryUpgrade("b1", BuildCommandType::GOLD_INSTANT, 1000);
    Press("Upgrade now");
    EXPECT_FALSE(Farm().Huds.HasHud(HomeBuildingHudType::Body_Unlock));
}

TEST_F(BuildingHudTest, AClickHidesABubbleOfTheCampaignForTheRestOfTheDay) {
    RTSBubbleChecker::SaveClickBubbleFlag(RtsBuildingBubbleType::GVE);
    // Saving has dropped the day held in memory, so this reads back what was written to the
    // device.
    EXPECT_TRUE(RTSBubbleChecker::GetClickBubbleFlag(RtsBuildingBubbleType::GVE));
    // 86400 seconds are a full day, so the game day differs whatever the hour. The flag compares
    // days for equality, not the time since the click.
    Skip(86400);
    EXPECT_FALSE(RTSBubbleChecker::GetClickBubbleFlag(RtsBuildingBubbleType::GVE));
}

TEST_F(BuildingHudTest, EveryEntryAndBubbleHasItsPictureAndEightEntriesFit) {
    LookAtFarm();
    RefList<BuildingMenuEntry> entries;
    // Goes through the enum's names, so a new kind is tested without a change here.
    for (const EnumName& kind : NamesOf(MenuEntryKind{})) {
        const auto entry =
            entries.emplace_back(Make<BuildingMenuEntry>(static_cast<MenuEntryKind>(kind.value), Farm()));
        EXPECT_TRUE(entry->Icon.empty() || SpriteCollectionManager::GetSprite(entry->Icon)) << entry->Icon;
    }
    for (const EnumName& kind : NamesOf(DetectorKind{})) {
        const auto& bubble = DetectorRow::Of(static_cast<DetectorKind>(kind.value)).Bubble;
        // The order matters: a row may have no bubble at all, and a bubble may have an empty icon,
        // which needs no picture.
        EXPECT_TRUE(!bubble || !*bubble->Icon || SpriteCollectionManager::GetSprite(bubble->Icon)) << bubble->Icon;
    }
    // Passes more entries than there are places, so those that don't fit, such as BattleFlag, must
    // be left out.
    Farm().Huds.TryGetMenu()->ShowMenus(Farm(), entries);
    Run(1);
    Look("hud-eight");
    EXPECT_TRUE(SeesNode("BTNNODE14/ActivitySignInLottery"));
    EXPECT_TRUE(SeesNode("BTNNODE15/AllianceTroopReinforce"));
    EXPECT_FALSE(SeesNode("BattleFlag"));
}

// Wherever a building stands, whatever lies at the edges of the screen.
TEST_F(BuildingHudTest, EachButtonAroundABuildingCanBePressed) {
    // Tries the middle and four points 15% in from the edges. For a button 100 wide and 40 high
    // whose corner is at (200, 300), the second point is (215, 320).
    const auto isFree = [](const Sight::Thing& button) {
        const Rect& whole = button.whole;
        for (const Vector2 part : {Vector2(0.5f, 0.5f), {0.15f, 0.5f}, {0.85f, 0.5f}, {0.5f, 0.15f}, {0.5f, 0.85f}}) {
            const Vector2 point = whole.Min() + Vector2(whole.width * part.x, whole.height * part.y);
            const std::vector<Ref<Graphic>> hit = Canvas::GraphicsAt(point);
            // A point where nothing is hit fails as well, for instance one beyond the screen's
            // edge. Otherwise the first hit must belong to the button, or something else would
            // take the press.
            if (hit.empty() || !hit[0]->GetNode()->IsUnder(button.node)) return false;
        }
        return true;
    };
    // The sizes differ in shape, too: 9:16, 9:20 and 3:4, so the edges come close to the menus in
    // different ways.
    const std::tuple<const char*, int, int> players[] = {
        {"new", 720, 1280}, {"settled", 720, 1600}, {"veteran", 960, 1280}};
    for (const auto& [kind, width, height] : players) {
        PlayAs(kind);
        Screen::SetSize(width, height);
        // Made anew for each player, to fill the upper edge while the menus are open.
        UIManager::CreateAnnounceToast("A stronghold begins soon! Gather your troops and march to the north.", true);
        int menus = 0;
        for (const auto& [key, model] : City().AllBuildingModel) {
            const Ref<BuildingLogic> building = Systems().Building()->LogicCtrl().GetBuildingLogicByModel(*model);
            // Skipped buildings open no menu, and the checks below use the menu's root without
            // testing it.
            if (!model->IsUnlock() || BuildingSpecs::GetSpec(model->Type).GetMenuEntries(*building).empty()) continue;
            building->Huds.RemoveHud(HomeBuildingHudType::Head_Clickable_Bubble);  // which may take the press
            building->OnClick();
            Run(0.8);
            const Sight sight;
            const Sight::Thing* name = nullptr;
            const Ptr<UIItem> plate = building->Huds.GetHud(HomeBuildingHudType::Head_Name);
            // Other name plates may be in sight, so only the text under this building's plate
            // counts. Without a plate, the name stays null and its overlap isn't checked.
            for (const Sight::Thing* each : sight.Named("NameText"))
                if (plate && each->node->IsUnder(plate->Root())) name = each;
            // If the notice had gone, the comparison with it would have nothing to read.
            ASSERT_TRUE(SeesNode("announceitem"));
            const Rect news = sight.Named("announceitem")[0]->whole;
            for (const Sight::Thing* each : sight.Named("TextBack"))
                EXPECT_FALSE(news.Overlaps(each->whole)) << kind << ": " << EnumText(model->Type);
            for (const Sight::Thing* each : sight.Named("Button")) {
                // Buttons elsewhere on the screen may well be covered by the menu.
                if (!each->node->IsUnder(building->Huds.GetMenu()->Root())) continue;
                const std::string button = Format("{0}: {1} {2}", kind, EnumText(model->Type), each->node->Path());
                EXPECT_TRUE(isFree(*each)) << button;
                EXPECT_FALSE(name && each->whole.Overlaps(name->whole)) << button;
            }
            ++menus;
        }
        // Guards against a run that skips nearly everything and passes without having tested a
        // menu.
        EXPECT_GT(menus, 5) << kind;
        Look(Format("hud-menu-{0}", kind));
        Systems().Building()->InputMgr().OnUnSelect();
        Run(0.2);
        EXPECT_TRUE(SeesNode("BuildQueue"));
    }
}

TEST_F(BuildingHudTest, ANoticeOverABuildingDoesntComeAgainAtTheLowerEdge) {
    LookAtFarm();
    Farm().OnClick();
    Run(1);
    UIManager::CreateToast("Farm has reached Lv5");
    Run(1);
    // Taken while the menu is open; the tap below closes it, and the notice must stay where it was
    // instead of moving to its usual place.
    const float place = NodeNamed("toastitem")->Position().y;
    TapAt(Part(0.3f, 0.3f));
    Run(0.5);
    EXPECT_FALSE(SeesNode("Info/Button"));
    EXPECT_FLOAT_EQ(NodeNamed("toastitem")->Position().y, place);
    Run(1);
    // By now about 2.5 seconds have been played since the notice came, and it must be gone for
    // good.
    EXPECT_FALSE(SeesNode("toastitem"));
}

TEST_F(BuildingHudTest, APressOnANoticeReachesWhatStandsBehind) {
    BuildingLogic& centre = *Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    // Measured again at each call, because every drag moves the building. With the goal at a
    // height of 752 and the building at 800, the next drag goes down by 48.
    const auto place = [&] { return OnScreen(centre.BuildingRenderer()->Center->Position()); };
    for (int more = 0; more < 3; ++more)  // to where notices lie; the ground glides on a bit
        Drag(Part(0.5f, 0.6f), Part(0.5f, 0.47f) - place());
    UIManager::CreateToast("Saved.");
    Run(0.5);
    Look("hud-notice");
    TapAt(place());
    Run(0.5);
    // The tap went to the spot where the notice lies, so an open menu shows that the notice let it
    // through.
    EXPECT_TRUE(centre.Huds.GetMenu());
}

TEST_F(BuildingHudTest, TheHandAtASeatGoesWithTheNextTap) {
    CreateBuildJumper(EnumBuildingType::HOSPITAL).Goto();
    WaitUntil([] { return SeesNode("guidehand"); }, 5);
    Look("hud-seat");
    // A tap beside the seat: it must end the whole jump, not just hide the hand.
    TapAt(Part(0.3f, 0.3f));
    EXPECT_FALSE(SeesNode("guidehand"));
    EXPECT_FALSE(QuestJumperController::Current()->RunningJumper);

    CreateBuildJumper(EnumBuildingType::HOSPITAL).Goto();
    WaitUntil([] { return SeesNode("guidehand"); }, 5);
    TapAt(Part(0.5f, 0.5f));  // the seat: its list knows what he came to build
    EXPECT_EQ(TextOf("Sheet/nameNode"), "Hospital");
}

TEST_F(BuildingHudTest, AJumpToABuildingEndsWhenItsMenuCloses) {
    Systems().Building()->LogicCtrl().GetBuildingLogicByPos(52)->OnClick();  // the jump closes this farm's menu
    SpecificBuildJumper(&Farm(), EnumQuestType2::UPGRADE).Goto();
    WaitUntil([] { return bool(Farm().Huds.GetMenu()); }, 5);
    Run(0.5);
    EXPECT_TRUE(QuestJumperController::Current()->RunningJumper);
    // The menu is closed from code, so only its closing can end the jump.
    Systems().Building()->InputMgr().OnUnSelect();  // without a tap, which would end it, too
    Run(0.5);
    EXPECT_FALSE(QuestJumperController::Current()->RunningJumper);

    SpecificBuildJumper(&Farm(), EnumQuestType2::UPGRADE).Goto();
    // Opened while the jump is still under way; on arrival it must not put a menu over the bag.
    Systems().Item()->ShowItemView();
    Run(2);
    EXPECT_FALSE(Farm().Huds.GetMenu()) << "he has opened his bag meanwhile";
}

TEST_F(BuildingHudTest, AnEventDoesSomethingOfItsOwnAtItsBuilding) {
    for (const bool showsMenu : {false, true}) {
        int arrived = 0;
        ActivityBuildJumper(Farm().BuildingType, EnumQuestType2::UPGRADE, [&] { ++arrived; }, showsMenu).Goto();
        WaitUntil([&] { return arrived == 1; }, 5);
        Run(1);
        // Compares both ways: the menu must be there when asked for, and absent when not.
        EXPECT_EQ(SeesNode("Info/Button"), showsMenu);
        EXPECT_TRUE(QuestJumperController::Current()->RunningJumper);
        // Ends the jump, which is still running and whose callback refers to `arrived`, before
        // that variable goes out of scope.
        TapAt(Part(0.3f, 0.3f));
    }
}

}  // namespace
