/*
 * Exercises the wrappers around loaded models, particles, interface effects and march lines, from
 * loading to release. The first fixture packs a few small templates, so that a test knows which
 * nodes, places and colliders it must find; the second sets up a camera above lines on the ground.
 * Tests that load from the packed templates end by counting the open bundles, which must be back
 * at zero once the wrappers have let go. A Ref to a node serves as a probe as well, since it turns
 * false when the node is destroyed.
 */
#include <gmock/gmock.h>

#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/time/Clock.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "scene/camera/CameraProperty.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "scene/properties/RenderRootProperty.h"
#include "scene/properties/looks/AnimatorProperty.h"
#include "scene/properties/looks/MarchLineProperty.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "tools/pack/PackedContent.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr EnumLoaderType renderScene = EnumLoaderType::Scene;
// Max = 4 makes room for the slots 0 to 3. None and Far lie outside on either end, to show that
// such a lookup gives null.
enum class Attachment { None = -1, Head = 0, Foot = 2, Max = 4, Far = 9 };
enum class Part { Turret = 0, Flare = 1, Max = 2 };

// The spelling differs from the templates on purpose of the lookup: "Attachments" has to find
// "attachments", and "Head" has to find "HEAD".
const HangPointStruct layout{"Attachments",
                             "Body",
                             {{"Head", Attachment::Head}, {"Foot", Attachment::Foot}},
                             {HangPointIndex::BoxCollider(), {"Turret", Part::Turret}}};

class RenderPropertiesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // The tank holds the awkward cases: names in another case, a second Foot below a
        // switched-off node, and two nodes called Body with different parts. The hut has neither a
        // head nor a collider, and the guard has no foot.
        PackedContent content({{"scene/tank/prefab/tank.template",
                                "tank  {\"position\": [0, 1, 0]}\n"
                                "    attachments\n"
                                "        HEAD  {\"position\": [0, 3, 0]}\n"
                                "        Foot\n"
                                "        Spare  {\"active\": false}\n"
                                "            Foot\n"
                                "    Body\n"
                                "        hull\n"
                                "            + BoxCollider {\"size\": [2, 4, 6], \"center\": [0, 1, 0]}\n"
                                "        Turret\n"
                                "    Body\n"
                                "        Flare\n"},
                               {"scene/tank/prefab/hut.template", "hut\n    Attachments\n        Foot\n"},
                               {"scene/tank/prefab/guard.template",
                                "guard  {\"position\": [0, 1, 0]}\n"
                                "    attachments\n"
                                "        head  {\"position\": [0, 3, 0], \"scale\": [2, 2, 2]}\n"},
                               {"scene/tank/prefab/smoke.template",
                                "smoke\n"
                                "    + ParticleSystem {\"loop\": true, \"rate\": 40, \"playOnAwake\": false}\n"
                                "    more  {\"active\": false}\n"
                                "        + ParticleSystem {\"loop\": true, \"rate\": 40, \"playOnAwake\": false}\n"},
                               {"ui/spark/prefab/spark.template",
                                "spark  {\"size\": [10, 10]}\n"
                                "    + ParticleSystem {\"loop\": true, \"rate\": 40, \"playOnAwake\": false}\n"}});
        // A fatal failure in SetUp keeps the test body from running, so a mistake in a template
        // shows up here and not as a puzzling failure later.
        ASSERT_THAT(content.problems, IsEmpty());
    }
    // Names are given without the leading folder and the suffix: "tank/prefab/tank" stands for
    // "scene/tank/prefab/tank.template", and "spark/prefab/spark" for the one under "ui".
    static AssetBundleLocator At(const std::string& name) { return AssetBundleLocator::CreateWithFix(name); }
    static AssetBundleLocator Tank(const std::string& name) { return At("tank/prefab/" + name); }
    // A null node gives an empty name, so a failed lookup ends in a readable mismatch instead of a
    // crash.
    static std::string NameOf(Ptr<Node> node) { return node ? node->Name() : ""; }
    // The leak check of these tests: a wrapper that forgets to release its bundle leaves the count
    // above zero.
    static size_t OpenBundles() { return AssetBundleLoader::LoadedInstances().size(); }
};

// ---- models and their points ----

