/*
 * Tests skinned meshes and their combining by looking at the pixels of drawn frames. The fixture
 * sets up a camera, a pole of two bones and a banner whose lower and upper squares are separate
 * submeshes with a color each. Tests bend or move the pole, combine or clone the banner, and check
 * that the same colors appear where the bones have carried them. The last ones check single parts,
 * the packing of textures and the written dump without looking at the scene.
 */
#include <gmock/gmock.h>

#include "engine/draw/Frame.h"
#include "engine/draw/TextureAtlas.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "engine/world/Camera.h"
#include "foundation/toolkit/SkinnedMeshCombiner.h"

using testing::ElementsAre;

namespace {

// A banner of two squares, the lower one red and the upper one blue, on a pole that bends between them.
class SkinnedMeshTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        mCamera = Node::Create("camera")->Add<Camera>();
        mCamera->GetNode()->SetPosition({0, 1, -5});
        mCamera->Background = {0, 0, 0, 1};
        mPole = Pole("pole");
        mBanner = Node::Create("banner")->Add<SkinnedMeshRenderer>();
        mBanner->SetMesh(Squares());
        mBanner->Bones = {mPole, mPole->Child(0)};
        mBanner->SetSharedMaterials({Painted({255, 0, 0}), Painted({0, 0, 255})});
    }
    // The fixture lets go of its objects before the engine is taken down.
    void TearDown() override {
        mCamera = nullptr;
        mPole = nullptr;
        mBanner = nullptr;
        EngineTest::TearDown();
    }

    static Ref<Node> Pole(const char* name) {
        Ref<Node> lower = Node::Create(name), upper = Node::Create("upper", lower);
        upper->SetLocalPosition({0, 1, 0});
        return lower;
    }
    static Ref<Mesh> Squares() {
        Ref<Mesh> mesh = Make<Mesh>();
        for (int row = 0; row < 4; ++row)  // the middle ones stand at one place, and follow their own bones
            for (float x : {-0.5f, 0.5f}) {
                // The four rows stand at heights 0, 1, 1 and 2. Rows 0 and 1 follow bone 0, rows 2
                // and 3 follow bone 1, so the squares can part where they meet.
                mesh->Vertices.emplace_back(x, static_cast<float>((row + 1) / 2), 0);
                mesh->Uv.push_back({x + 0.5f, static_cast<float>(row % 2)});
                mesh->BoneWeights.push_back({{row / 2}, {1}});
            }
        mesh->Triangles = {0, 2, 3, 0, 3, 1, 4, 6, 7, 4, 7, 5};
        // The second submesh starts at corner 6; the first one's start at 0 isn't listed.
        mesh->SubMeshes = {6};
        // The second pose lies at height 1, where the upper bone stands at rest, so the banner
        // keeps the shape of its mesh until a bone moves.
        mesh->BindPoses = {{}, {{0, 1, 0}, {}}};
        return mesh;
    }
    static Ref<Material> Painted(Color32 color) {
        Ref<Material> material = Make<Material>();
        material->SetMainTexture(Texture::Create(8, 8, color));
        return material;
    }
    // Captures a new frame on each call, so it sees changes made just before. The place is given
    // in the world and has to be in view.
    Color32 Seen(const Vector3& place) {
        const Vector3 at = mCamera->WorldToScreen(place);
        return Frame::Capture()->Pixel(static_cast<int>(at.x), static_cast<int>(at.y));
    }
    // For an upper bone turned by -90 degrees about (0, 1, 0). The blue square then covers x from
    // 0 to 1 and y from 0.5 to 1.5, which leaves the background at height 1.7. Red is looked for
    // at x = -0.25 because the squares overlap to the right of 0.
    void ExpectBentBanner() {
        EXPECT_EQ(Seen({-0.25f, 0.5f, 0}), Color32(255, 0, 0));
        EXPECT_EQ(Seen({0.5f, 1, 0}), Color32(0, 0, 255));
        EXPECT_EQ(Seen({0, 1.7f, 0}), Color32(0, 0, 0));
    }

    Ref<Camera> mCamera;
    Ref<Node> mPole;
    Ref<SkinnedMeshRenderer> mBanner;
};

