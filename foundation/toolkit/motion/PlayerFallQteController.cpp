/*
 * Runs a scripted fall in which the player swipes away from two obstacles and is hit by a third,
 * while another figure falls and is hit beside him. Two separate stage machines share the game
 * clock; each keeps its stage, the time it began and flags for what has been done in it. OnUpdate
 * reads the swipe first and then moves both on. The methods run again in each frame of a stage, so
 * whatever may happen only once is guarded by a flag, and ChangeStage clears these flags.
 */
#include "foundation/toolkit/motion/PlayerFallQteController.h"

#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Parse.h"
#include "engine/time/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "engine/world/WorldRenderer.h"

namespace {

// The share is of the health bar and belongs to hpLoss below: 20 of 100 is 0.2. Both have to
// change together, or bar and text drift apart.
constexpr float sliderDelay = 0.5f, hpShare = 0.2f, cameraHeight = 4.5f;
// Of the prepare time: the figure dodges a little before it would be hit, and braces itself for the third obstacle.
constexpr float dodgeShare = 0.9f, impactShare = 0.7f;
// dodged and hit are the values the animators get in "QteStage1" and "QteStage2".
constexpr int32_t hpLoss = 20, dodged = 1, hit = 2;
// Only the sign matters: multiplied with the swipe, it gives more than 0 when both go the same
// way.
constexpr float toTheLeft = -1, toTheRight = 1;
const Vector3 cameraAtImpact(0, 1, -0.2f);

// Switched off first, so that an effect still on from an earlier hit starts over.
void PlayAgain(Node& effect) {
    effect.SetActive(false);
    effect.SetActive(true);
}

}  // namespace

// Puts both figures back to the beginning, but not the health or mIsFinished, so a second round
// doesn't report its end.
void PlayerFallQteController::StartQte() {
    ChangeStage(PlayerFallStageType::BeginFall);
    ChangeNpcStage(NpcFallStageType::BeginFall);
}

// Stage, start time and flags belong together, so a stage should be changed only through here.
// Time is counted from the frame of the change, not from the moment the last stage was due to end.
void PlayerFallQteController::ChangeStage(PlayerFallStageType playerFallStageType) {
    mPlayerStage = playerFallStageType;
    mStageStart = Clock::GameTime();
    mDone = {};
}

void PlayerFallQteController::ChangeNpcStage(NpcFallStageType npcFallStageType) {
    mNpcStage = npcFallStageType;
    mNpcStageStart = Clock::GameTime();
    mNpcDone = {};
}

bool PlayerFallQteController::StageHasLasted(float seconds) const { return Clock::GameTime() - mStageStart >= seconds; }

bool PlayerFallQteController::NpcStageHasLasted(float seconds) const {
    return Clock::GameTime() - mNpcStageStart >= seconds;
}

void PlayerFallQteController::OnStart() {
    // Enters the current stages anew, so that their time counts from this start.
    ChangeStage(mPlayerStage);
    ChangeNpcStage(mNpcStage);
    ThirdHitObjectRenderer->SetEnabled(false);
    RedEffectUI->SetActive(false);
    Tween::MoveLocalAxis(VirtualCameraTrans, /*axis=*/1, cameraHeight, BeginCameraFlyTime);
}

void PlayerFallQteController::OnUpdate() {
    // Comes first, so that a swipe counts in the frame in which the finger leaves.
    ReadSwipe();
    UpdatePlayer();
    UpdateNpc();
}

// A swipe counts when the finger leaves, if it went more to the side than up or down.
void PlayerFallQteController::ReadSwipe() {
    // A swipe lasts for a single frame; React remembers it in mDone.dodged. Only the first touch
    // is looked at. A move of (50, 20) gives 50, while (50, 50) gives 0.
    mSwipe = 0;
    if (Input::Touches().empty()) return;
    const Touch& touch = Input::Touches().front();
    if (touch.phase == TouchPhase::Began) mPressed = touch.position;
    if (touch.phase != TouchPhase::Ended) return;
    const Vector2 moved = touch.position - mPressed;
    if (std::abs(moved.x) > std::abs(moved.y)) mSwipe = moved.x;
}

// ---- the player ----

