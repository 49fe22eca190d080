/*
 * Checks the configs with a small packed asset, and the index of bundles with a list made by hand.
 * The first test follows one config from loading through the store to its removal. In the second,
 * the calls build on each other, because VerifyAssetIndex changes the names that the next call
 * gets.
 */
#include "scene/renderconfigs/RenderConfigs.h"

#include <gmock/gmock.h>

#include "app/ContentTypes.h"
#include "engine/test/EngineTest.h"
#include "scene/renderconfigs/AssetBundleIndex.h"
#include "tools/pack/PackedContent.h"

using testing::ElementsAre;

namespace {

class RenderConfigsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
    }
};

TEST_F(RenderConfigsTest, AConfigIsFoundByItsNameAndByItsBundle) {
    // Hurt_Effect is listed before Death_Effect, so a search that merely took the first entry
    // would return "smoke" and fail below.
    PackedContent content(
        {{"scene/tank_a/prefab/tank_a_config.asset",
          "EntityRenderConfig {\"effects\": [{\"name\": \"Hurt_Effect\", \"assetBundleName\": \"smoke\"},"
          " {\"name\": \"Death_Effect\", \"manifest\": \"effect\", \"assetBundleName\": \"fire\"}]}\n"}});
    ASSERT_THAT(content.problems, ElementsAre());
    RenderConfigTotalManager& configs = RenderConfigTotalManager::Instance();
    Ref<EntityRenderConfig> tank = configs.GetRenderConfig<EntityRenderConfig>("Tank A");
    ASSERT_TRUE(tank);
    // The same object is expected, not an equal one: all three spellings have to reach one entry
    // of the store.
    EXPECT_EQ(configs.GetRenderConfig<EntityRenderConfig>("tank_a/prefab/tank_a_config.assetbundle"), tank);
    EXPECT_EQ(configs.GetRenderConfig<EntityRenderConfig>("tank_a/prefab/tank_a_config.ab"), tank);
    // This config exists but is of another class, so the cast fails. "Tank B" has no asset at all.
    EXPECT_FALSE(configs.GetRenderConfig<WeaponRenderConfig>("Tank A"));
    EXPECT_FALSE(configs.GetRenderConfig<EntityRenderConfig>("Tank B"));

    using Effect = PartsRenderConfig::EffectName;
    EXPECT_EQ(tank->FindEffect(Effect::Death_Effect)->AssetBundleName, "fire");
    EXPECT_FALSE(tank->FindEffect(Effect::Attack_Effect));

    // The tank's kind is Entity (8), which shares no bit with Hero (16), so it stays.
    configs.Clear(static_cast<int32_t>(RenderConfigFlag::Hero));
    EXPECT_EQ(configs.GetRenderConfig<EntityRenderConfig>("Tank A"), tank);
    configs.Clear(static_cast<int32_t>(RenderConfigFlag::All));
    // The tank variable keeps the old config alive, so the newly loaded one can't have the same
    // address.
    EXPECT_NE(configs.GetRenderConfig<EntityRenderConfig>("Tank A"), tank);
}

TEST_F(RenderConfigsTest, BundlesGetTheirPlacesInTheIndex) {
    Ref<AssetBundleIndex> index = Node::Create("index")->Add<AssetBundleIndex>();
    for (const char* name : {"other.ab", "tanks.ab"}) index->infoList.push_back({.bundleName = name});
    std::vector<std::string> names = {"tanks.data", "", "ui/main"}, texts = {"7", "7", "7"};
    std::vector<int32_t> places;
    index->VerifyAssetIndex(true, names, places);
    EXPECT_THAT(names, ElementsAre("tanks.assetbundle", "", "ui/main.assetbundle"));
    // "tanks.data" is found as "tanks.ab" at position 1. "ui/main.ab" isn't listed, and its 0 is
    // just the start value of the grown list.
    EXPECT_THAT(places, ElementsAre(1, -1, 0));
    // The names end in ".assetbundle" by now, but the lookup exchanges that for ".ab" again, so
    // the tanks are still found. The "7" shows that an unknown bundle leaves its text alone.
    index->VerifyAssetIndex(true, names, texts);
    EXPECT_THAT(texts, ElementsAre("1", "-1", "7"));
    // Without encryption "tanks.assetbundle" is looked up as it stands, and the list has only
    // ".ab" names. The texts are reset within the call, so that no earlier result is left in them.
    index->VerifyAssetIndex(false, names, texts = {"7", "7", "7"});
    EXPECT_THAT(texts, ElementsAre("7", "-1", "7"));

    AssetBundleInfo info{.assetList = {"Assets/Art/Hero.asset"}};
    for (const char* name : {"hero", "HERO.asset", "assets/art/hero.ASSET"}) EXPECT_TRUE(info.HasAsset(name)) << name;
    EXPECT_FALSE(info.HasAsset("art"));

    EXPECT_EQ(AssetBundleIndex::GetManifestType("Assets/Res/weaponeffects/a.asset"), ManifestType::effect);
    // Covers backslashes as well as a match in the middle of a word: "equipment" holds "ui".
    EXPECT_EQ(AssetBundleIndex::GetManifestType("Assets\\Res\\equipment\\b"), ManifestType::ui);
    EXPECT_EQ(AssetBundleIndex::GetManifestType("hero"), ManifestType::none);
}

}  // namespace
