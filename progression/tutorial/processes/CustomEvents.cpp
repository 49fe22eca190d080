// The events of the tutorial that are code, as no table can describe them: see the list at the end.
#include "app/audio/AudioSystem.h"
#include "app/platform/DisplayModeHelper.h"
#include "battle/ForTheTutorial.h"
#include "battle/modes/plug/RTSPlugAnimationContainer.h"
#include "battle/modes/plug/VideoPlayerController.h"
#include "battle/units/BattleTypes.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Clock.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/quests/views/ChapterTaskAniView.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/processes/StepProcesses.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "progression/tutorial/story/StoryMgr.h"
#include "progression/tutorial/views/GuideOverlays.h"
#include "progression/tutorial/views/GuideView.h"
#include "scene/camera/CameraEntity.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace CustomEvents {
namespace {

using Step = GuideStepProperty&;

GuideExecutiveProperty& Executive() { return Systems().Guide()->GuideExecutive; }
Ptr<CameraProperty> SceneCamera() { return GuidedCamera() ? GuidedCamera()->GetCamera() : nullptr; }

void PlayMusic(const char* name) {
    if (Ptr<AudioSystem> audio = Systems().Audio()) audio->PlayBgm(name);
}

// ---- the city's opening ----

Routine HideUI(Step) {
    co_await Wait::Seconds{0.1};
    GuideExecutiveProperty::ShowInterface(false);
    if (Ptr<CameraProperty> camera = SceneCamera()) {
        camera->MoveCameraWithoutBorderCheck({497, 410, 519});
        camera->SetLock(true);
    }
    PlayMusic("yellow_march");
    co_await Wait::Frame();
}

Routine AirPlaneLook(Step) {
    if (Ptr<Node> stage = Executive().GetAsset(Guide_Asset_Index_Enum::Air_Plane)) stage->SetPosition(Vector3::Zero);
    if (Ptr<StoryMgr> story = StoryMgr::Instance()) {
        story->PlayStory();
        story->AirDropStoryAction = [] { PlayMusic("green_back"); };
    }
    co_await Wait::Seconds{2.5};
}

// Most of the shaking is over after half a second.
Routine ShakeCamera(Step) {
    constexpr double duration = 3, beat = 0.03;
    constexpr float strongest = 5, weakest = 0.01f, lossPerBeat = 1.0f / 3;
    const Ref<CameraProperty> camera = SceneCamera();
    if (!camera) {
        co_await Wait::RealSeconds{duration};
        co_return;
    }
    const double end = Clock::RealTime() + duration;
    camera->SetLock(false);
    for (float strength = strongest; Clock::RealTime() < end; strength = std::max(weakest, strength - lossPerBeat)) {
        camera->SetShakeRange(strength);
        camera->MoveCamera(Vector3::Zero);  // the camera shakes only when it is moved, even by zero
        co_await Wait::Seconds{beat};
    }
    camera->SetLock(true);
}

Routine WaitforLanding(Step) {
    const Ref<StoryMgr> story = StoryMgr::Instance();
    if (!story) co_return;
    story->PlayAirdropStory();
    while (story && !story->IsTankLanding) co_await Wait::Seconds{0.1};
    story->IsPause = true;  // while the next step talks
}

Routine AirDrop(Step) {
    const Ref<StoryMgr> story = StoryMgr::Instance();
    if (story) story->IsPause = false;
    while (story && !story->IsComplete) co_await Wait::Seconds{0.1};
}

// ---- battles ----

// The share of each hit that units are spared; 1 makes them invulnerable.
constexpr float anyHitKills = -1000;

// The battle gets two frames to appear. If the unit isn't there then, the camera stays where it is.
Routine FocusBattleInNewer(Step) {
    if (!RTSZone::Exists()) co_await Wait::Frame();
    if (!CurrentBattle::Exists()) co_await Wait::Frame();
    // Such as "ConfigUnit_5_1300".
    const RTSNamedEntity unit = CurrentBattle::FindEntity(
        [](const std::string& name) { return name.find("ConfigUnit") != name.npos && name.find("1300") != name.npos; });
    if (unit.Object && GuidedCamera()) GuidedCamera()->FocusCameraImediatly(unit.Object->Position(), {0.5f, 0.5f});
    co_await Wait::Frame();
}

// Two taps in quick succession end the film. At present there is none, as nothing calls InitVideoController.
Routine RTSPlugAnimationMovie(Step) {
    constexpr int64_t doubleTapMs = 499;
    const Ref<VideoPlayerController> video = Systems().Guide()->VideoController;
    if (!video) co_return MessageBroker::Publish(RTSGuideShowBottomAttack());

    GuideProvider::ShowEmptyMask();
    const auto isPlaying = std::make_shared<bool>(video->PrepareCompleted);
    if (*isPlaying) {
        Systems().Audio()->StopBgm();
        video->PlayVideo([isPlaying] { *isPlaying = false; });
    }
    auto onTap = [isPlaying, lastTap = int64_t(0)]() mutable {
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        if (now - lastTap <= doubleTapMs) *isPlaying = false;
        lastTap = now;
    };
    const Disposable taps = MessageBroker::Receive<GuideViewClickMessage>(onTap);
    while (*isPlaying) co_await Wait::Frame();

    PlayMusic("m_city");
    video->StopVideo();
    RTSPlugAnimationContainer::CreateAttackFromImmediately();
    CurrentBattle::AnimationStartBattle();
    CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Defender, anyHitKills);
    MessageBroker::Publish(RTSGuideShowBottomAttack());
    GuideProvider::CloseEmptyMask();
    co_await Wait::Frame();
}

