#include "activities/alliances/newyearboss/NewYearRtsView.h"

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/RankModels.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"
#include "battle/flow/BattleGameTypes.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/GuideTarget.h"
#include "engine/core/Sort.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/PackOffers.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/RewardLists.h"

namespace NewYearRts {

namespace {

using Mode = EnumRTSClimbAttack_Type;

class NewYearRtsCell : public UIItem {
public:
    NewYearRtsCell() : mActivity(GetActivity<NewYearRTSActivity>()) {}

    void Binding(const Ref<NewYearRTSCellModel>& boss) {
        mInfo = boss;
        Root()->SetName(boss->Id);  // by which the tutorial finds it
        mSprIcon->SetHotImageId(boss->TextKey());
        mLblName->SetText(Lang::GetString(boss->TextKey()));
        boss->RefreshInfo.Subscribe({this, &NewYearRtsCell::Refresh}).AddTo(WhileBound());
        if (const Ptr<ItemInfo> key = Key())
            key->Count.Subscribe({this, &NewYearRtsCell::RefreshLeftButton}).AddTo(WhileBound());
        Refresh();
        RefreshCall();
    }

private:
    void OnBind(Binder& node) override {
        node("Left/SprIcon", mSprIcon, [this] { Fight(Mode::Scout); })("Left/Score/LblScore", mLblScore);
        node("Right/LblName", mLblName);
        node("Right/LblTimeValue", mLblTimeValue)("Right/Progress/LblProgressNum", mLblProgressNum);
        node("Right/RewardList", mRewardList);
        node("Right/NodeBtns/Left/BtnLeft", mBtnLeft, &NewYearRtsCell::OnClickLeft);
        node("Right/NodeBtns/Left/Dot", mDot);
        node("Right/NodeBtns/Button", mButton, &NewYearRtsCell::OnClickInvite);
        node("Right/NodeBtns/Button/Text", mCallText);
        node("Left/mBossRecord", [this] {
            if (!CheckMember()) return;
            RobotBoss::RTSActivityBossBattleRecordView::Open(EnumRTSGameType::RTS_ACTIVITY_NEWYEAR, mInfo->Id);
        });
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mBtnLeft->GetNode(), {Idientify_Index_Enum::Newyearrtscell_1003601300});
    }

    Ptr<ItemInfo> Key() const { return Bag().EnsureGetItemById(mInfo->KeyItemId); }

    void Refresh() {
        constexpr double whole = 100;
        mLblScore->SetText(Format("{0:N0}", mInfo->Score));
        mLblProgressNum->SetText(Format("{0:F2}%", mInfo->Open ? mInfo->Hp * whole : 0));
        ShowRewards();
        ShowTime();
        RefreshLeftButton();
    }

    void ShowTime() {
        if (!mInfo->Open) return mLblTimeValue->SetText(Lang::GetString("new_year_rts_over"));
        mLblTimeValue->Pattern = Lang::GetString("105806");  // "Ends in {0}"
        if (!AskForNext(*mLblTimeValue, mInfo->et / 1000, *mActivity,
                        {mActivity, &NewYearRTSActivity::SendNewYearRTSInfoCommand}))
            mLblTimeValue->Until(mActivity->Info.EndTime);  // he doesn't outlast the event
    }

    void ShowRewards() {
        constexpr float side = 70;
        constexpr size_t mostCards = 4;
        const ItemPresenterInfoList& all = mInfo->Ara;
        if (const Ref<UIItem> old = std::exchange(mMore, nullptr)) DestoryItem(old);
        mRewardList->SetRewards({all.begin(), all.begin() + std::min(all.size(), mostCards)}, side);
        if (all.size() <= mostCards) return;
        mMore = AddSubitemToNode<MoreItemCell>(mRewardList->Root());
        mMore->SetItemList(all);
        mMore->SetSize({side, side});  // also scales what is in it
        SetCardSize(mMore->Root(), {side, side});
    }

    // The button attacks, opens the giant, or leads to the keys.
    void RefreshLeftButton() {
        using enum ButtonStyleEnum;
        const bool isOpen = mInfo->Open;
        mBtnLeft->SetButtonStyle(isOpen ? LargeButtonNormalRed : LargeButtonNormalBlue);
        mBtnLeft->SetButtonLabelString(Lang::GetString(isOpen ? "103600" : "artsmonster_open_button"));  // "Fight"
        isOpen ? mBtnLeft->SetIconSprite(nullptr) : mBtnLeft->SetIconItemId(mInfo->KeyItemId);
        mBtnLeft->SetNumberText(isOpen ? Lang::GetString(Lang::LeftOver, mInfo->At)
                                       : Format("{0}/1", mInfo->KeyCount()));
        mDot->SetActive(mInfo->HasSomethingToDo());
    }

    static bool CheckMember() {
        const bool isMember = Me().IsInAlliance();
        if (!isMember)
            UIManager::CreateCommonIconToast(Lang::GetString("activity_ready_btn_desc1"));  // "Join an alliance first."
        return isMember;
    }

    void OnClickLeft() {
        if (mInfo->Open) return Fight(Mode::Attack);
        if (!CheckMember()) return;
        mInfo->KeyCount() > 0 ? mActivity->SendNewYearRtsOpenCommand(mInfo->Id) : OfferKeys();
    }