TEST_F(RenderPropertiesTest, AModelsPointsAreKnownByTheirSlots) {
    auto body = Make<RenderNodesProperty>("city", Attachment::Max, Part::Max);
    ASSERT_TRUE(body->LoadResource(Tank("tank"), "tank", layout));
    // The model's own height of 1 and the head's 3 add up to 4.
    EXPECT_EQ(body->GetAttachmentNode(Attachment::Head)->Position(), Vector3(0, 4, 0));
    EXPECT_EQ(body->GetAttachmentNode(Attachment::Foot)->Parent(), body->AttachmentParent())
        << "what is switched off isn't found";
    // None is -1 and Far is 9, both outside the 4 slots, so neither may reach into the array.
    EXPECT_FALSE(body->GetAttachmentNode(Attachment::None));
    EXPECT_FALSE(body->GetAttachmentNode(Attachment::Far));
    EXPECT_EQ(NameOf(body->GetBodyNode(Part::Turret)), "Turret") << "the first body counts";
    EXPECT_EQ(body->Collider.Bound.Radius(), 2);

    body->SetPosition({100, 0, 0});
    // The box follows the wrapper: its centre is 1 above a model that itself stands 1 above the
    // target, hence a height of 2.
    EXPECT_EQ(body->Collider.Bound.Bound().center, Vector3(100, 2, 0));
    EXPECT_EQ(body->Collider.Bound.Bound().Size(), Vector3(2, 4, 6));
    body->SetForward({1, 0, 0});
    EXPECT_TRUE(Near(body->Target()->Forward(), Vector3::Forward)) << "nothing was chosen to turn";
    // From here on SetForward turns the turret alone, while the target keeps its direction.
    Ptr<Node> turret = body->SetForwardOperationBase(Part::Turret);
    body->SetForward({1, 0, 0});
    // A zero vector has no direction, so the turret must keep the one it was given just before.
    body->SetForward(Vector3::Zero);
    EXPECT_TRUE(Near(turret->Forward(), {1, 0, 0}));
    EXPECT_TRUE(Near(body->Target()->Forward(), Vector3::Forward));

    // The smoke hangs on the model's head node, at 1 + 3 = 4 above the target. Loading another
    // model destroys that node and the smoke along with it.
    Ref<Node> smoke = body->LoadAssetAndAttachToNode(Tank("smoke"), "", Attachment::Head, false);
    EXPECT_EQ(smoke->Position(), Vector3(100, 4, 0));
    ASSERT_TRUE(body->LoadResource(Tank("hut"), "hut", layout));
    EXPECT_FALSE(smoke) << "it went with the model";
    EXPECT_FALSE(body->GetAttachmentNode(Attachment::Head));
    EXPECT_TRUE(body->GetAttachmentNode(Attachment::Foot));
    EXPECT_FALSE(body->Collider.GetCollider());
    // The bundles of the tank and of the smoke are both released by now; the one left is the
    // hut's.
    EXPECT_EQ(OpenBundles(), 1u);

    // A failed load and a target destroyed and made anew must not stop the wrapper from loading
    // again.
    EXPECT_FALSE(body->LoadResource(Tank("none"), "none", layout));
    body->DestroyTarget();
    body->CreateTarget();
    ASSERT_TRUE(body->LoadResource(Tank("tank"), "tank", layout));
    EXPECT_TRUE(body->GetAttachmentNode(Attachment::Head));
    // Destroys the node behind the wrapper's back. DestroyTarget still has to release the bundle,
    // although there is no object left to destroy.
    Destroy(body->Target());
    body->DestroyTarget();
    EXPECT_EQ(OpenBundles(), 0u) << "its object had died before";
}

TEST_F(RenderPropertiesTest, ARemoteModelTellsWhetherItCame) {
    auto body = Make<RenderNodesRemoteProperty>("node", Attachment::Max, Part::Max);
    std::string told;
    auto load = [&](const char* name) {
        // The callback gets false for an asset that can't be found. On success the model's points
        // must be ready by the time it is called, which is why they are looked up inside.
        body->LoadResource(Tank(name), name, layout, Callback<bool>([&](bool came) {
                               told += came ? "came " : "missing ";
                               if (came) EXPECT_TRUE(body->GetAttachmentNode(Attachment::Foot));
                           }));
    };
    load("tank");
    load("hut");
    load("none");
    // No frame passes between the loads and this check, so the three answers have to come during
    // the calls, in their order.
    EXPECT_EQ(told, "came came missing ");
    // The failed load has also removed the hut that came before it, so nothing is left under the
    // target.
    EXPECT_EQ(body->Target()->ChildCount(), 0u);
    body->DestroyTarget();
    EXPECT_EQ(OpenBundles(), 0u);
}