// While the boss rests, there is nothing to show.
Routine RtsBossAttack(Step) {
    if (TimeHelper::GetWorldTimestampInSec() < RTSZone::RefreshBossCDTime())
        Executive().StopCurrentSection(/*closeInterruptView=*/true);
    co_return;
}

// ---- views ----

void FitIntoSafeArea(Node& root) {
    constexpr float insetUnits = 640;  // as for the bars that ActionBarViewsLayer shows there
    const auto inset = [](float ratio) { return ratio > 0 && std::isfinite(ratio) ? ratio * insetUnits : 0; };
    root.SetOffsets({0, inset(DisplayModeHelper::GetSafeInsetBottomHeightRatio())},
                    {0, -inset(DisplayModeHelper::GetSafeInsetTopHeightRatio())});
}

Routine CustomEvtView(Step step) {
    constexpr int32_t idleRewardStep = 10038500;
    if (step.StepData->Step_Id == idleRewardStep) co_return ToastOf("hang_up_10", 2);  // "From chapter {0} on..."
    const auto endStep = [goNext = step.GoNext_Callback()] {
        GuideProvider::CloseCustomEvtStepView();
        goNext();
    };
    if (const Ref<UIView> view = GuideOverlay::Open(step.StepData->Step_Id, endStep)) FitIntoSafeArea(*view->Root());
    co_await UntilTheStepEnds();
}

Routine LeagueRank(Step step) {
    constexpr int32_t invitation = 51020000;
    PlotViewCCB::Open(invitation, [goNext = step.GoNext_Callback()] {
        PlayerPrefsHelper::SetLeagueRankGuide(true);
        goNext();
    });
    co_await UntilTheStepEnds();
}

Routine RecruitBoxAnimationEnd(Step) {
    bool hasEnded = false;
    const Disposable end = MessageBroker::Receive<HeroRecruitBoxAnimationEnd>([&hasEnded] { hasEnded = true; });
    while (!hasEnded) co_await Wait::Seconds{1};
    Log::Info("HeroRecruitBoxAnimationEndProcess end.");
}

