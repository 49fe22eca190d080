#pragma once
// Qualifications: places that open with the lord's level, each with an effect that a reset rolls anew. A reset only
// shows what he could have; he takes it over, or not.

#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "config/ConfigEnums.h"
#include "config/types/GameEffect.h"
#include "engine/core/OrderedMap.h"

class Command;
class PlayerSystem;
struct Agent_Qualification_EffectConfigLine;

struct AgentQualificationInfo : Counted {
    int32_t QualificationId = 0;
    int32_t UnLockLevel = 0;  // of the lord
    GameEffect CurEffectType{}, PreviewEffectType{};
    float CurEffectValue = 0, PreviewEffectValue = 0;  // percent
    int32_t CurColor = 0, PreColor = 0;                // 1 to 5, the best
    bool IsLock = false;                               // resets leave it as it is

    bool IsUnlock() const;
    void ParseFrom(const SFSObject& data);
};

class AgentQualificationController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using Pool = std::vector<const Agent_Qualification_EffectConfigLine*>;

    // ---- of his profession ----
    RefList<AgentQualificationInfo> GetCurAgentQualificationList() const;
    Ptr<AgentQualificationInfo> GetAgentQualificationById(int32_t id) const;
    Pool GetCurQualificationPoolList() const;  // what a reset can roll
    bool GetHighLevelQualificationUnLock();    // a reset would roll one of the best anew
    int32_t CurLockQualificationCount = 0, TotalQualificationCount = 0;
    bool IsListKnown() const { return TotalQualificationCount > 0; }  // else the server hasn't listed them yet
    bool HaveQualificationCanReplace = false;
    std::unordered_map<GameEffect, float> QualificationEffects;

    // ---- of all professions, as the tables list them ----
    void InitQualificationConfig();
    OrderedMap<EnumPlayerAgentType, RefList<AgentQualificationInfo>> QualificationDic;
    OrderedMap<EnumPlayerAgentType, Pool> QualificationEffectPoolDic;

    // ---- prices. Locks cost gold: the first, the second, and so on ----
    std::vector<int32_t> LockNeedGoldList;
    int32_t LockQualificationMaxCount = 0;
    int32_t QualificationItemId = 0, QualificationItemCount = 0;  // of a reset

    // ---- from the server. Callbacks come after a good reply ----
    void ParsePushInit(const SFSObject& data);
    void ForgetProfession();  // after a change of profession; its page then asks for the new data
    void SendQualificationPanelDataCmd(Callback<> onDone);
    void SendResetQualificationCmd(Callback<> onDone);    // rolls the previews
    void SendReplaceQualificationCmd(Callback<> onDone);  // takes them over
    void SendLockQualificationCmd(int32_t id, Callback<> onDone);
    void SendUnLockQualificationCmd(int32_t id, Callback<> onDone);

private:
    void Send(Command request, const char* toast, Callback<> onDone, bool unlocks = false);
    Callback<> UpdateEffectsThen(Callback<> onDone);
    void Apply(const SFSObject& reply, bool unlocks);
    void ReadPrices(const SFSObject& reply);
    void ReadLocks(const SFSObject& reply, bool unlocks);
    void UpdateEffects();
    void CountLocksAndPreviews();  // and whether he can take something over
};
