#pragma once
// All events, and their clock.

#include <map>
#include <typeindex>
#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

enum class EnumActivityDisplayGroup : int32_t;
enum class EnumActivityEventType : int32_t;
class ActivityInfo;
class ActivitySystem;
class IGameActivity;

enum class ActivityLifeCycleType { None = 0, OnActivityInitEnd = 1, OnAllSystemInitEnd = 2, OnPurge = 3 };

class ActivityDataProvider : public KelSystemController<ActivitySystem>, public IPurchaseHandler {
public:
    explicit ActivityDataProvider(ActivitySystem& system);

    // ---- none before the login's data have come ----
    Ptr<IGameActivity> TryGetGameActivity(EnumActivityEventType type) const;
    Ptr<ActivityInfo> GetActivityInfoByType(EnumActivityEventType type) const;
    // Of exactly this class; of several, the one of the highest type.
    template <class ACT_TYPE>
    Ptr<ACT_TYPE> GetActivity() const {
        return static_cast<ACT_TYPE*>(OfClass(typeid(ACT_TYPE)));
    }

    bool IsActivityOpen(EnumActivityEventType type) const;  // it can show
    bool IsActivityOpen(int32_t activityId) const;
    bool IsActivityStateOpen(EnumActivityEventType type) const;  // it runs, even if it can't show
    bool IsActivityWillOpen(EnumActivityEventType type) const;   // it waits for its start
    // The tabs of a group, those with a red dot first. Those of RTS always stand in the same order.
    RefList<ActivityInfo> GetActivityEntryList(EnumActivityDisplayGroup group) const;
    static int32_t GetActivityOrderValue(const ActivityInfo& entry);  // the highest comes first
    void ShowActivityNotOpenReason(int32_t activityId) const;         // for the debug window, which is in Chinese

    // ---- driven by the system ----
    void InitActivities();  // does nothing if they are there
    void ParseOnInit(const SFSObject& data);
    void Renew(const SFSObject& data);  // after a short loss of the line
    void OnAddPushCommandHandler();
    void HandleLifeCycleChanged(ActivityLifeCycleType type);
    void QueueLoginRequests();
    void ListenMainCityLevelUp();
    void DecideAll();    // whether each event is open now
    void TickSeconds();  // each second
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    void ListenToPurchases();
    template <class Step>
    void ForEach(std::string_view during, Step step);
    IGameActivity* OfClass(std::type_index type) const;
    Ptr<IGameActivity> OfConfigId(int32_t activityId) const;
    void ParseElement(const SFSObject& element);
    void OnBulbPush(const SFSObject& bulbs);  // {"57116": true}: by the id of the event's row in Activity_PanelConfig
    void SwitchBulb(int32_t activityId, bool isLit);
    void OnMainCityLevelUp(int32_t level);

    std::map<EnumActivityEventType, Ref<IGameActivity>> mActivityMap;
    std::unordered_map<std::type_index, IGameActivity*> mActivityTypeMap;
    SerialDisposable mLevelListener;
};

// Hands the login's data to the events that have asked for them.
class ActivityPushInitDataHandler : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    void RegisterPushInitData(Callback<SFSObject> handler) { mInitHandler.push_back(std::move(handler)); }
    void RegisterPushInitExtData(Callback<SFSObject> handler) { mInitExtHandler.push_back(std::move(handler)); }
    void ParseInitData(const SFSObject& data) const { Tell(mInitHandler, data); }
    void ParseInitExtData(const SFSObject& data) const { Tell(mInitExtHandler, data); }
    void ParseNewPlayerReward(const SFSObject& data) const;

private:
    using Handlers = std::vector<Callback<SFSObject>>;
    static void Tell(const Handlers& handlers, const SFSObject& data);

    Handlers mInitHandler, mInitExtHandler;
};
