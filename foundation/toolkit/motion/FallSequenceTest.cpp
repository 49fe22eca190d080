/*
 * Plays the fall sequence on a figure put together from bare nodes and checks what the player
 * would see at chosen moments. The fixture builds the controller with its parts, and the tests let
 * time pass with Run and send swipes through the input. The controller's times stay at their
 * defaults, so the lengths of the runs are tied to them and add up within a test: changing a
 * default or one run shifts the checks after it. Two further tests cover the movers of the scene
 * and a sign that follows the camera.
 */
#include "engine/anim/Animator.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/sound/AudioSource.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/toolkit/motion/PlayerFallQteController.h"
#include "foundation/toolkit/motion/SceneMovers.h"

namespace {

class FallSequenceTest : public EngineTest {
protected:
    template <class T>
    Ref<T> Part(const char* name) {
        return Node::CreateRect(name, mFall->GetNode())->Add<T>();
    }
    // For parts that the sequence itself must switch on, so that a check for an active node proves
    // something.
    Ref<Node> Hidden(const char* name) {
        Ref<Node> node = Node::Create(name, mFall->GetNode());
        node->SetActive(false);
        return node;
    }
    void SetUp() override {
        EngineTest::SetUp();
        // Counts vibrations instead of shaking a device; there should be one for each loss of
        // health.
        Device::Facts().vibrate = [this] { ++mVibrations; };
        // The parts are filled in before a frame has run, since OnStart already uses the renderer
        // of the third object, the red effect and the camera node.
        mFall = Node::Create("fall")->Add<PlayerFallQteController>();
        mFall->PlayerAnimator = Part<Animator>("player");
        mFall->FirstHitObjectAnimator = Part<Animator>("crate");
        mFall->SecondHitObjectAnimator = Part<Animator>("barrel");
        mFall->ThirdHitObjectAnimator = Part<Animator>("package");
        mFall->ThirdHitObjectRenderer = mFall->ThirdHitObjectAnimator->GetNode()->Add<MeshRenderer>();
        mFall->TipsGo = Hidden("tips");
        mFall->LeftSliderGo = Hidden("left");
        mFall->LeftSlider = mFall->LeftSliderGo->Add<Slider>();
        mFall->RightSliderGo = Hidden("right");
        mFall->RightSlider = mFall->RightSliderGo->Add<Slider>();
        mFall->HpImage = Part<Image>("hp");
        mFall->HpText = Part<Text>("hpText");
        // The controller reads the health back from this text, so it has to be a number from the
        // start.
        mFall->HpText->SetText("100");
        mFall->VirtualCameraTrans = Hidden("camera");
        mFall->RedEffectUI = Hidden("red");
        mFall->HitEffectGo = Hidden("hit");
        mFall->BlackUIGo = Hidden("black");
        mFall->PlayerDamageAudio = Part<AudioSource>("damage");
        mFall->PlayerDodgeAudio = Part<AudioSource>("dodge");
        mFall->PackageImpactAudio = Part<AudioSource>("impact");
        mFall->NpcAnimator = Part<Animator>("npc");
        mFall->NpcHitObjectAnimator = Part<Animator>("npcCrate");
        mFall->HitNpcEffectGo = Hidden("npcHit");
    }
    void TearDown() override {
        // Lets go of the controller before the engine is taken down, so that the fixture doesn't
        // hold on to it.
        mFall = nullptr;
        EngineTest::TearDown();
    }
    // Press and release get a frame each, because the controller stores the place in the frame of
    // the press and compares it in the frame of the release.
    static void Swipe(Vector2 way) {
        Input::FingerDown({100, 100});
        Frame();
        Input::FingerUp(Vector2{100, 100} + way);
        Frame();
    }

