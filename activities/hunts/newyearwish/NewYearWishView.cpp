/*
 * Shows one activity as three tabs: a choice between a box and a beast with chests earned by
 * score, a ranking of alliances, and a list of mines to place. The views share one
 * NewYearWishActivity and read its ViewModel afresh at each redraw instead of keeping copies. They
 * redraw when ViewModelRefreshSubject or RankChanged fires, so each subscribes before it sends a
 * request. IsDemandTime() splits the event in two: until it holds the wishes can be played, and
 * from then on the mines can be placed.
 */
#include "activities/hunts/newyearwish/NewYearWishView.h"

#include <ranges>

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/display/ModelImage.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/seasonal/NewYearWishTiles.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"

namespace NewYearWish {

namespace {

void ShowAlert(const char* key) { UIManager::CreateConfirmAlert(Lang::GetString(key)); }

// ---- the wishes ----

class NewYearWishMainView : public UIItem {
public:
    NewYearWishMainView() : mActivity(GetActivity<NewYearWishActivity>()) {}

private:
    void OnBind(Binder& node) override {
        node("mPhase", mPhase)("mLblCount", mScore)("mItems", mBar);
        node("Center/Box", mBox, [this] { Select(/*isBox=*/true); });
        node("Center/Box/mLayerBox", mBoxModel)("Center/Box/BoxEffect", mBoxEffect);
        node("Center/Monster", mMonster, [this] { Select(/*isBox=*/false); });
        node("Center/Monster/mLayerMonster", mMonsterModel)("Center/Monster/MonsterEffect", mMonsterEffect);
        node("Center/Monster/MonsterLock", mMonsterLock);
        node("Bottom/Tools/mLblTip2", mToolsTitle)("Bottom/Tools/mTools", mTools);
        node("Bottom/Go/mLblAtkTimes", mAttacksLeft)("Bottom/Go/mBtn", mButton, &NewYearWishMainView::OnClickGo);
    }

    void OnInitializeComponent() override {
        // Both models share the view type and picture size; they differ in asset and pose, and the
        // box takes the default pose.
        const auto showModel = [](ModelImage& image, const TileAsset& body, ModelImage::Pose pose) {
            image.ViewType = EnumRTViewType::BIG_MAP_MONSTER;
            image.Pixels = {480, 368};
            image.ShowModel({body->Locator, body->AssetName}, pose);
        };
        showModel(*mBoxModel, NewYearWishTileRender::Body(), {});
        showModel(*mMonsterModel, NewYearWishMonsterTileRender::Body(), NewYearWishMonsterTileRender::PoseInWindows);
        // The server tells how many mines his alliance can place only after the first phase.
        AskSoonAfter(*mPhase, mActivity->Info.DemandTime, {mActivity, &NewYearWishActivity::GetMainViewData});
        // Subscribed before the request in the next line, so the refresh that follows it can't be
        // missed, however soon it comes.
        mActivity->ViewModelRefreshSubject.Subscribe({this, &NewYearWishMainView::RefreshView}).AddTo(Disposables());
        mActivity->GetMainViewData();
    }

    void RefreshView() {
        const NewYearWishMainViewModel& model = mActivity->ViewModel;
        const bool isOver = mActivity->IsDemandTime();
        mScore->SetText(Lang::GetString("new_year_wish21", model.Score));  // "Your score: {0:N0}"
        mBoxModel->SetGray(isOver);
        // The id of the tool comes with the view model, so the item is looked up again at each
        // refresh rather than once.
        const Ptr<ItemInfo> tool = Bag().EnsureGetItemById(model.MonsterToolId);
        // The new subscription takes the place of the last one, so repeated refreshes don't pile
        // up listeners. Without a tool there is nothing to subscribe to, so an empty Disposable
        // goes in and the next line draws the lock directly.
        mToolListener = tool ? tool->Count.Subscribe({this, &NewYearWishMainView::ShowLock}) : Disposable();
        if (!tool) ShowLock();
        mButton->SetInteractable(!isOver);
        ShowChests();
        // Rebuilds the cards below as well, since the rewards, the tool and the attacks used may
        // have changed with the model.
        RefreshBottom();
    }

    // He may get a tool while the page is open.
    void ShowLock() {
        const bool isLocked = !NewYearWishActivity::HasMonsterTool();
        // The lock tells of a missing tool alone, while the grey also tells that the wishes are
        // over. A player who holds a tool after that time sees a grey beast without a lock.
        mMonsterLock->SetActive(isLocked);
        mMonsterModel->SetGray(isLocked || mActivity->IsDemandTime());
    }

