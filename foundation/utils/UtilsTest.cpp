/*
 * Pins down a few helpers that have nothing to do with one another: paths of shared asset bundles,
 * colours typed as text, tints for particles, accessors held one to a class, and sharing through a
 * platform. Each test stands alone. The share test gets the phone's answers from handlers that it
 * sets on PhoneBridge.
 */
#include "app/platform/PlatformShareHelper.h"
#include "assets/bundles/AssetPathUtils.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/device/PhoneBridge.h"
#include "engine/test/EngineTest.h"
#include "engine/world/ParticleRenderer.h"
#include "foundation/utils/DataAccessor.h"
#include "foundation/utils/Util.h"

namespace {

class UtilsTest : public EngineTest {};

TEST_F(UtilsTest, BundlesOfSharedModels) {
    using namespace AssetPathUtils;
    EXPECT_EQ(GetAirPlaneAbFullPath("Plane_A").AssetBundleName(), "plane_a/res.assetbundle");
    EXPECT_EQ(ChangeBigMapAsset(GetBigMapCollectCarPath()).AssetBundleName(), "truck/bigmap_res.assetbundle");
    EXPECT_EQ(GetBigMapTurkleyButtle().Fly.AssetBundleName(),
              "effect_rts/prefab/projectile/e_artillery_fly.assetbundle");
    EXPECT_EQ(GetHomeMatrixResInfo(ArmyType::ARM_CAVALRY).Name, "Home_Infantry");
    EXPECT_TRUE(GetHomeMatrixResInfo(ArmyType::ARM_TURRET).Bundle.IsEmpty());
}

TEST_F(UtilsTest, ColoursAsTheyAreTyped) {
    Color color;
    // Blanks and a full-width comma are accepted. Channels are divided by 255, so 128 becomes 128
    // / 255, and alpha is 1.
    EXPECT_EQ(Util::ToColor(" 255，0, 128 ", color), "");
    EXPECT_EQ(color, (Color{1, 0, 128 / 255.0f, 1}));
    EXPECT_EQ(Util::ToColor("255,0", color), "The text is no colour");
    EXPECT_EQ(Util::ToColor("0,x,0", color), "The colour's green can't be read");
    // The failed call has replaced the colour of the first one, so a caller can't count on its old
    // value after an error.
    EXPECT_EQ(color, Color());
}

TEST_F(UtilsTest, ParticlesAreTintedAtEveryDepth) {
    const Ref<Node> root = Node::Create("root");
    const Ref<Node> spark = Node::Create("spark", Node::Create("middle", root));
    spark->Add<ParticleSystem>();
    const Ptr<ParticleRenderer> renderer = spark->Add<ParticleRenderer>();
    ParticleSystemHelper::SetMaterialColor(root, {1, 0, 0, 1});
    EXPECT_EQ(renderer->SharedMaterial()->GetColor("_TintColor"), (Color{1, 0, 0, 1}));
}

TEST_F(UtilsTest, OneAccessorForEachClass) {
    // A local struct can't use the test's automatic variables, so the log is static and has to be
    // cleared.
    static std::string calls;
    struct Accessor : DataAccessor {
        void OnActivate() override { calls += "on "; }
        void OnRelease() override { calls += "off "; }
    };
    calls.clear();
    // The first Take activates, the second returns the same object, Dispose releases it, the next
    // Take activates anew and RemoveAllAccessor releases that one.
    EXPECT_EQ(DataAccessor::Take<Accessor>(), DataAccessor::Take<Accessor>());
    DataAccessor::Take<Accessor>()->Dispose();
    DataAccessor::Take<Accessor>();
    DataAccessor::RemoveAllAccessor();
    EXPECT_EQ(calls, "on off on off ");
}

TEST_F(UtilsTest, AShareThatIsCancelledCallsNobody) {
    const Ptr<IPlatformShare> facebook = PlatformShareHelper::Instance().GetSharePlatform(EnumSharePlatform::Facebook);
    EXPECT_FALSE(PlatformShareHelper::Instance().GetSharePlatform(EnumSharePlatform{1}));
    int shared = 0;
    const auto share = [&] {
        facebook->ShareContentWithUrl("title", "text", "https://example.org/", "", [&] { ++shared; });
    };
    // The refusal comes first: shared stays 0, and then the agreement raises it to 1.
    for (const bool agrees : {false, true}) {
        PhoneBridge::Answer("Facebook", "shareLink", [agrees](const BridgeArguments&) { return JsonValue(agrees); });
        share();
        EXPECT_EQ(shared, agrees ? 1 : 0);
    }
}

}  // namespace
