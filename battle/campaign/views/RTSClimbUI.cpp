#include "battle/campaign/views/RTSClimbUI.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/ShortcutManager.h"
#include "app/notifications/NotificationSystem.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/ForTheTutorial.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/campaign/views/RTSStageReward.h"
#include "battle/flow/BattleCommands.h"
#include "battle/modes/RTSPlugScene.h"
#include "city/buildings/BuildingDataProvider.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/reactive/MessageBroker.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "settings/UserPreferences.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"

// ---- events ----

namespace {

const auto& HotIcons() {
    return Systems().Activity()->GetShortcutManager().EnsureGetShortcutsByGroup(EnumShortcutGroup::Hot);
}

Ref<CommonShortcut> FirstRechargeIcon() {
    for (const Ref<CommonShortcut>& icon : HotIcons())
        if (icon->ActivityType == EnumActivityEventType::kEventTypeFirstRecharge) return icon;
    return nullptr;
}

}  // namespace

void RTSEventEntries::OnBind(Binder& node) {
    node("mActivityNode", mEventsButton,
         [] { Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::RTS); });
    node("mActivityNode/mRedPoint", mRedDot);
    node("FirstRechargerge", mFirstRechargeButton, [] {
        if (const Ref<CommonShortcut> icon = FirstRechargeIcon()) icon->OnClick();
    });
}

void RTSEventEntries::OnInitializeComponent() {
    const auto events = Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::RTS);
    // On the campaign's map events are offered only once he has won the first room. If he comes from that victory, the
    // server tells it a moment later.
    const auto offer = [this, hasEvents = !events.empty()](bool isRoomWon) {
        mEventsButton->SetActive(hasEvents && (isRoomWon || RTSPlug::IsInRoom()));
    };
    RTSZoneLayer::Find()->Provider->IsRefreshLevel.Subscribe({this, offer}).AddTo(Disposables());
    for (const Ref<ActivityInfo>& event : events)
        event->Bulb.Subscribe({this, [this](bool) { ShowRedPoint(); }}).AddTo(Disposables());
    ShowRedPoint();
    HotIcons().ObserveCountChanged().Subscribe({this, [this](int) { RefreshFirstRecharge(); }}).AddTo(Disposables());
    RefreshFirstRecharge();
    MessageBroker::Receive<RTSFirstRechargeAni>({this, [this](RTSFirstRechargeAni) { PlayFirstRecharge(); }})
        .AddTo(Disposables());
}

void RTSEventEntries::ShowRedPoint() {
    const auto events = Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::RTS);
    mRedDot->SetActive(std::ranges::any_of(events, [](const auto& event) { return event->Bulb.Value(); }));
}

void RTSEventEntries::RefreshFirstRecharge() {
    mFirstRechargeButton->SetActive(FirstRechargeIcon() &&
                                    IsActivityOpen(EnumActivityEventType::kEventTypeFirstRecharge));
}

void RTSEventEntries::PlayFirstRecharge() {
    if (Ptr<ClipPlayer> player = mFirstRechargeButton->Get<ClipPlayer>()) player->Play();
}

// ---- the edges ----

void RTSClimbUI::OnBind(Binder& node) {
    node("mLayerRewardBox", mRewardBox, &RTSClimbUI::OnBox);
    node("mLayerRewardBox/m_layerFlag", mFlagsPart)("mLayerRewardBox/m_layerFlag/m_sprFlag{0}", mFlags, 5);
    node("mLayerRewardBox/m_layerTime", mWaitPart)("mLayerRewardBox/m_layerTime/m_lblTime", mTime);
    node("mLayerRewardBox/m_layerTime/mSprRefreshCD", mCanSkipWaitMark);
    node("mLayerRewardBox/m_layerAni", mReadyGlow);
    node("mLayerRewardBox/m_btnReward", mClaimButton, &RTSClimbUI::OnBox);
    node("Other/mHeroNode", mHeroesButton, [] { Systems().Hero()->ShowHeroView(); });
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
    const auto showWhatIsOpen = [this](int32_t level) {
        mHeroesButton->SetActive(level >= opensAt);
        mRecordsButton->SetActive(level >= opensAt);
    };
    City().BaseLevel.Subscribe({this, showWhatIsOpen}).AddTo(Disposables());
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
    MessageBroker::Receive<RTSBoxClearCDMessage>({this, [this](RTSBoxClearCDMessage) { ShowBox(); }})
        .AddTo(Disposables());
}

void RTSClimbUI::OnBoxOffered(bool isOffered) {
    mIsBoxOffered = isOffered;
    mRewardBox->SetActive(isOffered && !mIsReportOpen);
    if (isOffered) ShowBox();
}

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
    reminders.CancelNotify(reminder.id);
    if (secondsLeft > 0 && GetPreferValue(EnumUserPreference::Reward))
        reminders.SendNotification(reminder, Lang::GetString("RTSPush_BoxDesc"), secondsLeft);
}

}  // namespace

