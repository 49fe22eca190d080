// The player's mail.
#pragma once

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

namespace Mail {
enum class EnumMailChannelID { CHANNELID_NONE = 0, CHANNELID_FIGHT = 3 };
enum class EnumMailType { MAIL_ATTACK_MONSTER = 18, MAIL_ALLIANCE_BOSS_ATTACK = 44 };
enum class EnumMailBattleResult { WIN = 0, DRAW = 1, LOOSE = 2 };
enum class EnumMailMonsterResult { None = 0, FirstKil, Failed, Victory, Invalid, End };

struct MailInfoModel : Counted {
    EnumMailChannelID ChannelId{};
    EnumMailType Type{};
    std::string CellTitle, CellDesc;
};
struct MailBattleReportInfoModel : MailInfoModel {
    EnumMailBattleResult ReportState{};
};
struct MailMonsterReportModel {
    EnumMailMonsterResult MonsterResult{};
    std::string GetMonsterName() const { return Unbuilt(); }
};
struct MailMonsterReportInfoModel : MailInfoModel {
    std::vector<MailMonsterReportModel> MonsterReports;
};
}  // namespace Mail

class MailSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        Ref<Mail::MailInfoModel> GetMailByUid(const std::string& uid) const { return Unbuilt(); }
        ReactiveProperty<std::string> ReceiveMailUid;  // of one that has just come
        ReactiveProperty<Mail::EnumMailChannelID> ReceiveMailChannelID;
        Ref<Mail::MailInfoModel> GetSpecMailByChannelID(Mail::EnumMailChannelID channelId) const { return Unbuilt(); }
    } DataProvider;

    void ReadIfUnread(const std::string& uid) { Unbuilt(); }  // sends the read request for one that is in the mailbox
    // One that isn't in it: MailDataController's ViewOtherPlayerMailReport, with his own uid and MAIL_BATTLE_REPORT.
    void ViewOwnBattleReport(const std::string& mailUid) { Unbuilt(); }

    struct {
        void SendAllianceFightBulletinDetailCommand(const std::string& uuid) { Unbuilt(); }  // and shows its report
    } DataController;

    void ShowMailReadView(const Ref<Mail::MailInfoModel>& mail) { Unbuilt(); }
    void ShowMailWriteView(int32_t goodsId, const std::string& name, const std::string& uid) { Unbuilt(); }
    struct {
        ReactiveProperty<int32_t> UnReadCountAll;
    } CountModel;
    void ShowMailView() { Unbuilt(); }
    void ShowMailListView(Mail::EnumMailChannelID channelId) { Unbuilt(); }
    void ShowMailMonsterReportView(const Ref<Mail::MailMonsterReportInfoModel>& report) { Unbuilt(); }
};
