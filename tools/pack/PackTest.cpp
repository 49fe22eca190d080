#include <gmock/gmock.h>

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/sprites/SpriteCollection.h"
#include "engine/test/EngineTest.h"
#include "tools/pack/PackedContent.h"

namespace {

const std::string picture = *Files::Read(SourcePath("content/ui/common_0/sprites/frame_round.png"));

using PackTest = EngineTest;

TEST_F(PackTest, AllProblemsComeInOneList) {
    PackedContent content({
        {"ui/Shop/prefab/shopview.template", "shopview\n    + Cannvas\n"},
        {"ui/shop/prefab/cell.template", "cell\n    + SpriteCollection {\"sprites\": [\"icon\", \"nowhere\"]}\n"},
        {"ui/a/sprites/icon.png", picture},
        {"ui/b/sprites/icon.png", picture},
        {"ui/b/res/broken.png", picture.substr(0, 60)},
        {"ui/b/res/film.mpg", ""},
        {"ui/b/res/poster.svg", R"(<svg width="9" height="9"><use href="ui/b/res/nobody.svg"/></svg>)"},
        {"ui/b/res/mirror.svg", R"(<svg width="9" height="9"><use href="ui/b/res/mirror.svg"/></svg>)"},
        {"ui/b/res/torn.svg", R"(<sv width="9" height="9"/>)"},
        {"ui/c/prefab/c.template", "c\n"},
        {"ui/_room/c/sprites/other.png", picture},
        {"ui/_room/c/prefab/c.template", "c\n"},
        {"ui/d/prefab/cell.template", "cell\n"},
        {"ui/c/res/odd.asset", "Template\nTexture {\"smoth\": true}\n"},
        {"scene/b/res/text.txt", ""},
        {"scene/b/prefab/names.txt", "\n\ntower_[1-3] = towr\n"},
        {"scene/b/names.txt", "tower = res\n"},
        {"scene/b/prefab/thief.template", "thief\n    + SpriteCollection {\"sprites\": [\"icon\"]}\n"},
        {"groups.txt", "far {\"storrage\": \"Ui\"}\n"},
        {"tables/Activity_PanelConfig.json", R"([{"Id": 57116, "Type": 116},
                                                {"Id": 57172, "Type": 172}])"},
    });
    EXPECT_THAT(
        content.problems,
        testing::IsSupersetOf(
            {testing::HasSubstr("ui/Shop/prefab/shopview.template:0: names of bundles are written in lower case"),
             testing::HasSubstr("ui/Shop/prefab/shopview.template:2: there is no component Cannvas"),
             testing::HasSubstr("ui/shop/prefab/cell.template:2: + SpriteCollection: \"sprites\" names \"nowhere\""),
             testing::HasSubstr("ui/b/sprites/icon.png:0: the sprite icon is in a/prefab/a too"),
             testing::HasSubstr("ui/b/res/broken.png:0: "),
             testing::HasSubstr("ui/b/res/film.mpg:0: nothing reads"),
             testing::HasSubstr("ui/b/res/poster.svg:0: there is no picture ui/b/res/nobody.svg"),
             testing::HasSubstr("ui/b/res/mirror.svg:0: ui/b/res/mirror.svg uses itself"),
             testing::HasSubstr("ui/b/res/torn.svg:0: it can't be drawn"),
             testing::HasSubstr("ui/_room/c/sprites/other.png:0: another bundle has its"),
             testing::HasSubstr("another subject folder has a file of this name: ui/c/prefab/c.template"),
             testing::HasSubstr(
                 "ui/shop/prefab/cell.template:0: a view couldn't tell shop/prefab/cell from d/prefab/cell"),
             testing::HasSubstr("ui/c/res/odd.asset:1: there is no kind of asset Template"),
             testing::HasSubstr("ui/c/res/odd.asset:2: there is no field \"smoth\""),
             testing::HasSubstr("scene/b/res/text.txt:0: another bundle has this name: b/res"),
             testing::HasSubstr("scene/b/prefab/names.txt:3: there is no template b/prefab/towr"),
             testing::HasSubstr("scene/b/names.txt:1: nothing in b/res bears its name"),
             testing::HasSubstr("scene/b/prefab/thief.template:0: it shows icon from a/prefab/a"),
             testing::HasSubstr("groups.txt:1: there is no field \"storrage\""),
             testing::HasSubstr("Activity_PanelConfig.json:2: Id: the panel of this type is 59172")}));
    EXPECT_FALSE(Files::Exists(content.folder + "/package"));
}