void RTSClimbUI::ShowBox() {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    const RTSBoxData& box = zone->BoxContainer->BoxData;
    const int64_t secondsLeft = box.NextTime - TimeHelper::GetWorldTimestampInSec();
    const bool isWaiting = secondsLeft > 0, isFull = !isWaiting && box.CanReward;
    RemindOfBox(secondsLeft);
    mFlagsPart->SetActive(!isWaiting);
    mWaitPart->SetActive(isWaiting);
    mReadyGlow->SetActive(isFull);
    mClaimButton->SetActive(isFull);
    mCanSkipWaitMark->SetActive(isWaiting && BoxClearsLeft() > 0);
    mTime->Until(box.NextTime, {zone, &RTSZoneLayer::RefreshAllView});
    for (int32_t i = 0; i < static_cast<int32_t>(mFlags.size()); ++i)
        mFlags[i]->SetSprite(
            SpriteCollectionManager::GetSprite(i < box.Count ? "rts_box_flag_on" : "rts_box_flag_off"));
}

void RTSClimbUI::ClickDebug() { UIManager::ShowNoticeAlert(RTSZoneLayer::Find()->GetHistoryLog()); }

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

// ---- records ----

namespace {

// False if the map doesn't show it.
bool ShowPlaceOf(const RTSBattleRecordModel& record) {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (record.BattleType != RTSBattleRecordModel::EnumClimbBattle::CBE_RES) {
        zone->Map->Locate(EnumRTSJumperType::RTSStrikeBack, /*click=*/false);
        return true;
    }
    Ptr<RTSResGameLevelData> level = zone->ResGameLevelsContainer->GetResLevelData(record.Pos);
    if (!level || User().IsInAnyCrossServerState()) {
        RTSResGameLevelsContainer::TellOutOfReach(record.Pos);
        return false;
    }
    if (RTSResGameLevelsContainer::IsAttacking(level)) {
        ToastOf("E40046");  // "This place is under attack..."
        return false;
    }
    if (ClimbTowerRoomDataContainer::GetClimbRoomFromResLevelId(record.Pos) == EnumClimbRoom::ClimbRoom_1 &&
        Tuning().Switch.ItemSwitch.NoShowClimbRoomRes1)
        return false;
    zone->Map->OpenResReportBubble(record);
    return true;
}

class ClimbResBattleRecordCell : public UIItem {
public:
    Callback<> OnPlaceShown;

    void Binding(const Ref<RTSBattleRecordModel>& record) {
        const bool isJoint = record->BattleType == RTSBattleRecordModel::EnumClimbBattle::CBE_JOINT;
        const int64_t ago = TimeHelper::GetWorldTimestampInSec() - record->AttackTime / DateTime::Second;
        mRecord = record;
        mTime->SetText(
            Lang::GetString("reslevel_battle_time", TimeSpec::SecondsToTimeString(static_cast<int32_t>(ago))));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(isJoint ? "RTSJoint_sp" : "RTSRecord_res_icon"));
        mBackground->SetSprite(
            SpriteCollectionManager::GetSprite(isJoint ? "W_title_level1_yellow" : "W_title_level1_green"));
        if (isJoint)  // its ResType is the number of the text: the strike-back has begun anew, or is over
            return mText->SetText(Lang::GetString(Format("joint_activity_reset_desc{0}", record->ResType)));
        const std::string text = Format("reslevel_battle_attack_{0}{1}", record->AttackWin ? "win" : "lose",
                                        ClimbTowerRoomDataContainer::IsTrainingPost(record->Pos) ? "2" : "");
        mText->SetText(Lang::GetString(text, Lang::GetString(Format("reslevel_name_{0}", record->ResType))));
    }

private:
    void OnBind(Binder& node) override {
        node("m_sprBg", mBackground, [this] {
            if (ShowPlaceOf(*mRecord)) OnPlaceShown();
        });
        node("m_sprBg/m_sprIcon", mIcon)("m_sprBg/Texts/m_lblDesc", mText);
        node("m_sprBg/Texts/m_lblTime", mTime);
    }

    Ref<RTSBattleRecordModel> mRecord;
    Ref<AdvancedImage> mBackground, mIcon;
    Ref<StyledText> mText, mTime;
};

}  // namespace

void ClimbResBattleRecordView::OnBind(Binder& node) {
    node("Body/CCNode/mBtnClose", [this] { Close(); })("Body/m_layerContent", mRecords);
    node("Body/m_lblDesc", mText);
}

void ClimbResBattleRecordView::OnShow() {
    UIItem::OnShow();
    RTSResBattleRecordCmd().Send({this, &ClimbResBattleRecordView::OnRecords});
}

void ClimbResBattleRecordView::OnRecords(const SFSObject& reply) {
    RefList<RTSBattleRecordModel> records;
    reply.Read("records", records);
    mText->SetActive(records.empty());
    ShowRows<ClimbResBattleRecordCell>(mRecords, records, [this](ClimbResBattleRecordCell& row, const auto& record) {
        row.Binding(record);
        row.OnPlaceShown = {this, [this] { Close(); }};  // the list would cover it
    });
}
