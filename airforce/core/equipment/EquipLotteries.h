#pragma once
// Where equipment comes from: a lottery that is always open, up to two that end, and the store.

#include "airforce/core/AirforceTypes.h"
#include "app/KelBaseSystem.h"
#include "ui/items/ItemPresenterInfo.h"

class AirforceSystem;

enum class EnumAfLotteryModelTpe { None = -1, Permanent, EquipSchedule, TetrisSchedule };

struct AfLotteryModel : Counted {
    EnumAfLotteryModelTpe LotteryType = EnumAfLotteryModelTpe::None;
    ItemPresenterInfoList LotteryRewardPool;
    int32_t ConsumeItemID = 0;  // its ticket
};

struct AfPermanentLotteryModel : AfLotteryModel {
    explicit AfPermanentLotteryModel(const SFSObject& data);
    void Update(const SFSObject& data);

    ReactiveProperty<int32_t> LotteryTimes;  // drawn of those that are allowed
    int32_t LotteryCfgTimes = 0;
    ReactiveProperty<int64_t> NextFreeTime;  // seconds
};

struct AfScheduleLotteryModel : AfLotteryModel {
    AfScheduleLotteryModel(const SFSObject& data, EnumAfLotteryModelTpe type);

    ReactiveProperty<int32_t> EndTime;  // seconds
};

struct RequipStoreInfo {
    explicit RequipStoreInfo(const SFSObject& data);

    EnumRewardType RewardType = EnumRewardType::R_GOODS;
    int32_t ItemId = 0, ExchangeCost = 0, UnlockLevel = 0;
    bool InitResult = false;  // it is a piece or an item
};

class AirEquipsSellControll : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    RefList<AfLotteryModel> ListLotteryModel;  // the permanent one first

    void ParseFromServer(const SFSObject& data);
    void UpdatePermanentLotteryModel(const SFSObject& data);
};
