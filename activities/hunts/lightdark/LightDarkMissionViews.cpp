/*
 * Lets the player pick and activate an item, then follows its mission up to the claim of the
 * reward. In the first view the choice is kept in mSelectedItem; activating it plays a short
 * opening and then raises MissionsChanged, on which the page shows the second view. That view
 * draws ActiveItemInfo anew at each ShowMissionView: countdowns and a way to the map while the
 * item is Active, otherwise the rewards, one of which must be tapped before the button works. Both
 * views read their data from ActivityLightDark and send their commands through it.
 */
#include "activities/hunts/lightdark/LightDarkMissionViews.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/hunts/lightdark/ActivityLightDark.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/EventTables.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace LightDark {

namespace {

// Shared by the list, the opening and the offer of the next item, so an item looks the same in all
// three. The empty place has a picture of its own, chosen in Binding.
const char* PictureOf(bool isLight) { return isLight ? "icon_lightdark_mission_1" : "icon_lightdark_mission_1_1"; }

class LightDarkMissionItem : public UIItem {
public:
    // Select assigns this each time it binds the cell. OnBind wraps it in a lambda, so a click
    // runs the callback that is set at that moment.
    Callback<> OnClickCell;

    void Binding(const Ref<LightDarkItemInfoModel>& item, bool isSelected) {
        // An empty Uuid marks the placeholder that Select adds when he has no items.
        const bool isItem = !item->Uuid.empty();
        mSelectedMark->SetActive(isSelected);
        mName->SetText(isItem ? Lang::GetString(item->Name) : "");
        mPicture->SetSprite(
            SpriteCollectionManager::GetSprite(isItem ? PictureOf(item->IsLightItem()) : "icon_lightdark_mission_2"));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprMission", mPicture, [this] { OnClickCell(); });
        node("mSprMissionSelect", mSelectedMark)("mLblMissionName", mName);
    }

    Ref<AdvancedImage> mPicture;
    Ref<Node> mSelectedMark;
    Ref<StyledText> mName;
};

// While the label counts down, the bar shows how much of the time has passed.
void FillBarWithTime(const Ref<CountdownLabel>& label, const Ref<Slider>& bar, int32_t minutes) {
    // For 30 minutes the whole is 1800 seconds; with 450 left, 1350 have passed and the bar stands
    // at 0.75.
    const auto showPassed = [bar = bar.Raw(), seconds = minutes * 60.0](int32_t left) {
        bar->SetValue(static_cast<float>(BarFill::Share(seconds - left, seconds)));
    };
    // This only sets what happens at a tick; the caller still has to start the countdown.
    label->OnTick = {bar, showPassed};
}

}  // namespace

// ---- the items ----

LightDarkMissionView::LightDarkMissionView() : mActivity(GetActivity<ActivityLightDark>()) {}

void LightDarkMissionView::OnBind(Binder& node) {
    node("mTableView", mItems)("mBtnOp", mButton, &LightDarkMissionView::OnClickOperation);
    node("LightDarkOpenMissionAni", mOpening)("LightDarkOpenMissionAni/mSprMission", mOpeningPicture);
}

// The choice is dropped because the list may have been replaced, and a model kept from the old one
// would match none of the new cells.
void LightDarkMissionView::RefreshView() { Select(nullptr); }

// If he has no items, the place is empty and a button leads to where he gets some.
void LightDarkMissionView::Select(const Ref<LightDarkItemInfoModel>& selected) {
    mSelectedItem = selected;
    RefList<LightDarkItemInfoModel> items = mActivity->ListItemInfo;
    const bool hasNone = items.empty();
    // The placeholder goes into the local copy only. ListItemInfo stays empty, which is how
    // OnClickOperation knows that the button should lead to the other event.
    if (hasNone) items.push_back(Make<LightDarkItemInfoModel>());
    // With items in the list the button waits for a choice; with none it works at once, as there
    // is nothing to choose.
    mButton->SetInteractable(hasNone || selected);
    mButton->SetButtonText(Lang::GetString(hasNone ? "lightdark_get" : "airplane_active"));
    const auto bind = [this](LightDarkMissionItem& cell, const Ref<LightDarkItemInfoModel>& item) {
        // Compares references, not ids, so only the very model that was clicked gets the mark. The
        // placeholder is never marked, since mSelectedItem is null while it is shown.
        cell.Binding(item, item == mSelectedItem);
        cell.OnClickCell = {this, [this, item] { OnClickItem(item); }};
    };
    ShowRows<LightDarkMissionItem>(mItems, items, bind);
}