void PlayerFallQteController::UpdatePlayer() {
    switch (mPlayerStage) {
        case PlayerFallStageType::BeginFall:
            if (StageHasLasted(BeginFallTime)) ChangeStage(PlayerFallStageType::FirstQte);
            break;
        case PlayerFallStageType::FirstQte:
            // React comes before the check for the end, so an outcome due in the last frame is
            // still judged. The whole time counts from the start of the stage and includes the
            // prepare time.
            React(
                {*FirstHitObjectAnimator, "QteStage1", toTheRight, *RightSliderGo, *RightSlider, FirstQtePrepareTime});
            if (StageHasLasted(FirstQteWholeTime)) LeaveTest(*FirstHitObjectAnimator, PlayerFallStageType::MiddleFall);
            break;
        case PlayerFallStageType::MiddleFall:
            if (StageHasLasted(MiddleFallTime)) ChangeStage(PlayerFallStageType::SecondQte);
            break;
        case PlayerFallStageType::SecondQte:
            React({*SecondHitObjectAnimator, "QteStage2", toTheLeft, *LeftSliderGo, *LeftSlider, SecondQtePrepareTime});
            if (StageHasLasted(SecondQteWholeTime)) LeaveTest(*SecondHitObjectAnimator, PlayerFallStageType::EndFall);
            break;
        case PlayerFallStageType::EndFall:
            if (StageHasLasted(EndFallTime)) ChangeStage(PlayerFallStageType::OverHit);
            break;
        case PlayerFallStageType::OverHit: OverHit(); break;
    }
}

// Called in each frame of a test. A swipe counts from the first frame on, even before the slider
// shows.
void PlayerFallQteController::React(const ReactionTest& test) {
    if (!mDone.begun) test.hitObject.SetTrigger("Begin");
    mDone.begun = true;
    if (!mDone.sliderShown && StageHasLasted(sliderDelay)) ShowSlider(test);
    if (mSwipe * test.swipe > 0) mDone.dodged = true;
    // Stands after ShowSlider on purpose: if the swipe came before the slider was due, the slider
    // is switched on and off again within the same call and never appears.
    if (mDone.dodged) {
        TipsGo->SetActive(false);
        test.sliderGo.SetActive(false);
    }
    // With 2 seconds to prepare, a dodge is judged after 1.8 and a hit after 2. A swipe at 1.9 is
    // judged at once.
    if (StageHasLasted(mDone.dodged ? dodgeShare * test.prepareTime : test.prepareTime)) Judge(test);
}

// Runs from the moment of judgement until the stage ends. The outcome is set each time, so a late
// swipe turns a hit into a dodge for the animators, but the flags keep sound and loss of health to
// one each.
void PlayerFallQteController::Judge(const ReactionTest& test) {
    const int32_t outcome = mDone.dodged ? dodged : hit;
    test.hitObject.SetInteger(test.parameter, outcome);
    PlayerAnimator->SetInteger(test.parameter, outcome);
    if (mDone.dodged && !mDone.dodgeHeard) {
        mDone.dodgeHeard = true;
        PlayerDodgeAudio->Play();
    }
    if (!mDone.dodged && !mDone.hit) {
        mDone.hit = true;
        TakeHealth();
    }
}

void PlayerFallQteController::LeaveTest(Animator& hitObject, PlayerFallStageType next) {
    hitObject.SetActive(false);
    // TakeHealth switched this on if the player was hit; it lasts until the end of the test.
    RedEffectUI->SetActive(false);
    ChangeStage(next);
}

void PlayerFallQteController::ShowSlider(const ReactionTest& test) {
    mDone.sliderShown = true;
    TipsGo->SetActive(true);
    test.sliderGo.SetActive(true);
    test.slider.SetValue(0);
    // The end of an older countdown would hide the tips while this test needs them.
    if (mCountdown) mCountdown->Kill();
    // The countdown outlives `test`, which exists only during the call from UpdatePlayer, so it
    // gets references of its own.
    Ref<Slider> slider = &test.slider;
    Ref<Node> sliderGo = &test.sliderGo;
    mCountdown = Tween::Value<double>(slider, 0, 1, test.prepareTime, {slider, &Slider::SetValue});
    mCountdown->OnComplete({this, [this, sliderGo] {
                                sliderGo->SetActive(false);
                                TipsGo->SetActive(false);
                            }});
}

// The text itself holds the health, as no field does. If it isn't a number it stays as it is,
// while the bar still shrinks.
void PlayerFallQteController::TakeHealth() {
    HpImage->SetFillAmount(HpImage->FillAmount() - hpShare);
    if (auto hp = ParseNumber<int32_t>(HpText->GetText())) HpText->SetText(std::to_string(*hp - hpLoss));
    Device::Vibrate();
    RedEffectUI->SetActive(true);
    PlayerDamageAudio->Play();
    PlayAgain(*HitEffectGo);
}

