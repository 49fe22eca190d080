#pragma once
// What the king hands out: resources from the throne's treasury, and the presents of his reign.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

enum class EnumWorldResourceType : int32_t;

struct ResNumModel : ISFSModel {
    EnumWorldResourceType Type{};
    int64_t Num = 0;
    void ParseFrom(const SFSObject& data) override;
};

enum class EnumRecordTypeEnum { COLLECT_RESOURCE = 0, REWARD, PAY_TAX, ACCEPT_TAX };

struct ResRecordModel : ISFSModel {
    EnumRecordTypeEnum Type{};
    int32_t Time = 0;                        // world seconds
    std::string MAbbr, MName, PAbbr, PName;  // who gave, and who got
    std::string SName;                       // the other kingdom
    int32_t SId = 0;
    RefList<ResNumModel> ResNumModels;
    void ParseFrom(const SFSObject& data) override;
};

class ThroneResourceModel : public ISFSModel {
public:
    ReactiveProperty<bool> ModelParsed;  // notifies at each reply
    int32_t Pp = 0;                      // percent of what is gathered that the treasury gets
    int32_t Rpn = 0, Mpn = 0;            // how many players can still be given something, and how many in all
    int64_t Umw = 0;                     // the heaviest gift for one player
    RefList<ResNumModel> ResNumModels;
    RefList<ResRecordModel> ResRecordModels;

    int64_t GetResNum(EnumWorldResourceType type) const;
    void ParseFrom(const SFSObject& data) override;
};

// ---- presents ----

struct KingGiftRewardModel : ISFSModel {
    int32_t Type = 0;  // an EnumRewardType
    int32_t Value = 0;
    std::string ID;
    void ParseFrom(const SFSObject& data) override;
};

class KingGiftListModel : public ISFSModel {  // one kind of them
public:
    RefList<KingGiftRewardModel> Rewards;
    std::string RewardId;
    int32_t PresentId = 0;
    int32_t PDialogId = 0;             // the key of its name
    int32_t Total = 0, UsedCount = 0;  // in this reign
    void ParseFrom(const SFSObject& data) override;
};

struct KingGiftHistoryListModel : ISFSModel {  // one that somebody has got
    std::string ToUserId, ToUserName, Abbr;
    int32_t PresentId = 0, PDialogId = 0;
    int64_t SendTime = 0;
    void ParseFrom(const SFSObject& data) override;
};
