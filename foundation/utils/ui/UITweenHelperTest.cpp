/*
 * Checks the UI tweens by letting time pass and reading texts, alpha and input state in between.
 * Each test builds its own node, starts a tween through UITweenHelper, moves on with Run or Frame
 * and compares what the node shows.
 */
#include "foundation/utils/ui/UITweenHelper.h"

#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"

namespace {

using UITweenHelperTest = EngineTest;

TEST_F(UITweenHelperTest, TextsCountAndRoll) {
    Ref<Node> node = Node::CreateRect("label");
    Ptr<Text> text = node->Add<Text>();
    std::string end;
    UITweenHelper::TweenSetChangingText(text, 0, 10, "+{0}", 0.1f, 1,
                                        [&](Ref<Text>, int32_t from, int32_t to, std::string format) {
                                            end = std::to_string(from) + std::to_string(to) + format;
                                        });
    EXPECT_EQ(text->GetText(), "+0");
    // The delay of 1 second and half of the 0.1 seconds of counting, so the text has left "+0".
    Run(1.05);
    EXPECT_NE(text->GetText(), "+0");
    Run(0.05);
    EXPECT_EQ(text->GetText(), "+10");
    EXPECT_EQ(end, "010+{0}");

    Ref<Tween> roll = UITweenHelper::RollString(text, "x", "ABCD", 0.2f, "-");
    roll->SetEase(Ease::Linear);
    // Four letters make eight steps, four in and four out. Linear easing gives each the same 0.025
    // seconds, so that one frame shows one step.
    for (const char* shown : {"xD---", "xDC--", "xDCB-", "xDCBA", "x-BCD", "x--CD", "x---D", "x----"}) {
        Frame();
        EXPECT_EQ(text->GetText(), shown);
    }
    EXPECT_TRUE(UITweenHelper::TweenChangingValue(0, 5, nullptr, 1) == nullptr);
}

TEST_F(UITweenHelperTest, WhatCannotBeSeenTakesNoInput) {
    Ref<Node> node = Node::CreateRect("panel");
    EXPECT_TRUE(UITweenHelper::SetObjAplha(node, 0.001f));
    EXPECT_FALSE(AlphaGroup::IsInteractable(node));
    UITweenHelper::SetObjAplha(node, -0.5f);
    EXPECT_TRUE(AlphaGroup::IsInteractable(node));
    UITweenHelper::CustomFaded(node, true, 0.2f, 1, 0);
    EXPECT_FALSE(AlphaGroup::IsInteractable(node));  // from its first frame
    EXPECT_EQ(node->Get<AlphaGroup>()->Alpha(), 1);
    Run(0.2);
    EXPECT_EQ(node->Get<AlphaGroup>()->Alpha(), 0);
    Ref<Tween> fade = UITweenHelper::CustomFaded(node);
    Destroy(node);
    // Longer than the default fade of 0.2 seconds: the tween must end without its node.
    Run(1);
    EXPECT_FALSE(fade->IsActive());
    EXPECT_FALSE(UITweenHelper::SetObjAplha(node, 1));
    EXPECT_TRUE(UITweenHelper::CustomScale(node, {}, Vector3::One, 1) == nullptr);
}

}  // namespace
