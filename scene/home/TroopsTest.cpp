/*
 * Tests what a player sees of troops in the city: the formation, the march of new soldiers, the
 * counts sent by the server, the patrol and a decoration with skins. Most tests start at home with
 * the army already drawn. They set the troops through Have and read the result back from the
 * scene's nodes through Formation, so they check positions and numbers of models rather than the
 * entity's own fields. Tests under NewCityTest enter the game themselves because they need another
 * start.
 */
#include "app/SystemRegistration.h"
#include "app/audio/AudioSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/troops/TroopsSystem.h"
#include "config/types/BuildingType.h"
#include "devserver/ServerTest.h"
#include "engine/text/Format.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TaughtTest.h"
#include "scene/home/HomeLayer.h"
#include "scene/home/VisitLayer.h"

namespace {

class TroopsTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Server->ServeContent();
        KelGame::Instance()->EnterGame();
        ComeHome();
        // The models are downloaded first, so the groups appear some time after the arrival.
        // Without this wait, Formation could be empty at the start of a test.
        RunUntil([] { return Matrix()->ChildCount() > 0; });
    }

    static HomeLayer& Home() { return *Scenes().Layer<HomeLayer>(); }
    static Ptr<Node> Matrix() { return Home().EntityParent->Find("TroopGroup"); }

    // Cases name only the fields they need, and the others are 0. Names in a case must follow the
    // order of these fields.
    struct Troops {
        int32_t infantry, cavalry, archers, battering;
    };
    static void Have(const Troops& troops) {
        OwnTroops().ParsePushInit(
            SFSObject::FromJson(Format(R"({{"army": [{{"id": "107000", "free": {0}}}, {{"id": "107100", "free": {1}}},
                                 {{"id": "107200", "free": {2}}}, {{"id": "107300", "free": {3}}}]}})",
                                       troops.infantry, troops.cavalry, troops.archers, troops.battering)));
        // Redraws at once, so that a test can read the formation without running a frame.
        Home().OnHomeTroopDisplayChanged();
    }

    // By place: what stands there, and how many.
    static std::string Formation() {
        // Sorted by x, then z, which is the order in which places are filled. Parked groups lie
        // far below the ground and are left out by their height.
        std::map<std::pair<float, float>, std::string> places;
        for (const Ref<Node>& group : Matrix()->Children()) {
            const Vector3 place = group->LocalPosition();
            if (place.y > 0) places[{place.x, place.z}] = group->Name() + std::to_string(group->ChildCount());
        }
        std::string text;
        int32_t same = 0;
        // Joins neighbours that have the same name and the same number of models. Two groups of
        // infantry with 12 and 2 models therefore stay apart, as "1x步兵12 1x步兵2".
        for (auto each = places.begin(); each != places.end(); ++each) {
            ++same;
            if (std::next(each) != places.end() && std::next(each)->second == each->second) continue;
            text += Format("{0}x{1} ", std::exchange(same, 0), each->second);
        }
        return text;
    }
};

TEST_F(TroopsTest, TheArmyStandsInFormation) {
    EXPECT_EQ(Formation(), "4x直升机1 7x步兵12 1x步兵3 6x坦克2 2x大炮3 1x大炮1 ");
    Run(1);
    Picture("army");

    // 100 on foot need 4 models of 30. In the last case neither kind reaches 10080, so nothing is
    // shared out: 9100 helicopters take 26 places, and the infantry gets the 2 that remain.
    const std::pair<Troops, const char*> cases[] = {
        {{}, ""},
        {{.cavalry = 100}, "1x步兵4 "},
        {{.cavalry = 400, .archers = 360}, "1x直升机1 1x步兵12 1x步兵2 "},
        {{.infantry = 5000, .archers = 20000}, "23x直升机1 5x坦克2 "},  // one alone would take all places
        {{.cavalry = 9000, .archers = 9100}, "26x直升机1 2x步兵12 "},
    };
    for (const auto& [troops, formation] : cases) {
        Have(troops);
        EXPECT_EQ(Formation(), formation);
    }
    Frames(1);
    // The last case has full groups only. Redrawing it five times must take them from the parked
    // ones, so the number of nodes may not grow.
    const size_t groups = Matrix()->ChildCount();  // with those that wait out of sight
    for (int i = 0; i < 5; ++i) Home().OnHomeTroopDisplayChanged();
    Frames(1);
    EXPECT_EQ(Matrix()->ChildCount(), groups);

    // The full group comes from the parked ones and only the second is made anew, which puts it
    // last among the children. Place 1 is one row further, at z = -56 + 7. The second model stands
    // one row of 1.2 behind the offset of 0.5.
    Have({.cavalry = 400});
    const Ref<Node> last = Matrix()->Children().back();
    EXPECT_EQ(last->Position(), Vector3(-77, 1, -49));
    EXPECT_NEAR(Distance(last->Child(1)->LocalPosition(), {3, 0.001f, 1.7f}), 0, 1e-5);
}

