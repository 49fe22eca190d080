// Windows that follow what the player has.

#include "app/SystemRegistration.h"
#include "city/buildings/BuildingSystem.h"
#include "city/troops/TroopsSystem.h"
#include "config/test/TestTables.h"
#include "config/types/ResourceType.h"
#include "devserver/ServerTest.h"
#include "engine/device/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/InputField.h"
#include "engine/ui/text/Text.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GoldConvertions.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/ActivityRankRewardItemCommon.h"
#include "ui/cells/SoldierInfoNode.h"
#include "ui/cells/UserNodeItem.h"
#include "ui/core/UITest.h"
#include "ui/windows/ChangeNickName.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

class PlayerWindowsTest : public ServerTest {
protected:
    // The screen size is set before the player system is installed, and one frame runs before the
    // test's own steps begin.
    void SetUp() override {
        ServerTest::SetUp();
        Screen::SetSize(640, 1280);
        mPlayer = Install<PlayerSystem>();
        Frame();
    }
    void TearDown() override {
        // The reference is let go before the base class takes down what the system lives in.
        mPlayer = nullptr;
        ServerTest::TearDown();
    }
    // Gives the name of the root node of the topmost alert, or an empty string when none is open,
    // so tests can compare it without a null check.
    static std::string TopAlert() {
        Ref<UIView> top = UIManager::AlertViewManager().GetTopView();
        return top ? top->Root()->Name() : "";
    }
    Ref<PlayerSystem> mPlayer;
};

// ---- gold ----

