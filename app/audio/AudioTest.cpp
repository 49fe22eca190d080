/*
 * Runs an AudioSystem on a small set of content and checks the ids it returns and the state of the
 * sound objects behind them. The fixture packs the content, then loads the system, since loading
 * reads the manager's template and the sound config from it. Time passes only through Run, which
 * lets the tests place their plays exactly before or after a limit. The last two tests use the
 * same fixture for display cases and for the animations of heroes.
 */
#include <gmock/gmock.h>

#include "app/KelSystemManager.h"
#include "app/StartAgent.h"
#include "app/audio/AudioSystem.h"
#include "app/audio/UIPlayAudio.h"
#include "app/display/DisplayCaseSystem.h"
#include "app/display/UI3DHeroDirector.h"
#include "engine/test/EngineTest.h"
#include "foundation/basic/Agent.h"
#include "tools/pack/PackedContent.h"

namespace {

// Reads from the source tree, so the tests use the game's own templates. The file must exist, as
// the result isn't checked.
std::string Content(const std::string& path) { return *Files::Read(SourcePath("content/" + path)); }

class AudioTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Some entries are odd on purpose: m_city is on the effect layer, so that PlayBgm has to
        // move it; silent has no clip in its bundle; the far sounds belong to a download group and
        // aren't here yet.
        PackedContent content({
            {"scene/internal/audio/audiomanager.template", Content("scene/internal/audio/audiomanager.template")},
            {"scene/sounds/prefab/soundconfigprefab.template", R"(soundconfigprefab
    + SoundConfigContainer {"sounds": [
        {"id": "click_button", "layer": "Effect", "bundle": "Sounds/Res"},
        {"id": "building_gate", "layer": "Effect", "systemType": "building", "bundle": "Sounds/Res"},
        {"id": "building_rts", "layer": "Effect", "systemType": "building", "bundle": "Sounds/Res"},
        {"id": "m_city", "layer": "Effect", "bundle": "Sounds/Res"},
        {"id": "m_field", "layer": "Background", "bundle": "Sounds/Res"},
        {"id": "silent", "bundle": "Sounds/Res"},
        {"id": "far_away", "layer": "Effect", "bundle": "sounds/far/res"},
        {"id": "far_voice", "layer": "Dub", "bundle": "sounds/far/res"}
    ]}
)"},
            {"scene/sounds/res/all.asset",
             "AudioClip click_button {\"length\": 1}\nAudioClip building_gate {\"length\": 2}\n"
             "AudioClip building_rts {\"like\": \"building_gate\"}\nAudioClip m_city {\"length\": 3}\n"
             "AudioClip m_field {\"length\": 4}\n"},
            {"scene/sounds/far/res/voices.asset", "AudioClip far_away\nAudioClip far_voice\n"},
            {"groups.txt", "voices {\"storage\": \"Scene\", \"bundles\": [\"sounds/far/*\"]}\n"},
            {"scene/displaycase/prefab/displaycase.template", Content("scene/displaycase/prefab/displaycase.template")},
            {"scene/displaycase/prefab/names.txt", Content("scene/displaycase/prefab/names.txt")},
            {"scene/displaycase/prefab/rts_editor.template", Content("scene/displaycase/prefab/rts_editor.template")},
        });
        // A fatal failure in SetUp keeps the test's body from running on broken content.
        ASSERT_THAT(content.problems, testing::IsEmpty());
        // No systems are registered: the tests make those they need by hand.
        mManager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        mAudio = Make<AudioSystem>(*mManager);
        mAudio->Load();
    }
    // Goes backwards through SetUp: the system is unloaded while its manager and the engine still
    // exist.
    void TearDown() override {
        mAudio->Unload();
        mAudio = nullptr;
        mManager = nullptr;
        EngineTest::TearDown();
    }
    Ref<KelSystemManager> mManager;
    Ref<AudioSystem> mAudio;
};

