/*
 * Checks that an ended effect passes to another building and that its former user can't stop it
 * any more. The test packs its own hut and an effect with a duration of 1, then builds two huts
 * that ask for the same effect in turn, with time running in between.
 */
#include <gmock/gmock.h>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingType.h"
#include "engine/test/EngineTest.h"
#include "scene/core/SceneSystem.h"
#include "scene/effects/RenderEffectLayer.h"
#include "scene/home/BuildingEntity.h"
#include "tools/PackedContent.h"

namespace {

struct Hut : BuildingEntity {
    Hut() { BuildingType = EnumBuildingType::CELLAR; }
    BuildingRenderParam RenderParam() const override {
        return {
            .BuildingType = BuildingType, .AssetName = "hut", .Locator = AssetBundleLocator::CreateWithFix("hut/res")};
    }
};

class RenderEffectTest : public EngineTest {};

TEST_F(RenderEffectTest, AnEffectThatHasEndedBelongsToTheNextBuilding) {
    PackedContent content(
        {{"scene/hut/res/hut.template", "hut\n    attachments\n        effect  {\"position\": [0, 2, 0]}\n"},
         {"scene/e_buildings_updatefinished/res/e_buildings_updatefinished.template",
          "e_buildings_updatefinished\n"
          "    + EffectPlayer {\"duration\": 1}\n"
          "    + ParticleSystem {\"loop\": true, \"rate\": 10, \"playOnAwake\": false}\n"}});
    ASSERT_THAT(content.problems, testing::IsEmpty());
    Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
    Ref<SceneSystem> system = Make<SceneSystem>(*manager);
    SceneObjectContext& scene = system->Context();
    // The effect layer is the only one registered here.
    scene.Layers.OnInit({RegisterLayer<RenderEffectLayer>()});
    auto build = [&](float x) {
        Ref<Hut> hut = Make<Hut>();
        hut->SetSceneContext(scene);
        hut->CreateRender({x, 0, 0}, 1);
        EXPECT_TRUE(hut->SwitchDisplayState(EnumBuildingDisplayState::Normal));
        return hut;
    };
    const auto finished = EnumBuildingEffectType::E_Buildings_UpdateFinished;
    Ref<Hut> first = build(0), second = build(10);

    Ref<RenderEffectEntity> effect = first->PlayEffect(finished);
    ASSERT_TRUE(effect.WasSet());
    // It is still playing, so asking again gives the same entity.
    EXPECT_EQ(first->PlayEffect(finished), effect);
    // 1.1 is more than the duration of 1, so the effect has ended and been parked.
    Run(1.1);
    EXPECT_EQ(second->PlayEffect(finished), effect) << "it is used again";
    // The entity kept its id when it was reused. If the first hut still remembered it, this call
    // would stop the second hut's effect.
    first->StopEffect(finished);
    EXPECT_TRUE(scene.Layer<RenderEffectLayer>()->TryGetEntity(effect->EntityID()).WasSet());
    Run(1.1);
    // Parked again at its end: the object is kept, but the manager no longer knows the id.
    EXPECT_FALSE(scene.Layer<RenderEffectLayer>()->TryGetEntity(effect->EntityID()).WasSet());

    first->Clear();
    second->Clear();
    scene.Layers.OnUnload();
}

}  // namespace