TEST_F(RenderPropertiesTest, MarksStandWhereTheModelHasThem) {
    auto guard = Make<RenderRootProperty>("guard");
    guard->CreateTarget();
    guard->SetPosition({5, 0, 0});
    // A failed load returns false and leaves the object usable for the next one.
    EXPECT_FALSE(guard->CreateBodyContent(Tank("none"), "none"));
    ASSERT_TRUE(guard->CreateBodyContent(Tank("guard"), "guard"));
    // Target at (5, 0, 0), model 1 up and head 3 above that: (5, 4, 0). The scale of the model's
    // node is taken over too.
    EXPECT_EQ(guard->Attachments->Head->Target()->Position(), Vector3(5, 4, 0));
    EXPECT_EQ(guard->Attachments->Head->Target()->LocalScale(), Vector3(2, 2, 2));
    // The guard has no foot, so the mark is switched off rather than left at a wrong place.
    EXPECT_FALSE(guard->Attachments->Foot->Active());
    guard->Dispose();
    EXPECT_FALSE(guard->Attachments->Head->Target());
    EXPECT_EQ(OpenBundles(), 0u);
}

TEST_F(RenderPropertiesTest, AUnitRestsWhenWhoMovedItLastSaysSo) {
    Ref<Node> model = Node::Create("model");
    Ref<Animator> shown = model->Add<Animator>();
    auto animator = Make<AnimatorProperty>();
    // Comes before there is a model to animate, and must do no harm.
    animator->ReceiveCall(RTSAnimationState::Move, EnumAnimatorTriggerType::Move);
    animator->OnInitialize(model);
    EXPECT_TRUE(animator->HasState(RTSAnimationState::Attack));
    animator->ReceiveCall(RTSAnimationState::Attack, EnumAnimatorTriggerType::Weapon);
    // The weapon has moved the unit last, so a Stand from Move doesn't end the attack.
    animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Move);
    // Calls are only noted; the animator takes up the outcome with the next frame.
    EXPECT_EQ(shown->StateName(), "");
    Frame();
    EXPECT_EQ(shown->StateName(), "attack");
    Run(0.2);
    const float time = shown->StateTime();
    animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Move);
    Frame();
    // A growing time tells that the attack was neither ended nor started afresh by the ignored
    // call.
    EXPECT_GT(shown->StateTime(), time) << "it goes on";
    // The same Stand, now from the weapon that began the attack, is obeyed.
    animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Weapon);
    Frame();
    EXPECT_EQ(shown->StateName(), "stand");
}

// ---- caches ----

TEST_F(RenderPropertiesTest, AReturnedBodyIsHandedOutAgainWithoutLoading) {
    auto cache = Make<CategorizedRenderNodeCacheProperty>("RenderBodyCacheRoot", Attachment::Max, 0, layout);
    Ref<CachedRenderNodeProperty> first = cache->Rent(renderScene, Tank("tank"), "tank"),
                                  second = cache->Rent(renderScene, Tank("tank"), "tank"),
                                  hut = cache->Rent(renderScene, Tank("hut"), "hut");
    ASSERT_TRUE(first->GetAttachmentNode(Attachment::Head));
    // A failed Rent gives null and isn't counted, as the 3 in the description below shows.
    EXPECT_FALSE(cache->Rent(renderScene, Tank("none"), "none"));
    Ref<Node> node = first->Target();
    first->SetPosition({5, 0, 5});
    first->Return();
    // The second Return must change nothing. If it put the body into the cache twice, two later
    // users would get the same one.
    first->Return();
    EXPECT_EQ(node->Parent(), cache->OffsetScreenRoot->Target());
    // Returned bodies are parked far away instead of being switched off or destroyed.
    EXPECT_EQ(node->Position(), Vector3(10000, 10000, 0));
    // Two are rented, the second tank and the hut, of three that exist.
    EXPECT_EQ(cache->GetDebugDesc(), "2/3(R/A)");

    Ref<CachedRenderNodeProperty> again = cache->Rent(renderScene, Tank("tank"), "tank"),
                                  third = cache->Rent(renderScene, Tank("tank"), "tank");
    EXPECT_EQ(again, first);
    EXPECT_NE(third, first) << "what came back twice has one user";
    EXPECT_EQ(again->Target(), node);
    // The place set by the last user, (5, 0, 5), is gone when the body is rented again.
    EXPECT_EQ(node->Position(), Vector3::Zero);

    Destroy(second->Target());  // with the tile that it stood on
    second->Return();
    // The two other tanks are still rented, so this Rent would meet the body whose node died if
    // the cache handed it out as it is. What comes must have a model with its points.
    EXPECT_TRUE(cache->Rent(renderScene, Tank("tank"), "tank")->GetAttachmentNode(Attachment::Head));

    Ref<Node> tile = Node::Create("tile");
    again->SetParent(tile, false);
    third->SetParent(tile, false);
    hut->Return();
    // Dispose destroys what lies in the cache, here the hut, but leaves alone what is still
    // rented.
    cache->Dispose();
    EXPECT_FALSE(hut->Target());
    EXPECT_TRUE(node);
    again->Return();
    EXPECT_FALSE(node) << "nobody would ever take it away";
    // Goes one step further than above: the cache object itself is released by its last holder
    // here, and a late Return must still destroy the body.
    cache = nullptr;
    third->Return();
    EXPECT_FALSE(third->Target());
    second->DestroyTarget();
    EXPECT_EQ(OpenBundles(), 0u);
}

