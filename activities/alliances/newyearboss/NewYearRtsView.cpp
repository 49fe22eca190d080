/*
 * Builds a page with two tabs: the giants as rows, and the alliance ranking. The page asks the
 * activity for the list at its start and on choosing the first tab, and Info.RefreshInfo then lays
 * out the rows again from Info.ListDatas. A row holds the giant's model, redraws when the model or
 * the count of its key signals a change, and sends openings, scouting and attacks through the
 * activity without changing the model itself. The ranking bypasses the activity's data and is
 * drawn straight from the reply to its request. The pause between two calls for help is kept in
 * the player's secured preferences.
 */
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
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/RewardLists.h"

namespace NewYearRts {

namespace {

using Mode = EnumRTSClimbAttack_Type;

class NewYearRtsCell : public UIItem {
public:
    NewYearRtsCell() : mActivity(GetActivity<NewYearRTSActivity>()) {}

    // mBoss must be set first, as Key(), Refresh() and RefreshCall() all read it. The
    // subscriptions belong to this binding, not to the row's whole life, so a row that gets
    // another giant doesn't go on listening to the former one.
    void Binding(const Ref<NewYearRTSCellModel>& boss) {
        mBoss = boss;
        Root()->SetName(boss->Id);  // by which the tutorial finds it
        mIcon->SetHotImageId(boss->TextKey());
        mName->SetText(Lang::GetString(boss->TextKey()));
        boss->RefreshInfo.Subscribe({this, &NewYearRtsCell::Refresh}).AddTo(WhileBound());
        // Without a key item there is no count to follow. Keys affect nothing but the button and
        // its dot, so a change redraws just these.
        if (const Ptr<ItemInfo> key = Key())
            key->Count.Subscribe({this, &NewYearRtsCell::ShowFightButton}).AddTo(WhileBound());
        Refresh();
        RefreshCall();
    }

private:
    void OnBind(Binder& node) override {
        node("Left/SprIcon", mIcon, [this] { Fight(Mode::Scout); })("Left/Score/LblScore", mScore);
        node("Right/LblName", mName);
        node("Right/LblTimeValue", mTimeLeft)("Right/Progress/LblProgressNum", mHealth);
        node("Right/RewardList", mRewards);
        node("Right/NodeBtns/Left/BtnLeft", mFightButton, &NewYearRtsCell::OnClickFightButton);
        node("Right/NodeBtns/Left/Dot", mRedDot);
        node("Right/NodeBtns/Button", mCallButton, &NewYearRtsCell::OnClickInvite);
        node("Right/NodeBtns/Button/Text", mCallText);
        node("Left/mBossRecord", &NewYearRtsCell::OnClickRecord);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mFightButton->GetNode(), {Idientify_Index_Enum::Newyearrtscell_1003601300});
    }

    Ptr<ItemInfo> Key() const { return Bag().EnsureGetItemById(mBoss->KeyItemId); }

    // Runs on binding and again whenever the model signals, so each step has to replace what an
    // earlier run left.
    void Refresh() {
        constexpr double percent = 100;
        mScore->SetText(Format("{0:N0}", mBoss->Score));
        // Hp is the part already beaten: 0.256 gives "25.60%". A giant that isn't open shows
        // "0.00%", whatever its Hp.
        mHealth->SetText(Format("{0:F2}%", mBoss->Open ? mBoss->Hp * percent : 0));
        ShowRewards();
        ShowTime();
        ShowFightButton();
    }

    // Three cases: a giant that has ended shows a fixed text, one that ends before the event
    // counts down to its own end, and any other counts down to the end of the event.
    void ShowTime() {
        if (!mBoss->HasTimeLeft()) return mTimeLeft->SetText(Lang::GetString("new_year_rts_over"));
        mTimeLeft->Pattern = Lang::GetString("105806");  // "Ends in {0}"
        const bool endsBeforeEvent = AskForNextMs(*mTimeLeft, mBoss->et, *mActivity,
                                                  {mActivity, &NewYearRTSActivity::SendNewYearRTSInfoCommand});
        if (!endsBeforeEvent) mTimeLeft->Until(mActivity->Info.EndTime);
    }

