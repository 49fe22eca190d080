#pragma once
// The items that give one kind of status, such as a shield, and how long the running one lasts. BuffSystem opens it.

#include "city/items/usetool/UseToolView.h"

class UseToolTopTime;
struct ItemStatusTypeData;
enum class EnumItemStatusType : int32_t;

class UseItemStatusTool : public UseToolView {
public:
    void SetData(Ptr<ItemStatusTypeData> data);             // null: it stays empty
    void SetItemStatusType(EnumItemStatusType statusType);  // nobody calls it

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    bool IsShield() const;
    void RefreshTop();
    void OnUse(const Ref<ItemInfo>& item, Callback<EnumCommandState> listener);
    void BuyOrGetItem(const Ref<ItemInfo>& item);
    void BuyAndUseWithCheck(const Ref<ItemInfo>& item);
    void UseAfterQuestions(const Ref<ItemInfo>& item, const Callback<>& use);

    EnumItemStatusType mItemStatusType{};
    Ref<UseToolTopTime> mTopView;
    Ref<UIItem> mAppointmentProtection;
};
