/*
 * Drives a running game from scene to scene and checks what the player finds there: the scene's
 * bar, where the back key leads, and that trips leave no objects behind. The fixture registers
 * bare bars before the login, and the layer then opens, hides and closes them as it would a
 * feature's own. The tests move with GoTo, press keys, let frames pass, and look at the layer, the
 * alerts and the scene type.
 */
#include "scene/layers/UIViewLayer.h"

#include "app/SystemRegistration.h"
#include "assets/download/DownloadService.h"
#include "battle/BattleMessages.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/text/Text.h"
#include "foundation/basic/Agent.h"
#include "login/LoginSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TaughtTest.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/alerts/UIYesNoAlert.h"

namespace {

using Bar = MainUIActionBarType;

// A class of its own for each kind, with the kind's number in its name: the one for RTSZoneView is
// "SceneBar2". An empty rectangle is enough, as the tests only ask whether a bar exists and is
// visible.
template <Bar kind>
struct SceneBar : UIActionBarBaseView {
    SceneBar() {
        SetName("SceneBar" + std::to_string(static_cast<int>(kind)));
        SetRoot(Node::CreateRect(Name()));
    }
};

struct ZoneLayer : ILayerInterface {
    explicit ZoneLayer(SceneObjectContext& context) : ILayerInterface(context, SceneType::RTSZone, LayerType::Scene) {}
};

class UIViewLayerTest : public PlayTest {
protected:
    UIViewLayerTest() { Downloads = true; }
    void BeforeLogin() override {
        Frames(2);
        SceneObjectContext& scenes = Scenes();
        scenes.LayerManager.AddLayer(RegisterLayer<ZoneLayer>());
        layer = scenes.Layer<UIViewLayer>();
        // Without a registered class CreateHidden makes no bar, so this must come before the login
        // enters Home. The battle gets no class, as no test here goes there.
        layer->RegisterMainUIActionBar<SceneBar<Bar::UIMainTD>>(Bar::UIMainTD);
        layer->RegisterMainUIActionBar<SceneBar<Bar::RTSZoneView>>(Bar::RTSZoneView);
        layer->RegisterMainUIActionBar<SceneBar<Bar::VisitBuildingUIMain>>(Bar::VisitBuildingUIMain);
    }
    void TearDown() override {
        layer = nullptr;
        PlayTest::TearDown();
    }
    static SceneType Scene() { return Scenes().CurrentSceneType(); }
    static void GoTo(SceneType type) {
        Systems().Scene()->TrySwitchScene(type);
        Run(3);
        EXPECT_EQ(Scene(), type);
    }
    static size_t OpenBars() { return UIManager::ActionBarViewMgr().Count(); }

    Ref<UIViewLayer> layer;
};

TEST_F(UIViewLayerTest, EachSceneHasItsBar) {
    Ref<UIActionBarBaseView> main = layer->MainUI();
    ASSERT_TRUE(main && main->IsVisible());
    EXPECT_EQ(layer->DataManager.SceneType.Value(), SceneType::Home);

    GoTo(SceneType::RTSZone);
    Ref<UIActionBarBaseView> zone = layer->ZoneView();
    ASSERT_TRUE(zone && zone->IsVisible());
    EXPECT_FALSE(main->IsVisible());
    // The main bar, hidden, and the zone's. OnPreEnter makes a zone bar and OnPostEnter makes
    // another, but CreateAnew closes the first; otherwise there would be 3.
    EXPECT_EQ(OpenBars(), 2u) << "one bar of a kind";
    UIManager::BackToUIMain();
    EXPECT_TRUE(zone && zone->IsVisible()) << "nothing lies below it in a campaign";
    EXPECT_FALSE(main->IsVisible());

    GoTo(SceneType::Visit);
    EXPECT_FALSE(zone);
    EXPECT_TRUE(layer->VisitBuildingUIMain()->IsVisible());
    GoTo(SceneType::Home);
    // Still the object from the start: the trips only hid it, and OnPostEnter shows it again. The
    // visit's bar is gone, which leaves 1.
    EXPECT_TRUE(main && main->IsVisible());
    EXPECT_EQ(OpenBars(), 1u);

    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
    Frames(3);
    EXPECT_FALSE(main);
}

TEST_F(UIViewLayerTest, TheBackKeyLeadsHomeAndThenOut) {
    int heard = 0;
    Disposable told = MessageBroker::Receive<RTSBattleKeyBackMessage>([&] { ++heard; });
    GoTo(SceneType::RTSZone);
    Ref<UIYesNoAlert> alert = UIManager::CreateConfirmAlert("A word");
    PressBack();
    EXPECT_FALSE(alert);
    EXPECT_EQ(Scene(), SceneType::RTSZone) << "the alert took the key";
    PressBack();
    EXPECT_EQ(Scene(), SceneType::Home);
    // Both presses in the zone count, even the one that only closed the alert, because OnBackKey
    // publishes the message before it looks for something to close.
    EXPECT_EQ(heard, 2);
    Run(3);
    alert = UIManager::CreateConfirmAlert("It needs its answer");
    alert->GetView()->SetKeyBackEnable(false);
    // An alert that refuses to close still uses up the key, so OnBackKey stops before AskToQuit.
    // The question would make the count 2.
    PressBack();
    ASSERT_TRUE(alert);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1u) << "it took the key, so nothing asks whether he quits";
    alert->Close();
    PressBack();
    EXPECT_TRUE(UIManager::AlertViewManager().PeakTop() != nullptr);
    PressBack();
    EXPECT_TRUE(UIManager::AlertViewManager().PeakTop() == nullptr);
    EXPECT_FALSE(Engine::IsQuitting());
}