using NewCityTest = ServerTest;

TEST_F(NewCityTest, TroopsComeAlsoAfterTheirDownloadWasLeft) {
    Server->ServeContent();
    KelGame::Instance()->EnterGame();
    ComeHome();
    SceneObjectContext& scene = Scenes();
    Ref<TroopGroupEntity> group = Make<TroopGroupEntity>();
    group->SetSceneContext(scene);
    group->CreateRender(scene.Layer<HomeLayer>()->EntityParent);
    // Clear comes right after the first CreateRender, when the download may still be under way.
    // The second CreateRender must get the troops without the first one's callback.
    group->Clear();
    group->CreateRender(scene.Layer<HomeLayer>()->EntityParent);
    RunUntil([&] { return group->Render()->Target()->ChildCount() > 0; });
    group->Clear();
}

// Uses a group entity of its own beside the layer's. Have sets the troops for both, and
// CreateRender then arranges this one before it is asked.
TEST_F(TroopsTest, NewGroupsGoBesideTheirKind) {
    Ref<TroopGroupEntity> group = Make<TroopGroupEntity>();
    group->SetSceneContext(Scenes());
    // Place 0 is at (-74, -53) and place 2, two rows of 7 further, at (-74, -39). With 20000 tanks
    // all 28 places are taken, and the answer is (0, 0).
    struct {
        Troops troops;
        ArmyType type;
        Vector2 place;
    } const cases[] = {
        {{}, ArmyType::ARM_INFANTRY, {-74, -53}},
        {{.archers = 720}, ArmyType::ARM_ARCHER, {-74, -39}},
        {{.infantry = 360, .archers = 720}, ArmyType::ARM_ARCHER, {-74, -39}},
        {{.cavalry = 400, .archers = 360}, ArmyType::ARM_CAVALRY, {-74, -39}},  // the last one has room
        {{.infantry = 20000}, ArmyType::ARM_INFANTRY, {0, 0}},
    };
    for (const auto& each : cases) {
        Have(each.troops);
        group->CreateRender(Home().EntityParent);
        EXPECT_EQ(group->GetArmyTypeNextGroupWorldPosi(each.type), each.place);
    }
    group->Clear();
}

TEST_F(TroopsTest, NewSoldiersMarchToTheOthers) {
    RunUntil([] { return !AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, "RtsUnit"); });
    Have({.infantry = 360});
    // New nodes are added behind the existing ones, so this count is also the index of the first
    // marching soldier.
    const size_t before = Home().EntityParent->ChildCount();
    Ptr<BuildingLogic> barracks =
        Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::BARRACK1);
    Home().GenerateSoldierIntoArmy(EnumBuildingType::BARRACK1, 207200, barracks->Render()->Target());
    // The army has its 720 tanks from here on, but the formation must show the second group only
    // when the soldiers have arrived and their five nodes are gone.
    OwnTroops().UpdateArmyCount("107000", 720);
    EXPECT_EQ(Home().EntityParent->ChildCount(), before + 5);
    Run(2);
    const Ref<Node> first = Home().EntityParent->Child(before);
    EXPECT_EQ(first->LocalScale(), Vector3::One * 3);
    EXPECT_NEAR(first->Position().z, -17.4f, 0.01f);
    Run(2);
    Picture("march");
    EXPECT_EQ(Formation(), "1x坦克2 ");
    Run(12);
    EXPECT_EQ(Home().EntityParent->ChildCount(), before);
    EXPECT_EQ(Formation(), "2x坦克2 ");

    // No march is shown for this kind of soldier, so the third group must appear at once: 1080 /
    // 360 = 3.
    OwnTroops().UpdateArmyCount("107000", 1080);
    Home().GenerateSoldierIntoArmy(EnumBuildingType::BARRACK1, 1, barracks->Render()->Target());  // nobody drew them
    EXPECT_EQ(Formation(), "3x坦克2 ");
}

