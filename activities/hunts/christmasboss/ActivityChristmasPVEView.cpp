/*
 * Runs the page of the Christmas boss: a tab for the hunt, one for exchanging coins and one for
 * achievements. The page subscribes to the activity's three signals, and each redraws its own part
 * when an answer comes. The boss's state is shown at once from the model and asked for with the
 * page, while ShowTab requests the two lists. Rows and alerts send their commands through the
 * activity. The jumps to the map close the windows first.
 */
#include "activities/hunts/christmasboss/ActivityChristmasPVEView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/christmasboss/ChristmasPveActivity.h"
#include "city/items/views/ItemStoreBuy.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"
#include "worldmap/TileType.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace ChristmasPve {

// ---- the tab of the boss ----

class ActivityChristmasPVECallMonster : public UIItem {
public:
    void SetData(const ActivityChristmasPveBossInfoModel& boss) {
        mLocationId = boss.LocationId;
        // The button and the progress bar exclude each other: with a boss there is something to
        // attack, without one the bar shows how far the hunt has come.
        mAttackButton->SetActive(boss.IsHaveBoss());
        mProgress->SetActive(!boss.IsHaveBoss());
        mProgress->SetValue(boss.Progress());
        // The share is written as a whole percentage, so 0.25 reads as 25 percent.
        mProgressText->SetText(Format("{0:P0}", boss.Progress()));
    }

private:
    void OnBind(Binder& node) override {
        node("Stage{0}/Title", mStages, 3);
        node("Stage1/m_desc1", [] { Search(EnumTileType::FieldMonster); });
        node("Stage2/m_desc2", [] { Search(EnumTileType::ChristmasBoss); });
        node("Stage3/mNodeProgress", mProgress)("Stage3/mNodeProgress/mlblProgressValue", mProgressText);
        node("Bottom/mbtnAttack", mAttackButton, [this] {
            const int64_t place = mLocationId;  // this window closes
            UIManager::BackToUIMain();
            PresentKingdomJumper(place).Goto();
        });
        node("Bottom/mbtnRank", [] { Systems().Activity()->ShowChristmasPveRankView(); });
    }

    void OnInitializeComponent() override {
        // Stages are numbered from 1 for the player, while the list starts at 0.
        for (size_t i = 0; i < mStages.size(); ++i) mStages[i]->SetText(Lang::GetString(Lang::Stage, i + 1));
    }

    // Static, like ShowFound, since the answer may come when this tab no longer exists. Neither of
    // them uses the view.
    static void Search(EnumTileType type) {
        // Every hunt counts, so an easy one will do.
        Systems().WorldMap()->SearchMonsterController().RequestPlaceOf(type, /*level=*/1, &ShowFound);
    }

    static void ShowFound(int64_t locationId) {
        // Read before the windows close and the jump starts, because the jump can change the
        // scene.
        const bool isOnMap = Scenes().CurrentSceneType() == SceneType::BigMap;
        UIManager::BackToUIMain();
        WorldMapJumper(locationId).Goto();
        // Coming from another scene, the player only gets the jump. The marked search result and
        // the pointing hand are for a map that was already shown.
        if (!isOnMap) return;
        WorldMapSystem& map = *Systems().WorldMap();
        // The map's search result is a position in tiles, so the id of the place has to be
        // converted.
        map.TileOperationController().CurrentMonsterSearchResult = WorldMapSpec::LocationIdToLogicPosition(locationId);
        map.GuideController().ShowGuidHand(locationId);
    }

    int64_t mLocationId = 0;
    RefList<StyledText> mStages;
    Ref<Slider> mProgress;
    Ref<StyledText> mProgressText;
    Ref<Node> mAttackButton;
};

// ---- an achievement ----

