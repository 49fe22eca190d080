#include "devserver/PlayTest.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Template.h"
#include "engine/io/Files.h"
#include "engine/object/FieldsJson.h"
#include "engine/text/Parse.h"
#include "engine/ui/Canvas.h"
#include "engine/world/MeshRenderer.h"
#include "scene/scripts/PathAnimation.h"
#include "towerdefence/game/assets/ABLoader.h"
#include "towerdefence/game/assets/TemplateComponents.h"
#include "towerdefence/game/monsters/BezierDrawLine.h"
#include "towerdefence/game/net/LoomWebReqManager.h"
#include "towerdefence/game/update/UpdateManager.h"
#include "ui/controls/PrefabContent.h"
#include "ui/effects/CanvasRenderers.h"

namespace TD {
namespace {

constexpr const char *mapFile = "scene/map_hostile_prefab.jpg", *mapName = "map_hostile_prefab";

// Maps come over plain http, and one that has come is loaded at every start. So whatever a file says, it may do no
// harm.
class HostileMapsTest : public PlayTest {
protected:
    void TearDown() override {
        ABLoader::Destroy();
        PlayTest::TearDown();
    }

    static Ref<Template> TemplateOf(Ref<Node> tree) {
        Ref<Template> made = Make<Template>();
        made->SetTree(std::move(tree));
        return made;
    }
    static std::string Pack(const std::string& name, const std::vector<PackedAsset>& assets,
                            const std::string& others = "") {
        std::vector<std::string> needed;
        return PackBundle(name, assets, [&](const Asset&) { return others; }, needed);
    }
    static void Deliver(const std::string& bundle) {
        ABLoader::Destroy();
        Files::Write(ABLoader::DownloadPath(mapFile), bundle);
    }
    // A pool that holds this template.
    static Ref<Template> PoolOf(Ref<Template> held) {
        Ref<Node> node = Make<Node>("pool");
        node->Add<TemplatePool>()->m_TemplateList = {held};
        return TemplateOf(node);
    }
};

template <class T>
Ptr<T> Add(Ptr<Node> map, const char* fields = "{}") {
    const Ptr<T> part = Node::CreateRect("part", map, {50, 50})->Add<T>();
    EXPECT_TRUE(FieldsJson::Read(*part, fields).empty()) << fields;
    return part;
}

TEST_F(HostileMapsTest, NoneDoesHarm) {
    // The packer only writes components that templates may name, so these two get their names later.
    ComponentTypes::Add(
        {{"_pdateManager", &ComponentTypeOf<UpdateManager>()}, {"_heckIp", &ComponentTypeOf<CheckIp>()}});
    const struct {
        const char* what;
        std::function<void(Ptr<Node> map, std::vector<PackedAsset>& assets)> fill;
        bool isMap = true;
    } maps[] = {
        {"a mesh's triangle names a vertex that isn't there",
         [](Ptr<Node> map, std::vector<PackedAsset>& assets) {
             const Ref<Mesh> mesh = Make<Mesh>();
             mesh->Vertices = {{0, 0, 0}, {9, 0, 0}, {0, 9, 0}};
             mesh->Triangles = {0, 1, 1'000'000, 0, -9, 2};
             assets.push_back({mesh, "mesh", "mesh"});
             Add<ScrollUVMeshCanvasRenderer>(map)->GetNode()->Add<MeshRenderer>()->SetMesh(mesh);
         }},
        {"a sprite's triangle does",
         [](Ptr<Node> map, std::vector<PackedAsset>& assets) {
             const Ref<Sprite> sprite = Make<Sprite>();
             FieldsJson::Read(*sprite, R"({"outline": [[0, 0], [1, 0], [1, 1]], "triangles": [0, 1, 1000000]})");
             assets.push_back({sprite, "sprite", "sprite"});
             Add<AdvancedImage>(map)->SetSprite(sprite);
         }},
        {"it copies files of its choice",
         [](Ptr<Node> map, auto&) { Add<UpdateManager>(map, R"({"copyDatas": [{"fileName": "../../x"}]})"); },
         /*isMap=*/false},
        {"it sends requests into his network",
         [](Ptr<Node> map, auto&) { Add<CheckIp>(map, R"({"host": "http://192.168.0.1"})"); }, /*isMap=*/false},
        {"endless particles, and a curve's time that is no number",
         [](Ptr<Node> map, auto&) {
             const auto particles = Add<ParticleSystem>(map, R"({"rate": 1e30, "maxParticles": 2000000000,
                 "bursts": [{"count": 2000000000}], "sheet": {"enabled": true, "tilesX": 65536,
                 "tilesY": 65536, "cycles": 1e39,
                 "frame": {"kind": "Curve", "highCurve": {"points": [{"time": 0}, {"time": 1}]}}}})");
             particles->GetNode()->Add<ShurikenCanvasRenderer>();
         }},
        {"assets that hold one another",
         [](Ptr<Node> map, std::vector<PackedAsset>& assets) {
             Ref<Template> held = TemplateOf(Make<Node>("last"));
             assets.push_back({held, "held", "held"});
             for (int i = 0; i < 5000; ++i) assets.push_back({held = PoolOf(held), "held", "held"});
             Add<TemplatePool>(map)->m_TemplateList = {held};
         }},
        {"roads that lead into themselves, and to one another",
         [](Ptr<Node> map, auto&) {
             const auto road = Add<BezierDrawLine>(map), a = Add<BezierDrawLine>(map), b = Add<BezierDrawLine>(map);
             Node::Create("point", road->GetNode());
             road->m_PointCount = 2'000'000'000;
             road->m_NextLine = {road};
             a->m_NextLine = {b};
             b->m_NextLine = {a};
         }},
        {"roads that fork again and again, without an end",
         [](Ptr<Node> map, auto&) {
             for (const bool isEmpty : {false, true}) {
                 Ptr<BezierDrawLine> next;
                 for (int fork = 0; fork < (isEmpty ? 3000 : 12); ++fork) {
                     const auto road = Add<BezierDrawLine>(map);
                     if (!isEmpty) Node::Create("point", road->GetNode());
                     road->m_NextLine = {next, next};
                     next = road;
                 }
             }
         }},
        {"a road with a control point that isn't there",
         [](Ptr<Node> map, auto&) { Add<BezierDrawLine>(map)->m_WayPoint = {nullptr}; }},
        {"a road with tens of thousands of them",
         [](Ptr<Node> map, auto&) {
             const auto road = Add<BezierDrawLine>(map);
             road->m_WayPoint = RefList<Node>(20'000, Node::Create("point", road->GetNode()));
         }},
        {"a thousand long roads, side by side and one after the other",
         [](Ptr<Node> map, auto&) {
             const auto road = Add<BezierDrawLine>(map);
             const Ref<Node> point = Node::Create("point", map), others = Node::Create("others", map);
             others->SetActive(false);  // nothing begins there
             for (int i = 0; i < 1000; ++i) {
                 const auto next = Add<BezierDrawLine>(others, R"({"pointCount": 9999})");
                 next->m_WayPoint = RefList<Node>(30, point);
                 if (i > 0) next->m_NextLine = {road->m_NextLine.back()};
                 road->m_NextLine.push_back(next);
             }
             std::ranges::reverse(road->m_NextLine);
         }},
        {"paths that repeat without end in no time, and one of endless pieces",
         [](Ptr<Node> map, auto&) {
             const Ref<Node> point = Node::Create("point", map);
             const auto path = Add<PathAnimation>(map, R"({"moveLoops": 2000000000, "moveDurations": [0]})");
             path->MovePaths = {point, point};
             Add<PathAnimationV2>(map, R"({"loopNum": 2000000000, "pathDatas": [{}]})");
             Add<PathAnimationV2>(map)->PathDatas = {{point, point, point, /*Duration=*/1, 2'000'000'000}};
         }},
        {"a number's form that doesn't exist",
         [](Ptr<Node> map, auto&) {
             const auto badge = Add<UIRedPointDigital>(map, R"({"digital": 7})");
             badge->SetTrimMode(static_cast<UIRedPointDigital::EnumTrimMode>(1'000'000));
         }},
    };
    for (const auto& each : maps) {
        SCOPED_TRACE(each.what);
        const Ref<Node> tree = Make<Node>(mapName);
        tree->MakeRect();
        tree->Add<Canvas>();
        std::vector<PackedAsset> assets;
        each.fill(tree, assets);
        assets.push_back({TemplateOf(tree), mapName, mapName});
        Deliver(Replaced(Replaced(Pack("td", assets), "_pdateManager", "UpdateManager"), "_heckIp", "CheckIp"));
        ASSERT_EQ(ABLoader::HasUsableMap(mapFile), each.isMap);
        if (!each.isMap) continue;
        SceneObject map;
        map.Load(mapFile);
        Run(0.5);
        ASSERT_TRUE(map);
        RefList<BezierDrawLine> roads = map->GetAllBelow<BezierDrawLine>();
        std::ranges::reverse(roads);  // the last one leads to all
        for (const Ref<BezierDrawLine>& road : roads)
            EXPECT_LE(std::ssize(road->GetPoints()), BezierDrawLine::MostPoints);
    }
    TakeErrors();
}

TEST_F(HostileMapsTest, NonePosesAsAnotherBundle) {
    const auto named = [](const char* name) { return TemplateOf(Make<Node>(name)); };
    const Ref<Template> real = named("real");
    const std::string shared = Pack("shared", {{real, "picture", "picture"}});
    const Ref<Bundle> open = Make<Bundle>(Make<MemoryStream>(shared), "shared");
    Deliver(Pack("shared", {{named("false"), "picture", "picture"}, {named(mapName), mapName, mapName}}));
    ASSERT_TRUE(ABLoader::HasUsableMap(mapFile));

    real->SetName("picture");
    const Ref<Bundle> page =
        Make<Bundle>(Make<MemoryStream>(Pack("page", {{PoolOf(real), "page", "page"}}, /*others=*/"shared")), "page");
    const Ptr<TemplatePool> shown = page->Load<Template>("page")->Tree()->Get<TemplatePool>();
    EXPECT_EQ(shown->m_TemplateList.at(0)->Tree()->Name(), "real");
}

}  // namespace
}  // namespace TD
