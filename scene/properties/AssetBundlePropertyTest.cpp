/*
 * Checks how models and assets are loaded out of bundles that are at hand or must first be
 * downloaded, and how they are replaced and given back. The node tests start loads on one shared
 * property under one parent. Their callbacks append a name or "none " to `told`, which thus keeps
 * the order of calls, while `Children` shows what hangs under the parent at that moment. The last
 * test works on typed asset properties instead. After each test the fixture disposes the shared
 * property and expects that no bundle is still loaded.
 */
#include <gmock/gmock.h>

#include "devserver/DownloadTest.h"
#include "engine/draw/Material.h"
#include "scene/properties/AssetBundleProperty.h"

namespace {

using testing::IsEmpty;

constexpr EnumLoaderType scene = EnumLoaderType::Scene;

// Tanks, crews and flags lie on a server; the box that stands in their place is here.
class AssetBundlePropertyTest : public DownloadTest {
protected:
    void SetUp() override {
        DownloadTest::SetUp();
        // Only the bundles under far/prefab are named in groups.txt. Their first load answers
        // `Downloading`, while those under near answer within the call.
        Serve({{"scene/far/prefab/tank.template", "tank\n"},
               {"scene/far/prefab/crew.template", "crew\n"},
               {"scene/far/prefab/flag.template", "flag\n"},
               {"scene/near/prefab/box.template", "box\n"},
               {"scene/near/res/paint.asset", "Material red\n"},
               {"groups.txt", "far {\"storage\": \"Scene\", \"bundles\": [\"far/prefab/*\"]}\n"}});
        parent = Node::Create("parent");
        model = Make<AssetBundleGameObjectProperty>("model", true);
    }
    void TearDown() override {
        // `model` must not be null here, so a test that drops it has to make a new one. Disposing
        // comes before the count, as a bundle still in use would be counted.
        model->Dispose();
        EXPECT_EQ(AssetBundleLoader::LoadedInstances().size(), 0u) << "bundles that nobody gave back";
        parent = nullptr, model = nullptr;
        DownloadTest::TearDown();
    }

    // The placeholder and the wanted object both report through `Tell`, so "box tank " means that
    // the box was shown first and the tank replaced it.
    int32_t Load(const char* name, const char* asset = "", const char* placeholder = nullptr) {
        AssetBundleGameObjectProperty::Placeholder stand;
        if (placeholder)
            stand = {AssetBundleLocator::CreateWithFix(placeholder), "", [this](Ptr<Node> node) { Tell(node); }};
        return model->ReAsyncloadSelfAsset(scene, parent, AssetBundleLocator::CreateWithFix(name), asset,
                                           Callback<Ptr<Node>>([this](Ptr<Node> node) { Tell(node); }), stand);
    }
    void Tell(Ptr<Node> node) { told += node ? node->Name() + " " : "none "; }
    std::string Children() const {
        std::string names;
        for (const Ref<Node>& child : parent->Children()) names += child->Name() + " ";
        return names;
    }

