/*
 * Keeps the controls at the map's edges in step with the zone's data. OnInitializeComponent
 * subscribes to flags and messages, and these show or hide buttons or lead to ShowBox, which
 * redraws the reward box from BoxData. Whether the box is visible depends on two stored flags,
 * since the offer and an open report change independently. A tap on the box, or the zone's request
 * to open it, ends in OnBox, which chooses between a question, a toast and the window. The zone
 * layer has to exist before this item is created.
 */
#include "battle/campaign/views/RTSClimbUI.h"

#include "app/notifications/NotificationSystem.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/views/ClimbResBattleRecordView.h"
#include "battle/campaign/views/RTSEventEntries.h"
#include "battle/campaign/views/RTSStageReward.h"
#include "city/buildings/BuildingDataProvider.h"
#include "engine/reactive/MessageBroker.h"
#include "heroes/core/HeroSystem.h"
#include "settings/PreferenceTypes.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"

void RTSClimbUI::OnBind(Binder& node) {
    node("mLayerRewardBox", mRewardBox, &RTSClimbUI::OnBox);
    node("mLayerRewardBox/m_layerFlag", mFlagsPart)("mLayerRewardBox/m_layerFlag/m_sprFlag{0}", mFlags, 5);
    node("mLayerRewardBox/m_layerTime", mWaitPart)("mLayerRewardBox/m_layerTime/m_lblTime", mTime);
    node("mLayerRewardBox/m_layerTime/mSprRefreshCD", mCanSkipWaitMark);
    node("mLayerRewardBox/m_layerAni", mReadyGlow);
    node("mLayerRewardBox/m_btnReward", mClaimButton, &RTSClimbUI::OnBox);
    node("Other/mHeroNode", mHeroesButton, [] { Systems().Hero()->ShowHeroView(); });
    // Opening the records counts as reading them: clearing the flag also hides the red dot through
    // the subscription below.
    node("Other/mResBattleNode", mRecordsButton, [this] {
        Container()->AddSubitemToNode<ClimbResBattleRecordView>();
        RTSZoneLayer::Find()->Provider->BattleRecordRed.SetValue(false);
    });
    node("Other/mResBattleNode/m_resBattleRed", mRecordsRedDot);
    node("Edge/m_btnFirstWin", mFirstWinButton, [] { OpenAlert<RTSFirstWinView>(); });
    node("Edge/mStackPanelUI", mEvents);
}

void RTSClimbUI::OnInitializeComponent() {
    constexpr int32_t opensAt = 2;  // the main building's level
    RTSZoneProvider& zone = *RTSZoneLayer::Find()->Provider;
    // At level 1 both buttons are hidden; at level 2 they appear, even if he gets there while this
    // view is open.
    const auto showWhatIsOpen = [this](int32_t level) {
        mHeroesButton->SetActive(level >= opensAt);
        mRecordsButton->SetActive(level >= opensAt);
    };
    City().BaseLevel.Subscribe({this, showWhatIsOpen}).AddTo(Disposables());
    // Ties a node's visibility to a flag. The subscription goes into Disposables and so ends with
    // this view, which also owns the captured raw node.
    const auto showWhile = [this](const ReactiveProperty<bool>& flag, const Ref<Node>& node) {
        flag.Subscribe({this, [node = node.Raw()](bool isSet) { node->SetActive(isSet); }}).AddTo(Disposables());
    };
    showWhile(zone.FirstWinFlag, mFirstWinButton);
    showWhile(zone.BattleRecordRed, mRecordsRedDot);
    const auto openIfAsked = [this](bool isAsked) {
        if (isAsked) OnBox();
    };
    zone.BoxViewFlag.Subscribe({this, &RTSClimbUI::OnBoxOffered}).AddTo(Disposables());
    MessageBroker::Receive<RTSRefreshTimeVisibleMessage>({this, &RTSClimbUI::OnReportToggled}).AddTo(Disposables());
    zone.AutoOpenBoxFlag.Subscribe({this, openIfAsked}).AddTo(Disposables());
    // The wait has been ended early, so the box is drawn again without waiting for its countdown.
    MessageBroker::Receive<RTSBoxClearCDMessage>({this, [this](RTSBoxClearCDMessage) { ShowBox(); }})
        .AddTo(Disposables());
}

