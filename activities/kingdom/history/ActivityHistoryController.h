#pragma once
// The winners of an event's past rounds. Any event's page can open them:
// Systems().Activity()->ShowActivityHistoryView(type).

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class ActivitySystem;

// HellLast and MilitaryCompetition are old kinds: they have no request, and no page opens them.
enum class EnumActivityHistoryType : int32_t {
    IndividualLast = 1,  // "Super Lord"
    AllianceLast = 6,    // "Alliance Contest"
    HellLast = 10,
    WorldBossLord = 11,      // "World Boss": its players
    WorldBossAlliance = 12,  // and their alliances
    ColosseoLast = 13,       // "Arena"
    KingLast = 14,           // the throne events
    MilitaryCompetition = 126,
    PeakBattleType = 140,
    NpcComingLord = 141,      // "Visitors from Afar": its players
    NpcComingAlliance = 142,  // and their alliances
    ActivityHeil = 143,       // "Hell Event", in place of HellLast
};

// The ranking of one round.
struct HistoryListModel : ISFSModel {
    struct RankListModel {  // a row
        void ParseFrom(const SFSObject& data);

        int32_t Server = 0, Rank = 0, GroupId = 0;
        std::string Name, AllianceAbbr;
        int64_t Damage = -1;  // below 0: unknown
    };

    void ParseFrom(const SFSObject& data) override;

    std::vector<RankListModel> RankList;
    int64_t Time = 0;  // milliseconds
};

// A day or a round; either list may be missing.
struct HistoryModel {
    std::string TimeString;
    Ref<::HistoryListModel> HistoryListModel, AllianceHistoryListModel;
};

class ActivityHistoryController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    Subject<EnumActivityHistoryType, std::vector<HistoryModel>> HistoryModelListSubject;  // the newest first

    void SendGetDataCommand(EnumActivityHistoryType type);  // nothing for the old kinds
    static std::vector<HistoryModel> MakeHistoryModelList(EnumActivityHistoryType type, const SFSObject& reply);
};
