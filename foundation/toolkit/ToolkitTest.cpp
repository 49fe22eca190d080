/*
 * Checks small helpers: finding nodes by a part of their name, splitting integers into halves,
 * naming bundles and assets, copying folders and reusing render items. The tests share nothing but
 * the EngineTest fixture. Within the folder test and the render item test each step builds on what
 * the steps before left on disk or in the cache, so their order matters.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "foundation/toolkit/BitHelper.h"
#include "foundation/toolkit/FileExtension.h"
#include "foundation/toolkit/RenderCacheDatas.h"
#include "foundation/toolkit/motion/TransformExt.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class ToolkitTest : public EngineTest {};

TEST_F(ToolkitTest, NodesAreFoundByAPartOfTheirName) {
    Ref<Node> map = Node::Create("map"), area = Node::Create("Area_1", map), deep = Node::Create("deep", map);
    Node::Create("area_inner", area);
    Ref<Node> hidden = Node::Create("subAREA", deep);
    hidden->SetActive(false);
    // Case doesn't matter and an inactive node counts, but the search doesn't go below a match:
    // "area_inner" is a child of "Area_1" and isn't listed.
    EXPECT_THAT(TransformExt::FindChildIfContainName(map, "area"), ElementsAre(area, hidden));
    EXPECT_THAT(TransformExt::FindChildIfContainName(nullptr, "area"), ElementsAre());
}

TEST_F(ToolkitTest, HalvesOfNumbersChangePlaces) {
    using namespace BitHelper;
    EXPECT_EQ(GetLeftBit<uint8_t>(0xA5), 10);
    EXPECT_EQ(GetRightBit<uint8_t>(0xA5), 5);
    EXPECT_EQ(SwapLeftRight<uint8_t>(0xA5), 0x5A);
    // The low half of the new value goes to the left: of 0x3F the F is taken and the 3 dropped,
    // while the 2 of 0x12 stays.
    EXPECT_EQ(SetLeft<uint8_t>(0x12, 0x3F), 0xF2);
    // A half comes back without a sign, so the upper 16 bits of -1 are 65535 and not -1.
    EXPECT_EQ(GetLeftBit(-1), 65535);
    EXPECT_EQ(SetLeft(0x1234, 0x1ABCD), static_cast<int32_t>(0xABCD1234));
    EXPECT_EQ(GetLeftBit(int64_t{-1}), 4294967295);
    EXPECT_EQ(SwapLeftRight(int64_t{1}), int64_t{1} << 32);
}

TEST_F(ToolkitTest, PathsNameBundlesAndAssets) {
    EXPECT_EQ(FileExtension::GetBundleName("home/tank"), "home/tank.assetbundle");
    // The suffix isn't added when it already stands anywhere in the path, even in a folder's name.
    EXPECT_EQ(FileExtension::GetBundleName("a.assetbundle/b"), "a.assetbundle/b");
    EXPECT_EQ(FileExtension::GetAssetName("home/prefab/tank.assetbundle"), "tank");
    // A backslash doesn't part folders, so the whole text is the name.
    EXPECT_EQ(FileExtension::GetAssetName("home\\tank"), "home\\tank");
    EXPECT_EQ(FileExtension::GetSuffix("a.b/c"), ".b/c");
    EXPECT_EQ(FileExtension::GetSuffix("c"), "");
}

TEST_F(ToolkitTest, FoldersAreCopiedWithoutWhatIsLeftOut) {
    const std::string from = Files::DataFolder() + "/from", to = Files::DataFolder() + "/to";
    for (const char* file : {"a.txt", "a.txt.meta", ".git/b.txt", "deep/c.txt", "deep/skip/d.txt"})
        Files::Write(from + "/" + file, file);
    auto copied = [&] {
        std::vector<std::string> files;
        // The first function picks what the scan passes over. That is why c.txt is in neither list
        // below and is looked up on its own.
        FileExtension::ScanFolder(
            to, to, [](const std::string& path) { return path.ends_with("c.txt"); },
            [&](const std::string&, const std::string& rest) { files.push_back(rest); });
        return files;
    };
    // No folder is named here, yet this way of copying leaves out .git, as the list shows;
    // CopyFolder below takes it along.
    FileExtension::CopyFolderWithoutFileExtensions(from, to, {}, {".meta"});
    EXPECT_THAT(copied(), UnorderedElementsAre("/a.txt", "/deep/skip/d.txt"));
    EXPECT_TRUE(Files::Exists(to + "/deep/c.txt"));
    EXPECT_THROW(FileExtension::CopyFolder(from, to, {}), std::filesystem::filesystem_error);  // a file is there
    // The copy fails on files that are already there, so the target has to be emptied first.
    FileExtension::CleanFolder(to);
    FileExtension::CopyFolder(from, to, {"skip"});
    EXPECT_THAT(copied(), UnorderedElementsAre("/a.txt", "/a.txt.meta", "/.git/b.txt"));
}

TEST_F(ToolkitTest, RenderItemsGoOutAgainForTheirElement) {
    // Static, because the methods of a local struct can't use an ordinary local variable of the
    // test.
    static std::string steps;
    struct Item : RenderCacheItem {
        void Initialize() override { steps += 'i'; }
        void Destroy() override { steps += 'd'; }
        void Recycle() override { steps += 'r'; }
        void Reuse() override { steps += 'u'; }
    };
    steps.clear();
    RenderCacheDatas& cache = RenderCacheDatas::Instance();
    Ref<RenderElement> tank = Make<RenderElement>(), plane = Make<RenderElement>();
    Ref<Item> item = cache.GetRenderCacheItem<Item>(tank);
    cache.RecycleRenderCacheItem(item);
    cache.RecycleRenderCacheItem(item);  // once is enough
    EXPECT_NE(cache.GetRenderCacheItem<Item>(plane), item);
    EXPECT_EQ(cache.GetRenderCacheItem<Item>(tank), item);
    // In order: made and used for the tank (iu), recycled once (r), a new one for the plane (iu),
    // the first one used again for the tank (u).
    EXPECT_EQ(steps, "iuriuu");
    cache.ClearCache();
    EXPECT_NE(cache.GetRenderCacheItem<Item>(tank), item);
    // Clearing destroys both items though neither had been recycled (dd), so the tank gets a new
    // one (iu).
    EXPECT_EQ(steps, "iuriuuddiu");
}

}  // namespace
