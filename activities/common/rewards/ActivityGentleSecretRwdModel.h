#pragma once
// A task of the returned players' events or the secret track, as the server sends it: "na" is its text, "sa" its state.

#include "activities/common/tasks/ActivityTask.h"
#include "app/specs/RewardType.h"

struct ActivityGentleSecretRwdModel : ActivityTask {
    enum SecretState : int32_t { CantReceive = 0, CanReceiveIt = 1, Received = 2 };

    explicit ActivityGentleSecretRwdModel(EnumRewardType pointsKind = EnumRewardType::R_GentleSecretScore)
        : PointsKind(pointsKind) {}

    void ParseFrom(const SFSObject& data) override;
    void Go() const override;
    int32_t Number() const;  // its id: ClaimableFirst(tasks, &ActivityGentleSecretRwdModel::Number)

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    std::string Id, Name, Para2;
    int32_t Type = 0;  // an ActivitySevendayTrainGotoType
    int32_t State = CantReceive, CurN = 0, TotalN = 0;
    int32_t Points = 0;  // of its event
    const EnumRewardType PointsKind;
    ItemPresenterInfoList RewardInfoList;  // the points first, if it brings any
};