    // With six rewards the row shows the first four and then the extra cell, which gets all six.
    // With four or fewer there is no extra cell.
    void ShowRewards() {
        constexpr float cardSide = 70;
        constexpr size_t maxCards = 4;
        const ItemPresenterInfoList& all = mBoss->Ara;
        // The old cell goes first, or repeated refreshes would pile up cells. The exchange also
        // empties mMore, so the return below leaves no reference to a destroyed cell.
        if (const Ref<UIItem> old = std::exchange(mMore, nullptr)) DestoryItem(old);
        mRewards->SetRewards({all.begin(), all.begin() + std::min(all.size(), maxCards)}, cardSide);
        if (all.size() <= maxCards) return;
        mMore = AddSubitemToNode<MoreItemCell>(mRewards->Root());
        mMore->SetItemList(all);
        mMore->SetSize({cardSide, cardSide});  // also scales what is in it
        SetCardSize(mMore->Root(), {cardSide, cardSide});
    }

    // The button attacks, opens the giant, or leads to the keys.
    void ShowFightButton() {
        // The dot, the grey and the style are set on every run, since the same button serves
        // closed and open giants. A player with two keys sees "2/1" on a closed one.
        mRedDot->SetActive(mBoss->HasSomethingToDo());
        ImageExtension::SetGrayForUI(mFightButton->StyleButton(), mBoss->Open && mBoss->At < 1);  // a press says so
        if (mBoss->Open) return OfferFight();
        mFightButton->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalBlue);
        mFightButton->SetButtonLabelString(Lang::GetString("artsmonster_open_button"));
        mFightButton->SetIconItemId(mBoss->KeyItemId);
        mFightButton->SetNumberText(Format("{0}/1", mBoss->KeyCount()));
    }

    void OfferFight() {
        mFightButton->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalRed);
        mFightButton->SetButtonLabelString(Lang::GetString("103600"));  // "Fight"
        // Removes the key's icon, which stays from the time when the giant was closed.
        mFightButton->SetIconSprite(nullptr);
        mFightButton->SetNumberText(Lang::GetString(Lang::LeftOver, mBoss->At));
    }

    // Tells the player himself why nothing happens, so callers just return on false.
    static bool CheckMember() {
        const bool isMember = Me().IsInAlliance();
        if (!isMember)
            UIManager::CreateCommonIconToast(Lang::GetString("activity_ready_btn_desc1"));  // "Join an alliance first."
        return isMember;
    }

    // An open giant goes to Fight, which checks membership on its own. For a closed one membership
    // comes before keys, so that a player without an alliance isn't led to buy some.
    void OnClickFightButton() {
        if (mBoss->Open) return Fight(Mode::Attack);
        if (!CheckMember()) return;
        if (mBoss->KeyCount() < 1) return OfferKeys();
        mActivity->SendNewYearRtsOpenCommand(mBoss->Id);
    }

    // Serves both the icon, which scouts, and the button, which attacks. The limit holds for
    // attacks alone: with At at 0 scouting still goes out.
    void Fight(Mode mode) {
        if (!CheckMember()) return;
        if (mode == Mode::Attack && mBoss->At < 1) return ToastOf("new_year_rts_attack_num");
        mActivity->SendNewYearRTSScoutCommand(mBoss->Id, mode);
    }

    void OnClickRecord() {
        if (!CheckMember()) return;
        RobotBoss::RTSActivityBossBattleRecordView::Open(EnumRTSGameType::RTS_ACTIVITY_NEWYEAR, mBoss->Id);
    }

    void OfferKeys() {
        const Ptr<ItemInfo> key = Key();
        if (!key) return;
        const EnumActivityEventType seller{mBoss->ActivityType};
        // The seller and the item are captured by value, because the answer may come when this row
        // shows another giant. An open event that sells the key has precedence over the shop; the
        // shop opens only if some pack contains the key.
        PackOffers::Ask(key->Name(), [seller, item = mBoss->KeyItemId](IAPSystem& shop) {
            if (IsActivityOpen(seller)) return void(Systems().Activity()->ShowActivityView(seller));
            if (shop.DataProvider.GetIapList(std::vector{item}).empty()) return ToastOf(Lang::NoPackHasIt);
            shop.ShowPackageListView(std::vector{item}, Lang::GetString("TradingLine_Buy"));
        });
    }

    // ---- calling the others ----

    std::string CallKey() const { return "NewYearRtsCell::onBtnInviteClicked" + Me().Uid + mBoss->Id; }

    // Runs on binding, after a call and when the countdown ends, which frees the button again.
    // CallKey joins the player's Uid with the giant's Id, so accounts on one device and different
    // giants have separate pauses.
    void RefreshCall() {
        const int32_t until = UserDefaultSecured::GetIntForKey(CallKey());
        // World time in seconds: a call at 1000 is stored as 1300, so the button still waits at
        // 1299 and is free at 1300.
        const bool mustWait = until > TimeHelper::GetWorldTimestampInSec();
        mCallButton->SetInteractable(!mustWait);
        if (mustWait)
            mCallText->Until(until, {this, &NewYearRtsCell::RefreshCall});
        else
            mCallText->SetText(Lang::GetString("new_year_rts_notice"));
    }

    // Unlike CallAlliance it leaves him on the page, where he can call for other giants, too.
    void OnClickInvite() {
        constexpr int32_t NOTIFY_ALLIANCE_TIME = 300;  // seconds between two calls
        if (!CheckMember()) return;
        const Ref<ChatSystem> chat = Systems().Chat();
        // Leaves before anything is stored, so a call that can't be sent starts no pause.
        if (!chat->Channel.GetAllianceChannelContext()) return;
        // An open giant needs fighters, a closed one needs somebody to open it. The message
        // carries the finished text and also the text keys of the sentence and the giant.
        const std::string text = mBoss->Open ? "new_year_rts_invite" : "new_year_rts_request";
        SFSObject boss;
        boss.PutUtfString("key", mBoss->TextKey());
        chat->SendAllianceSystemMessage(Lang::GetString(text, Lang::GetString(mBoss->TextKey())),
                                        Chat::POST_TYPE_NEWYEAR_RTS, boss, text);
        // Must be stored before RefreshCall below, which reads it back to lock the button.
        UserDefaultSecured::SetIntForKey(CallKey(), TimeHelper::GetWorldTimestampInSec() + NOTIFY_ALLIANCE_TIME);
        UserDefaultSecured::Flush();
        UIManager::CreateCommonIconToast(Lang::GetString(105552));  // "Your call has been sent."
        RefreshCall();
    }

    const Ref<NewYearRTSActivity> mActivity;
    Ref<NewYearRTSCellModel> mBoss;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mScore, mName, mHealth;
    Ref<CountdownLabel> mTimeLeft, mCallText;
    Ref<RewardCardRow> mRewards;
    // Null while all rewards fit into the row.
    Ref<MoreItemCell> mMore;
    Ref<IconNumberButton> mFightButton;
    Ref<StyledButton> mCallButton;
    Ref<Node> mRedDot;
};

}  // namespace