void LightDarkMissionView::OnClickItem(const Ref<LightDarkItemInfoModel>& item) {
    // "You have nothing yet. Another event brings such..."
    if (item->Uuid.empty()) return UIManager::ShowNoticeAlert(Lang::GetString("lightdark22"));
    Select(item);
}

void LightDarkMissionView::OnClickOperation() {
    if (mSelectedItem) return ActivateSelected();
    if (mActivity->ListItemInfo.empty()) AskToGetItems();
}

void LightDarkMissionView::ActivateSelected() {
    // The picture is set before the command is sent, so it is ready when the reply starts the
    // opening in OnActivated.
    mOpeningPicture->SetSprite(SpriteCollectionManager::GetSprite(PictureOf(mSelectedItem->IsLightItem())));
    mActivity->SendLightDarkItemActiveCommand(mSelectedItem->Uuid, {this, &LightDarkMissionView::OnActivated});
}

void LightDarkMissionView::AskToGetItems() {
    // "Another event brings lanterns and masks. Go there?"
    UIManager::CreateConfirmAlert(Lang::GetString("lightdark53"), [id = mActivity->JumpActivityId] {
        // The id was copied when the question was asked, so the answer doesn't depend on this view
        // or on later changes of the activity.
        Systems().Activity()->UIControl().JumpToActivity(id);
        // The server's log shows who has followed this way.
        Systems().Net()->SendClientDebugCommand("LightDarkActivityJump", std::to_string(id));
    });
}

void LightDarkMissionView::OnActivated() {
    constexpr double secondsOfOpening = 1.1;
    mOpening->SetActive(true);
    // The timer belongs to the view's disposables, so OnOpened doesn't run once the view has been
    // disposed of.
    Timer::After(secondsOfOpening, {this, &LightDarkMissionView::OnOpened}).AddTo(Disposables());
}

void LightDarkMissionView::OnOpened() {
    mOpening->SetActive(false);
    mActivity->MissionsChanged.OnNext();  // the page turns to the mission
}

// ---- the mission of the active item ----

LightDarkMissionDetailView::LightDarkMissionDetailView() : mActivity(GetActivity<ActivityLightDark>()) {}

void LightDarkMissionDetailView::OnBind(Binder& node) {
    node("mNodeDetail", mRunningPart)("mNodeDetail/mLblName", mTitle)("mNodeDetail/mLblDesc", mDescription);
    node("mNodeDetail/mNodeMissionTime", mMissionTimePart);
    node("mNodeDetail/mNodeMissionTime/mMissionTimeProgress", mMissionTimeProgress);
    node("mNodeDetail/mNodeMissionTime/mMissionTimeProgress/Text", mMissionTimeLeft);
    node("mNodeDetail/mTimeProgress", mTimeProgress)("mNodeDetail/mTimeProgress/Text", mTimeLeft);

    node("mNodeComplete", mCompletedPart);
    node("mNodeComplete/mNodeNext", mNextPart, [this] { SelectReward(LightDarkClaim::NextItem); });
    node("mNodeComplete/mNodeNext/Next/mSprMission", mNextPicture);
    node("mNodeComplete/mNodeNext/Next/mLblMissionName", mNextName);
    node("mNodeComplete/mNodeNext/mSprSelectMission", mNextChosenMark);
    const std::string reward = "mNodeComplete/mNodeReward";
    // The reward has to be tapped even when it is the only thing on offer, because SelectReward is
    // what enables the button.
    node(reward, [this] { SelectReward(LightDarkClaim::Reward); });
    node(reward + "/mLblTip2", mRewardTip)(reward + "/mNodeRewardItems", mRewards);
    node(reward + "/mSprSelectReward", mRewardChosenMark);
    // The first bar is the dark side's and the second the light side's, the same order as the tabs
    // of the stores.
    node(reward + "/mProgress1", mDarkProgress)(reward + "/mProgress1/Text", mDarkScore);
    node(reward + "/mProgress2", mLightProgress)(reward + "/mProgress2/Text", mLightScore);

    node("Bottom/mBtnOp", mButton, &LightDarkMissionDetailView::OnClickOperation);
    node("Bottom/mQuickFinishNode", mFinishPart)("Bottom/mQuickFinishNode/mFinishDesc", mFinishesLeft);
    node("Bottom/mQuickFinishNode/mBtnFinish", mFinishButton, [this] { mActivity->SendLightDarkQuickFinishCommand(); });
}