Routine BackToUIMain(Step) {
    co_await Wait::Seconds{0.05};
    UIManager::BackToUIMain();
}

void ClickBubbleOver(const char* building) {
    GuideView::Click(GuideProvider::FindChild(GuideProvider::FindGameObject(building), "BubbleButton"));
}

// The bubble over the building that the section before has put up.
void ClickBuildBubble() {
    const Section_Index_Enum section = Systems().Guide()->GetCurrentGuideType();
    if (section == Section_Index_Enum::Section_Newer_Maincity_3) ClickBubbleOver("413000_50_1");
    if (section == Section_Index_Enum::Section_Newer_Maincity_4) ClickBubbleOver("425000_23_1");
}

// ---- all of them ----

// An event either runs a process, or does something at once and takes a frame.
struct Event {
    Guide_Event_Index_Enum Type;
    Routine (*Process)(Step);
    void (*Act)() = [] {};
};

using enum Guide_Event_Index_Enum;
const Event events[] = {
    {Hide_Ui, HideUI},
    {Newcity_Airplane_Look, AirPlaneLook},
    {Rtsbeginner_First_Soldiers},
    {Revert_Ui, nullptr, [] { Executive().RevertScreen(); }},
    {Guidechapterview_Show, nullptr, ChapterTaskAniView::Open},
    {RTS_Resultback_Result, nullptr, GuideProvider::ShowRTSResultInNewer},
    {Customevtview, CustomEvtView},
    {Focus_Battle_Innewer, FocusBattleInNewer},
    {Firstrecharge_Ani, nullptr, [] { MessageBroker::Publish(RTSFirstRechargeAni()); }},
    {Leaguerank, LeagueRank},
    {Air_Drop, AirDrop},
    {Recruit_Box_Animation_End, RecruitBoxAnimationEnd},
    {Back_To_Uimain, BackToUIMain},
    {Shake_Camera, ShakeCamera},
    {Waitingforlanding, WaitforLanding},
    {Rts_Plug_Animation_Handle, nullptr,
     [] { CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Attacker, anyHitKills); }},
    {Rts_Plug_Open_Movie, RTSPlugAnimationMovie},
    {Rts_Boss_Attack, RtsBossAttack},
    {Skip_Switch_Rts_Scence},
    {Plug_Animation_Init},
    {New_Guide_End, nullptr, GuideProvider::HandleNewerEnd},
    {Process_Build_Bubble, nullptr, ClickBuildBubble},
};

// The event that the step is, or else the one that accompanies a step of another kind.
const Event* EventOf(const Guide_Step_Line& step) {
    auto rows = Guide_Custom_Event::GetLineGroupData_Param_Index(step.Param_Index);
    if (rows.empty()) rows = Guide_Custom_Event::GetLineGroupData_Param_Index(step.Custom_Param_Index);
    for (const Event& event : events)
        if (!rows.empty() && event.Type == rows[0]->Guide_Custom_Event_Guide_Event_Index_Mask) return &event;
    return nullptr;
}

}  // namespace
}  // namespace CustomEvents

Routine CustomEventStepProcess(GuideStepProperty& step) {
    const CustomEvents::Event* event = CustomEvents::EventOf(*step.StepData);
    if (!event) co_return;
    if (event->Process) {
        co_await event->Process(step);
    } else {
        event->Act();
        co_await Wait::Frame();
    }
}

// The short campaign opens with an attack that has to fail: nothing hurts the defenders until the film is over.
// The next section keeps what AnimationStartBattle has set: there nothing hurts the attackers.
Disposable ListenToPlugAnimation() {
    return MessageBroker::Receive<RTSPlugLoadAnimationOver>([] {
        if (!GuideProvider::IsInNewer() ||
            Systems().Guide()->IsInGuideProcess(Section_Index_Enum::Section_Newer_Plug_2))
            return;
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Defender, 1);
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Attacker, 0.5f);
    });
}
