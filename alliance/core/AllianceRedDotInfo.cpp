#include "alliance/core/AllianceRedDotInfo.h"

#include "alliance/core/AllianceCommon.h"
#include "city/buildings/BuildingSystem.h"
#include "social/chat/ChatSystem.h"

void AllianceRedDotInfo::EnsureSubscribeProperties() {
    Purge();
    // Gifts, tasks, chests and unread notices don't count in the number. They only bring it up to date with his rank,
    // which tells nobody of its changes.
    const auto follow = [this](const auto& source) {
        source.Subscribe({this, &AllianceRedDotInfo::UpdateMainEntryTipNumber}).AddTo(mSubscriptions);
    };
    AllianceSystem& system = Alliances::System();
    const AllianceModel& alliance = Alliances::Mine();
    const AllianceTreasureChestCtrl& chests = system.TreasureChestCtrl;
    follow(Me().AllianceId);
    follow(alliance.MilitaryNum);
    follow(alliance.Helpcount);
    follow(alliance.ApplyCount);
    follow(system.Friend.RecordsObservable);
    follow(system.AllianceGiftController.PresentCount);
    follow(system.AllianceTaskController.TaskDataChangeObservable);
    follow(chests.CanFreeTransport);
    follow(chests.MyChestCanRewardCount);
    follow(chests.HelpChestCanRewardCount);
    follow(system.BossCtrl.BossDataChangeObservable);
    if (Ptr<ChatSystem> chat = Systems().Chat(); chat && chat->Channel.AllianceNotifyChannel)
        follow(chat->Channel.AllianceNotifyChannel->ListenedUnreadCount);
    // The alliance's boss, which does count, waits for a level of his city. The chests come later than that: who has
    // them needn't be followed any more.
    if (!chests.TreasureBoxUnlock() && Systems().Building()) follow(City().BaseLevel);
}

void AllianceRedDotInfo::UpdateMainEntryTipNumber() {
    if (!Me().IsInAlliance()) return MainEntryTipNumber.SetValue(0);
    const AllianceSystem& system = Alliances::System();
    const AllianceModel& alliance = Alliances::Mine();
    const int32_t applications = Alliances::May(EnumAllianceAuthority::ApproveJoin) ? alliance.ApplyCount.Value() : 0;
    MainEntryTipNumber.SetValue(alliance.Helpcount.Value() + applications + alliance.MilitaryNum.Value() +
                                system.BossCtrl.ShowAllianceFunCellRedTip() + system.Friend.HasRedPoint());
}
