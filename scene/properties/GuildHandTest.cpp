/*
 * Runs the pointing hand in a started game, on the main building's head: first its reuse and its
 * timing, then a tutorial put in by the test, which suppresses the hand in one lesson and not in
 * another, and last the hand's end with its owner. The steps share one pointer and depend on their
 * order.
 */
#include "app/SystemRegistration.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/ServerTest.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TaughtTest.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "scene/properties/GuildHandProperty.h"
#include "ui/cells/GuideHand.h"

namespace {

using GuildHandTest = ServerTest;

TEST_F(GuildHandTest, ABuildingPointsAtItselfForFiveSeconds) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    Ptr<HudView> hud = LayerFinderProperty<UIViewLayer>::TryFindLayer()->HudView();
    Ptr<Node> head = Systems()
                         .Building()
                         ->LogicCtrl()
                         .GetBuildingLogicByBuildingType(EnumBuildingType::MAIN)
                         ->BuildingRenderer()
                         ->Head;
    auto pointer = Make<GuildHandProperty>();
    pointer->Hide();
    pointer->ShowGuideHand(hud, head);
    // Tests false once the hand is destroyed, so it can tell closing from hiding later on.
    Ref<GuideHand> hand = pointer->GuideHand();
    ASSERT_TRUE(hand);
    Run(3);
    Picture("guidehand");
    pointer->Hide();
    pointer->ShowGuideHand(hud, head);
    EXPECT_EQ(pointer->GuideHand(), hand);
    EXPECT_TRUE(hand->IsVisible());
    // Seven seconds after the first call but four after the second; 1.5 more make 5.5, past the
    // limit of five.
    Run(4);
    EXPECT_TRUE(hand) << "its time began anew";
    Run(1.5);
    EXPECT_FALSE(hand) << "it is closed, and doesn't stay in the HUD";

    Ref<GuideSystem> tutorial = Make<GuideSystem>(Systems());
    SystemSlot<GuideSystem>::Of(Systems()) = tutorial;
    PutInLesson(*tutorial, Section_Index_Enum::Section_Worldmap_Resource_Gather);
    pointer->ShowGuideHand(hud, head);
    EXPECT_FALSE(pointer->GuideHand()) << "the tutorial has a hand of its own";
    PutInLesson(*tutorial, Section_Index_Enum::Section_Maincity_2_3);
    pointer->ShowGuideHand(hud, head);
    hand = pointer->GuideHand();
    EXPECT_TRUE(hand) << "but only on the map";
    SystemSlot<GuideSystem>::Of(Systems()) = nullptr;
    pointer = nullptr;
    EXPECT_FALSE(hand) << "it goes with what it points at";
}

}  // namespace