    Ref<Node> parent;
    Ref<AssetBundleGameObjectProperty> model;
    std::string told;
};

TEST_F(AssetBundlePropertyTest, AnotherObjectStandsInItsPlaceUntilItIsHere) {
    EXPECT_EQ(Load("far/prefab/tank", "", "near/prefab/box"), Downloading);
    EXPECT_EQ(told, "box ");
    EXPECT_EQ(Children(), "box ");
    RunUntil([&] { return told != "box "; });
    EXPECT_EQ(told, "box tank ");
    EXPECT_EQ(Children(), "tank ");
    EXPECT_EQ(Load("far/prefab/tank"), Loaded) << "it is here now";
    EXPECT_EQ(told, "box tank tank ");
    EXPECT_EQ(Children(), "tank ");
    // An unknown bundle takes the earlier model away and does not call back. The missing asset
    // below returns the same code, but its bundle exists and the callback gets null.
    EXPECT_EQ(Load("nowhere"), UnknownBundle);
    EXPECT_EQ(Children(), "");
    EXPECT_EQ(told, "box tank tank ");
    EXPECT_EQ(Load("near/prefab/box", "crate"), UnknownBundle) << "the bundle is here, but not what was wanted";
    // `told` is set back after the comparison, so the "none " expected at the end can only come
    // from the load whose placeholder is missing.
    EXPECT_EQ(std::exchange(told, "box tank tank "), "box tank tank none ");
    EXPECT_EQ(Load("far/prefab/crew", "", "near/prefab/none"), CannotLoadPlaceholder);
    EXPECT_EQ(told, "box tank tank none ");
}

TEST_F(AssetBundlePropertyTest, OnlyTheLatestLoadCallsBack) {
    Load("far/prefab/tank", "", "near/prefab/box");
    Load("far/prefab/crew");
    EXPECT_EQ(Children(), "") << "the box went with its load";
    RunUntil([&] { return told != "box "; });
    // The extra second gives the replaced tank load time to call back, which it must not do.
    Run(1);
    EXPECT_EQ(told, "box crew ");
    EXPECT_EQ(Children(), "crew ");

    // A callback that lets go of all of it.
    AssetBundleGameObjectProperty::Placeholder box{AssetBundleLocator::CreateWithFix("near/prefab/box"), "",
                                                   [this](Ptr<Node>) { model = nullptr; }};
    // The placeholder is at hand, so its callback runs inside this call and drops the test's
    // reference to the property that is still loading.
    model->ReAsyncloadSelfAsset(
        scene, parent, AssetBundleLocator::CreateWithFix("far/prefab/flag"), "", [this](Ptr<Node> node) { Tell(node); },
        box);
    Run(1);
    EXPECT_EQ(told, "box crew ");
    EXPECT_EQ(Children(), "");
    model = Make<AssetBundleGameObjectProperty>("model", true);

    // A callback that starts the next load.
    model->ReAsyncloadSelfAsset(scene, parent, AssetBundleLocator::CreateWithFix("near/prefab/box"), "",
                                [this](Ptr<Node>) { Load("far/prefab/crew"); });
    // The crew was downloaded earlier, so the inner load finishes inside the outer callback. Its
    // node replaces the box that had just been made.
    EXPECT_EQ(told, "box crew crew ");
    EXPECT_EQ(Children(), "crew ");
    model->Dispose();
    EXPECT_EQ(Children(), "");
}

TEST_F(AssetBundlePropertyTest, WhatArrivesTooLateIsNotMade) {
    Load("far/prefab/tank", "", "near/prefab/box");
    model->Dispose();
    Run(1);
    EXPECT_EQ(told, "box ");
    EXPECT_EQ(Children(), "");

    // A disposed property can be used again.
    Load("far/prefab/crew", "captain", "near/prefab/box");
    RunUntil([&] { return told != "box box "; });
    EXPECT_EQ(told, "box box none ") << "the bundle came without what was wanted";
    EXPECT_EQ(Children(), "");

    EXPECT_EQ(Load("far/prefab/flag"), Downloading);
    // The parent goes during the download, so the load ends with one call that carries null.
    Destroy(parent);
    RunUntil([&] { return told != "box box none "; });
    EXPECT_EQ(told, "box box none none ") << "there is nowhere to put it";
    EXPECT_FALSE(model->Target());
}

TEST_F(AssetBundlePropertyTest, AnAssetIsSharedOrCopied) {
    const AssetBundleLocator paint = AssetBundleLocator::CreateWithFix("near/res");
    auto own = Make<AssetBundleProperty<Material>>("own"), shared = Make<AssetBundleProperty<Material>>("shared");
    ASSERT_TRUE(own->ReloadSelfManagedAsset(scene, paint, "red"));
    Ref<Material> original = shared->LoadAssetNotInstance(scene, paint, "red");
    EXPECT_FALSE(shared->Target()) << "only its bundle is held";
    EXPECT_NE(own->Target(), original);
    auto load = [&](const char* name, bool isInstance) {
        return shared->ReAsyncloadIndependentAsset(
            scene, paint, name, Callback<Ptr<Material>>([&](Ptr<Material> material) {
                // Comparing pointers tells the shared asset from a copy; null is tested first, for
                // an asset that the bundle lacks.
                told += !material ? "none " : material == original ? "shared " : "copy ";
            }),
            isInstance);
    };
    EXPECT_EQ(load("red", false), Loaded);
    EXPECT_EQ(load("red", true), Loaded);
    EXPECT_EQ(load("blue", true), UnknownBundle);
    EXPECT_EQ(told, "shared copy none ");
    own->Dispose();
    shared->Dispose();
}

}  // namespace
