/*
 * Checks easing curves and runs tweens on a node frame by frame, comparing its place, size and
 * turn, and the callbacks heard, with numbers worked out by hand. The expected values rest on
 * frames of 0.025 seconds, so 0.1 seconds are four frames. Callbacks add their word to one text,
 * which turns their order and number into a single comparison. Within a test, later tweens start
 * from where earlier ones left the node, so the order of the steps matters.
 */
#include "engine/anim/Tween.h"
#include "engine/test/EngineTest.h"

namespace {

class TweenTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        node = Node::Create("node");
        told.clear();
    }
    void TearDown() override {
        node = nullptr;
        EngineTest::TearDown();
    }
    // The callback holds the fixture and a copy of the word, not the node, so it still works after
    // the node is destroyed.
    Callback<> Tell(const std::string& what) {
        return [this, what] { told += what + " "; };
    }
    Ref<Node> node;
    std::string told;
};

TEST(Ease, CurvesMeetTheirEndsAndTheirKnownPoints) {
    for (Ease ease : EnumValues<Ease>()) {
        // The ends are compared exactly: a formula such as 1 - 2^(-10t) stops at 1023/1024, and a
        // tween must still land on its target.
        EXPECT_EQ(Eased(ease, 0), 0) << EnumText(ease);
        EXPECT_EQ(Eased(ease, 1), 1) << EnumText(ease);
        // Close to an end a small jump is allowed, such as the 0.001 that OutExpo needs.
        EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.002f) << EnumText(ease);
        EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.002f) << EnumText(ease);
    }
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuart, 0.5f), 0.9375f);
    EXPECT_FLOAT_EQ(Eased(Ease::OutExpo, 0.5f), 1 - 1 / 32.0f);
    EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_GT(Eased(Ease::OutBack, 0.6f), 1.05f);
}

TEST_F(TweenTest, GlidesFromWhatItFindsToExactlyTheEnd) {
    int shown = -1;
    // Four frames of delay and twelve of movement: start is heard after the fourth, end after the
    // sixteenth.
    Tween::MoveLocal(node, {0.1f, 0.7f, 3}, 0.3)->SetDelay(0.1)->OnStart(Tell("start"))->OnComplete(Tell("end"));
    Tween::Value<int>(node, 0, 7, 0.1, [&](int value) { shown = value; })->SetEase(Ease::Linear);
    Frames(2);            // the delay is not over yet
    EXPECT_EQ(shown, 4);  // 3.5
    // Moved during the delay: the checks below hold only if the tween takes its starting point
    // when the delay ends, not when it is made.
    node->SetLocalPosition({5, 5, 5});
    Frames(2);
    EXPECT_EQ(shown, 7);
    EXPECT_EQ(told, "start ");
    EXPECT_EQ(node->LocalPosition(), Vector3(5, 5, 5));
    // This makes 15 frames, one short of the end.
    Frames(11);
    EXPECT_EQ(told, "start ");
    Frame();
    EXPECT_EQ(told, "start end ");
    EXPECT_EQ(node->LocalPosition(), Vector3(0.1f, 0.7f, 3));
}

TEST_F(TweenTest, AKilledOneStaysWhereItIsAndADeadTargetEndsItSilently) {
    Ref<Tween> killed =
        Tween::MoveAxis(node, 0, 1, 1)->SetEase(Ease::Linear)->OnComplete(Tell("end"))->OnKill(Tell("kill"));
    Run(0.5);
    EXPECT_TRUE(killed->IsPlaying());
    Tween::KillAll(node);
    // Another second shows that it neither moves on nor reports an end.
    Run(1);
    EXPECT_FALSE(killed->IsActive());
    EXPECT_EQ(told, "kill ");
    EXPECT_FLOAT_EQ(node->Position().x, 0.5f);

    Tween::Scale(node, {2, 2, 2}, 0.5)->OnComplete(Tell("end"));
    // It has no target, only a callback that is tied to the node. As it is endless, time alone
    // can't end it.
    Ref<Tween> heard = Tween::Value<float>(nullptr, 0, 1, 1, Callback<float>(node, [](float) {}));
    heard->SetLoops(Tween::Endless);
    Destroy(node);
    Run(1);
    EXPECT_FALSE(heard->IsActive());
    EXPECT_EQ(told, "kill ");
}

TEST_F(TweenTest, ASequenceRunsEveryPartInOrderHoweverLongTheStep) {
    auto build = [&] {
        // Times within it: move 0 to 0.1, scale 0 to 0.05, inserted move 0.05 to 0.1, call at
        // 0.15, last move 0.15 to 0.2.
        Ref<TweenSequence> sequence = Tween::Sequence();
        sequence->Append(Tween::MoveLocalAxis(node, 0, 1, 0.1)->OnComplete(Tell("moved")))
            ->Join(Tween::Scale(node, {3, 3, 3}, 0.05)->OnComplete(Tell("scaled")))
            ->AppendInterval(0.05)
            ->AppendCallback(Tell("call"))
            ->Append(Tween::MoveLocalAxis(node, 0, 5, 0.05)->OnStart(Tell("again")))
            ->Insert(0.05, Tween::MoveLocalAxis(node, 1, 2, 0.05)->OnStart(Tell("inserted")));
        sequence->OnComplete(Tell("end"));
        return sequence;
    };
    build();
    Frame();
    // The rest now passes in one long step. Parts are then heard in the order of their starts, and
    // of adding where these are equal, so moved comes before scaled though it ends later.
    Spend(0.2);
    Frame();
    EXPECT_EQ(told, "moved scaled inserted call again end ");
    EXPECT_EQ(node->LocalPosition(), Vector3(5, 2, 0));

    told.clear();
    Ref<TweenSequence> again = build();
    // In short steps the ends sort themselves by time: scaled at 0.05, moved at 0.1.
    Frames(4);
    EXPECT_EQ(told, "scaled inserted moved ");
    Tween::KillAll(node);  // a part of it is the node's
    EXPECT_FALSE(again->IsActive());
}