// The offer is remembered even while a report hides the box, so that OnReportToggled can bring it
// back. ShowBox runs in that case too, which keeps the hidden box up to date.
void RTSClimbUI::OnBoxOffered(bool isOffered) {
    mIsBoxOffered = isOffered;
    mRewardBox->SetActive(isOffered && !mIsReportOpen);
    if (isOffered) ShowBox();
}

// The message doesn't say whether a report opened or closed, so the state is flipped. This relies
// on exactly two messages for each report.
void RTSClimbUI::OnReportToggled(const RTSRefreshTimeVisibleMessage&) {
    mIsReportOpen = !mIsReportOpen;
    mRewardBox->SetActive(mIsBoxOffered && !mIsReportOpen);
}

namespace {

// In place of an earlier reminder. 0 or less: the box doesn't wait.
void RemindOfBox(int64_t secondsLeft) {
    constexpr int32_t boxIsReady = 1202;
    const NotifyId reminder = NotifyIdProviderFactory::RtsIdProvider(boxIsReady);
    NotifyCtrl& reminders = Systems().Notification()->GetNotifyCtrl();
    // Cancelled in every case, so that no old reminder is left when the box is ready or he has
    // turned these reminders off.
    reminders.CancelNotify(reminder.id);
    if (secondsLeft > 0 && GetPreferValue(EnumUserPreference::Reward))
        reminders.SendNotification(reminder, Lang::GetString("RTSPush_BoxDesc"), secondsLeft);
}

}  // namespace

void RTSClimbUI::ShowBox() {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    const RTSBoxData& box = zone->BoxContainer->BoxData;
    // With NextTime at 1000 and the clock at 940, 60 seconds are left. A negative result means
    // that the wait is over.
    const int64_t secondsLeft = box.NextTime - TimeHelper::GetWorldTimestampInSec();
    // A box that can be claimed still counts as waiting until its time has come, so the glow and
    // the claim button never show together with the countdown.
    const bool isWaiting = secondsLeft > 0, isFull = !isWaiting && box.CanReward;
    RemindOfBox(secondsLeft);
    mFlagsPart->SetActive(!isWaiting);
    mWaitPart->SetActive(isWaiting);
    mReadyGlow->SetActive(isFull);
    mClaimButton->SetActive(isFull);
    mCanSkipWaitMark->SetActive(isWaiting && BoxClearsLeft() > 0);
    mTime->Write = &TimeSpec::SecondsToTimeString;
    // When the time is up, the whole map's view is refreshed rather than just this box.
    mTime->Until(box.NextTime, {zone, &RTSZoneLayer::RefreshAllView});
    // With a Count of 3, the flags at 0, 1 and 2 are on and the rest are off. The cast keeps the
    // comparison between signed numbers.
    for (int32_t i = 0; i < static_cast<int32_t>(mFlags.size()); ++i)
        mFlags[i]->SetSprite(
            SpriteCollectionManager::GetSprite(i < box.Count ? "rts_box_flag_on" : "rts_box_flag_off"));
}

void RTSClimbUI::ClickDebug() { UIManager::ShowNoticeAlert(RTSZoneLayer::Find()->GetHistoryLog()); }

// The order of the cases matters. A wait that he can end leads to the question, whatever the
// stage. A first box that he can't claim yet gives a toast. The rest, such as a box that is ready
// or still lacks flags, opens the window.
void RTSClimbUI::OnBox() {
    const Ref<RTSBoxContainer> boxes = RTSZoneLayer::Find()->BoxContainer;
    const bool isWaiting = boxes->BoxData.IsWaiting();
    // "A privilege of your month card ends the box's wait. Use it?"
    if (isWaiting && BoxClearsLeft() > 0)
        UIManager::CreateConfirmAlert(Lang::GetString(162888), {boxes, &RTSBoxContainer::SendBoxClearCD},
                                      Lang::GetString(162889));  // "End the wait"
    else if (!boxes->BoxData.CanReward && isWaiting && boxes->BoxData.Stage == RTSBoxData::First)
        ToastOf("rts_box_ontheway");  // for the second box, the window shows the time left
    else
        RTSChooseBoxView::Open();
}
