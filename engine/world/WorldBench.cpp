// A world map's frame: 728 ground tiles and 300 things on them. Finding, placing, sorting and drawing them is compared
// with only drawing as many finished triangles. The picture is small, so that filling it doesn't hide the rest.

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TileGrid.h"

namespace {

// Builds the same scene for each benchmark, before its timed loop starts. The engine must run
// before anything is created, so the constructor starts it first. A benchmark declares its map
// before its other locals, so that those are released before the engine stops.
struct WorldMap {
    Ref<Camera> camera;

    WorldMap() {
        Engine::Start();
        Ref<Node> eye = Node::Create("camera");
        eye->SetPosition({68, 56, -20});
        eye->SetRotation(Quaternion::Euler(30, -45, 0));
        camera = eye->Add<Camera>();
        camera->Orthographic = true;
        camera->Size = 7;
        camera->Target = RenderTexture::Create(72, 128);
        Ref<Sprite> picture = Sprite::Create(Texture::Create(100, 100, {90, 140, 70}));
        Ref<Node> grid = Node::Create("grid");
        grid->Add<TileGrid>();
        Ptr<TileLayerRenderer> tiles = Node::Create("ground", grid)->Add<TileLayerRenderer>();
        // 28 columns by 26 rows make the 728 tiles.
        for (int x = -14; x < 14; ++x)
            for (int y = 35; y < 61; ++y) tiles->SetTile({x, y}, picture);
        for (int i = 0; i < 300; ++i) {
            Ref<Node> thing = Node::Create("thing");
            // Twenty in a row from x -10 to 9, in 15 rows from z 40 to 54.
            thing->SetPosition({static_cast<float>(i % 20 - 10), 0, static_cast<float>(i / 20 + 40)});
            thing->Add<SpriteRenderer>()->Picture = picture;
            thing->Add<BoxCollider>();
        }
    }
    ~WorldMap() {
        // Members outlive the destructor's body, so the camera is let go by hand while the engine
        // still runs.
        camera = nullptr;
        Engine::Stop();
    }
};

void DrawTheWorld(benchmark::State& state) {
    WorldMap map;
    for (auto _ : state) map.camera->Render();
}
BENCHMARK(DrawTheWorld)->Unit(benchmark::kMicrosecond);

void DrawFinishedTriangles(benchmark::State& state) {
    WorldMap map;
    Renderer::SetTarget(map.camera->Target);
    DrawMesh mesh;
    Color32 color{90, 140, 70};
    // 728 tiles and 300 things make 1028 quads. With 28 in a row they overlap and spread over
    // nearly the whole target of 72 by 128.
    for (int i = 0; i < 1028; ++i) {
        float x = static_cast<float>(i % 28) * 2.5f, y = static_cast<float>(i / 28) * 3.4f;
        mesh.AddQuad({{{x, y}, {0, 0}, color},
                      {{x + 5, y}, {1, 0}, color},
                      {{x + 5, y + 2.5f}, {1, 1}, color},
                      {{x, y + 2.5f}, {0, 1}, color}});
    }
    Ref<Texture> texture = Texture::Create(100, 100, color);
    for (auto _ : state) {
        Renderer::Clear({});
        Renderer::Draw(mesh, texture);
    }
}
BENCHMARK(DrawFinishedTriangles)->Unit(benchmark::kMicrosecond);

void HitAThing(benchmark::State& state) {
    WorldMap map;
    RayHit hit;
    // The middle of the 72 by 128 target; making the ray is timed along with the search.
    for (auto _ : state) benchmark::DoNotOptimize(Raycast::Nearest(map.camera->ScreenRay({36, 64}), hit));
}
BENCHMARK(HitAThing)->Unit(benchmark::kMicrosecond);

}  // namespace
