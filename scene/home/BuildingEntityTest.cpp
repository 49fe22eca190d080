/*
 * Exercises the building entity against a scene fed from a small set of served bundles, some of
 * which must be downloaded first. A headquarters subclass counts how often a model has been shown
 * and can react in the middle of it. The tests follow placeholders during a download, changes of
 * state from within a notification, missing models, the effect of an unlocked building, and effect
 * entities that pass from one building to another.
 */
#include <gmock/gmock.h>

#include "config/types/BuildingType.h"
#include "devserver/DownloadTest.h"
#include "scene/effects/RenderEffectLayer.h"
#include "scene/home/BuildingEntity.h"

namespace {

using State = EnumBuildingDisplayState;

// Gives the entity an adjustable level and a look into ReloadHud, which OnModelShown calls once
// per shown model; timesShown thus counts a placeholder and the final model separately.
struct Headquarters : BuildingEntity {
    int32_t Level = 1;
    int timesShown = 0;
    Callback<> whenShown;

    Headquarters() { BuildingType = EnumBuildingType::MAIN; }
    int32_t BuildingLevel() const override { return Level; }
    void ReloadHud(bool) override {
        ++timesShown;
        whenShown();
    }
    std::string Shown() const {
        std::string names;
        for (const Ref<Node>& child : Render()->Target()->Children()) names += child->Name() + " ";
        return names;
    }
};

// The model of the first level is here; the others lie on a server, and the bundle of the third one lacks it.
class BuildingEntityTest : public DownloadTest {
protected:
    void SetUp() override {
        DownloadTest::SetUp();
        Serve({
            {"scene/homebuilding_400000_1/res/homebuilding_400000_1.template",
             "homebuilding_400000_1\n"
             "    + HomeBuildingInfo {\"unlockedEffectAssetBundleName\": \"home/prefab/creating\",\n"
             "        \"unlockedEffectAssetName\": \"creating\"}\n"
             "    attachments\n        effect\n"},
            {"scene/homebuilding_400000_2/res/homebuilding_400000_2.template",
             "homebuilding_400000_2\n    attachments\n        Effect_1\n        Effcet_2\n        center\n"},
            {"scene/homebuilding_400000_3/res/other.template", "other\n"},
            {"scene/homebuilding_411000_1/res/other.template", "other\n"},
            {"scene/home/prefab/creating.template", "creating\n"},
            {"scene/home/prefab/unknownbuilding.template", "unknownbuilding\n"},
            {"scene/e_buildings_updatefinished/res/e_buildings_updatefinished.template",
             "e_buildings_updatefinished\n"
             "    + EffectPlayer {\"duration\": 1}\n"
             "    + ParticleSystem {\"loop\": true, \"rate\": 10, \"playOnAwake\": false}\n"},
            {"groups.txt", "far {\"storage\": \"Scene\", \"bundles\": [\"homebuilding_400000_[23]/*\"]}\n"},
        });
    }
    void TearDown() override {
        // The buildings let go of their bundles first, then the layers theirs; the loaded bundles
        // are counted last, so that the number shows what was left over.
        for (const Ref<Headquarters>& each : built) each->Clear();
        built.clear();
        Scene().LayerManager.OnUnload();
        EXPECT_EQ(AssetBundleLoader::LoadedInstances().size(), 0u) << "bundles that nobody gave back";
        DownloadTest::TearDown();
    }

    SceneObjectContext& Scene() { return mManager->Scene()->SceneContext(); }
    // The building has no node yet, so tests call CreateRender themselves. TearDown clears
    // whatever is listed in `built`.
    Ref<Headquarters> Build(int32_t level) {
        Ref<Headquarters> building = Make<Headquarters>();
        building->Level = level;
        building->SetSceneContext(Scene());
        built.push_back(building);
        return building;
    }

