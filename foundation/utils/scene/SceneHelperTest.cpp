/*
 * Checks the scene helpers on small scenes built by hand: switching objects found by name, the
 * pixels of world places, the row of tile offsets, and pictures taken through a camera.
 */
#include "foundation/utils/scene/SceneHelper.h"

#include "app/StartAgent.h"
#include "engine/test/EngineTest.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"

namespace {

using SceneHelperTest = EngineTest;

TEST_F(SceneHelperTest, SwitchesWhatTheSceneHas) {
    StartAgent(Node::Create("Agent"));
    // Must do nothing, without failing.
    SceneHelper::SetMainCameraEnable(true);  // there is none yet
    Ref<Node> node = Node::Create("相机", Agent::scenes());
    Ptr<Camera> camera = node->Add<Camera>();
    SceneHelper::SetMainCameraEnable(false);
    EXPECT_FALSE(camera->IsEnabled());
    // Enabling has to wake the node as well, or the camera wouldn't be on.
    node->SetActive(false);
    SceneHelper::SetMainCameraEnable(true);
    EXPECT_TRUE(camera->IsOn());

    node->SetTag(Camera::MainTag);
    // A point straight ahead lands in the middle of the screen, here 720 by 1280 pixels.
    EXPECT_EQ(SceneHelper::ConvertWorldToScreen(nullptr, {0, 0, 10}), Vector3(360, 640, 10));
    // This point lies in the camera's plane, where the divisor is 0.
    EXPECT_EQ(SceneHelper::ConvertWorldToScreen(nullptr, {1, 1, 0}), Vector3());
}

TEST_F(SceneHelperTest, OffsetsCountOn) {
    std::vector<Vector2> expected{{0, 0}, {0, 0}, {-1, 0}, {-1, 0}, {-1, 0}, {-2, 0}, {-2, -1}, {-2, -2}, {-3, -3}};
    EXPECT_EQ(TileHelper::CreateTileAroundOffsetEnumrator(0, 1), expected);
    EXPECT_TRUE(TileHelper::CreateTileAroundOffsetEnumrator(2, 1).empty());
}

TEST_F(SceneHelperTest, ASnapshotStaysWhenTheSceneChanges) {
    Ptr<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->Background = {0, 0, 0, 1};
    Ref<Node> box = Node::Create("box");
    box->SetPosition({0, 0, 3});
    box->Add<MeshRenderer>();
    Ref<Texture> picture = RenderTextureHelper::GenerateCameraTexture2D(camera, 20, 10);
    Destroy(box);
    EXPECT_TRUE(camera->Target == nullptr);
    // The box is gone by now, but the picture holds its own pixels: the middle still shows it, and
    // the corner shows the black background.
    EXPECT_NE(picture->Pixel(10, 5), Color32(0, 0, 0));
    EXPECT_EQ(picture->Pixel(0, 0), Color32(0, 0, 0));
    EXPECT_EQ(RenderTextureHelper::GenerateCameraRenderTexture(camera, 0, 5)->Width(), 1);
}

}  // namespace
