/*
 * Lets animators, clip players, figures, films, particles, timelines and sounds run on the
 * engine's clock and checks what they report after set times. The fixture gives each test a fresh
 * node to carry the components; Run lets time pass, Frame takes a single step. Listeners, cues and
 * clip texts append to one shared string, so a comparison covers both the order and the number of
 * calls. The times count on 40 frames a second, which makes 0.025 seconds one frame.
 */
#include "engine/anim/Animator.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/SkeletonFigure.h"
#include "engine/anim/Timeline.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/FilmPlayer.h"
#include "engine/test/EngineTest.h"

namespace {

std::string told;

// A target for clips with a number, a colour and a flag to write to. It counts the calls that
// follow a written pose and notes the texts it hears.
struct Lamp : Component, ClipListener {
    float Glow = 0;
    Color Shade;
    bool Lit = false;
    int animated = 0;
    void ListFields(Fields& f) override { f("glow", Glow)("shade", Shade)("lit", Lit); }
    void OnAnimated() override { ++animated; }
    void OnClipText(const std::string& text) override { told += text + " "; }
};

class AnimationTest : public EngineTest {
protected:
    void SetUp() override {
        // The engine is set up before the node is made and torn down after it is let go, so the
        // node never outlives it.
        EngineTest::SetUp();
        told.clear();
        node = Node::Create("figure");
    }
    void TearDown() override {
        node = nullptr;
        EngineTest::TearDown();
    }
    static Ref<AnimationClip> Clip(const std::string& name, float length, bool loop,
                                   std::vector<ClipCurve> curves = {}) {
        Ref<AnimationClip> clip = Make<AnimationClip>();
        clip->SetName(name);
        clip->Length = length;
        clip->Loop = loop;
        clip->Curves = std::move(curves);
        return clip;
    }
    Ref<Node> node;
};

TEST_F(AnimationTest, WhatNobodyHasDrawnPlaysForHalfASecond) {
    Ptr<Animator> animator = node->Add<Animator>();
    EXPECT_EQ(animator->StateLength(), 0.5f);  // at once
    Run(0.25);
    animator->Play("open");
    EXPECT_EQ(animator->StateName(), "open");
    EXPECT_EQ(animator->StateTime(), 0);
    Run(0.5);
    EXPECT_GE(animator->StateTime(), 1);
    // Undrawn, a trigger's name becomes the state without a frame in between; a drawn controller
    // needs a frame to follow it.
    animator->SetTrigger("close");
    EXPECT_EQ(animator->StateName(), "close");

    Ptr<ClipPlayer> clips = node->Add<ClipPlayer>();
    EXPECT_TRUE(clips->Play("any"));
    // Nineteen of the twenty frames in half a second; the single frame after them ends the clip.
    Run(0.475);
    EXPECT_TRUE(clips->IsPlaying("any"));
    Run(0.025);
    EXPECT_FALSE(clips->IsPlaying());

    Ptr<SkeletonFigure> figure = node->Add<SkeletonFigure>();
    figure->OnComplete.AddListener([&](int track, const std::string& name) {
        told += name + std::to_string(track) + " ";
        if (name == "enter") figure->Play(0, "idle", true);
    });
    // At half speed each half second takes a whole one, so 3 seconds hold "enter" once and "idle"
    // twice. The second "idle0" shows that a loop reports each round.
    figure->TimeScale = 0.5f;
    figure->Play(0, "enter", false);
    Run(3);
    EXPECT_EQ(told, "enter0 idle0 idle0 ");

    told.clear();
    // Its looping "idle" would go on writing into the string that the film is checked by.
    Destroy(figure);
    Ptr<FilmPlayer> film = node->Add<FilmPlayer>();
    film->OnPrepared.AddListener([] { told += "prepared "; });
    film->OnFinished.AddListener([] { told += "finished "; });
    film->Prepare();
    // Being prepared is told in a later frame, not from within the call, so a listener added after
    // Prepare would still hear it.
    EXPECT_EQ(told, "");
    Frame();
    EXPECT_EQ(told, "prepared ");
    film->Play();
    Run(1);
    EXPECT_EQ(told, "prepared finished ");

    Ptr<ParticleSystem> effect = node->Add<ParticleSystem>();
    EXPECT_TRUE(effect->IsPlaying());
    Run(0.5);
    EXPECT_FALSE(effect->IsPlaying());
}

TEST_F(AnimationTest, AControllerFollowsItsTriggersNumbersAndEnds) {
    Ref<AnimatorController> controller = Make<AnimatorController>();
    AnimatorLayer layer;
    layer.States = {
        {"idle", Clip("idleClip", 1, true)}, {"hit", Clip("hitClip", 0.2f, false)}, {"run", Clip("runClip", 1, true)}};
    // Any state goes to "hit" on the trigger, "hit" returns once it has played in full, and "idle"
    // gives way to "run" when Speed is above 2.
    layer.Transitions = {{"", "hit", {{"Hit", ConditionKind::IsSet}}},
                         {"hit", "idle", {}, 1},
                         {"idle", "run", {{"Speed", ConditionKind::Greater, 2}}}};
    controller->Layers = {layer};
    controller->Parameters = {{"Hit", ParameterKind::Trigger, 0}, {"Speed", ParameterKind::Int, 0}};

    Ptr<Animator> animator = node->Add<Animator>();
    animator->SetController(controller);
    EXPECT_EQ(animator->StateName(), "idle");
    EXPECT_FALSE(animator->HasState("fly"));
    // With a controller the names are fixed: an unknown one leaves the current state alone.
    animator->Play("fly");
    EXPECT_EQ(animator->StateName(), "idle");
    Run(2.5);
    // Rounds add up: 2.5 seconds of a looping clip of 1 second give 2.5, not 0.5.
    EXPECT_NEAR(animator->StateTime(), 2.5f, 1e-4f);
    animator->SetTrigger("Hit");
    Frame();
    EXPECT_EQ(animator->StateName(), "hit");
    EXPECT_EQ(animator->PlayingClips()[0]->Name(), "hitClip");
    // The transition has used the trigger up. Were it still set, "hit" would be entered again from
    // any state.
    EXPECT_FALSE(animator->GetBool("Hit"));
    // Longer than the 0.2 seconds of "hit", so its exit time of 1 is reached.
    Run(0.3);
    EXPECT_EQ(animator->StateName(), "idle");
    animator->SetInteger("Speed", 3);
    Frame();
    EXPECT_EQ(animator->StateName(), "run");
    // This is the animator's own speed, not the parameter of that name, which stays 3.
    animator->Speed = 0;
    animator->Play("run", 0, 0.5f);
    Run(1);
    EXPECT_EQ(animator->StateTime(), 0.5f);

    node->SetActive(false);  // off and on again starts anew
    node->SetActive(true);
    EXPECT_EQ(animator->StateName(), "idle");
    // The 3 is gone as well: parameters go back to the controller's values.
    EXPECT_EQ(animator->GetInteger("Speed"), 0);
}

TEST_F(AnimationTest, ClipsWriteFieldsByNameAndSendTheirTexts) {
    Ref<Node> child = Node::Create("lamp", node);
    Ptr<Lamp> lamp = child->Add<Lamp>();
    // Texts go to the player's own node, so this one hears them. The lamp on the child listens
    // too, yet each text is told just once.
    Ref<Lamp> ears = node->Add<Lamp>();
    // Each curve names a node, a component and a field; without a component it moves the node
    // itself. The last one finds no field and must not disturb the others.
    Ref<AnimationClip> clip = Clip("blink", 1, false,
                                   {{"lamp", "Lamp", "glow", Curve::Line(0, 10)},
                                    {"lamp", "Lamp", "shade.a", Curve::Line(1, 0)},
                                    {"lamp", "Lamp", "lit", Curve::Constant(1)},
                                    {"lamp", "", "position.y", Curve::Line(0, 4)},
                                    {"lamp", "Lamp", "missing", Curve::Line(0, 4)}});
    clip->Texts = {{0, "start"}, {0.5f, "half"}, {1, "end"}};
    Ptr<ClipPlayer> player = node->Add<ClipPlayer>();
    player->Clips = {clip};
    EXPECT_FALSE(player->Play("other"));
    EXPECT_TRUE(player->Play("blink"));
    Run(0.5);
    EXPECT_NEAR(lamp->Glow, 5, 1e-4f);
    EXPECT_NEAR(lamp->Shade.a, 0.5f, 1e-4f);
    EXPECT_TRUE(lamp->Lit);
    EXPECT_NEAR(child->LocalPosition().y, 2, 1e-4f);
    EXPECT_GT(lamp->animated, 0);
    EXPECT_EQ(told, "start half ");
    Run(1);
    EXPECT_FALSE(player->IsPlaying());
    // Exactly 10, since a curve gives its last value unblended from its last point on.
    EXPECT_EQ(lamp->Glow, 10);  // the last pose stays
    EXPECT_EQ(told, "start half end ");
    // Backwards it starts at the end: a quarter of a second leads from 1 to 0.75, and so to 7.5.
    player->Speed = -1;
    player->Play("blink");
    Run(0.25);
    EXPECT_NEAR(lamp->Glow, 7.5f, 1e-4f);
}

// Notes where and when it was reached, then swaps the timeline of the player that is calling it.
// Without a next one it only takes the note.
struct NextCue : TimelineCue {
    Ref<Timeline> next;
    void OnBegin(Ptr<TimelinePlayer> player) override {
        told += player->Current()->Name() + "@" + std::to_string(Clock::FrameNumber()) + " ";
        if (!next) return;
        player->SetTimeline(next);
        player->Play();
    }
};

TEST_F(AnimationTest, AClipWithoutALengthOrWithOddNumbersStopsNothing) {
    // A length below 0, a curve from infinity to no number and, below, a state speed that is no
    // number: Run has to come back from all of them.
    const Ref<AnimationClip> clip =
        Clip("odd", -1, /*loop=*/false, {{"", "", "position.x", {{{0, INFINITY}, {1, NAN}}}}});
    const Ref<AnimatorController> controller = Make<AnimatorController>();
    controller->Layers = {{{{"state", clip, NAN}}}};
    const Ptr<Animator> animator = node->Add<Animator>();
    animator->SetController(controller);
    Run(0.3);
    EXPECT_EQ(animator->StateName(), "state");
}

TEST_F(AnimationTest, ACueMaySwitchTheTimelineThatPlaysIt) {
    Ref<NextCue> cue = Make<NextCue>(), last = Make<NextCue>();
    Ref<Timeline> first = Make<Timeline>(), second = Make<Timeline>();
    first->SetName("first");
    second->SetName("second");
    first->Length = second->Length = 1;
    TimelinePart part;
    part.Start = 0.9f;
    part.Cue = cue;
    first->Tracks = {{"", false, {part}}};
    // The first timeline holds its own copy of the part, so changing it here affects just the
    // second.
    part.Start = 0;
    part.Cue = last;
    second->Tracks = {{"", false, {part}}};
    cue->next = second;

    Ptr<TimelinePlayer> player = node->Add<TimelinePlayer>();
    int finished = 0;
    player->OnFinished.AddListener([&] { ++finished; });
    player->SetTimeline(first);
    player->Play();
    uint64_t now = Clock::FrameNumber();
    Run(1.5);
    // 0.9 seconds are 36 frames. The second timeline's cue lies at 0 but begins a frame later, not
    // within the step that made the switch.
    EXPECT_EQ(told, "first@" + std::to_string(now + 36) + " second@" + std::to_string(now + 37) + " ");
    // After 60 frames the second timeline, begun at frame 36, still lacks 16 of its 40. The first
    // was replaced before its end and reports nothing.
    EXPECT_EQ(finished, 0);
    Run(1);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(AnimationTest, ParticlesLiveOnAfterTheirSystemStops) {
    Ref<Node> child = Node::Create("child", node);
    Ptr<ParticleSystem> sparks = node->Add<ParticleSystem>(), smoke = child->Add<ParticleSystem>();
    for (Ptr<ParticleSystem> each : {sparks, smoke}) {
        each->Loop = true;
        each->Rate = 40;
        each->Lifetime = 0.2f;
        each->Speed = 2;
        each->Angle = 0;
    }
    Run(1);
    // 40 a second, each living 0.2 seconds, leave 8 alive at a time.
    EXPECT_NEAR(static_cast<double>(sparks->Particles().size()), 8, 1);
    // At an angle of 0 and without a radius they fly straight along z from the node, at 2 units a
    // second of their age.
    for (const Particle& each : sparks->Particles())
        EXPECT_NEAR(each.Position.z, (each.Lifetime - each.Remaining) * 2, 1e-4f);
    // Stops the child's system along with it.
    sparks->Stop();
    EXPECT_FALSE(smoke->IsEmitting());
    Run(0.1);
    EXPECT_GT(sparks->Particles().size(), 0u);
    EXPECT_LT(sparks->Particles().size(), 8u);
    Run(0.1);
    EXPECT_FALSE(sparks->IsPlaying());
    node->SetActive(false);
    node->SetActive(true);
    EXPECT_TRUE(sparks->IsEmitting());

    // A burst at the very moment of a step isn't lost.
    sparks->Rate = 0;
    sparks->Bursts = {{0.25f, 3}};
    // This step covers 0 up to but without 0.25, the next one 0.25 to 0.375, so the burst falls
    // into exactly one. Both lengths are exact in binary, which keeps rounding out of it.
    sparks->Advance(0.25);
    EXPECT_EQ(sparks->Particles().size(), 0u);
    sparks->Advance(0.125);
    EXPECT_EQ(sparks->Particles().size(), 3u);
}

// A second of a plain tone, as a file.
std::string Tone() {
    constexpr int rate = 8000;
    // The lowest bytes of a number as they lie in memory, which fits the file's low-byte-first
    // order on a little-endian machine.
    auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), bytes); };
    std::string samples;
    // Samples of 8 bits are unsigned around 128, so these swing 28 up and down. A period of 20
    // samples at 8000 a second makes 400 Hz.
    for (int i = 0; i < rate; ++i) samples += static_cast<char>(i % 20 < 10 ? 100 : 156);
    return "RIFF" + number(36 + rate, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(rate, 4) +
           number(rate, 4) + number(1, 2) + number(8, 2) + "data" + number(rate, 4) + samples;
}

