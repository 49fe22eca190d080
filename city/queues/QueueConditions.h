#pragma once
// A busy queue, shown among the conditions of an upgrade or a research. It doesn't block them: its row offers to finish
// it.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/queues/QueueModel.h"
#include "config/types/BuildingType.h"

class ScienceUpgradeConditionQueue : public IUpgradeCondition {
public:
    explicit ScienceUpgradeConditionQueue(Ref<::QueueInfo> queue)
        : IUpgradeCondition(EnumConditionType::Queue), QueueInfo(std::move(queue)) {}
    void OnMade() override;

    const Ref<::QueueInfo> QueueInfo;

    bool ShouldShowInUIItem() const override { return !IsConditionOk; }
    void ClearBindings() override { mWatching.Clear(); }

private:
    DisposableGroup mWatching;
};

// Shown while no builder is free, or while this one works on a building that the upgrade needs.
class UpgradeConditionQueue : public ScienceUpgradeConditionQueue {
public:
    // `isAwaited`: true if another condition of the upgrade needs a building of this type, and isn't met.
    UpgradeConditionQueue(Ref<::QueueInfo> queue, Function<bool, EnumBuildingType> isAwaited)
        : ScienceUpgradeConditionQueue(std::move(queue)), mIsAwaited(std::move(isAwaited)) {}

    bool ShouldShowInUIItem() const override;

private:
    Function<bool, EnumBuildingType> mIsAwaited;
};

// The common part of the two rows.
class QueueConditionAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    explicit QueueConditionAdapter(const Ref<ScienceUpgradeConditionQueue>& condition)
        : DefaultUpgradeConditionItemAdapter(condition), mQueue(condition->QueueInfo) {}

    std::string GetIcon() override { return "icon_time"; }
    std::string GetNameLabelText() override;
    bool GetYesSpriteVisible() override { return false; }
    std::string GetOperationText() override;
    ButtonStyleEnum GetButtonStyle() override;
    Callback<> GetOperationCallback() override { return {this, &QueueConditionAdapter::Operation}; }

protected:
    virtual void OfferSpeedUp() = 0;  // called if finishing it isn't free

    const Ref<QueueInfo> mQueue;
    std::string mJob;  // the text before the time

private:
    void Operation();
};

class UpgradeConditionQueueAdapter : public QueueConditionAdapter {
public:
    explicit UpgradeConditionQueueAdapter(const Ref<UpgradeConditionQueue>& condition);
    bool GetNoSpriteVisible() override { return false; }

protected:
    void OfferSpeedUp() override;
};

class ScienceUpgradeConditionQueueAdapter : public QueueConditionAdapter {
public:
    explicit ScienceUpgradeConditionQueueAdapter(const Ref<ScienceUpgradeConditionQueue>& condition);

protected:
    void OfferSpeedUp() override;
};
