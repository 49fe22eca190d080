/*
 * Checks what the game does with map files that are broken or made to do harm. A test builds a
 * tree of nodes, packs it into a bundle and writes it to the place where downloads are kept, then
 * lets the loader or a whole battle meet it. The loader must refuse and delete a file, or load it
 * without stopping the game, and he must always get on to a battle or back home with his towers.
 * The loader keeps state between files, so it is destroyed before another one is written.
 */
#include "devserver/PlayTest.h"
#include "engine/Engine.h"
#include "engine/anim/Animator.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Template.h"
#include "engine/draw/Frame.h"
#include "engine/io/Files.h"
#include "engine/object/FieldsJson.h"
#include "engine/ui/Canvas.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticleRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "foundation/basic/Agent.h"
#include "login/LoginSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/assets/TemplateComponents.h"
#include "towerdefence/game/monsters/BezierDrawLine.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {
namespace {

constexpr const char *mapFile = "scene/map_xuedi_prefab.jpg", *mapName = "map_xuedi_prefab";
// The first stage that stands on the downloaded map. A player who is put here meets the delivered
// file as soon as he enters the battle.
constexpr int32_t firstStageThere = 31;

// Maps come over plain http, and one that has come is loaded at every start. So whatever a file says, it may do no
// harm.
class HostileMapsTest : public PlayTest {
protected:
    using Assets = std::vector<PackedAsset>;

    void TearDown() override {
        ABLoader::Destroy();
        PlayTest::TearDown();
    }

