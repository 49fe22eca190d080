#pragma once
// A played scene with quick time events (QTE): the player's figure falls past three obstacles. The player dodges the
// first two with a swipe in the direction that a countdown shows; the third always hits. Beside it, somebody else falls
// and is hit. Nothing in the game starts it yet.

#include "engine/object/Node.h"

class Animator;
class AudioSource;
class Image;
class Slider;
class Text;
class Tween;
class WorldRenderer;

enum class PlayerFallStageType { BeginFall = 0, FirstQte = 1, MiddleFall = 2, SecondQte = 3, EndFall = 4, OverHit = 5 };
enum class NpcFallStageType { BeginFall = 0, Qte = 1 };

class PlayerFallQteController : public Component {
public:
    // In seconds; a prepare time is that from the beginning of a stage until it is judged.
    float BeginFallTime = 3, BeginCameraFlyTime = 3;
    float FirstQtePrepareTime = 1, FirstQteWholeTime = 3, MiddleFallTime = 3;
    float SecondQtePrepareTime = 1, SecondQteWholeTime = 3, EndFallTime = 3;
    float OverHitPrepareTime = 1, OverHitWholeTime = 3;
    float NpcBeginFallTime = 3, NpcQtePrepareTime = 1;

    // The scene sets all of them.
    Ref<Animator> PlayerAnimator, FirstHitObjectAnimator, SecondHitObjectAnimator, ThirdHitObjectAnimator;
    Ref<WorldRenderer> ThirdHitObjectRenderer;
    Ref<Node> TipsGo, LeftSliderGo, RightSliderGo;
    Ref<Slider> LeftSlider, RightSlider;
    Ref<Image> HpImage;
    Ref<Text> HpText;
    Ref<Node> VirtualCameraTrans, RedEffectUI, HitEffectGo, BlackUIGo;
    Ref<AudioSource> PlayerDamageAudio, PlayerDodgeAudio, PackageImpactAudio;
    Ref<Animator> NpcAnimator, NpcHitObjectAnimator;
    Ref<Node> HitNpcEffectGo;

    Callback<> OnQteFinish;  // once, whatever is started again

    void StartQte();  // both falls from their beginning
    void ChangeStage(PlayerFallStageType playerFallStageType);
    void ChangeNpcStage(NpcFallStageType npcFallStageType);
    PlayerFallStageType PlayerStage() const { return mPlayerStage; }

    void OnStart() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    struct ReactionTest {
        Animator& hitObject;
        const char* parameter;
        float swipe;  // the one that dodges: below 0 to the left
        Node& sliderGo;
        Slider& slider;
        float prepareTime;
    };
    // What has happened in a stage.
    struct Done {
        bool begun = false, sliderShown = false, dodged = false, dodgeHeard = false, prepared = false, hit = false;
    };

    bool StageHasLasted(float seconds) const;
    bool NpcStageHasLasted(float seconds) const;
    void ReadSwipe();
    void UpdatePlayer();
    void React(const ReactionTest& test);
    void Judge(const ReactionTest& test);
    void LeaveTest(Animator& hitObject, PlayerFallStageType next);
    void ShowSlider(const ReactionTest& test);
    void TakeHealth();
    void OverHit();
    void UpdateNpc();

    PlayerFallStageType mPlayerStage = PlayerFallStageType::BeginFall;
    NpcFallStageType mNpcStage = NpcFallStageType::BeginFall;
    double mStageStart = 0, mNpcStageStart = 0;
    Done mDone, mNpcDone;
    Vector2 mPressed;
    float mSwipe = 0;  // of this frame: below 0 to the left, above 0 to the right
    Ref<Tween> mCountdown;
    bool mIsFinished = false;
};