struct Lack : IConfirmDialogGoldBuyAdapter {
    // An item to buy whose price nearly fills an int32_t. Three of them cost 6,000,000,000, which
    // only fits if the dialog adds up in 64 bits.
    std::string GetLackIconName() override { return "icon_gold"; }
    std::string GetLackNumString() override { return "1.2M"; }
    int32_t GetGoldNum() override { return 2'000'000'000; }
};

TEST_F(PlayerWindowsTest, GoldBuysWhatIsMissing) {
    // The conversion table the expected prices below are worked out from. It has to be parsed
    // before a dialog asks for a price.
    mPlayer->ResToGoldConvertion.ParseData(SFSObject::FromJson(R"({
        "resource_cost": {"k1": "10", "k2": "1000", "k3": "2000", "k4": "3000"},
        "resource_num1": {"k1": "0", "k4": "2", "k5": "0.5", "k6": "10"},
        "resource_num2": {"k3": "77"}, "resource_num3": {"k2": "4", "k6": "0.0125"}})"));
    Lack lack;
    int bought = 0;
    // Builds the same dialog anew for each attempt, so both are judged by the same price and
    // differ only in the player's gold.
    auto open = [&] {
        Ref<ConfirmDialog> dialog = UIManager::CreateCustomAlert<ConfirmDialog>()->Content;
        dialog->AddResource(EnumWorldResourceType::Wood, 100);            // 10 + 2 * sqrt(400)
        dialog->AddResource(EnumWorldResourceType::Wood, 10);             // at least 1
        dialog->AddResource(EnumWorldResourceType::Wood, 0);              // nothing
        dialog->AddResource(EnumWorldResourceType::Wood, 3001);           // beyond the bands
        dialog->AddResource(EnumWorldResourceType::PromotionReel, 1000);  // 12.5
        for (int i = 0; i < 3; ++i) dialog->AddItem(lack);
        dialog->ShowView("You lack some resources. Buy them with gold?", "Buy", [&] { ++bought; });
        // Gives the dialog a few frames before its button is looked up and tapped.
        Frames(3);
        return dialog;
    };
    // One term for each entry above: wood 100, 10 and 3001, then the reels, whose 12.5 counts as
    // 13, then the three items. Wood 0 has no term. The sum is 6,000,000,141.
    const int64_t price = 50 + 1 + 77 + 13 + 6'000'000'000;
    // One gold short: the callback must not run, and another dialog must come up instead.
    mPlayer->PlayerInfo.Gold.SetValue(price - 1);
    UITest::Tap(open()->Root()->Find("m_btnOk"));
    EXPECT_EQ(bought, 0);
    EXPECT_EQ(TopAlert(), "ConfirmDialogSimple");
    // Exactly the price is enough, so the limit itself counts as affordable.
    mPlayer->PlayerInfo.Gold.SetValue(price);
    UITest::Tap(open()->Root()->Find("m_btnOk"));
    EXPECT_EQ(bought, 1);
}

// The rename window with its commands cut off from the server. Checking a name succeeds at once,
// and using the item records what would have been sent, then runs the handler for the answer.
struct Renaming : ChangeNickName {
    void InitData() override {
        ChangeNickName::InitData();
        // Set after the base class has filled in its data, so that these values are the ones that
        // count. The 100 is the gold the test below has to reach.
        mRenameItem = {0, "item-7", 100};
    }
    void SendCheckCommand(const std::string&, Callback<SFSObject> callback) override { callback({}); }
    // Records nothing: if the window took the free way, `sent` would stay empty and the test would
    // fail.
    void SendFreeCommand(const std::string&) override {}
    void SendUseItemCommand(const std::string& name, const std::string& item) override {
        sent = name + " for " + item;
        CommandCallBack();
    }
    std::string sent;
};

TEST_F(PlayerWindowsTest, GoldPaysANewName) {
    auto alert = UIManager::CreateCustomAlert<Renaming>();
    // Kept apart from the alert, because `sent` is read after the alert has closed.
    Ref<Renaming> body = alert->Content;
    body->Root()->GetBelow<InputField>()->SetText("Ada");
    // Confirming takes two steps: the button of the window itself, then the "ConfirmBtn" of
    // whatever view lies on top three frames later.
    auto confirm = [&] {
        body->Root()->Find("TransNode/BottomNode/ConfirmIconBtn/ControlNode")->Get<Button>()->OnPointerClick(nullptr);
        Frames(3);
        UITest::Tap(UIManager::AlertViewManager().GetTopView()->Root()->FindDeep("ConfirmBtn"));
    };
    mPlayer->PlayerInfo.Gold.SetValue(99);
    confirm();
    // With 99 gold nothing is sent, and the dialog about missing gold is on top.
    EXPECT_EQ(body->sent, "");
    EXPECT_EQ(TopAlert(), "ConfirmDialogSimple");
    // Puts that dialog away before the second attempt.
    UIManager::OnKeyBack();
    mPlayer->PlayerInfo.Gold.SetValue(100);
    confirm();
    EXPECT_EQ(body->sent, "Ada for item-7");
    // The answer to the command has closed the window.
    EXPECT_FALSE(alert);
}

// ---- the top bar ----

struct CityView : UIActionBarBaseView {
    CityView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
    void OnCreateProvider() override {
        // The base class goes first, since the next line already uses ActionProvider.
        UIActionBarBaseView::OnCreateProvider();
        ActionProvider->SetType(EProviderType::Main, *this);
    }
};

TEST_F(PlayerWindowsTest, TheTopBarFollowsThePlayer) {
    const Ref<BuildingSystem> buildings = Install<BuildingSystem>();
    mPlayer->PlayerInfo.Level.SetValue(12);
    mPlayer->PlayerInfo.Gold.SetValue(1'234'567);
    mPlayer->DataConfig.MonsterCount = 100;
    mPlayer->WorldInfoDataProvider.WorldInfo.Stamina.SetValue(60);
    // The base levels at which more resources appear in the bar. The player's own level, 12, is
    // above both and yet must not reveal them: only the level of the base counts.
    mPlayer->DataConfig.BuildingBase.K3 = 5;
    mPlayer->DataConfig.BuildingBase.K4 = 10;
    UIManager::CreateActionBarView<CityView>();
    Run(0.5);
    Picture("player_bar");
    Ptr<Node> windows = Agent::windows();
    auto isShown = [&](const char* node) { return windows->FindDeep(node)->IsActiveInTree(); };
    EXPECT_TRUE(isShown("m_woodBarNode") && !isShown("m_ironBarNode") && !isShown("m_stoneBarNode"));
    // The view is already open, and no frame runs between this and the next check, so the bar has
    // to react to the changed value itself. Level 5 reaches the first limit and reveals iron,
    // while stone stays hidden.
    buildings->DataProvider().BaseLevel.SetValue(5);
    EXPECT_TRUE(isShown("m_ironBarNode") && !isShown("m_stoneBarNode"));
    EXPECT_EQ(windows->FindDeep("GoldText")->Get<Text>()->GetText(), "1,234,567");
    EXPECT_EQ(windows->FindDeep("m_level")->Get<Text>()->GetText(), "12");

    // During a match the tap on the player's picture must lead to a question instead of straight
    // on.
    User().CrossServerState = UserSession::EnumCrossServerState::SinglePVP;
    UITest::Tap(windows->FindDeep("m_playerBG"));
    EXPECT_EQ(TopAlert(), "UIYesNoAlert") << "not in the middle of a match";
}

// ---- troops ----

TEST_F(PlayerWindowsTest, TroopsAreAsFastAsTheFastestAllow) {
    // Two kinds of the same arm, one twice as fast as the other. The faster sets the scale: 45 of
    // 90 fills half of the six stars, 90 of 90 fills them all.
    UseTables(
        {{"ArmsConfig", R"([{"Id": 107001, "Level": 4, "Arm": 1, "Speed": 45}, {"Id": 107002, "Level": 1, "Arm": 1,
                                   "Speed": 90}])"}});
    ArmyController& army = Install<TroopsSystem>()->Army();
    Ref<SoldierInfoNode> panel = UIItem::Create<SoldierInfoNode>(Agent::windows());
    // Turns the row of stars into a string made of the last letter of each sprite's name, so
    // "111ggg" reads as three filled stars and three empty ones.
    auto stars = [&](const char* id) {
        panel->RefreshModel(army.EnsureGetArmyModel(id));
        std::string shown;
        for (const Ref<Node>& star : panel->Root()->FindAll("mNodeDetail/m_speedNode/mStackPanelSpdStar/speedStars"))
            shown += star->Get<Image>()->GetSprite()->Name().back();
        return shown;
    };
    // The faster kind is in the army before the slower one is shown, so there is something to
    // measure it against.
    army.EnsureGetArmyModel("107002");
    EXPECT_EQ(stars("107001"), "111ggg");
    EXPECT_EQ(stars("107002"), "111111");
}

// ---- ranks ----

TEST_F(PlayerWindowsTest, ARankLeadsToItsHoldersCity) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    Ref<ActivityRankRewardItemCommon> row = UIItem::Create<ActivityRankRewardItemCommon>(Agent::windows());
    Ptr<Node> button = row->Root()->Find("InfoRect/Goto");
    row->SetName("Commander Ada", "1,250,000");
    // Point 0 stands for no place at all, and the button to go there is hidden.
    row->GoToPoint(0);
    EXPECT_FALSE(button->IsActive());
    // A point packs both coordinates into one number: x in the low 12 bits, y above them. 300 +
    // 400 * 4096 is 1,638,700.
    row->GoToPoint(300 + (400 << 12));
    Frames(3);
    Picture("rank_goto");
    UITest::Tap(button);
    // Waits for the map to load, but for 2000 frames at most, so a map that never comes fails at
    // the assertion below instead of hanging the test.
    for (int frame = 0; frame < 2000 && !Systems().WorldMap()->TargetLayer; ++frame) Frame();
    ASSERT_TRUE(Systems().WorldMap()->TargetLayer);
    Run(2);
    // This is the squared distance, so 8 allows the view to be off by two tiles along both axes (4
    // + 4).
    EXPECT_LE(
        (Systems().WorldMap()->TargetLayer->CurrentViewportCenterLogicPos - RapidVector2Int{300, 400}).sqrMagnitude(),
        8);
}

}  // namespace