    // ---- the chests for his score ----

    void ShowChests() {
        const NewYearWishMainViewModel& model = mActivity->ViewModel;
        // A double, so that the division below keeps its fraction. With no chests this is 0, but
        // then the loop doesn't run and nothing is divided by it.
        const double count = static_cast<double>(model.Items.size());
        std::vector<RewardBarMark> marks;
        // Marks stand at even distances, whatever their goals are. marks.size() is read before the
        // push, so it is the index of the chest: four chests stand at 0.125, 0.375, 0.625 and
        // 0.875 of the bar. The click keeps the id and not a reference to the chest, because a
        // refresh may replace the list before the player taps.
        for (const NewYearWishMainViewItemModels& chest : model.Items)
            marks.push_back({.Goal = chest.NeedScore,
                             .Icon = "new_year_wish_chest",
                             .IsClaimed = chest.Received,
                             .OnClick = {this, [this, id = chest.Id] { OnClickChest(id); }},
                             .At = (static_cast<double>(marks.size()) + 0.5) / count});
        // The fill comes from the model's Progress(), not from score divided by goal, as the marks
        // aren't placed to the scale of their goals.
        mBar->ShowMarks(model.Score, marks, model.Progress());
    }

    // Looks the chest up again by its id, so it judges by the current model and not by the one the
    // bar was drawn from. An id that is no longer there is ignored.
    void OnClickChest(int32_t id) {
        const auto& chests = mActivity->ViewModel.Items;
        const auto chest = std::ranges::find(chests, id, &NewYearWishMainViewItemModels::Id);
        if (chest == chests.end()) return;
        if (chest->Received) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
        // Reaching the goal exactly is enough: a score of 100 opens a chest that needs 100.
        const bool canClaim = chest->NeedScore <= mActivity->ViewModel.Score;
        const char* title = canClaim ? "103702" : "activity_event_rewards_title";  // both are "Rewards" in English
        const auto view =
            ActivityCommonRewardView::Open(Lang::GetString(title), "", EnumActivityRewardViewSize::Small, chest->Rwd);
        // Below the goal the window stays a mere preview of the rewards, without a button to claim
        // them.
        if (!canClaim) return;
        // The callback is bound to the activity and uses nothing of this view but the copied id.
        view->ShowBottomBtn(Lang::GetString(Lang::Claim),
                            {mActivity, [event = mActivity.Raw(), id] { event->GetBoxItemRwdData(id); }});
        view->SetBottomBtnStyle(ButtonStyleEnum::LargeButtonNormalYellow);
    }

    // ---- the box, or the beast ----

    void Select(bool isBox) {
        // Once the wishes are over the choice stays as it was, and the player gets a message
        // instead.
        if (mActivity->IsDemandTime()) return ToastOf("new_year_wish22");  // "The wishes are over."
        mIsBoxChosen = isBox;
        RefreshBottom();
    }

    // Draws everything that depends on the choice. It is called both when the choice changes and
    // when the model refreshes, so it must clear what the previous call left before it adds cards.
    void RefreshBottom() {
        mBoxEffect->SetActive(mIsBoxChosen);
        mMonsterEffect->SetActive(!mIsBoxChosen);
        // Dropped before the cards are removed: the listener from ShowMonster holds a Ref to its
        // card and would go on colouring one that is no longer shown. ShowBox sets no listener of
        // its own, so nothing else would replace the old one.
        mCardListener.Dispose();
        RemoveSubitemsFromNode(mTools);
        mButton->SetButtonText(Lang::GetString(mIsBoxChosen ? "108525" : "new_year_wish2"));  // "Go", "Call a beast"
        if (mIsBoxChosen)
            ShowBox();
        else
            ShowMonster();
    }

    void ShowBox() {
        constexpr size_t maxRewards = 2;
        mToolsTitle->SetText(Lang::GetString("luckytreasure04"));  // "Possible rewards"
        // Clears the number of attacks that ShowMonster may have written, as it doesn't apply to
        // the box.
        mAttacksLeft->SetText("");
        // At most two rewards are shown; a shorter or empty list just gives fewer cards.
        for (const Ref<ItemPresenterInfo>& reward : mActivity->ViewModel.BoxRwds | std::views::take(maxRewards))
            AddCard(reward);
    }