// Swipes aren't looked at here, so the hit always comes. The steps follow the time since the stage
// began: the obstacle at once, the figure bracing itself at 0.7 of the prepare time, the hit at
// its end, and the finish after the whole time.
void PlayerFallQteController::OverHit() {
    if (!mDone.begun) {
        mDone.begun = true;
        ThirdHitObjectRenderer->SetEnabled(true);
        ThirdHitObjectAnimator->SetTrigger("Begin");
    }
    if (!mDone.prepared && StageHasLasted(impactShare * OverHitPrepareTime)) {
        mDone.prepared = true;
        PlayerAnimator->SetTrigger("PrepareImpact");
    }
    if (!mDone.hit && StageHasLasted(OverHitPrepareTime)) {
        mDone.hit = true;
        ThirdHitObjectAnimator->SetTrigger("ImpactHited");
        PlayerAnimator->SetTrigger("ImpactHited");
        TakeHealth();
        PackageImpactAudio->Play();
        const auto goBlack = [this] { BlackUIGo->SetActive(true); };
        // The screen goes black only when the camera has arrived, 0.3 seconds after the hit.
        Tween::MoveLocal(VirtualCameraTrans, cameraAtImpact, 0.3)->OnComplete({this, goBlack});
    }
    // Not one of the flags in mDone, which a new stage clears, so the end is reported once even
    // after StartQte. The stage is never left from here.
    if (mIsFinished || !StageHasLasted(OverHitWholeTime)) return;
    mIsFinished = true;
    OnQteFinish();
    // Stops sounds on inactive nodes too, and only after the callback has run.
    for (const Ref<AudioSource>& sound : GetNode()->GetAllBelow<AudioSource>(/*inactiveToo=*/true)) sound->Stop();
}

// ---- the other one ----

void PlayerFallQteController::UpdateNpc() {
    // The frame that changes the stage ends here, so the obstacle starts one frame later.
    if (mNpcStage == NpcFallStageType::BeginFall) {
        if (NpcStageHasLasted(NpcBeginFallTime)) ChangeNpcStage(NpcFallStageType::Qte);
        return;
    }
    if (!mNpcDone.begun) NpcHitObjectAnimator->SetTrigger("Begin");
    mNpcDone.begun = true;
    // This stage has no successor: after the hit, the flags keep it from doing anything more until
    // StartQte.
    if (mNpcDone.hit || !NpcStageHasLasted(NpcQtePrepareTime)) return;
    mNpcDone.hit = true;
    NpcAnimator->SetTrigger("Hit");
    NpcHitObjectAnimator->SetInteger("QteStage1", hit);
    PlayAgain(*HitNpcEffectGo);
}

// Stages, flags and the running countdown aren't listed, nor is OnQteFinish, which has to be set
// in code.
void PlayerFallQteController::ListFields(Fields& f) {
    f("beginFallTime", BeginFallTime)("beginCameraFlyTime", BeginCameraFlyTime);
    f("firstQtePrepareTime", FirstQtePrepareTime)("firstQteWholeTime", FirstQteWholeTime);
    f("middleFallTime", MiddleFallTime)("endFallTime", EndFallTime);
    f("secondQtePrepareTime", SecondQtePrepareTime)("secondQteWholeTime", SecondQteWholeTime);
    f("overHitPrepareTime", OverHitPrepareTime)("overHitWholeTime", OverHitWholeTime);
    f("npcBeginFallTime", NpcBeginFallTime)("npcQtePrepareTime", NpcQtePrepareTime);
    f("playerAnimator", PlayerAnimator)("firstHitObjectAnimator", FirstHitObjectAnimator);
    f("secondHitObjectAnimator", SecondHitObjectAnimator)("thirdHitObjectAnimator", ThirdHitObjectAnimator);
    f("thirdHitObjectRenderer", ThirdHitObjectRenderer);
    f("tipsGo", TipsGo)("leftSliderGo", LeftSliderGo)("rightSliderGo", RightSliderGo);
    f("leftSlider", LeftSlider)("rightSlider", RightSlider)("hpImage", HpImage)("hpText", HpText);
    f("virtualCameraTrans", VirtualCameraTrans)("redEffectUI", RedEffectUI);
    f("hitEffectGo", HitEffectGo)("blackUIGo", BlackUIGo);
    f("playerDamageAudio", PlayerDamageAudio)("playerDodgeAudio", PlayerDodgeAudio);
    f("packageImpactAudio", PackageImpactAudio);
    f("npcAnimator", NpcAnimator)("npcHitObjectAnimator", NpcHitObjectAnimator)("hitNpcEffectGo", HitNpcEffectGo);
}
