#pragma once
// A kind of item, and how many the player has. The bag has one object for each kind; to show any other count, create
// one:
//
//   Make<ItemInfo>(200301, 5)

#include "city/items/ItemTypes.h"
#include "config/general/GoodsTables.h"
#include "engine/core/OrderedMap.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;

class ItemInfo : public ItemPresenterInfo {
public:
    ItemInfo() : ItemInfo(nullptr) {}
    explicit ItemInfo(Ptr<const GoodsConfigLine> config);
    explicit ItemInfo(int32_t id, int64_t count = 0);
    static Ref<ItemInfo> CreateEmpty() { return Make<ItemInfo>(); }
    static const char* GetUnknowIcon() { return "no_iconFlag"; }

    const Ptr<const GoodsConfigLine> Config;  // an empty row for an unknown item
    std::string UUID;                         // of his stack; empty until the server has sent it
    std::string Para1, Para2, Para3, Para4;
    ReactiveProperty<bool> Favourite;
    ReactiveProperty<bool> IsDispNewTag;   // the count has risen since he last opened a page of the bag
    ReactiveProperty<bool> IsDispNewItem;  // a copy, made as the page opens: marks the item until he leaves the page

    void ParseData(const SFSObject& data);
    void ParseOnInit(const SFSObject& data);  // without marking anything as new
    void UpdateCriticalData(const SFSObject& data);

    std::string Name() const override;
    std::string Desc() const override;
    int32_t Color() const override { return static_cast<int32_t>(Config->Color()); }
    std::string GetItemBgIcon() const;

    int64_t VanishTime() const { return mVanishTime != 0 ? mVanishTime : BagVanishTime(); }  // world seconds; 0: never
    void SetVanishTime(int64_t time) { mVanishTime = time; }

    bool IsUnknow() const { return IsEmpty(); }
    bool IsExchange() const { return Config->Exchange_House == 1; }
    bool CanUsing() const { return Config->Use || Config->Useall; }
    bool CanUsingAll() const { return Config->Useall; }
    bool CanContinuousUsing() const { return Config->Continuous_Use == 1; }
    HandlerType GetHandlerType() const;
    std::string GetActId() const { return Para1 == "a" ? Para2 : ""; }  // the event that the item belongs to
    int32_t GetTimeDisplayWithSpeedUp() const;                          // seconds
    int32_t GetBuffStatus() const;  // the status that it gives: the server's, else the table's

protected:
    void InitShopSaleConfig() override;

private:
    friend class BagItemMgr;
    int64_t BagVanishTime() const;
    void Parse(const SFSObject& data, bool marksNew);

    int64_t mVanishTime = 0;
    const OrderedMap<int32_t, int64_t>* mBagVanishTimes = nullptr;  // set while a bag holds it, as sorting asks often
};

// A row in a list of items that offers an action instead.
class HandItemInfo : public ItemInfo {
public:
    using ItemInfo::ItemInfo;
    static Ref<HandItemInfo> CreateJoinAllianceInfo(Callback<Ptr<HandItemInfo>> action);

    enum class EnumHandType { None = 0, JoinToAlliance = 1 };
    EnumHandType HandType = EnumHandType::None;
    std::string ButtonName;
    Callback<Ptr<HandItemInfo>> OnClickAction;

    std::string Name() const override { return ItemPresenterInfo::Name(); }
    std::string Desc() const override { return ItemPresenterInfo::Desc(); }
};

// One of the rewards that a box offers for choice.
struct ChooseItemInfo : Counted {
    ChooseItemInfo(Ref<::ItemInfo> box, int32_t configId, int32_t count, bool isSelected = false);

    Ref<::ItemInfo> UseItemInfo;
    Ref<ItemPresenterInfo> ItemInfo;  // null if it can't be shown
    int32_t ConfigId, mCommonCount;   // mCommonCount: how many of it one box gives
    bool IsSelected;
};

// Shown on an item's card, but never in the bag, such as the star that a hero gets.
class VirtualItemInfo : public ItemPresenterInfo {
public:
    VirtualItemInfo(const std::string& name, const std::string& desc, const std::string& icon, int64_t count);
};

// Several of an item, sold together.
struct BatchBuyItemModel {
    Ref<::ItemInfo> ItemInfo;
    int32_t BatchCount = 0, OriginalPrice = 0;
    int32_t BuffPrice = 0;  // after effects

    void ParseFromConfig(Ref<::ItemInfo> item, std::string_view config);  // count;gold
};