    void ShowMonster() {
        const NewYearWishModel& info = mActivity->Info;
        const Ptr<ItemInfo> tool = Bag().EnsureGetItemById(mActivity->ViewModel.MonsterToolId);
        // Never shows a negative number: with a maximum of 5 and 6 attacks made, the text says 0.
        mAttacksLeft->SetText(
            Lang::GetString("remaining_attack_time", std::max(info.MaxAttackTime - info.AttackTime, 0)));
        mToolsTitle->SetText(tool ? tool->Name() : "");
        // Without a tool the title is empty and there is no card to count, so no listener is set.
        if (!tool) return;
        const Ref<ItemCardWithNumber> card = AddCard(tool);
        // Takes the number held from the listener and colours it: 1 or more is green, 0 is a
        // warning. The card is captured by value, so it lives at least as long as the listener.
        const auto showCount = [card](int64_t held) {
            using enum EnumTextStyleColorOverride;
            card->SetConditionNumber(1, held > 0 ? Green : Warning);
        };
        card->SetNumberVisible(true);  // also while he has none
        mCardListener = tool->Count.Subscribe({this, showCount});
    }

    // The card becomes a child of mTools, which RefreshBottom empties, so callers needn't keep it
    // in order to remove it.
    Ref<ItemCardWithNumber> AddCard(const Ref<ItemPresenterInfo>& info) {
        constexpr float cardSide = 76;
        const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mTools);
        card->SetContextScaleSize({cardSide, cardSide});
        card->SetContext(info);
        return card;
    }

    // ---- the button ----

    void OnClickGo() {
        // RefreshView disables the button when the wishes are over, but it runs on refreshes, so
        // the time is checked again at the click.
        if (mActivity->IsDemandTime()) return;
        // The box needs neither an alliance nor a tool, so it leaves before those checks.
        if (mIsBoxChosen) return mActivity->FindBox();
        if (!Me().IsInAlliance()) return ShowAlert("133032");  // "Join an alliance first."
        if (!NewYearWishActivity::HasMonsterTool())
            return ShowAlert("102198");  // "You don't have enough of this item."
        // Goes back to the main screen first, since the place is chosen on the map. It captures
        // nothing, so it can run from the alert without needing this view.
        const auto choosePlace = [] {
            UIManager::BackToUIMain();
            ShowPlaceHolder();
        };
        // Having no attacks left is a warning and not a refusal: the alert gets the same function,
        // so the player can confirm and go on.
        if (mActivity->Info.HasAttackTime()) return choosePlace();
        // "You have no attacks on the..."
        UIManager::CreateConfirmAlert(Lang::GetString("new_year_wish24"), choosePlace);
    }

    const Ref<NewYearWishActivity> mActivity;
    // The page opens with the box chosen, and the choice lasts through refreshes of the model.
    bool mIsBoxChosen = true;
    // The first follows the tool's count for the lock, the second for the number on the card. They
    // are apart because the card comes and goes with the choice while the lock stays.
    SerialDisposable mToolListener, mCardListener;
    Ref<CountdownLabel> mPhase;  // invisible; runs because the first phase may end while the page is open
    Ref<RewardBar> mBar;
    Ref<ModelImage> mBoxModel, mMonsterModel;
    Ref<Node> mBox, mMonster, mBoxEffect, mMonsterEffect, mMonsterLock, mTools;
    Ref<StyledText> mScore, mToolsTitle, mAttacksLeft;
    Ref<StyledButton> mButton;
};

// ---- the mines ----

class NewYearWishResourceItem : public UIItem {
public:
    void Binding(const std::pair<EnumWorldResourceType, int64_t>& mine) {
        const auto& [type, content] = mine;
        // Kept for OnClickPut, which needs the type of the mine this row shows.
        mType = type;
        mMineName->SetText(AreaMineSpec::GetSuperMineNameByType(mType));
        // "Holds {0}"
        mMineContent->SetText(Lang::GetString(115473, ResourcePresentSpec::GetFormattedResourceString(content)));
        if (const TileAsset body = WorldMapRenderCacheManager::GetAllianceAreaMineBodyRenderAssetInfo(mType))
            mModel->ShowModel({body->Locator, body->AssetName});
    }

private:
    void OnBind(Binder& node) override {
        node("m_layer3D", mModel)("Texts/m_nameLabel1", mMineName)("Texts/m_brokenLbl1", mMineContent);
        node("mBtnPut", &NewYearWishResourceItem::OnClickPut);
    }