    void Fight(Mode mode) {
        if (!CheckMember()) return;
        if (mode == Mode::Attack && mInfo->At < 1) return ToastOf("new_year_rts_attack_num");
        mActivity->SendNewYearRTSScoutCommand(mInfo->Id, mode);
    }

    void OfferKeys() {
        const Ptr<ItemInfo> key = Key();
        if (!key) return;
        const EnumActivityEventType seller{mInfo->ActivityType};
        PackOffers::Ask(key->Name(), [seller, item = mInfo->KeyItemId](IAPSystem& shop) {
            if (IsActivityOpen(seller)) return void(Systems().Activity()->ShowActivityView(seller));
            if (shop.DataProvider.GetIapList(std::vector{item}).empty()) return ToastOf(Lang::NoPackHasIt);
            shop.ShowPackageListView(std::vector{item}, Lang::GetString("TradingLine_Buy"));
        });
    }

    // ---- calling the others ----

    std::string CallKey() const { return "NewYearRtsCell::onBtnInviteClicked" + Me().Uid + mInfo->Id; }

    void RefreshCall() {
        const int32_t until = UserDefaultSecured::GetIntForKey(CallKey());
        const bool mustWait = until > TimeHelper::GetWorldTimestampInSec();
        mButton->SetInteractable(!mustWait);
        mustWait ? mCallText->Until(until, {this, &NewYearRtsCell::RefreshCall})
                 : mCallText->SetText(Lang::GetString("new_year_rts_notice"));
    }

    // Unlike CallAlliance it leaves him on the page, where he can call for other giants, too.
    void OnClickInvite() {
        constexpr int32_t NOTIFY_ALLIANCE_TIME = 300;  // seconds between two calls
        if (!CheckMember()) return;
        const Ref<ChatSystem> chat = Systems().Chat();
        if (!chat->Channel.GetAllianceChannelContext()) return;
        const std::string text = mInfo->Open ? "new_year_rts_invite" : "new_year_rts_request";
        SFSObject boss;
        boss.PutUtfString("key", mInfo->TextKey());
        chat->SendAllianceSystemMessage(Lang::GetString(text, Lang::GetString(mInfo->TextKey())),
                                        Chat::POST_TYPE_NEWYEAR_RTS, boss, text);
        UserDefaultSecured::SetIntForKey(CallKey(), TimeHelper::GetWorldTimestampInSec() + NOTIFY_ALLIANCE_TIME);
        UserDefaultSecured::Flush();
        UIManager::CreateCommonIconToast(Lang::GetString(105552));  // "Your call is out."
        RefreshCall();
    }

    const Ref<NewYearRTSActivity> mActivity;
    Ref<NewYearRTSCellModel> mInfo;
    Ref<UIHotImage> mSprIcon;
    Ref<StyledText> mLblScore, mLblName, mLblProgressNum;
    Ref<CountdownLabel> mLblTimeValue, mCallText;
    Ref<RewardCardRow> mRewardList;
    Ref<MoreItemCell> mMore;
    Ref<IconNumberButton> mBtnLeft;
    Ref<StyledButton> mButton;
    Ref<Node> mDot;
};

}  // namespace

NewYearRtsView::NewYearRtsView() : mActivity(GetActivity<NewYearRTSActivity>()) {}

void NewYearRtsView::OnBind(Binder& node) {
    node("NodeCommonTime", mTime)("TopTab", mTopTab);
    node("Bosses", mBosses)("Bosses/TableView", mTableView)("Ranking", mRanking);
}

void NewYearRtsView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTopTab->InitTabs({Lang::GetString("new_year_rts_tab"), Lang::GetString(Lang::Ranking)});
    mTopTab->onTabChanged.AddListener({this, &NewYearRtsView::OnTabChanged});
    mActivity->Info.RefreshInfo.Subscribe({this, &NewYearRtsView::ShowCells}).AddTo(Disposables());
    mActivity->SendNewYearRTSInfoCommand();
}

void NewYearRtsView::OnTabChanged(int32_t index) {
    enum Tab { Bosses, Ranking };
    mBosses->SetActive(index == Bosses);
    mRanking->SetActive(index == Ranking);
    if (index == Bosses) return mActivity->SendNewYearRTSInfoCommand();
    mActivity->SendNewYearRTSRankCommand({this, &NewYearRtsView::ShowRanking});
}

void NewYearRtsView::ShowCells() { ShowRows<NewYearRtsCell>(mTableView, mActivity->Info.ListDatas); }

void NewYearRtsView::ShowRanking(const SFSObject& reply) {
    AllianceRankModels ranks{"allianceRankReward"};
    RefList<AllianceRankRewardModel> rows;
    reply.Take(ranks.rankRewardKey, rows);
    SortByKey(rows, [](const Ref<AllianceRankRewardModel>& row) { return row->Rank; });
    ranks.FinalRankRewards.Refill(std::move(rows));
    ranks.InitSelf(reply.EnsureGetInt("ar"), reply.EnsureGetLong("ap"));
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mRanking);
    mRankView->ShowView(ranks.SelfModel, ranks.FinalRankRewards);
}

}  // namespace NewYearRts