namespace {

// A row for one achievement. It has three states: unfinished, with a cover over its reward and a
// disabled button; finished, with a button to claim; and claimed, with a mark in place of the
// button.
class ActivityChristmasPVEAchievementCell : public UIItem {
public:
    void Binding(const Ref<AcModel>& achievement) {
        // Kept for the claim button, which reads the id at the tap and so sends that of the
        // achievement shown last in this row.
        mModel = achievement;
        mSecretCover->SetActive(!achievement->IsFinished());
        mReward->SetActive(!achievement->Rewards.empty());
        // The card has room for one reward, so only the first is shown. The check matters, as
        // front() on an empty list is undefined.
        if (!achievement->Rewards.empty()) mReward->SetContext(achievement->Rewards.front());
        mName->SetText(Format("{0}.{1}", achievement->Id, achievement->Description()));
        mClaimedMark->SetActive(achievement->IsClaimed());
        mClaimButton->SetActive(!achievement->IsClaimed());
        mClaimButton->SetButtonText(Lang::GetString(achievement->IsFinished() ? Lang::Get : 133088));  // "Not done yet"
        // Follows IsClaimable and not the label, so the label alone doesn't decide whether a tap
        // is possible.
        mClaimButton->SetInteractable(achievement->IsClaimable());
    }

private:
    void OnBind(Binder& node) override {
        node("Card/mPresenterNode", mReward)("Card/mSecretNode", mSecretCover);
        // The cover is bound a second time for its taps: while it hides the reward, a tap on it
        // explains the secret.
        node("Card/mSecretNode", [] { ToastOf("christmas_pve_achieve_t"); });
        node("mLblName", mName)("Right/mLblComplete", mClaimedMark);
        node("Right/mBtn", mClaimButton,
             [this] { GetActivity<ChristmasPveActivity>()->SendGetAchievementRewardCommand(mModel->Id); });
    }

    Ref<AcModel> mModel;
    Ref<ItemCardWithNumber> mReward;
    Ref<Node> mSecretCover, mClaimedMark;
    Ref<StyledText> mName;
    Ref<StyledButton> mClaimButton;
};

}  // namespace

// ---- the page ----

ActivityChristmasPVEView::ActivityChristmasPVEView() : mActivity(GetActivity<ChristmasPveActivity>()) {}

void ActivityChristmasPVEView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("FirstTab", mTabs);
    node("MonsterContent", mBossPart)("RechargeTableView", mGifts);
    node("AchievementTableView", mAchievements)("SecretRewardRect", mFinalPart);
    node("SecretRewardRect/Texts/m_proNode", mFinalProgress);
    node("SecretRewardRect/Texts/Title/mLblCurrent", mFinalProgressText);
    node("SecretRewardRect/mSprBox", &ActivityChristmasPVEView::OnClickAchievementBox);
}

void ActivityChristmasPVEView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "The boss", "Exchange"
    mTabs->InitTabs({Lang::GetString("christmas_pve_tab1"), Lang::GetString("christmas_pve_tab2"),
                     Lang::GetString("christmas_pve_tab3")});  // "Secrets"
    // Added after InitTabs, so the first tab is shown by the direct call of ShowTab below and
    // doesn't depend on a callback.
    mTabs->onTabChanged.AddListener({this, &ActivityChristmasPVEView::ShowTab});
    mBoss = AddSubitemToNode<ActivityChristmasPVECallMonster>(mBossPart);

    const auto showBoss = [this] { mBoss->SetData(mActivity->InfoModel); };
    // Shows what the model already has, so the tab isn't blank until the answer comes and
    // InfoChanged runs the same code.
    showBoss();
    mActivity->InfoChanged.Subscribe({this, showBoss}).AddTo(Disposables());
    mActivity->GiftsChanged.Subscribe({this, &ActivityChristmasPVEView::ShowGifts}).AddTo(Disposables());
    mActivity->AchievementsChanged.Subscribe({this, &ActivityChristmasPVEView::ShowAchievements}).AddTo(Disposables());
    ShowRedPoints();
    ShowTab(BossInfo);
    // Sent last, when all subscriptions are in place.
    mActivity->SendGetActivityDetailCommand();
}

// For the page inside the shop, where only the exchange is wanted. It needs the tabs, so the page
// must be set up before this is called.
void ActivityChristmasPVEView::ShowViewInCentralizedShop() {
    mTabs->SetActive(false);
    // The callback is needed: it runs ShowTab, which switches the visible part and asks for the
    // gifts.
    mTabs->SetSelectTab(Recharge, /*sendCallback=*/true);
}