TEST_F(TroopsTest, TheServerCountsTheTroops) {
    Ref<ArmyModel> tanks = OwnTroops().GetArmyModelById("107000");
    EXPECT_EQ(tanks->Free.Value(), 1500);
    int32_t shown = 0;
    // Reads March while Free is reporting its change. The sum is 40 only if the new March was
    // stored before Free was set.
    const Disposable label = tanks->Free.Subscribe([&](int32_t free) { shown = free + tanks->March; });
    // A negative count becomes 0. The entry "1" must not create a model, and the entry without
    // counts must not stop the one after it, which brings in a type of soldier.
    Server->Push("army.info", SFSObject::FromJson(R"({"soldiers": [{"id": "107000", "free": -5, "march": 40},
        {"id": "1", "free": 7}, {"id": "x"}, {"id": "107101", "free": 30}]})"));
    Frames(3);
    EXPECT_EQ(tanks->Free.Value(), 0);
    EXPECT_EQ(tanks->March, 40);
    EXPECT_EQ(shown, 40) << "who shows their sum hears of both at once";
    EXPECT_EQ(OwnTroops().GetArmyModelById("107101")->Free.Value(), 30);
    EXPECT_TRUE(OwnTroops().GetArmyModelById("1") == nullptr);
}

TEST_F(NewCityTest, ANewcomerIsTaughtInPeace) {
    Server->ServeContent();
    KelGame::Instance()->EnterGame();
    WaitUntil([] { return Systems().Guide() != nullptr; });
    PutInLesson(*Systems().Guide());
    // The lesson must have begun before the arrival, since entering the city is what is tested: no
    // city music, and a patrol that is loaded but hidden.
    GuideProvider::BeginGuideInNewer();
    ComeHome();
    EXPECT_EQ(Systems().Audio()->GetPlayingAudioByName("m_city"), 0);
    const HomePatrolEntity& patrol = *Scenes().Layer<HomeLayer>()->HomePatrol;
    RunUntil([&] { return patrol.Render()->Target()->ChildCount() > 0; });
    EXPECT_FALSE(patrol.Render()->Target()->Child(0)->IsActive());
}

TEST_F(TroopsTest, APatrolDrivesThroughEachVisitedCity) {
    const HomePatrolEntity& patrol = *Scenes().Layer<VisitLayer>()->HomePatrol;
    // Nobody goes home between the rounds, so the second visit begins in the first visited city.
    // The same patrol entity must serve both.
    for (int visits = 0; visits < 2; ++visits) {
        Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
        Run(1);
        Arrive(SceneType::Visit);
        RunUntil([&] { return patrol.Render()->Target()->ChildCount() > 0; });
    }
}

TEST_F(TroopsTest, ADecorationShowsItsSkin) {
    RunUntil([] { return !AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, "HomePatrol"); });
    Ref<SkinDecorateEntity> decoration = Make<SkinDecorateEntity>(3);
    decoration->CreateRender(Home().EntityParent);
    decoration->OnPostEnter();
    Frames(2);
    // Joins the names of all active children, so a skin left visible beside the new one would show
    // up in the text. A number without a skin, such as 9, hides them all.
    auto shown = [&] {
        std::string names;
        for (const Ref<Node>& each : decoration->Render()->Target()->FindDeep("Offset")->Children())
            if (each->IsActive()) names += each->Name();
        return names;
    };
    EXPECT_EQ(shown(), "3");
    decoration->SetSkinDecorate(2);
    EXPECT_EQ(shown(), "2");
    decoration->SetSkinDecorate(9);
    EXPECT_EQ(shown(), "");
    decoration->Clear();
}

}  // namespace