TEST_F(RenderPropertiesTest, ParticlesPlayWhileTheyAreRented) {
    auto cache = Make<CategorizedParticleEffectCacheProperty>("ParticleEffectCacheRoot");
    // The template has playOnAwake off, so it is Rent that starts the particles.
    Ref<CachedParticleEffectProperty> smoke = cache->Rent(renderScene, Tank("smoke"), "");
    Ref<ParticleSystem> particles = smoke->Target()->Get<ParticleSystem>();
    Run(0.2);
    EXPECT_TRUE(particles->IsEmitting());
    EXPECT_FALSE(particles->Particles().empty());
    smoke->Return();
    EXPECT_FALSE(particles->IsEmitting());
    // Return stops new particles but lets the present ones live out their time, which takes less
    // than 2 seconds.
    Run(2);
    EXPECT_THAT(particles->Particles(), IsEmpty());
    // Hands out the same effect again, since its particle system emits once more. The result isn't
    // kept; the older reference returns it.
    cache->Rent(renderScene, Tank("smoke"), "");
    EXPECT_TRUE(particles->IsEmitting());
    smoke->Return();
    // Once everything is returned, Clear leaves neither entries nor open bundles.
    cache->Clear();
    EXPECT_EQ(cache->GetDebugDesc(), "0/0(R/A)");
    EXPECT_EQ(OpenBundles(), 0u);
}

TEST_F(RenderPropertiesTest, ARemoteBadgeStandsInANodeOfItsOwn) {
    auto cache = Make<CategorizedRemoteAssetBundleGameObjectCacheProperty>("badges");
    Ref<CachedRemoteAssetBundleGameObjectProperty> badge = cache->Rent(renderScene, Tank("hut"), "");
    badge->SetPosition({3, 0, 0});
    // The target is an empty holder that is moved; the loaded object is its first child and goes
    // along.
    EXPECT_EQ(badge->Target()->Child(0)->Position(), Vector3(3, 0, 0));
    badge->Return();
    // A returned badge keeps its bundle open for the next user. Dispose is what closes it.
    EXPECT_EQ(OpenBundles(), 1u);
    cache->Dispose();
    EXPECT_EQ(OpenBundles(), 0u);
}

// ---- effects ----

TEST_F(RenderPropertiesTest, AnEffectIsPlacedOnItsView) {
    Ref<Node> view = Node::CreateRect("view", nullptr, {400, 400});
    auto effect = Make<UIEffectProperty>();
    // Nothing is loaded yet, so this must simply do nothing.
    effect->Play();
    effect->Init(At("spark/prefab/spark"), "", view, {30, 40});
    EXPECT_EQ(effect->Target()->Parent(), view);
    EXPECT_EQ(effect->Target()->AnchoredPosition(), (Vector2{30, 40}));
    effect->Play();
    Ref<ParticleSystem> particles = effect->Target()->Get<ParticleSystem>();
    EXPECT_TRUE(particles->IsEmitting());
    effect->Stop();
    EXPECT_FALSE(particles->IsEmitting());
    // The asset doesn't exist. Init has removed the earlier effect all the same, so the view ends
    // up without children, and SetPos and Play must cope with having no target.
    effect->Init(At("spark/prefab/none"), "", view);
    effect->SetPos({1, 1});
    effect->Play();
    EXPECT_EQ(view->ChildCount(), 0u);
    effect->Dispose();
    EXPECT_EQ(OpenBundles(), 0u);
}