// Tests the two limits of UI sounds apart from each other, first the time between starts, then the
// number of copies.
TEST_F(AudioTest, BurstsOfOneSoundAreLimited) {
    int32_t first = mAudio->PlayUIAudio("click_button");
    EXPECT_GT(first, 0);
    // No time has passed since the first start, so the limit of 0.1 seconds refuses it.
    EXPECT_EQ(mAudio->PlayUIAudio("click_button"), -1);
    for (int more = 0; more < 2; ++more) {
        Run(0.125);
        // 0.125 seconds are enough. The ids follow each other without a gap, so the refused play
        // used none.
        EXPECT_EQ(mAudio->PlayUIAudio("click_button"), first + 1 + more);
    }
    // Gets past the time limit again, so that the refusal below can only come from the three
    // copies.
    Run(0.125);
    EXPECT_EQ(mAudio->GetPlayingAudioByName("click_button"), 3);
    EXPECT_EQ(mAudio->PlayUIAudio("click_button"), -1);
    // The last copy started at 0.25 and lasts 1 second; at 1.375 all three have ended.
    Run(1);  // they run out without a sound device, and their objects are used again
    EXPECT_FALSE(mAudio->CheckAudioIsPlaying(first));
    EXPECT_GT(mAudio->PlayUIAudio("click_button"), first);
    // Four plays, but three objects: the last one took over an object that was silent, under a new
    // id.
    EXPECT_EQ(mAudio->AudioManager()->GetNode()->Find("Effect")->ChildCount(), 3u);
    // An unknown name is refused with -1, while a known one without a clip gives 0.
    EXPECT_EQ(mAudio->PlayEffect2D("unheard_of"), -1);
    EXPECT_EQ(mAudio->PlayEffect2D("silent"), 0);  // its bundle has no such clip
}

TEST_F(AudioTest, MusicAndBuildingsHaveOneSourceEach) {
    int32_t music = mAudio->PlayBgm("m_city");  // whatever its layer was
    // Moves the first clip away from its beginning; otherwise the check for time 0 below couldn't
    // show that the new clip starts afresh.
    Run(1);
    EXPECT_EQ(mAudio->PlayBgm("m_field"), music);
    Ptr<Audio> playing = mAudio->AudioManager()->GetAudioById(music);
    EXPECT_EQ(playing->AudioName, "m_field");
    EXPECT_EQ(playing->Source()->Time(), 0);
    mAudio->SetBgmPause(true);
    EXPECT_FALSE(mAudio->CheckAudioIsPlaying(music));
    // The pause hides the music from the question by id, but not from the count of its layer. So
    // another PlayBgm would replace it instead of adding a second source.
    EXPECT_EQ(mAudio->AudioManager()->GetPlayingAudioCountByAudioLayerType(AudioLayerType::Background), 1);
    mAudio->SetBgmPause(false);
    // The clip is 4 seconds long, so it must be looping, although no parameters asked for it.
    Run(100);
    EXPECT_TRUE(mAudio->CheckAudioIsPlaying(music));
    mAudio->StopBgm();
    EXPECT_FALSE(mAudio->CheckAudioIsPlaying(music));

    int32_t gate = mAudio->PlayBuilding(AudioSystem::GetBuildingAudioName(419000));
    // Both building sounds of the config are of the same kind, so the second takes over the first
    // one's object and id.
    EXPECT_EQ(mAudio->PlayBuilding(AudioSystem::GetBuildingAudioName(437000)), gate);
    EXPECT_EQ(AudioSystem::GetBuildingAudioName(0), "building_common_click");
}

// Covers a sound that plays when the switch is turned and one that starts afterwards.
TEST_F(AudioTest, SwitchesAndVolumesReachWhatPlaysAndWhatComes) {
    int32_t before = mAudio->PlayUIAudio("click_button");
    mAudio->SetAudio(false);
    int32_t after = mAudio->PlayEffect2D("building_gate", AudioParam{.Volume = 0.5f});
    Ptr<AudioManager> all = mAudio->AudioManager();
    EXPECT_TRUE(all->GetAudioById(before)->Source()->Mute);
    EXPECT_TRUE(all->GetAudioById(after)->Source()->Mute);
    int32_t music = mAudio->PlayBgm("m_field");
    // SetAudio leaves the background layer alone.
    EXPECT_FALSE(all->GetAudioById(music)->Source()->Mute);
    all->ChangeLayerVolume(AudioLayerType::Effect, 0.5f);
    all->ChangeAllVolume(0.5f);
    all->ChangeAllVolume(1.5f);  // refused
    // The sound's own 0.5, the layer's 0.5 and the overall 0.5 are multiplied. Had 1.5 been
    // accepted, it would be 0.375. Powers of two are exact in a float, so EXPECT_EQ will do.
    EXPECT_EQ(all->GetAudioById(after)->Source()->Volume, 0.125f);
    Run(5);  // their objects are used again, without the parameters of the last time
    mAudio->PlayUIAudio("click_button");
    // 0.5 times 0.5, with the sound's own volume back at 1; a leftover from the earlier play would
    // give 0.125.
    EXPECT_EQ(all->GetAudioById(mAudio->PlayEffect2D("building_gate"))->Source()->Volume, 0.25f);
    all->ChangeAllVolume(0);
    // At an overall volume of 0 nothing is started, and the result is 0, not -1.
    EXPECT_EQ(mAudio->PlayEffect2D("building_rts"), 0);
}