TEST_F(UIViewLayerTest, NothingOpensBehindWhatCoversTheScreen) {
    // At Home a key that nothing takes ends in AskToQuit, which opens an alert. An empty list
    // therefore shows that the cover kept the key from getting that far.
    const auto pressBehind = [](const char* cover) {
        Input::Press({Key::Back, ""});
        Frames(3);
        EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty()) << cover;
    };
    UIManager::ShowWaitInterface();
    pressBehind("the waiting screen");
    UIManager::HideWaitInterface();
    UIManager::ShowEnterTransactionCloudAnim();
    Run(1);
    pressBehind("clouds");
    UIManager::PlayExitTransactionAnimWithAutoClose();
    Run(1);
    UIManager::ShowEnterTransactionSnapshotView();
    Frames(2);
    pressBehind("the last picture of another kingdom");
    UIManager::CloseSnapshotView();

    Systems().Comic()->PlayComic();
    Run(2);
    pressBehind("the comic");
    WaitUntil([] { return !Systems().Comic()->Root(); }, 3);
    Run(3);

    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
    Frames(3);
    pressBehind("the loading window");
}

TEST_F(UIViewLayerTest, TheTutorialIsNotLeft) {
    Ref<GuideSystem> guide = Make<GuideSystem>(Systems());
    SystemSlot<GuideSystem>::Of(Systems()) = guide;
    PutInLesson(*guide);
    PressBack();
    EXPECT_TRUE(UIManager::AlertViewManager().PeakTop() == nullptr);
    // The lesson must be out of the way, so that the next press is held back by BeginGuideInNewer
    // alone. The last press, with both ended, does bring the question.
    guide->GuideExecutive.CurrentSection = nullptr;
    GuideProvider::BeginGuideInNewer();
    PressBack();
    EXPECT_TRUE(UIManager::AlertViewManager().PeakTop() == nullptr);
    GuideProvider::EndGuideInNewer();
    PressBack();
    EXPECT_TRUE(UIManager::AlertViewManager().PeakTop() != nullptr);
    SystemSlot<GuideSystem>::Of(Systems()) = nullptr;
}

TEST_F(UIViewLayerTest, TripsLeaveNothingBehind) {
    const auto trip = [] {
        for (SceneType scene :
             {SceneType::BigMap, SceneType::Home, SceneType::RTSZone, SceneType::Visit, SceneType::Home})
            GoTo(scene);
        RunUntil([] { return DownloadService::GetProgresses().empty(); });  // they take real time
    };
    for (int i = 0; i < 2; ++i) trip();
    // The first two trips create what is made once and then kept. After them the count of a type
    // must stay the same: if one object stayed behind per trip, a type with 4 would stand at 9
    // after five more.
    const std::map<std::string, int64_t> before = LiveObjects::Count();
    for (int i = 0; i < 5; ++i) trip();
    for (const auto& [type, count] : LiveObjects::Count()) {
        if (type == "SFSBytes") continue;  // the server's, who remembers his last answers
        const auto earlier = before.find(type);
        EXPECT_EQ(count, earlier == before.end() ? 0 : earlier->second) << type;
    }
}

TEST_F(UIViewLayerTest, TheTowerDefenceOpensTheCity) {
    GoTo(SceneType::RTSZone);
    Ref<TDSystem> towers = Make<TDSystem>(Systems());
    SystemSlot<TDSystem>::Of(Systems()) = towers;
    TDSystem::SetGuardsTheCity(true);
    int32_t& won = towers->BattleDataManager->GetBattleDataFromKel().m_BattleData.m_MaxStage;
    won = 19;
    // With 19 the switch is refused: the scene stays and a single toast names the 20. With 20 the
    // same switch goes through. GoTo can't be used here, as it expects to arrive.
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    EXPECT_EQ(Scene(), SceneType::RTSZone);
    const auto toasts = Agent::windows()->Find("Notice/toastview/ToastRoot")->Children();
    ASSERT_EQ(toasts.size(), 1u);
    EXPECT_NE(toasts[0]->Find("BgImage/RichText")->Get<Text>()->GetText().find("20"), std::string::npos);
    won = 20;
    GoTo(SceneType::Home);
    SystemSlot<TDSystem>::Of(Systems()) = nullptr;
}

}  // namespace
