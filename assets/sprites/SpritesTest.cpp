/*
 * Checks how sprite collections are opened for the sprites asked of them and closed again by
 * counted references. The fixture packs a small set of pictures, and the tests then compare
 * SpriteCollectionManager's answers with the bundles the loader still holds. A collection closes
 * when the last reference to its sprites goes, unless it is resident.
 */
#include <gmock/gmock.h>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/test/EngineTest.h"
#include "tools/pack/PackedContent.h"
#include "ui/effects/AdvancedImage.h"

namespace {

class SpritesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        std::string picture = *Files::Read(SourcePath("content/ui/common_0/sprites/frame_round.png"));
        // The folder gives the collection and the file its sprite, so gold and iron share "icons".
        // One picture does for all four.
        PackedContent content({{"ui/icons/sprites/gold.png", picture},
                               {"ui/icons/sprites/iron.png", picture},
                               {"ui/signs/sprites/no_iconFlag.png", picture},
                               {"ui/common_1/sprites/frame.png", picture}});
        ASSERT_THAT(content.problems, testing::IsEmpty());
    }
    // Looks for the bundle itself: for "icons" that is the locator of "icons/prefab/icons".
    static bool IsOpen(const std::string& collection) {
        for (const Ref<AssetBundleInstance>& each : AssetBundleLoader::LoadedInstances())
            if (each->GetAssetBundleLocator() ==
                AssetBundleLocator::CreateWithFix(collection + "/prefab/" + collection))
                return true;
        return false;
    }
};

TEST_F(SpritesTest, ACollectionStaysWhileImagesShowItsSprites) {
    Ref<Sprite> gold = SpriteCollectionManager::GetSprite("gold.png"),
                iron = SpriteCollectionManager::GetSprite("iron");
    ASSERT_TRUE(gold && iron);
    EXPECT_EQ(gold, SpriteCollectionManager::GetSprite("gold"));
    // An unknown name gets the sprite no_iconFlag instead of null.
    EXPECT_EQ(SpriteCollectionManager::GetSprite("silver")->Name(), "no_iconFlag");
    EXPECT_TRUE(SpritePathHelperGame::IsInLoacal("gold"));
    EXPECT_FALSE(SpritePathHelperGame::IsInLoacal("gold.png"));

    SpriteCollectionManager::IncreaseSpriteReference(gold);
    SpriteCollectionManager::IncreaseSpriteReference(iron);
    // Iron still holds the collection, whose two references fall to one here and to zero at the
    // next decrease.
    SpriteCollectionManager::DecreaseSpriteReference(gold);
    EXPECT_TRUE(IsOpen("icons"));
    SpriteCollectionManager::DecreaseSpriteReference(iron);
    EXPECT_FALSE(IsOpen("icons"));
    SpriteCollectionManager::DecreaseSpriteReference(iron);  // once too often, which does no harm
    EXPECT_TRUE(SpriteCollectionManager::GetSprite("gold"));
}

TEST_F(SpritesTest, ResidentCollectionsOutliveTheirImages) {
    // Makes common_1 stay open at zero references, until Purge.
    SpriteCollectionManager::AddMemoryResidentCollection();
    Ref<Sprite> frame = SpriteCollectionManager::GetSprite("frame");
    SpriteCollectionManager::IncreaseSpriteReference(frame);
    SpriteCollectionManager::DecreaseSpriteReference(frame);
    EXPECT_TRUE(IsOpen("common_1"));
    SpriteCollectionManager::Purge();
    EXPECT_FALSE(IsOpen("common_1"));
}

TEST_F(SpritesTest, AnImageShowsASpriteAboutItsPivot) {
    Ref<Node> parent = Node::CreateRect("parent");
    Ptr<AdvancedImage> image = SpriteCollectionManager::GetAdvancedImageWithPivot("gold", parent, 8, 16);
    ASSERT_TRUE(image);
    EXPECT_EQ(image->GetNode()->LocalScale(), Vector3(0.25f, 0.25f, 0.25f));
    EXPECT_EQ(image->GetNode()->Size(), (Vector2{32, 32}));
    // Unlike GetSprite, this gives null for an unknown name, and the child count shows that no
    // node is left behind.
    EXPECT_FALSE(SpriteCollectionManager::GetAdvancedImageWithPivot("silver", parent, 0, 0));
    EXPECT_EQ(parent->ChildCount(), 1u);
    Destroy(image->GetNode());
    EXPECT_FALSE(IsOpen("icons")) << "it was the last one to show them";
}

}  // namespace
