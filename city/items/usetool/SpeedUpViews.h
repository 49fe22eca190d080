#pragma once
// The windows that shorten a queue's job, or a march. Each closes when there is nothing left to shorten.

#include "city/items/ItemTypes.h"
#include "city/items/usetool/UseToolView.h"
#include "worldmap/marches/MarchState.h"

class IMarchSpeedupToolViewDataAdapter;
class QueueInfo;
class UseToolTopTime;

class UseSpeedCardToolQueue : public UseToolView {
public:
    struct Suggestion {
        int32_t Count, Max;
    };
    // How many items of `secondsEach` to use. The last one is included if it wastes at most a fifth of its time;
    // one of an hour or more never is, except with `roundUp`.
    static Suggestion Suggest(int64_t remaining, int32_t secondsEach, int64_t owned, bool roundUp = false);

    void SetData(SpeedUpUsingGroup type, const std::string& queueUuid);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX); }
    void ShowTop();
    void ShowTimeLeft(int64_t leftTime);
    bool HasFreeTime() const;
    void OnFinishForGold();
    void ListItems();
    void OnUse(const Ref<ItemInfo>& info);
    void UseItems(const Ref<ItemInfo>& info, int32_t count);
    void ShowBottomButtons();

    Ref<UseToolTopTime> mTopView;
    SpeedUpUsingGroup mUsingGroup = SpeedUpUsingGroup::City;
    Ref<QueueInfo> mQueue;
    SerialDisposable mUsedItemCount;
};

class UseSpeedCardToolMarch : public UseToolView {
public:
    void InitView(SpeedUpUsingGroup group, const Ref<IMarchSpeedupToolViewDataAdapter>& data);

private:
    void OnCreateProvider() override;
    void ShowTimeLeft();
    void OnArrival();
    bool HasArrived() const;
    int32_t SecondsLeft() const;

    Ref<UseToolTopTime> mTopView;
    Ref<IMarchSpeedupToolViewDataAdapter> mMarch;
    EnumMarchState mStateAtOpening{};
    SerialDisposable mCountdown;
};
