/*
 * Follows one pointer over the main building through the ways its hand can end: by time, by a tap,
 * and with its owner. The steps share the pointer and build on each other, so each new hand needs
 * the one before it to be gone.
 */
#include "city/buildings/BuildingSystem.h"
#include "devserver/ServerTest.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TaughtTest.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "scene/properties/looks/GuildHandProperty.h"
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
    // Hiding must do nothing while there is no hand.
    pointer->Hide();
    pointer->ShowGuideHand(hud, head);
    // This reference turns false once the hand is destroyed, which the checks below rely on.
    Ref<GuideHand> hand = pointer->GuideHand();
    ASSERT_TRUE(hand);
    Run(3);
    Picture("guidehand");
    pointer->Hide();
    pointer->ShowGuideHand(hud, head);
    EXPECT_EQ(pointer->GuideHand(), hand);
    EXPECT_TRUE(hand->IsVisible());
    // Seven seconds after the first request, but only four after the second.
    Run(4);
    EXPECT_TRUE(hand) << "its time began anew";
    // Now 5.5 seconds after the second request, past the limit of five.
    Run(1.5);
    EXPECT_FALSE(hand) << "it is closed, and doesn't stay in the HUD";

    pointer->ShowGuideHand(hud, head);
    hand = pointer->GuideHand();
    QuestJumperController::Current()->EventObservable.OnNext(QuestJumperPlayerEvent::ClickWorldMap);
    EXPECT_FALSE(hand) << "he has tapped it";

    PutInLesson(*Systems().Guide());
    pointer->ShowGuideHand(hud, head);
    EXPECT_FALSE(pointer->GuideHand()) << "the tutorial has a hand of its own";
    // Without a section, ShowGuideHand no longer returns early.
    Systems().Guide()->GuideExecutive.CurrentSection = nullptr;
    pointer->ShowGuideHand(hud, head);
    hand = pointer->GuideHand();
    EXPECT_TRUE(hand);
    pointer = nullptr;
    EXPECT_FALSE(hand) << "it goes with what it points at";
}

}  // namespace
