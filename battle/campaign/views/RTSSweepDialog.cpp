#include "battle/campaign/views/RTSSweepDialog.h"

#include "app/specs/GameHelpSpec.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/BattleReward.h"
#include "battle/modes/ZoneModes.h"
#include "battle/views/BattleResultViews.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/GameEffect.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

using Game = EnumRTSGameType;

namespace {

Ref<ItemInfo> Ticket(int32_t id) { return Bag().EnsureGetItemById(id); }

// Those of a month card, which our game server never gives, and those of his main building.
int32_t FreeSweeps() {
    return GameEffects().GetEffectLeftTime(GameEffect::MONTH_CARD_3_SWEEPING) +
           RTSZoneLayer::Find()->Provider->FreeSweepNum;
}

// The next level of the main building that gives him more free ones; 0: none.
int32_t NextFreeLevel() {
    const int32_t base = BaseLevel();
    for (const int32_t level : ParseNumbers(RTSZoneLayer::Find()->Provider->FreeSweepInfo, '|'))
        if (level > base) return level;
    return 0;
}

}  // namespace

int32_t RTSSweepDialog::GetSweepItemId(int32_t level) {
    for (const int32_t ticket : {RTSZoneProvider::RTS_LEVELS_SWEEP_1, RTSZoneProvider::RTS_LEVELS_SWEEP_2,
                                 RTSZoneProvider::RTS_LEVELS_SWEEP_3, RTSZoneProvider::RTS_LEVELS_SWEEP_4})
        if (level <= RTSZoneProvider::SweptUpTo(ticket) && Ticket(ticket)->Count.Value() > 0) return ticket;
    return RTSZoneProvider::RTS_LEVELS_SWEEP;
}

void RTSSweepDialog::Open(const Target& target) { OpenAlert<RTSSweepDialog>()->ShowView(target); }

void RTSSweepDialog::OnBind(Binder& node) {
    node("mNodeParent/m_nodeTool", mTicket)("mNodeParent/m_lblDesc", mDescription);
    node("mNodeParent/m_lblFreeDesc", mFreeHint)("mNodeParent/m_lblToolHasNum", mSweepsLeft);
    node("mNodeParent/m_btnSweep1", mSweepButton, &RTSSweepDialog::OnSweep);
    // "A sweep wins the level as a battle does."
    node("mNodeParent/mBtnTips", mHelpButton, [] { GameHelpSpec::ShowHelpTips(Lang::GetString(165099)); });
}

void RTSSweepDialog::ShowView(const Target& target) {
    mTarget = target;
    const bool isJoint = target.Type == Game::RTS_JOINT_ATTACK;
    mTicketId = isJoint ? RTSZoneProvider::RTS_LEVELS_SWEEP : GetSweepItemId(target.Level);
    mTicket->SetContext(RewardItemFactory::CreateRewardItem(mTicketId, 1));
    mSweepButton->SetButtonText(Lang::GetString("rts_sweep_desc"));
    mHelpButton->SetActive(isJoint);
    mFreeHint->SetText("");
    if (isJoint)
        ShowJointAttack();
    else
        ShowClimbTower();
    mFreeHint->SetActive(!mFreeHint->GetText().empty());
    ImageExtension::SetGrayForUI(mSweepButton->BG(), *WhyNoSweep() != 0);
}

const char* RTSSweepDialog::WhyNoSweep() const {
    const bool isJoint = mTarget.Type == Game::RTS_JOINT_ATTACK;
    const int32_t freeSweeps = isJoint ? StrikeBacks()->CurSweepNums : FreeSweeps();
    if (freeSweeps < 1 && (isJoint || Ticket(mTicketId)->Count.Value() <= 0)) return "rts_sweep_lacknums";
    const Ptr<StrikeBackLevelData> level = isJoint ? StrikeBacks()->GetGameLevelData(mTarget.Pos) : nullptr;
    return level && !level->Sweep ? "RTSJoint_Sweep_Toast" : "";  // an unknown level is left to the server
}

void RTSSweepDialog::ShowJointAttack() {
    const RTSStrikeBackContainer& strikeBack = *StrikeBacks();
    mSweepsLeft->SetText(Lang::GetString("free_times", strikeBack.CurSweepNums));
    mDescription->SetText(Lang::GetString("rts_sweep_dialog_desc3"));  // "Wins this level at once, without a battle..."
    Ptr<StrikeBackLevelData> level = strikeBack.GetGameLevelData(mTarget.Pos);
    if (!level) return;
    mFreeHint->SetText(Lang::GetString(165330, level->max));  // "Up to {0} {0:sweep|sweeps} of this level"
}

void RTSSweepDialog::ShowClimbTower() {
    if (const int32_t freeSweeps = FreeSweeps(); freeSweeps > 0) {
        mSweepsLeft->SetText(Lang::GetString("free_times", freeSweeps));
        mDescription->SetText(Lang::GetString("rts_sweep_dialog_desc3"));  // "Wins this level at once, without..."
        return;
    }
    const int64_t count = Ticket(mTicketId)->Count.Value();
    if (const int32_t neededLevel = NextFreeLevel(); neededLevel > 0)  // "More free sweeps from Command..."
        mFreeHint->SetText(Lang::GetString("rts_sweep_desc2", neededLevel));
    mSweepsLeft->SetText(Format("{0}/1", count));
    mSweepsLeft->SetColorOverride(WarnIf(count <= 0));
    // "Wins this level at once, without a battle, for..."
    mDescription->SetText(Lang::GetString("rts_sweep_dialog_desc2", Ticket(mTicketId)->Name()));
}

void RTSSweepDialog::OnSweep() {
    if (const char* whyNot = WhyNoSweep(); *whyNot) return ToastOf(whyNot);
    SendSweepCmd(/*isFree=*/mTarget.Type == Game::RTS_JOINT_ATTACK || FreeSweeps() > 0);
}

// The rewards are added and shown even if this window has closed before the reply. The ticket is named in any case: the
// server takes it only if there is no free attempt.
void RTSSweepDialog::SendSweepCmd(bool isFree) {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    const Ref<RTSSweepDialog> dialog = this;
    const bool isJoint = mTarget.Type == Game::RTS_JOINT_ATTACK;
    RTSBattleLayer::Find()->PreparationData().GameType = mTarget.Type;  // the window of the victory reads it
    const auto onReply = [zone = zone.Raw(), dialog, isFree, isJoint, ticketId = mTicketId](const SFSObject& reply) {
        ToastOf("challenge_sweep_success");
        const std::vector<BattleResultRewardModel> rewards = ParseBattleOverData(reply, /*mine=*/true);
        if (Scenes().CurrentSceneType() != SceneType::RTSBattle)  // a late answer doesn't cover his next battle
            RTSBattleResultVictoryView::Open(rewards, nullptr, /*isSweep=*/true);
        if (isJoint) {
            MessageBroker::Publish(StrikeBackRefreshView());
        } else {
            zone->RefreshAllView();
            const Ref<ItemInfo> ticket = Ticket(ticketId);  // the reply doesn't tell how many are left
            if (!isFree && ticket->Count.Value() > 0) ticket->Count.SetValue(ticket->Count.Value() - 1);
        }
        if (dialog) dialog->CloseContainer();
    };
    RTSSweepCmd(mTarget.Id, mTarget.Pos, std::to_string(mTicketId),
                isJoint ? EnumRTSGameLevelValue::RTS_JOINT_ATTACK_TYPE : EnumRTSGameLevelValue::None)
        .Waiting()
        .Send({zone, onReply});
}