NewYearRtsView::NewYearRtsView() : mActivity(GetActivity<NewYearRTSActivity>()) {}

void NewYearRtsView::OnBind(Binder& node) {
    node("NodeCommonTime", mTime)("TopTab", mTabs);
    node("Bosses", mBossPage)("Bosses/TableView", mBosses)("Ranking", mRankPage);
}

void NewYearRtsView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The order must match enum Tab, as OnTabChanged compares the index with it.
    mTabs->InitTabs({Lang::GetString("new_year_rts_tab"), Lang::GetString(Lang::Ranking)});
    mTabs->onTabChanged.AddListener({this, &NewYearRtsView::OnTabChanged});
    // Subscribed before the request goes out, so that its answer finds the page listening.
    mActivity->Info.RefreshInfo.Subscribe({this, &NewYearRtsView::ShowCells}).AddTo(Disposables());
    mActivity->SendNewYearRTSInfoCommand();
}

// Both tabs ask the server again each time they are chosen, so nothing old is kept for the
// ranking.
void NewYearRtsView::OnTabChanged(int32_t index) {
    mBossPage->SetActive(index == Bosses);
    mRankPage->SetActive(index == Ranking);
    if (index == Bosses) return mActivity->SendNewYearRTSInfoCommand();
    mActivity->SendNewYearRTSRankCommand({this, &NewYearRtsView::ShowRanking});
}

void NewYearRtsView::ShowCells() { ShowRows<NewYearRtsCell>(mBosses, mActivity->Info.ListDatas); }

// The models are built anew from each reply and sorted by Rank here, so the order in the reply
// doesn't matter. The view is made at the first reply and then reused.
void NewYearRtsView::ShowRanking(const SFSObject& reply) {
    AllianceRankModels ranks{"allianceRankReward"};
    RefList<AllianceRankRewardModel> rows;
    reply.Take(ranks.rankRewardKey, rows);
    SortByKey(rows, [](const Ref<AllianceRankRewardModel>& row) { return row->Rank; });
    ranks.FinalRankRewards.Refill(std::move(rows));
    ranks.InitSelf(reply.EnsureGetInt("ar"), reply.EnsureGetLong("ap"));
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mRankPage);
    mRankView->ShowView(ranks.SelfModel, ranks.FinalRankRewards);
}

}  // namespace NewYearRts
