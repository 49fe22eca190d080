/*
 * Packs small contents, given as paths with their texts, and looks at what comes out. Tests of
 * wrong content read the list of problems; the others first assert that this list is empty, then
 * load prefabs through AssetBundleLoader as a client would and look at their sprites, meshes and
 * bundles. That order matters, as no package is written when there are problems, and loading would
 * then fail for a reason that the test doesn't show.
 */
#include <gmock/gmock.h>

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/sprites/SpriteCollection.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Mesh.h"
#include "engine/world/MeshRenderer.h"
#include "tools/pack/PackedContent.h"

namespace {

// Read before the first test starts, so the file must be there. It stands for any valid PNG; the
// loader test below also counts on its width of 32 pixels.
const std::string picture = *Files::Read(SourcePath("content/ui/common_0/sprites/frame_round.png"));

using PackTest = EngineTest;

TEST_F(PackTest, AllProblemsComeInOneList) {
    // Holds mistakes for many steps at once, so that a step which stopped at its first problem, or
    // kept later ones from running, would be noticed. The first 60 bytes of a PNG make a broken
    // one, and mirror.svg uses itself until the limit on depth ends it.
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
    // One problem is enough for no package to be written.
    EXPECT_FALSE(Files::Exists(content.folder + "/package"));
}

TEST_F(PackTest, APictureGivesItsColoursToThoseItUses) {
    // The flag gives left="#f00" to pair.svg, which hands it to the dot as its color, so the value
    // passes through two levels. The second dot gets its blue from pair.svg itself, and is closed
    // by a tag of its own, so both ways to write a use are read.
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
    // The middles of the two squares, each 9 pixels wide: 4, and 9 + 4 = 13. Row 4 is the middle
    // of 9 rows, so it doesn't matter from which end rows are counted.
    const Color32 left = texture->Pixel(4, 4), right = texture->Pixel(13, 4);
    EXPECT_GT(left.r, left.b);
    EXPECT_GT(right.b, right.r);
}

TEST_F(PackTest, TheLoaderFindsWhatWasPacked) {
    // Folders that start with _ don't show in the names of bundles: the template in
    // _stores/shop/prefab/_rows is found as shop/prefab/cell. From it, names.txt makes cell_1 and
    // cell_2.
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
    // In capitals on purpose, while the bundle's name is in lower case: the locator has to bring
    // them together.
    auto cell = AssetBundleLocator::CreateWithFix("Shop/Prefab/cell_2");
    EXPECT_EQ(AssetBundleLoader::GetAssetBundleLocation(ui, cell), EnumAssetBundleLocation::Local);
    // One bundle for each sprite of the cell: "icon" is found by its name alone in the sprites of
    // ui/a, and "shop/res:icon" names its bundle.
    EXPECT_THAT(*AssetBundleLoader::GetStorage(ui)->GetAllDependencies(cell),
                testing::UnorderedElementsAre("a/prefab/a.assetbundle", "shop/res.assetbundle"));

    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(ui, cell, "");
    ASSERT_TRUE(handle.LoomEngineAsset());
    EXPECT_EQ(handle.LoomEngineAsset()->Name(), "cell_2");
    auto sprites = handle.LoomEngineAsset()->Clone()->Get<SpriteCollection>()->sprites;
    ASSERT_EQ(sprites.size(), 2u);
    EXPECT_EQ(sprites[0]->GetTexture()->Width(), 32);
    // Both come from the same bytes but from two bundles, so they must be two sprites.
    EXPECT_NE(sprites[0], sprites[1]);

    auto tower = AssetBundleLocator::CreateWithFix("far/prefab/tower");
    std::string digest = AssetBundleLoader::GetDigestByAssetBundleName(scene, tower);
    EXPECT_EQ(AssetBundleLoader::GetGroupConfigByGroupName(scene, "far")->Priority, 7);
    // The group puts this bundle among the downloads, so the client doesn't have it yet; the
    // server's folder holds it under its digest.
    EXPECT_FALSE(AssetBundleLoader::IsAssetBundleExist(scene, tower));
    EXPECT_TRUE(Files::Exists(content.folder + "/package-server/qv/de_rered_or/bundles/android/moba_remote/" + digest));
}

TEST_F(PackTest, ModelsAreMadeOfWords) {
    // One node for each model that is looked at, with the model's mesh on it. The model camp isn't
    // among them, as only fort uses it.
    std::string crew = "crew\n";
    for (const char* name : {"own", "foe", "large", "eye", "fort"})
        crew += std::string("    ") + name + "\n        + MeshRenderer {\"mesh\": \"a/res:" + name + "\"}\n";
    PackedContent content({{"scene/a/prefab/crew.template", crew}, {"scene/a/res/troops.models", R"(
own = edge=0
    box blue 2x1x4 1,0.5,0 top=0.5 lid=white
foe = own blue=red mirror
large = edge=0
    own 2 0,0,5
eye = edge=0.1
    ball white 1x1x1 0,0,0
        spot blue 1x1 0,0.5,0.5
camp = edge=0 mirror
    own 1 3,0,0
fort = edge=0
    camp 2 0,0,5
        own 1 0,9,0
)"}});
    ASSERT_THAT(content.problems, testing::IsEmpty());
    const auto handle = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix("a/prefab/crew"), "");
    const Ref<Node> shown = handle.LoomEngineAsset()->Clone();
    // Finds the node by the name of its model, so the two must be the same.
    const auto meshOf = [&](const char* name) { return shown->Find(name)->Get<MeshRenderer>()->GetMesh(); };

    const Ptr<Mesh> own = meshOf("own"), foe = meshOf("foe");
    // Vertices are compared with Near, since scaling and moving can leave small differences.
    const auto isThere = [](const Vector3& place) {
        return testing::Contains(testing::Truly([place](const Vector3& each) { return Near(each, place); }));
    };
    // The box of own is 2 x 1 x 4 and stands on its place 1, 0.5, 0, so it reaches from 0.5 to 1.5
    // in height. With top=0.5 its upper side is 1 x 2, which puts a corner at 0.5, 1.5, -1.
    for (const Vector3& corner : {Vector3(0, 0.5f, -2), Vector3(2, 0.5f, 2), Vector3(0.5f, 1.5f, -1)}) {
        EXPECT_THAT(own->Vertices, isThere(corner));
        EXPECT_THAT(foe->Vertices, isThere({-corner.x, corner.y, corner.z}));
        EXPECT_THAT(meshOf("large")->Vertices, isThere(corner * 2 + Vector3(0, 0, 5)));
        // The camp moves own by 3 and then mirrors it, so x becomes -(x + 3); the fort doubles
        // that and moves it by 5. The corner 2, 0.5, 2 goes to -5, 0.5, 2 and ends at -10, 1, 9.
        const Vector3 inCamp(-corner.x - 3, corner.y, corner.z);
        EXPECT_THAT(meshOf("fort")->Vertices, isThere(inCamp * 2 + Vector3(0, 0, 5)));
    }
    // The first vertex belongs to the box and the last to its lid. In foe, blue=red has changed
    // the box.
    EXPECT_GT(own->Colors.front().b, own->Colors.front().r);
    EXPECT_GT(foe->Colors.front().r, foe->Colors.front().b);
    EXPECT_GT(own->Colors.back().r, 0.9f) << "the lid";
    EXPECT_EQ(meshOf("eye")->SubMeshCount(), 3u) << "the outline, the ball, and the spot on it";
    EXPECT_EQ(meshOf("fort")->SubMeshCount(), 2u) << "the camp, and what stands on it";

    // The middle of the box, half its height above its place. The box is convex, so a face looks
    // outward if its normal points away from here. On the upper side, the corners 0.5, 1.5, -1 and
    // 0.5, 1.5, 1 and 1.5, 1.5, 1 give the normal 0, 2, 0 and a product of 1, which is above 0.
    const Vector3 middle(1, 1, 0);
    for (size_t i = 0; i < own->Triangles.size(); i += 3) {
        const auto corner = [&](size_t k) { return own->Vertices[static_cast<size_t>(own->Triangles[i + k])]; };
        EXPECT_GT(Dot(Cross(corner(1) - corner(0), corner(2) - corner(0)), corner(0) - middle), 0)
            << "seen from without, corners run clockwise";
    }
}

TEST_F(PackTest, AWrongWordInAModelIsToldWithItsLine) {
    const PackedContent content({{"scene/a/res/troops.models", R"(tank = edge=wide
    box blue 1x1x1 0,0,0
    bix blue 1x1x1 0,0,0
    box blu 1x1x1 0,0,0
    box blue 1x1 0,0,0
    rod blue 0.1 0,0,0
    spot red 1x1 0,0,0
tank
foe = tnak
cat = tank red=blue
    pair
    ""
)"
                                                               "\tbox blue 1x1x1 0,0,0\n"}});
    EXPECT_THAT(content.problems,
                testing::ElementsAre("scene/a/res/troops.models:1: there is no model or colour edge=wide",
                                     "scene/a/res/troops.models:3: there is no shape bix",
                                     "scene/a/res/troops.models:4: there is no colour, size or place blu",
                                     "scene/a/res/troops.models:5: a box has a size of 3 numbers and 1 place",
                                     "scene/a/res/troops.models:6: a rod has a size of 1 number and 2 places or more",
                                     "scene/a/res/troops.models:7: a spot stands below the shape on which it lies",
                                     "scene/a/res/troops.models:8: another model has this name: tank",
                                     "scene/a/res/troops.models:9: there is no model or colour tnak",
                                     "scene/a/res/troops.models:10: nothing of it is red",
                                     "scene/a/res/troops.models:11: a line names a shape",
                                     "scene/a/res/troops.models:12: a line names a shape",
                                     "scene/a/res/troops.models:13: blanks indent a line, not tabs"));
}

}  // namespace