TEST_F(AnimationTest, SoundsRunOutOnTheClockMutedOrNot) {
    Ref<AudioClip> clip = Make<AudioClip>();
    clip->ReadBytes(Tone());
    EXPECT_NEAR(clip->Length(), 1, 0.01f);
    // The source below still plays the full second, so a failed read has to leave the earlier
    // sound in place.
    for (const char* bytes : {"", "no sound"}) EXPECT_THROW(clip->ReadBytes(bytes), std::runtime_error);

    Ptr<AudioSource> source = node->Add<AudioSource>();
    source->Clip = clip;
    source->Mute = true;
    source->Play();
    Run(0.5);
    EXPECT_TRUE(source->IsPlaying());
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    // The pause doesn't count: 0.5 and 0.475 seconds make 0.975, still short of the end, and 0.05
    // more pass it.
    Run(2);
    source->Resume();
    Run(0.475);
    EXPECT_TRUE(source->IsPlaying());
    Run(0.05);
    EXPECT_FALSE(source->IsPlaying());
    source->Loop = true;
    source->Play();
    Run(10);
    EXPECT_TRUE(source->IsPlaying());
    node->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AnimationTest, VolumeFollowsMixerAndDistance) {
    Ref<AudioMixer> mixer = Make<AudioMixer>();
    mixer->SetDecibels("ui", -20);
    Ptr<AudioSource> source = node->Add<AudioSource>();
    source->Mixer = mixer;
    source->Group = "ui";
    // -20 decibels are 10 to the power of -20/20, a tenth.
    EXPECT_NEAR(source->HeardVolume(), 0.1f, 1e-5f);
    source->Group = "";
    Node::Create("ears")->Add<AudioListener>();
    node->SetPosition({4, 0, 0});
    // Distance counts only as far as SpatialBlend lets it; at 1 the 4 units to the listener leave
    // a quarter.
    EXPECT_EQ(source->HeardVolume(), 1);
    source->SpatialBlend = 1;
    EXPECT_EQ(source->HeardVolume(), 0.25f);
}

}  // namespace
