// The shared windows and cells that reach into features, played in the whole game.

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/views/AllianceResourceNode.h"
#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/RTSZone.h"
#include "battle/campaign/views/StageReward.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemModel.h"
#include "devserver/PlayTest.h"
#include "engine/ui/PressMemory.h"
#include "progression/tutorial/TowerLessons.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/examples/ExampleViews.h"
#include "ui/items/ItemPresenterAdorner.h"
#include "ui/windows/RewardLists.h"

namespace {

// Its template only keeps a place for the item.
template <class ITEM>
struct Holder : UIAlertBody {
    Holder() { SetAsset("commonobjecttipview/prefab/commonobjecttipview.assetbundle"); }
    // Binding to the place's node is what supplies Item, so any item class can be tried in this
    // window.
    void OnBind(Binder& node) override { node("AlertViewContentTemplate/Content/mIconNode", Item); }
    Ref<ITEM> Item;
};

struct SharedWindowsTest : PlayTest {
    // Opens the holder and hands back only the item. The item takes over the hidden state of its
    // place, so it has to be shown explicitly.
    template <class ITEM>
    static Ref<ITEM> OpenWith() {
        Ref<ITEM> item = OpenAlert<Holder<ITEM>>()->Item;
        EXPECT_FALSE(item->IsVisible()) << "as its place was";
        item->Show();
        return item;
    }
};

TEST_F(SharedWindowsTest, TheStageShowsItsNextReward) {
    Ref<StageReward> chest = OpenWith<StageReward>();
    // Without a stage the chest must still show its help node.
    chest->ShowStage(nullptr);
    EXPECT_TRUE(SeesNode("mNodeHelp"));
    Ref<RTSStageData> stage = Make<RTSStageData>();
    stage->MaxProgress = 100;
    // The second stage stays the same in all cases; only the first is replaced in the loop.
    stage->Data[2].MaxProgress = 100;
    // Progress, state of the first stage, expected text, and whether the reward is ready. 30 of 50
    // isn't enough. At 60 with state 1 the first reward is done with, so the chest moves on to 60
    // of 100. At 60 with state 0 the first still waits, and the text stops at 50/50.
    const std::tuple<int32_t, int32_t, const char*, bool> cases[] = {
        {30, 0, "30/50", false}, {60, 1, "60/100", false}, {60, 0, "50/50", true}};
    for (const auto& [progress, state, text, isReady] : cases) {
        stage->CurProgress = progress;
        // Replaces the whole entry, so nothing of the previous case is left in it.
        stage->Data[1] = {.MaxProgress = 50, .State = state};
        chest->ShowStage(stage);
        Look(Format("stage-{0}-{1}", progress, state));
        EXPECT_EQ(TextOf("mlblProgressValue"), text);
        EXPECT_EQ(chest->Root()->Find("mContent/mAniStage")->IsActive(), isReady);
    }
    // Both stages are done with, so no reward is left to show, and the help node has to explain
    // itself when tapped.
    stage->CurProgress = 100;
    stage->Data[1].State = stage->Data[2].State = 1;
    chest->ShowStage(stage);
    Tap("mNodeHelp");
    EXPECT_TRUE(Sees("Win battles"));
}

TEST_F(SharedWindowsTest, AnAlliancesStocksExplainThemselves) {
    Ref<AllianceModel> alliance = Make<AllianceModel>();
    alliance->Suppily = 12500;
    // Stock and limit are equal, so the tip must read 500/500.
    alliance->ScienceParts = alliance->SciencePartsMax = 500;
    OpenWith<AllianceResourceNode>()->ShowView(alliance);
    Look("alliance-stocks");
    EXPECT_TRUE(Sees("12.5K"));
    Tap("sciencePartsBtn");
    EXPECT_TRUE(Sees("500/500"));
}

TEST_F(SharedWindowsTest, WhoHasSeenEnoughOfAThingClosesItsCardAtOnce) {
    UIManager::CreateSimpleAdorner(Make<ItemInfo>(200001, 1),
                                   EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
    Run(0.4);
    // Only 0.4 seconds after opening, a press at this point must already count, and the tap after
    // it must close the card.
    EXPECT_TRUE(PressMemory::Counts(Part(0.5f, 0.95f)));
    TapAt(Part(0.5f, 0.95f));
    EXPECT_FALSE(TopAlert<ItemPresenterAdorner>());
}

TEST_F(SharedWindowsTest, ABoxThatWasReceivedCanBeOpenedAtOnce) {
    constexpr int32_t box = 200640, other = 200001;
    // The box goes into the server's data before the new login, so that the client loads it into
    // its bag. The alert alone doesn't put it there, and its button only uses what the bag holds.
    Player().Item(box)["count"] = 1;
    Relogin();
    // Nothing in this list can be opened, so there is no button.
    UIManager::CreateGetRewardListAlert({Make<ItemInfo>(other, 1)});
    EXPECT_FALSE(SeesNode("UseBtn"));
    CloseWindows();
    // One box among other things is enough for the button to appear.
    UIManager::CreateGetRewardListAlert({Make<ItemInfo>(other, 1), Make<ItemInfo>(box, 1)});
    Look("received-box");
    Press("Use");
    // Only the box is used; the other item sends no command.
    EXPECT_EQ(AllSent("item.use").size(), 1u);
}

TEST_F(SharedWindowsTest, TheLastCellOfARowShowsAllRewards) {
    Ref<MoreItemCell> more = OpenWith<MoreItemCell>();
    const Ref<ItemInfo> reward = Make<ItemInfo>(200001, 3);
    // The list must not be empty and OnOpen stays unset, as otherwise the tap wouldn't reach the
    // plain list of rewards.
    more->SetItemList({reward});
    Tap(more->Root());
    EXPECT_TRUE(TopAlert<ActivityCommonRewardView>());
    EXPECT_TRUE(Sees(reward->Name()));
}

TEST_F(SharedWindowsTest, TowerStagesTeachOnlyWhatTheCityLacks) {
    EXPECT_EQ(TowerLessonOfStage(9), Section_Index_Enum::Section_Td_Newer_Shop);
    // The usual player already has what these stages would teach, so there is no lesson. The same
    // stage 11 gives one to the new player below.
    EXPECT_FALSE(TowerLessonOfStage(10));
    EXPECT_FALSE(TowerLessonOfStage(11));
    PlayAs("new");
    EXPECT_EQ(TowerLessonOfStage(11), Section_Index_Enum::Section_Td_Newer_Maincity);
    EXPECT_FALSE(TowerLessonOfStage(14)) << "the main building must be raised first";
    EXPECT_FALSE(TowerLessonOfStage(21)) << "no reward waits";
    EXPECT_FALSE(TowerLessonOfStage(26)) << "no gun can have another star";
    // Raising the base to level 2 is all that changes before stage 14 is asked again, and now it
    // has a lesson.
    City().BaseLevel.SetValue(2);
    EXPECT_EQ(TowerLessonOfStage(14), Section_Index_Enum::Section_Td_Newer_Assembly);
}

// Opens each view under its own name. The dialogs get no callback, as they are only looked at
// here.
TEST_F(SharedWindowsTest, Gallery) {
    Gallery({
        {"item-info", [] { CommonObjectTipView::ShowItemInfoSimpleAlert(*Make<ItemInfo>(200008, 1)); }},
        {"buy-space",
         [] {
             CommonBuyItemSpaceView::CreateBuyItemSpaceSlotIconAlert("Bag", "Ten more places", "200", "goods_200001",
                                                                     nullptr);
         },
         "Buy"},
        {"all-cards", [] { UIManager::CreateActionBarView<ItemPrensenterTestView>(); }},
        {"lacking-items",
         [] {
             Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
             dialog->AddItem(*Make<ItemInfo>(200001, 0), 3);
             dialog->ShowView("You lack these", "Buy", nullptr);
         },
         "600"},
    });
}

}  // namespace