TEST_F(SkinnedMeshTest, PointsFollowTheirBones) {
    EXPECT_EQ(Seen({0, 1.7f, 0}), Color32(0, 0, 255));
    mPole->Child(0)->SetLocalRotation(Quaternion::Euler(0, 0, -90));
    Picture("SkinnedMesh");
    ExpectBentBanner();
    mPole->SetPosition({1, 0, 0});
    EXPECT_EQ(Seen({0.75f, 0.5f, 0}), Color32(255, 0, 0));
    // The bent blue square, moved by 1 with the pole, reaches from x = 1 to 2 and up to 1.5.
    EXPECT_LT(Distance(mBanner->WorldBounds().Max(), {2, 1.5f, 0}), 0.001f);

    mBanner->Bones[1] = nullptr;  // its points stay with the banner
    EXPECT_EQ(Seen({0, 1.7f, 0}), Color32(0, 0, 255));
}

TEST_F(SkinnedMeshTest, PartsBecomeOneMeshWithOnePicture) {
    mPole->Child(0)->SetLocalRotation(Quaternion::Euler(0, 0, -90));
    // The component wakes as it is added, so the banner is already combined in the next line.
    mBanner->GetNode()->Add<AutoSkinnedMeshCombiner>();
    EXPECT_EQ(mBanner->SharedMaterials().size(), 1u);
    EXPECT_EQ(mBanner->SharedMaterial()->Name(), "CombinedMaterial");
    EXPECT_EQ(mBanner->GetMesh()->SubMeshCount(), 1u);
    // One for each corner of the four triangles, instead of the 8 points of the original.
    EXPECT_EQ(mBanner->GetMesh()->Vertices.size(), 12u);
    ExpectBentBanner();

    Ref<Mesh> combined = mBanner->GetMesh();
    // One material is left, so the call returns early and the mesh stays the same object.
    SkinnedMeshCombiner::CombineMaterialsForSubMeshes(*mBanner);  // nothing is left to do
    EXPECT_EQ(mBanner->GetMesh(), combined);
}

TEST_F(SkinnedMeshTest, SeveralRenderersBecomeOneOnAnotherSkeleton) {
    Ref<Node> figure = Node::Create("figure");
    mBanner->GetNode()->SetParent(figure);
    Ref<SkinnedMeshRenderer> flag = mBanner->GetNode()->Clone(figure)->Get<SkinnedMeshRenderer>();
    // A copy, since moving the points of a mesh that both renderers use would move the banner too.
    Ref<Mesh> aside = flag->GetMesh()->Copy();
    for (Vector3& place : aside->Vertices) place.x += 1.5f;
    flag->SetMesh(aside);
    Ref<Node> odd = Node::Create("odd");
    flag->Bones[0] = odd;  // the other skeleton has none of this name
    flag->SetSharedMaterials({nullptr, Painted({0, 255, 0})});

    Ref<Node> other = Pole("pole"), target = Node::Create("target");
    // The target serves as its own source here and has no renderer yet, so there is nothing to
    // combine.
    EXPECT_FALSE(SkinnedMeshCombiner::CombineAndMakeSkinnedMeshRender(target, other, target, true));
    ASSERT_TRUE(SkinnedMeshCombiner::CombineAndMakeSkinnedMeshRender(figure, other, target, true));
    // Hides the originals, so that the pixels below can only come from the target.
    figure->SetActive(false);
    // The banner's two bones, then the flag's two. The flag's first has no match and leaves an
    // empty place, without which its upper square would follow the wrong bone.
    EXPECT_THAT(target->Get<SkinnedMeshRenderer>()->Bones,
                ElementsAre(other, other->Child(0), nullptr, other->Child(0)));
    // Lifts the upper squares to between 1.2 and 2.2. Color at height 2.1 therefore proves that
    // the mesh follows the other skeleton and not the first pole.
    other->Child(0)->SetLocalPosition({0, 1.2f, 0});
    Picture("CombinedMeshes");
    EXPECT_EQ(Seen({0, 0.5f, 0}), Color32(255, 0, 0));
    EXPECT_EQ(Seen({0, 2.1f, 0}), Color32(0, 0, 255));
    EXPECT_EQ(Seen({1.5f, 2.1f, 0}), Color32(0, 255, 0));
    // The flag's lower part has no material and is drawn white; without a bone it stays where its
    // mesh has it.
    EXPECT_EQ(Seen({1.5f, 0.5f, 0}), Color32(255, 255, 255));

    // The target already has a renderer, which is used again: the clone's two bones replace the
    // four, and the flag disappears.
    SkinnedMeshCombiner::CloneSkinnedMeshRenderer(*mBanner, target, other);
    EXPECT_THAT(target->Get<SkinnedMeshRenderer>()->Bones, ElementsAre(other, other->Child(0)));
    EXPECT_EQ(Seen({0, 2.1f, 0}), Color32(0, 0, 255));
    EXPECT_EQ(Seen({1.5f, 2.1f, 0}), Color32(0, 0, 0));
}