TEST_F(TweenTest, LoopsStartAnewOrTurnBack) {
    Ref<TweenSequence> loop = Tween::Sequence();
    loop->Append(Tween::MoveLocalAxis(node, 0, 1, 0.1))
        ->Append(Tween::Scale(node, {2, 2, 2}, 0.1))
        ->AppendCallback(Tell("round"));
    loop->SetLoops(Tween::Endless);
    // A round takes 0.2 seconds, so this is one frame into the second.
    Run(0.225);
    EXPECT_EQ(told, "round ");
    EXPECT_EQ(node->LocalScale(), Vector3::One);  // as at the start, until its turn comes
    EXPECT_GT(node->LocalPosition().x, 0);
    EXPECT_LT(node->LocalPosition().x, 1);
    // 1.225 seconds in all, which is six full rounds.
    Run(1);
    EXPECT_EQ(told, "round round round round round round ");
    loop->Kill();

    told.clear();
    Ref<TweenSequence> twice = Tween::Sequence();
    twice->Append(Tween::MoveLocalAxis(node, 0, 1, 0.1))->AppendCallback(Tell("inner"));
    twice->SetLoops(2);
    loop = Tween::Sequence();
    loop->Append(twice)->AppendCallback(Tell("outer"))->SetLoops(Tween::Endless);
    // The inner one takes 2 * 0.1 seconds, so the second outer round ends at 0.4, one frame before
    // this.
    Run(0.425);
    EXPECT_EQ(told, "inner inner outer inner inner outer ");
    loop->Kill();

    std::vector<float> seen;
    Tween::Value<float>(node, 0, 4, 0.1, [&](float value) { seen.push_back(value); })
        ->SetEase(Ease::Linear)
        ->SetLoops(2, true);
    // Four frames up and four back give 1 2 3 4 3 2 1 0, and the last two frames must add nothing.
    Frames(10);
    ASSERT_EQ(seen.size(), 8u);
    for (int i = 0; i < 8; ++i) EXPECT_NEAR(seen[i], i < 4 ? i + 1 : 7 - i, 1e-5f) << i;
}

TEST_F(TweenTest, TurnsBeyondAWholeCircleAndTheShortestWay) {
    Tween::TurnLocal(node, {0, 0, 720 + 90}, 1)->SetEase(Ease::Linear);
    float turned = 0, last = 0;
    for (int i = 0; i < 40; ++i) {
        Frame();
        float now = node->LocalRotation().EulerAngles().z;
        // The angle read back stays within one circle. A frame turns by 810 / 40 = 20.25 degrees,
        // so a fall of more than 180 is a wrap: from 344.25 to 4.5 counts as -339.75 + 360 =
        // 20.25.
        turned += now - last + (now < last - 180 ? 360 : 0);
        last = now;
    }
    EXPECT_NEAR(turned, 810, 0.1f);
    // 810 degrees look like 90. The short way to 350 is 100 degrees backwards, so half of it ends
    // at 40.
    Tween::Turn(node, Quaternion::Euler(0, 0, 350), 0.1)->SetEase(Ease::Linear);
    Run(0.05);
    EXPECT_NEAR(node->Rotation().EulerAngles().z, 40, 0.1f);
    Run(0.05);
    Tween::TurnBy(node, {0, 0, -360}, 0.1);
    Run(0.1);
    EXPECT_NEAR(node->Rotation().EulerAngles().z, 350, 0.1f);
}

TEST_F(TweenTest, PathsJumpsAndShakesArrive) {
    Tween::Path(node, {{0, 0, 0}, {1, 1, 0}, {2, 0, 0}}, 1)->SetEase(Ease::Linear);
    Run(0.5);
    EXPECT_TRUE(Distance(node->Position(), Vector3(1, 1, 0)) < 0.01f);
    Run(0.5);
    EXPECT_EQ(node->Position(), Vector3(2, 0, 0));
    Tween::Jump(node, {4, 1, 0}, 3, 0.5);
    // Half way x is 3, and y is 0.5 on the straight line plus the full height of 3.
    Run(0.25);
    EXPECT_TRUE(Distance(node->Position(), Vector3(3, 3.5f, 0)) < 0.01f);
    Run(0.25);
    EXPECT_EQ(node->Position(), Vector3(4, 1, 0));

    Tween::Shake(node, 0.5, 0.2f, 30, 0, true);
    float farthest = 0;
    // The shake lasts 20 frames: 19 are measured, and the last has to put the node back exactly.
    for (int i = 0; i < 19; ++i) {
        Frame();
        farthest = std::max(farthest, Distance(node->Position(), Vector3(4, 1, 0)));
    }
    EXPECT_GT(farthest, 0.05f);
    EXPECT_LE(farthest, 0.2001f);
    Frame();
    EXPECT_EQ(node->Position(), Vector3(4, 1, 0));
}

}  // namespace