// The lists are asked for at each visit. The boss's state is asked for with the page.
void ActivityChristmasPVEView::ShowTab(int32_t tab) {
    mBossPart->SetActive(tab == BossInfo);
    mGifts->SetActive(tab == Recharge);
    mAchievements->SetActive(tab == Achievement);
    // The achievements take up two nodes, the list and the final reward, which must be switched
    // together.
    mFinalPart->SetActive(tab == Achievement);
    // Only the tab with the final reward asks for a safe bound on both sides. The others ask for
    // the upper one.
    mActivity->SetSafeBound(tab == Achievement ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
    if (tab == Recharge) mActivity->SendGetRechargeCommand();
    if (tab == Achievement) mActivity->SendGetAchievementCommand();
}

// Called again after each list arrives and after a reminder is changed, as the tips depend on
// both.
void ActivityChristmasPVEView::ShowRedPoints() {
    mTabs->SetRedPoint(Recharge, mActivity->HasGiftTip());
    mTabs->SetRedPoint(Achievement, mActivity->AchievementModel.IsShowTip());
}

void ActivityChristmasPVEView::ShowGifts() {
    ShowRedPoints();
    ShowRows<ExchangeRow>(mGifts, mActivity->Gifts,
                          [this](ExchangeRow& row, const Ref<GiftsModel>& gift) { ShowGift(row, gift); });
}

void ActivityChristmasPVEView::ShowGift(ExchangeRow& row, const Ref<GiftsModel>& gift) {
    // The row's position is read at the tap and not now, so the alert starts from where the row
    // has been scrolled to. The row is held by reference, so this callback must not outlive it.
    const auto exchange = [this, gift, &row] { AskHowMany(*gift, row.Root()->Position()); };
    // The change takes no value, only the gift's id, so it is made only if the stored reminder
    // differs from the one in the row. If both are already on, a call would not keep them equal.
    const auto keepReminder = [this, gift] {
        if (PlayerPrefsHelper::GetChristmasPveRecharge(gift->Id) != gift->IsChecked)
            PlayerPrefsHelper::ChangeChristmasPveRecharge(gift->Id);
        ShowRedPoints();
    };
    row.Binding(gift, {this, exchange}, {this, keepReminder});
}

void ActivityChristmasPVEView::AskHowMany(const GiftsModel& gift, Vector3 place) {
    // A gift must have at least one cost. The first one supplies the icon and the number of coins
    // he holds.
    const Ref<ItemPresenterInfo> coins = gift.Costs[0].Held;
    // A negative Left means no limit. With Left 3 he can take up to 3 and the text says so, with
    // Left 0 the limit is 0, and with Left -1 there is neither a limit nor a text.
    const bool isLimited = gift.Left >= 0;
    // Holds the id and the activity, and neither the page nor the gift, since the gift is only a
    // reference and the alert calls this later.
    const auto send = [id = gift.Id, event = mActivity](int32_t count, const Callback<bool>& whenDone) {
        event->SendExchangeCommand(id, count, whenDone);
    };
    OpenAlert<ItemStoreBuy>()->InitStoreBuy({.Item = gift.Reward,
                                             .From = place,
                                             .Currency = coins->Icon(),
                                             .Price = gift.NeedCards,
                                             .Held = coins->Count.Value(),
                                             .Buy = send,
                                             .MaxCount = isLimited ? gift.Left : ItemStoreBuy::NoLimit,
                                             .LimitText = isLimited ? Lang::GetString(Lang::LeftOver, gift.Left) : ""});
}

void ActivityChristmasPVEView::ShowAchievements() {
    ShowRedPoints();
    const FrModel& reward = *mActivity->AchievementModel.FinalReward;
    ShowRows<ActivityChristmasPVEAchievementCell>(mAchievements, mActivity->AchievementModel.Acs);
    // The bar, the text and its colour use the same two numbers. With Nn 3 and Tn 5 the text is
    // 3/5 in the warning colour, and from 5/5 on it is green.
    mFinalProgress->SetValue(BarFill::Share(reward.Nn, reward.Tn));
    mFinalProgressText->SetText(Format("{0}/{1}", reward.Nn, reward.Tn));
    mFinalProgressText->SetColorOverride(reward.Nn < reward.Tn ? EnumTextStyleColorOverride::Warning
                                                               : EnumTextStyleColorOverride::Green);
}

void ActivityChristmasPVEView::OnClickAchievementBox() {
    const FrModel& reward = *mActivity->AchievementModel.FinalReward;
    // The box opens the list whether or not the reward can be claimed. The third argument tells
    // the list which it is, by the same comparison that turns the text green. The claim is bound
    // to the activity, so it doesn't need this page.
    GoldExchangeMoreListView::Open()->ShowRewardItemLIst(
        reward.Rewards, reward.R, reward.Nn >= reward.Tn,
        {mActivity, &ChristmasPveActivity::SendGetAchievementFinalRewardCommand});
}

}  // namespace ChristmasPve
