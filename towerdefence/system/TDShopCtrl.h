#pragma once
// The shop of the tower defence: pools to draw from, sometimes for free, otherwise for an item or for gold.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class TDSystem;

enum class EnumShopType : int32_t { Normal = 0, Deluxe = 1, Chip = 2 };
enum class EnumLotteryType : int32_t { Free = 0, Goods = 1, Gold = 2 };

// A pool. Another kind of pool can be shown by deriving from it.
class ITowerDefenceShopItemData : public Counted {
public:
    EnumShopType ShopType = EnumShopType::Normal;
    int32_t Id = 0;
    std::string Name, Desc, JackpotTip;
    std::string BG, NameBG, DescBG;
    int32_t LotteryTime = 0;  // draws of one pull
    int32_t ConsumeItemId = 0, ConsumeItemNum = 0;
    int32_t ConsumeGoldNum = 0;
    int32_t FreeLotteryRefreshTime = 0;                   // when the next free pull is due, in seconds; below 0: never
    int32_t CurLotteryCount = 0, TargetLotteryCount = 0;  // draws towards the jackpot; a target of 0: it has none
    ItemPresenterInfoList RwdPool;

    virtual EnumLotteryType GetLotteryType() const = 0;
    virtual bool CanLottery(bool showTips) const = 0;
    virtual bool CanFreeLottery() const = 0;
    virtual void DoLottery() = 0;  // asks first, unless it is free

    bool CostsGold() const { return ConsumeGoldNum > 0; }  // otherwise an item
    int64_t Price() const { return CostsGold() ? ConsumeGoldNum : ConsumeItemNum; }
    int64_t Owned() const;  // how much he has of what it costs
    void OnPulled(const SFSObject& reply);

protected:
    void TakeFreeTime(const SFSObject& data);
};

class DefultTowerDefenceShopItemModel : public ITowerDefenceShopItemData {
public:
    void ParseFrom(const SFSObject& data);

    EnumLotteryType GetLotteryType() const override;
    bool CanLottery(bool showTips) const override;
    bool CanFreeLottery() const override;
    void DoLottery() override;

private:
    void Init();
};

class TDShopCtrl : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    RefList<ITowerDefenceShopItemData> DataList;
    Subject<> RefreshLotteryViewSubject;

    void GetViewData(Callback<> callback = nullptr);  // asks the server for the pools
    void DoLottery(int32_t id, EnumLotteryType type);
    bool CanFreeLottery() const;

private:
    void OnLottery(int32_t id, const SFSObject& reply);
};
