#pragma once
// The sources of equipment: a permanent lottery, up to two temporary ones, and the store.

#include "airforce/core/AirforceTypes.h"
#include "app/KelBaseSystem.h"
#include "ui/items/ItemPresenterInfo.h"

class AirforceSystem;

// Those that end: EquipSchedule gives pieces, TetrisSchedule components. A draw sends the number.
enum class EnumAfLotteryModelTpe { None = -1, Permanent, EquipSchedule, TetrisSchedule };

struct AfLotteryModel : Counted {
    EnumAfLotteryModelTpe LotteryType = EnumAfLotteryModelTpe::None;
    ItemPresenterInfoList LotteryRewardPool;
    int32_t ConsumeItemID = 0;  // the ticket for a draw
};

struct AfPermanentLotteryModel : AfLotteryModel {
    explicit AfPermanentLotteryModel(const SFSObject& data);
    void Update(const SFSObject& data);

    ReactiveProperty<int32_t> LotteryTimes;  // draws since the last extra prize; one comes every LotteryCfgTimes
    int32_t LotteryCfgTimes = 0;
    ReactiveProperty<int64_t> NextFreeTime;  // world seconds
};

struct AfScheduleLotteryModel : AfLotteryModel {
    AfScheduleLotteryModel(const SFSObject& data, EnumAfLotteryModelTpe type);

    ReactiveProperty<int32_t> EndTime;  // world seconds
};

struct RequipStoreInfo {
    explicit RequipStoreInfo(const SFSObject& data);

    EnumRewardType RewardType = EnumRewardType::R_GOODS;
    int32_t ItemId = 0, ExchangeCost = 0, UnlockLevel = 0;  // the level is the Aircraft Factory's
    bool InitResult = false;                                // valid: the id is that of a piece or an item
};

class AirEquipsSellControll : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    RefList<AfLotteryModel> ListLotteryModel;  // the permanent one first

    void ParseFromServer(const SFSObject& data);
    void UpdatePermanentLotteryModel(const SFSObject& data);
};