    Ref<PlayerFallQteController> mFall;
    int mVibrations = 0;
};

TEST_F(FallSequenceTest, WhoSwipesAsShownKeepsHisHealth) {
    int finished = 0;
    mFall->OnQteFinish = [&] { ++finished; };
    Run(3.1);
    ASSERT_EQ(mFall->PlayerStage(), PlayerFallStageType::FirstQte);
    EXPECT_EQ(mFall->FirstHitObjectAnimator->StateName(), "Begin");
    EXPECT_NEAR(mFall->VirtualCameraTrans->LocalPosition().y, 4.5f, 0.01f);
    // None of these three may count. The first test wants a swipe to the right, and a swipe must
    // go farther sideways than up or down, so 50 by 50 fails too.
    Swipe({-50, 0});  // the wrong way
    Swipe({50, 50});  // not to a side
    Swipe({0, -50});
    Run(0.4);
    // The slider comes half a second after the stage began, which is why it is looked for only
    // after this run.
    EXPECT_TRUE(mFall->RightSliderGo->IsActive());
    EXPECT_TRUE(mFall->TipsGo->IsActive());
    EXPECT_GT(mFall->RightSlider->Value(), 0);
    Swipe({50, 20});
    EXPECT_FALSE(mFall->RightSliderGo->IsActive());
    // The slider goes at once, but the outcome waits until 0.9 of the prepare time has passed.
    EXPECT_EQ(mFall->PlayerAnimator->GetInteger("QteStage1"), 0);
    Run(0.4);
    EXPECT_EQ(mFall->PlayerAnimator->GetInteger("QteStage1"), 1);
    EXPECT_EQ(mFall->FirstHitObjectAnimator->GetInteger("QteStage1"), 1);
    EXPECT_EQ(mFall->HpText->GetText(), "100");

    Run(5.8);  // the second one isn't dodged in time
    ASSERT_EQ(mFall->PlayerStage(), PlayerFallStageType::SecondQte);
    // Leaving a test switches its obstacle off.
    EXPECT_FALSE(mFall->FirstHitObjectAnimator->GetNode()->IsActive());
    Run(1);
    // 2 stands for a hit and 1 for a dodge. A hit takes 20 from the text and 0.2 from the bar.
    EXPECT_EQ(mFall->PlayerAnimator->GetInteger("QteStage2"), 2);
    EXPECT_EQ(mFall->HpText->GetText(), "80");
    EXPECT_NEAR(mFall->HpImage->FillAmount(), 0.8f, 0.001f);
    EXPECT_TRUE(mFall->RedEffectUI->IsActive());
    EXPECT_EQ(mVibrations, 1);
    Swipe({-50, 0});  // too late to be spared
    // The outcome is judged again in each frame until the stage ends, so a late swipe still
    // changes the animation, but the health already lost doesn't come back.
    EXPECT_EQ(mFall->PlayerAnimator->GetInteger("QteStage2"), 1);
    EXPECT_EQ(mFall->HpText->GetText(), "80");

    Run(5.5);  // nobody escapes the third
    ASSERT_EQ(mFall->PlayerStage(), PlayerFallStageType::OverHit);
    EXPECT_TRUE(mFall->ThirdHitObjectRenderer->IsEnabled());
    Run(1.2);
    EXPECT_EQ(mFall->HpText->GetText(), "60");
    EXPECT_EQ(mFall->PlayerAnimator->StateName(), "ImpactHited");
    EXPECT_GT(mFall->PlayerAnimator->StateTime(), 0);  // plays on
    EXPECT_EQ(finished, 0);
    Run(2.5);
    EXPECT_TRUE(mFall->BlackUIGo->IsActive());
    EXPECT_EQ(finished, 1);
    // One for the second obstacle and one for the third; the dodged first one gave none.
    EXPECT_EQ(mVibrations, 2);

    // A second round plays through, but the end is reported only once in the controller's life.
    mFall->StartQte();
    Run(22);
    EXPECT_EQ(finished, 1);
}

TEST_F(FallSequenceTest, TheOtherFallIsHitOnce) {
    // The hit must fall between 3.9 and 4.2 seconds, whatever the player does meanwhile. No swipe
    // is sent, as this figure has no chance to dodge.
    Run(3.9);
    EXPECT_EQ(mFall->NpcAnimator->StateName(), "");
    Run(0.3);
    EXPECT_EQ(mFall->NpcAnimator->StateName(), "Hit");
    EXPECT_GT(mFall->NpcAnimator->StateTime(), 0);
    EXPECT_EQ(mFall->NpcHitObjectAnimator->GetInteger("QteStage1"), 2);
    EXPECT_TRUE(mFall->HitNpcEffectGo->IsActive());
}

TEST_F(FallSequenceTest, ObjectsMoveAndGrowAsTheSceneSays) {
    Ref<Node> target = Node::Create("target"), thing = Node::Create("thing");
    target->SetPosition({4, 0, 0});
    Ref<ObjectMover> mover = thing->Add<ObjectMover>();
    mover->MoveToTrans = target;
    mover->Duration = 2;
    mover->Delay = 1;
    Ref<ObjectSacler> scaler = thing->Add<ObjectSacler>();
    scaler->BeginTime = 1;
    scaler->EndTime = 3;
    scaler->BeginScale = 1;
    scaler->EndScale = 3;
    // The scaler works on the nodes in its list and not on its own, and it has to pass over an
    // empty entry.
    scaler->ScaleTransList = {target, nullptr};
    Run(0.9);
    EXPECT_EQ(target->LocalScale().x, 1);
    EXPECT_EQ(thing->Position().x, 0);
    Run(1.1);
    // Two seconds in, both are halfway: the scale between 1 and 3, the place between 0 and 4. The
    // place changes twice as fast, so it gets twice the tolerance; both allow 0.06 seconds.
    EXPECT_NEAR(target->LocalScale().y, 2, 0.06f);
    EXPECT_NEAR(thing->Position().x, 2, 0.12f);
    Run(2);
    // Past the end the values are exact, with nothing left over from the last step.
    EXPECT_EQ(target->LocalScale().z, 3);
    EXPECT_EQ(thing->Position(), target->Position());
}

TEST_F(FallSequenceTest, ASignFacesTheView) {
    Ref<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode()->SetTag(Camera::MainTag);
    Ref<Node> sign = Node::Create("sign");
    sign->Add<LookAtCamera>();
    camera->GetNode()->SetRotation(Quaternion::Euler(45, -45, 0));
    Frame();
    // The sign takes on the direction in which the main camera looks, rather than turning towards
    // the camera's place.
    EXPECT_LT(Distance(sign->Forward(), camera->GetNode()->Forward()), 0.001f);
}

}  // namespace
