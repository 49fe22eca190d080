/*
 * Reads the equipment lotteries and the store's offers from server data. ParseFromServer builds
 * the whole list of lotteries anew, while UpdatePermanentLotteryModel only refreshes the draws and
 * the free time of the one at its front.
 */
#include "airforce/core/equipment/EquipLotteries.h"

#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "net/data/SFSObject.h"

AfPermanentLotteryModel::AfPermanentLotteryModel(const SFSObject& data) {
    LotteryType = EnumAfLotteryModelTpe::Permanent;
    ConsumeItemID = ITEM_AIRFORCE_EQUIP_LOTTERY_CARD;
    // Read only here, so later updates can come without the prizes.
    LotteryRewardPool = RewardItemFactory::CreateRewardItems(data.GetSFSArray("lottery_reward"));
    Update(data);
}

void AfPermanentLotteryModel::Update(const SFSObject& data) {
    data.Take("lottery_cfg_times", LotteryCfgTimes).Take("lottery_times", LotteryTimes);
    // Milliseconds become seconds: 90000 gives 90. Without the key the known time stays.
    if (data.ContainsKey("next_free")) NextFreeTime.SetValue(data.EnsureGetLong("next_free") / 1000);
}

AfScheduleLotteryModel::AfScheduleLotteryModel(const SFSObject& data, EnumAfLotteryModelTpe type)
    : EndTime(static_cast<int32_t>(data.EnsureGetLong("et") / 1000)) {
    LotteryType = type;
    ConsumeItemID = data.EnsureGetInt("item_id");
    LotteryRewardPool = RewardItemFactory::CreateRewardItems(data.GetSFSArray("reward"));
}

RequipStoreInfo::RequipStoreInfo(const SFSObject& data) {
    data.Take("item_id", ItemId).Take("cost", ExchangeCost).Take("b_lv", UnlockLevel);
    const bool isPiece = Air_Force_Equip_2Config::GetDataById(ItemId) != nullptr;
    if (isPiece) RewardType = EnumRewardType::R_AirforceEquip;
    // The equipment table is asked first, and the bag's items only for an id that it doesn't have.
    InitResult = isPiece || Bag().EnsureGetItemById(ItemId) != nullptr;
}

void AirEquipsSellControll::ParseFromServer(const SFSObject& data) {
    ListLotteryModel = {Make<AfPermanentLotteryModel>(data)};
    const auto addTemporary = [&](const char* key, EnumAfLotteryModelTpe type) {
        // A lottery that isn't sent adds no entry, so find the temporary ones by type, not by
        // position.
        if (const SFSObject lottery = data.GetSFSObject(key))
            ListLotteryModel.push_back(Make<AfScheduleLotteryModel>(lottery, type));
    };
    addTemporary("equip_schedule", EnumAfLotteryModelTpe::EquipSchedule);
    addTemporary("tetris_schedule", EnumAfLotteryModelTpe::TetrisSchedule);
    mParentSystem.AirforceDataProvider.TakeNextFree(data);
}

void AirEquipsSellControll::UpdatePermanentLotteryModel(const SFSObject& data) {
    // The cast relies on the permanent lottery being first. Before the first full parse the list
    // is empty and the update is dropped.
    if (!ListLotteryModel.empty()) Cast<AfPermanentLotteryModel>(ListLotteryModel.front())->Update(data);
}