TEST_F(AudioTest, SoundsInTheWorldFollowAndGoWithTheirNode) {
    Ref<Node> truck = Node::Create("truck");
    int32_t engine = mAudio->PlayEffect3D("building_gate", truck);
    EXPECT_EQ(mAudio->AudioManager()->GetAudioById(engine)->GetNode()->Parent(), truck);
    // The engine sound started at the same moment, but the quiet time applies only while a copy of
    // the same sound plays, and this is its first.
    EXPECT_EQ(mAudio->PlayEffect3D("building_rts", Vector3(1, 2, 3)), engine + 1);
    EXPECT_EQ(mAudio->AudioManager()->GetAudioById(engine + 1)->GetNode()->Position(), Vector3(1, 2, 3));
    Run(0.5);
    // Nothing started in the last 0.2 seconds, so it is the limit of 1 second for the same sound
    // that refuses. The 0.1 seconds of the other effects would have let it pass.
    EXPECT_EQ(mAudio->PlayEffect3D("building_rts", Vector3(1, 2, 3)), -1);  // not twice in a second
    Destroy(truck);
    // The sound was a child of the truck and was destroyed with it; the manager must find nothing
    // under its id rather than a dead object.
    EXPECT_FALSE(mAudio->AudioManager()->GetAudioById(engine));
}

TEST_F(AudioTest, WhatIsStillToBeDownloadedSoundsLikeAnother) {
    int32_t effect = mAudio->PlayEffect2D("far_away");
    EXPECT_EQ(mAudio->AudioManager()->GetAudioById(effect)->Source()->Clip->Name(), "click_button");
    // Dubs have no substitute, so this one can't be played.
    EXPECT_EQ(mAudio->PlayDub("far_voice"), 0);
    EXPECT_FALSE(mAudio->LoadPrepareLocalClip("far_away"));
    // This bundle is here, unlike the one above.
    EXPECT_TRUE(mAudio->LoadPrepareLocalClip("click_button"));
}

TEST_F(AudioTest, UiElementsSoundWhenTouched) {
    Ref<Node> node = Node::CreateRect("button");
    Ptr<Button> button = node->Add<Button>();
    Ptr<UIPlayAudio> sound = node->Add<UIPlayAudio>();
    // Pressing alone makes no sound; the click does, and only if the button is interactable. The
    // name click_button comes from the component, as the test sets none.
    sound->OnPointerDown(nullptr);
    EXPECT_EQ(mAudio->GetPlayingAudioByName("click_button"), 0);
    button->SetInteractable(false);
    sound->OnPointerClick(nullptr);
    EXPECT_EQ(mAudio->GetPlayingAudioByName("click_button"), 0);
    button->SetInteractable(true);
    sound->OnPointerClick(nullptr);
    EXPECT_EQ(mAudio->GetPlayingAudioByName("click_button"), 1);
}

