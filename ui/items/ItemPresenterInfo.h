#pragma once
// What a card shows of anything that players own or win: items, resources, heroes, parts of planes. Features derive
// theirs, and take name, text and picture from their tables.

#include "app/specs/RewardType.h"
#include "engine/reactive/ReactiveProperty.h"

struct ShopSaleConfig;

NAMED_ENUM(EnumItemPresenterCategory, Item, Hero, HeroExpCard, HeroRankCard, HeroPiece, RewardResCard,
           RewardAllianceResCard, RewardPointCard, HeroMaterialCard, HeroSkillCard, ItemMerchant, AirplanePilot,
           AirplaneEquipInfo, AirplaneComponent, VirtualItem, NewYearSticker, TroopsWeapon, Airplane, Robot,
           BluePrintMaterial, AgentGem, ActivityItem, TowerDefenceChip)

class ItemPresenterInfo : public Counted {
public:
    static constexpr int32_t EMPTY_ENITY = -1;

    int32_t Id = EMPTY_ENITY;
    EnumItemPresenterCategory Category = EnumItemPresenterCategory::Item;
    EnumRewardType RewardType = EnumRewardType::R_WOOD;  // if it is a reward
    ReactiveProperty<int64_t> Count;
    int32_t Multiple = 0;                        // shown with the number
    bool IsShowSelect = false, IsExtra = false;  // drawn as selected; marked as a bonus
    bool IsShowUseAni = false;                   // one was used, and its animation hasn't ended
    int32_t mColor = 0;                          // its quality: an EnumItemColor

    virtual std::string Name() const { return mName; }
    virtual void SetName(const std::string& newName) { mName = newName; }
    virtual std::string Desc() const { return mDescription; }
    virtual void SetDesc(const std::string& newDesc) { mDescription = newDesc; }
    virtual const std::string& Icon() const { return mIcon; }  // a sprite, or a picture to be downloaded
    virtual void SetIcon(const std::string& newIcon) { mIcon = newIcon; }
    virtual int32_t Color() const { return mColor; }
    virtual std::string ColorStr() const;  // the sprite of its quality; empty where the category has none
    bool IsEmpty() const { return Id == EMPTY_ENITY; }

    Ptr<ShopSaleConfig> SaleConfig();  // made at its first use
    void SetSaleConfig(Ref<ShopSaleConfig> config) { mSaleConfig = std::move(config); }

    DisposableGroup& Disposables() { return mDisposables; }
    virtual void Dispose();  // ends all subscriptions to its number

protected:
    virtual void InitShopSaleConfig();

private:
    std::string mName, mDescription, mIcon;
    Ref<ShopSaleConfig> mSaleConfig;
    DisposableGroup mDisposables;
};
using ItemPresenterInfoList = std::vector<Ref<ItemPresenterInfo>>;
