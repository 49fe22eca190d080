/*
 * Fills a list with the attack records that the server sends and leads from a row to the place on
 * the map. Showing the view sends the command, and the reply builds one cell for each record. A
 * tap asks ShowPlaceOf to move to the place or open its report; if that succeeds, the cell calls
 * OnPlaceShown, which the view has set to close itself. If it fails, the list stays open, mostly
 * with a message that says why.
 */
#include "battle/campaign/views/ClimbResBattleRecordView.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/map/ZoneData.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"

namespace {

// False if the map doesn't show it.
bool ShowPlaceOf(const RTSBattleRecordModel& record) {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Records of other types have no resource level to look up, so the camera goes to the
    // strike-back's place, without acting as if it had been tapped.
    if (record.BattleType != RTSBattleRecordModel::EnumClimbBattle::CBE_RES) {
        zone->Map->Locate(EnumRTSJumperType::RTSStrikeBack, /*click=*/false);
        return true;
    }
    Ptr<RTSResGameLevelData> level = zone->ResGameLevelsContainer->GetResLevelData(record.Pos);
    // Must come before the checks below, as they need a level that exists.
    if (!level || User().IsInAnyCrossServerState()) {
        RTSResGameLevelsContainer::TellOutOfReach(record.Pos);
        return false;
    }
    if (RTSResGameLevelsContainer::IsAttacking(level)) {
        ToastOf("E40046");  // "This place is under attack..."
        return false;
    }
    // With this switch on, places in the first room can't be visited; the tap then does nothing
    // and gives no message.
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
        // AttackTime is in milliseconds and the clock in seconds: at 1,000 s, an attack at 940,000
        // ms was 60 seconds ago.
        const int64_t ago = TimeHelper::GetWorldTimestampInSec() - record->AttackTime / DateTime::Second;
        // Kept for a later tap, which needs the whole record to find the place.
        mRecord = record;
        mTime->SetText(
            Lang::GetString("reslevel_battle_time", TimeSpec::SecondsToTimeString(static_cast<int32_t>(ago))));
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(isJoint ? "RTSJoint_sp" : "RTSRecord_res_icon"));
        mBackground->SetSprite(
            SpriteCollectionManager::GetSprite(isJoint ? "W_title_level1_yellow" : "W_title_level1_green"));
        if (isJoint)  // its ResType is the number of the text: the strike-back has begun anew, or is over
            return mText->SetText(Lang::GetString(Format("joint_activity_reset_desc{0}", record->ResType)));
        // A win at a training post gives "reslevel_battle_attack_win2", a defeat elsewhere
        // "reslevel_battle_attack_lose"; the name of the resource is then put into that text.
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
    // The label stands in for the list when there are no records.
    mText->SetActive(records.empty());
    ShowRows<ClimbResBattleRecordCell>(mRecords, records, [this](ClimbResBattleRecordCell& row, const auto& record) {
        row.Binding(record);
        row.OnPlaceShown = {this, [this] { Close(); }};  // the list would cover it
    });
}