TEST_F(SkinnedMeshTest, APartStandsAlone) {
    Ref<Mesh> whole = Make<Mesh>();
    for (int i = 0; i < 8; ++i) whole->Vertices.emplace_back(i, 0, 0);
    // The second part uses only the points 7 and 3, and 7 twice, so it must come out with two
    // points, numbered by first use.
    whole->Triangles = {0, 1, 2, 7, 3, 7};
    whole->SubMeshes = {3};
    Ref<Mesh> part = MeshExtension::GetSubmesh(*whole, 1);
    EXPECT_THAT(part->Triangles, ElementsAre(0, 1, 0));
    EXPECT_THAT(part->Vertices, ElementsAre(Vector3(7, 0, 0), Vector3(3, 0, 0)));
    EXPECT_FALSE(MeshExtension::GetSubmesh(*whole, 2));
}

TEST_F(SkinnedMeshTest, PicturesThatAreTooLargeTogetherGetSmaller) {
    Ref<Texture> red = Texture::Create(48, 64, {255, 0, 0}), blue = Texture::Create(64, 16, {0, 0, 255});
    // Side by side these would be 112 wide and one above the other 80 high, so they can't fit into
    // 64 by 64 at full size.
    const TextureAtlas atlas = PackTextures({red, nullptr, blue}, 64);
    EXPECT_EQ(atlas.Picture->Width(), 64);
    auto at = [&](int i) {
        // Places are shares of the picture, so the middle of each is multiplied by 64 to get its
        // pixel. Only middles are compared, as sizes may have changed.
        const Vector2 middle = (Vector2{atlas.Places[i].x, atlas.Places[i].y} + atlas.Places[i].Size() / 2) * 64;
        return atlas.Picture->Pixel(static_cast<int>(middle.x), static_cast<int>(middle.y));
    };
    EXPECT_EQ(at(0), Color32(255, 0, 0));
    // A missing texture still gets a place, filled with white.
    EXPECT_EQ(at(1), Color32(255, 255, 255));
    EXPECT_EQ(at(2), Color32(0, 0, 255));
}

TEST_F(SkinnedMeshTest, MeshesAreWrittenDownWhenAskedFor) {
    SkinnedMeshCombiner::EnableLogging() = true;
    SkinnedMeshCombiner::CombineMaterialsForSubMeshes(*mBanner);
    const auto files = Files::FilesIn(Files::DataFolder() + "/QNLogger/Mesh", true);
    // The banner's own mesh and the combined one are both dumped, yet they go into a single file.
    ASSERT_EQ(files.size(), 1u);
    EXPECT_TRUE(files[0].path.ends_with("/MeshDump"));
    const std::string text = *Files::Read(files[0].path);
    // The closing line carries the name of the combined mesh, which shows that the result was
    // written as well as the source.
    for (const char* line :
         {"VERTICES 0:-0.5,0,0\n", "bindposes 1:", "boneWeights7:", "Dump mesh boneWeights.end:CombinedMesh\n\n"})
        EXPECT_THAT(text, testing::HasSubstr(line));
}

}  // namespace