// The real line and mark, under a camera that looks straight down.
class MarchLineTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        // A square picture makes the view as wide as it is high.
        Screen::SetSize(640, 640);
        root = Node::Create("lines");
        Ref<Node> eye = Node::Create("eye");
        eye->SetPosition({5, 20, 0});
        // A quarter turn about x points the camera straight down at the ground.
        eye->SetRotation(Quaternion::Euler(90, 0, 0));
        Ref<Camera> target = eye->Add<Camera>();
        target->Orthographic = true;
        target->Size = 4;
        camera = Make<CameraProperty>("map", target, 0.0f);
        camera->SetProbe(Make<CameraProbeProperty>(
            "probe", CameraProbeProperty::Polygon{{-100, 100}, {100, 100}, {100, -100}, {-100, -100}}));
        // Brings the probe up to date with the camera. It has to be repeated when the camera
        // moves, as the second test does.
        camera->Probe()->InBorders(*target, 1, false);
    }
    void TearDown() override {
        // Dropped before the base class tears down; as members they would otherwise last until the
        // fixture's destructor.
        root = nullptr, camera = nullptr;
        EngineTest::TearDown();
    }
    Ref<Node> root;
    Ref<CameraProperty> camera;
};

TEST_F(MarchLineTest, ALineLiesOnTheGroundAndRunsToItsEnd) {
    auto line = Make<MarchLineProperty>(false);
    line->InitMarchLine({}, {1, 0, 0}, {}, 1);
    EXPECT_FALSE(line->Target()) << "nothing was loaded yet";
    line->LoadAndAttach(root);
    line->InitMarchLine({0, 0, 0}, {10, 0, 0}, {0.3f, 0.9f, 0.4f, 1}, 1);
    Ref<Mesh> mesh = line->Target()->Get<MeshRenderer>()->GetMesh();
    // The line is a flat quad along x, 0.28 wide, with 0.14 on either side of its axis.
    EXPECT_THAT(mesh->Vertices, ElementsAre(Vector3(0, 0, 0.14f), Vector3(10, 0, 0.14f), Vector3(10, 0, -0.14f),
                                            Vector3(0, 0, -0.14f)));
    // Takes the fraction only, because the coordinate may have run below zero: -0.14 gives 0.86.
    auto place = [&] { return mesh->Uv[0].x - std::floor(mesh->Uv[0].x); };
    Run(0.1);
    // In 0.1 seconds the texture has slid back by 0.14 at the start, which makes the pattern
    // travel towards the end of the line.
    EXPECT_NEAR(place(), 1 - 0.14, 1e-4);
    // 30 repeats over a length of 10, so 3 for each unit of length.
    EXPECT_NEAR(mesh->Uv[1].x - mesh->Uv[0].x, 30, 1e-4);

    auto mark = Make<LineMarkProperty>();
    mark->LoadAndAttach(root);
    mark->SetPosition({7, 0, 0});
    EXPECT_EQ(mark->Target()->Parent(), root);
    Frame();
    Picture("marchline");
    line->DestroyTarget();
    mark->DestroyTarget();
}

TEST_F(MarchLineTest, ALineOutsideTheViewIsNotDrawn) {
    auto line = Make<MarchLineProperty>(true);
    line->SetCamera(camera);
    line->LoadAndAttach(root);
    // Far from the camera, which looks down at (5, 0, 0).
    line->InitMarchLine({50, 0, 50}, {60, 0, 50}, {}, 1);
    Ref<MeshRenderer> renderer = line->Target()->Get<MeshRenderer>();
    EXPECT_FALSE(renderer->IsEnabled());
    line->InitMarchLine({-20, 0, 0}, {30, 0, 0}, {}, 1);
    EXPECT_TRUE(renderer->IsEnabled()) << "both ends lie outside, but it crosses the view";
    camera->Target()->GetNode()->SetPosition({5, 20, 40});
    camera->Probe()->InBorders(*camera->Target(), 1, false);
    // InitMarchLine isn't called again: the line has to notice by itself, as time passes, that the
    // view has left it.
    Run(0.2);
    EXPECT_FALSE(renderer->IsEnabled());
    // Takes the line's object away with its parent. Running on and destroying the target
    // afterwards must both cope with that.
    Destroy(root);
    Run(0.2);
    line->DestroyTarget();
}

}  // namespace