    // Takes the tree over as it is, without a copy, so what a test changes in it before packing
    // goes into the bundle.
    static Ref<Template> TemplateOf(Ref<Node> tree) {
        Ref<Template> made = Make<Template>();
        made->SetTree(std::move(tree));
        return made;
    }
    // The text in others is given for each asset that the bundle refers to but doesn't contain, as
    // the name of the bundle that has it. The list in needed is not used here.
    static std::string Pack(const std::string& name, const Assets& assets, const std::string& others = "") {
        std::vector<std::string> needed;
        return PackBundle(name, assets, [&](const Asset&) { return others; }, needed);
    }
    // Writes the file as if it had just been downloaded. The loader is destroyed first, so it
    // can't go on with a map that it has already opened.
    static void Deliver(const std::string& bundle) {
        ABLoader::Destroy();
        Files::Write(ABLoader::DownloadPath(mapFile), bundle);
    }
    // The map itself is added last, after whatever assets a test wants to smuggle in beside it.
    static void DeliverTree(Ref<Node> tree, Assets assets) {
        assets.push_back({TemplateOf(std::move(tree)), mapName, mapName});
        Deliver(Pack("td", assets, "td/res.assetbundle"));
    }
    // Lists subfolders as well, so it also finds what the loader leaves beside a map. An empty
    // list means that the file and its traces are gone.
    static std::vector<Files::Found> Delivered() {
        return Files::FilesIn(ABLoader::DownloadPath(""), /*withSubfolders=*/true);
    }
    // The least that passes as a map: a camera, a list of seats, the seat for selling, and a road
    // of 20 units between two points. Each case starts from this, so that a refusal comes from the
    // one thing it adds or changes.
    static Ref<Node> PlainMap() {
        Ref<Node> map = Make<Node>(mapName);
        map->Add<Camera>();
        map->Add<PlacementAreaList>();
        AddSeat(map, 0, PlacementType::BackArea);
        const Ref<Node> road = Node::Create("road", map);
        for (float x : {0, 20}) Node::Create("point", road)->SetLocalPosition({x, 0, 0});
        road->Add<BezierDrawLine>();
        return map;
    }
    // The id is also the place along x, so seats with different ids don't lie on one another
    // unless a test moves them.
    static Ptr<PlacementArea> AddSeat(Ptr<Node> map, int32_t id, PlacementType type = PlacementType::IdleArea) {
        const Ref<Node> node = Node::Create("seat", map);
        node->SetLocalPosition({static_cast<float>(id), 0, 0});
        const Ptr<PlacementArea> seat = node->Add<PlacementArea>();
        seat->ID = id;
        seat->m_PlacementType = type;
        return seat;
    }
    // A pool that holds this template.
    static Ref<Template> PoolOf(Ref<Template> held) {
        Ref<Node> node = Make<Node>("pool");
        node->Add<TemplatePool>()->m_TemplateList = {held};
        return TemplateOf(node);
    }
};

// Hangs a new part of its own node below the map, 50 by 50 in size. Fields that can't be read fail
// the test, so a mistyped name doesn't turn a case into one that checks nothing.
template <class T>
Ptr<T> Add(Ptr<Node> map, const char* fields = "{}") {
    const Ptr<T> part = Node::CreateRect("part", map, {50, 50})->Add<T>();
    EXPECT_TRUE(FieldsJson::Read(*part, fields).empty()) << fields;
    return part;
}

// Each row must be refused before it is shown. Some bring a class that maps don't use, others only
// too much of an allowed one, or values that would spoil the battle.
TEST_F(HostileMapsTest, OneIsRefusedThatHasMoreThanMapsAreMadeOf) {
    const struct {
        const char* what;
        std::function<void(Ptr<Node> map, Assets& assets)> fill;
    } maps[] = {
        {"it lies over all buttons", [](Ptr<Node> map, auto&) { map->Add<Canvas>(); }},
        {"it takes all memory", [](Ptr<Node> map, auto&) { Add<ParticleRenderer>(map); }},
        {"it copies itself", [](Ptr<Node> map, auto&) { Add<TemplatePool>(map); }},
        {"another of its templates does",
         [](auto, Assets& assets) { assets.push_back({PoolOf(nullptr), "other", "other"}); }},
        {"an asset of another class",
         [](auto, Assets& assets) { assets.push_back({Make<BytesAsset>(), "notes", "notes", "?"}); }},
        {"a clip of its own could move his towers to other seats",
         [](auto, Assets& assets) { assets.push_back({Make<AnimationClip>(), "clip", "clip"}); }},
        {"a hundred large pictures",
         [](auto, Assets& assets) { assets.resize(100, {Make<Texture>(), "ground", "ground", "?"}); }},
        {"a hundred thousand things", [](Ptr<Node> map, auto&) { map->SetName(std::string(300'000, '?')); }},
        {"each camera shows all of it again",
         [](Ptr<Node> map, auto&) {
             for (int i = 0; i < 1000; ++i) Add<Camera>(map);
         }},
        {"so do materials",
         [](Ptr<Node> map, auto&) { Add<SpriteRenderer>(map)->SetSharedMaterials(RefList<Material>(1000)); }},
        {"each seat goes through all of it",
         [](Ptr<Node> map, auto&) {
             // There is one seat but a thousand entries for it, so counting the nodes would not be
             // enough.
             map->Get<PlacementAreaList>()->Areas = RefList<PlacementArea>(1000, Add<PlacementArea>(map));
         }},
        {"a long tag, of which each thing has a copy",
         [](Ptr<Node> map, auto&) { Node::Create("thing", map)->SetTag(std::string(1000, '?')); }},
        {"hundreds of clear pictures over the screen",
         [](Ptr<Node> map, auto&) {
             for (int i = 0; i < 600; ++i) Add<SpriteRenderer>(map);
         }},
        {"all towers that he drags are sold",
         [](Ptr<Node> map, auto&) {
             // With the one from PlainMap() this makes nine seats that sell.
             for (int id = 1; id < 9; ++id) AddSeat(map, id, PlacementType::BackArea);
         }},
        {"the bin lies over a seat",
         [](Ptr<Node> map, auto&) { AddSeat(map, 1)->GetNode()->SetLocalPosition({0, 1, 0.1f}); }},
        {"a seat that is nowhere",
         [](Ptr<Node> map, auto&) { AddSeat(map, 1)->GetNode()->SetLocalPosition({NAN, 0, 0}); }},
        {"of the towers that wait, one is left",
         [](Ptr<Node> map, auto&) {
             // The seats stand apart at 1 to 8, and only then get the same id. A check of their
             // places alone would let them pass.
             for (int id = 1; id < 9; ++id) AddSeat(map, id)->ID = 1;
         }},
        {"each monster has arrived at once",
         [](Ptr<Node> map, auto&) { map->GetBelow<BezierDrawLine>(/*inactiveToo=*/true)->m_PointCount = 1; }},
        {"it has no road", [](Ptr<Node> map, auto&) { map->GetBelow<BezierDrawLine>(/*inactiveToo=*/true)->m_ID = 1; }},
        {"it shows a detailed thing again and again",
         [](Ptr<Node> map, auto&) {
             for (int i = 0; i < 3000; ++i) Add<MeshRenderer>(map, R"({"shape": "Sphere"})");
         }},
    };
    for (const auto& each : maps) {
        SCOPED_TRACE(each.what);
        const Ref<Node> tree = PlainMap();
        Assets assets;
        each.fill(tree, assets);
        DeliverTree(tree, assets);
        // Refusing also deletes the file, so it isn't read again at the next start.
        EXPECT_FALSE(ABLoader::HasUsableMap(mapFile));
        EXPECT_TRUE(Delivered().empty());
    }
    TakeErrors();
}

// These maps are accepted, odd as they are. Loading them, drawing a frame and working out their
// roads has to end, and within bounds.
TEST_F(HostileMapsTest, NoneStopsTheGame) {
    const struct {
        const char* what;
        std::function<void(Ptr<Node> map, Assets& assets)> fill;
    } maps[] = {
        {"a sprite's triangle names a point that isn't there, and another has no picture",
         [](Ptr<Node> map, Assets& assets) {
             // The first sprite has three points, 0 to 2, but asks for point 1000000. The second
             // takes a part far outside any picture. Both come to light only when they are drawn.
             for (const char* fields : {R"({"outline": [[0, 0], [1, 0], [1, 1]], "triangles": [0, 1, 1000000]})",
                                        R"({"part": [0, 0, 1e9, 1e9]})"}) {
                 const Ref<Sprite> sprite = Make<Sprite>();
                 FieldsJson::Read(*sprite, fields);
                 assets.push_back({sprite, "sprite", "sprite"});
                 Add<SpriteRenderer>(map)->Picture = sprite;
             }
         }},
        {"roads that lead into themselves, and to one another",
         [](Ptr<Node> map, auto&) {
             // One road follows itself and asks for two thousand million points, while the other
             // two follow each other. Whoever walks along them without a limit doesn't come back.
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
                 // Each road names the one before it twice, so the ways double with every fork: 12
                 // roads already give 2^11 = 2048 ways from the last to the first. The 3000
                 // without points check that a limit on points alone isn't relied on.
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
             // A single node, named 20,000 times, so the map stays small while the road does not.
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
                 // Each road leads on to the one made before it, and the first road leads to them
                 // all. So they lie side by side and also form a chain of a thousand.
                 if (i > 0) next->m_NextLine = {road->m_NextLine.back()};
                 road->m_NextLine.push_back(next);
             }
             // Now the newest comes first, the one whose chain runs through all the others.
             std::ranges::reverse(road->m_NextLine);
         }},
    };
    for (const auto& each : maps) {
        SCOPED_TRACE(each.what);
        const Ref<Node> tree = PlainMap();
        Assets assets;
        each.fill(tree, assets);
        DeliverTree(tree, assets);
        ASSERT_TRUE(ABLoader::HasUsableMap(mapFile));
        SceneObject map;
        map.Load(mapFile);
        Run(0.5);
        ASSERT_TRUE(map);
        // Draws a frame, as sprites that ask for missing points do their harm only then.
        Frame::Capture();
        RefList<BezierDrawLine> roads = map->GetAllBelow<BezierDrawLine>();
        // Asking the last one first makes it work out all that follows it, before any other road
        // has been asked.
        std::ranges::reverse(roads);  // the last one leads to all
        for (const Ref<BezierDrawLine>& road : roads)
            EXPECT_LE(std::ssize(road->GetPoints()), BezierDrawLine::MostPoints);
    }
    TakeErrors();
}

TEST_F(HostileMapsTest, HeFightsOnEachOrOnAGoodOneAndComesHomeWithAllTowers) {
    Server->ServeContent();
    const struct {
        const char* what;
        std::function<void(Ptr<Node> map, Assets& assets)> change;
        // Whether the delivered map is played on. If not, he is asked to download the good one,
        // and fights on that.
        bool isKept = true;
    } maps[] = {
        {"it lies over all windows",
         [](Ptr<Node> map, auto&) {
             // Two cameras try to come out on top: one by a great depth, the other by a depth that
             // can't be compared with any number and so could upset the sorting.
             Add<Camera>(map, R"({"depth": 1000, "clear": "Color"})");
             map->GetBelow<Camera>(/*inactiveToo=*/true)->Depth = NAN;
         }},
        {"numbers that are none",
         [](Ptr<Node> map, auto&) {
             map->GetBelow<Camera>(/*inactiveToo=*/true)->Size = NAN;
             for (const Ref<SpriteRenderer>& thing : map->GetAllBelow<SpriteRenderer>(/*inactiveToo=*/true))
                 thing->GetNode()->SetLocalPosition({NAN, -INFINITY, 1e30f});
         }},
        {"it has no seats",
         [](Ptr<Node> map, auto&) {
             for (const Ref<PlacementArea>& seat : map->GetAllBelow<PlacementArea>(/*inactiveToo=*/true)) Destroy(seat);
         },
         /*isKept=*/false},
        {"it has no camera", [](Ptr<Node> map, auto&) { Destroy(map->GetBelow<Camera>(/*inactiveToo=*/true)); },
         /*isKept=*/false},
    };
    Player()["td_info"] = {{"c_l", firstStageThere}, {"m_l", firstStageThere - 1}};
    Relogin();
    for (const auto& each : maps) {
        SCOPED_TRACE(each.what);
        // The copy is built below a node that is switched off, so that the map doesn't come to
        // life while it is being changed.
        const Ref<Node> workshop = Node::Create("workshop");
        workshop->SetActive(false);
        const std::string name = mapName;
        // Starts from a real map under the name of the downloaded one, so that apart from the
        // change it can be fought on.
        const Ref<Node> tree = ABLoader::LoadTemplate("scene/map_yizi_prefab.jpg")->Clone(workshop, &name);
        Destroy(tree->Find("Ground"));  // another bundle's
        Assets assets;
        each.change(tree, assets);
        DeliverTree(tree, assets);

        Systems().TDSys()->EnterTowerGame(false);
        if (!each.isKept) {
            WaitUntil([] { return static_cast<bool>(Sees("A download is needed")); });
            Press("OK");
        }
        Arrive(SceneType::TDBattle);
        WaitUntil([] { return BattleManager::GetBattle()->IsStarted(); });
        Run(3);
        // The camera of the windows has to stay the last one, or the map would cover them.
        EXPECT_EQ(Camera::AllEnabled().back(), Agent::GetUICamera());
        Picture(std::string("td-hostile-") + each.what);
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
        // Whatever the map was like, the save sent on leaving must still hold all eight towers.
        EXPECT_EQ(Sent("td.save").GetSFSArray("turrets").Size(), 8);
        Destroy(workshop);
    }
    TakeErrors();
}

TEST_F(HostileMapsTest, EliteBattlesTakeNone) {
    const std::string file = "scene/map_elite.jpg", name = "map_elite";
    // A file that was never asked for lies where a download of the elite map would be. It holds a
    // single empty node, so the camera found below can only be from the map that comes with the
    // game.
    Files::Write(ABLoader::DownloadPath(file), Pack("td", {{TemplateOf(Make<Node>(name)), name, name}}));
    const ABRequest request = ABLoader::LoadLevel(file, nullptr);
    WaitUntil([] { return static_cast<bool>(ABLoader::Level()); });
    EXPECT_TRUE(ABLoader::Level()->Find("all_config/camera_root/Camera"));
    EXPECT_TRUE(Delivered().empty());
    TakeErrors();
}

TEST_F(HostileMapsTest, WithoutAGoodOneHeComesHome) {
    Server->ServeContent();
    Player()["td_info"] = {{"c_l", firstStageThere}, {"m_l", firstStageThere - 1}};
    Relogin();
    for (const std::string& sent : {std::string("the page of a hotel"), Pack("td", {})}) {
        // Without this the second round could go on with what the first has left, and would not
        // download anything.
        ABLoader::DropMap(mapFile);
        // The server now sends a page of text, then a bundle without a map. The download itself
        // succeeds both times, so the fault shows only when the file is opened.
        Server->Publish(std::string("/qv/de_rered_or/bundles/android/") + mapFile, sent);
        Systems().TDSys()->EnterTowerGame(false);
        WaitUntil([] { return static_cast<bool>(Sees("A download is needed")); });
        Press("OK");
        Arrive(SceneType::Home);
        EXPECT_TRUE(Sees("Some of it could not be downloaded"));
        EXPECT_EQ(Sent("td.save").GetSFSArray("turrets").Size(), 8);
    }
    TakeErrors();
}

TEST_F(HostileMapsTest, AfterOneThatHasEndedTheGameHeBeginsAtHome) {
    Server->ServeContent();
    Player()["td_info"] = {{"c_l", firstStageThere}, {"m_l", firstStageThere - 1}};
    TDSystem::SetGuardsTheCity(true);
    DeliverTree(PlainMap(), {});
    Files::Write(ABLoader::DownloadPath(mapFile) + ".open", "");  // as a game that has ended with it leaves it
    // The first login finds the mark and goes home instead of into the battle. It happens only
    // once: the second login is the same, and has to arrive in the battle.
    for (const SceneType first : {SceneType::Home, SceneType::TDBattle}) {
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::TdScence, "a test");
        Run(1);
        Arrive(first);
    }
    TDSystem::SetGuardsTheCity(false);
}

TEST_F(HostileMapsTest, OneThatHasEndedTheGameIsFetchedAnew) {
    DeliverTree(Make<Node>(mapName), {});
    ASSERT_TRUE(ABLoader::HasMap(mapFile));
    // Keeps the files as they are while the map is open, with the mark that tells of it. Writing
    // them back later stands for a game that ended without clearing up.
    std::map<std::string, std::string> left;  // by a game that is killed now
    for (const Files::Found& file : Delivered()) left[file.path] = Files::Read(file.path).value_or("");
    Engine::Pause(true);  // one that the phone ends has nothing against the map
    // Going into the background takes the mark away and leaves only the map, so a game that ends
    // there doesn't count against it.
    EXPECT_EQ(Delivered().size(), 1u);
    Engine::Pause(false);
    ABLoader::Destroy();
    EXPECT_TRUE(ABLoader::HasMap(mapFile));

    ABLoader::Destroy();
    // Now the mark is back beside the map. The loader has to take this as a crash, refuse the map
    // and delete it, so that it is downloaded again.
    for (const auto& [path, bytes] : left) Files::Write(path, bytes);
    EXPECT_FALSE(ABLoader::HasMap(mapFile));
    EXPECT_TRUE(Delivered().empty());
}

TEST_F(HostileMapsTest, AssetsHoldOneAnotherOnlySoDeep) {
    Ref<Template> held = TemplateOf(Make<Node>("last"));
    Assets assets{{held, "held", "held"}};
    // Each pool holds the one before it, so loading the first would lead through 5000 others, one
    // inside the next. The loader has to stop on the way and report it, yet still return the
    // first.
    for (int i = 0; i < 5000; ++i) assets.push_back({held = PoolOf(held), "held", "held"});
    assets.push_back({PoolOf(held), "first", "first"});
    const Ref<Bundle> bundle = Make<Bundle>(Make<MemoryStream>(Pack("deep", assets)), "deep");
    EXPECT_TRUE(bundle->Load<Template>("first"));
    ExpectError("too deep");
}

TEST_F(HostileMapsTest, NonePosesAsAnotherBundle) {
    const auto named = [](const char* name) { return TemplateOf(Make<Node>(name)); };
    const Ref<Template> real = named("real");
    const std::string shared = Pack("shared", {{real, "picture", "picture"}});
    const Ref<Bundle> open = Make<Bundle>(Make<MemoryStream>(shared), "shared");
    // The delivered map calls itself "shared", like the bundle that is already open, and brings a
    // "picture" of its own. It is a usable map, so it isn't refused for that.
    Deliver(Pack("shared", {{named("false"), "picture", "picture"}, {TemplateOf(PlainMap()), mapName, mapName}}));
    ASSERT_TRUE(ABLoader::HasUsableMap(mapFile));

    // Renamed only after it was packed: the page now refers to "picture", while the node inside
    // the open bundle is still called "real". The name found at the end therefore tells which
    // bundle the picture came from.
    real->SetName("picture");
    const Ref<Bundle> page =
        Make<Bundle>(Make<MemoryStream>(Pack("page", {{PoolOf(real), "page", "page"}}, /*others=*/"shared")), "page");
    const Ptr<TemplatePool> shown = page->Load<Template>("page")->Tree()->Get<TemplatePool>();
    EXPECT_EQ(shown->m_TemplateList.at(0)->Tree()->Name(), "real");
}

}  // namespace
}  // namespace TD
