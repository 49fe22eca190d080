/*
 * Checks bundles from the naming of a locator through opening, use counts and release to late
 * downloads and the saved database. Tests that open bundles first pack a small content of their
 * own with PackedContent, then load through AssetBundleLoader and compare what Open() lists with
 * the expected counts. Handles keep bundles open, so the moment at which a handle is disposed or
 * leaves its scope is part of what is tested.
 */
#include <gmock/gmock.h>

#include "assets/bundles/AssetBundleDatabaseValidator.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "assets/download/DownloadService.h"
#include "engine/assets/Bind.h"
#include "engine/test/EngineTest.h"
#include "tools/pack/PackedContent.h"

using testing::ElementsAre;

namespace {

constexpr EnumLoaderType ui = EnumLoaderType::Ui, scene = EnumLoaderType::Scene;

class BundlesTest : public EngineTest {
protected:
    static AssetBundleLocator At(const char* name) { return AssetBundleLocator::CreateWithFix(name); }
    // The open bundles, each with its direct and indirect users.
    static std::vector<std::string> Open() {
        // Only the first three characters of a name are kept: "a/res.assetbundle" with one direct
        // and one indirect user reads "a/r 1/1". Bundles in one test must therefore differ within
        // these three.
        std::vector<std::string> open;
        for (const Ref<AssetBundleInstance>& each : AssetBundleLoader::LoadedInstances())
            open.push_back(each->GetAssetBundleLocator().ToString().substr(0, 3) + " " +
                           std::to_string(each->DirectRefCount()) + "/" + std::to_string(each->IndirectRefCount()));
        return open;
    }
};

TEST_F(BundlesTest, NamesBecomeLocators) {
    EXPECT_EQ(At("UI/Foo").ToString(), "ui/foo.assetbundle");
    EXPECT_EQ(At("ui/foo.assetbundle").ToString(), "ui/foo.assetbundle");
    // The ending is recognised only in lower case, in the name as given; in any other spelling it
    // is lowered with the rest and a second one is added.
    EXPECT_EQ(At("UI/Foo.AssetBundle").ToString(), "ui/foo.assetbundle.assetbundle");
    EXPECT_NE(AssetBundleGroupLocator(ui, "a"), AssetBundleGroupLocator(scene, "a"));
    EXPECT_EQ(AssetBundleGroupLocator(ui, "common").ToString(), "common:Ui");
}

TEST_F(BundlesTest, ABundleStaysOpenWhileItOrWhatNeedsItIsUsed) {
    PackedContent content({{"ui/a/res/text.txt", "shown"},
                           {"ui/b/res/b.asset", "AnimatorController\n"},
                           {"ui/c/prefab/c.template", "c\n"}});
    // Ends the test here if the content can't be packed, since the counts below would then say
    // nothing.
    ASSERT_THAT(content.problems, ElementsAre());
    // Entered by hand, because the text of c's template refers to neither a nor b.
    AssetBundleLoader::GetStorage(ui)->AddAllDependencies("c/prefab/c.assetbundle",
                                                          {"a/res.assetbundle", "b/res.assetbundle"});
    auto view = AssetBundleLoader::LoadPrefabAsDisposable(ui, At("c/prefab/c"), "");
    // The copy shares the use of the first handle: a/res is expected with one direct user, not
    // two. Its indirect user is c, which depends on it.
    auto text = AssetBundleLoader::LoadAssetAsDisposable<BytesAsset>(ui, At("a/res"), "text"), again = text;
    // There is no such bundle in the content. It is still listed with a direct user, and its
    // handle has to be disposed like any other, but it gives no asset.
    auto unknown = AssetBundleLoader::LoadAssetAsDisposable<BytesAsset>(ui, At("x/res"), "");
    EXPECT_THAT(Open(), ElementsAre("a/r 1/1", "b/r 0/1", "c/p 1/0", "x/r 1/0"));
    EXPECT_FALSE(unknown.LoomEngineAsset());

    // A reference to the asset itself, which doesn't count as a use of the bundle.
    Ref<BytesAsset> shown = text.LoomEngineAsset();
    text.Dispose();
    again.Dispose();
    EXPECT_FALSE(text.LoomEngineAsset());
    // With both handles gone a/res has no direct user left, yet it stays open because c is still
    // in use.
    EXPECT_THAT(Open(), ElementsAre("a/r 0/1", "b/r 0/1", "c/p 1/0", "x/r 1/0"));
    // Closing c also takes the indirect use from a and b, so all three go at once.
    view.Dispose();
    unknown.Dispose();
    EXPECT_THAT(Open(), ElementsAre());
    EXPECT_EQ(shown->Bytes, "shown") << "what is still shown lives on";
}

TEST_F(BundlesTest, AHundredViewsLeaveNothingOpen) {
    PackedContent content(
        {{"ui/a/prefab/view.template", "view {\"open\": true}\n    + ClipPlayer {\"defaultClip\": \"a/res:clip\"}\n"},
         {"ui/a/res/clip.asset", "AnimationClip\n"}});
    ASSERT_THAT(content.problems, ElementsAre());
    auto openAndClose = [] {
        auto handle = AssetBundleLoader::LoadPrefabAsDisposable(ui, At("a/prefab/view"), "");
        Ref<Node> view = handle.LoomEngineAsset()->Clone();
        // The template has no node at this path, so whatever a failed binding leaves behind is
        // counted too.
        Bind<Node>(view, "Top/mTitle");
        Frame();
        Destroy(view);
        Frame();
    };
    // One round before counting, so that objects made at first use and then kept are in both
    // counts. After that, even one object lost per view would show as a difference of 100.
    openAndClose();
    auto before = LiveObjects::Count();
    for (int i = 0; i < 100; ++i) openAndClose();
    EXPECT_EQ(LiveObjects::Count(), before);
    EXPECT_THAT(Open(), ElementsAre());
}

TEST_F(BundlesTest, AHandleFromBeforeAClearTakesNothingFromLaterOnes) {
    PackedContent content({{"ui/a/res/text.txt", "shown"}});
    auto old = AssetBundleLoader::LoadAssetAsDisposable<BytesAsset>(ui, At("a/res"), "");
    AssetBundleLoader::Clear();
    auto later = AssetBundleLoader::LoadAssetAsDisposable<BytesAsset>(ui, At("a/res"), "");
    // The old handle belongs to the instance from before Clear. If it lowered the count of the new
    // one under the same name, that would drop from 1 to 0 and the bundle would close under its
    // user.
    old.Dispose();
    EXPECT_THAT(Open(), ElementsAre("a/r 1/0"));
}

TEST_F(BundlesTest, ADownloadedBundleOpensAtItsNextUse) {
    PackedContent content({{"scene/far/prefab/tower.template", "tower\n"},
                           {"groups.txt", "far {\"storage\": \"Scene\", \"bundles\": [\"far/*\"]}\n"}});
    AssetBundleLocator tower = At("far/prefab/tower");
    // This handle is held to the end of the test, so the later loads also show that an opening
    // that failed isn't reused as the answer for good.
    auto early = AssetBundleLoader::LoadPrefabAsDisposable(scene, tower, "");
    EXPECT_FALSE(early.LoomEngineAsset());

    std::string digest = AssetBundleLoader::GetDigestByAssetBundleName(scene, tower);
    std::string place = AssetBundleLoader::GetStorage(scene)->GetResourcePath(tower);
    EXPECT_EQ(place, "data/Bundles/android/moba_remote/far/prefab/tower.assetbundle_" + digest);
    const std::string cached = LoaderConfig::GetTheRemoteBundlesCachePath(scene, tower);
    Files::Write(cached, "damaged");
    // Existence is judged without reading the content, so the damaged file counts as present until
    // a load tries to open it.
    EXPECT_TRUE(AssetBundleLoader::IsAssetBundleExist(scene, tower));
    EXPECT_TRUE(DownloadService::IsDownloaded(cached));
    auto damaged = AssetBundleLoader::LoadPrefabAsDisposable(scene, tower, "");
    EXPECT_FALSE(AssetBundleLoader::IsAssetBundleExist(scene, tower)) << "it will be downloaded anew";
    EXPECT_FALSE(DownloadService::IsDownloaded(cached));

    std::string served = content.folder + "/package-server/qv/de_rered_or/bundles/android/moba_remote/" + digest;
    // Does by hand what a download does: the server's file, named by its digest alone, is put at
    // the cache path.
    Files::Write(cached, Files::Read(served).value());
    auto late = AssetBundleLoader::LoadPrefabAsDisposable(scene, tower, "");
    EXPECT_TRUE(late.LoomEngineAsset());
    EXPECT_TRUE(AssetBundleLoader::IsAssetBundleExist(scene, tower));
}

TEST_F(BundlesTest, ADatabaseComesBackAsSaved) {
    AssetBundleDatabase built, read;
    built.AddGroupConfig("near", EnumAssetBundleLocation::Local, 1).AddAssetBundleName("a/prefab/a.assetbundle");
    // Adding a group again keeps its first settings: "near" remains Local with priority 1, and
    // only gains a second bundle.
    built.AddGroupConfig("near", EnumAssetBundleLocation::Remote, 9).AddAssetBundleName("b.assetbundle");
    // The bundle is now in two groups. A lookup by bundle gives the one added last, "far", while
    // the size of "near" still includes it.
    built.AddGroupConfig("far", EnumAssetBundleLocation::Remote, 2).AddAssetBundleName("b.assetbundle");
    built.AddDigest2AssetNameMapping("b.assetbundle", "d1");
    built.AddAllDependencies("a/prefab/a.assetbundle", {"b.assetbundle"});
    built.SetAssetBundleSize("a/prefab/a.assetbundle", INT32_MAX);
    built.SetAssetBundleSize("b.assetbundle", INT32_MAX);
    std::string file = built.Save();
    EXPECT_NE(file.find("a{q}a{p}"), file.npos);  // "/prefab/" and ".assetbundle" are stored in short

    read.LoadFromStream(Make<MemoryStream>(file));
    EXPECT_EQ(read.GetGroupConfigByAssetBundleName("b.assetbundle")->Name, "far");
    EXPECT_EQ(read.GetGroupConfigByGroupName("near")->Priority, 1);
    // The sum is 4294967294, which doesn't fit in 32 bits, so the group's size has to be added up
    // in 64.
    EXPECT_EQ(read.GetGroupSize("near"), int64_t{INT32_MAX} * 2);
    EXPECT_EQ(read.GetAssetBundleNameByDigest("d1"), "b.assetbundle");
    EXPECT_EQ(read.GetAssetBundleNameByTemplate("a"), "a/prefab/a.assetbundle");
    EXPECT_EQ(read.GetLocation("c"), EnumAssetBundleLocation::Undefined);
    EXPECT_EQ(read.GetAllDependencies("c"), nullptr);

    AssetBundleDatabaseRef2RemoteGroupValidator validator;
    // Fails because a is in a local group while b, which it depends on, is looked up in the remote
    // group "far".
    EXPECT_FALSE(validator.Validate(read));
    EXPECT_EQ(validator.GetDetails(),
              "[AssetBundleDatabaseRef2RemoteGroupValidator]:a/prefab/a.assetbundle depends on b.assetbundle which "
              "defines in remote group:far\nTotal 1\n");

    // A count that can't be true costs its own section only.
    AssetBundleDatabase damaged;
    // The four bytes in front, read low byte first, make 2147483647, far more entries than the
    // rest of the data could hold.
    damaged.LoadFromStream(Make<MemoryStream>(std::string("\xFF\xFF\xFF\x7F", 4) + file.substr(file.size() / 2)));
    EXPECT_THAT(damaged.GroupNames(), ElementsAre());
}

}  // namespace
