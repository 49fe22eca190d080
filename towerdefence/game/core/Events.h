#pragma once
// What the battle and its windows tell each other. There are two hubs: RenderAPI::GRenderEvent(), which lasts, and
// GameLogic::s_Dispatcher(), which is a new one at each visit.

#include <string>

#include "config/types/ResourceType.h"
#include "engine/core/SafeAction.h"
#include "engine/core/Slot.h"
#include "engine/math/Vector.h"

namespace TD {

class Tower;

enum class TipType { Normal = 0, Built = 1 };

struct RenderEvent {
    // A battle's "StartGame", "StartGameAgain", and "BattleResult" or "BattleResultElite" with "true" or "false".
    // Nobody reads the answer.
    SafeFunction<std::string, std::string, std::string> OnCallFunction;
    SafeAction<std::string, TipType> OnShowTip;
    SafeAction<bool> OnSwitchHome;  // always false: this game has no home of its own
    SafeAction<bool> OnWaitChangeMap;
    SafeAction<std::string, bool> OnRedPointValueChange;  // nobody listens: windows follow that of EventHF

    // ---- money ----
    SafeAction<> OnMoneyChanged;
    SafeAction<EnumWorldResourceType, Vector3, int64_t, Callback<>> OnGainCoin;  // the call books it when it arrives
    SafeAction<int64_t, EnumWorldResourceType> OnGainCoinTip;

    // ---- towers and monsters, by their ids ----
    SafeAction<int32_t, Vector3> OnHudPositon;
    SafeAction<int32_t, int32_t> OnHudLevel;  // -1 for the special tower
    SafeAction<int32_t> OnTowerDestroy;
    SafeAction<Ptr<Tower>, bool> OnShowTowerLevel;
    SafeAction<int32_t, bool> OnShowTowerLevelLimit;
    // Nobody listens to these three yet.
    SafeAction<> OnLevelUpTower;
    SafeAction<int32_t, int32_t> OnMonsterDead;          // its id and type
    SafeAction<int32_t, double, int32_t> OnMonsterHurt;  // by how much, and by which kind of attack

    // ---- stages ----
    SafeAction<int32_t> OnWaveChanged, OnMaxStageChange, OnMaxEliteStageChange;  // nobody listens to the last yet
    SafeAction<int32_t, bool> OnStageBattleEnd, OnEliteBattleEnd;                // nobody listens yet
    SafeAction<Vector3> OnShowBattleAwardBox;

    SafeAction<int32_t> OnNetStateChanged, OnFightNetStateChanged;  // only tests listen, to the first

    // ---- nobody raises these ----
    SafeAction<> OnCameraDirty, OnGameResult, OnAutoLevelUpTower, OnPowerChange, OnWorkerBuilt, OnHomeFightChanged,
        OnHomeLoaded;
    SafeAction<int32_t> OnOpenResUseWnd;
    SafeAction<int32_t, int32_t> OnChangeSceneResult;
    SafeAction<int32_t, int32_t, int32_t, int32_t> OnItemChange;
    SafeAction<Vector3> OnNewAreaUnlock;
    SafeAction<std::string> OnBuildOrLevelupFinish;
};

// BeanBase.h explains the "HF".
struct EventHF {
    SafeAction<std::string, bool> OnRedPointValueChange;
    SafeAction<int32_t> OnLoginGateWayResult;  // 0: it went well; nobody raises it yet
    SafeAction<> OnBattleStart, OnChangeWorldSkill;
    SafeAction<int32_t> OnFuncOpen;
    SafeAction<bool> OnTipsDoubleSpeed;

    // ---- nobody raises these ----
    SafeAction<> OnStartTestPerformanceEvent, OnCameraPositionChangedEvent, OnObjectPositionChangedEvent, OnReadyAll,
        OnPaoTaSheShiChange, OnTaskJump;
    SafeAction<int32_t> OnPlayerEnterEvent, OnStartLoadLevelEvent, OnPingChangeEvent, OnCameraTargetChangedEvent,
        OnScoreChangeEvent, OnTimeChangeEvent, OnChooseActor, OnChooseMan;
    SafeAction<int64_t> OnChangeMySelfEvent;
    SafeAction<int32_t, int32_t> OnNetStateChanged, OnHurtEvent, OnPropertyChangedEvent, OnTowerInfoChange,
        OnPiecesChange, OnKeJiPiecesChange;
    SafeAction<bool> OnRedGetTower, OnHomeMainVisiable, OnShopFree;
};

// A message of the broker: what he earned while he was away may fly to the top bar now.
struct GetHangUpResources_Message {};

// Handlers of the lobby's messages, on either side. Nobody registers one yet.
class IMessage : public Counted {
public:
    virtual void AddMessage() {}
};
class BaseMessageHF : public IMessage {};

template <class Message>
struct MessageRegistry {
    static void InitMessage(Ptr<Message> message) {
        if (!message) return;
        message->AddMessage();
        m_MsgList->push_back(message);
    }
    static void UnregMessages() { m_MsgList->clear(); }

    static inline Slot<RefList<Message>> m_MsgList;
};
using MessageManager = MessageRegistry<IMessage>;
using MessageManagerHF = MessageRegistry<BaseMessageHF>;

}  // namespace TD
