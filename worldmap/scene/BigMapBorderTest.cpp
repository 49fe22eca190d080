/*
 * Loads the frame at several world sizes and counts its pieces, then measures the box that an
 * oblong world's walls cover. One border and one parent serve all sizes, so the child counts also
 * show that LoadView removes the earlier pieces.
 */
#include "worldmap/scene/BigMapBorder.h"

#include "app/KelGame.h"
#include "engine/test/EngineTest.h"
#include "engine/world/MeshRenderer.h"

namespace {

// What the meshes of one kind of part cover.
Bounds Covered(Ptr<Node> root, const char* part) {
    std::optional<Bounds> all;
    for (const Ref<MeshRenderer>& mesh : root->GetAllBelow<MeshRenderer>()) {
        if (mesh->GetNode()->Name() != part) continue;
        if (!all) all = mesh->WorldBounds();
        all->Encapsulate(mesh->WorldBounds().Min());
        all->Encapsulate(mesh->WorldBounds().Max());
    }
    return all.value_or(Bounds());
}

TEST_F(EngineTest, TheWorldsBorderGoesAllAround) {
    KelGame::Start();
    Ref<Node> map = Node::Create("map");
    Ref<BigMapBorder> border = Make<BigMapBorder>();
    struct {
        Vector2 size;
        size_t pieces;
    } const cases[] = {{{1201, 1201}, 1}, {{801, 801}, 328}, {{800, 600}, 284}, {{5, 5}, 8}};
    for (const auto& each : cases) {
        border->LoadView(each.size, map);
        EXPECT_EQ(border->PieceCount(), each.pieces);
        EXPECT_EQ(map->ChildCount(), each.pieces);
    }
    border->LoadView({85, 60}, map);
    const Bounds wall = Covered(map, "Wall");
    // y is compared with itself, so only x and z count. The walls of an 85 by 60 world reach 2
    // units beyond it: 85 + 2 = 87 and 60 + 2 = 62.
    EXPECT_LT(Distance(wall.Min(), {-2, wall.Min().y, -2}), 0.1f);
    EXPECT_LT(Distance(wall.Max(), {87, wall.Max().y, 62}), 0.1f);
    border->Destory();
    EXPECT_EQ(map->ChildCount(), 0u);
}

}  // namespace