TEST_F(PackTest, APictureGivesItsColoursToThoseItUses) {
    PackedContent content({
        {"motifs/dot.svg", R"svg(<svg><rect width="9" height="9" fill="$(color)"/></svg>)svg"},
        {"motifs/pair.svg", R"svg(<svg><use href="motifs/dot.svg" color="$(left)"/><g transform="translate(9 0)">
                                  <use href="motifs/dot.svg" color="#00f"></use></g></svg>)svg"},
        {"ui/a/sprites/flag.svg", R"(<svg width="18" height="9"><use href="motifs/pair.svg" left="#f00"/></svg>)"},
        {"ui/shop/prefab/cell.template", "cell\n    + SpriteCollection {\"sprites\": [\"flag\"]}\n"},
    });
    ASSERT_THAT(content.problems, testing::IsEmpty());
    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Ui,
                                                            AssetBundleLocator::CreateWithFix("shop/prefab/cell"), "");
    const auto texture = handle.LoomEngineAsset()->Clone()->Get<SpriteCollection>()->sprites[0]->GetTexture();
    const Color32 left = texture->Pixel(4, 4), right = texture->Pixel(13, 4);
    EXPECT_GT(left.r, left.b);
    EXPECT_GT(right.b, right.r);
}

TEST_F(PackTest, TheLoaderFindsWhatWasPacked) {
    PackedContent content({
        {"ui/_stores/shop/prefab/_rows/cell.template",
         "cell\n    + SpriteCollection {\"sprites\": [\"icon\", \"shop/res:icon\"]}\n"},
        {"ui/shop/prefab/names.txt", "shopview = open\ncell_[1-2] = cell\n"},
        {"ui/shop/res/icon.png", picture},
        {"ui/a/sprites/icon.png", picture},
        {"scene/far/prefab/tower.template", "tower\n"},
        {"groups.txt", "far {\"storage\": \"Scene\", \"priority\": 7, \"bundles\": [\"far/*\"]}\n"},
    });
    ASSERT_THAT(content.problems, testing::IsEmpty());
    auto ui = EnumLoaderType::Ui, scene = EnumLoaderType::Scene;
    auto cell = AssetBundleLocator::CreateWithFix("Shop/Prefab/cell_2");
    EXPECT_EQ(AssetBundleLoader::GetAssetBundleLocation(ui, cell), EnumAssetBundleLocation::Local);
    EXPECT_THAT(*AssetBundleLoader::GetStorage(ui)->GetAllDependencies(cell),
                testing::UnorderedElementsAre("a/prefab/a.assetbundle", "shop/res.assetbundle"));

    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(ui, cell, "");
    ASSERT_TRUE(handle.LoomEngineAsset());
    EXPECT_EQ(handle.LoomEngineAsset()->Name(), "cell_2");
    auto sprites = handle.LoomEngineAsset()->Clone()->Get<SpriteCollection>()->sprites;
    ASSERT_EQ(sprites.size(), 2u);
    EXPECT_EQ(sprites[0]->GetTexture()->Width(), 32);
    EXPECT_NE(sprites[0], sprites[1]);

    auto tower = AssetBundleLocator::CreateWithFix("far/prefab/tower");
    std::string digest = AssetBundleLoader::GetDigestByAssetBundleName(scene, tower);
    EXPECT_EQ(AssetBundleLoader::GetGroupConfigByGroupName(scene, "far")->Priority, 7);
    EXPECT_FALSE(AssetBundleLoader::IsAssetBundleExist(scene, tower));
    EXPECT_TRUE(Files::Exists(content.folder + "/package-server/qv/de_rered_or/bundles/android/moba_remote/" + digest));
}

}  // namespace