    void OnClickPut() {
        const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
        // Read once, so the number checked below is the same one the question names.
        const int32_t left = event->ViewModel.PutLeftCount;
        // "Only your alliance's leader can place mines."
        if (Me().AllianceRank != AllianceRankType::Rank_5) return ShowAlert("new_year_wish8");
        if (!event->IsDemandTime())
            return ShowAlert("new_year_wish7");             // "Mines can be placed when the wishes are over."
        if (left < 1) return ShowAlert("new_year_wish13");  // "Your alliance can't place any more mines."
        // "Your alliance can place {0} more. Choose a place on its own ground."
        UIManager::CreateConfirmAlert(Lang::GetString("new_year_wish14", left), [type = mType] {
            UIManager::BackToUIMain();
            Systems().WorldMap()->NewYearWishResController().ShowPlaceHolder(type);
        });
    }

    EnumWorldResourceType mType{};
    Ref<ModelImage> mModel;
    Ref<StyledText> mMineName, mMineContent;
};

// Lists the mines as rows, one for each entry of the model's Resources. It sends no request itself
// and fills whenever the view model refreshes.
class NewYearWishResourceView : public UIItem {
public:
    NewYearWishResourceView() : mActivity(GetActivity<NewYearWishActivity>()) {}

private:
    void OnBind(Binder& node) override { node("m_tipLabel", mTip)("GridLayout", mMines); }
    void OnInitializeComponent() override {
        mActivity->ViewModelRefreshSubject.Subscribe({this, &NewYearWishResourceView::ShowMines}).AddTo(Disposables());
    }
    void ShowMines() {
        const NewYearWishMainViewModel& model = mActivity->ViewModel;
        // "The best {0} alliances can place mines, in which all members gather."
        mTip->SetText(Lang::GetString("new_year_wish15", model.RwdAllianceCount));
        ShowRows<NewYearWishResourceItem>(mMines, model.Resources);
    }

    const Ref<NewYearWishActivity> mActivity;
    Ref<StyledText> mTip;
    Ref<TableView> mMines;
};

}  // namespace

// ---- the page ----

NewYearWishView::NewYearWishView() : mActivity(GetActivity<NewYearWishActivity>()) {}

void NewYearWishView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    node("mNodeTabBtn", mTabs);
    // Binds one node for each Tab value, so mContents can be indexed by that enum.
    node("mContent{0}", mContents, TabCount);
}

void NewYearWishView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The labels must stand in the order of the Tab enum, because the index of the chosen tab is
    // used directly as an index into mContents.
    mTabs->InitTabs({Lang::GetString("new_year_wish"), Lang::GetString("alliance_ranking_title"),
                     Lang::GetString("new_year_wish_tab")});
    mTabs->onTabChanged.AddListener({this, &NewYearWishView::ShowTab});
    mActivity->ViewModelRefreshSubject.Subscribe({this, &NewYearWishView::ShowRedPoints}).AddTo(Disposables());
    mActivity->RankChanged.Subscribe({this, &NewYearWishView::ShowRanks}).AddTo(Disposables());
    // The ranking's tab gets no content here; ShowRanks adds it once RankChanged fires.
    AddSubitemToNode<NewYearWishMainView>(mContents[Wishes]);
    AddSubitemToNode<NewYearWishResourceView>(mContents[Mines]);
    mActivity->GetRanks();
    // Called directly so that the other two contents are hidden from the start, without waiting
    // for a change of tab.
    ShowTab(Wishes);
}

void NewYearWishView::ShowTab(int32_t index) {
    for (int32_t i = 0; i < std::ssize(mContents); ++i) mContents[i]->SetActive(i == index);
    // The chosen tab carries no red point, so a change of tab can both clear one and bring another
    // back.
    ShowRedPoints();
}

void NewYearWishView::ShowRanks() {
    // Created at the first ranking and used again for later ones, so repeated changes don't stack
    // up views.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mContents[Ranks]);
    mRankView->ShowView(mActivity->RankModel.SelfSAllianceModel, mActivity->RankModel.FinalAlRewards);
}

void NewYearWishView::ShowRedPoints() {
    // A tab is marked when the activity flags it and the player isn't already looking at it. The
    // ranking has no mark.
    mTabs->SetRedPoint(Wishes, mTabs->SelectedIndex() != Wishes && mActivity->mRedPoint1);
    mTabs->SetRedPoint(Mines, mTabs->SelectedIndex() != Mines && mActivity->mRedPoint3);
}

}  // namespace NewYearWish