    std::vector<Ref<Headquarters>> built;
};

TEST_F(BuildingEntityTest, ALowerLevelStandsThereWhileTheModelDownloads) {
    Ref<Headquarters> main = Build(2);
    EXPECT_FALSE(main->SwitchDisplayState(State::Normal)) << "it has no place yet";
    main->CreateRender({}, 0);
    // Level 2 isn't here yet, so level 1 is the placeholder: timesShown is 1 now and 2 once the
    // download has replaced it.
    EXPECT_TRUE(main->SwitchDisplayState(State::Normal));
    EXPECT_EQ(main->Shown(), "homebuilding_400000_1 ");
    EXPECT_EQ(main->timesShown, 1);
    RunUntil([&] { return main->timesShown == 2; });
    EXPECT_EQ(main->Shown(), "homebuilding_400000_2 ");
    EXPECT_EQ(main->BuildingRenderer()->CustomEffects.size(), 2u);
    EXPECT_TRUE(main->BuildingRenderer()->Center);
    EXPECT_FALSE(main->BuildingRenderer()->Level);

    Ref<Headquarters> next = Build(3);
    next->CreateRender({}, 0);
    next->SwitchDisplayState(State::Normal);
    EXPECT_EQ(next->Shown(), "homebuilding_400000_2 ") << "by now that one is here";
    Run(1);
    EXPECT_EQ(next->Shown(), "homebuilding_400000_2 ") << "its own never comes";
    // Had the download led to a model, OnModelShown would have run again and made it 2.
    EXPECT_EQ(next->timesShown, 1);
}

TEST_F(BuildingEntityTest, WhoeverHearsOfItMayChangeIt) {
    Ref<Headquarters> main = Build(2);
    main->CreateRender({}, 0);
    // A raw pointer, since a counted reference in the building's own callback would keep the
    // building alive for good.
    main->whenShown = [main = main.Raw()] {
        // The check for Normal ends the recursion, as the nested switch calls whenShown again in
        // the state Creating.
        if (main->BuildingDisplayState() == State::Normal) main->SwitchDisplayState(State::Creating);
    };
    EXPECT_TRUE(main->SwitchDisplayState(State::Normal));
    EXPECT_EQ(main->BuildingDisplayState(), State::Creating);
    Run(1);
    // The level 2 model has had time to arrive by now, but its renderer was replaced, so it
    // mustn't show up.
    EXPECT_EQ(main->Shown(), "creating ");

    main->whenShown = [main = main.Raw()] { main->DestoryRender(); };
    EXPECT_FALSE(main->SwitchDisplayState(State::Normal));
    EXPECT_FALSE(main->ReadyToRender());
}

TEST_F(BuildingEntityTest, ABuildingWithoutAModelStillStandsThere) {
    Ref<Headquarters> hospital = Build(1);
    hospital->BuildingType = EnumBuildingType::HOSPITAL;
    hospital->CreateRender({}, 0);
    EXPECT_TRUE(hospital->SwitchDisplayState(State::Normal));
    EXPECT_EQ(hospital->Shown(), "unknownbuilding ");
    hospital->BuildingType = EnumBuildingType::STONE;  // of which there is not even a bundle
    EXPECT_TRUE(hospital->SwitchDisplayState(State::Normal));
    EXPECT_EQ(hospital->Shown(), "unknownbuilding ");
}

TEST_F(BuildingEntityTest, WhatIsUnlockedShinesUntilItsModelIsAnotherOne) {
    Ref<Headquarters> main = Build(1);
    main->CreateRender({}, 0);
    // No model stands there yet, so this call has no effect.
    main->UnlockedEffect(true);
    main->SwitchDisplayState(State::Normal);
    main->UnlockedEffect(true);
    main->UnlockedEffect(true);
    EXPECT_EQ(main->BuildingRenderer()->Effect->ChildCount(), 1u);
    // The new model brings OnModelShown, whose UnlockedEffect(false) empties the Effect node.
    main->SwitchDisplayState(State::Upgrading);
    EXPECT_EQ(main->BuildingRenderer()->Effect->ChildCount(), 0u);
}

TEST_F(BuildingEntityTest, AnEffectThatHasEndedBelongsToTheNextBuilding) {
    auto build = [&](float x) {
        Ref<Headquarters> main = Build(1);
        main->CreateRender({x, 0, 0}, 1);
        EXPECT_TRUE(main->SwitchDisplayState(State::Normal));
        return main;
    };
    const auto finished = EnumBuildingEffectType::E_Buildings_UpdateFinished;
    Ref<Headquarters> first = build(0), second = build(10);
    auto plays = [&](RenderEffectEntity& effect) {
        return Scene().Layer<RenderEffectLayer>()->TryGetEntity(effect.EntityID()) != nullptr;
    };

    Ref<RenderEffectEntity> effect = first->PlayEffect(finished);
    ASSERT_TRUE(effect != nullptr);
    EXPECT_EQ(first->PlayEffect(finished), effect);
    // Longer than the effect's duration of 1, so it ends and leaves the first building's list.
    Run(1.1);
    EXPECT_EQ(second->PlayEffect(finished), effect) << "it is used again";
    // The first building no longer knows the id; with a stale one it would stop the effect that
    // now belongs to the second.
    first->StopEffect(finished);
    EXPECT_TRUE(plays(*effect));
    Run(1.1);
    EXPECT_FALSE(plays(*effect));
}

}  // namespace