void LightDarkMissionDetailView::OnInitializeComponent() {
    // The text of the link is ignored: whichever link is clicked, the way leads to the active
    // mission.
    mDescription->OnLinkClick = {this, [this](const std::string&) { GoToMission(); }};
    const auto showFinishesLeft = [this](int32_t left) {
        mFinishesLeft->SetText(Lang::GetString("lightdark55", left));  // "You can finish {0} more at once."
        mFinishButton->SetInteractable(left > 0);
    };
    mActivity->QuickFinshTime.Subscribe({this, showFinishesLeft}).AddTo(Disposables());
    // The bars of a finished mission are drawn from the reputation, so they must be redrawn when
    // the reply about the stores arrives.
    mActivity->StoreChanged.Subscribe({this, &LightDarkMissionDetailView::ShowMissionView}).AddTo(Disposables());
}

// Stops both countdowns so that they don't go on asking the server or redrawing while the view is
// hidden. The next ShowMissionView starts again those that are needed.
void LightDarkMissionDetailView::OnHide() {
    mTimeLeft->Stop();
    mMissionTimeLeft->Stop();
}

void LightDarkMissionDetailView::ShowMissionView() {
    const Ref<LightDarkItemInfoModel> item = mActivity->ActiveItemInfo;
    // StoreChanged also arrives while the stores are in view; without the check for visibility it
    // would restart the countdowns that OnHide has stopped.
    if (!item || !IsVisible()) return;
    // Both CanAward and ChooseOne count as finished here; ShowMissionComplete tells them apart.
    const bool isRunning = item->State == LightDarkItemState::Active;
    mRunningPart->SetActive(isRunning);
    mFinishPart->SetActive(isRunning);
    mCompletedPart->SetActive(!isRunning);
    if (isRunning)
        ShowMissionDetail(*item);
    else
        ShowMissionComplete(*item);
}

void LightDarkMissionDetailView::ShowMissionDetail(const LightDarkItemInfoModel& item) {
    const LightDarkMissionInfoModel& mission = item.MissionInfo;
    mButton->SetInteractable(true);
    mButton->SetButtonText(Lang::GetString("lightdark20"));  // "Go"
    mTitle->SetText(item.GetMissionName());
    mDescription->SetText(item.GetMissionDesc());
    FillBarWithTime(mTimeLeft, mTimeProgress, item.Period);
    // When the item's time is up the items are asked for again, since only the server's data can
    // change its state. If this returns false, the label below just counts down and sends no
    // request.
    if (!AskForNext(*mTimeLeft, item.EndTime(), *mActivity,
                    {mActivity, &ActivityLightDark::SendLightDarkItemInfoCommand}))
        mTimeLeft->Until(item.EndTime());  // the event ends first

    // Monsters and scouting have no time of their own. For gathering and camping the bar appears
    // only after the troops have arrived; until then StartTime is 0 and an end time would mean
    // nothing.
    const bool isUnderWay = mission.TakesTime() && mission.StartTime > 0;
    mMissionTimePart->SetActive(isUnderWay);
    // Stopped before the early return, or the countdown of an earlier mission could run on behind
    // the hidden part.
    mMissionTimeLeft->Stop();
    if (!isUnderWay) return;
    FillBarWithTime(mMissionTimeLeft, mMissionTimeProgress, mission.Param);
    // With StartTime 1000 and Param 10 the end is 1000 + 600 = 1600. At 1300 the label counts down
    // from 300; at 1600 ShowMissionView runs again, this test fails, and the lines below show the
    // mission as done. An end already reached must not start a countdown, as that would lead
    // straight back here.
    if (mission.EndTime() > TimeHelper::GetWorldTimestampInSec())
        return mMissionTimeLeft->Until(mission.EndTime(), {this, &LightDarkMissionDetailView::ShowMissionView});
    // No tick comes without a countdown, so the bar is filled by hand.
    mMissionTimeProgress->SetValue(1);
    mMissionTimeLeft->SetText(Lang::GetString("lightdark_done"));
}

// ---- the rewards of a finished mission ----