TEST_F(AudioTest, DisplayCasesStandApartAndAreUsedAgain) {
    StartAgent(Node::Create("Agent"));
    Ref<DisplayCaseSystem> cases = Make<DisplayCaseSystem>(*mManager);
    Ref<RTDisplayCase> plane = cases->GetDisplayCase(EnumRTViewType::AIR_PLANE),
                       other = cases->GetDisplayCase(EnumRTViewType::AIR_PLANE);
    // Stops here if one is null, because the camera is used below.
    ASSERT_TRUE(plane->RtCamera && plane->Old3DLights && plane->New3DLights);
    // Two cases of one type that are in use together get different places.
    EXPECT_EQ(other->RootGo->Position().y - plane->RootGo->Position().y, 100);
    Ref<RenderTexture> texture = RenderTexture::Create(8, 8);
    plane->RtCamera->Target = texture;
    cases->RecycleDisplayCase(plane);
    // Given back twice, the case must still be stored once. Otherwise the two requests below would
    // both get the same one.
    cases->RecycleDisplayCase(plane);
    // Recycling destroyed the camera's target, so even the test's own reference reads as null.
    EXPECT_FALSE(texture);
    EXPECT_FALSE(plane->RootGo->IsActive());
    EXPECT_EQ(cases->GetDisplayCase(EnumRTViewType::AIR_PLANE), plane);
    EXPECT_TRUE(plane->RootGo->IsActive());
    EXPECT_NE(cases->GetDisplayCase(EnumRTViewType::AIR_PLANE), plane);
    EXPECT_EQ(cases->GetDisplayCase(EnumRTViewType::RTS_EDITOR)->RootGo->Position(), Vector3());
    cases->RecycleDisplayCase(plane);
    cases->OnUnloaded();
    EXPECT_FALSE(plane->RootGo);
    // Unloading destroys the cases that wait for reuse, but leaves one that is still handed out.
    EXPECT_TRUE(other->RootGo);
}

// The cue near the end of each timeline triggers that timeline's event, JUMP or SELECT, which
// starts the next animation.
TEST_F(AudioTest, AHeroGoesOnFromOneAnimationToTheNext) {
    Ref<UI3DHeroPlayableAsset> cue = Make<UI3DHeroPlayableAsset>();
    Ref<Template> hero = Make<Template>();
    Ref<Timeline> normal = Make<Timeline>(), wave = Make<Timeline>();
    normal->SetName("normal");
    wave->SetName("wave");
    TimelinePart part;
    // Before the end at 1, so that Run(1) is sure to pass it.
    part.Start = 0.9f;
    part.Cue = cue;
    normal->Length = wave->Length = 1;
    TimelinePart voice;
    voice.Sound = Make<AudioClip>();
    // Both timelines have a cue track first and a sound track second; the checks for muting rely
    // on this order.
    normal->Tracks = wave->Tracks = {{"", false, {part}}, {"", false, {voice}}};
    Ref<Template> stage = Template::FromText("stage\n    floor\n");
    std::vector<ContentProblem> problems;
    hero->ReadText(R"(hero
    + TimelinePlayer
    + UI3DHeroDirector {"director": ".", "background": "stage", "timelines": ["normal", "wave"], "events": [
        {"timeline": "normal", "type": "JUMP", "param1": "wave"},
        {"timeline": "wave", "type": "SELECT", "param1": "normal", "param2": "wave", "behavior": 100}
    ]}
)",
                   "hero.template", problems, [&](const std::string& name) -> std::vector<Ref<Asset>> {
                       if (name == "normal") return {normal};
                       if (name == "wave") return {wave};
                       if (name == "stage") return {stage};
                       return {};
                   });
    ASSERT_TRUE(problems.empty()) << problems[0].Text();
    Ref<Node> node = hero->Clone();
    Ptr<UI3DHeroDirector> director = node->Get<UI3DHeroDirector>();
    // An unknown name falls back to normal.
    director->StartPlay("unheard_of");
    EXPECT_EQ(director->currentAnimName, "normal");
    UI3DHeroDirector::SetMuted(true);  // from the next one on
    // The animation that already plays keeps its sound; the switch is applied when the next one
    // starts.
    EXPECT_FALSE(normal->Tracks[1].Muted);
    Run(1);
    EXPECT_EQ(director->currentAnimName, "wave");
    EXPECT_TRUE(wave->Tracks[1].Muted);
    // Just the track with a sound is muted. The cue track has to go on, as it leads to the next
    // animation.
    EXPECT_FALSE(wave->Tracks[0].Muted);
    Run(1);
    EXPECT_EQ(director->currentAnimName, "normal");
    director->isAutoPlay = false;
    Run(2);
    EXPECT_EQ(director->currentAnimName, "normal");

    // The background was added once, not again with each animation.
    ASSERT_EQ(node->ChildCount(), 1u);
    // The floor is a child of the background's root, so the layer was set all the way down.
    EXPECT_EQ(node->Child(0)->Child(0)->Layer(), 27);
    EXPECT_NEAR(node->Child(0)->LocalRotation().EulerAngles().y, 250, 0.01f);
}

}  // namespace
