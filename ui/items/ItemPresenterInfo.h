#pragma once
// What a card shows of anything that players own or win: items, resources, heroes, parts of planes. Features derive
// theirs, and take name, text and picture from their tables.

#include "engine/core/Enum.h"
#include "engine/reactive/ReactiveProperty.h"

NAMED_ENUM(EnumItemPresenterCategory, Item, Hero, HeroExpCard, HeroRankCard, HeroPiece, RewardResCard,
           RewardAllianceResCard, RewardPointCard, HeroMaterialCard, HeroSkillCard, ItemMerchant, AirplanePilot,
           AirplaneEquipInfo, AirplaneComponent, VirtualItem, NewYearSticker, TroopsWeapon, Airplane, Robot,
           BluePrintMaterial, AgentGem, ActivityItem, TowerDefenceChip)

class ItemPresenterInfo : public Counted {
public:
    static constexpr int32_t EMPTY_ENITY = -1;

    int32_t Id = EMPTY_ENITY;
    EnumItemPresenterCategory Category = EnumItemPresenterCategory::Item;
    ReactiveProperty<int64_t> Count;
    int32_t mColor = 0;  // its quality: an EnumItemColor

    virtual const std::string& Name() const { return name; }
    virtual void SetName(const std::string& newName) { name = newName; }
    virtual const std::string& Desc() const { return desc; }
    virtual void SetDesc(const std::string& newDesc) { desc = newDesc; }
    virtual const std::string& Icon() const { return icon; }  // a sprite, or a picture to be downloaded
    virtual void SetIcon(const std::string& newIcon) { icon = newIcon; }
    virtual int32_t Color() const { return mColor; }
    bool IsEmpty() const { return Id == EMPTY_ENITY; }

private:
    std::string name, desc, icon;
};
using ItemPresenterInfoList = std::vector<Ref<ItemPresenterInfo>>;