void LightDarkMissionDetailView::ShowMissionComplete(const LightDarkItemInfoModel& item) {
    // The reply raises StoreChanged, which leads back to this method. NeedGetStoreData must be
    // false by then, or each reply would cause another request.
    if (mActivity->NeedGetStoreData) mActivity->SendLightDarkStoreInfoCommand();  // this view is updated by the reply
    mTimeLeft->Stop();
    mMissionTimeLeft->Stop();
    mButton->SetButtonText(Lang::GetString(Lang::Get));
    // The button stays disabled until SelectReward runs, so an older value of mChoice can't be
    // sent. Each redraw, also the one after StoreChanged, clears the marks and asks for a new
    // choice.
    mButton->SetInteractable(false);
    mNextChosenMark->SetActive(false);
    mRewardChosenMark->SetActive(false);
    mRewards->SetRewards(item.ListRewards, /*side=*/94);
    ShowSide(LightDarkStoreType::Dark, item);
    ShowSide(LightDarkStoreType::Light, item);

    const bool hasChoice = item.State == LightDarkItemState::ChooseOne;
    mNextPart->SetActive(hasChoice);
    // "Tap here to take this reward", "Tap here to take your reward"
    mRewardTip->SetText(Lang::GetString(hasChoice ? "lightdark48" : "lightdark49"));
    mNextName->SetText(hasChoice ? Lang::GetString(item.Name1) : "");
    constexpr const char* iconOfLight = "icon_212147";
    // The side of the next item is read from the icon in its config row, as there is no model with
    // scores for it yet. Without such a row the picture is left as it was.
    if (const auto next = Lightdark_ItemConfig::GetDataById(item.NextItemId))
        mNextPicture->SetSprite(SpriteCollectionManager::GetSprite(PictureOf(next->Icon == iconOfLight)));
}

// Draws one side's reputation and what this item adds to it or takes from it. The bar shows only
// the present progress, without the change.
void LightDarkMissionDetailView::ShowSide(LightDarkStoreType side, const LightDarkItemInfoModel& item) {
    const LightDarkStoreInfoModel& store = mActivity->StoreInfoModel;
    const Reputation& now = store.Of(side);
    const bool isDark = side == LightDarkStoreType::Dark;
    const int32_t change = item.ScoreOf(side);
    // A negative number brings its own minus sign, so only the other case adds a plus. With score
    // 120, change 30 and 200 needed, the text reads 120+30/200; a change of -10 gives 120-10/200.
    // Zero appears as +0.
    const std::string gain =
        change < 0 ? Format("<color=#ff0000>{0}</color>", change) : Format("<color=#00ff00>+{0}</color>", change);
    const std::string score = store.IsHighest(side) ? "MAX" : Format("{0}{1}/{2}", now.Score, gain, now.MaxScore);
    (isDark ? mDarkProgress : mLightProgress)->SetValue(store.Progress(side));
    (isDark ? mDarkScore : mLightScore)
        ->SetText(Lang::GetString(isDark ? "lightdark_dark" : "lightdark_light") + " " + score);
}

// Only records and marks the choice; nothing is sent until he presses the main button.
void LightDarkMissionDetailView::SelectReward(LightDarkClaim choice) {
    mChoice = choice;
    mNextChosenMark->SetActive(choice == LightDarkClaim::NextItem);
    mRewardChosenMark->SetActive(choice == LightDarkClaim::Reward);
    mButton->SetInteractable(true);
}

// ---- the main button ----

void LightDarkMissionDetailView::OnClickOperation() {
    const Ref<LightDarkItemInfoModel> item = mActivity->ActiveItemInfo;
    if (!item) return;
    // The same button serves both parts of the view, so the state is read at the click. mChoice
    // matters only once the mission is finished.
    if (item->State == LightDarkItemState::Active) return GoToMission();
    mActivity->SendLightDarkItemRewardCommand(item->Uuid, mChoice);
}

// The tile opens as soon as its data have arrived. Single tiles can be asked for only in the kingdom where he plays.
void LightDarkMissionDetailView::GoToMission() {
    if (!mActivity->ActiveItemInfo) return;
    // A copy, because the callbacks below run later, when ActiveItemInfo may have been replaced or
    // cleared.
    const LightDarkMissionInfoModel mission = mActivity->ActiveItemInfo->MissionInfo;
    WorldMapSystem& world = *Systems().WorldMap();
    const auto openTile = [&world, mission] {
        world.EnterWorldWithCheck(mission.Sid, mission.X, mission.Y, /*autoClick=*/true);
    };
    // The callbacks are tied to the world map, not to this view, since the player leaves this page
    // before they run.
    const Callback<> tap{&world, openTile};
    const auto fetchTile = [&world, mission, tap] {
        world.DataController().SendGetSingleTileDataCommand({mission.X, mission.Y}, tap);
    };
    const Callback<> fetchAndTap{&world, fetchTile};
    UIManager::BackToUIMain();
    // The first entry only moves the map there, without a click. In his own kingdom the tile is
    // then fetched and tap enters once more with a click; with a Sid of another kingdom tap
    // follows directly.
    world.EnterWorldWithCheck(mission.Sid, mission.X, mission.Y, /*autoClick=*/false,
                              mission.Sid == User().CurrentServerId ? fetchAndTap : tap);
}

}  // namespace LightDark
